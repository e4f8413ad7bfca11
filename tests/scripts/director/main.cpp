// script-director FOLDER SHOTS DATA VARIANT [options]: plays the scripts of a folder, each in a real game, against one real server.
// The games ask it for what client/ui/scripts/DirectedWords.h describes. tests/scripts/run starts it.

#include "base/Clock.h"
#include "base/Format.h"
#include "base/Text.h"
#include "tests/support/FaultyLine.h"
#include "tests/support/ServerProcess.h"

#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <sstream>

namespace {

namespace fs = std::filesystem;
using Words = std::vector<std::string>;

constexpr double USUAL_PATIENCE = 60;
/// What the map generator says of attempts that it throws away.
constexpr std::string_view HARMLESS_ERRORS[] = {"OMG not even possible to squeeze a city in!", "INVALID MAP FOUND",
                                                "Crash occured trying to generating map"};

Words LinesOf(const fs::path& file)
{
    std::ifstream stream(file);
    return Split(std::string(std::istreambuf_iterator<char>(stream), {}), '\n');
}

Words WordsOf(const std::string& line)
{
    std::istringstream stream(line);
    return {std::istream_iterator<std::string>(stream), {}};
}

struct Client {
    Client(std::string name, uint16_t serverPort) : name(std::move(name)), line(serverPort) {}

    std::string name;
    FaultyLine line;
    std::deque<fs::path> scripts; // still to be played
    std::optional<ChildProcess> process;
    int channel = -1;
    std::map<std::string, int> arrivals; // at every point that its scripts name
    Words waitsFor;
    double patienceEnds = 0;
};

class Director {
public:
    explicit Director(const Words& words)
        : folder(words.at(0)), shots(words.at(1)), data(words.at(2)), variant(words.at(3)),
          options(words.begin() + 4, words.end()),
          server(data / "server", fs::exists(folder / "notices.json") ? Words{"--notices", folder / "notices.json"} : Words())
    {
        for (const fs::path& file : fs::directory_iterator(folder))
            if (file.extension() == ".script" && file.stem().extension() != ".2") AddClient(file);
    }

    void Run()
    {
        for (bool isAnyPlaying = true; isAnyPlaying; usleep(5000)) {
            isAnyPlaying = false;
            for (Client& client : clients) isAnyPlaying |= Attend(client);
            if (server.process && server.process->Status()) break;
        }
        for (const std::string& line : LinesOf(server.LogFile()))
            if (!line.empty() && std::ranges::none_of(HARMLESS_ERRORS, [&](auto part) { return line.find(part) != line.npos; }))
                throw std::runtime_error("The server logged: " + line);
        if (server.process && server.process->Status()) throw std::runtime_error("The server has died.");
    }

private:
    void AddClient(const fs::path& script)
    {
        Client& client = clients.emplace_back(script.stem(), server.Port());
        fs::create_directories(shots / client.name);
        fs::remove(LogOf(client));
        for (const fs::path& file : {script, folder / (client.name + ".2.script")}) {
            if (fs::exists(file)) client.scripts.push_back(file);
            for (const std::string& line : LinesOf(file))
                if (const Words words = WordsOf(line); words.size() > 2 && words[0][0] != '#' && words[1] == "meet")
                    client.arrivals[words[2]] = 0;
        }
    }
    fs::path LogOf(const Client& client) const { return shots / client.name / (variant + ".log"); }

    void StartNextScript(Client& client)
    {
        int ends[2];
        if (socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC | SOCK_NONBLOCK, 0, ends)) throw std::runtime_error("No channel.");
        Words words = {"env",
                       Format("SCRIPT_DIRECTOR={0}", ends[1]),
                       fs::read_symlink("/proc/self/exe").replace_filename("quennoria"),
                       "--script",
                       client.scripts.front(),
                       "--offscreen",
                       "--data",
                       data / "clients" / client.name,
                       "--server",
                       client.line.Address(),
                       "--shots",
                       shots / client.name / ("*-" + variant + ".png")};
        words.insert(words.end(), options.begin(), options.end());
        for (const std::string& line : LinesOf(client.scripts.front()))
            if (const std::string remark = "# options:"; line.starts_with(remark))
                std::ranges::copy(WordsOf(line.substr(remark.size())), std::back_inserter(words));
        client.scripts.pop_front();
        client.process.emplace(words, LogOf(client), -1, ends[1]);
        close(ends[1]);
        client.channel = ends[0];
    }

    /// False when it has played everything.
    bool Attend(Client& client)
    {
        if (client.process && client.process->Status()) {
            if (client.process->Status() != 0) {
                std::cerr << std::ifstream(LogOf(client)).rdbuf();
                throw std::runtime_error(client.name + " has failed.");
            }
            client.process.reset();
            close(client.channel);
        }
        if (!client.process && client.scripts.empty()) return false;
        if (!client.process) StartNextScript(client);
        char request[1 << 16];
        if (const ssize_t size = recv(client.channel, request, sizeof request, 0); size > 0)
            Hear(client, std::string(request, size));
        if (!client.waitsFor.empty()) LookAfterWaiting(client);
        return true;
    }

    void Hear(Client& client, const std::string& request)
    {
        const size_t end = request.find('\n');
        const Words words = WordsOf(request.substr(0, end));
        const std::string order = words.at(0) + ' ' + words.at(1);
        if (words[0] == "meet" || words[0] == "take") {
            if (words[0] == "meet") ++client.arrivals[words[1]];
            client.waitsFor = words;
            client.patienceEnds = Clock::Seconds() + (words.size() > 2 ? std::stod(words[2]) : USUAL_PATIENCE);
            return;
        }
        if (words[0] == "give")
            given[words[1]] = request.substr(end + 1);
        else if (order == "line cut")
            client.line.Cut();
        else if (order == "line hold")
            client.line.Hold();
        else if (order == "line slow")
            client.line.Delay(std::chrono::milliseconds(std::stoi(words.at(2))));
        else if (order == "line mend")
            client.line.Mend();
        else if (order == "server kill")
            server.Kill();
        else if (order == "server start")
            server.Start();
        else
            throw std::runtime_error(Format("{0} asks for \"{1}\", which nobody knows.", client.name, order));
        Release(client);
    }

    void LookAfterWaiting(Client& client)
    {
        const std::string point = client.waitsFor[1];
        std::string missed;
        if (client.waitsFor[0] == "take") {
            if (given.contains(point)) return Release(client, given[point]);
            missed = " a text";
        } else
            for (const Client& other : clients)
                if (other.arrivals.contains(point) && other.arrivals.at(point) < client.arrivals[point])
                    missed += ' ' + other.name;
        if (missed.empty()) return Release(client);
        if (Clock::Seconds() > client.patienceEnds)
            throw std::runtime_error(Format("{0} has waited in vain for{1} at {2}.", client.name, missed, point));
    }

    static void Release(Client& client, const std::string& text = "")
    {
        client.waitsFor.clear();
        const std::string answer = '\n' + text;
        send(client.channel, answer.data(), answer.size(), MSG_NOSIGNAL);
    }

    const fs::path folder, shots, data;
    const std::string variant;
    const Words options;
    ServerProcess server;
    std::list<Client> clients;
    std::map<std::string, std::string> given;
};

} // namespace

int main(int count, char** arguments)
try {
    Director({arguments + 1, arguments + count}).Run();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
