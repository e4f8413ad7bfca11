/*
 * Shows the standing of the open match and keeps it current. Show writes the headers and fills the
 * rows at once; after that, game events only set isStale, and LateUpdate turns the flag into one
 * refill through PopulateScreen. Rows for statistics and tasks are reused by their place in the
 * list, while player rows are found by id in playerRows and move between the living and the dead.
 * Hide destroys the rows and empties the map, so the next Show starts afresh.
 */
#include "client/menus/stats/GameStatsScreen.h"

#include "base/Format.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/hud/players/RulerName.h"
#include "client/hud/resources/PositionDisplay.h"
#include "client/menus/stats/rows/StatsRowController.h"
#include "client/online/lists/FriendUtils.h"
#include "client/online/records/ScoreManager.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "logic/ai/OpinionManager.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreSheet.h"

#include <algorithm>
#include <cmath>

namespace {

std::string DifficultyOf(const GameSettings& settings)
{
    return Localization::Get(GameModeUtils::GetDifficultyName(settings.difficulty));
}

// Takes rows off the end, so the ones that stay keep their places. The loop relies on Destroy
// removing the child from its parent at once.
void KeepFirstRows(Object& list, size_t count)
{
    while (list.Children().size() > count) list.Children().back()->Destroy();
}

} // namespace

void GameStatsScreen::Show(bool instant)
{
    UIScreenBase::Show(instant);
    const GameState* const state = GameManager::GetGameState();
    if (!state) return;
    const GameSettings& settings = state->Settings;
    const std::string mode =
        Format("{0} ({1})", Localization::Get(GameModeUtils::GetTitle(settings.baseGameMode)), DifficultyOf(settings));
    // A match's own name may hold tags, so it goes through Plain; single player shows mode and
    // difficulty instead.
    headerText->SetText(settings.gameType == GameType::SinglePlayer ? Localization::Get("tribepicker.gamemode", mode)
                                                                    : RichTextExtension::Plain(settings.gameName));
    scoreHeader->SetKey(settings.rulesGameMode == GameMode::Might ? "gamestatus.capitals" : "gamestatus.scores");
    mapSizeButton->SetData(settings.MapSize(), settings.mapPreset, state->Seed);
    gameModeButton->SetData(settings.rulesGameMode, settings.gameType, settings.rules.ScoreLimit);
    PopulateScreen();
    scoresList->Above<ScrollingColumn>()->ScrollToTop();
}

void GameStatsScreen::Hide(bool instant)
{
    UIScreenBase::Hide(instant);
    ClearStatsRows();
}

void GameStatsScreen::OnEnabled()
{
    // The subscriptions live in heard until OnDisabled clears it. However many of these events
    // come in one frame, they set the same flag and cost one fill.
    for (Event<>* const event : {&GameEvents::OnCommandExecuted, &GameEvents::OnFinishedProcessing, &GameEvents::OnPassPlayer})
        heard.push_back(event->Add(*this, [this] { OnRefreshGameStats(); }));
}

void GameStatsScreen::LateUpdate()
{
    if (isStale) PopulateScreen();
}

void GameStatsScreen::PopulateScreen()
{
    // Cleared before the check for a local player, so a screen without one waits for the next
    // event instead of trying again every frame.
    isStale = false;
    const PlayerState* const local = GameManager::LocalPlayer();
    if (!local) return;
    const GameState& state = *GameManager::GetGameState();
    ++fillCount;
    moreInfoButton->displayedInfo = PrepareGameInfo(state);
    statsList->SetActive(state.Settings.rulesGameMode == GameMode::Domination);
    if (statsList->IsActive()) PopulateStatsList(state, *local);
    PopulatePlayers(state, *local);
    PopulateTasks(state, *local);
}

std::string GameStatsScreen::PrepareGameInfo(const GameState& state)
{
    const GameSettings& settings = state.Settings;
    std::string text = Format("{0}\n{1}\n", Localization::Get("gameinfo.turn", state.CurrentTurn),
                              Localization::Get("gameinfo.gameversion", state.Version));
    if (settings.gameType == GameType::SinglePlayer)
        text += Localization::Get("common.labelled", Localization::Get("gamesettings.difficulty"), DifficultyOf(settings)) + '\n';
    if (settings.rulesGameMode == GameMode::Perfection) {
        // The bonus depends on the number of opponents, hence one less than all players. It comes
        // on top of the whole: 0.25 gives (0.25 + 1) * 100 = 125, rounded so that the cast cannot
        // drop a point.
        const float bonus = ScoreSheet::GetDifficultyBonusMultiplier(settings.difficulty, state.PlayerCount() - 1, state.Version);
        text += Localization::Get("gamesettings.info.difficulty.bonus", static_cast<int32_t>(std::nearbyint((bonus + 1) * 100))) +
                '\n';
    }
    return text;
}

// ---- Its rows

StatsRowView& GameStatsScreen::GetStatsRow(Object& container, size_t place)
{
    // Callers count place up from 0, so a place past the end is the next free one. A row from an
    // earlier fill comes back with its old contents and has to be laid out anew.
    Object& row = place < container.Children().size() ? *container.Children()[place] : statsRowTemplate->Make(container);
    return *row.Get<StatsRowView>();
}

StatsRowView* GameStatsScreen::RowOf(uint8_t playerId) const
{
    const auto found = playerRows.find(playerId);
    return found == playerRows.end() ? nullptr : found->second.Get();
}

void GameStatsScreen::ClearStatsRows()
{
    for (const Ref<Object>& list : {statsList, scoresList, deadScoresList, tasksList}) KeepFirstRows(*list, 0);
    // The map has to be emptied together with the lists, for PopulatePlayers makes a row only
    // where the map holds none.
    playerRows.clear();
}

void GameStatsScreen::PopulateStatsList(const GameState& state, const PlayerState& local)
{
    const struct {
        const char* key;
        float percent;
        std::string line;
    } parts[] = {
        {"gamestats.speed", ScoreManager::GetTimeScore(state),
         Localization::Get("gamestats.speed.info", state.CurrentTurn, ScoreManager::GetTimeGoal(state))},
        {"gamestats.battle", ScoreManager::GetBattleScore(local),
         Localization::Get("gamestats.battle.info", local.kills, local.casualities)},
        {"gamestatus.tribes", ScoreManager::GetWipeOutScore(state, local),
         Format("{0}/{1}", local.wipeOuts, state.Settings.opponentCount)},
        {"gamestatus.difficulty", ScoreManager::GetDifficultyScore(state), DifficultyOf(state.Settings)},
    };
    // The scores are percentages already and only get rounded: 66.6 becomes 67. The number of
    // parts is fixed, so a refill leaves no surplus rows.
    for (size_t place = 0; const auto& [key, percent, line] : parts)
        StatsRowController::LayoutLabelAndTextAndSubtext(GetStatsRow(*statsList, place++), Localization::Get(key),
                                                         LocalizationUtils::FormatPercent(std::lrint(percent)), line, false);
}

/// A player keeps the row, which moves with the rank.
void GameStatsScreen::PopulatePlayers(const GameState& state, const PlayerState& local)
{
    int living = 0, dead = 0;
    for (const PlayerState* const player : PositionDisplay::RankPlayers(state)) {
        // Comes before the row is filled, whose icon asks for a mood based on data. Nature is
        // updated too, but takes no row and no place.
        player->opinions->UpdateOpinions(state, *player);
        if (player->Id == PlayerState::NATURE_PLAYER_ID) continue;
        const bool isAlive = PlayerExtensions::IsAlive(*player, state);
        Object& list = isAlive ? *scoresList : *deadScoresList;
        // Living and dead are counted apart, both from 0 in order of rank. With A alive, B dead
        // and C alive, A and C take places 0 and 1 of scoresList, and B takes place 0 of
        // deadScoresList.
        const int place = isAlive ? living++ : dead++;
        Ref<StatsRowView>& row = playerRows[player->Id];
        if (!row) row = statsRowTemplate->Make(list).Get<StatsRowView>();
        // Touches a row only if its list or place is wrong. When A, B, C becomes C, A, B, moving C
        // to place 0 pushes the others to 1 and 2, where they belong, so one move is enough.
        if (row->object.Parent() != &list || row->object.Place() != place) row->object.SetParent(&list, Keep::Local, place);
        row->object.name = Format("Player{0}", player->Id);
        FillPlayerRow(*row, *player, state, local);
    }
    for (const Ref<Object>& part : deadScoresListComponents) part->SetActive(dead > 0);
}

void GameStatsScreen::FillPlayerRow(StatsRowView& row, const PlayerState& player, const GameState& state,
                                    const PlayerState& local)
{
    // The fallen are shown openly; only a living player whom the local one has not met stays
    // unknown.
    const bool isAlive = PlayerExtensions::IsAlive(player, state),
               isKnown = !isAlive || PlayerExtensions::KnowsPlayer(local, player.Id);
    const bool isMight = state.Settings.rulesGameMode == GameMode::Might;
    const int32_t cityCount = !isAlive  ? 0
                              : isMight ? PlayerExtensions::CountCapitals(player, state)
                                        : PlayerExtensions::CountCities(player, state);
    const std::string value = !isAlive  ? StringUtils::ToUpperFirstChar(Localization::Get("gamestatus.destroyed"))
                              : isMight ? Format("{0}/{1}", cityCount, state.PlayerCount())
                                        : LocalizationUtils::FormatNumber(player.score);
    const std::string presence = FriendUtils::GetSpriteStringForFriendIdWithFormat(player.AccountId, " <size=80%>{0}</size>");
    StatsRowController::LayoutPlayerInfo(
        row,
        isKnown ? PlayerInfoIcon::GetLayoutInfo(player, local, PlayerInfoIcon::Mood::DataBased, true, false)
                : PlayerInfoIcon::LayoutInfo(),
        isKnown ? ClientPlayerExtensions::GetLocalizedTribeName(player, state)
                : StringUtils::ToUpperFirstChar(Localization::Get("gamestatus.unknown.tribe")),
        value, GetDescription(player, cityCount, presence + RulerName(player)), isAlive, player.Id == local.Id,
        PlayerDiplomacyExtensions::GetTotalIncomeFromEmbassiesAndDividend(local, player, state), "");

    if (!isKnown || state.Version < VersionManager::DIPLOMACY_VERSION) return row.ResetClick();
    // The row outlives this fill, so a second listener must not be added. It stays with the same
    // player, which keeps the copied id right. A stranger has no click until the first fill after
    // the meeting.
    if (Signal& clicked = row.OnClickedSignal(); !clicked.HasListeners())
        clicked.Add(*this, [id = player.Id] { PlayerInfoPopup::ShowFor(id); });
}

std::string GameStatsScreen::GetDescription(const PlayerState& player, int32_t cityCount, const std::string& userName)
{
    const GameState& state = *GameManager::GetGameState();
    const bool isAlive = PlayerExtensions::IsAlive(player, state);
    // Withholds the ruler only for a living, unmet player on AutoPlay; for others the name is told
    // even while FillPlayerRow hides the tribe.
    const bool isStranger = player.AutoPlay && isAlive && !PlayerExtensions::KnowsPlayer(*GameManager::LocalPlayer(), player.Id);
    const std::string ruler =
        isStranger ? Localization::Get("gamestatus.unknown.ruler") : Localization::Get("gamestatus.ruled", userName);
    if (!isAlive) return ruler;
    // Adds what the value column leaves out: the score under Might, where that column counts
    // capitals, and otherwise the number of cities.
    return Format("{0}{1}{2}", ruler, LanguageUtils::CommaWithSpace(),
                  state.Settings.rulesGameMode == GameMode::Might
                      ? Localization::Get("gamestatus.score", LocalizationUtils::FormatNumber(player.score))
                      : Localization::Get(cityCount > 1 ? "gamestatus.cities" : "gamestatus.city", cityCount));
}

void GameStatsScreen::PopulateTasks(const GameState& state, const PlayerState& local)
{
    const GameLogicData& rules = state.GetGameLogicData();
    size_t count = 0;
    // A task without data in the rules is skipped and does not raise count, so the rows have no
    // gaps; surplus rows of an earlier fill are dropped afterwards.
    for (const std::unique_ptr<TaskBase>& task : local.tasks)
        if (const TaskData* const data = rules.TryGetData(task->GetTaskType()))
            StatsRowController::LayoutTaskRow(GetStatsRow(*tasksList, count++), Localization::Get(data->displayName()),
                                              task->IsCompleted ? Localization::Get("gamestatus.tasks.complete")
                                                                : task->GetCompletionStatus(state, local),
                                              Localization::Get(data->description()), task->IsCompleted);
    KeepFirstRows(*tasksList, count);

    // An entry for None is not a task: 12 entries with None among them count as 11.
    const size_t all = rules.AllTaskData().Size() - (rules.TryGetData(TaskData::Type::None) ? 1 : 0);
    tasksHeader->SetText(Localization::Get("gamestatus.tasks", local.tasks.size(), all));
    for (const Ref<Object>& part : taskComponents) part->SetActive(!local.tasks.empty());
}
