/*
 * Writes a description of the machine to the console, line by line, with "Unknown" for several
 * values that the system may leave empty or not tell.
 */
#include "client/diagnostics/console/DebugConsole.h"
#include "stage/draw/GraphicsCard.h"
#include "stage/system/System.h"

#include <fstream>

/// Of the first processor; nothing where the system does not tell.
static std::optional<double> FindMegahertz()
{
    constexpr std::string_view NAME = "cpu MHz";
    std::ifstream processors("/proc/cpuinfo");
    // Stops at the first match. Where the file does not exist, getline fails at once and nothing
    // is returned. From "cpu MHz : 2400.000" the part behind the colon is taken, and strtod skips
    // its leading blank.
    for (std::string line; std::getline(processors, line);)
        if (line.starts_with(NAME)) return std::strtod(line.substr(line.find(':') + 1).c_str(), nullptr);
    return std::nullopt;
}

void DebugConsole::CmdSystemInfo(Arguments) const
{
    // With this divisor 17179869184 bytes, which is 16 times 1024 cubed, are shown as 16.38GB.
    constexpr double GIGABYTE = 1000 * 1024 * 1024; // a thousand of what the system counts
    System& system = System::Current();
    const auto orUnknown = [](const std::string& text) { return text.empty() ? "Unknown" : text; };
    const std::string os = system.OperatingSystem();
    Write("System information");
    // The first word of the system's name; without a blank, find gives npos and the whole name is
    // taken.
    Write(" Platform: {0}", os.substr(0, os.find(' ')));
    Write(" OS: {0}", os);
    Write(" Name: {0}", orUnknown(system.MachineName()));
    Write(" RAM: {0:0.##}GB", static_cast<double>(system.Memory()) / GIGABYTE);
    Write("Processor");
    Write(" Type: {0}", orUnknown(system.ProcessorName()));
    const std::optional<double> megahertz = FindMegahertz();
    Write(" Frequency: {0}", megahertz ? Format("{0:###.##}Ghz", *megahertz / 1000) : "Unknown");
    Write(" Cores: {0}", system.Processors());
    Write("Graphics Card");
    Write(" Name: {0}", GraphicsCard::Name());
    const std::optional<int64_t> memory = GraphicsCard::Memory();
    Write(" RAM: {0}", memory ? Format("{0:####.##}GB", static_cast<double>(*memory) / GIGABYTE) : "Unknown");
    Write(" Driver: {0}", GraphicsCard::Version());
}
