/*
 * Shows the time left and the strikes of an online match, asked for anew in each frame, and drives
 * the red pulse from them. Update reads the time first, which sets isLowOnTime, and then lets
 * UpdateAlert start, continue or end the pulse. Labels and button are touched only when a value
 * has changed.
 */
#include "client/hud/resources/TurnTimerContainer.h"

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/model/GameState.h"

std::string TurnTimerContainer::FormatTimeSpanToString(TimeSpan span)
{
    constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;
    // A time that has run out is held at 0 and reads "0:00".
    const double total = std::max(span.TotalSeconds(), 0.0);
    const auto seconds = static_cast<int64_t>(total);
    // Only the second number is padded: 65 seconds give 1 and 5 and read "1:05".
    const auto clock = [](int64_t large, int64_t small) { return Format("{0}:{1}{2}", large, small / 10, small % 10); };
    if (total > DAY)
        return LocalizationUtils::JoinAmount(std::to_string(seconds / DAY),
                                             Localization::Get(seconds < 2 * DAY ? "date.day" : "date.days"));
    return total > HOUR ? clock(seconds / HOUR % 24, seconds / 60 % 60) : clock(seconds / 60 % 60, seconds % 60);
}

void TurnTimerContainer::OnCreated()
{
    Kind::OnCreated();
    // Kept before any pulse tints the images. The colors are matched to them by index, so images
    // must not grow after this.
    for (const Ref<Graphic>& image : images) originalColors.push_back(image->tint);
    button->OnClickedSignal.Add(*this, &TurnTimerContainer::TriggerTimerExplanationPopup);
    if (amountLabel->text.empty()) SetTimeLeft({});
    // Strikes start at -1, so that this first 0 counts as a change and the button gets its color
    // and text.
    if (strikes < 0) SetStrikes(0);
}

void TurnTimerContainer::Update()
{
    UpdateTimer();
    UpdateAlert();
}

void TurnTimerContainer::UpdateTimer()
{
    const ClientBase* const session = GameManager::OnlineClient();
    if (!session) return;
    const RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    const ParticipatorViewModel* const own = games.TryGetLocalParticipator(session->CurrentGameId());
    SetStrikes(own ? own->AutoSkipStrikeCount : 0);
    if (const auto time = games.GetGameTimeLeftForLocalPlayer(session->CurrentGameId()); time != timeLeft) SetTimeLeft(time);
}

void TurnTimerContainer::SetTimeLeft(std::optional<TimeSpan> time)
{
    timeLeft = time;
    amountLabel->SetText(FormatTimeSpanToString(time.value_or(TimeSpan())));
    // A time below 0 counts as low too; a missing one does not.
    isLowOnTime = time && time->TotalSeconds() < WARNING_THRESHOLD;
}

void TurnTimerContainer::SetStrikes(int32_t to)
{
    static constexpr Color COLORS[] = {ColorConstants::blue, ColorConstants::orange, ColorConstants::red};
    if (std::exchange(strikes, to) == to) return;
    // Blue for 0, orange for 1, red for 2, and black from 3 on. A negative count becomes huge as
    // size_t and is black as well.
    button->bgColors.activeColor = button->bgColors.activeColorHighlighted = size_t(to) < std::size(COLORS) ? COLORS[to] : BLACK;
    button->ShowIconAndTextContainer(nullptr, std::to_string(to));
    button->SetButtonActive(true);
    button->SetShineActive(false);
}

void TurnTimerContainer::TriggerTimerExplanationPopup()
{
    constexpr const char* ID = "timerexplanation";
    if (PopupManager::IsPopupShowing<BasicPopup>(ID)) return;
    BasicPopup& popup =
        PopupManager::GetBasicPopup({Localization::Get("gameitem.timelimit.timeleft"),
                                     Localization::Get("gameitem.timelimit.timeleft.info", strikes, ALLOWED_STRIKES),
                                     {PopupButtonData::Back()}});
    // The check above finds the open popup by this identifier, so a second click opens no other.
    popup.identifier = ID;
    popup.Show();
}

void TurnTimerContainer::UpdateAlert()
{
    const GameState* const state = GameManager::GetGameState();
    if (!isLowOnTime || !state || state->CurrentState == GameState::State::Ended) return EndPulse();
    if (!GameManager::IsPlayerLocal(state->CurrentPlayer())) return EndPulse(); // it shows what is left for the next turn
    // Each phase starts when the last one is over: 0.2 seconds up to red, then 0.8 back, with the
    // sound at the start of the way back. A pulse that begins with 6.2 seconds left thus sounds at
    // about 6, 5, 4 and so on.
    if (!pulseAnimation || pulseAnimation->IsCompleted()) {
        showAlert = !showAlert;
        if (!showAlert) AudioManager::PlaySFX(SFXTypes::Score);
        pulseAnimation.emplace(showAlert ? 0.2f : 0.8f, Easing::OutQuad);
    }
    UpdateHeaderColors(pulseAnimation->GetEasedProgress());
}

void TurnTimerContainer::EndPulse()
{
    if (!pulseAnimation) return;
    pulseAnimation.reset();
    // With showAlert off, an alpha of 1 gives a share of red of 0, which restores the original
    // colors. The next alert then begins by rising.
    showAlert = false;
    UpdateHeaderColors(1);
}

void TurnTimerContainer::UpdateHeaderColors(float alpha)
{
    // The share of red is alpha on the way up and the rest on the way back: an alpha of 0.25 gives
    // 0.25 and 0.75.
    for (size_t i = 0; i < images.size(); ++i)
        if (images[i]) images[i]->SetTint(Mix(originalColors[i], ColorConstants::red, showAlert ? alpha : 1 - alpha));
}
