#pragma once

#include "base/SmallMap.h"

#include <optional>
#include <span>
#include <string>

/// A number or text that developers may want to have another way.
struct ConfigVar {
    const char* name;
    const char* defaultValue;
    const char* comment;

    std::string Value() const;
    void SetValue(const std::string& value) const; // for the file and the console
    int32_t IntValue() const;                      // 0 when it is none
    float FloatValue() const;
};

/// The variables of the developers, and the address of the server.
///
///     Stage::highestRate = Config::frameRate.IntValue();
///
/// They have their built-in values, or those that the program was started with. The configuration file is for the console: it is
/// loaded, listed, edited and written back, and changes nothing else.
class Config {
public:
    static constexpr ConfigVar playerName{"cl_name", "Anonymous", "The local players name"};
    static constexpr ConfigVar frameRate{"fps", "60", "The desired framerate (-1 to unlock)"};
    static constexpr ConfigVar vSync{"vsync", "1", "VSync count (0 = off, 1 = screen refresh, 2-4 extra vsync)"};
    static constexpr ConfigVar dragThreshold{"drag_treshold", "10", "Distance an input has to move before a drag starts"};
    static constexpr ConfigVar replayCameraDecoupling{"replay_camera_decoupling", "1",
                                                      "Should panning the camera in a replay decouple it"};
    static constexpr ConfigVar fakePlayerId{
        "cl_fakeplayerid", "",
        "Any text signs in as a made-up player instead of the account; empty for the account. "
        "Only backends that were built for debugging take it"};
    static constexpr ConfigVar engineLogLevel{
        "cl_engineloglevel", "3", "Set engine logging level: 0=Exception, 1=Error, 2=Warning, 3=Info, 4=Verbose, 5=Spam"};
    static constexpr ConfigVar signalRLogLevel{"sv_signalrloglevel", "4",
                                               "The default log level of the hub client, as its logging library counts them"};
    static constexpr ConfigVar liveModeBaseTime{"sv_livebasetime", "10", "How many seconds will be added every turn"};
    static constexpr ConfigVar liveModeCityBonus{"sv_livecitybonus", "10", "How many seconds will be added per city per turn"};
    static constexpr ConfigVar liveModePopulationBonus{"sv_livepopulationbonus", "0",
                                                       "How many seconds will be added per population per turn"};
    static constexpr ConfigVar showFPS{"showFps", "0",
                                       "Show FPS overlay. 0 = Off, 1 = On, 2 = Frametime, 3 = Graph, 4 = Histogram"};
    static constexpr ConfigVar showClientState{"cl_state", "0", "Show GameState overlay. 0 = Off, 1 = On, 2 = Include players"};
    static constexpr ConfigVar debugTileInfo{"debugTileInfo", "0",
                                             "Print out information about selected tile on screen (0=off, 1=basic, 2=extended)"};
    static constexpr ConfigVar debugTileOverlay{"debugTileOverlay", "0",
                                                "Show a colored overlay on a tile (0=off, 1=owner, 2=show unbatched tiles"};
    static constexpr ConfigVar alwaysRenderUnits{"cl_renderunits", "0", "Always show units even if on an unexplored tile"};
    static constexpr ConfigVar showReplayState{"cl_replaystate", "0",
                                               "Show replay GameState overlay. 0 = Off, 1 = On, 2 = Include players"};
    static constexpr ConfigVar setPretendPlatform{
        "setPretendPlatform", "0",
        "Force UI to be specific platform: 0=none, 1=mobile, 2=pc, 3=switch, 4=switch demo, 5=apple arcade, 6=tesla"};
    static constexpr ConfigVar friendCodes{"cl_friendcodes", "0",
                                           "Friends are searched by their code, not by name (0 = off, 1 = on)"};
    static constexpr ConfigVar developer{"cl_developer", "0", "F1 opens the console, F2 the panel of buttons (0 = off, 1 = on)"};
    static constexpr ConfigVar scene{"cl_scene", "", "Starts with that scene in place of the menu, as a developer"};
    static std::span<const ConfigVar> Variables();

    static std::string GetString(const std::string& key, const std::string& otherwise);
    static int32_t GetInt(const std::string& key, int32_t otherwise);
    static float GetFloat(const std::string& key, float otherwise);
    static bool GetBool(const std::string& key, bool otherwise);

    /// Somebody wants to look inside: the console, the panel and the scenes for trying things out are there.
    static bool IsDeveloper();

    /// Where the server is; empty without one.
    static std::string GetBackendURI();

    /// What the program was started with holds in place of what is built in.
    static inline SmallMap<std::string, std::string> defaults;
    static inline std::optional<std::string> server, language;

    // ---- The configuration file and the console. Files that cannot be read or written throw.

    /// Once a run.
    static void Load();
    static void Save();
    static void SetValue(const std::string& key, const std::string& value) { debugValues[key] = value; }
    static void AddComment(const std::string& key, const std::string& comment);
    /// In any letter case; only what was loaded.
    static bool DebugTryReadVariable(const std::string& name, std::string& value);
    static bool DebugTryWriteVariable(const std::string& name, const std::string& value);
    static const SmallMap<std::string, std::string>& DebugGetVariableNames() { return debugValues; }
    static bool IsDebug() { return false; }

private:
    static SmallMap<std::string, std::string>& Comments();
    static std::pair<std::string, std::string>* Find(const std::string& name);

    static inline SmallMap<std::string, std::string> debugValues;
    static inline bool isLoaded = false;
};
