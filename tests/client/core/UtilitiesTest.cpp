/*
 * Tests helpers that need no running client: a timer that makes even steps out of uneven frames, a
 * check for JSON, edits of JSON lists and two readers of comma-separated tables. The tests do not
 * build on one another. The one for the timer freezes the clock, so that time passes there only
 * through Advance().
 */
#include "client/core/utilities/CSVReader.h"
#include "client/core/utilities/DataUtils.h"
#include "client/core/utilities/JsonNodeUtils.h"
#include "client/core/utilities/LogicTimer.h"

#include <nlohmann/json.hpp>

namespace {

using testing::HasSubstr;
using Json = nlohmann::ordered_json;

TEST(LogicTimer, StepsEvenlyWhateverTheFramesDo)
{
    Clock::Freeze(DateTime({2026, 1, 1, 12, 0, 0}));
    int steps = 0;
    LogicTimer timer([&] { ++steps; });
    timer.Start();
    Clock::Advance(TimeSpan::FromSeconds(0.1));
    timer.Update();
    EXPECT_EQ(steps, 2) << "three steps take a trace more than that";
    EXPECT_FLOAT_EQ(timer.LerpAlpha(), 0.99999984f);
    Clock::Advance(TimeSpan::FromSeconds(0.001));
    // The millisecond before the stop still counts and makes the third step due. The ten seconds
    // after it do not.
    timer.Stop();
    Clock::Advance(TimeSpan::FromSeconds(10));
    timer.Update();
    EXPECT_EQ(steps, 3);
    timer.Start();
    timer.Update();
    EXPECT_EQ(steps, 3) << "nobody makes up for the pause";
}

TEST(DataUtils, TellsJsonFromOtherTexts)
{
    EXPECT_TRUE(DataUtils::IsValidJson<std::vector<int32_t>>(" [1,2]\n"));
    // The text has to fit the type asked for as well: "1" and the object are sound JSON, but no
    // lists.
    for (const char* const text : {"{", "1", "[1,", "[1,x]", "{\"a\": 1}", ""})
        EXPECT_FALSE(DataUtils::IsValidJson<std::vector<int32_t>>(text)) << text;
}

TEST(JsonNodeUtils, ChangesLists)
{
    Json list = Json::parse(R"([{"idx": 0, "name": "a"}, {"idx": 4, "name": "b"}, {"name": "b"}])");
    // The highest idx is 4, so the next is 5. The entry without an idx is passed over.
    EXPECT_EQ(JsonNodeUtils::GetNextIndex(list), 5);
    EXPECT_EQ(JsonNodeUtils::GetNextIndex(Json::array()), 0);
    // Two entries are named "b" and the first is found. The result points into the list itself, so
    // it holds only until the list is rebuilt.
    EXPECT_EQ(JsonNodeUtils::FindMatchingNode(list, "name", "b"), &list[1]);
    EXPECT_EQ(JsonNodeUtils::FindMatchingNode(list, "idx", "b"), nullptr);

    Json straight = Json::array();
    // The second "a" is not added, as the list has one already.
    for (const char* const text : {"a", "b", "a"}) JsonNodeUtils::AddToStraightList(straight, text);
    EXPECT_EQ(straight.dump(), R"([{"":"a"},{"":"b"}])");
    JsonNodeUtils::RemoveFromStraightList(straight, "a");
    JsonNodeUtils::RemoveFromStraightList(straight, "c");
    EXPECT_EQ(straight.dump(), R"([{"":"b"}])");
}

TEST(CSVReader, ReadsQuotedCells)
{
    using Row = CSVReader::Row;
    const struct {
        const char* text;
        std::vector<Row> rows;
    } cases[] = {
        {"a,b\n1,\"x,y\"", {Row{{"a", "1"}, {"b", "x,y"}}}},
        {"a, b\r\n \"say \"\"hi\"\"\" ,\r\n", {Row{{"a", "say \"hi\""}, {"b", ""}}}},
        {"a\n\"two\nlines\"\nz", {Row{{"a", "two\nlines"}}, Row{{"a", "z"}}}},
        {"a\nsay \"\"hi\"\" \"\"\"", {Row{{"a", "say \"hi\" \"\""}}}},
        {"a,b\n,", {Row{{"a", ""}, {"b", ""}}}},
        {"a,b", {}},
        {"", {}},
    };
    for (const auto& [text, rows] : cases) EXPECT_EQ(CSVReader::Read(text), rows) << text;

    // A row with fewer cells than the header is an error here, while ReadOriginal below accepts
    // it.
    EXPECT_THROW(CSVReader::Read("a,b\n1"), std::out_of_range);
    try {
        CSVReader::Read("a,b\n1,\"x,y\" z");
        ADD_FAILURE() << "there is something behind the quote";
    } catch (const std::runtime_error& error) {
        // Index 12 is the z, counted from 0 over the whole text. The header is row 0, and the
        // space at index 11 is allowed.
        EXPECT_STREQ(error.what(), "String continues after quotation end row 1 column 1 index 12");
    }
}

TEST(CSVReader, ReadsSimpleTablesOfAnyLength)
{
    // Three rows remain of four: ",4" begins with an empty cell and is dropped. "more" has no
    // column and is lost, and the last row has just its name.
    const auto rows = CSVReader::ReadOriginal("name,\"count\"\n\"Bob\",3\n,4\n\"A, B\",0.5,more\r\nshort");
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(std::get<std::string>(rows[0].At("name")), "Bob");
    EXPECT_EQ(std::get<int32_t>(rows[0].At("count")), 3);
    EXPECT_EQ(std::get<std::string>(rows[1].At("name")), "A, B");
    EXPECT_EQ(std::get<float>(rows[1].At("count")), 0.5f);
    EXPECT_EQ(rows[2].Size(), 1u);
    EXPECT_TRUE(CSVReader::ReadOriginal("").empty());
    // The line of commas also begins with an empty cell, so only the long row of x is left.
    EXPECT_EQ(CSVReader::ReadOriginal("a\n" + std::string(100'000, ',') + "\nx" + std::string(100'000, 'x')).size(), 1u);
}

} // namespace
