/*
 * Reads objects, components and data from indented text and checks what comes out, which errors
 * are told and how scenes are swapped. The fixture makes Scroll and Seal known; a test then
 * defines templates by name, makes objects from them and compares their fields. A template can
 * start from another through <Name>, so the tests define the base first. Scenes and data go
 * through files in a temporary folder that is set as the asset folder.
 */
#include "stage/core/Template.h"

#include "stage/core/Color.h"
#include "stage/system/Files.h"
#include "tests/support/StageTest.h"

#include <random>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

ENUMERATION(Mood, uint8_t, Calm, Wild);

// A Ref<Glyph> can lead to either component below, since both derive from this; an object with
// neither is refused.
struct Glyph {
    virtual ~Glyph() = default;
};
struct Verse {
    std::string text;
    Ref<Object> mark;
    FIELDS_OF(Verse, text, mark | Optional())
};
class Scroll : public Kind<Scroll>, public Glyph {
public:
    std::string title;
    std::vector<Verse> verses;
    Ref<Glyph> seal;
    Ref<Object> ribbon;
    Color ink;
    Mood mood = Mood::Calm;
    SmallMap<std::string, int> prices;
    std::optional<float> age;
    const Template* copies = nullptr;
    // A reference has to be given unless it is Optional: without seal a Scroll is refused, without
    // ribbon it is made.
    FIELDS_OF(Scroll, title, verses, seal, ribbon | Optional(), ink, mood, prices, age, copies)
};
class Seal : public Kind<Seal>, public Glyph {
public:
    float radius = 1;
    Rect box;
    FIELDS_OF(Seal, radius, box)
};

struct Mark {
    float radius;
    Rect box;
    FIELDS_OF(Mark, radius, box)
};

class TemplateTest : public StageTest {
protected:
    TemplateTest() { Know<Scroll, Seal>(); }
};

TEST_F(TemplateTest, BuildsWhatItsTextSays)
{
    Template::Define("Stamp", "Stamp:\n  Seal radius=2\n  Inner:\n    Seal\n  Inner:\n");
    // The inherited Stamp is changed in place: Seal radius=3 sets the Seal it already has, the
    // next Seal is a second one, Inner finds the first Inner, and +New appends a child.
    Object& made = Template::Define("Edict", R"(# a law
Edict:
  Object position=(1 2.5) scale={x=-1} tag=3 active=no  # its own fields
  Scroll title="Of \"two\" tribes" seal="Red wax" ink=#FF0000 mood=Wild age=0.5
    prices={Low=1 High=-3} copies=<Stamp>   # goes on
    verses=[{text=one}
            {text="two" mark="Red wax"}]
  "Red wax": <Stamp>
    Seal radius=3
    Seal
    Inner:
      Object angle=90
    +New:
)")
                       .Make();
    EXPECT_EQ(made.position, Vec2(1, 2.5f));
    EXPECT_EQ(made.scale, Vec2(-1, 1));
    EXPECT_EQ(made.tag, 3);
    EXPECT_FALSE(made.IsActive());
    const auto* const scroll = made.Get<Scroll>();
    Object* const wax = made.Find("Red wax");
    EXPECT_EQ(scroll->title, "Of \"two\" tribes");
    EXPECT_EQ(scroll->seal.Get(), wax->Get<Seal>());
    EXPECT_EQ(scroll->ink, Color(1, 0, 0, 1));
    EXPECT_EQ(scroll->mood, Mood::Wild);
    EXPECT_EQ(scroll->age, 0.5f);
    EXPECT_EQ(scroll->prices.At("High"), -3);
    EXPECT_EQ(scroll->copies, &Template::Get("Stamp"));
    EXPECT_EQ(scroll->verses.at(1).text, "two");
    EXPECT_EQ(scroll->verses.at(1).mark.Get(), wax);
    ASSERT_EQ(wax->GetAll<Seal>().size(), 2u);
    EXPECT_EQ(wax->GetAll<Seal>()[0]->radius, 3);
    std::string names;
    for (const Object* const child : wax->Children()) names += child->name + std::to_string(static_cast<int>(child->angle)) + ' ';
    EXPECT_EQ(names, "Inner90 Inner0 New0 ");
}

TEST_F(TemplateTest, KnowsWhatTheRulesHaveAdded)
{
    // The enum lists no 7, but its fixed underlying type allows the value; after this the text may
    // name it.
    EnumCache<Mood>::AddMapping("merry", Mood{7});
    Object& song = Template::Define("Song", "Song:\n  Scroll seal=. mood=merry\n  Seal").Make();
    EXPECT_EQ(song.Get<Scroll>()->mood, Mood{7});
}

TEST_F(TemplateTest, SaysWhatIsWrongAndWhatWasMeant)
{
    // This has to be the original of t still, after all the failed definitions below.
    const Object& before = Template::Define("t", "Whole:").Original();
    // Each message begins with the template and the line of its text, blank lines counted: Scrol
    // after an empty line is reported at 3.
    const std::pair<const char*, const char*> faults[] = {
        {"A:\n  Seal radios=2", "t:2: Seal has no field 'radios'; did you mean 'radius'?"},
        {"A:\n\n  Scrol title=a", "t:3: there is no component 'Scrol'; did you mean 'Scroll'?"},
        {"A:\n  Scroll seal=Waxx\n  Wax:\n    Seal", "t:2: there is no 'Waxx' from 'A'; did you mean 'Wax'?"},
        {"A:\n  Scroll seal=..", "t:2: there is no '..' from 'A'"},
        {"A:\n  Scroll seal=Wax\n  Wax:", "t:2: 'Wax' is no Glyph"},
        {"A:\n  Scroll seal=. mood=wild", "t:2: there is no 'wild' here; did you mean 'Wild'?"},
        {"A:\n  Scroll title=a", "t:2: Scroll needs its 'seal'"},
        {"A:\n  Seal radius=wide", "t:2: expected a number, not wide"},
        {"A:\n  Seal box=(1 2)", "t:2: Rect has 4 fields, not 2"},
        {"A:\n  Scroll verses=[{text=a}\n  Seal", "t:2: ']' is missing"},
        {"A:\n    Seal\n  Seal", "t:3: this line stands neither under the last nor beside it"},
        {"A:\n  B: <t>", "t:2: <t> would start from itself"},
        {"Seal", "t:1: a template begins with Name:"},
        {"A:\nB:", "t:2: a template is one object; this belongs to none"},
    };
    for (const auto& [text, message] : faults) try {
            Template::Define("t", text);
            ADD_FAILURE() << "accepted: " << text;
        } catch (const NotationError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    EXPECT_EQ(&Template::Get("t").Original(), &before);
}

TEST_F(TemplateTest, SurvivesEveryMisprint)
{
    const std::string text =
        "A:\n  Object position=(1 2)\n  Scroll seal=B mood=Wild prices={x=1} verses=[{text=\"a\"} {mark=B}]\n"
        "    ink=#00FF00 age=1.5 copies=<t>\n  B: <Base>\n    Seal radius=1 box={x=1 width=2}\n";
    const std::string letters = " \n\t:=#\"\\(){}[]<>-.0aB";
    Template::Define("Base", "Base:\n  Seal\n");
    // A fixed seed gives the same misprints in each run, so a failure can be repeated.
    std::mt19937 random(3);
    int whole = 0;
    for (int i = 0; i < 3000; ++i) {
        std::string misprint = text;
        // Strikes one to three times; a letter may replace its equal or a place be hit twice, so
        // fewer may differ in the end.
        for (int k = 0; k < 1 + i % 3; ++k) misprint[random() % text.size()] = letters[random() % letters.size()];
        // Being refused with a runtime_error is fine; another exception would leave the loop and
        // fail the test.
        try {
            Template::Define("t", misprint).Make();
            ++whole;
        } catch (const std::runtime_error&) { // says what is wrong
        }
        // Keeps the made objects from piling up over 3000 rounds.
        if (i % 100 == 0) Stage::Clear();
    }
    EXPECT_GT(whole, 10);
}

TEST_F(TemplateTest, MakesScenesOfWhichSomeThingsSurvive)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "quennoria-scenes";
    ReplaceFile(folder / "templates/scenes/Menu.stage", "Menu:\n  Manager:\n    Object survives=yes position=(1 0)\n  Title:\n");
    ReplaceFile(folder / "templates/scenes/Level.stage", "Level:\n");
    ReplaceFile(folder / "data/Seal.stage", "radius=5\nbox=(1 2\n  3 4)\n");
    SetAssetFolder(folder);
    std::vector<std::string> said;
    // Declared after said, like the next one, so both subscriptions end before the list that their
    // lambdas write to.
    Subscription unloaded =
        Stage::OnSceneUnloaded.Add(Stage::Root(), [&](const std::string& name) { said.push_back("-" + name); });
    Subscription loaded = Stage::OnSceneLoaded.Add(Stage::Root(), [&](const std::string& name) { said.push_back("+" + name); });
    Stage::Open("Menu");
    Run();
    const Ref<Object> manager = Stage::Root().Find("Menu/Manager"), title = Stage::Root().Find("Menu/Title");
    EXPECT_TRUE(manager && title);
    Stage::Open("Level");
    // Open takes effect with the next frame; until then the old scene is still there.
    EXPECT_TRUE(title);
    Run();
    EXPECT_TRUE(manager && !title);
    EXPECT_EQ(manager->WorldPosition(), Vec2(1, 0));
    // A scene without a file changes nothing: neither callback is heard, and the journal has the
    // reason.
    Stage::Open("Lewel");
    Run();
    EXPECT_THAT(said, ElementsAre("+Menu", "-Menu", "+Level"));
    EXPECT_THAT(journal.entries, ElementsAre(HasSubstr("Lewel.stage: No such file")));

    // Mark is no component, yet it is read by its listed fields; the indented line in the data
    // goes on with the box.
    EXPECT_EQ(ReadData<Mark>("Seal").box, Rect(1, 2, 3, 4));
    std::filesystem::remove_all(folder);
}

} // namespace
