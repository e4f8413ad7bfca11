/*
 * Shows the weekly challenge popup with made-up weeks in a gallery window. ShowWeekly sets up the
 * game's rules, its texts and the script's words, starts OpenWeeklyAlbum and runs the stage; that
 * coroutine loads the assets and then builds the WeeklyAlbum. From then on the popup's button and
 * the script both end in Open, which puts a new controller over one of the popup's two views and
 * fills it with a week from SampleWeeks.
 */
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "client/competitive/weekly/WeeklyChallengePopup.h"
#include "client/competitive/weekly/WeeklyChallengeViewController.h"
#include "client/core/app/Classes.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"
#include "stage/draw/Screen.h"
#include "stage/input/Script.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/GameOptions.h"
#include "tools/gallery/weekly/SampleWeeks.h"

/// The weekly popup with weeks that no server has told. Its button turns the page, and so does a script's `week NAME`.
namespace {

constexpr const char* WEEKLY_PAGES[] = {"monday", "entry",  "sunday", "other", "friends",
                                        "last",   "winner", "rise",   "stay",  "fall"};

class WeeklyAlbum : public Owner {
public:
    WeeklyAlbum()
    {
        popup.ShowInstant(); // like this it asks no server
        popup.scrollRect->object.Find("Content/Status")->SetActive(false);
        // page is never reset and the remainder picks the name, so after fall comes monday again.
        // A page opened by the script leaves page as it is, and the button goes on from its own
        // count.
        const std::function<void()> next = [this] { Open(WEEKLY_PAGES[++page % std::size(WEEKLY_PAGES)]); };
        popup.bottomButtonContainer->SetButtonData(
            {{"weeklychallenge.button.close", PopupButtonData::States::None, std::function<void()>([] { Stage::Quit(); })},
             {"weeklychallenge.button.next", PopupButtonData::States::Selected, next}});
        Open(WEEKLY_PAGES[0]);
    }

    void Open(const std::string& name)
    {
        using namespace SampleWeeks;
        const bool isOver = name == "last" || name == "winner";
        // The old controller is hidden while it still exists, since emplace destroys it.
        if (shown) shown->SetShowing(false);
        shown.emplace(isOver ? *popup.wcHighscoreView : *popup.wcMainView);
        shown->OnLocalizationUpdated();
        shown->UpdateShouldShowFriendsToggleButton(true);
        shown->SetShowing(true);
        popup.scrollRect->ScrollToTop();

        // A name without a case of its own, even an unknown one, gets a Friday with three
        // attempts.
        const WeeklyChallengeViewModel week =
            name == "monday"   ? Week(0, {})
            : name == "entry"  ? Week(2, {4100, 0}, ENTRY, PromotionState::None)
            : name == "sunday" ? Week(6, {9200, 11045, -1, 12480, 8020, -1, 10400}, SILVER, PromotionState::Demote)
                               : Week(4, {9200, 12480, -1, 0});
        // Holds copies of the week and the flag, as it is called again after Open has returned,
        // when the selected league changes.
        const auto fill = [=, this] {
            shown->SetData(isOver ? WcScreen::LastWeek : WcScreen::CurrentWeek,
                           name == "friends" ? WcDataFilter::FriendsList : WcDataFilter::NoFilter, week, Leagues(), false);
        };
        shown->OnSelectedLeagueUpdated.Add(*this, fill);
        fill();
        if (name == "other") shown->view.onLeagueIndexChanged.Dispatch(3);
        if (name == "winner") shown->RunWinnerCelebrationAnimation();
        if (name == "rise" || name == "stay" || name == "fall") {
            // The bools count as 0 or 1: rise comes from league 2, stay from 3 and fall from 4,
            // while the week shown is in 3.
            const WeeklyChallengeViewModel before = Week(6, {}, SILVER + (name == "fall") - (name == "rise"));
            shown->ShowPromotionInfoView(&week, &before, Leagues());
        }
        popup.ReturnFocus();
    }
    void ScrollToEnd() { popup.scrollRect->object.Get<Scroller>()->SetNormalized(1, 0); }

private:
    WeeklyChallengePopup& popup = PopupManager::GetWeeklyChallengePopup();
    std::optional<WeeklyChallengeViewController> shown;
    size_t page = 0;
};

// album is taken by reference and filled last, so it stays empty while the assets load.
Task<> OpenWeeklyAlbum(std::optional<WeeklyAlbum>& album)
{
    co_await SpriteAtlasManager::Get().PreloadAllSpriteAtlases();
    co_await AudioManager::LoadClips();
    AccountManager::CacheUserProfileData(SampleWeeks::Player());
    Template::Get("gallery/Weekly").Make();
    co_await NextFrame();
    album.emplace();
}

} // namespace

int ShowWeekly(const Arguments& arguments)
{
    const ClientOptions options = ParseGameOptions(arguments);
    options.Apply();
    // The provider keeps its address, so it lives here until the stage has stopped.
    QuennoriaDataHolder rules;
    QuennoriaDataManager::provider = &rules;
    KnowClient();
    Localization::Init();
    // Declared before the script words and the task, which refer to it. A word that runs before
    // the album is there makes value() throw.
    std::optional<WeeklyAlbum> album;
    Script::AddWord("week", [&](const Script::Words& words) { album.value().Open(words.at(0)); });
    Script::AddWord("bottom", [&](const Script::Words&) { album.value().ScrollToEnd(); });
    ScriptedRun::Open(options);
    Screen::Open(options, "Quennoria: the weekly challenge");
    const Task<> opening = OpenWeeklyAlbum(album);
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
