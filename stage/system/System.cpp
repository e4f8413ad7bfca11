/*
 * Answers questions about the desktop that the program runs on, by way of SDL, OpenAL, the
 * environment, /proc and /sys. Callers go through Current, which gives the replacement if one is
 * set, or else one real object made at its first call. An address has to pass the check in
 * OpenAddress before the virtual Open gets it, so a replacement that overrides Open is asked for
 * the same addresses as a browser. The signal handlers leave their request in one atomic flag,
 * which the program has to poll.
 */
#include "stage/system/System.h"

#include "base/Journal.h"
#include "base/Text.h"

#include <SDL.h>
#include <alc.h>
#include <atomic>
#include <csignal>
#include <fstream>
#include <memory>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>

#include <thread>

extern char** environ;

// Not owned: whoever sets it puts null back before the object goes.
static System* replacement = nullptr;
static std::atomic<bool> isAskedToQuit = false;

System& System::Current()
{
    static System real;
    return replacement ? *replacement : real;
}

void System::Replace(System* system) { replacement = system; }

bool System::CanOpenAddress(const std::string& address)
{
    const std::string scheme = ToLowerAscii(address.substr(0, address.find(':')));
    // Without a colon the scheme is the whole address, so the size check refuses a bare "http".
    return address.size() > scheme.size() && (scheme == "http" || scheme == "https" || scheme == "mailto");
}

bool System::OpenAddress(const std::string& address)
{
    if (!CanOpenAddress(address)) {
        Journal::Warning("This address is not opened: {0}", address);
        return false;
    }
    Open(address);
    return true;
}

void System::Open(const std::string& address)
{
    // The argument array wants writable characters, hence the copies. No shell takes part, so an &
    // in the address needs no quoting.
    std::string program = "xdg-open", argument = address;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) != 0)
        return Journal::Error("There is no program that opens addresses");
    // Unless it is waited for, the ended child stays as a zombie until this program ends.
    std::thread([child] { waitpid(child, nullptr, 0); }).detach(); // nobody waits for a browser
}

std::string System::GetClipboard()
{
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void System::SetClipboard(const std::string& text)
{
    if (SDL_SetClipboardText(text.c_str()) != 0) Journal::Warning("The clipboard cannot be used: {0}", SDL_GetError());
}

void System::ShowMessage(const std::string& title, const std::string& text)
{
    if (SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr) != 0)
        Journal::Log("{0}: {1}", title, text);
}

static std::string Variable(const char* name)
{
    const char* const value = std::getenv(name);
    return value ? value : "";
}

std::vector<std::string> System::Languages()
{
    std::string locale;
    for (const char* const name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (locale.empty()) locale = Variable(name);
    std::vector<std::string> languages;
    if (locale == "C" || locale == "POSIX") return languages; // whoever sets this wants no translation, whatever LANGUAGE says
    // LANGUAGE "de:fr" with LANG "pt_BR.UTF-8" gives "de", "fr", "pt-BR".
    for (std::string language : Split(Variable("LANGUAGE") + ':' + locale, ':')) { // "pt_BR.UTF-8"
        language.resize(std::min(language.find_first_of(".@"), language.size()));
        std::ranges::replace(language, '_', '-');
        if (!language.empty() && language != "C") languages.push_back(std::move(language));
    }
    return languages;
}

float System::DotsPerInch()
{
    float dots = 0;
    return SDL_GetDisplayDPI(0, &dots, nullptr, nullptr) == 0 ? dots : 0;
}

std::string System::OperatingSystem()
{
    utsname names{};
    return uname(&names) == 0 ? std::string(names.sysname) + ' ' + names.release : SDL_GetPlatform();
}

std::string System::MachineName()
{
    std::ifstream file("/sys/class/dmi/id/product_name");
    std::string name;
    std::getline(file, name);
    return std::string(Trim(name));
}

std::string System::ProcessorName()
{
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);)
        if (line.starts_with("model name")) return std::string(Trim(std::string_view(line).substr(line.find(':') + 1)));
    return "";
}

bool System::IsHandheld() { return SDL_IsTablet(); }

bool System::HasSpeakers()
{
    const ALCchar* const name = alcGetString(nullptr, ALC_DEFAULT_ALL_DEVICES_SPECIFIER);
    return name && *name;
}

// SDL counts in MiB. Widened before the shift, as 4096 << 20 does not fit into an int.
int64_t System::Memory() { return int64_t(SDL_GetSystemRAM()) << 20; }

int System::Processors() { return SDL_GetCPUCount(); }

std::optional<System::Battery> System::GetBattery()
{
    int percent = -1;
    const SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
    if (percent < 0 || state == SDL_POWERSTATE_UNKNOWN || state == SDL_POWERSTATE_NO_BATTERY) return std::nullopt;
    // Whatever is not running on the battery counts as charging, a full one on mains too; 87
    // percent becomes 0.87.
    return Battery{state != SDL_POWERSTATE_ON_BATTERY, static_cast<float>(percent) / 100};
}

void System::CatchSignals()
{
    const auto ask = [](int caught) {
        std::signal(caught, SIG_DFL); // who asks twice is not asked to wait
        isAskedToQuit = true;
    };
    // signal tells the former handler only while it sets a new one, so an ignored signal is caught
    // for a moment and then ignored again.
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        if (std::signal(signal, ask) == SIG_IGN) std::signal(signal, SIG_IGN);
    std::signal(SIGPIPE, [](int) {}); // were it ignored, a browser that we open would ignore it, too
}

bool System::IsAskedToQuit() { return isAskedToQuit; }
