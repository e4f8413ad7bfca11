/*
 * Draws a player, bot or tribe as a round button and tells a long press from a click. The setters
 * choose between ShowAvatar, for a face built from an avatar's state, and ShowIcon, for sprites
 * that are requested; then ShowPlayer or Refresh brings name, stars and colours into line.
 * Requested sprites come back through the completion handlers set in the constructor, which read
 * showsAvatar to learn whether they are still wanted. Update, PointerDown, PointerUp and
 * PointerClick share longClickProcessed, so that a press already handled as a long one does not
 * click as well.
 */
#include "client/ui/buttons/PlayerButton.h"

#include "client/assets/SpriteData.h"
#include "client/core/GameManager.h"
#include "client/input/InputManager.h"
#include "client/online/lists/FriendUtils.h"
#include "client/online/records/ScoreManager.h"
#include "client/ui/buttons/ButtonLight.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/TextLocalizer.h"
#include "client/ui/widgets/AvatarView.h"
#include "client/ui/widgets/Pictures.h"
#include "client/ui/widgets/Stars.h"
#include "logic/model/GameState.h"
#include "stage/canvas/Group.h"

namespace {

using SpriteData::SpecialFaceIcon;

std::vector<SpriteAddress> FaceOf(auto whose) { return {SpriteData::GetHeadSpriteAddress(whose)}; }

} // namespace

PlayerButton::PlayerButton()
{
    // A sprite that arrives after the button has turned to an avatar is dropped here, or it would
    // appear beside the avatar view. Only faces scale with iconSizeMultiplier, and only while
    // shouldFitIconToParent is off.
    iconSpriteHandle.SetCompletion([this](SpriteHandle& handle) {
        if (!icon || showsAvatar) return;
        if (shouldFitIconToParent || !Pictures::IsFace(*handle.sprite))
            Pictures::ShowFitted(*icon, handle.sprite);
        else
            Pictures::ShowFace(*icon, handle.sprite, iconSizeMultiplier);
    });
    badgeSpriteHandle.SetCompletion([this](SpriteHandle& handle) {
        if (badgeIcon) badgeIcon->SetSprite(handle.sprite);
    });
}

// The stars are set up before the emphasis is shown. Emphasis is only switched on here;
// RefreshTribe may switch it either way later.
void PlayerButton::OnCreated()
{
    starContainer->Init();
    if (isEmphasized) empesize->SetActive(true);
}

// ---- Whom it shows

void PlayerButton::SetFriendData(const PlayerData& player, bool showAsDead, bool showAsBot)
{
    // Picture and text are chosen separately. A bot shown as dead has the dead face but still the
    // bot text with its difficulty, while a human with showAsBot has the robot face and keeps
    // their own name.
    const bool isBot = player.type == PlayerData::Type::Bot, isSomebody = player.type != PlayerData::Type::None;
    if (showAsDead)
        ShowIcon(FaceOf(SpecialFaceIcon::dead));
    else if (showAsBot || isBot)
        ShowIcon(FaceOf(SpecialFaceIcon::robot));
    else if (isSomebody && !player.profile.avatarState && player.knownTribe)
        ShowIcon(FaceOf(player.tribe));
    else
        ShowAvatar(isSomebody ? player.profile.avatarState.TryGet() : nullptr);
    ShowPlayer(
        isBot
            ? Localization::Get("friendlist.bot", Localization::Get(GameModeUtils::GetDifficultyName(player.botDifficulty)))
            : FriendUtils::GetSpriteStringForFriendWithFormat(player, "{0} ") + PlayerDataExtensions::GetPresentableName(player));
}

void PlayerButton::SetPlayerData(const Guid& playerId, std::string_view name, const AvatarState* avatar)
{
    ShowAvatar(avatar);
    ShowPlayer(FriendUtils::GetSpriteStringForFriendIdWithFormat(playerId, "<size=80%>{0}</size> ") + PlainName(name));
}

void PlayerButton::SetBotData(std::string_view name)
{
    ShowIcon(FaceOf(SpecialFaceIcon::robot));
    ShowPlayer(RichTextExtension::Plain(name));
}

void PlayerButton::SetButtonData(std::string text, std::vector<SpriteAddress> addresses)
{
    ShowIcon(std::move(addresses));
    ShowPlayer(std::move(text));
}

// This does not go through ShowPlayer, so the score of the stars stays as it was, and with
// keepText the name does too.
void PlayerButton::SetAvatarState(const AvatarState* avatar, bool keepText)
{
    ShowAvatar(avatar);
    type = Type::PlayerButton;
    if (!keepText) SetLabel({});
    Refresh();
}

// Only the address of the data is kept, so the data must live as long as this button may use it.
// Type and tribe have to be set before Refresh, which skips RefreshTribe without them. A style of
// 1 gives the id 0.
void PlayerButton::SetTribeData(const TribeData& data)
{
    type = Type::TribeButton;
    tribe = &data;
    id = data.style - 1;
    label->SetKey(data.displayName());
    ShowIcon(FaceOf(data.type()));
    Refresh();
}

// The head of the skin comes first and the tribe's ordinary head after it, as the fallback. Call
// this after SetTribeData, whose own request asks for the ordinary head alone.
void PlayerButton::SetSkin(SkinType skin)
{
    skinType = skin;
    std::vector<SpriteAddress> heads = FaceOf(skin);
    if (tribe) heads.push_back(SpriteData::GetHeadSpriteAddress(tribe->type()));
    ShowIcon(std::move(heads));
}

void PlayerButton::SetIcon(std::string spriteId) { ShowIcon({SpriteData::GetIconSpriteAddress(std::move(spriteId))}); }
void PlayerButton::SetLabel(std::string text) { label->SetText(std::move(text)); }

// The background is tinted at once, the picture follows when its sprite is there. Whether the
// badge is seen at all is up to SetBadgeEnabled.
void PlayerButton::SetBadge(std::string iconId, Color background)
{
    badgeBackground->SetTint(background);
    badgeSpriteHandle.Request(SpriteData::GetIconSpriteAddress(std::move(iconId)));
}

void PlayerButton::ShowPlayer(std::string name)
{
    // Set before Refresh, so that a button that showed a tribe earlier does not fetch the tribe's
    // record and put its stars back.
    type = Type::PlayerButton;
    SetLabel(std::move(name));
    starContainer->SetScore(-1);
    Refresh();
}

void PlayerButton::ShowAvatar(const AvatarState* avatar)
{
    // ShowIcon also clears showsAvatar, so the neutral face is not turned away by the completion
    // handler.
    if (!avatar) return ShowIcon(FaceOf(SpecialFaceIcon::neutral));
    showsAvatar = true;
    icon->object.SetActive(false);
    avatarView->object.SetActive(true);
    avatarView->SetState(avatar);
}

void PlayerButton::ShowIcon(std::vector<SpriteAddress> addresses)
{
    // Cleared before the request: the handler drops sprites while this is true, even one that is
    // delivered at once.
    showsAvatar = false;
    avatarView->object.SetActive(false);
    iconSpriteHandle.Request(std::move(addresses));
}

// ---- How it looks

void PlayerButton::SetPlayerButtonEnable(bool enable)
{
    playerButtonEnable = enable;
    UpdateBackground();
}

void PlayerButton::Refresh()
{
    // The tribe goes first because it may change playerButtonEnable, which UpdateBackground reads.
    if (type == Type::TribeButton && tribe) RefreshTribe();
    UpdateBackground();
}

// Stars come from the preliminary settings of a single-player game that is not Custom. Otherwise
// the stars get -1, and a running game's settings, if there is one, decide whether the tribe takes
// part. Without a GameManager everything stays as it was.
void PlayerButton::RefreshTribe()
{
    constexpr int32_t GREAT_SCORE = 100'000, FULL_RATING = 100; // a tribe with such a record shines
    if (!GameManager::Instance()) return;
    const GameSettings* settings = &GameManager::PreliminaryGameSettings();
    if (settings->gameType == GameType::SinglePlayer && settings->baseGameMode != GameMode::Custom) {
        const int32_t record = ScoreManager::GetRecord(tribe->type(), settings->rulesGameMode);
        starContainer->gameMode = settings->rulesGameMode;
        starContainer->SetScore(record);
        // In Perfection a record of 99,999 does not shine and 100,000 does; in other modes the
        // line lies between 99 and 100. A button with isEmphasized shines whatever the record.
        empesize->SetActive(isEmphasized ||
                            record >= (settings->rulesGameMode == GameMode::Perfection ? GREAT_SCORE : FULL_RATING));
    } else {
        starContainer->SetScore(-1);
        if (const GameState* const running = GameManager::GetGameState()) settings = &running->Settings;
    }
    // This replaces whatever SetPlayerButtonEnable said before.
    playerButtonEnable = settings->IsTribeEnabled(tribe->type());
}

void PlayerButton::UpdateBackground()
{
    if (!bg) return; // it is going
    // A tribe that takes no part loses its own colour and falls back to bgColors, like a player.
    const bool wearsTribe = type == Type::TribeButton && tribe && playerButtonEnable;
    // The override spares only the sheet; outline, shine and fading still follow the state.
    if (!shouldOverrideBackgroundColor)
        bg->SetTint(wearsTribe ? ColorUtil::ColorFromInt(tribe->color) : bgColors.GetColorForState(playerButtonEnable, true));
    const Color ring = outlineColors.GetColorForState(playerButtonEnable, true);
    outline->SetTint(buttonState == ButtonStates::Down ? ButtonLight::Shaded(ring) : ring);
    if (shine) shine->SetActive(playerButtonEnable && enableShine);
    fader->SetAlpha(playerButtonEnable && ButtonEnabled() ? 1 : 0.45f);
}

// ---- A press that lasts

void PlayerButton::Update()
{
    if (buttonState != ButtonStates::Down || longClickProcessed) return;
    const std::vector<QuennoriaTouch>& touches = InputManager::CurrentTouches();
    if (touches.size() != 1 || !touches.front().IsValidLongPress(LONG_CLICK_DURATION)) return;
    // Set before the handlers are told, so that later frames of the same press stop at the first
    // check and the signal goes out once.
    longClickProcessed = true;
    OnLongClick.Dispatch(tribe);
}

void PlayerButton::PointerDown(const Pointer& pointer)
{
    longClickProcessed = false;
    UIButtonBase::PointerDown(pointer);
}

void PlayerButton::PointerUp(const Pointer& pointer)
{
    // After a long press the base is left out, and its closing steps are repeated here with the
    // state Over. The flag stays set until the next PointerDown, so PointerClick can still swallow
    // the click of this press.
    if (!longClickProcessed) return UIButtonBase::PointerUp(pointer);
    buttonState = ButtonStates::Over;
    OnPointerUpAnimation();
    StateChanged();
    OnUp.Dispatch(id, &pointer);
}

void PlayerButton::PointerClick(const Pointer& pointer)
{
    if (!longClickProcessed) UIButtonBase::PointerClick(pointer);
}
