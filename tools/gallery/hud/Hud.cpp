/*
 * Opens a real match and then shows parts of its HUD page by page, filled with made-up values.
 * ShowHud sets up the client, the window and the stage, while TurnHudPages runs as a coroutine
 * beside the stage's loop. Each turn clears what the last page left, gives it time to go, and
 * calls the next function in PAGES. These functions write straight to the singletons of the
 * running HUD, so they can work only once the match is open.
 */
#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/core/app/Classes.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/hud/resources/TurnTimerContainer.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "tools/gallery/GameOptions.h"
#include "tools/match/prepared/Idle.h"
#include "tools/match/prepared/PreparedMatch.h"

/// What a match shows only now and then, page by page and with values set by hand.
namespace {

// An hour, so in practice a card stays until ClearHudPage hides it.
constexpr float FOR_GOOD = 3600; // seconds

void ShowCards()
{
    static constexpr struct {
        const char *title, *message, *icon;
    } CARDS[] = {
        {"", "A card without a title or a picture.", nullptr},
        {"Entering a village", "Stay for a turn, and it can be yours.", "Resource"},
        {"A longer story", "Some cards have more to tell than one line can hold, and grow with it.", "People"},
        {"A new capital", "All roads lead here now.", "Capital"},
        {"The fifth", "It rests below the others.", nullptr},
    };
    for (const auto& [title, message, icon] : CARDS) {
        NotificationBase& card = *NotificationManager::GetBasicNotification();
        card.SetTitle(title);
        card.SetMessage(message);
        // Set even without a picture, so that a card gets an explicit nullptr instead of whatever
        // it had before.
        card.SetIconSprite(icon ? UIIconData::Get().GetSprite(icon) : nullptr);
        card.Show(FOR_GOOD);
    }
}

void ShowAlerts()
{
    NotificationManager::Alert(Localization::Get("world.turn.waiting", "Pezo the Quick"), 0, true);
    // Alert has to come first, as this changes the alert that it has just put up. 83 seconds are 1
    // minute and 23 seconds.
    NotificationManager::GetCurrentAlert()->SetTimeLeft(TimeSpan::FromSeconds(83));
    NotificationManager::NetworkAlert(Localization::Get("onlineview.loading.title"));
    const GameState& state = *GameManager::GetGameState();
    DiplomacyNotification& card = *NotificationManager::GetDiplomacyNotification();
    card.SetTitle("Peace");
    card.SetMessage("Your neighbour has accepted the treaty.");
    card.diplomacyGraphics->SetData(state.GetPlayer(1), state.GetPlayer(2), DiplomacyGraphics::Type::PeaceTreatyAccepted);
    card.Show(FOR_GOOD);
}

void ShowBubbles()
{
    // Icons are placed in canvas units, so the window's size is divided by the canvas scale: a
    // width of 1920 at scale 2 puts the middle at 480.
    const Vec2 middle = Window::Size() / 2 / UIWorldIconContainer::instance->object.Above<Canvas>()->scale;
    for (int i = 0; i < int(HintIconType::StarFishing); ++i) {
        HintIcon& hint = *UIWorldIconContainer::GetHintIcon();
        // Five to a row around the middle. For i = 7 the column is 7 % 5 - 2 = 0 and the row 1 - 7
        // / 5 = 0, the very middle. The type is i + 1, so the one with value 0 is left out and
        // StarFishing comes last.
        hint.SetUIPosition(middle + Vec2{float(i % 5 - 2), float(1 - i / 5)} * 84);
        hint.SetType(HintIconType(i + 1));
        hint.Show();
    }
}

// The values are template arguments, so that each clock is a plain function without parameters and
// fits into PAGES.
template<int SECONDS, int STRIKES> void ShowClock()
{
    ResourceBar& bar = *ResourceBar::GetInstance();
    bar.scoreContainer->SetScore(99'999, -1);
    bar.currencyContainer->SetCurrency(999);
    bar.turnsContainer->SetTurns(30, 30);
    bar.turnTimerContainer->object.SetActive(true);
    bar.turnTimerContainer->SetTimeLeft(TimeSpan::FromSeconds(SECONDS));
    bar.turnTimerContainer->SetStrikes(STRIKES);
}

// Has to undo whatever a page can show, so a new kind of page needs its counterpart here. The
// numbers that ShowClock writes to the bar stay; only the timer is hidden.
void ClearHudPage()
{
    for (const Ref<NotificationBase>& card : NotificationManager::instance->Notifications()) card->Hide();
    NotificationManager::HideAlert();
    NotificationManager::HideNetworkAlert();
    for (HintIcon* const hint : UIWorldIconContainer::instance->object.Below<HintIcon>()) hint->Hide();
    ResourceBar::GetInstance()->turnTimerContainer->object.SetActive(false);
}

Task<> UntilAtRest()
{
    // Three calm frames in a row are needed, since one may fall between two steps of loading.
    // Anything under way sets the count back to 0.
    for (int calm = 0; calm < 3; calm = WhatIsUnderWay().empty() ? calm + 1 : 0) co_await NextFrame();
}

Task<> TurnHudPages()
{
    static constexpr void (*PAGES[])() = {&ShowCards,       &ShowAlerts,      &ShowBubbles,     &ShowClock<25 * 3600, 0>,
                                          &ShowClock<5, 0>, &ShowClock<5, 1>, &ShowClock<5, 2>, &ShowClock<5, 3>};
    co_await UntilAtRest();
    PreparedMatch::Make({"42", "--mode", "perfection", "--turn", "8"}).Open();
    co_await UntilAtRest();
    // The page number only grows and wraps at the lookup: with eight pages, page 8 shows the cards
    // again.
    for (size_t page = 0; NotificationManager::instance && ResourceBar::GetInstance(); ++page) {
        ClearHudPage();
        co_await Delay(0.6f); // until the cards have gone
        // Asked again because the HUD may have been torn down during the delay.
        if (ResourceBar::GetInstance()) PAGES[page % std::size(PAGES)]();
        while (!Input::WentDown(Key::N)) co_await NextFrame();
    }
}

} // namespace

int ShowHud(const std::vector<std::string>& arguments)
{
    const ClientOptions options = ParseGameOptions(arguments);
    options.Apply();
    KnowClient();
    ScriptedRun::Open(options);
    Screen::Open(options, "Quennoria: N turns the page");
    Stage::Open("Boot");
    const Task<> pages = TurnHudPages();
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
