/*
 * Opens the game's popups with sample content, one handler to a button. The usual path is to fetch
 * a popup from PopupManager, fill it, and pass it to ShowWith or ShowWithBack, which set the
 * buttons and show it. Sample data comes from the rules of the current game and from its local
 * player, so the tech, unit, tribe and reward handlers need a game to be loaded. Two more handlers
 * only log whether a kind of popup is showing.
 */
#include "client/diagnostics/harnesses/range/PopupTester.h"

#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/harnesses/Samples.h"
#include "client/hud/actionbar/UnitPopup.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechPopup.h"
#include "client/menus/tribes/SelectTribePopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/data/GameLogicData.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/GameState.h"

namespace {

using States = PopupButtonData::States;

// Follows the current game state without a check, so there must be one.
const GameLogicData& Rules() { return GameManager::GetGameState()->GetGameLogicData(); }

// Asks with the largest int, so the caller sets no limit of its own on the length of the text.
std::string Lorem() { return DebugUtils::GetLorem(std::numeric_limits<int>::max()); }

void ShowWith(BasicPopup& popup, std::vector<PopupButtonData> buttons)
{
    // The buttons are set first, so that the popup already has them when it appears.
    popup.SetButtonData(std::move(buttons));
    popup.Show();
}

void ShowWithBack(BasicPopup& popup) { ShowWith(popup, {PopupButtonData::Back()}); }

} // namespace

void PopupTester::OnCreated()
{
    static constexpr std::pair<const char*, void (PopupTester::*)()> BUTTONS[] = {
        {"Basic popup", &PopupTester::OnTestBasicPopup},
        {"Icon popup", &PopupTester::OnTestIconPopup},
        {"Tech popup", &PopupTester::OnTestTechPopup},
        {"Unit popup", &PopupTester::OnTestUnitPopup},
        {"Tribe popup", &PopupTester::OnTestSelectTribePopup},
        {"Reward popup", &PopupTester::OnTestRewardPopup},
        {"Basic popup showing", &PopupTester::OnTestBasicPopupShowing},
        {"Icon popup showing", &PopupTester::OnTestIconPopupShowing},
        {"Two popups", &PopupTester::OnTestTwoPopups},
    };
    // The title and the handler come from the same entry, and the buttons are added in the order
    // of the table. The member pointer is copied into the lambda, which is called long after the
    // loop has ended.
    for (const auto& [title, press] : BUTTONS) PanelButton::Add(object, title, [this, press = press] { (this->*press)(); });
}

void PopupTester::OnTestBasicPopup()
{
    Log::Verbose("Test Basic popup");
    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.SetHeader("Test Header");
    // Twice the filler text, to see how the popup copes with a very long description.
    popup.SetDescription(Lorem() + Lorem());
    ShowWith(popup, {{"buttons.back"}, {"buttons.ok", States::Selected}});
}

void PopupTester::OnTestIconPopup()
{
    Log::Verbose("Test Icon popup");
    IconPopup& popup = PopupManager::GetIconPopup();
    popup.SetHeader("Test Header");
    popup.SetDescription(Lorem());
    popup.SetSprite(UIIconData::Get().GetSprite("Unknown"));
    ShowWithBack(popup);
}

void PopupTester::OnTestTechPopup()
{
    TechPopup& popup = PopupManager::GetTechPopup();
    // Dereferenced at once, so the rules of the current game must contain this tech.
    popup.SetTechData(*Rules().TryGetData(TechData::Type::Aquatism));
    popup.SetHeader("Test Header");
    popup.SetDescription(Lorem());
    // Gives a cost from 1 to 199, which covers one, two and three digits.
    popup.SetCost(static_cast<float>(1 + Chance::Below(199)));
    ShowWithBack(popup);
}

void PopupTester::OnTestUnitPopup()
{
    const UnitData& knight = *Rules().TryGetData(UnitData::Type::Knight);
    const PlayerState& player = *GameManager::LocalPlayer();
    UnitPopup& popup = PopupManager::GetUnitPopup();
    popup.SetPlayer(&player);
    popup.SetUnitData(&knight);
    // Both names are localized before they are put into the sentence, which is itself looked up by
    // its key.
    popup.SetDescription(Localization::Get("actionbox.unit.new",
                                           ClientPlayerExtensions::GetLocalizedTribeName(player, *GameManager::GetGameState()),
                                           Localization::Get(knight.displayName())));
    popup.SetCost(static_cast<float>(knight.cost));
    ShowWithBack(popup);
}

void PopupTester::OnTestSelectTribePopup()
{
    SubtractiveRandom random = Samples::Random();
    // The tribe is drawn by the game version and the preliminary settings, but looked up in the
    // rules of the current game. Those may not know it, hence the check for null below.
    const TribeData::Type type = GameStateUtils::GetRandomPickableTribe(VersionManager::GAME_VERSION,
                                                                        GameManager::PreliminaryGameSettings(), nullptr, &random);
    const TribeData* const tribe = Rules().TryGetData(type);
    if (!tribe) return;
    SelectTribePopup& popup = PopupManager::GetSelectTribePopup();
    popup.SetData(*tribe, nullptr);
    ShowWithBack(popup);
}

void PopupTester::OnTestRewardPopup()
{
    using enum CityReward;
    static constexpr CityReward FIRST[] = {Workshop, CityWall, PopulationGrowth, Park};
    static constexpr CityReward SECOND[] = {Explorer, Resources, BorderGrowth, SuperUnit};
    // Picks one column of the two tables, and the level with it. An offer of 1 gives CityWall or
    // Resources at level 3, an offer of 3 gives Park or SuperUnit at level 5. Both tables need as
    // many entries as are drawn from here.
    const int offer = Chance::Below(4);
    const PlayerState& player = *GameManager::LocalPlayer();
    // A local tile plays the city, so the player needs none and the map is not changed. The
    // improvement has to be emplaced before its level can be set.
    TileData town;
    town.coordinates = player.startTile;
    town.climate = Rules().GetTribeData(player.tribe).climate;
    town.improvement.emplace().name = "City Name";
    town.improvement->level = static_cast<uint16_t>(offer + 2);
    RewardPopup& popup = PopupManager::GetRewardPopup();
    popup.SetData(player, town, {FIRST[offer], SECOND[offer]}, RewardPopup::PopupType::CityLevelUp, false);
    // Shown directly, without the helpers, so no back button is added here: the two rewards are
    // what there is to choose from.
    popup.Show();
}

void PopupTester::OnTestBasicPopupShowing()
{
    Log::Verbose("Basic popup showing: {0}", PopupManager::IsPopupShowing<BasicPopup>());
}

void PopupTester::OnTestIconPopupShowing() { Log::Verbose("Icon popup showing: {0}", PopupManager::IsPopupShowing<IconPopup>()); }

void PopupTester::OnTestTwoPopups()
{
    // The second request comes while the first popup has just been shown, which tries how
    // PopupManager deals with two of the same kind.
    OnTestBasicPopup();
    OnTestBasicPopup();
}
