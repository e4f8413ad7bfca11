#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/app/Classes.h"
#include "client/core/app/GameManager.h"
#include "client/core/settings/Options.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/scripts/ScriptedRun.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/layout/Grid.h"
#include "stage/core/Stage.h"
#include "stage/draw/Screen.h"
#include "stage/input/Script.h"
#include "tools/gallery/kit/KitPage.h"
#include "tools/match/play/NewMatch.h"

// ---- A page

void Write(Object& object, std::string_view path, std::string text)
{
    Ref(object.Find(path))->Get<TextLocalizer>()->SetText(std::move(text));
}

Object& KitPage::Add(const std::string& from, Object* parent, std::string name)
{
    Object& made = Template::Get("kit/" + from).Make(parent ? parent : content.Get());
    if (!name.empty()) made.name = std::move(name);
    return made;
}

void KitPage::Section(std::string title, Vec2 cell)
{
    Write(Add("rows/Header"), "Label", std::move(title));
    if (cell == Vec2()) return;
    cells = Object::Make("Cells", content.Get());
    cells->Add<Box>();
    cells->Add<Grid>().SetCell(cell);
}

Object& KitPage::Specimen(const std::string& from, std::string caption)
{
    Object& cell = Template::Get("gallery/KitCell").Make(*cells);
    Write(cell, "Caption", std::move(caption));
    Object& shown = Add(from, cell.Find("Room"));
    Box& box = *shown.Get<Box>();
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
    const Entry& own = *std::ranges::find(All(), screenType, &Entry::screen);
    Write(object, "Title/Label", std::string("The kit: ") + own.name);
    own.fill(*this);
}

void KitPage::Show(bool instant)
{
    UIScreenBase::Show(instant);
    tabs->IndexSelectedCallback = nullptr;
    tabs->SelectItem(static_cast<int>(std::ranges::find(All(), screenType, &Entry::screen) - All().begin()), true);
    tabs->IndexSelectedCallback = [](int index) { OpenKitPage(All()[static_cast<size_t>(index)]); };
}

// ---- For scripts

static KitPage& FrontKitPage() { return *Ref(UIManager::Instance->TryGetCurrentScreen<KitPage>()); }

static void AddKitWords()
{
    Script::AddWord("page", [](const Script::Words& words) {
        for (const KitPage::Entry& page : KitPage::All())
            if (words.at(0) == page.name) return OpenKitPage(page);
        throw std::invalid_argument("The kit has no page " + words.at(0));
    });
    // From 0 at the top to 1 at the end.
    Script::AddWord("scroll", [](const Script::Words& words) {
        FrontKitPage().content->Above<Scroller>()->SetNormalized(1, 1 - std::stof(words.at(0)));
    });
    Script::AddWord("told", [](const Script::Words& words) {
        if (const std::string& value = KitPage::told[words.at(0)]; value != words.at(1))
            throw std::runtime_error(Format("{0} has told '{1}', not '{2}'", words[0], value, words[1]));
    });
    Script::AddWord("notice", [](const Script::Words& words) {
        KitPage& page = FrontKitPage();
        page.content->Parent()->SetActive(false);
        if (words.at(0) == "empty") return page.notice->ShowEmpty("No friends yet", "Ask somebody for a match");
        if (words.at(0) == "loading") return page.notice->ShowLoading();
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
    const ClientOptions options = ClientOptions::Parse(arguments);
    options.Apply();
    QuennoriaDataHolder rules;
    QuennoriaDataManager::provider = &rules;
    GameState match = NewMatch().Create();
    GameManager::mockedGameState = &match;
    KnowClient();
    Know<KitPage>();
    Localization::Init();
    AddKitWords();
    ScriptedRun::Open(options);
    Screen::Open(options, "Quennoria: kit");
    const Task<> opening = OpenKit();
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
