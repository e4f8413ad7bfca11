/*
 * Holds the info buttons that describe a match. SetData stores the values and draws the short form
 * on the disc; a press builds the long text from the stored values and passes it to Explain. The
 * button for further details is given its text ready-made and also answers the links in it.
 */
#include "client/menus/stats/infobuttons/MatchInfoButtons.h"

#include "base/Format.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "stage/system/System.h"

// ---- The mode

void GameModeButtonWrapper::SetData(GameMode summaryGameMode, GameType gameType, int32_t scoreLimit)
{
    currentGameMode = summaryGameMode;
    currentGameType = gameType;
    // The limit is set after the rules are built from the mode, so the match's own value replaces
    // whatever they came with.
    currentGameRules = GameRules(summaryGameMode);
    currentGameRules.ScoreLimit = scoreLimit;
    roundButton->SetKey(IsWeekly() ? "gameinfo.weeklychallenge" : GameModeUtils::GetTitle(currentGameMode));
    // Only Glory adds letters, in whole thousands: a limit of 10000 reads "10k", and so does
    // 10500.
    ShowOnDisc(IsWeekly() ? "GM_WeeklyChallenge" : Format("GM_{0}", currentGameMode),
               TellsMore() && currentGameMode == GameMode::Glory ? Format("{0}k", scoreLimit / 1000) : "");
}

void GameModeButtonWrapper::OnButtonClicked(int, const Pointer*)
{
    if (IsWeekly())
        return Explain(PopupManager::GetBasicPopup(), Localization::Get("gameinfo.weeklychallenge"),
                       Localization::Get("gameinfo.weeklychallenge.description"));
    const std::string title = Localization::Get(GameModeUtils::GetTitle(currentGameMode));
    const std::string key = GameModeUtils::GetDescription(currentGameMode);
    std::string text = key.empty() ? "" : Localization::Get(key, LocalizationUtils::FormatNumber(currentGameRules.ScoreLimit));
    // Glory and single player show the description alone; otherwise a line naming the mode goes
    // first. A mode without a description leaves the text before this step empty.
    if (currentGameMode != GameMode::Glory && currentGameType != GameType::SinglePlayer)
        text = Format("{0}\n{1}", Localization::Get("gamestats.gamemode", title), text);
    Explain(PopupManager::GetBasicPopup(), title, text);
}

// ---- The map

/// Only a search leaves it open.
static std::string KeyOf(MapPreset preset)
{
    return preset == MapPreset::None ? "gamesettings.map.any" : std::string(MapPresetExtensions::GetLocalizationName(preset));
}

void MapSizeButtonWrapper::SetData(int32_t mapSize, MapPreset mapPreset)
{
    currentMapSize = mapSize;
    currentMapPreset = mapPreset;
    roundButton->SetKey(KeyOf(mapPreset));
    // A side of 16 shows 256, the number of tiles; a size of 0 shows an icon instead.
    ShowOnDisc(mapSize == 0 ? "GM_None" : "", mapSize == 0 ? "" : std::to_string(Tiles()));
}

// The parameter cannot be called seed here without hiding the field. The shorter SetData leaves
// the seed alone, so a button that never got one keeps -1 and does not mention it.
void MapSizeButtonWrapper::SetData(int32_t mapSize, MapPreset mapPreset, int32_t ofMatch)
{
    seed = ofMatch;
    SetData(mapSize, mapPreset);
}

void MapSizeButtonWrapper::OnButtonClicked(int, const Pointer*)
{
    std::string text = Localization::Get(KeyOf(currentMapPreset)) + '\n';
    if (currentMapSize != 0) text += Localization::Get("gamesettings.info.matchmaking.mapsize", Tiles()) + '\n';
    if (seed != -1) text += Format("{0} {1}\n", Localization::Get("gamesettings.info.seed"), seed);
    Explain(PopupManager::GetMoreGameInfoPopup(), Localization::Get("gamesettings.map"), text);
}

// ---- More

void MoreInfoButtonWrapper::OnButtonClicked(int, const Pointer*)
{
    BasicPopup& popup = PopupManager::GetMoreGameInfoPopup();
    // The popup may outlive the button, so the callback holds a Ref and does nothing once the
    // button is gone.
    popup.SetDescriptionLinkCallback([button = Ref(*this)](const std::string& id, const std::string& text) {
        if (button) button->OnDescriptionTextClicked(id, text);
    });
    Explain(popup, Localization::Get("onlineview.game.gameinfo"), displayedInfo);
}

void MoreInfoButtonWrapper::OnDescriptionTextClicked(const std::string& linkId, const std::string& linkText) const
{
    if (linkId == "TOURNAMENT_MATCH_LINK") NativeHelpers::OpenURL(matchURL);
    if (linkId != "GAME_INFO_ID") return;
    // Takes what follows the last space: "Game 1234" gives "1234". Without a space, rfind returns
    // npos, and adding 1 wraps to 0, which keeps the whole text.
    const std::string id = linkText.substr(linkText.rfind(' ') + 1);
    System::Current().SetClipboard(id);
    NotificationManager::Notify(Localization::Get("onlineview.clipboard", id), Localization::Get("onlineview.clipboard.title"));
}

// ---- The timer

void TimerInfoButtonWrapper::SetData(int32_t to)
{
    minutes = to;
    std::string unit;
    roundButton->SetKey("gamesettings.timer");
    // GetTimeString returns the number and writes its unit into the second argument, so the value
    // has to be set before the label. A live game has no unit, and its label is hidden.
    roundButtonTextValue->SetText(minutes == LIVE ? Localization::Get("gamesettings.timer.live")
                                                  : LocalizationUtils::GetTimeString(TimeSpan::FromMinutes(minutes), unit));
    roundButtonTextLabel->SetText(unit);
    roundButtonTextLabel->object.SetActive(minutes != LIVE);
}

void TimerInfoButtonWrapper::OnButtonClicked(int, const Pointer*)
{
    Explain(PopupManager::GetMoreGameInfoPopup(), Localization::Get("gamesettings.timer"),
            Localization::Get(minutes == LIVE ? "gamesettings.livegame.description" : "gamesettings.timer.description"));
}
