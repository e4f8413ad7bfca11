#pragma once

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

/// Another program. It ends with this object, and also when the thread that started it is killed.
class ChildProcess {
public:
    /// What it prints goes to the end of the log, unless it has an output of its own. One more file may be handed down to it.
    ChildProcess(std::vector<std::string> words, const std::filesystem::path& log, int output = -1, int handedDown = -1)
    {
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        if ((id = fork()) < 0) throw std::runtime_error("No process for " + words[0]);
        if (id > 0) return;
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        const int file = open(log.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
        dup2(output < 0 ? file : output, STDOUT_FILENO);
        dup2(file, STDERR_FILENO);
        if (handedDown >= 0) fcntl(handedDown, F_SETFD, 0);
        execvp(arguments[0], arguments.data());
        _exit(127);
    }
    ChildProcess(const ChildProcess&) = delete;
    ~ChildProcess() { End(SIGKILL); }

    pid_t Id() const { return id; }
    /// None while it runs; 0 when it has ended well.
    std::optional<int> Status(int how = WNOHANG)
    {
        if (int found = 0; !status && waitpid(id, &found, how) == id) status = found;
        return status;
    }
    std::optional<int> End(int signal)
    {
        if (!status) kill(id, signal);
        return Status(0);
    }

private:
    pid_t id;
    std::optional<int> status;
};

/// The real quennoria-server, which lies beside this program, on a free port. Its store and server.log are in the folder.
class ServerProcess {
public:
    explicit ServerProcess(std::filesystem::path folder, std::vector<std::string> options = {})
        : folder(std::move(folder)), options(std::move(options))
    {
        std::filesystem::create_directories(this->folder);
        Start();
    }

    uint16_t Port() const { return port; }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port); }
    std::filesystem::path StoreFile() const { return folder / "server.db"; }
    std::filesystem::path LogFile() const { return folder / "server.log"; }

    void Kill() { process.reset(); }
    /// With the same store and port; it is ready afterwards.
    void Start()
    {
        std::vector<std::string> words = {std::filesystem::read_symlink("/proc/self/exe").replace_filename("quennoria-server"),
                                          "--store", StoreFile(), "--port", std::to_string(port)};
        words.insert(words.end(), options.begin(), options.end());
        int ends[2];
        if (pipe2(ends, O_CLOEXEC)) throw std::runtime_error("No pipe for the server");
        process.emplace(words, LogFile(), ends[1]);
        close(ends[1]);
        std::string line;
        for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';) line += letter;
        close(ends[0]);
        if (line.empty()) throw std::runtime_error("The server does not start; see " + LogFile().string());
        port = static_cast<uint16_t>(std::stoi(line.substr(line.rfind(':') + 1)));
    }

    std::optional<ChildProcess> process; // none while it is killed

private:
    std::filesystem::path folder;
    std::vector<std::string> options;
    uint16_t port = 0;
};
