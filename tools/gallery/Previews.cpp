/*
 * ShowPreviews collects tribes, skins and a mix from the rules into one list, then makes a card
 * for each entry, places it on a sheet four to a row and gives it a preview and a caption. The
 * provider has to be set before the rules are read, and the screen opened before the sheet is
 * scaled to the window.
 */
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/preview/UIWorldPreview.h"
#include "client/core/app/Classes.h"
#include "logic/data/GameLogicData.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Stage.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "tools/gallery/Gallery.h"

/// The country of every tribe, then two skins and a mix. The last of each row is lower, and has its rows shifted the other way.
int ShowPreviews(const Arguments& arguments)
{
    struct Choice {
        const TribeData* tribe;
        SkinType skin = SkinType::Default;
        const TribeData* mix = nullptr;
    };
    using Type = TribeData::Type;
    const Options options = Options::Parse(arguments);
    QuennoriaDataHolder holder;
    QuennoriaDataManager::provider = &holder;
    KnowClient();
    Screen::Open(options, "Quennoria: previews");

    const GameLogicData& rules = *QuennoriaDataManager::GetLatestGameLogicData();
    std::vector<Choice> choices;
    for (const TribeData* const tribe : rules.GetAllTribes()) choices.push_back({tribe});
    choices.push_back({rules.TryGetData(Type::Khadav), SkinType::Ninja});
    choices.push_back({rules.TryGetData(Type::Zovodazu), SkinType::Swamp});
    choices.push_back({rules.TryGetData(Type::Vavezod), SkinType::Default, rules.TryGetData(Type::Dravik)});

    Object& sheet = *Template::Get("gallery/Previews").Make().Find("Sheet");
    // The cards below are placed as if the window were 1080 high; the scale fits that to its real
    // height.
    sheet.Get<Canvas>()->SetScale(Window::Size().y / 1080);
    for (size_t i = 0; i < choices.size(); ++i) {
        const Choice& choice = choices[i];
        Object& card = Template::Get("gallery/Preview").Make(sheet);
        Box& box = *card.Get<Box>();
        // Card 5 is in column 1 of row 1, at (-235, 214). The index is made a float before
        // subtracting, since it is unsigned and would wrap below zero.
        box.SetPosition({(float(i % 4) - 1.5f) * 470, (2 - float(i / 4)) * 214});
        if (i % 4 == 3) box.SetSize({460, 160});
        card.Get<UIWorldPreview>()->SetPreview(choice.tribe, choice.skin, choice.mix);
        // A mix gives the second word even if there is a skin, too; a plain tribe has none.
        const std::string look = choice.mix                         ? EnumText(choice.mix->type())
                                 : choice.skin == SkinType::Default ? ""
                                                                    : EnumText(choice.skin);
        card.Find("Slip/Name")->Get<Label>()->SetText(EnumText(choice.tribe->type()) + ' ' + look);
    }
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
