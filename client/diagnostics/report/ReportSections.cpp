// What stands in a log file, section by section.

#include "base/Clock.h"
#include "base/Text.h"
#include "client/diagnostics/report/BugReport.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/core/Frame.h"
#include "stage/core/Stage.h"
#include "stage/draw/GraphicsCard.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/system/System.h"

#include <unicode/locid.h>

#include <cmath>

namespace {

constexpr std::string_view UNKNOWN = "Unknown";

template<class T> void AddLine(std::string& text, std::string_view label, const T& value)
{
    text += Format("  {0} {1}\n", label, value);
}

void AddHeader(std::string& text, std::string_view header) { text += Format("## {0} ##\n", header); }

// Keeps a line from ending right after its label where the system has no name to give.
std::string OrUnknown(std::string text) { return text.empty() ? std::string(UNKNOWN) : text; }

std::string NameOfLanguage()
{
    // Of the system's languages the first one counts, and its name is given in English whatever
    // the player reads: "de" becomes "German".
    const std::vector<std::string> languages = System::Current().Languages();
    if (languages.empty()) return std::string(UNKNOWN);
    icu::UnicodeString name;
    std::string text;
    // toUTF8String appends to text and returns a reference to it; the return value is copied from
    // that before the local is gone.
    return icu::Locale(languages[0].c_str()).getDisplayLanguage(icu::Locale::getEnglish(), name).toUTF8String(text);
}

} // namespace

std::string BugReport::BuildText()
{
    std::string text;
    // The order here is the order in the file. Each section appends to the same string and brings
    // its own header, so one can be moved or taken out without touching the others. Of these,
    // AddConsoleLogs alone takes _ThreadLock; the rest are gathered without it.
    for (const auto add : {&AddProductInfo, &AddSystemInfo, &AddBatteryInfo, &AddEngineInfo, &AddDisplayInfo, &AddRuntimeInfo,
                           &AddFeaturesInfo, &AddGraphicsInfo, &AddConsoleLogs})
        add(text);
    return text;
}

void BugReport::AddProductInfo(std::string& text)
{
    AddHeader(text, "Quennoria Info");
    AddLine(text, "Semantic Version", VersionManager::SemanticVersion());
    AddLine(text, "Game Version", VersionManager::GAME_VERSION);
    AddLine(text, "Game Logic Data Version", VersionManager::GAME_LOGIC_DATA_VERSION);
    text += '\n';
}

void BugReport::AddSystemInfo(std::string& text)
{
    System& system = System::Current();
    AddHeader(text, "System Info");
    AddLine(text, "Utc Time", Clock::UtcNow());
    AddLine(text, "Operating System", system.OperatingSystem());
    AddLine(text, "Device Type", system.IsHandheld() ? "Handheld" : "Desktop");
    AddLine(text, "Device Model", OrUnknown(system.MachineName()));
    AddLine(text, "CPU Type", OrUnknown(system.ProcessorName()));
    AddLine(text, "CPU Count", system.Processors());
    AddLine(text, "System Memory", GetBytesReadable(system.Memory()));
    text += '\n';
}

void BugReport::AddBatteryInfo(std::string& text)
{
    AddHeader(text, "Battery Info");
    AddLine(text, "Utc Time", Clock::UtcNow());
    const std::optional<System::Battery> battery = System::Current().GetBattery();
    if (!battery) return; // the next section follows at once
    // The level is a share with 1 as full: 0.5 on the charger is "Charging", 1 on the charger is
    // "Full". Off the charger it is "Discharging", even at 1.
    text += Format("  Status{0}\n", !battery->isCharging ? "Discharging" : battery->level < 1 ? "Charging" : "Full");
    text += Format("  Battery Level{0}\n\n", battery->level);
}

void BugReport::AddEngineInfo(std::string& text)
{
#ifdef __OPTIMIZE__
    // GCC and Clang define __OPTIMIZE__ at any optimizing level, so an optimized build with debug
    // symbols does not count as a debug build here.
    constexpr bool IS_DEBUG_BUILD = false;
#else
    constexpr bool IS_DEBUG_BUILD = true;
#endif
    AddHeader(text, "Stage Info");
    AddLine(text, "Version", VersionManager::SemanticVersion());
    AddLine(text, "Debug", IS_DEBUG_BUILD);
    AddLine(text, "System Language", NameOfLanguage());
    // The first word is enough: from a text such as "Linux 6" this takes "Linux".
    AddLine(text, "Platform", Split(System::Current().OperatingSystem(), ' ')[0]);
    AddLine(text, "Install Mode", UNKNOWN);
    AddLine(text, "Sandbox", UNKNOWN);
    AddLine(text, "Compiled Ahead Of Time", "Yes");
    AddLine(text, "Application Version", VersionManager::SemanticVersion());
    text += '\n';
}

void BugReport::AddDisplayInfo(std::string& text)
{
    AddHeader(text, "Display Info");
    AddLine(text, "Resolution", Format("{0}x{1}", Window::Width(), Window::Height()));
    AddLine(text, "DPI", Window::DotsPerInch());
    AddLine(text, "Fullscreen", Window::IsFullScreen());
    AddLine(text, "Fullscreen Mode", Window::IsFullScreen() ? "FullScreenWindow" : "Windowed");
    // A square window counts as landscape, as the width has to be smaller for "Portrait".
    AddLine(text, "Orientation", Window::Width() < Window::Height() ? "Portrait" : "Landscape");
    text += '\n';
}

void BugReport::AddRuntimeInfo(std::string& text)
{
    AddHeader(text, "Runtime Info");
    AddLine(text, "Play Time", static_cast<float>(Frame::UnscaledTime()));
    // Counts from sceneLoadedAt, and subtracts before the result is narrowed to float.
    AddLine(text, "Level Play Time", static_cast<float>(Frame::UnscaledTime() - sceneLoadedAt));
    AddLine(text, "Current Level", Format("{0} (Index: {1})", Stage::Scene(), UNKNOWN));
    AddLine(text, "Quality Level", Screen::IsSmooth() ? "Smooth" : "Plain");
    text += '\n';
}

void BugReport::AddFeaturesInfo(std::string& text)
{
    AddHeader(text, "Feature Info");
    // These four are fixed answers that no device is asked for; the audio line below does ask the
    // system.
    for (const char* const sense : {"Location", "Accelerometer", "Gyroscope", "Vibration"}) AddLine(text, sense, false);
    AddLine(text, "Audio", System::Current().HasSpeakers());
    text += '\n';
}

void BugReport::AddGraphicsInfo(std::string& text)
{
    using namespace GraphicsCard;
    // Empty where the amount cannot be told, which gives "Unknown" below instead of a wrong
    // number.
    const std::optional<int64_t> memory = Memory();
    AddHeader(text, "Graphics Device");
    AddLine(text, "Device Name", Name());
    AddLine(text, "Device Vendor", Vendor());
    AddLine(text, "Device Version", Version());
    AddLine(text, "Graphics Memory", memory ? GetBytesReadable(*memory) : std::string(UNKNOWN));
    AddLine(text, "Max Tex Size", LargestTexture());

    AddHeader(text, "Graphics Feature");
    // The lines with a plain false are fixed as well; those with Can depend on the card and its
    // driver.
    AddLine(text, "UV Starts at top", false);
    AddLine(text, "Shader Level", ShaderVersion());
    AddLine(text, "Multi Threaded", false);
    AddLine(text, "Hidden Service Removal (GPU)", false);
    AddLine(text, "Uniform Array Indexing (Fragment Shaders)", Can(30, "GL_ARB_gpu_shader5"));
    AddLine(text, "Shadows", Can(14, "GL_ARB_shadow"));
    AddLine(text, "Raw Depth Sampling (Shadows)", Can(14, "GL_ARB_depth_texture"));
    AddLine(text, "Motion Vectors", false);
    AddLine(text, "3D Textures", Can(12, "GL_EXT_texture3D"));
    AddLine(text, "2D Array Textures", Can(30, "GL_EXT_texture_array"));
    AddLine(text, "3D Render Textures", Can(30, "GL_ARB_framebuffer_object"));
    AddLine(text, "Cubemap Array Textures", Can(40, "GL_ARB_texture_cube_map_array"));
    // One answer stands for the whole list of copies: either all four are named or none.
    AddLine(text, "Copy Texture Support", Can(43, "GL_ARB_copy_image") ? "Basic, Copy3D, TextureToRT, RTToTexture" : "None");
    // Compute shaders belong to OpenGL itself from 4.3 on; older contexts need the extension.
    AddLine(text, "Compute Shaders", Can(43, "GL_ARB_compute_shader"));
    AddLine(text, "Instancing", Can(31, "GL_ARB_draw_instanced"));
    AddLine(text, "Hardware Quad Topology", false);
    AddLine(text, "32-bit index buffer", Can(11, "GL_EXT_vertex_array"));
    // Sparse textures have not become part of core OpenGL, so here it is the extension that
    // matters.
    AddLine(text, "Sparse Textures", Can(99, "GL_ARB_sparse_texture"));
    AddLine(text, "Render Target Count", Targets());
    AddLine(text, "Separated Render Targets Blend", Can(40, "GL_ARB_draw_buffers_blend"));
    // Written as the number 1 or 0, unlike the yes-or-no lines above.
    AddLine(text, "Multisampled Textures", int(Can(32, "GL_ARB_texture_multisample")));
    AddLine(text, "Texture Wrap Mirror Once", int(Can(44, "GL_ARB_texture_mirror_clamp_to_edge")));
    AddLine(text, "Reversed Z Buffer", false);
    text += '\n';
}

void BugReport::AddConsoleLogs(std::string& text)
{
    text += "##### LOGS #####\n";
    // Held to the end of the function, so that the entries, their counts and entriesLeftOut belong
    // to the same moment.
    const std::lock_guard lock(_ThreadLock);
    for (size_t i = 0; const LogEntry& entry : _StashedLogs) {
        // The note stands where the gap is. With firstEntries at 100 and 7 left out, entries 0 to
        // 99 come first, then the note, then the later ones. The increment is on the left of the
        // && so that it happens for each entry, also when nothing was left out.
        if (i++ == firstEntries && entriesLeftOut > 0) text += Format("({0} entries are left out here)\n\n", entriesLeftOut);
        text += "--" + EnumText(entry.LogType);
        // An entry that came several times stands here once, with its number.
        if (entry.Count > 1) text += Format("( {0})", entry.Count);
        text += '\n' + entry.Message + '\n' + (entry.StackTrace.empty() ? "\n" : entry.StackTrace); // a stack ends with its line
    }
    text += '\n';
}

// Gives a size in the largest unit of which it holds at least one, in steps of 1024, with up to
// three decimals. 1536 becomes "1.5 KB".
std::string BugReport::GetBytesReadable(int64_t size)
{
    // Negative sizes end here too, so the shifts below work on positive numbers.
    if (size < 1024) return Format("{0} B", size);
    constexpr const char* UNITS[] = {"KB", "MB", "GB", "TB", "PB", "EB"};
    size_t unit = 0;
    // Goes on while the size reaches the next unit. For 5 GiB the shifts by 20 and 30 leave
    // something and the one by 40 does not, so unit stops at 2, "GB". The bound of 5 also keeps
    // the shift at 60 or less, as one of 64 or more would be undefined for an int64_t.
    for (; unit < 5 && size >> (10 * (unit + 2)); ++unit) {
    }
    // The shift leaves 1024ths of the unit, which are then rounded to thousandths. 1234567 bytes
    // are 1205 whole KB; 1205 / 1024 * 1000 is 1176.8, rounded 1177, and the text says "1.177 MB".
    const double thousandths = std::nearbyint(static_cast<double>(size >> (10 * unit)) / 1024 * 1000);
    return Format("{0} {1}", thousandths / 1000, UNITS[unit]);
}
