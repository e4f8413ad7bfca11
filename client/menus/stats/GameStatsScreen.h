#pragma once

#include "client/menus/stats/infobuttons/MatchInfoButtons.h"
#include "client/menus/stats/rows/StatsRowView.h"
#include "client/ui/screens/UIScreenBase.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/core/Template.h"

#include <map>

struct GameState;

/// How the open match stands: who leads, who is out, and which tasks the local player has. It follows the match behind it, but
/// fills its rows once a frame at most and keeps them, so that neither the list nor the focus jumps.
class GameStatsScreen final : public Kind<GameStatsScreen, UIScreenBase> {
public:
    Ref<TextLocalizer> headerText, scoreHeader, tasksHeader;
    Ref<Object> statsList, scoresList, deadScoresList, tasksList;
    std::vector<Ref<Object>> deadScoresListComponents, taskComponents; // seen only while their list has rows
    Ref<MapSizeButtonWrapper> mapSizeButton;
    Ref<GameModeButtonWrapper> gameModeButton;
    Ref<MoreInfoButtonWrapper> moreInfoButton;
    const Template* statsRowTemplate = nullptr;
    FIELDS_OF_DERIVED(GameStatsScreen, UIScreenBase, headerText, scoreHeader, tasksHeader, statsList, scoresList, deadScoresList,
                      tasksList, deadScoresListComponents, taskComponents, mapSizeButton, gameModeButton, moreInfoButton,
                      statsRowTemplate)

    /// The text behind the button "More".
    static std::string PrepareGameInfo(const GameState& state);
    /// Null for somebody who has none.
    StatsRowView* RowOf(uint8_t playerId) const;
    /// How often it has filled its rows.
    int32_t FillCount() const { return fillCount; }

    void Show(bool instant) override;
    void Hide(bool instant) override;
    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }
    void LateUpdate() override;

private:
    void OnRefreshGameStats() { isStale = true; }
    void PopulateScreen();
    void PopulateStatsList(const GameState& state, const PlayerState& local);
    void PopulatePlayers(const GameState& state, const PlayerState& local);
    void FillPlayerRow(StatsRowView& row, const PlayerState& player, const GameState& state, const PlayerState& local);
    void PopulateTasks(const GameState& state, const PlayerState& local);
    static std::string GetDescription(const PlayerState& player, int32_t cityCount, const std::string& userName);

    /// The one at that place of the list; the next one is made.
    StatsRowView& GetStatsRow(Object& container, size_t place);
    void ClearStatsRows();

    std::map<uint8_t, Ref<StatsRowView>> playerRows;
    bool isStale = false;
    int32_t fillCount = 0;
    std::vector<Subscription> heard;
};
