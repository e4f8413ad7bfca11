/*
 * Checks that a log line reaches the loggers whose level admits it and costs nothing otherwise,
 * and that enumeration values and names are bound one to one. LogRecorder listens for as long as
 * it lives, so the first test depends on none being alive when it starts. Names added to an
 * EnumCache stay in it, which is why the test that adds some has an enumeration to itself.
 */
#include "base/EnumCache.h"
#include "base/Exceptions.h"
#include "tests/support/LogRecorder.h"

#include <thread>

namespace {

ENUMERATION(Craft, uint16_t, None = 0, Cloak_Boat = 1, Warrior = 2);
// Takes the added names, so that Craft keeps just its declared ones for the other tests.
ENUMERATION(OtherCraft, uint16_t, None = 0, Warrior = 2);

TEST(Log, ReachesEveryLoggerThatWantsIt)
{
    EXPECT_FALSE(Log::HasLogger());
    EXPECT_FALSE(Log::IsWritten(Logger::LoggingLevel::Exception));
    Log::Error("Nobody listens to {0}");
    LogRecorder few(Logger::LoggingLevel::Warning);
    EXPECT_TRUE(Log::IsWritten(Logger::LoggingLevel::Warning));
    EXPECT_FALSE(Log::IsWritten(Logger::LoggingLevel::Spam));
    LogRecorder all;
    EXPECT_TRUE(Log::IsWritten(Logger::LoggingLevel::Spam));
    // Counts how often the argument is really worked out: once for Spam, which one of the two
    // loggers wants, and not at all for Learn, which leaves no line here.
    int asked = 0;
    const auto costly = [&] { return ++asked; };
    Log::Spam("{0} steps", costly);
    Log::Info("ready");
    // There is no argument for {1}. A faulty pattern must not throw out of a log call, so it is
    // written as it stands.
    Log::Warning("{0} and {1}", 1);
    Log::Exception(DerevuvoWTFException("lost"));
    Log::Learn("{0}", costly);
    EXPECT_EQ(all.lines, (std::vector<std::string>{"Spam: 1 steps", "Info: ready", "Warning: {0} and {1}", "Exception: lost"}));
    EXPECT_EQ(few.lines, (std::vector<std::string>{"Warning: {0} and {1}", "Exception: lost"}));
    EXPECT_EQ(asked, 1);
}

TEST(Exceptions, ThrowOnlyForWhatIsMissing)
{
    const int something = 1;
    EXPECT_NO_THROW(DerevuvoNullNotAllowedException::ThrowIfNullAndDebug(&something, "there"));
    EXPECT_THROW(DerevuvoNullNotAllowedException::ThrowIfNullAndDebug(static_cast<int*>(nullptr), "gone"), DerevuvoException);
}

TEST(EnumCache, KnowsDeclaredNamesInLowerCase)
{
    LogRecorder log;
    EXPECT_EQ(EnumCache<Craft>::GetType("cloak_boat"), Craft::Cloak_Boat);
    EXPECT_EQ(EnumExtensions::GetName(Craft::Warrior), "warrior");
    // Names are kept in lower case and looked up exactly, so even the declared spelling is not
    // found. GetType throws where TryGetType returns nothing.
    EXPECT_THROW(EnumCache<Craft>::GetType("Warrior"), std::runtime_error);
    EXPECT_FALSE(EnumCache<Craft>::TryGetType("Warrior"));
    // An undeclared value gives the text None and a warning. Its capital letter sets it apart from
    // the names of values, which are in lower case.
    EXPECT_EQ(EnumCache<Craft>::GetName(Craft(200)), "None");
    EXPECT_EQ(log.lines, std::vector<std::string>{"Warning: Missing name for value 200"});
}

TEST(EnumCache, BindsANameAndAValueOnce)
{
    using Cache = EnumCache<OtherCraft>;
    // Gives the text of the refusal, or an empty one if the mapping was accepted.
    const auto messageOf = [](std::string_view name, int value) -> std::string {
        try {
            Cache::AddMapping(name, OtherCraft(value));
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    };
    EXPECT_EQ(messageOf("Glider", 56), "");
    EXPECT_EQ(Cache::GetType("glider"), OtherCraft(56));
    EXPECT_EQ(Cache::GetName(OtherCraft(56)), "glider");
    // Format uses the added names too, and writes the number where there is none.
    EXPECT_EQ(Format("{0} {1}", OtherCraft(56), OtherCraft(57)), "glider 57");
    EXPECT_EQ(messageOf("warrior", 2), "");
    // Repeating a known pair is accepted in lower case, as above, but refused in this spelling,
    // although the message shows both names lowered.
    EXPECT_EQ(messageOf("Warrior", 2), "Mismatching names warrior and warrior for value Warrior");
    EXPECT_EQ(messageOf("balloon", 2), "Mismatching names balloon and warrior for value Warrior");
    EXPECT_EQ(messageOf("warrior", 57), "Mismatching values 57 and Warrior for name warrior");
    // The refused mapping of 57 has left nothing behind.
    EXPECT_FALSE(Cache::TryGetName(OtherCraft(57)));
}

TEST(EnumCache, AnswersWhileRulesAreReadElsewhere)
{
    constexpr int64_t KINDS = 20000;
    NameRegistry registry(NamesOf<Craft>());
    // Declared after the registry, so the thread is joined before the registry is destroyed, also
    // when the ASSERT below leaves the test early.
    const std::jthread reader([&] {
        for (int64_t kind = 3; kind < KINDS; ++kind) registry.AddMapping("kind" + std::to_string(kind), kind);
    });
    while (!registry.TryGetName(KINDS - 1)) ASSERT_EQ(registry.TryGetType("warrior"), 2);
}

} // namespace
