// The backend. docs/server.md tells how to run it.

#include "backend/server/Instance.h"
#include "base/AssetFolder.h"
#include "base/Log.h"
#include "logic/data/RulesFolder.h"

#include <malloc.h>
#include <sys/resource.h>

#include <charconv>
#include <csignal>
#include <iostream>

namespace {

constexpr const char* USAGE = "quennoria-server [--store FILE] [--address A] [--port N] [--certificate FILE --key FILE] "
                              "[--notices FILE] [--events FILE] [--test-logins] [--seed N]";

uint16_t ReadNumber(const std::string& what, const std::string& text)
{
    uint16_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || *end) throw std::runtime_error(what + " is a number from 0 to 65535.");
    return number;
}

Server::Options ReadOptions(const std::vector<std::string>& words)
{
    Server::Options options{.store = DataFolderOf("quennoria-server") / "server.db"};
    for (size_t at = 0; at < words.size(); ++at) {
        const std::string& option = words[at];
        const auto value = [&] { return ++at < words.size() ? words[at] : throw std::runtime_error(option + " needs a value."); };
        if (option == "--store")
            options.store = value();
        else if (option == "--address")
            options.address = value();
        else if (option == "--port")
            options.port = ReadNumber("A port", value());
        else if (option == "--certificate")
            options.certificate = value();
        else if (option == "--key")
            options.key = value();
        else if (option == "--notices")
            options.notices = value();
        else if (option == "--events")
            options.events = value();
        else if (option == "--test-logins")
            options.testLogins = true;
        else if (option == "--seed")
            options.seed = ReadNumber("A seed", value());
        else
            throw std::runtime_error(std::string("Usage: ") + USAGE);
    }
    return options;
}

/// Every connection is one.
void AllowManyFiles()
{
    rlimit files;
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

} // namespace

int main(int count, char** arguments)
try {
    // Before there are threads, so that only the wait below hears them.
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGTERM);
    sigaddset(&endings, SIGINT);
    sigprocmask(SIG_BLOCK, &endings, nullptr);
    std::signal(SIGPIPE, SIG_IGN);
    AllowManyFiles();
    mallopt(M_MMAP_THRESHOLD, 1 << 20); // so that large answers leave no holes in the memory

    ConsoleLogger logger(Logger::LoggingLevel::Error); // what the logic says below this is about players' moves
    Log::AddLogger(logger);
    RulesFolder rules(AssetFolder() / "rules");
    QuennoriaDataManager::provider = &rules;

    const Server::Instance server(ReadOptions({arguments + 1, arguments + count}));
    std::cout << "Serving at " << server.Address() << std::endl;
    int signal = 0;
    return sigwait(&endings, &signal);
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
