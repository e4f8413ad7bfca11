/*
 * Fills a popup with the name, price, origin, progress, picture, abilities and numbers of a unit.
 * SetUnit takes one from the map, works out its bonuses and hands its kind to SetUnitData, which
 * clears the old content and writes the new at once. Whatever the text depends on, such as the
 * player, therefore has to be set before. Ability buttons and rows are kept in pools: clearing
 * switches them off, and the next filling takes them again before it makes more.
 */
#include "client/hud/actionbar/UnitPopup.h"

#include "base/Log.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/core/GameManager.h"
#include "client/hud/actionbar/UnitStatsRow.h"
#include "client/hud/techtree/TechUnlocks.h"
#include "client/input/InputManager.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace {

float FromTenths(auto tenths) { return static_cast<float>(tenths) / 10; }
// Rounds up: 1 to 10 tenths give 1, 11 give 2, and only 0 gives 0.
int32_t HealthPoints(int32_t tenths) { return (tenths + 9) / 10; } // whoever lives has one

/// Whom a building brings forth costs what the building costs.
int32_t PriceOf(const UnitData& unit, const PlayerState* player)
{
    // Kinds are compared by address, so the unit has to be the very object that the game's data
    // holds. The first building that makes it for this player sets the price.
    if (player)
        for (const auto& [type, improvement] : GameManager::GetGameState()->GetGameLogicData().AllImprovementData())
            if (TechUnlocks::UnitMadeBy(improvement, *player) == &unit) return improvement.cost;
    // Reached without a player too, since what a building brings forth is asked for a certain
    // player.
    return unit.cost;
}

std::string AbilityKey(UnitAbility::Type ability)
{
    return Format("unit.abilities.{0}{1}", ability, UnitAbiliyExtensions::IsMovementAbility(ability) ? ".lowercase" : "");
}

/// The first one that is switched off, now on; or null.
template<class T> T* TakeUnused(const std::vector<Ref<T>>& pool)
{
    // Being switched off is the only mark of a free one. It is switched on before it is handed
    // out, or the next call would return the same one again.
    const auto unused = std::ranges::find_if(pool, [](const Ref<T>& one) { return !one->object.IsActive(); });
    if (unused == pool.end()) return nullptr;
    (*unused)->object.SetActive(true);
    return unused->Get();
}

} // namespace

void UnitPopup::Init()
{
    IconPopup::Init();
    // This one button is there from the start and is wired here; those of the pool are wired when
    // GetAbilityButton makes them.
    abilityButtonMovement->OnClicked.Add(*this, &UnitPopup::OnClickedAbility);
    abilityButtonMovement->SetActive(false);
}

void UnitPopup::ResetPopup()
{
    IconPopup::ResetPopup();
    playerId.reset();
    // With null this only forgets the unit and its bonuses. The content goes with the call after
    // it.
    SetUnit(nullptr);
    SetUnitData(nullptr);
}

void UnitPopup::ClearContent()
{
    // Goes through a copy of the list, so that destroying a child cannot disturb the loop.
    for (Object* const old : std::vector(iconContainer->object.Children())) old->Destroy();
    abilityButtonMovement->SetActive(false);
    for (const Ref<UITextButton>& button : abilityButtons) button->SetActive(false);
    for (const Ref<UnitStatsRow>& row : statsRows) row->object.SetActive(false);
}

// ---- Whom it shows

const PlayerState* UnitPopup::Player() const
{
    const GameState* const state = GameManager::GetGameState();
    // The id is looked up anew each time. If it names nobody, the result is what TryGetPlayer
    // gives, and the unit's owner does not step in.
    if (playerId && state) return state->TryGetPlayer(*playerId);
    return unit ? unit->Owner() : GameManager::LocalPlayer();
}

void UnitPopup::SetPlayer(const PlayerState* player) { playerId = player ? std::optional(player->Id) : std::nullopt; }

SkinType UnitPopup::getUnitSkin() const
{
    // Here the unit's owner goes before the player who was set, the other way round than in
    // Player.
    const PlayerState* const player = unit ? unit->Owner() : Player();
    return player ? player->GetVisualSkin() : SkinType::Default;
}

void UnitPopup::SetUnit(Unit* to)
{
    const GameState* const game = GameManager::GetGameState();
    // A unit is kept only when a match is open and it has a state. The other methods rely on this
    // and read both without asking again.
    unit = game && to && to->State() ? to : nullptr;
    // Neutral values come before the early return, so that a kind shown after a unit does not
    // inherit its bonuses.
    defenceBonus = 1;
    attackBonus = moveBonus = 0;
    if (!unit) return;
    const UnitState& state = *unit->State();
    const UnitData& kind = state.GetUnitData();
    // A bonus of 15 tenths becomes the factor 1.5 and is shown as x1.5; 10 becomes 1, and the row
    // then shows no factor.
    defenceBonus = FromTenths(UnitDataExtensions::GetDefenceBonus(state, *game));
    attackBonus = FromTenths(UnitDataExtensions::GetAttack(state, *game) - UnitDataExtensions::GetAttack(kind));
    moveBonus = static_cast<float>(UnitDataExtensions::GetMovement(state, *game) - kind.movement);
    // Comes last, because it writes the rows from the bonuses at once.
    SetUnitData(&kind);
}

void UnitPopup::SetUnitData(const UnitData* to)
{
    data = to;
    ClearContent();
    if (!data) return;
    SetHeader(Localization::GetSkinned(getUnitSkin(), data->displayName()));
    SetCost(static_cast<float>(PriceOf(*data, Player())));
    const std::string origin = Origin(), experience = Experience();
    // The line break is only put between two texts. If one is empty, joining them leaves the other
    // alone.
    SetDescription(origin.empty() || experience.empty() ? origin + experience : Format("{0}\n{1}", origin, experience));

    constexpr float FULL_SIZE = 196, PORTRAIT_SIZE = 136, CORNER = -122;
    // A text about experience needs room beside the picture, which then shrinks from 196 to 136
    // and moves from 0 to -122 across; its height in the popup stays.
    const float size = experience.empty() ? FULL_SIZE : PORTRAIT_SIZE;
    picture->SetSize({size, size});
    picture->SetPosition({experience.empty() ? 0 : CORNER, picture->position.y});
    ShowPicture();
    AddAbilityButtons(data->unitAbilities);
    AddStatsRows();
}

void UnitPopup::ShowPicture()
{
    const PlayerState* const player = Player();
    if (!player) return;
    UIUnitRenderer& unitRenderer =
        unit ? UIUtils::GetUIUnitRenderer(*unit, *player) : UIUtils::GetUIUnitRenderer(*data, *player, player->skinType);
    SetIconContent(unitRenderer.rectTransform());
}

std::string UnitPopup::Origin() const
{
    const TileData* const home =
        unit ? MapDataExtensions::GetTile(GameManager::GetGameState()->Map, unit->State()->home) : nullptr;
    if (!home || !home->HasImprovement(ImprovementData::Type::City)) return {};
    return Localization::Get("world.unit.info.from", RichTextExtension::Plain(home->improvement->name));
}

std::string UnitPopup::Experience() const
{
    const bool isInTechTree = UIManager::Exists() && UIManager::Instance->CurrentScreen() == Screens::TechTree;
    // An empty result also tells SetUnitData to show the picture at full size.
    if (!unit || isInTechTree || UnitDataExtensions::HasAbility(*data, UnitAbility::Type::Static)) return {};
    const UnitState& state = *unit->State();
    // Asked before the hidden kinds are turned away, so a hidden veteran is still called one.
    if (state.promotionLevel > 0) return Localization::Get("world.unit.veteran");
    if (data->hidden) return {}; // their wins do not count
    const int32_t limit = data->getPromotionLimit(unit->Owner(), *GameManager::GetGameState());
    if (!data->promotesTo) return Localization::Get("world.unit.veteran.progress", state.xp, limit);
    return Localization::Get("world.unit.evolve.progress", state.xp, limit,
                             Localization::GetSkinned(state.skinType, data->promotesTo->displayName()));
}

// ---- Its abilities

void UnitPopup::AddAbilityButtons(const std::vector<UnitAbility::Type>& abilities)
{
    const GameState* const game = GameManager::GetGameState();
    const bool tellsOfSwimming = game && game->Version < VersionManager::ZOVODAZU_REWORK;
    bool fillsRow = false;
    for (size_t i = 0; i < abilities.size(); ++i) {
        // Without an open match swimming is left out as well.
        if (abilities[i] == UnitAbility::Type::Swim && !tellsOfSwimming) continue;
        UITextButton& button = GetAbilityButton(abilities[i]);
        button.SetKey(AbilityKey(abilities[i]));
        // The id is the place in the kind's whole list, skipped abilities included, because
        // OnClickedAbility looks it up there. If the first is skipped, the second still gets 1.
        button.id = static_cast<int>(i);
        fillsRow |= abilityButtonMovement != &button;
    }
    // The movement button does not count: a kind that has no other abilities leaves the row
    // hidden.
    abilityButtonContainer->object.SetActive(fillsRow);
}

UITextButton& UnitPopup::GetAbilityButton(UnitAbility::Type ability)
{
    if (UnitAbiliyExtensions::IsMovementAbility(ability)) {
        abilityButtonMovement->SetActive(true);
        return *abilityButtonMovement;
    }
    if (UITextButton* const unused = TakeUnused(abilityButtons)) return *unused;
    UITextButton& button =
        *abilityButtons.emplace_back(abilityButtonTemplate->Make(abilityButtonContainer->object).Get<UITextButton>());
    // Wired only when made. A button from the pool keeps its handler, and adding it again would
    // answer one click twice.
    button.OnClicked.Add(*this, &UnitPopup::OnClickedAbility);
    return button;
}

void UnitPopup::OnClickedAbility(int id, const Pointer*)
{
    const UnitAbility::Type ability = data->unitAbilities.at(static_cast<size_t>(id));
    PopupManager::GetBasicPopup({Localization::GetSkinned(getUnitSkin(), AbilityKey(ability)),
                                 Localization::GetSkinned(getUnitSkin(), Format("tooltip.ability.{0}", ability)),
                                 {PopupButtonData::Back()}})
        .Show(InputManager::GetInputPosition());
}

// ---- Its numbers

std::string UnitPopup::DescribeNumbers(const UnitData& unit, SkinType skin)
{
    return Localization::Get("world.unit.numbers", Localization::GetSkinned(skin, unit.displayName()), HealthPoints(unit.health),
                             FromTenths(unit.attack), FromTenths(unit.defence), unit.movement, unit.range);
}

void UnitPopup::AddStatsRows()
{
    // A unit shows its present and its greatest health: 65 of 100 tenths read 7/10. A kind shows
    // its full health twice, or no row if it has none.
    if (unit)
        AddStatsRow("world.unit.health",
                    Format("{0}/{1}", HealthPoints(unit->State()->health),
                           HealthPoints(UnitDataExtensions::GetMaxHealth(*unit->State(), *GameManager::GetGameState()))));
    else if (data->health > 0)
        AddStatsRow("world.unit.health", Format("{0}/{0}", HealthPoints(data->health)));
    AddStatsRow("world.unit.attack",
                Format(attackBonus > 0 ? "{0} (+{1})" : "{0}", FromTenths(data->attack), FromTenths(attackBonus)));
    Log::Verbose("UnitPopup :: defenceBonus: {0}", defenceBonus);
    AddStatsRow("world.unit.defence", Format(defenceBonus != 1 ? "{0} (x{1})" : "{0}", FromTenths(data->defence), defenceBonus));
    AddStatsRow("world.unit.movement", Format(moveBonus > 0 ? "{0} (+{1})" : "{0}", data->movement, moveBonus));
    AddStatsRow("world.unit.range", Format("{0}", data->range));
}

void UnitPopup::AddStatsRow(std::string name, std::string value) { GetStatsRow().SetData(std::move(name), std::move(value)); }

UnitStatsRow& UnitPopup::GetStatsRow()
{
    // After clearing, rows are taken in the order in which they were made, so the list reads in
    // the order of the calls in AddStatsRows.
    if (UnitStatsRow* const unused = TakeUnused(statsRows)) return *unused;
    return *statsRows.emplace_back(statsRowTemplate->Make(statsList->object).Get<UnitStatsRow>());
}
