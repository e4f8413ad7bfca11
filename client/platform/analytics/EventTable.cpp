/*
 * Keeps the list of known events with their keys and checks a given event against it. FindFault
 * looks the name up, joins the given keys into one text and compares that with the text in the
 * row. Names, keys, their order and the separator must therefore match to the letter. The table is
 * constant and nothing here sends an event.
 */
#include "client/platform/analytics/EventTable.h"

#include "base/Format.h"
#include "client/ui/text/StringUtils.h"

#include <algorithm>

namespace {

// Both views point at string literals, which last as long as the program, so a row owns nothing
// and can be built at compile time.
struct EventRow {
    std::string_view name, keys; // in the order in which they are sent
};

// Shared by the failures of a game and of a replay; a change here alters what both must send.
constexpr std::string_view LOAD_FAILURE = "error, gameId, version";
// Five of the _EndGame rows use this list. SinglePlayer_EndGame has its own, which adds the reason
// and the player's own tribe and score.
constexpr std::string_view END_OF_SHARED_MATCH = "mode, winningTribe, winningScore, turns";

// Within a row the keys must be separated by a comma and one blank, because FindFault joins the
// given keys in just that way. Where a list runs over two literals the compiler glues them
// together, so the first one has to end with that separator.
constexpr EventRow EVENTS[] = {
    // Start and menus
    {"AppStarted", "version, gameVersion, installerName, installMode"},
    {"new_game_click", ""},
    {"game_resume", "game_id"},
    {"multiplayer_button_click", ""},
    {"game_mode_choose", "game_mode"},
    {"tribe_pick", "tribe, game_type"},
    {"news", "badge"},
    {"menu_exit_click", ""},
    {"permissions_popup_view", ""},
    {"permissions_click", "option"},
    {"screen_view", "screen_name"},
    {"outbound_link_click", "link"},
    {"AudioSettingsDiscrepancy",
     "MasterVolumeMixer, MasterVolumeSettings, MusicVolumeMixer, MusicVolumeSettings, SFXVolumeMixer, "
     "SFXVolumeSettings, AmbienceVolumeMixer, AmbienceVolumeSettings"},
    {"ReduceGraphicsSettings", ""},

    // A match
    {"game_start", "game_id, game_mode, game_type, opponents, difficulty, map_type, map_size, tribe"},
    {"game_finish",
     "game_id, result, score, game_mode, player_tribe, player_score, winning_tribe, winning_score, turns, vehicle_id"},
    {"SinglePlayer_EndGame", "mode, reason, winningTribe, winningScore, playerTribe, playerScore, turns"},
    {"Multiplayer_EndGame", END_OF_SHARED_MATCH},
    {"PassAndPlay_EndGame", END_OF_SHARED_MATCH},
    {"Matchmaking_EndGame", END_OF_SHARED_MATCH},
    {"Competitive_EndGame", END_OF_SHARED_MATCH},
    {"WeeklyChallenge_EndGame", END_OF_SHARED_MATCH},
    {"intro_popup_view", "game_id"},
    {"tech_tree_view", "game_id"},
    {"tech_research_0", "game_id, technology"},
    {"tech_research_1", "game_id, technology"},
    {"tech_research_2", "game_id, technology"},
    {"tech_research_3", "game_id, technology"},
    {"building_construct", "building_type, game_id"},
    {"resource_extract", "resource_type, game_id"},
    {"unit_train", "unit_type, game_id"},
    {"village_capture", "game_id"},
    {"city_capture", "capture_type, game_id"},
    {"capital_capture", "capture_type, game_id"},
    {"sameTurnCapture",
     "tileCoords, unitCoords, unitPreviousTurnCoords, unitType, unitMoved, unitAttacked, unitId, unitAbilities"},
    {"meet_other_tribe_popup", "game_id"},
    {"task_completed", "task_name"},
    {"level_up_reward_choose", "game_id, type"},
    {"tips_view", "game_id"},
    {"multiplayer_exit_click", "game_id"},
    {"no_human_player_popup_view", ""},

    // With others, and friends
    {"open_multiplayer_game", "id"},
    {"GameLoadFailure", LOAD_FAILURE},
    {"ReplayLoadFailure", LOAD_FAILURE},
    {"match_info_popup_view", ""},
    {"match_info_click", "option"},
    {"resign_popup_view", "game_id"},
    {"player_resign", "game_id"},
    {"time_up_popup_view", "game_id"},
    {"opponent_time_up_popup_view", "game_id"},
    {"opponent_time_up_popup_click", "option, game_id"},
    {"lobby_popup_view", ""},
    {"lobby_info_click", "option"},
    {"friends_add_popup_view", ""},
    {"friends_code_add_popup_view", ""},
    {"friends_add", ""},
    {"friend_request_send", ""},
    {"login_error", "error_code, message, silent"},
    {"network_error", "Message, StackTrace"},

    // Competitions
    {"tournament_popup_view", ""},
    {"tournament_info_click", "option"},
    {"weekly_game_started", "week"},
    {"weekly_game_resigned", "week"},
    {"weekly_replay_started", "week"},
};
// Adding or removing a row stops the build until this number is changed too. It guards only the
// count: a renamed event or an altered key passes unnoticed.
static_assert(std::size(EVENTS) == 64);

} // namespace

// Reports a fault as text for the caller to deal with, and throws nothing of its own for an
// unknown event or wrong keys.
std::string EventTable::FindFault(std::string_view name, const std::vector<std::string>& keys)
{
    // Searches by name alone and stops at the first hit, so a second row with the same name would
    // never be consulted. Upper and lower case differ.
    const auto* const row = std::ranges::find(EVENTS, name, &EventRow::name);
    if (row == std::end(EVENTS)) return Format("The statistics know no event {0}", name);
    const std::string given = StringUtils::Join(keys, ", ");
    // For tribe_pick the keys game_type and tribe, in that order, join to "game_type, tribe". The
    // row says "tribe, game_type", so this is a fault although both keys are there, and the
    // message shows both lists.
    return given == row->keys ? "" : Format("The event {0} has to come with ({1}), not with ({2})", name, row->keys, given);
}
