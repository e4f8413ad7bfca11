/*
 * Checks template files as text, without making an object: a Label may take its look from the kit
 * but not set one. StrayLabels returns the numbers of the lines that break this. One test tries it
 * on short templates with a known count, the other on the .stage files below the templates folder,
 * apart from those it passes over.
 */
#include "stage/core/Notation.h"
#include "stage/system/Files.h"

#include <set>

namespace labels_test {

/// The lines of a template whose Label goes round the kit.
std::vector<int> StrayLabels(std::string_view text)
{
    std::vector<int> strays;
    // They point into lines, which is const and so keeps its elements where they are.
    std::vector<const Notation::Line*> around; // the objects in which a line stands
    const std::vector<Notation::Line> lines = Notation::Read(text, "template");
    bool isLabel = false;
    for (const Notation::Line& line : lines) {
        while (!around.empty() && around.back()->indent >= line.indent) around.pop_back();
        if (line.isObject) around.push_back(&line);
        // A line without a head goes on with the component above it, so isLabel keeps its value:
        // where "text=" stands alone below "Label align=Left", that second line is the stray one.
        if (!line.head.empty()) isLabel = !line.isObject && line.head == "Label";
        if (!isLabel) continue;
        // Its object has it from a template: from its own base, or as an old child of something that has one.
        const auto origin =
            std::find_if(around.rbegin(), around.rend(), [](auto* at) { return !at->base.empty() || at->isAdded; });
        const bool setsLook = std::ranges::any_of(line.fields, [](const Notation::Assignment& field) {
            return field.name == "fontSize" || field.name == "maxFontSize" || field.name == "style" || field.name == "text";
        });
        // An added child without a base has no Label to inherit, whatever its parents are. An
        // object's own base in the kit counts just if it is a text; for an old child, as Label in
        // <kit/buttons/Blue>, the kit base above it is enough.
        const bool isInherited = origin != around.rend() && !(*origin)->base.empty() &&
                                 (origin != around.rbegin() || !(*origin)->base.starts_with("kit/") ||
                                  (*origin)->base.starts_with("kit/text/") || (*origin)->base == "kit/rows/Text");
        if (setsLook || !isInherited) strays.push_back(line.number);
    }
    return strays;
}

TEST(Labels, ThoseThatGoRoundTheKitAreFound)
{
    const std::pair<const char*, size_t> templates[] = {
        {"A:\n Box\n Label", 1},
        {"A: <kit/popups/Popup>\n +B:\n  Box\n  Label", 1},
        {"A: <kit/text/Body>\n Label fontSize=30", 1},
        {"A: <kit/text/Body>\n Label align=Left\n  text=\"Hello\"", 1},
        {"A: <kit/text/Body>\n Label align=Left tint=Hint", 0},
        {"A: <kit/buttons/Blue>\n Label:\n  Label tint=Ink", 0},
    };
    for (const auto& [text, count] : templates) EXPECT_EQ(StrayLabels(text).size(), count) << text;
}

/// What only developers see may look as it likes.
TEST(Labels, AllOfTheGameComeFromTheKit)
{
    const std::set<std::string> others{"kit", "map", "clips", "gallery", "tools"};
    const std::filesystem::path folder = AssetFolder() / "templates";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string room = *entry.path().lexically_relative(folder).begin();
        const bool isTest = entry.path().filename().string().starts_with("Test");
        if (entry.path().extension() != ".stage" || others.contains(room) || isTest) continue;
        EXPECT_THAT(StrayLabels(ReadFile(entry.path())), testing::IsEmpty()) << entry.path();
    }
}

} // namespace labels_test
