// script-director FOLDER SHOTS DATA VARIANT [options]: plays the scripts of a folder, each in a real game, against one real server.
// The games ask it for what client/diagnostics/scripts/DirectedWords.h describes. tests/scripts/run starts it.

#include "base/Clock.h"
#include "base/Format.h"
#include "base/Text.h"
#include "client/diagnostics/report/HarmlessErrors.h"
#include "tests/scripts/director/Leaks.h"
#include "tests/scripts/director/Storm.h"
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

std::string ContentOf(const fs::path& file)
{
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

Words LinesOf(const fs::path& file) { return Split(ContentOf(file), '\n'); }

Words WordsOf(const std::string& line)
{
    std::istringstream stream(line);
    return {std::istream_iterator<std::string>(stream), {}};
}

/// What stands behind that remark in a script.
Words Remarked(const fs::path& script, std::string_view remark)
{
    Words words;
    for (const std::string& line : LinesOf(script))
        if (line.starts_with(remark)) std::ranges::copy(WordsOf(line.substr(remark.size())), std::back_inserter(words));
    return words;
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
    std::optional<Storm> storm;
    bool hasSuffered = false; // its line has been disturbed, or the server killed
};

class Director {
public:
    explicit Director(const Words& words)
        : folder(words.at(0)), shots(words.at(1)), data(words.at(2)), variant(words.at(3)),
          options(words.begin() + 4, words.end()), server(data / "server", ServerOptions())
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
            if (!line.empty() && !IsHarmlessError(line)) throw std::runtime_error("The server logged: " + line);
        if (server.process && server.process->Status()) throw std::runtime_error("The server has died.");
        for (const Client& client : clients) JudgeLog(client);
        SearchForLeaks();
    }

private:
    Words ServerOptions() const
    {
        Words words = {"--test-logins"};
        if (fs::exists(folder / "notices.json")) words.insert(words.end(), {"--notices", folder / "notices.json"});
        for (const fs::path& file : fs::directory_iterator(folder))
            if (file.extension() == ".script") std::ranges::copy(Remarked(file, "# server:"), std::back_inserter(words));
        if (!fs::exists(folder / "events.json")) return words;
        Announce("events.json");
        words.insert(words.end(), {"--events", data / "events.json"});
        return words;
    }
    /// In one step, so that the server never reads half of it.
    void Announce(const std::string& file) const
    {
        fs::copy_file(folder / file, data / "events.new");
        fs::rename(data / "events.new", data / "events.json");
    }

    void JudgeLog(const Client& client) const
    {
        for (const std::string& line : LinesOf(LogOf(client))) {
            if (line.starts_with("At ")) std::cout << client.name << ": " << line << '\n';
            const bool isUnexplained = !client.hasSuffered && line.starts_with("The line has failed");
            if (isUnexplained || (isCalm && line.find("Resetting GameState") != line.npos))
                throw std::runtime_error(Format("Nothing was done to the line of {0}, and yet: {1}", client.name, line));
        }
    }

    void SearchForLeaks()
    {
        std::vector<fs::path> places = {data};
        std::set<std::string> tokens = spareLine.Tokens();
        for (Client& client : clients) {
            places.push_back(LogOf(client));
            tokens.merge(client.line.Tokens());
        }
        if (tokens.empty() && !Leaks::FindSecrets(data).empty()) throw std::runtime_error("No token was seen on the lines.");
        Leaks::Search(places, tokens);
    }

    void AddClient(const fs::path& script)
    {
        Client& client = clients.emplace_back(script.stem(), server.Port());
        fs::create_directories(shots / client.name);
        fs::remove(LogOf(client));
        for (const fs::path& file : {script, folder / (client.name + ".2.script")}) {
            if (fs::exists(file)) client.scripts.push_back(file);
            for (const std::string& line : LinesOf(file)) {
                const Words words = WordsOf(line);
                for (size_t i = 1; i + 1 < words.size() && words[i - 1][0] != '#'; ++i) { // a line may hold several orders
                    if (words[i] == "meet" || words[i] == "agree") client.arrivals[words[i + 1]] = 0;
                    if (words[i] == "online") client.arrivals["online:" + words[i + 1]] = 0;
                }
            }
        }
    }
    fs::path LogOf(const Client& client) const { return shots / client.name / (variant + ".log"); }

    static std::string Program(const char* name) { return fs::read_symlink("/proc/self/exe").replace_filename(name); }

    /// A name, then the options of `match`. The server is away meanwhile.
    void KeepPlayedMatch(Words words)
    {
        const std::string name = words.at(0), file = data / "played.match";
        const auto run = [&](const Words& call) {
            if (ChildProcess(call, data / "played.log").Status(0) == 0) return;
            std::cerr << std::ifstream(data / "played.log").rdbuf();
            throw std::runtime_error(call[0] + " has failed.");
        };
        words[0] = Program("match");
        words.insert(words.end(), {"--save", file});
        run(words);
        server.Kill();
        run({Program("script-keeper"), server.StoreFile(), file, name});
        server.Start();
    }

    void StartNextScript(Client& client)
    {
        for (const std::string& line : LinesOf(client.scripts.front()))
            if (const std::string remark = "# played:"; line.starts_with(remark))
                KeepPlayedMatch(WordsOf(line.substr(remark.size())));
        int ends[2];
        if (socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC | SOCK_NONBLOCK, 0, ends)) throw std::runtime_error("No channel.");
        Words words = {"env",
                       Format("SCRIPT_DIRECTOR={0}", ends[1]),
                       "SCRIPT_SPARE_LINE=" + spareLine.Address(),
                       Program("quennoria"),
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
        std::ranges::copy(Remarked(client.scripts.front(), "# options:"), std::back_inserter(words));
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
        if (client.storm) client.storm->Blow(client.line);
        if (!client.waitsFor.empty()) LookAfterWaiting(client);
        return true;
    }

    void Hear(Client& client, const std::string& request)
    {
        const size_t end = request.find('\n');
        const Words words = WordsOf(request.substr(0, end));
        const std::string order = words.size() > 1 ? words[0] + ' ' + words[1] : words.at(0);
        const bool isFault = (words[0] == "line" && order != "line mend") || words[0] == "storm" || order == "server kill";
        if (isCalm && (isFault || order == "server start")) return Release(client);
        for (Client& other : clients) other.hasSuffered |= isFault && (&other == &client || order == "server kill");
        const bool isOutage = order == "line cut" && words.size() > 2;
        if (isOutage || words[0] == "meet" || words[0] == "take") return LetWait(client, words);
        Release(client, Obey(client, words, order, request.substr(end + 1)));
    }

    void LetWait(Client& client, const Words& words)
    {
        if (words[0] == "line") client.line.Cut();
        if (words[0] == "meet") ++client.arrivals[words[1]];
        client.waitsFor = words;
        client.patienceEnds = Clock::Seconds() + (words.size() > 2 ? std::stod(words[2]) : USUAL_PATIENCE);
    }

    /// Gives the answer, which for most orders is empty.
    std::string Obey(Client& client, const Words& words, const std::string& order, const std::string& text)
    {
        if (words[0] == "role") return RoleOf(client, words.at(1));
        if (words[0] == "events") {
            if (words.size() > 1) Announce(words[1]);
            return ContentOf(data / "events.json");
        }
        if (words[0] == "plant") {
            const std::string secret = Leaks::ToHex(Leaks::FindSecrets(data).at(0));
            if (order != "plant secret") return secret; // the game does it
            std::ofstream(data / "planted.txt") << secret;
        } else if (words[0] == "give")
            given[words[1]] = text;
        else if (order == "line cut")
            client.line.Cut();
        else if (order == "line hold")
            client.line.Hold();
        else if (order == "line slow")
            client.line.Delay(std::chrono::milliseconds(std::stoi(words.at(2))));
        else if (order == "line mend" || order == "calm") {
            client.storm.reset();
            client.line.Mend();
        } else if (words[0] == "storm")
            client.storm.emplace(std::stoi(words.at(1)));
        else if (order == "server kill")
            server.Kill();
        else if (order == "server start")
            server.Start();
        else
            throw std::runtime_error(Format("{0} asks for \"{1}\", which nobody knows.", client.name, order));
        return {};
    }

    /// In the lobby of those who name that point.
    std::string RoleOf(const Client& client, const std::string& point) const
    {
        if (client.arrivals.at(point) > 0) return "again";
        const auto comesFirst = [&](const Client& other) { return other.arrivals.contains(point) && other.name < client.name; };
        return std::ranges::any_of(clients, comesFirst) ? "guest" : "host";
    }

    void LookAfterWaiting(Client& client)
    {
        if (client.waitsFor[0] == "line") {
            if (Clock::Seconds() < client.patienceEnds) return;
            client.line.Mend();
            return Release(client);
        }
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
    const bool isCalm = variant == "calm"; // no fault is made, and so no match may need a reset
    ServerProcess server;
    FaultyLine spareLine{server.Port()};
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
