/*
 * Shows a player as a head on a coloured disc, with badges for diplomacy and mood. GetLayoutInfo
 * reads the match and decides what the local player may see; SetData then puts that LayoutInfo on
 * the images without asking the match again. The head's size depends on the height of the box, so
 * it is worked out anew on each resize, while the direction in which it looks is kept.
 */
#include "client/ui/widgets/PlayerInfoIcon.h"

#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/widgets/Pictures.h"
#include "logic/ai/OpinionManager.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

// Only a player on AutoPlay has a mood. Aggression runs against opinion, so the opinion limits are
// multiplied by −1000 before comparing: a HateLimit of −0.5 would mean angry above 500. A value
// exactly on a limit gives no mood.
PlayerInfoIcon::Mood MoodOf(const PlayerState& player, const PlayerState& towards, const GameState& state)
{
    constexpr float AGGRESSION_PER_OPINION = -1000;
    if (!player.AutoPlay) return PlayerInfoIcon::Mood::None;
    const auto aggression = static_cast<float>(PlayerExtensions::GetAggression(player, towards.Id, state));
    if (aggression > OpinionManager::HateLimit * AGGRESSION_PER_OPINION) return PlayerInfoIcon::Mood::Angry;
    if (aggression < OpinionManager::LoveLimit * AGGRESSION_PER_OPINION) return PlayerInfoIcon::Mood::Happy;
    return PlayerInfoIcon::Mood::None;
}

} // namespace

PlayerInfoIcon::LayoutInfo PlayerInfoIcon::GetLayoutInfo(const PlayerState& player, const PlayerState& otherPlayer, Mood mood,
                                                         bool shouldShowDiplomaticState, bool forceKnownPlayer)
{
    using SpriteData::SpecialFaceIcon;
    const GameState* const state = GameManager::GetGameState();
    DerevuvoNullNotAllowedException::ThrowIfNullAndDebug(state, "A player's icon needs a match");
    LayoutInfo info{.face = SpecialFaceIcon::dead, .color = ClientPlayerExtensions::GetPlayerColor(player)};
    // A dead player keeps the skull and his own colour, whether he has been met or not, and gets
    // no mood or diplomacy badge.
    if (!PlayerExtensions::IsAlive(player, *state)) return info;

    const PlayerState* const local = GameManager::LocalPlayer();
    // Without a local player, everybody counts as unknown unless forceKnownPlayer is set.
    if (forceKnownPlayer || (local && PlayerExtensions::KnowsPlayer(*local, player.Id))) {
        info.face = SpecialFaceIcon::tribe;
        info.tribe = PlayerExtensions::GetVisualTribeType(player);
        info.skin = player.GetVisualSkin();
    } else {
        info.face = SpecialFaceIcon::neutral;
        info.color = ColorConstants::gray;
    }
    // This also runs for a player who has not been met, so a neutral face can still carry a mood.
    info.mood = mood == Mood::DataBased ? MoodOf(player, otherPlayer, *state) : mood;
    // Peace is tested first and wins over war.
    if (shouldShowDiplomaticState && PlayerDiplomacyExtensions::HasPeaceWith(player, otherPlayer.Id))
        info.diplomacyState = DiplomacyRelationState::Peace;
    else if (shouldShowDiplomaticState && PlayerDiplomacyExtensions::HasWarWith(player, otherPlayer, *state))
        info.diplomacyState = DiplomacyRelationState::BrokenPeace;
    return info;
}

void PlayerInfoIcon::SetData(const PlayerState& player, const PlayerState& otherPlayer, Mood mood, bool shouldShowDiplomaticState,
                             bool forceKnownPlayer)
{
    SetData(GetLayoutInfo(player, otherPlayer, mood, shouldShowDiplomaticState, forceKnownPlayer));
}

void PlayerInfoIcon::SetData(const LayoutInfo& info)
{
    using SpriteData::SpecialFaceIcon;
    // With no face asked for, or no sprite found for it, the head stays as it was; the badges and
    // the background are still updated.
    if (info.face != SpecialFaceIcon::none) {
        const char* const name =
            info.face == SpecialFaceIcon::tribe ? SpriteData::UNIT_HEADS : SpriteData::SpecialFaceToString(info.face);
        if (const Sprite* const head = SpriteAtlasManager::Get().DoSpriteLookup(name, info.tribe, info.skin).sprite)
            ShowHead(head);
    }
    const UIIconData& icons = UIIconData::Get();
    const bool isAtPeace = info.diplomacyState == DiplomacyRelationState::Peace;
    DiplomacyBackground->object.SetActive(info.diplomacyState != DiplomacyRelationState::Neutral);
    DiplomacyBackground->SetTint(isAtPeace ? ColorConstants::green : ColorConstants::red);
    // In the neutral state this picks the "breakpeace" sign, which is not seen because its
    // background was made inactive above.
    DiplomacyStateImage->SetSprite(icons.GetSprite(isAtPeace ? "peace" : "breakpeace"));
    // DataBased counts as no mood here, since GetLayoutInfo has to resolve it beforehand.
    const bool hasMood = info.mood == Mood::Angry || info.mood == Mood::Happy;
    MoodImage->object.SetActive(hasMood);
    MoodImage->SetSprite(hasMood ? icons.GetSprite(info.mood == Mood::Angry ? "Angry" : "Happy") : nullptr);
    BackgroundImage->SetTint(info.color);
}

void PlayerInfoIcon::ShowHead(const Sprite* head)
{
    // ShowFace sets the scale back to 1, so the direction is read before and restored after.
    // Otherwise a head looking left would turn round on every new sprite or resize.
    const float direction = HeadImage->object.scale.x;
    // A box 64 high gives a multiplier of 2.4.
    Pictures::ShowFace(*HeadImage, head, rectTransform().Local().height * Pictures::FACE_PER_DISC);
    TurnHead(direction);
}

void PlayerInfoIcon::OnResized()
{
    // A resize may come before HeadImage is set. The sprite is the same; only its size has to
    // follow the box.
    if (HeadImage) ShowHead(HeadImage->sprite);
}
