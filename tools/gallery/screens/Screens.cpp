/*
 * Runs a tour of screens on the client's own screen stack, over a newly created match. ShowScreens
 * sets up rules, match, classes and texts, then starts the task that loads the sprites and makes
 * the template; the classes here fill in its buttons, list and story. One key picks both a
 * button's text and its action, and the actions work through UIManager, Localization or the scale
 * setting.
 */
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/GameManager.h"
#include "client/core/app/Classes.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/InfoButtonManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/TextLocalizer.h"
#include "client/ui/widgets/TribeInfoButton.h"
#include "logic/model/GameState.h"
#include "stage/core/Stage.h"
#include "stage/draw/Screen.h"
#include "stage/system/Files.h"
#include "tools/gallery/GameOptions.h"
#include "tools/match/play/NewMatch.h"

/// Three screens on a stack.
namespace {

void ToggleGerman()
{
    // Set once, at the first press, so that later presses can return to the language in use at
    // that moment.
    static const Languages first = Localization::Language();
    Localization::SetLanguage(Localization::Language() == first ? Localization::GetLanguageFromCode("de-DE") : first);
}

void ToggleLargestScale()
{
    // A negative limit is the off state: it changes to the limit of the last entry, and any other
    // value changes back to -1.
    SettingsUtils::ScaleLimit.Set(SettingsUtils::ScaleLimit.Get() < 0 ? UICanvasScalerHelper::GetScreenLimitData().back().limit
                                                                      : -1);
}

// Each key is also the text key of its button; a TourButton whose key isn't listed here makes at()
// throw in OnCreated.
const std::map<std::string, void (*)()> TOUR_DEEDS{
    {"gallery.screens.list", [] { UIManager::Instance->ShowScreen(Screens::Highscore); }},
    {"gallery.screens.link", [] { UIManager::Instance->OpenDeepLink({Screens::About}); }},
    {"gallery.screens.back", [] { UIManager::Instance->OnBack(); }},
    {"gallery.screens.language", &ToggleGerman},
    {"gallery.screens.scale", &ToggleLargestScale},
};

} // namespace

/// Gives the button of its object a text, and the deed that goes with that.
class TourButton final : public Kind<TourButton> {
public:
    std::string key;
    FIELDS_OF(TourButton, key)

    void OnCreated() override
    {
        object.Get<UITextButton>()->SetKey(key);
        object.Get<UITextButton>()->OnClickedSignal.Add(*this, std::function<void()>(TOUR_DEEDS.at(key)));
    }
};

class TourList final : public Kind<TourList, UIScreenBase> {
public:
    Ref<Box> rows;
    const Template* row = nullptr;
    FIELDS_OF_DERIVED(TourList, UIScreenBase, rows, row)

    void OnCreated() override
    {
        for (int32_t place = 1; place <= 30; ++place) {
            Object& made = row->Make(rows->object);
            made.name = Format("Row{0}", place);
            made.Get<UITextButton>()->SetText(Localization::Get("gallery.screens.place", LocalizationUtils::AddOrdinal(place)));
            made.Get<UITextButton>()->OnClickedSignal.Add(*this, [] { UIManager::Instance->ShowScreen(Screens::About); });
        }
    }
};

class TourTribes final : public Kind<TourTribes, UIScreenBase> {
public:
    Ref<TextLocalizer> story;
    FIELDS_OF_DERIVED(TourTribes, UIScreenBase, story)

    void OnCreated() override
    {
        const GameState& state = *GameManager::GetGameState();
        // Dereferences what TryGetPlayer finds, so the ids passed in have to be those of players
        // in the match.
        const auto tribe = [&](uint8_t id) {
            return RichTextExtension::GetLinkedTribeNameWithSpace(*state.TryGetPlayer(id), state);
        };
        story->SetKey("gallery.screens.story", {tribe(1), tribe(2)});
        // Follows SetKey, because the links it works on come with the tribe names in that text.
        InfoButtonManager::Instance->SetTribeInfoButtons(*this, story->TextComponent(), {});
    }
};

static Task<> OpenTour()
{
    co_await SpriteAtlasManager::Get().PreloadAllSpriteAtlases();
    Template::Get("gallery/Screens").Make();
}

int ShowScreens(const std::vector<std::string>& arguments)
{
    const ClientOptions options = ParseGameOptions(arguments);
    options.Apply();
    QuennoriaDataHolder rules;
    QuennoriaDataManager::provider = &rules;
    GameState match = NewMatch().Create();
    // TourTribes reads the game state in OnCreated, so this is set before the template is made. It
    // points to a local, which has to last until Run returns.
    GameManager::mockedGameState = &match;
    KnowClient();
    // The classes have to be known before OpenTour makes the template that uses them.
    Know<TourButton, TourList, TourTribes>();
    Localization::Reset({AssetFolder() / "gallery/texts", AssetFolder() / "texts"});
    Localization::Init();
    ScriptedRun::Open(options);
    Screen::Open(options, "Quennoria: screens");
    const Task<> opening = OpenTour();
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
