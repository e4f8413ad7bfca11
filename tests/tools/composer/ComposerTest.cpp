/*
 * Tests the composer's checks and its incremental build, without playing a note aloud. Most tests
 * begin with material that passes, spoil it in one way and expect a complaint containing certain
 * words, so a check that never complains fails as surely as one that always does. The fixture
 * turns short texts into scores, or into a repertoire that is composed to sound files. The tests
 * of building and of recordings read those files back, so they have to compose first.
 */
#include "stage/system/Files.h"
#include "tools/composer/critic/Heard.h"

#include <cmath>
#include <sstream>
#include <unistd.h>

// Nothing here plays a note, and so nothing waits for the sound font.
namespace Composer::composer_test {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

// The order matters: blows[0] is Knock and blows[1] is Rush. Since Rush comes last, indented lines
// appended to this text belong to it, and cutting the text at "Rush" leaves a valid family with
// Knock alone.
constexpr const char* BLOWS = R"(Family shortest=0.1 longest=0.8 loudness=-23 dull=yes
Knock:
  Glide from=520 to=440 length=0.16
Rush:
  Noise from=300 to=750 length=0.45 attack=0.04
)";

class ComposerTest : public testing::Test {
protected:
    ~ComposerTest() override { std::filesystem::remove_all(folder); }

    Score ScoreOf(const std::string& lead, const std::string& second = "z6 | z6")
    {
        ReplaceFile(folder / "Tune.abc",
                    "X:1\nT:Tune\nM:3/4\nL:1/8\nQ:1/4=90\nK:C\nV:1\n\"C\"" + lead + " |]\nV:2\n" + second + " |]\n");
        return Score::Read(folder / "Tune.abc");
    }
    // Returns how many pieces had to be played anew. Files from earlier calls stay in the folder,
    // so each count depends on the calls before it.
    int ComposeFrom(const std::string& effects, std::string_view hand = "first")
    {
        ReplaceFile(folder / "scores/effects/blows.stage", effects);
        return Compose(ReadRepertoire(folder / "scores"), sounds, hand);
    }

    // The process number keeps test processes that run side by side out of each other's files. The
    // folder is declared before the sounds because their path is built from it.
    const std::filesystem::path folder = testing::TempDir() + "composer-" + std::to_string(getpid()), sounds = folder / "sounds";
    const std::vector<Recipe> blows = Recipe::Read(BLOWS, "blows");
};

TEST_F(ComposerTest, FindsWhatIsWrongWithAScore)
{
    const Score sound = ScoreOf("C2 D2 E2 | G2 F2 E2");
    EXPECT_THAT(CheckScore(sound), IsEmpty());
    EXPECT_NEAR(sound.Length(), 4, 0.001);
    // Each row changes the sound score just enough for one fault. In the last, the second voice
    // holds E on the second beat of bar 2 while the lead has F, a semitone above.
    const struct {
        const char *lead, *second, *fault;
    } spoilt[]{
        {"C2 D2 E2 | G2 ^F2 E2", "z6 | z6", "a black key in bar 2"},
        {"z2 D2 E2 | G2 F2 E2", "z6 | z6", "first beat"},
        {"C2 B,2 C2 | E2 D2 C2", "z6 | z6", "range"},
        {"C2 D2 E2 | g2 f2 e2", "z6 | z6", "more than an octave"},
        {"C2 G2 C2 | G2 C2 G2", "z6 | z6", "leaps"},
        {"C2 D2 E2 | G2 F2 E2", "z6 | z2 E2 z2", "semitone is held for a beat in bar 2"},
    };
    for (const auto& [lead, second, fault] : spoilt) EXPECT_THAT(CheckScore(ScoreOf(lead, second)), Contains(HasSubstr(fault)));
    // The second bar has only four of its six eighths, so reading throws before there is a score
    // to check.
    EXPECT_THAT([&] { ScoreOf("C2 D2 E2 | G2 F2 | C6 | C6", "Z4"); },
                testing::ThrowsMessage<std::runtime_error>(HasSubstr("Tune.abc:8")));

    // Compares a lead with C D E | G F E in even quarters. Rhythm and intervals are judged apart:
    // the second lead below shares only the even quarters, the third only the steps +2 +2 +3 -2
    // -1, begun on G.
    const auto beside = [&](const char* lead) { return CheckMottos({{"One", sound}, {"Other", ScoreOf(lead)}}); };
    EXPECT_THAT(beside("E3 D C2 | G6"), IsEmpty());
    EXPECT_THAT(beside("G2 E2 C2 | D2 E2 C2"), testing::ElementsAre(HasSubstr("rhythm of One")));
    EXPECT_THAT(beside("G3 A B2 | d3 c B2"), testing::ElementsAre(HasSubstr("intervals of One")));
}

TEST_F(ComposerTest, FindsWhatIsWrongWithASound)
{
    const Recipe wind =
        Recipe::Read("Family shortest=4 longest=8 loudness=-24\nWind:\n  Noise from=110 to=160 swell=3\n", "lands")[0];
    const Piece effect{.recipe = blows[0]}, land{.kind = Piece::Kind::Land, .loops = true, .recipe = wind};
    const struct {
        const Piece& piece;
        void (*spoil)(Track&);
        const char* fault;
    } spoilt[]{
        {effect,
         [](Track& t) {
             // Nine times louder and then cut off at full scale, so the samples stay in range and
             // it is the peak that gives the fault away.
             for (float& s : t) s = std::clamp(s * 9, -1.0f, 1.0f);
         },
         "peak"},
        {effect,
         [](Track& t) {
             for (float& s : t) s /= 2;
         },
         "loudness"},
        {effect, [](Track& t) { t.insert(t.begin(), Frames(0.01), 0); }, "starts late"},
        {effect, [](Track& t) { t.resize(Frames(0.105)); }, "breaks off"},
        {effect, [](Track& t) { t.resize(Frames(1)); }, "lasts"},
        {effect,
         [](Track& t) {
             // Silencing every other sample mirrors low tones into the top of the spectrum, which
             // a family marked as dull must not have.
             for (size_t i = 0; i < t.size(); i += 2) t[i] = 0;
         },
         "4 kHz"},
        {land, [](Track& t) { t.resize(t.size() - Frames(0.3)); }, "clicks at the seam"},
        {land, [](Track& t) { FadeOut(t, Frames(1)); }, "level jumps"},
    };
    // The untouched sound has to pass first, or the complaint afterwards might not come from the
    // spoiling. Cutting to 0.105 seconds stays above the family's shortest 0.1, so that row is
    // about the abrupt end and not the length.
    for (const auto& [piece, spoil, fault] : spoilt) {
        std::string row;
        Samples samples = piece.loops ? piece.recipe.PlayLand() : piece.recipe.PlayEffect();
        EXPECT_THAT(CheckSound(piece, samples, row), IsEmpty());
        for (Track& track : samples) spoil(track);
        EXPECT_THAT(CheckSound(piece, samples, row), Contains(HasSubstr(fault)));
    }
}

TEST_F(ComposerTest, FindsACopy)
{
    const Samples knock = blows[0].PlayEffect();
    // Two percent off in speed and at another level, the copy must still be recognised. Only the
    // later of the two is blamed, and Rush stays out of it.
    Samples copy{Resampled(knock[0], 1.02)};
    Amplify(copy, -10);
    EXPECT_THAT(CheckLikeness({{"Knock", knock}, {"Rush", blows[1].PlayEffect()}, {"Tap", copy}}),
                testing::ElementsAre("Tap: it is too like Knock"));
}

TEST_F(ComposerTest, AllThatTheGameAsksForIsWrittenDown)
{
    std::vector<Piece> pieces = ReadRepertoire(AssetFolder() / "scores");
    EXPECT_THAT(CheckNames(pieces, AssetFolder() / "rules"), IsEmpty());
    // Both names must exist in the repertoire, as the result of the search is used unchecked. One
    // renaming costs two complaints: Sword is now missing, and nothing asks for Sabre.
    std::ranges::find(pieces, "effects/Sword", &Piece::name)->name = "effects/Sabre";
    std::ranges::find(pieces, "music/Ninja", &Piece::name)->score = "Ovaro.abc";
    EXPECT_THAT(CheckNames(pieces, AssetFolder() / "rules"),
                testing::UnorderedElementsAre(HasSubstr("Sword"), HasSubstr("Sabre"), HasSubstr("Khadav")));
}

TEST_F(ComposerTest, PlaysOnlyWhatHasChanged)
{
    const std::string text = BLOWS;
    EXPECT_EQ(ComposeFrom(text), 2);
    const Samples rush = ReadSound(sounds / "effects/Rush.ogg");
    EXPECT_EQ(ComposeFrom("# A remark.\n" + text), 0);
    EXPECT_EQ(ComposeFrom(text + "  Glide from=200 to=100\n"), 1);
    // Knock has the same text as before, and still both are played: another hand makes every
    // earlier sound out of date.
    EXPECT_EQ(ComposeFrom(text, "second"), 2);
    std::filesystem::remove(sounds / "effects/Rush.ogg");
    EXPECT_EQ(ComposeFrom(text, "second"), 1);
    // Played again by another hand, the sound equals the first one sample for sample, so a recipe
    // must not draw on chance that differs between runs.
    EXPECT_EQ(ReadSound(sounds / "effects/Rush.ogg"), rush);
    EXPECT_EQ(ComposeFrom(text.substr(0, text.find("Rush")), "second"), 0);
    EXPECT_FALSE(std::filesystem::exists(sounds / "effects/Rush.ogg"));
    for (const char* const wrong :
         {"  Nois\n", "  Glide lenght=1\n", "  Glide length=0\n", "  Notes keys=\"F5\"\n", "Knock:\n  Glide\n"})
        EXPECT_ANY_THROW(ComposeFrom(text + wrong)) << wrong;
}

TEST_F(ComposerTest, SeeksEffectsInARecording)
{
    ComposeFrom(BLOWS);
    // Lays a sound into two silent seconds and looks for a Knock expected at second 1, at speed
    // 1.03 and to the left. Being 0.02 seconds late is forgiven, 0.05 is not.
    const auto judge = [&](const std::string& played, double time, float pan, float gain) {
        Samples recording(2, Track(Frames(2)));
        Place(recording, Resampled(ReadSound(sounds / "effects" / (played + ".ogg"))[0], 1.03), Frames(time), gain, pan);
        std::ostringstream rows;
        return CheckRecording(recording, {{1, "effects/Knock", 1, 1.03, -0.5}}, sounds, rows);
    };
    EXPECT_THAT(judge("Knock", 1.02, -0.5, 1), IsEmpty());
    EXPECT_THAT(judge("Knock", 1.05, -0.5, 1), Contains(HasSubstr("not on time")));
    EXPECT_THAT(judge("Knock", 1, 0.5, 1), Contains(HasSubstr("wrong side")));
    EXPECT_THAT(judge("Knock", 1, -0.5, 9), Contains(HasSubstr("full scale")));
    EXPECT_THAT(judge("Rush", 1, -0.5, 1), Contains(HasSubstr("not heard")));
}

} // namespace Composer::composer_test
