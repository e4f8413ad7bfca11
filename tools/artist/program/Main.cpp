#include "tools/artist/pictures/Muster.h"

#include "base/Format.h"

#include <cstdlib>
#include <iostream>
#include <thread>

/// Draws all pictures of the game. Without arguments it says what it can do.
namespace {

int Jobs()
{
    const char* wanted = std::getenv("CMAKE_BUILD_PARALLEL_LEVEL");
    return wanted ? std::max(1, std::atoi(wanted)) : int(std::max(1u, std::thread::hardware_concurrency()));
}

int Run(const std::vector<std::string>& arguments)
{
    Atelier atelier("assets/art");
    if (arguments.size() == 3 && arguments[0] == "--sheet") return DrawSheet(atelier, arguments[1], arguments[2], Jobs()), 0;
    if (arguments.size() > 2 && arguments[0] == "--units")
        return DrawMuster(atelier, {arguments.begin() + 1, arguments.end() - 1}, arguments.back()), 0;
    std::cerr << "artist --sheet 'House_*' houses.png\n";
    return 2;
}

} // namespace

int main(int count, char** arguments)
{
    try {
        return Run({arguments + 1, arguments + count});
    } catch (const std::exception& e) {
        std::cerr << "artist: " << e.what() << '\n';
        return 1;
    }
}
