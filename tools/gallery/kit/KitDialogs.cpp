/*
 * Fills the page of popups with one button for each entry in DIALOGS. A click calls the entry's
 * function, which fetches a popup from PopupManager, fills it and shows it, mostly through Ask.
 * Answers worth checking go through Telling into KitPage::told under "Answer", where a script can
 * read them. Several dialogs take their players from the current game state, so that has to be in
 * place before they are opened.
 */
#include "client/core/GameManager.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/SpecialPopups.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/GameState.h"
#include "tools/gallery/kit/KitPage.h"

namespace {

constexpr auto FIRST_FOCUS = PopupButtonData::States::Selected;

std::function<void()> Telling(std::string answer)
{
    // The answer is captured by value, because the button is pressed long after the caller has
    // returned.
    return [answer] { KitPage::told["Answer"] = answer; };
}

// Show comes last, when header, text and buttons are in place. Callers set pictures, costs and
// players before they call this. Without buttons of its own a dialog gets "back", which tells
// nothing, and "ok", which has the first focus and tells "ok".
void Ask(BasicPopup& popup, std::string header, std::string description,
         std::vector<PopupButtonData> buttons = {{"buttons.back"}, {"buttons.ok", FIRST_FOCUS, Telling("ok")}})
{
    popup.SetHeader(std::move(header));
    popup.SetDescription(std::move(description));
    popup.SetButtonData(std::move(buttons));
    popup.Show();
}

void AskToResign()
{
    Ask(PopupManager::GetBasicPopup(), "Resign?", "Your cities fall, and the match ends for you.",
        {{"buttons.back"}, {"Resign", FIRST_FOCUS, Telling("resign"), -1, true, ColorConstants::redButtonColorStates}});
}

void AskToTrain()
{
    // Neither button tells an answer, so a script that opens this dialog finds the previous one in
    // told.
    IconPopup& popup = PopupManager::GetIconPopup();
    popup.SetUnitSprite(*QuennoriaDataManager::GetLatestGameLogicData()->TryGetData(UnitData::Type::Rider),
                        GameManager::GetGameState()->GetPlayer(1));
    popup.SetCost(4);
    Ask(popup, "Rider", "Train a rider in this city?", {{"buttons.back"}, {"Train", FIRST_FOCUS}});
}

void TellLongStory()
{
    std::string story;
    // 24 sentences make about 1,500 characters, enough to try how the popup copes with a text of
    // great height.
    for (int year = 1; year <= 24; ++year)
        story += Format("In the year {0} the lanterns were lit again, and the ford held. ", year);
    IconPopup& popup = PopupManager::GetIconPopup();
    popup.SetSprite(SpriteRef::Parse("UI/rewards_workshop").value());
    Ask(popup, "A long story", story);
}

void TellOfPeace()
{
    DiplomacyPopup& popup = PopupManager::GetDiplomacyPopup();
    GameState& match = *GameManager::GetGameState();
    popup.SetData(match.GetPlayer(1), match.GetPlayer(2), DiplomacyGraphics::Type::PeaceTreatyAccepted);
    Ask(popup, "Peace", "Strangers have laid down their weapons.", {{"buttons.ok", FIRST_FOCUS}});
}

void TellNews()
{
    WhatsNewPopup& popup = PopupManager::GetWhatsNewPopup();
    popup.SetSprite(SpriteRef::Parse("Extras/whats_new").value());
    Ask(popup, "What is new", "Two countries look at each other across the water.", {{"buttons.ok", FIRST_FOCUS}});
}

void ShowTribes()
{
    // The cast is to a reference, so a template that does not hold a BasicPopup throws
    // std::bad_cast instead of going on with null.
    auto& popup = dynamic_cast<BasicPopup&>(PopupManager::GetPopup("wide", Template::Get("gallery/KitWide")));
    Object& grid = *popup.content->object.Find("Tribes");
    // PopupManager may hand out the same popup again, so the grid is filled only while it has no
    // buttons. Hidden ones count too, or a popup that is not showing would look empty and get each
    // tribe twice.
    if (grid.Below<PlayerButton>(Hidden::Include).empty())
        for (const TribeData* const tribe : AllTribes())
            Template::Get("kit/buttons/Tribe").Make(grid).Get<PlayerButton>()->SetTribeData(*tribe);
    Ask(popup, "Who plays along?", "A wide popup has room for a grid.");
}

// The names become labels of buttons and, after "Open", names of objects. The lambdas capture
// nothing, which lets them stand as plain function pointers beside the named functions. "Two" asks
// for the second popup while the first is still unanswered, and "Curtain" tells "lifted" only
// after it has faded in and out again.
const std::pair<const char*, void (*)()> DIALOGS[] = {
    {"Basic", &AskToResign},
    {"Icon", &AskToTrain},
    {"High", &TellLongStory},
    {"Diplomacy", &TellOfPeace},
    {"News", &TellNews},
    {"Wide", &ShowTribes},
    {"Three",
     [] {
         Ask(PopupManager::GetBasicPopup(), "Leave the match?", "It waits for you for one day.",
             {{"Stay a little longer"}, {"Leave and come back"}, {"Leave for good", PopupButtonData::States::Disabled}});
     }},
    {"Two", [] { AskToTrain(), AskToResign(); }},
    {"Debug", [] { Ask(PopupManager::GetDebugInfoPopup(), "This device", "Its rows are those of the about screen."); }},
    {"Error", [] { PopupManager::ShowErrorPopup("The match could not be opened.", Telling("error")); }},
    {"Backend", [] { PopupManager::ShowBackendErrorPopup("Could not load", "Timeout"); }},
    {"Consent", [] { PopupManager::GetServerConsentPopup([](bool yes) { Telling(yes ? "yes" : "no")(); }).Show(); }},
    {"Weekly", [] { PopupManager::ShowWeeklyChallengeInfoPopup(Telling("weekly")); }},
    {"Log", [] { PopupManager::ShowSendLogfilePopup(Telling("current"), Telling("past")); }},
    {"Simple", [] { PopupManager::ShowSimplePopup("simple", "Logs", "They lie in the folder of your saved matches."); }},
    {"Blocking", [] { PopupManager::GetBlockingPopup("old", "Time for an update", "This version cannot go on.").Show(); }},
    {"Curtain", [] { UIBlackFader::FadeIn(0.5f, {}, "list.loading", [] { UIBlackFader::FadeOut(0.5f, Telling("lifted")); }); }},
};

} // namespace

void FillPopupsPage(KitPage& page)
{
    Object& chips = page.Add("rows/Chips");
    for (const auto& [name, open] : DIALOGS) {
        // Named after its dialog, such as OpenBasic, so that scripts can tell the buttons apart.
        auto& button = page.Add<UITextButton>("buttons/Minor", &chips, std::string("Open") + name);
        button.SetText(name);
        button.OnClickedSignal.Add(page, std::function<void()>(open));
    }
}
