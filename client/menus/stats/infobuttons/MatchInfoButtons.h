#pragma once

#include "backend/records/Enumerations.h"
#include "backend/records/MapPreset.h"
#include "client/menus/stats/infobuttons/InfoButtonWrapper.h"
#include "logic/model/GameRules.h"
#include "stage/canvas/text/Label.h"

// The info buttons of a match.

/// How the match is won.
class GameModeButtonWrapper : public Kind<GameModeButtonWrapper, InfoButtonWrapper> {
public:
    void SetData(GameMode summaryGameMode, GameType gameType, int32_t scoreLimit);
    void OnButtonClicked(int id, const Pointer* pointer) override;

protected:
    /// It knows the weekly challenge, and shows the goal of Glory on its disc.
    virtual bool TellsMore() const { return true; }

private:
    bool IsWeekly() const { return TellsMore() && currentGameType == GameType::WeeklyChallenge; }

    GameMode currentGameMode = GameMode::None;
    GameType currentGameType = GameType::SinglePlayer;
    GameRules currentGameRules;
};

/// The kind of world, and how many tiles it has.
class MapSizeButtonWrapper : public Kind<MapSizeButtonWrapper, InfoButtonWrapper> {
public:
    int32_t seed = -1; // is not told

    /// A size of 0 is not settled yet.
    void SetData(int32_t mapSize, MapPreset mapPreset);
    void SetData(int32_t mapSize, MapPreset mapPreset, int32_t seed);
    void OnButtonClicked(int id, const Pointer* pointer) override;

private:
    int64_t Tiles() const { return int64_t{currentMapSize} * currentMapSize; }

    MapPreset currentMapPreset = MapPreset::None;
    int32_t currentMapSize = 0;
};

/// All else. A link "GAME_INFO_ID" in its text copies its last word, and "TOURNAMENT_MATCH_LINK" opens matchURL.
class MoreInfoButtonWrapper final : public Kind<MoreInfoButtonWrapper, InfoButtonWrapper> {
public:
    std::string displayedInfo; // with tags: what others wrote has to pass through RichTextExtension::Plain
    std::string matchURL;

    void SetData(std::string moreInfoContent) { displayedInfo = std::move(moreInfoContent); }
    void OnButtonClicked(int id, const Pointer* pointer) override;
    void OnDescriptionTextClicked(const std::string& linkId, const std::string& linkText) const;
};

/// How long a turn may take.
class TimerInfoButtonWrapper final : public Kind<TimerInfoButtonWrapper, InfoButtonWrapper> {
public:
    static constexpr int32_t LIVE = -1;

    Ref<Label> roundButtonTextValue, roundButtonTextLabel; // "24" over "hours"
    FIELDS_OF_DERIVED(TimerInfoButtonWrapper, InfoButtonWrapper, roundButtonTextValue, roundButtonTextLabel)

    void SetData(int32_t minutes);
    void OnButtonClicked(int id, const Pointer* pointer) override;

private:
    int32_t minutes = 0;
};
