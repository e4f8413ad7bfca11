#include "client/assets/SpriteData.h"
#include "client/core/app/GameManager.h"
#include "client/ui/buttons/ButtonSprite.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/buttons/UIToggleButton.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/UICollapsableContainer.h"
#include "client/ui/lists/UIHorizontalList.h"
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
#include "stage/canvas/controls/Slider.h"
#include "stage/canvas/controls/TextField.h"
#include "tools/gallery/kit/KitPage.h"

namespace {

constexpr const char* LONG_NAME = "Maximiliana of the Seven Salt Hills and the Long Ford beyond them, the Second";

const Sprite* Named(std::string_view name) { return SpriteRef::Parse(name).value(); }

std::vector<const TribeData*> AllTribes()
{
    std::vector<const TribeData*> tribes;
    for (const auto& [type, tribe] : QuennoriaDataManager::GetLatestGameLogicData()->AllTribeData())
        if (type != TribeData::Type::None && type != TribeData::Type::Nature) tribes.push_back(&tribe);
    return tribes;
}

PlayerInfoIcon::LayoutInfo FaceOfTribe(size_t number)
{
    const std::vector<const TribeData*> tribes = AllTribes();
    const TribeData& tribe = *tribes[number % tribes.size()];
    return {.tribe = tribe.type(), .face = SpriteData::SpecialFaceIcon::tribe, .color = ColorUtil::ColorFromInt(tribe.color)};
}

/// One of a template in each state, held there without any hand.
void InAllStates(KitPage& page, const std::string& name, const std::function<void(Object&)>& fill = {})
{
    static const std::pair<const char*, void (*)(UIButtonBase&)> STATES[] = {
        {"plain", [](UIButtonBase&) {}},
        {"hovered", [](UIButtonBase& button) { button.Entered({}); }},
        {"pressed", [](UIButtonBase& button) { button.Entered({}), button.OnPointerDownAnimation(); }},
        {"focused", [](UIButtonBase& button) { std::exchange(button.selectionObject, nullptr)->object.SetActive(true); }},
        {"disabled", [](UIButtonBase& button) { button.SetButtonEnabled(false); }},
    };
    for (const auto& [state, enter] : STATES) {
        Object& shown = page.Specimen("buttons/" + name, name + ", " + state);
        if (fill) fill(shown);
        shown.Get<UIButtonBase>()->SetCanRegisterHover(false);
        enter(*shown.Get<UIButtonBase>());
    }
}

void FillText(KitPage& page)
{
    page.Section("Texts", {200, 76});
    for (const char* const name :
         {"Title", "Heading", "Number", "Body", "Second", "TechName", "Small", "Hint", "Caption", "Name"}) {
        Object& text = page.Specimen(std::string("text/") + name, name);
        text.Get<Box>()->SetLength(0, 184);
        Write(text, ".", name == std::string("Name") ? LONG_NAME : "Zumedi");
    }
    page.Section("Surfaces", {200, 116});
    for (const char* const name : {"Sheet", "Panel", "Hole", "Outline", "Divider", "Leader"})
        page.Specimen(std::string("surfaces/") + name, name).Get<Box>()->SetSize({168, 64});
    page.Specimen("surfaces/Disc", "Disc");
    page.Specimen("surfaces/Rosette", "Rosette").Get<Box>()->SetSize({84, 84});
    for (const char* const name : {"Chip", "Slip", "Ribbon"}) {
        Object& surface = page.Specimen(std::string("surfaces/") + name, name);
        surface.Get<Box>()->SetLength(0, 150);
        Write(surface, "Label", "At peace");
    }
}

void FillButtons(KitPage& page)
{
    page.Section("Words", {200, 84});
    for (const char* const name : {"Blue", "White", "Green", "Red", "Night", "Minor", "Main", "Stitched", "Label"})
        InAllStates(page, name, [](Object& button) {
            button.Get<UITextButton>()->minWidth = std::min(button.Get<UITextButton>()->minWidth, 160.0f);
            button.Get<UITextButton>()->SetText("Train");
        });
    InAllStates(page, "Icon", [](Object& button) { Write(button, "Label", "Settings"); });
    InAllStates(page, "Image");
    InAllStates(page, "Toggle");
    InAllStates(page, "Toggle", [](Object& toggle) { toggle.Get<UIToggleButton>()->SetValue(false); });
    InAllStates(page, "Back");

    page.Section("Discs", {200, 150});
    const auto disc = [](Object& button) {
        button.Get<UIRoundButton>()->SetSprite(Named("UI/actionIcons_science"));
        button.Get<UIRoundButton>()->SetText("Knowledge");
    };
    InAllStates(page, "Round64", disc);
    InAllStates(page, "Night64", disc);
    for (const char* const name : {"Round44", "Round56", "Night44", "Night56"})
        disc(page.Specimen(std::string("buttons/") + name, name));
    for (const char* const name : {"Round96", "Night96"})
        page.Specimen<UIRoundButton>(std::string("buttons/") + name, name).SetSprite(Named("UI/rewards_workshop"));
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
    counted.SetSprite(nullptr), counted.ShowIconAndTextContainer(Named("UI/StarIcon"), "12");

    page.Section("Players", {200, 136});
    InAllStates(page, "Player", [](Object& button) { button.Get<PlayerButton>()->SetBotData("Oarim"); });
}

void FillFields(KitPage& page)
{
    page.Section("Fields");
    auto& choice = page.Add<UIHorizontalList>("fields/HorizontalList", nullptr, "Choice");
    choice.SetHeaderKey("Difficulty");
    choice.SetData({"Easy", "Normal", "Hard", "Crazy", "Hopeless"}, {}, 1, false);
    choice.SetItemEnabled(2, false);
    choice.IndexSelectedCallback = [](int index) { KitPage::told["Choice"] = std::to_string(index); };

    Object& volume = page.Add("rows/Slider", nullptr, "Volume");
    Write(volume, "Label", "Volume");
    Slider& slider = *volume.Find("Slider")->Get<Slider>();
    slider.whole = true;
    slider.SetRange(0, 10);
    slider.SetValue(8);
    slider.OnChanged.Add(page, [](float value) { KitPage::told["Volume"] = Format("{0}", value); }).Forget();

    Object& block = page.Add("rows/Block");
    for (const std::string name : {"Effects", "Music"}) {
        Object& row = page.Add("rows/Switch", &block, name);
        Write(row, "Texts/Label", name);
        Write(row, "Texts/Hint", name == "Music" ? "Every tribe plays its own tune." : "Steps, blows and coins.");
        UIToggleButton& toggle = *row.Find("Toggle")->Get<UIToggleButton>();
        toggle.SetValue(name == "Effects");
        toggle.OnValueChanged.Add(page, [name](bool value) { KitPage::told[name] = value ? "on" : "off"; });
    }

    auto& field = page.Add<TextField>("fields/Text", nullptr, "Name");
    Write(field.object, "View/Hint", "Your name");
    field.OnChanged.Add(page, [](const std::string& text) { KitPage::told["Name"] = text; }).Forget();

    auto& more = page.Add<UICollapsableContainer>("fields/Collapsible", nullptr, "More");
    Write(page.Add("rows/Text", &more.GetContentRectTransform().object), ".", "This was hidden.");
}

FaceRow& AddFaceRow(KitPage& page, size_t number, std::string name, std::string line, std::string value)
{
    auto& row = page.Add<FaceRow>("rows/Face", nullptr, Format("Row{0}", number));
    row.face->SetData(FaceOfTribe(number));
    row.SetTexts(std::move(name), std::move(line), std::move(value));
    row.mainButton->OnClickedSignal.Add(page, [number] { KitPage::told["Row"] = std::to_string(number); });
    return row;
}

void FillRows(KitPage& page)
{
    page.Section("Faces");
    AddFaceRow(page, 2, "Rodevan", "Ruled by Oarim (bot), 3 cities", "4,720");
    UIBasicButton& own = *AddFaceRow(page, 7, "Zumedi", "Ruled by Pezo, 3 cities", "4,350").mainButton;
    own.SetBgColorStates({Color::Named("Dusk"), CLEAR, Color::Named("Dusk"), CLEAR, Color::Named("Row")});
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

    Object& tray = *page.object.Find("Tray");
    tray.SetActive(true);
    for (const auto& [name, sign] : {std::pair{"Settings", "Extras/icon_gear"}, {"Tournaments", "Extras/icon_pause"}}) {
        auto& button = page.Add<UIRoundButton>("buttons/Night64", &tray);
        button.SetText(name);
        button.SetSprite(Named(sign));
    }
}

void FillWidgets(KitPage& page)
{
    page.Section("Tribes", {111, 132});
    for (int number = 0; const TribeData* const tribe : AllTribes()) {
        const int stars = number++ % 5 - 1;
        auto& button = page.Specimen<PlayerButton>("buttons/Tribe", stars < 0 ? "no record" : Format("{0} stars", stars));
        button.SetTribeData(*tribe);
        button.starContainer->SetStars(stars);
        button.SetPlayerButtonEnable(number != 11);
    }
    const AvatarState avatar = AvatarExtensions::CreateRandomState(1, 7);
    auto& player = page.Specimen<PlayerButton>("buttons/Player", "a long name");
    player.SetPlayerData({}, LONG_NAME, &avatar);
    player.ShowLocalPlayerLabel(true);
    auto& invited = page.Specimen<PlayerButton>("buttons/Player", "with a badge");
    invited.SetPlayerData({}, "Pezo", nullptr);
    invited.SetBadge("verified", ColorConstants::green);
    invited.SetBadgeEnabled(true);

    page.Section("Widgets", {200, 116});
    page.Specimen<ResourceWidget>("widgets/Cost", "Cost").SetAmount(4);
    auto& dear = page.Specimen<ResourceWidget>("widgets/Cost", "Cost, too dear");
    dear.SetAmount(1250), dear.SetTooDear(true);
    for (const int count : {1, 128}) page.Specimen<NotificationBadge>("widgets/Badge", "Badge").SetValue(count);
    auto& box = page.Specimen<UIValueBoxWidget>("widgets/ValueBox", "ValueBox");
    box.SetValue("4,350"), box.SetLabel("Score");
    auto& record = page.Specimen<StarContainer>("widgets/Record", "Record");
    record.rectTransform().SetLength(0, 196);
    record.SetScore(12400);
    PlayerInfoIcon::LayoutInfo face = FaceOfTribe(2);
    for (const bool isFriend : {true, false}) {
        face.diplomacyState = isFriend ? DiplomacyRelationState::Peace : DiplomacyRelationState::War;
        face.mood = isFriend ? PlayerInfoIcon::Mood::Happy : PlayerInfoIcon::Mood::Angry;
        page.Specimen<PlayerInfoIcon>("widgets/PlayerIcon", isFriend ? "PlayerIcon, at peace" : "PlayerIcon, at war")
            .SetData(face);
    }
    page.Specimen("widgets/Relation", "Relation").Find("Disc/Icon")->Get<PlayerInfoIcon>()->SetData(FaceOfTribe(14));
    auto& inText = page.Specimen<TribeInfoButton>("widgets/TribeInText", "TribeInText");
    inText.SetOwner(GameManager::GetGameState()->TryGetPlayer(1));
    inText.SetText("Zumedi");
    Object& glyph = page.Specimen("widgets/PadGlyph", "PadGlyph");
    glyph.Get<ButtonSprite>()->Destroy(); // it is to be seen without a pad
    glyph.Get<Image>()->SetSprite(&ButtonSpriteHub::GetSprite(ButtonSpriteMode::Bordered, KorvuGamepad::GamepadType::Other,
                                                              KorvuGamepad::GamepadButton::RightClusterSouth));
    glyph.SetActive(true);
    page.Specimen("widgets/Spinner", "Spinner");
}

void FillList(KitPage& page)
{
    for (size_t number = 1; number <= 200; ++number)
        AddFaceRow(page, number, Format("Player {0}", number), "Ruled for 30 turns", std::to_string(9000 - 37 * number));
    UITextButton& action = *page.object.Find("Action")->Get<UITextButton>();
    action.SetActive(true);
    action.SetText("Start game");
}

} // namespace

const std::vector<KitPage::Entry>& KitPage::All()
{
    static const std::vector<Entry> PAGES{
        {"text", Screens::StartScreen, &FillText},      {"buttons", Screens::Settings, &FillButtons},
        {"fields", Screens::Highscore, &FillFields},    {"rows", Screens::ThroneRoom, &FillRows},
        {"widgets", Screens::About, &FillWidgets},      {"list", Screens::News, &FillList},
        {"popups", Screens::GameMode, &FillPopupsPage}, {"stats", Screens::StatsScreen, &FillStatsPage},
    };
    return PAGES;
}
