/*
 * Runs a gallery of interface templates and holds what its pages have in common. ShowKit puts
 * rules and a match in place, adds words for scripts and starts the stage, where OpenKit makes the
 * gallery once the sprite atlases are loaded. A page looks up its entry in KitPage::All by its
 * screen type and calls that entry's fill function, which builds the content through Add, Section
 * and Specimen. Controls leave their answers in KitPage::told, where scripts check them.
 */
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/GameManager.h"
#include "client/core/app/Classes.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/layout/Grid.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"
#include "stage/draw/Screen.h"
#include "stage/input/Script.h"
#include "tools/gallery/GameOptions.h"
#include "tools/gallery/kit/KitPage.h"
#include "tools/match/play/NewMatch.h"

// ---- A page

void Write(Object& object, std::string_view path, std::string text)
{
    Ref(object.Find(path))->Get<TextLocalizer>()->SetText(std::move(text));
}

Object& KitPage::Add(const std::string& from, Object* parent, std::string name)
{
    // Without a parent the row goes into the page's content, and without a name it keeps the one
    // that Make gave it.
    Object& made = Template::Get("kit/" + from).Make(parent ? parent : content.Get());
    if (!name.empty()) made.name = std::move(name);
    return made;
}

void KitPage::Section(std::string title, Vec2 cell)
{
    Write(Add("rows/Header"), "Label", std::move(title));
    // A section without a cell size gets only its header. The previous grid stays in cells, so
    // Specimen would still add to that one.
    if (cell == Vec2()) return;
    cells = Object::Make("Cells", content.Get());
    cells->Add<Box>();
    cells->Add<Grid>().SetCell(cell);
}

Object& KitPage::Specimen(const std::string& from, std::string caption)
{
    // Needs an earlier Section with a cell size, as that is what makes the grid.
    Object& cell = Template::Get("gallery/KitCell").Make(*cells);
    Write(cell, "Caption", std::move(caption));
    Object& shown = Add(from, cell.Find("Room"));
    Box& box = *shown.Get<Box>();
    // Both anchors and the pivot lie in the middle, so the specimen keeps its own size and stays
    // centred when that size changes later.
    box.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    box.SetPivot({0.5f, 0.5f});
    box.SetPosition({});
    return shown;
}

static void OpenKitPage(const KitPage::Entry& page)
{
    UIManager::Instance->PopCurrentScreen();
    UIManager::Instance->ShowScreen(page.screen);
}

void KitPage::OnCreated()
{
    std::vector<std::string> names;
    for (const Entry& page : All()) names.emplace_back(page.name);
    tabs->SetData(names, {}, 0, false);
    // The screen type has to be listed in All, because the result is used without a check.
    const Entry& own = *std::ranges::find(All(), screenType, &Entry::screen);
    Write(object, "Title/Label", std::string("The kit: ") + own.name);
    own.fill(*this);
    if (PullToRefresh* const pull = content->Above<PullToRefresh>())
        pull->OnReleased
            .Add(*this,
                 [this, pull] {
                     told["List"] = "pulled";
                     After(*this, 1, [pull] { pull->End(); });
                 })
            .Forget();
}

void KitPage::Show(bool instant)
{
    UIScreenBase::Show(instant);
    // The callback is taken off while the page marks its own tab; otherwise that selection could
    // reach OpenKitPage and open the page again.
    tabs->IndexSelectedCallback = nullptr;
    tabs->SelectItem(static_cast<int>(std::ranges::find(All(), screenType, &Entry::screen) - All().begin()), true);
    tabs->IndexSelectedCallback = [](int index) { OpenKitPage(All()[static_cast<size_t>(index)]); };
}

// ---- For scripts

static KitPage& FrontKitPage() { return *Ref(UIManager::Instance->TryGetCurrentScreen<KitPage>()); }

static Task<> LeafThroughKitPage(const Script::Words& words)
{
    constexpr float OVERLAP = 100;
    const std::string name = words.at(0);
    Scroller& list = *FrontKitPage().content->Above<Scroller>();
    const float view = list.object.Get<Box>()->Local().height, hidden = list.content->Local().height - view;
    // Steps are shorter than the view, so neighbouring pictures share a strip. With a view of 700
    // and 1000 hidden, the step is 600: the positions are 0.4 and then 0, and the third leaf ends
    // the loop as 1200 is not below 1000. A page that fits has nothing hidden, so it gets no
    // picture and there is no division by zero.
    for (int leaf = 1; (float(leaf) - 1) * (view - OVERLAP) < hidden; ++leaf) {
        list.SetNormalized(1, std::max(1 - float(leaf) * (view - OVERLAP) / hidden, 0.0f));
        const std::string picture = Format("{0}-{1}", name, leaf + 1);
        co_await ScriptedRun::Shot(picture);
    }
}

static void AddKitWords()
{
    Script::AddWord("page", [](const Script::Words& words) {
        for (const KitPage::Entry& page : KitPage::All())
            if (words.at(0) == page.name) return OpenKitPage(page);
        throw std::invalid_argument("The kit has no page " + words.at(0));
    });
    // After a shot NAME, a picture of each further viewful of the page: NAME-2, NAME-3 and so on.
    Script::AddWord("leaf", &LeafThroughKitPage);
    // told NAME VALUE, or told NAME MIN MAX where the size of the window has a say
    Script::AddWord("told", [](const Script::Words& words) {
        // A name that has told nothing yet gets an empty entry here, and so fails like a wrong
        // value.
        const std::string& value = KitPage::told[words.at(0)];
        const auto liesBetween = [&] {
            return std::stoi(value) >= std::stoi(words[1]) && std::stoi(value) <= std::stoi(words[2]);
        };
        // Three words mean a range with both ends included: "told Volume 3 5" accepts 3, 4 and 5.
        // Two words compare the text as it is.
        if (words.size() > 2 ? !liesBetween() : value != words.at(1))
            throw std::runtime_error(Format("{0} has told '{1}', not '{2}'", words[0], value, words[1]));
    });
    Script::AddWord("notice", [](const Script::Words& words) {
        KitPage& page = FrontKitPage();
        // The list makes way for the notice. Any word other than empty and loading shows the
        // failure.
        page.content->Parent()->SetActive(false);
        if (words.at(0) == "empty") return page.notice->ShowEmpty("No friends yet", "Ask somebody for a match");
        if (words.at(0) == "loading") return page.notice->ShowLoading();
        page.object.Find("Action")->SetActive(false); // the way to retry is the blue one now
        page.notice->ShowFailed("The server does not answer.", [] { KitPage::told["Retry"] = "pressed"; });
    });
}

static Task<> OpenKit()
{
    co_await SpriteAtlasManager::Get().PreloadAllSpriteAtlases();
    Template::Get("gallery/Kit").Make();
}

int ShowKit(const std::vector<std::string>& arguments)
{
    const ClientOptions options = ParseGameOptions(arguments);
    options.Apply();
    QuennoriaDataHolder rules;
    // The provider and the mocked state point to locals of this function, which therefore have to
    // live until Stage::Run has returned.
    QuennoriaDataManager::provider = &rules;
    GameState match = NewMatch().Create();
    GameManager::mockedGameState = &match;
    KnowClient();
    Know<KitPage>();
    Localization::Init();
    // Added before the script opens, so that it finds these words.
    AddKitWords();
    ScriptedRun::Open(options);
    Screen::Open(options, "Quennoria: kit");
    const Task<> opening = OpenKit();
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
