/*
 * Builds most pages of the kit and lists them all in KitPage::All. Each fill function receives a
 * fresh page and adds sections, rows and specimens to it, with the real templates and fixed
 * values. BUTTON_STATES and FIELD_STATES hold functions that force a control into a state, and
 * InAllStates and the loops over these tables apply them once the control has its content. Live
 * controls write to KitPage::told, so their names and values are what scripts rely on.
 */
#include "client/assets/SpriteData.h"
#include "client/core/GameManager.h"
#include "client/ui/buttons/ButtonSprite.h"
#include "client/ui/buttons/FieldLook.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/buttons/UIToggleButton.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/UICollapsableContainer.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/overlays/UISpinner.h"
#include "client/ui/screens/OffFocusPath.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/widgets/AvatarView.h"
#include "client/ui/widgets/DiplomacyGraphics.h"
#include "client/ui/widgets/NotificationBadge.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "client/ui/widgets/ResourceWidget.h"
#include "client/ui/widgets/Stars.h"
#include "client/ui/widgets/TribeInfoButton.h"
#include "client/ui/widgets/UIValueBoxWidget.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/GameState.h"
#include "logic/model/players/AvatarExtensions.h"
#include "stage/canvas/Clip.h"
#include "stage/canvas/controls/Slider.h"
#include "stage/canvas/controls/TextField.h"
#include "tools/gallery/kit/KitPage.h"

// The pointers lead to the entries of the game logic data, not to copies, so they must not outlive
// it. None and Nature are left out.
std::vector<const TribeData*> AllTribes()
{
    std::vector<const TribeData*> tribes;
    for (const auto& [type, tribe] : QuennoriaDataManager::GetLatestGameLogicData()->AllTribeData())
        if (type != TribeData::Type::None && type != TribeData::Type::Nature) tribes.push_back(&tribe);
    return tribes;
}

namespace {

// Far too long for the places it is put in, to show how each of them cuts, shrinks or wraps.
constexpr const char* LONG_NAME = "Maximiliana of the Seven Salt Hills and the Long Ford beyond them, the Second";

// There is no fallback picture: a name has to parse.
const Sprite* Named(std::string_view name) { return SpriteRef::Parse(name).value(); }

PlayerInfoIcon::LayoutInfo FaceOfTribe(size_t number)
{
    const std::vector<const TribeData*> tribes = AllTribes();
    // Wraps around, so that rows can be numbered freely: with 16 tribes, number 18 would get the
    // tribe at index 2. There has to be at least one tribe.
    const TribeData& tribe = *tribes[number % tribes.size()];
    return {.tribe = tribe.type(), .face = SpriteData::SpecialFaceIcon::tribe, .color = ColorUtil::ColorFromInt(tribe.color)};
}

// The control's own reference to its frame is cleared before the frame is switched on, so the
// control can no longer hide it when the real focus is elsewhere. It works once for each control,
// as the reference is null afterwards.
void ShowFrame(Ref<Box>& frame) { std::exchange(frame, nullptr)->object.SetActive(true); }

/// Each is held without any hand.
const std::pair<const char*, void (*)(UIButtonBase&)> BUTTON_STATES[] = {
    {"plain", [](UIButtonBase&) {}},
    {"hovered", [](UIButtonBase& button) { button.SetCanRegisterHover(false), button.Entered({}); }},
    {"pressed", [](UIButtonBase& button) { button.Pressed({}); }},
    {"focused", [](UIButtonBase& button) { ShowFrame(button.selectionObject); }},
    {"disabled", [](UIButtonBase& button) { button.SetButtonEnabled(false); }},
};
// The order matters: AddFieldStates takes the last two entries for its text fields.
const std::pair<const char*, void (*)(Object&)> FIELD_STATES[] = {
    {"plain", [](Object&) {}},
    {"hovered", [](Object& field) { field.Get<FieldLook>()->Entered({}); }},
    {"focused", [](Object& field) { ShowFrame(field.Get<FocusFrame>()->selectionObject); }},
    {"disabled", [](Object& field) { field.Get<Control>()->SetInteractive(false); }},
};

/// One of a template in each state.
void InAllStates(KitPage& page, const std::string& name, const std::function<void(Object&)>& fill = {},
                 const std::string& folder = "buttons/")
{
    for (const auto& [state, enter] : BUTTON_STATES) {
        Object& shown = page.Specimen(folder + name, name + ", " + state);
        // The content goes in first and the state last, so that setting a text or a picture cannot
        // undo the state.
        if (fill) fill(shown);
        enter(*shown.Get<UIButtonBase>());
    }
}

void FillText(KitPage& page)
{
    page.Section("Texts", {200, 76});
    for (const char* const name :
         {"Title", "Heading", "Number", "Strong", "Body", "Second", "TechName", "Small", "Hint", "Caption", "Name"}) {
        Object& text = page.Specimen(std::string("text/") + name, name);
        // 184 of the cell's 200 leaves 8 free on either side.
        text.Get<Box>()->SetLength(0, 184);
        // The path "." is the specimen itself. Comparing with a std::string compares the letters;
        // two plain char pointers would compare addresses.
        Write(text, ".", name == std::string("Name") ? LONG_NAME : "Zumedi");
    }
    page.Section("Surfaces", {200, 116});
    for (const char* const name : {"Sheet", "Panel", "Hole", "Outline", "Divider", "Leader"})
        page.Specimen(std::string("surfaces/") + name, name).Get<Box>()->SetSize({168, 64});
    page.Specimen("surfaces/Disc", "Disc");
    page.Specimen("surfaces/Rosette", "Rosette").Get<Box>()->SetSize({84, 84});
    for (const char* const name : {"Chip", "SmallChip", "Slip", "SentenceSlip", "Ribbon"}) {
        Object& surface = page.Specimen(std::string("surfaces/") + name, name);
        surface.Get<Box>()->SetLength(0, 150);
        Write(surface, "Label", "At peace");
    }
    for (const char* const name : {"Frame", "RoundFrame"}) {
        Object& frame = page.Specimen(std::string("surfaces/") + name, name);
        frame.Get<Box>()->SetSize({64, 64});
        // Switched on by hand, as no control is there to do it when the focus comes.
        frame.SetActive(true);
    }
    page.Section("Ribbons and edges", {333, 116});
    for (const char* const name : {"TitleRibbon", "Banner"}) {
        Object& ribbon = page.Specimen(std::string("surfaces/") + name, name);
        ribbon.Get<Box>()->SetSize({220, 56});
        Write(ribbon, "Label", "At peace");
    }
    Object& tab = page.Specimen("surfaces/Tab", "Tab");
    tab.Get<Box>()->SetLength(0, 280);
    // The clip goes on the tab's parent, the room of its cell, so it cuts only this specimen.
    tab.Parent()->Add<Clip>(); // as the edge of the window does
}

void FillButtons(KitPage& page)
{
    page.Section("Words", {200, 96});
    for (const char* const name : {"Blue", "White", "Green", "Red", "Night", "Minor", "Main", "Stitched", "Label"})
        InAllStates(page, name, [](Object& button) {
            // Lowers the minimum width to 160 where it is larger, so that wide buttons fit into
            // cells of 200. Smaller minimums stay: 120 remains 120.
            button.Get<UITextButton>()->minWidth = std::min(button.Get<UITextButton>()->minWidth, 160.0f);
            button.Get<UITextButton>()->SetText("Train");
        });
    InAllStates(page, "Icon", [](Object& button) { Write(button, "Label", "Settings"); });
    InAllStates(page, "Image");
    InAllStates(page, "Toggle");
    // The toggle comes twice, first with the value its template has and then switched off.
    InAllStates(page, "Toggle", [](Object& toggle) { toggle.Get<UIToggleButton>()->SetValue(false); });
    InAllStates(page, "Back");

    page.Section("Discs", {200, 150});
    // Shared by the discs in all their states and by the special ones below, which start from this
    // picture and text.
    const auto disc = [](Object& button) {
        button.Get<UIRoundButton>()->SetSprite(Named("UI/actionIcons_science"));
        button.Get<UIRoundButton>()->SetText("Knowledge");
    };
    for (const char* const name : {"Round44", "Night44", "Round56", "Night56", "Round64", "Night64"})
        InAllStates(page, name, disc);
    for (const char* const name : {"Round96", "Night96"})
        InAllStates(page, name, [](Object& button) { button.Get<UIRoundButton>()->SetSprite(Named("UI/rewards_workshop")); });
    // Each special look gets a cell of its own, so that they do not mix. The reference lets the
    // caller add the one thing that the caption names.
    const auto special = [&](const char* caption) -> UIRoundButton& {
        Object& button = page.Specimen("buttons/Round64", caption);
        disc(button);
        return *button.Get<UIRoundButton>();
    };
    special("with a price").SetCost(5);
    UIRoundButton& dear = special("too dear");
    dear.SetCost(12), dear.SetButtonActive(false), dear.SetButtonExpensive(true);
    special("bought").SetButtonBought(true);
    special("not active").SetButtonActive(false);
    special("blocked").SetBlockButton(true);
    special("with a reward").ShowStarsRewardBadge(true);
    special("on a slip").SetShowTextBackground(true);
    special("with a face").SetFaceIcon(Named("Heads/head_zumedi"));
    UIRoundButton& counted = special("with a count");
    // The picture that disc has set is removed first, as the star and the number take its place.
    counted.SetSprite(nullptr), counted.ShowIconAndTextContainer(Named("UI/StarIcon"), "12");

    page.Section("Players", {200, 136});
    InAllStates(page, "Player", [](Object& button) { button.Get<PlayerButton>()->SetBotData("Oarim"); });
    // Takes the tribe at index 7, so the rules need at least eight besides None and Nature.
    InAllStates(page, "Tribe", [](Object& button) { button.Get<PlayerButton>()->SetTribeData(*AllTribes()[7]); });
}

void AddFieldStates(KitPage& page)
{
    page.Section("Their states", {150, 92});
    for (const auto& [state, enter] : FIELD_STATES) {
        auto& slider = page.Specimen<Slider>("fields/Slider", std::string("Slider, ") + state);
        slider.object.Get<Box>()->SetLength(0, 130);
        slider.SetValue(0.6f);
        enter(slider.object);
    }
    // Returns the object instead of the field, because that is what the functions in FIELD_STATES
    // take.
    const auto text = [&](const std::string& state, const char* typed) -> Object& {
        auto& field = page.Specimen<TextField>("fields/Text", "Text, " + state);
        field.object.Get<Box>()->SetLength(0, 130);
        Write(field.object, "View/Hint", "Your name");
        field.SetText(typed);
        return field.object;
    };
    text("empty", "");
    text("overlong", LONG_NAME);
    // The last two are focused and disabled. The empty and the overlong field above stand in for
    // the plain one, and there is no hovered text field here.
    for (const auto& [state, enter] : std::span(FIELD_STATES).last(2)) enter(text(state, "Pezo"));

    const auto item = [&](const std::string& state) -> UIHorizontalListItem& {
        auto& word = page.Specimen<UIHorizontalListItem>("fields/ListItem", "ListItem, " + state);
        word.object.Add<OffFocusPath>(); // the focus is its strip's
        word.SetText("Easy");
        return word;
    };
    // A list item is not shown focused by itself, since its strip carries the focus. The strip
    // added next shows that state.
    for (const auto& [state, enter] : BUTTON_STATES)
        if (state != std::string("focused")) enter(item(state));
    auto& strip = page.Add<UIHorizontalList>("fields/HorizontalList");
    strip.SetData({"HorizontalList", "focused", "without a header"}, {}, 1, false);
    // The frame is taken from the strip inside the list, not from the list's own object.
    ShowFrame(strip.strip->object.Get<FocusFrame>()->selectionObject);
    auto& open = page.Add<UICollapsableContainer>("fields/Collapsible");
    Write(page.Add("rows/Text", &open.GetContentRectTransform().object), ".", "Collapsible, open");
    open.SetCollapsed(true);
}

void FillFields(KitPage& page)
{
    page.Section("Fields");
    auto& choice = page.Add<UIHorizontalList>("fields/HorizontalList", nullptr, "Choice");
    choice.SetHeaderKey("Difficulty");
    // Index 1 preselects Normal, and the next line disables index 2, Hard. The callback is set
    // only after this, so filling the list tells nothing. It tells the index and not the word:
    // choosing Crazy gives "3".
    choice.SetData({"Easy", "Normal", "Hard", "Crazy", "Hopeless"}, {}, 1, false);
    choice.SetItemEnabled(2, false);
    choice.IndexSelectedCallback = [](int index) { KitPage::told["Choice"] = std::to_string(index); };

    Object& volume = page.Add("rows/Slider", nullptr, "Volume");
    Write(volume, "Label", "Volume");
    Slider& slider = *volume.Find("Slider")->Get<Slider>();
    slider.whole = true;
    // The range comes before the value, so that 8 lies within it when it is set. OnChanged follows
    // last, so told stays without a Volume until somebody moves the slider.
    slider.SetRange(0, 10);
    slider.SetValue(8);
    slider.OnChanged.Add(page, [](float value) { KitPage::told["Volume"] = Format("{0}", value); }).Forget();

    Object& block = page.Add("rows/Block");
    // A std::string and not a char pointer, so that == compares text. The handler below captures
    // it by value, because it is called long after this loop has ended.
    for (const std::string name : {"Effects", "Music"}) {
        Object& row = page.Add("rows/Switch", &block, name);
        Write(row, "Texts/Label", name);
        Write(row, "Texts/Hint", name == "Music" ? "Every tribe plays its own tune." : "Steps, blows and coins.");
        UIToggleButton& toggle = *row.Find("Toggle")->Get<UIToggleButton>();
        // Effects starts on and Music off. This is done before the handler is added, so that only
        // later changes are told.
        toggle.SetValue(name == "Effects");
        toggle.OnValueChanged.Add(page, [name](bool value) { KitPage::told[name] = value ? "on" : "off"; });
    }

    auto& field = page.Add<TextField>("fields/Text", nullptr, "Name");
    Write(field.object, "View/Hint", "Your name");
    field.OnChanged.Add(page, [](const std::string& text) { KitPage::told["Name"] = text; }).Forget();

    auto& more = page.Add<UICollapsableContainer>("fields/Collapsible", nullptr, "More");
    // The text goes below the container's content and not below the container, so that it folds
    // away with it.
    Write(page.Add("rows/Text", &more.GetContentRectTransform().object), ".", "This was hidden.");
    AddFieldStates(page);
}

// One number serves three ends: it picks the tribe of the face, names the object and is told when
// the main button is clicked. Row 7 is called Row7 and tells "7". Numbers should therefore differ
// within a page.
FaceRow& AddFaceRow(KitPage& page, size_t number, std::string name, std::string line, std::string value)
{
    auto& row = page.Add<FaceRow>("rows/Face", nullptr, Format("Row{0}", number));
    row.face->SetData(FaceOfTribe(number));
    row.SetTexts(std::move(name), std::move(line), std::move(value));
    row.mainButton->OnClickedSignal.Add(page, [number] { KitPage::told["Row"] = std::to_string(number); });
    return row;
}

// The parent is chosen by the caller, as the same discs stand in a row of the page and in the
// trays of two screens.
void AddDiscs(KitPage& page, Object& parent)
{
    for (const auto& [name, sign] : {std::pair{"Settings", "Extras/icon_gear"}, {"Tournaments", "Extras/icon_pause"}}) {
        auto& button = page.Add<UIRoundButton>("buttons/Night64", &parent);
        button.SetText(name);
        button.SetSprite(Named(sign));
    }
}

void AddRowStates(KitPage& page)
{
    page.Section("Their states");
    // The five states take the numbers 10 to 14, which keeps Row10 to Row14 apart from the rows 2,
    // 7 and 8 that FillRows adds to the same page.
    for (size_t number = 10; const auto& [state, enter] : BUTTON_STATES)
        enter(*AddFaceRow(page, number++, std::string("Face, ") + state, "Ruled by Marit", "980").mainButton);
    Object& block = page.Add("rows/Block");
    for (const auto& [state, enter] : BUTTON_STATES) {
        Object& row = page.Add("rows/Switch", &block);
        Write(row, "Texts/Label", std::string("Switch, ") + state);
        Write(row, "Texts/Hint", "A line about it.");
        // Only the toggle enters the state, not the row around it.
        enter(*row.Find("Toggle")->Get<UIButtonBase>());
    }
    for (const auto& [state, enter] : FIELD_STATES) {
        Object& row = page.Add("rows/Slider");
        Write(row, "Label", state);
        row.Find("Slider")->Get<Slider>()->SetValue(0.6f);
        enter(*row.Find("Slider"));
    }
}

void FillRows(KitPage& page)
{
    page.Section("Faces");
    AddFaceRow(page, 2, "Rodevan", "Ruled by Oarim (bot), 3 cities", "4,720");
    UIBasicButton& own = *AddFaceRow(page, 7, "Zumedi", "Ruled by Pezo, 3 cities", "4,350").mainButton;
    own.SetBgColorStates({Color::Named("Dusk"), CLEAR, Color::Named("Dusk"), CLEAR, Color::Named("Row")});
    // Joins an overlong name with a second button and no value, so that the name has to share its
    // width with the button.
    FaceRow& overlong = AddFaceRow(page, 8, LONG_NAME, "Waiting for Marit", "");
    overlong.secondButton->SetActive(true);
    overlong.secondButton->SetSprite(Named("Extras/icon_play"));
    page.Add("rows/Spacer");
    Object& block = page.Add("rows/Block");
    for (const auto& [name, value] : {std::pair{"Health", "11/11"}, {"Attack", "2"}}) {
        Object& row = page.Add("rows/Value", &block);
        Write(row, "Label", name);
        Write(row, "Value", value);
    }
    Object& chips = page.Add("rows/Chips");
    for (const char* const name : {"Dash", "Escape", "Fortify", "Persist"})
        page.Add<UITextButton>("buttons/Minor", &chips).SetText(name);
    Write(page.Add("rows/Text"), ".",
          "A sentence that is too long for its row wraps, and the row grows with it, as all of them do.");
    page.Add<ButtonRow>("rows/Button").buttonComp->SetText("Surprise me");
    AddDiscs(page, page.Add("rows/Discs"));
    AddRowStates(page);

    // This tray is looked up from the page's object and not from its content, and has to be
    // switched on before it shows.
    Object& tray = *page.object.Find("Tray");
    tray.SetActive(true);
    AddDiscs(page, tray);
}

void FillWidgets(KitPage& page)
{
    page.Section("Tribes", {111, 148});
    for (int number = 0; const TribeData* const tribe : AllTribes()) {
        // Runs through -1, 0, 1, 2, 3 and starts again, where -1 stands for no record. The count
        // goes up in this line, so the checks below see 1 for the first tribe. The fifth has 4 % 5
        // - 1 = 3 stars and gets empesize, while the eleventh has 10 % 5 - 1 = -1 and is disabled.
        const int stars = number++ % 5 - 1;
        auto& button = page.Specimen<PlayerButton>("buttons/Tribe", stars < 0 ? "no record" : Format("stars: {0}", stars));
        button.SetTribeData(*tribe);
        button.starContainer->SetStars(stars);
        button.SetPlayerButtonEnable(number != 11);
        button.empesize->SetActive(number == 5); // as after a great record
    }
    const AvatarState avatar = AvatarExtensions::CreateRandomState(1, 7);
    auto& player = page.Specimen<PlayerButton>("buttons/Player", "a long name");
    player.SetPlayerData({}, LONG_NAME, &avatar);
    player.ShowLocalPlayerLabel(true);
    auto& invited = page.Specimen<PlayerButton>("buttons/Player", "with a badge");
    // No avatar is given here, in contrast to the player above.
    invited.SetPlayerData({}, "Pezo", nullptr);
    invited.SetBadge("verified", ColorConstants::green);
    invited.SetBadgeEnabled(true);

    page.Section("Widgets", {200, 116});
    page.Specimen<ResourceWidget>("widgets/Cost", "Cost").SetAmount(4);
    auto& dear = page.Specimen<ResourceWidget>("widgets/Cost", "Cost, too dear");
    dear.SetAmount(1250), dear.SetTooDear(true);
    // One digit and three, to show how the badge takes a wider number.
    for (const int count : {1, 128}) page.Specimen<NotificationBadge>("widgets/Badge", "Badge").SetValue(count);
    auto& box = page.Specimen<UIValueBoxWidget>("widgets/ValueBox", "ValueBox");
    box.SetValue("4,350"), box.SetLabel("Score");
    auto& record = page.Specimen<StarContainer>("widgets/Record", "Record");
    record.rectTransform().SetLength(0, 196);
    record.SetScore(12400);
    // One layout serves both icons. Each round sets relation and mood together, so nothing of the
    // friend is left over for the enemy.
    PlayerInfoIcon::LayoutInfo face = FaceOfTribe(2);
    for (const bool isFriend : {true, false}) {
        face.diplomacyState = isFriend ? DiplomacyRelationState::Peace : DiplomacyRelationState::War;
        face.mood = isFriend ? PlayerInfoIcon::Mood::Happy : PlayerInfoIcon::Mood::Angry;
        page.Specimen<PlayerInfoIcon>("widgets/PlayerIcon", isFriend ? "PlayerIcon, at peace" : "PlayerIcon, at war")
            .SetData(face);
    }
    // The icon sits deeper in the template, so it is found by its path instead of on the specimen
    // itself.
    page.Specimen("widgets/Relation", "Relation").Find("Disc/Icon")->Get<PlayerInfoIcon>()->SetData(FaceOfTribe(14));
    page.Specimen<AvatarView>("widgets/Avatar", "Avatar").SetState(&avatar);
    Object& glyph = page.Specimen("widgets/PadGlyph", "PadGlyph");
    glyph.Get<ButtonSprite>()->Destroy(); // it is to be seen without a pad
    // With ButtonSprite gone, the picture has to be chosen by hand, and the glyph switched on as
    // well.
    glyph.Get<Image>()->SetSprite(&ButtonSpriteHub::GetSprite(ButtonSpriteMode::Bordered, KorvuGamepad::GamepadType::Other,
                                                              KorvuGamepad::GamepadButton::RightClusterSouth));
    glyph.SetActive(true);
    page.Specimen("widgets/Spinner", "Spinner");

    GameState& match = *GameManager::GetGameState();
    page.Section("In a text", {200, 72});
    const auto named = [&](Object& button) {
        button.Get<TribeInfoButton>()->SetOwner(&match.GetPlayer(1));
        button.Get<TribeInfoButton>()->SetText(ClientPlayerExtensions::GetLocalizedTribeName(&match.GetPlayer(1), match));
    };
    // This template lies below widgets and not below buttons, hence the folder. The captured match
    // is needed only during this call.
    InAllStates(page, "TribeInText", named, "widgets/");

    page.Section("Diplomacy", {333, 148});
    // Captions and types advance together from 0, so this relies on the first four values of
    // DiplomacyGraphics::Type being in the order of these captions.
    for (int type = 0; const char* const what : {"peace", "no peace", "an embassy", "an embassy no more"})
        page.Specimen<DiplomacyGraphics>("widgets/Diplomacy", what)
            .SetData(match.GetPlayer(1), match.GetPlayer(2), DiplomacyGraphics::Type(type++));
}

void FillList(KitPage& page)
{
    // Enough rows to make the list scroll a long way. The values fall by 37 from 8963 in the first
    // row to 9000 - 7400 = 1600 in the last. The sum is unsigned, so above 243 rows it would wrap
    // around to a huge number.
    for (size_t number = 1; number <= 200; ++number)
        AddFaceRow(page, number, Format("Player {0}", number), "Ruled for 30 turns", std::to_string(9000 - 37 * number));
    // The button belongs to the page around the list and not to its content, so it does not scroll
    // with the rows.
    UITextButton& action = *page.object.Find("Action")->Get<UITextButton>();
    action.SetActive(true);
    action.SetText("Start game");
}

void FillScreen(KitPage& page)
{
    // Here the tray is part of the content, unlike the one in FillRows.
    AddDiscs(page, *page.content->Find("Tray"));
    page.content->Find("Busy")->Get<UISpinner>()->Init();
    // Nothing in this function lowers the count again, so the spinner is still wanted when the
    // page is done.
    UISpinner::IncreaseSpinnerCount();
}

} // namespace

// The order here is the order of the tabs, whose index leads back into this list. Each page
// borrows a screen type of the client, and it has to be its own, because a page finds its entry by
// the first match. The names are also what the script word "page" expects. The list is static, so
// iterators from separate calls belong to the same vector, as KitPage::Show needs when it
// subtracts them.
const std::vector<KitPage::Entry>& KitPage::All()
{
    static const std::vector<Entry> PAGES{
        {"text", Screens::StartScreen, &FillText},       {"buttons", Screens::Settings, &FillButtons},
        {"fields", Screens::Highscore, &FillFields},     {"rows", Screens::ThroneRoom, &FillRows},
        {"widgets", Screens::About, &FillWidgets},       {"list", Screens::News, &FillList},
        {"popups", Screens::GameMode, &FillPopupsPage},  {"screen", Screens::BetaInfo, &FillScreen},
        {"stats", Screens::StatsScreen, &FillStatsPage}, {"matches", Screens::MultiplayerScreen, &FillMatchesPage},
    };
    return PAGES;
}
