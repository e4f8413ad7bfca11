/*
 * Checks how a label breaks, measures, cuts and draws its text. Most tests set a text and read the
 * laid out Characters, whose byte offsets, lines and corners tell what was shown and where; others
 * compare pixels, count written vertices or take a snapshot through a camera. The language in
 * Fonts is shared by all labels, so tests that change it set it back to English at their end.
 * Expected sizes rest on a font size of 18 and the metrics of the bold style, which the labels
 * here have without being told.
 */
#include "stage/canvas/text/Label.h"
#include "stage/canvas/text/Fonts.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Shape.h"
#include "stage/draw/Texture.h"
#include "tests/stage/canvas/CanvasTest.h"

#include <pango/pangocairo.h>

#include <random>
#include <set>

class LabelTest : public CanvasTest {
protected:
    Label& AddLabel(const Rect& frame, std::string text)
    {
        Label& label = AddBox(frame, nullptr, "Label").Add<Label>();
        // With the upper left corner fixed, the expected places can be reckoned from the frame
        // alone.
        label.SetAlign(Align::UpperLeft);
        label.SetText(std::move(text));
        return label;
    }
};

// Latin, Cyrillic, Japanese and Korean in one text, so that letters of several scripts share
// lines.
static constexpr const char* MIXED =
    "The elders of Ostrevel sent twelve carts. Вожди послали двенадцать телег. 長老たちは荷車を送った。장로들은 수레를 보냈다.";

/// The letters of the canvas are copies from a page, at quarters of a pixel; Cairo draws the same text in one go.
TEST_F(LabelTest, ATextLooksAsCairoDrawsIt)
{
    for (const float scale : {1.0f, 1.5f}) {
        canvas->SetScale(scale);
        Label& label = AddLabel({10, 10, 250, 170}, MIXED);
        const Pixels seen = Look();

        PangoLayout* const layout = pango_layout_new(Fonts::Context());
        PangoFontDescription* const font = pango_font_description_copy(Fonts::Description(FontStyle::Bold));
        // Size and width are given unscaled, in Pango's own fractions of a unit. The scale comes
        // in later through Cairo, so the lines break at the same words at both scales.
        pango_font_description_set_absolute_size(font, 18 * PANGO_SCALE);
        pango_layout_set_font_description(layout, font);
        pango_layout_set_width(layout, 250 * PANGO_SCALE);
        pango_layout_set_text(layout, MIXED, -1);
        Pixels drawn(400, 300);
        // Cairo draws straight into the memory of drawn, which must outlive the surface. A row
        // takes 400 pixels of 4 bytes, which makes the stride of 1600. The size has to equal that
        // of the window, since both pictures are compared index by index below.
        cairo_surface_t* const surface = cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(drawn.colors.data()), CAIRO_FORMAT_ARGB32, 400, 300, 1600);
        cairo_t* const cairo = cairo_create(surface);
        cairo_set_source_rgb(cairo, 1, 1, 1);
        cairo_set_antialias(cairo, CAIRO_ANTIALIAS_BEST);
        const Fonts::Metrics& metrics = Fonts::MetricsOf(FontStyle::Bold);
        const int lines = pango_layout_get_line_count(layout);
        EXPECT_GE(lines, 5);
        for (int i = 0; i < lines; ++i) {
            // Cairo counts downwards from the top. The label's upper edge is at 10 + 170 = 180
            // units, so it lies 120 pixels below the top at scale 1 and 30 at scale 1.5. The lines
            // are placed one by one by the label's own line height, not by Pango's, and each base
            // line is rounded to a whole pixel.
            const float top = 300 - 180 * scale, base = top + scale * 18 * (metrics.Height() * i + metrics.ascent);
            cairo_save(cairo);
            cairo_translate(cairo, 10 * scale, std::round(base));
            cairo_scale(cairo, scale, scale);
            // The letters are added as outlines and filled after the restore; the path keeps the
            // scale it was made with.
            pango_cairo_layout_line_path(cairo, pango_layout_get_line_readonly(layout, i));
            cairo_restore(cairo);
            cairo_fill(cairo);
        }
        cairo_destroy(cairo);
        cairo_surface_destroy(surface);
        g_object_unref(layout);
        pango_font_description_free(font);

        // Only the coverage in the alpha byte is compared. The sum of differences is set against
        // the ink to catch a text that is shifted or too bold as a whole, while far counts single
        // pixels that are badly off.
        double ink = 0, difference = 0;
        int far = 0; // more than an eighth of a pixel makes, and a little hinting
        for (size_t i = 0; i < seen.colors.size(); ++i) {
            const int a = int(seen.colors[i] >> 24), b = int(drawn.colors[i] >> 24);
            ink += b;
            difference += std::abs(a - b);
            far += std::abs(a - b) > 50;
        }
        // Worth a thousand full pixels, so two empty pictures cannot pass and the division below
        // has something to divide by.
        EXPECT_GT(ink, 255 * 1000);
        EXPECT_LT(difference / ink, 0.06) << scale;
        EXPECT_LT(far, 20) << scale;
        // Otherwise this text would still be drawn in the round with the next scale.
        label.object.Destroy();
    }
}

TEST_F(LabelTest, LinesBreakWhereALanguageBreaksThem)
{
    struct Case {
        const char *language, *text, *before, *neverFirst; // what stands before each new line, and what never begins one
    };
    // Korean may break only after a space. For Japanese before is empty, which any text ends with,
    // so there just the marks and small letters that must not begin a line are checked.
    const Case cases[] = {{"ko-KR", "장로들은 오스트레벨에서 수레 열두 대를 보냈습니다.", " ", "."},
                          {"ja-JP", "長老たちはオストレヴェルから荷車を、十二台ずっと送っていった。", "", "、。っッー"}};
    for (const auto& [language, text, before, neverFirst] : cases) {
        Fonts::SetLanguage(language);
        for (const float width : {70.0f, 80.0f, 90.0f, 100.0f, 110.0f, 120.0f}) {
            const std::vector<Character> letters = AddLabel({0, 0, width, 300}, text).Characters();
            // At least three lines, so that there are breaks to look at.
            EXPECT_GT(letters.back().line, 1);
            for (size_t i = 1; i < letters.size(); ++i) {
                if (letters[i].line == letters[i - 1].line) continue;
                // Hangul, kana and full-width marks take three bytes in UTF-8, so first is one
                // whole letter. The Korean full stop has a single byte but is the last of the
                // text, where substr gives just what is left.
                const std::string_view whole = text, first = whole.substr(letters[i].byte, 3);
                EXPECT_TRUE(whole.substr(0, letters[i].byte).ends_with(before)) << width << ' ' << first;
                EXPECT_EQ(std::string_view(neverFirst).find(first), std::string_view::npos) << width << ' ' << first;
            }
        }
    }
    Fonts::SetLanguage("en");
}

TEST_F(LabelTest, NoWordIsLeftAloneBelowCentredLines)
{
    Label& label = AddLabel({0, 0, 440, 300}, "Press Find a friend, and search for somebody you know.");
    // Counts the characters of each line. The lines only go up, so resize adds a zero whenever a
    // new one begins, and the last entry is the one to count in.
    const auto lengths = [&](Align align) {
        label.SetAlign(align);
        std::vector<int> letters;
        for (const Character& letter : label.Characters()) {
            letters.resize(static_cast<size_t>(letter.line) + 1);
            ++letters.back();
        }
        return letters;
    };
    const std::vector<int> left = lengths(Align::UpperLeft), centred = lengths(Align::Upper);
    ASSERT_EQ(left.size(), 2u);
    // Aligned to the left, the first line takes what it can and leaves a short rest. Centred, the
    // break moves forward until the two are of similar length, without a third line.
    EXPECT_LT(left[1], left[0] / 2);
    ASSERT_EQ(centred.size(), 2u) << "it grows no line";
    EXPECT_GT(centred[1], centred[0] * 2 / 3);
    // The middle of a box 440 wide, so the even lines are also centred.
    EXPECT_NEAR(label.Bounds().Center().x, 220, 3);
}

TEST_F(LabelTest, JapaneseLinesEndWithAPhrase)
{
    Fonts::SetLanguage("ja-JP");
    const std::string text = "みんなが回り道する山を、ズメディは登って越えます。";
    // Counted in bytes, three for each letter: the first phrase has four letters and ends at 12,
    // the next has three and ends at 21.
    const std::set<size_t> phrases{12, 21, 27, 36, 51, 60}; // where they begin
    for (const Overflow overflow : {Overflow::Keep, Overflow::Break})
        for (float width = 110; width < 300; width += 10) {
            Label& label = AddLabel({0, 0, width, 300}, text);
            label.SetOverflow(overflow);
            int line = 0;
            // The exchange stores the line of this letter and gives that of the one before, so
            // just the first letter of each new line is looked up. The first line is 0 and is
            // never checked.
            for (const Character& letter : label.Characters())
                if (std::exchange(line, letter.line) != letter.line)
                    EXPECT_TRUE(phrases.contains(letter.byte)) << width << ' ' << text.substr(letter.byte);
        }
    Fonts::SetLanguage("en");
}

TEST_F(LabelTest, LinesOfAllLanguagesAreEquallyHigh)
{
    // The second text needs another script in each line. Its height must still come from the
    // label's own font, not from the fonts that lend the letters.
    const Label &latin = AddLabel({0, 0, 300, 300}, "One\ntwo\nthree"), &mixed = AddLabel({0, 0, 300, 300}, "Один\n二 two\n셋");
    EXPECT_EQ(latin.WantedSize().y, mixed.WantedSize().y);
    for (const Label* const label : {&latin, &mixed}) {
        const float height = 18 * Fonts::MetricsOf(FontStyle::Bold).Height();
        // The upper edge of the box is at 300, and each line stands one line height lower than the
        // one before.
        for (const Character& c : label->Characters()) EXPECT_NEAR(c.ascender, 300 - height * static_cast<float>(c.line), 0.01f);
    }
}

TEST_F(LabelTest, LinesMakeRoomForWhatIsLaidIntoTheirGaps)
{
    constexpr float CHIP = 60;
    // Tells how much taller the same label wants to be once a height for its gaps is set.
    const auto growthOf = [this](const char* text) {
        Label& label = AddLabel({0, 0, 300, 300}, text);
        const float before = label.WantedSize().y;
        label.SetGapHeight(CHIP);
        return label.WantedSize().y - before;
    };
    EXPECT_EQ(growthOf("One\ntwo"), 0) << "nothing can lie there";
    EXPECT_EQ(growthOf("<space=39>One"), 0) << "there is no other line";
    // Both lines grow from the usual line height to that of the chip, though only the first has a
    // gap. Without a gap, or with a single line, nothing grows.
    EXPECT_NEAR(growthOf("<space=39>One\ntwo"), 2 * (CHIP - 18 * Fonts::MetricsOf(FontStyle::Bold).Height()), 0.01f);
}

TEST_F(LabelTest, TagsAreTakenOutOrShownAsTheyAre)
{
    Label& label = AddLabel({0, 0, 400, 300}, "");
    // The number is how many characters are left to see. Known tags vanish, closed or not, while
    // an unknown or malformed one stays as text with each of its letters: <wrong>a</wrong> keeps 7
    // + 1 + 8 = 16. In <<b>> the inner tag goes and the two outer signs stay. The broken byte in
    // the last text counts as one character.
    for (const auto& [text, letters] : {std::pair{"<b>a</b><u>b</u><color=#FF0000>c", 3},
                                        {"<size=18>ab</size><size=80%>c<alpha=#00>d<alpha=#FF>", 4},
                                        {"<color=yellow>a</color><nobr>b c</nobr>", 4},
                                        {"<space=39>a<space=75m>b", 2},
                                        {"<wrong>a</wrong>", 16},
                                        {"<size=x>1 < 2 <b", 16},
                                        {"<color=#12>", 11},
                                        {"<sprite=\"none\">", 15},
                                        {"<<b>>", 2},
                                        {"a\xFFz", 3}}) {
        label.SetText(text);
        EXPECT_EQ(label.Characters().size(), static_cast<size_t>(letters)) << text;
    }
    label.SetText("<b>a</b>");
    label.SetTags(false);
    // With tags off, the letter and the seven signs around it are shown.
    EXPECT_EQ(label.Characters().size(), 8u);
    const float one = label.WantedSize().x;
    label.SetTags(true);
    // The text of the label still holds its tags, so they can be wrapped in further ones.
    label.SetText("<space=39>" + label.text + "<space=75m>");
    const float letter = label.Characters()[0].upperRight.x - label.Characters()[0].lowerLeft.x;
    EXPECT_NEAR(label.Characters()[0].lowerLeft.x, 39, 0.01f);
    // Spaces count towards the wanted width at both ends, and the m after 75 changes nothing: the
    // width is 39 + 75 and the letter.
    EXPECT_NEAR(label.WantedSize().x, 39 + 75 + letter, 0.02f);
    EXPECT_GT(one, letter);
}

TEST_F(LabelTest, LinksKnowTheirCharacters)
{
    // The offsets of links count shown characters, not bytes or tags: "War by " has 7, so the
    // first link begins at 7, and its space tag adds nothing to its length of 8.
    Label& label = AddLabel({0, 0, 110, 300}, "War by <link=\"Tribe_3\"><space=14>Old folk</link> and <link=7>b</link>.");
    const std::vector<TextLink>& links = label.Links();
    ASSERT_EQ(links.size(), 2u);
    EXPECT_EQ(links[0].id, "Tribe_3");
    EXPECT_EQ(links[0].text, "Old folk");
    EXPECT_EQ(links[0].first, 7u);
    EXPECT_EQ(links[0].length, 8u);
    EXPECT_EQ(links[1].id, "7");
    // The width of 110 breaks the first link between its two words, so the checks at 7 and 14
    // below find the same link in two lines.
    EXPECT_EQ(label.Characters()[7].line + 1, label.Characters()[14].line) << "it goes on in the next line";
    for (const auto& [character, link] : {std::pair{0, -1}, {7, 0}, {14, 0}, {16, -1}, {20, 1}}) {
        const Character& c = label.Characters()[static_cast<size_t>(character)];
        // Asks at the middle of a letter, turned into a place in the world. Beside the links the
        // answer is -1, as for 16, the first letter of "and".
        EXPECT_EQ(label.LinkAt(label.object.ToWorld((c.lowerLeft + c.upperRight) / 2)), link) << character;
    }
}

TEST_F(LabelTest, WhatDoesNotFitIsCutOrMadeSmaller)
{
    Label& label = AddLabel({100, 100, 100, 50}, std::string(100, 'm'));
    label.SetWrap(false);
    // Without wrapping the single line is cut near the edge of the box, while the wanted size
    // still measures the whole text.
    EXPECT_LE(label.Bounds().width, 100);
    EXPECT_GT(label.Bounds().width, 80);
    EXPECT_GT(label.WantedSize().x, 1000);
    label.SetText("many words in many lines, of which only the first ones find room in their box");
    label.SetWrap(true);
    EXPECT_EQ(label.Characters().back().line, 1);
    // Within a range the size gives way instead of the text: it falls below 18 until every
    // character is shown, and rises to the upper end for a single letter.
    label.SetFontSizeRange(5, 40);
    EXPECT_EQ(label.Characters().size(), label.text.size());
    EXPECT_LT(label.ShownFontSize(), 18);
    label.SetText("x");
    EXPECT_EQ(label.ShownFontSize(), 40);
    label.SetText("");
    EXPECT_TRUE(label.Characters().empty());
    EXPECT_EQ(label.WantedSize(), Vec2());
}

TEST_F(LabelTest, NoLineIsCutByAHair)
{
    // The width this text asks for when nothing holds it in. The boxes below are narrower by up to
    // a fiftieth of a unit, as rounding might make them, and must still take these words in one
    // line.
    const float line = AddLabel({}, "many words").WantedSize().x;
    for (float missing = 0; missing < 0.02f; missing += 0.0002f)
        EXPECT_FALSE(AddLabel({0, 0, line - missing, 100}, "many words in many lines").IsCut()) << missing;
}

/// People call themselves whatever they like, and translators make mistakes.
TEST_F(LabelTest, AnyTextCanBeShown)
{
    // The fixed seed gives the same texts in each run, so a failure can be repeated.
    std::mt19937 random(5);
    const char* const PIECES[] = {
        "<b>", "</b>",        "<size=",        "120%>",    "<link=\"a\">", "</link>",     "<space=5>",  "<color=red", ">",
        "<",   "\"",          "Tevika ",       "שלום ",    "مرحبا ",       "e\u0301",     "\U0001F600", "\u200B",     "\u202E",
        "\n",  "\t",          "\xFF\xC3",      "長老",     "\u2028",       "<nobr>",      "</size>",    "fi",         "\uFFFC",
        "<u>", "<alpha=#80>", "<sprite=\"x\"", "<size=0>", "<size=-3>",    "<space=1e9>", "한글"};
    Label& label = AddLabel({10, 10, 120, 60}, "");
    for (int i = 0; i < 3000; ++i) {
        std::string text;
        // Up to eleven pieces, or none, which tests the empty text too. Tags come out unclosed,
        // nested or cut off, next to right-to-left letters, combining marks and broken bytes.
        for (size_t k = random() % 12; k > 0; --k) text += PIECES[random() % std::size(PIECES)];
        label.SetText(text);
        label.SetWrap(random() % 2);
        const std::vector<Character>& characters = label.Characters();
        // Characters must stay in the order of the text and no two may begin at the same byte,
        // even where the script runs from right to left.
        for (size_t k = 1; k < characters.size(); ++k) ASSERT_LT(characters[k - 1].byte, characters[k].byte) << text;
        // A link may end with the text but never reach beyond it, or whoever walks its characters
        // would leave the vector.
        for (const TextLink& link : label.Links()) ASSERT_LE(link.first + link.length, characters.size()) << text;
        ASSERT_LE(label.Bounds().width, 120.1f) << text;
        // The answer does not matter here, only that asking works for whatever was laid out.
        label.LinkAt({60, 40});
        if (i % 20 == 0) Look();
    }
}

/// Where no line may break, Pango is easily led to end the program.
TEST_F(LabelTest, WordsThatStayTogetherAreShownAtEveryWidth)
{
    for (const char* const language : {"ko-KR", "ja-JP", "en"}) {
        Fonts::SetLanguage(language);
        for (const std::string text :
             {"⸻한\u00AD한日", "⸻한\v한\f日\u0085日", "⸻한\u200B한日", "日⸻3–5한", "日⸻3\u2027한|日", "a\U0001F3FB\u0301한"})
            for (const std::string& shown : {text, "<nobr>" + text + "</nobr>"}) {
                Label& label = AddLabel({0, 0, 300, 300}, shown);
                label.SetOverflow(Overflow::Break);
                // Each width has the text laid out again, down to boxes narrower than a letter.
                // The last round leaves the width at 300, where the check below expects letters to
                // be seen.
                for (float width = 4; width <= 300; width += 1) {
                    label.object.Get<Box>()->SetSize({width, 300});
                    (void)label.Characters();
                }
                EXPECT_GE(label.Characters().size(), 4u) << shown;
            }
    }
    Fonts::SetLanguage("en");
}

TEST_F(LabelTest, TheSameTextAgainChangesNothing)
{
    Label& label = AddLabel({0, 0, 200, 50}, "Moves left");
    Look();
    // Cleared after the first frame, so that writing the text for the first time does not count.
    Graphics::work = {};
    label.SetText("Moves left");
    Look();
    EXPECT_EQ(Graphics::work.vertices, 0u);
    label.SetText("Moves");
    Look();
    EXPECT_GT(Graphics::work.vertices, 0u);
}

TEST_F(LabelTest, WithoutABoxItStandsInTheWorld)
{
    Camera& camera = Object::Make("Camera").Add<Camera>();
    camera.background = CLEAR;
    camera.size = 1.5f; // a unit of the label is a pixel
    // The plate gets no Box and no canvas, so the label has to draw itself as part of the scene.
    Object& plate = Object::Make("Plate");
    plate.SetPosition({1, 0.5f});
    Label& label = plate.Add<Label>();
    label.SetText("Ostrevel");
    // Draws a part of the world at 100 pixels to the unit and counts the pixels that are more than
    // half covered. The frame run before lets the label take up the latest change, and the clear
    // background keeps anything but letters from being counted.
    const auto ink = [&](const Rect& world) {
        Run();
        const Pixels seen =
            camera.Snapshot(world, static_cast<int>(world.width * 100), static_cast<int>(world.height * 100))->Read();
        int sum = 0;
        for (const uint32_t color : seen.colors) sum += color >> 24 > 128;
        return sum;
    };
    const Rect around{0.5f, 0.3f, 1, 0.4f};
    const int all = ink(around);
    EXPECT_GT(all, 100);
    // A larger piece of the world around the same place shows exactly as much, so no stray copy is
    // drawn beside the label.
    EXPECT_EQ(ink({-1, -0.5f, 4, 2}), all) << "nothing lies elsewhere";
    plate.SetPosition({1, 2});
    EXPECT_EQ(ink(around), 0);
    plate.SetPosition({1, 0.5f});
    // A fifth of 255 is 51, below the 128 that ink asks for.
    label.SetAlpha(0.2f);
    EXPECT_EQ(ink(around), 0);
    label.SetAlpha(1);
    Object& copy = plate.Copy();
    copy.SetPosition({1, 3});
    // The label brings its own Shape to the plate. The copy must have one as well, but not the
    // copied one and a new one together.
    EXPECT_EQ(copy.GetAll<Shape>().size(), 1u);
    // The copy may fall a little differently on the pixels, hence the tenth of tolerance.
    EXPECT_NEAR(ink({0, 2.8f, 2, 0.4f}), all, all / 10);
    label.SetText("");
    EXPECT_EQ(ink(around), 0);
}
