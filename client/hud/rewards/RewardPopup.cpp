/*
 * Fills a popup with a drawn town, a text and a round button for each reward, and hands the chosen
 * reward to the caller's callback. SetData stores the town's place, name and level before it calls
 * SetRewards, whose text reads them, and raises OnDataSet last, so a listener can call SetRewards
 * again. Buttons are made when needed and then kept, so their list may be longer than the rewards,
 * and a button's id is the index into both. A click hides the popup before the callback runs.
 */
#include "client/hud/rewards/RewardPopup.h"

#include "base/Log.h"
#include "client/assets/UIIconData.h"
#include "client/assets/pictures/MapImage.h"
#include "client/assets/pictures/UICityRenderer.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/core/GameManager.h"
#include "client/hud/actionbar/UnitPopup.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/RichTextExtension.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/CityRewardData.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "stage/canvas/Group.h"

namespace {

constexpr std::string_view STAR_BADGE = "<sprite=\"badge_plus1star\" index=0>";

const UnitData& GiantOf(const PlayerState& player)
{
    // Text and button both get the unit here, so that numbers, name and picture belong to the
    // giant of the same tribe.
    const GameLogicData& rules = GameManager::GetGameState()->GetGameLogicData();
    return *rules.GetOverride(rules.TryGetData(UnitData::Type::Giant), rules.TryGetData(player.tribe));
}

/// Its numbers, and who would have to make room and cannot.
std::string DescribeGiant(const PlayerState& player, WorldCoordinates town)
{
    const GameState& state = *GameManager::GetGameState();
    const SkinType skin = player.GetVisualSkin();
    const std::string numbers = UnitPopup::DescribeNumbers(GiantOf(player), skin);
    const TileData* const tile = MapDataExtensions::GetTile(state.Map, town);
    // The warning is for the player's own unit that stands in the town and cannot be pushed aside.
    // An empty tile or a unit of someone else gives the numbers alone.
    if (!tile || !tile->unit || tile->unit->owner != player.Id || ActionUtils::CanPushUnitDefault(state, player.Id, *tile))
        return numbers;
    return LocalizationUtils::JoinSentences(
        {numbers,
         Localization::Get("world.unit.noroom", Localization::GetSkinned(skin, tile->unit->GetUnitData().displayName()))});
}

void DressRewardButton(UIRoundButton& button, CityReward reward, const PlayerState& player)
{
    const GameState& state = *GameManager::GetGameState();
    std::string name;
    if (reward == CityReward::SuperUnit) {
        const UnitData& giant = GiantOf(player);
        // Buttons are used again for other rewards, so each branch clears the picture that the
        // other one may have left.
        button.SetSprite(nullptr);
        button.SetUnitRenderer(&UIUtils::GetUIUnitRenderer(giant, player, player.GetVisualSkin()));
        name = Localization::GetSkinned(player.GetVisualSkin(), giant.displayName());
    } else {
        button.SetUnitRenderer(nullptr);
        button.SetSprite(UIIconData::Get().GetSprite(EnumText(reward)));
        const std::string key = CityRewardData::GetRewardName(reward);
        name = reward == CityReward::Park ? Localization::Get(key, CityRewardData::PARK_SCORE) : Localization::Get(key);
    }
    button.SetText(LocalizationUtils::CapitalizeString(name));
    button.ShowStarsRewardBadge(CityRewardData::GetRewardProductionModifier(reward, state) > 0);
}

} // namespace

void RewardPopup::Init()
{
    BasicPopup::Init();
    IsUnskippable = true;
}

// ---- What it offers

void RewardPopup::SetData(const PlayerState& playerState, const TileData& tile, std::vector<CityReward> rewards,
                          PopupType popupType, bool isReplay)
{
    // The tile must hold an improvement, for its name and level are read unchecked; AskForReward
    // tests this before it calls.
    town = tile.coordinates;
    townName = RichTextExtension::Plain(tile.improvement->name);
    townLevel = tile.improvement->level;
    type = popupType;
    // Only this kind gets its description here. That of a grown town depends on the rewards, so
    // SetRewards writes it.
    if (type == PopupType::Infiltrate) {
        SetHeader(Localization::Get("world.infiltrate.header"));
        SetDescription(Localization::Get("world.infiltrate.text", townName));
    } else
        SetHeader(Localization::Get("world.reward.levelup", townName));
    ShowTown(playerState, tile);
    SetRewards(playerState, std::move(rewards), isReplay);
    OnDataSet.Raise(*this);
}

void RewardPopup::ShowTown(const PlayerState& player, const TileData& tile)
{
    // The popup is filled many times, and without this the towns would pile up in the container.
    if (townPicture) townPicture->Destroy();
    Box& picture = MapImage::MakePlace("Town", townContainer->object);
    townPicture = picture.object;
    Box& ground = UIUtils::GetTile(TerrainData::Type::Field, tile.climate, tile.skin);
    ground.object.SetParent(&picture.object);
    // With the sprite's own pivot, position zero puts its anchor point rather than its middle on
    // the origin of the picture.
    if (const Sprite* const sprite = ground.object.Get<Image>()->sprite) ground.SetPivot(sprite->pivot);
    ground.SetPosition({});
    MapImage::MakePlace("Houses", picture.object)
        .object.Add<UICityRenderer>()
        .CreateCity(PlayerExtensions::GetVisualTribeType(player), tile.improvement->level, tile.capitalOf == player.Id,
                    player.GetVisualSkin());
    // Comes last, when ground and houses are both in the picture that has to fit.
    UIUtils::FitImageContentInParent(picture);
}

void RewardPopup::SetRewards(const PlayerState& playerState, std::vector<CityReward> rewards, bool isReplay)
{
    cityRewards = std::move(rewards);
    // Written with every change of the rewards, so that a listener who swaps them also gets the
    // text that goes with them.
    if (type == PopupType::CityLevelUp) DescribeGrowth(playerState);
    // All go dark first and the needed ones come back: with three buttons and two rewards, the
    // third stays hidden.
    for (const Ref<UIRoundButton>& button : rewardButtonsList) button->SetActive(false);
    for (size_t i = 0; i < cityRewards.size(); ++i) {
        UIRoundButton& button = i < rewardButtonsList.size() ? *rewardButtonsList[i] : GetRoundButton();
        button.SetActive(true);
        DressRewardButton(button, cityRewards[i], playerState);
        button.cnvsGrp->SetInteractive(!isReplay);
        button.cnvsGrp->SetCatchesPointer(!isReplay);
    }
}

/// The explorer of the first steps comes unasked.
void RewardPopup::DescribeGrowth(const PlayerState& player)
{
    // True unless the explorer is the whole list; together with another reward it still counts as
    // a choice.
    const bool isAsked = cityRewards != std::vector{CityReward::TutorialExplorer};
    std::string text =
        Localization::Get(isAsked ? "wcontroller.building.upgrade.reward" : "wcontroller.building.upgrade.explorer", townName,
                          townLevel, STAR_BADGE);
    if (std::ranges::count(cityRewards, CityReward::SuperUnit)) text += "\n" + DescribeGiant(player, town);
    SetDescription(text);
}

UIRoundButton& RewardPopup::GetRoundButton()
{
    UIRoundButton& button = *rewardButtonPrefab->Make(rewardButtonContainer->object).Get<UIRoundButton>();
    // Taken before the button joins the list, so it equals the coming index: with two buttons
    // there, the new one gets 2.
    button.id = static_cast<int>(rewardButtonsList.size());
    button.object.name = Format("Reward{0}", button.id);
    button.OnClicked.Add(*this, &RewardPopup::OnRewardButtonClicked);
    rewardButtonsList.emplace_back(button);
    return button;
}

// ---- The choice

void RewardPopup::Show(Vec2 origin)
{
    BasicPopup::Show(origin);
    // With at least one reward SetRewards has made a button, so the front exists. It stays the
    // first reward's button, as the list only grows.
    if (!cityRewards.empty()) QuennoriaInput::Omnicursor().AffixToUIElement(&rewardButtonsList.front()->rectTransform());
}

Control* RewardPopup::GetStandardDefault() { return cityRewards.empty() ? nullptr : rewardButtonsList.front()->button(); }

void RewardPopup::OnRewardButtonClicked(int id, const Pointer* pointer)
{
    ClientBase* const client = GameManager::Client();
    const ClientActionManager* const pump = client ? client->ActionManager() : nullptr;
    // When the match waits for no answer from this player, a click merely closes the popup.
    if (!pump || !pump->IsWaitingForCommandTrigger(client->GetCurrentLocalPlayer()->Id)) return OnHide(id, pointer);
    // While a command is still under way the click is dropped and the popup stays open, so the
    // choice can be made afterwards.
    if (client->IsWaitingForCommand()) return;
    // A town that has grown twice takes this popup again at once.
    const auto callback = RewardChoosenCallback;
    const CityReward reward = cityRewards.at(static_cast<size_t>(id));
    const WorldCoordinates coordinates = town;
    OnHide(id, pointer);
    // Only the coordinates were kept, so the tile comes from the match as it stands now; if there
    // is none, the callback is not run.
    const TileData* const tile = MapDataExtensions::GetTile(client->GetGameState()->Map, coordinates);
    if (callback && tile) callback(*tile, reward);
}

void RewardPopup::ReplayClickButton(int index, std::function<void()> hideCallback, float delay)
{
    // Measured against the rewards and not the buttons, since a hidden button beyond them must not
    // be clicked.
    if (index < 0 || index >= std::ssize(cityRewards))
        return Log::Warning("{0}.ReplayClickButton does not have a button index: {1}", object.name, index);
    ReplayClickButton(*rewardButtonsList[static_cast<size_t>(index)], std::move(hideCallback), delay);
}

void RewardPopup::ReplayClickButton(CityReward reward, std::function<void()> hideCallback, float delay)
{
    // Whatever is not the first reward counts as the second. If there is only one, index 1 fails
    // the range check of the other overload and is logged.
    ReplayClickButton(!cityRewards.empty() && cityRewards.front() == reward ? 0 : 1, std::move(hideCallback), delay);
}

void RewardPopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    for (const Ref<UIRoundButton>& button : rewardButtonsList) button->SetHighlighted(false);
}
