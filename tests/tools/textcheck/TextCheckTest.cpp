/*
 * Checks that the game's own texts are complete, and then that the checker finds each kind of
 * fault. The second test builds a small world without faults, adds one piece of content to it and
 * compares the whole list of complaints, so an extra complaint fails as a missing one does.
 */
#include "tools/textcheck/check/TextCheck.h"

TEST(TextCheck, TheGameHasAllItsTexts) { EXPECT_THAT(TextCheck::OfTheGame().Complaints(), testing::IsEmpty()); }

TEST(TextCheck, NamesEachFaultAndNothingElse)
{
    // The file name decides which part of the small world the content joins. A null complaint
    // means that the content must pass.
    struct Case {
        const char *file, *content, *complaint;
    };
    const Case cases[] = {
        {"more.cpp", "// \"menu.old\"\nOpen(\"menu.json\");", nullptr},
        {"more.cpp", "\nGet(\"menu.quit\");", "more.cpp:2: menu.quit has no English text"},
        {"More.stage", "A:\n  TextLocalizer localizationKey=menu.quit", "More.stage:2: menu.quit has no English text"},
        {"more.cpp", "Get(\"menu.page.\" + name);", "more.cpp:1: menu.page. belongs to no family"},
        {"en/b.json", "{\n\"menu.spare\": \"Spare\"}", "en/b.json:2: nobody uses menu.spare"},
        {"en/b.json", R"({"menu.play": "Play {0}"})", "en/b.json:1: menu.play stands in en/a.json:1 already"},
        {"de/a.json", R"({"menu.play": "Spiel {0"})", "de/a.json:1: menu.play has a broken place"},
        {"de/a.json", R"({"menu.play": "<b>Spiel {0}"})", "de/a.json:1: menu.play has a broken tag"},
        {"de/a.json", R"({"menu.play": "<fett>Spiel {0}"})", "de/a.json:1: menu.play has a broken tag"},
        {"de/a.json", R"({"menu.play": "Spiel {1}"})", "de/a.json:1: menu.play has other places than in English"},
        {"de/a.json", R"({"menu.play": "<b>{0}</b> < 3"})", nullptr},
        {"de/a.json", R"({"menu.play": "Play {0}"})", "de/a.json:1: menu.play is still English"},
        {"de/a.json", R"({"menu.size.small": "Small"})", nullptr},
        {"de/a.json", R"({"language": "Deutsch", "menu.play": "{0}", "menu.no.late": "Zu."})",
         "de/a.json: menu.size.small is missing"},
        {"families", "menu.size.* each names Size", "families:3: menu.size.huge has no English text"},
        {"families", "* some list a", "families:3: no family is a bare *"},
        {"server.cpp", "Refuse(ErrorCode::Late, \"Too late.\");\nRefuse(ErrorCode::Early, \"Early.\");", nullptr},
        {"server.cpp", "\nRefuse(ErrorCode::Late, given.value_or(\"So \"\n  \"late.\"));",
         "server.cpp:2: no menu.no.* reads \"So late.\""},
        {"server.cpp",
         "void Ask(bool is, Text why)\n{\n  if (!is) Refuse(ErrorCode::Late, why);\n}\nvoid Go()\n{\n  Ask(1, \"No.\");\n}",
         "server.cpp:7: no menu.no.* reads \"No.\""},
        {"server.cpp", "Refuse(ErrorCode::Late, why);", "server.cpp:1: no menu.no.* reads \"\""},
    };
    for (const auto& [file, content, complaint] : cases) {
        // Made afresh for each case, so that no fault carries over. Size has no text for Huge,
        // which "some" permits and "each" does not. The names excuse equal words by language:
        // "Small" may stay in German, while "Play" is listed for French only and is still reported
        // there. Other translations here lack texts too, but only the one that has a "language" is
        // told what is missing.
        TextCheck check{
            .sources = {{"a.cpp",
                         "ENUMERATION(Size, int, Small, Huge);\nGet(\"menu.play\", Get(\"menu.size.{0}\"), \"language\");"}},
            .server = {{"late.cpp", "Refuse(ErrorCode::Late, \"Too late.\");"}},
            .english = {{"en/a.json", R"({"language": "English", "menu.play": "Play {0}", "menu.size.small": "Small",
                                          "menu.no.late": "Too late."})"}},
            .names = {{"names.txt", "Quennoria\n"}, {"de/names.txt", "Small\n"}, {"fr/names.txt", "Play\n"}},
            .familiesFile = "families",
            .families = "menu.size.* some names Size\nmenu.no.* each refusals Late\n"};
        const std::string name = file;
        // Families are one text and grow at the end. The others are files by name, and whatever
        // has no known prefix or name counts as a source of the game.
        if (name == "families")
            check.families += content;
        else
            (name.starts_with("en/")   ? check.english
             : name.starts_with("de/") ? check.translations
             : name == "server.cpp"    ? check.server
                                       : check.sources)[name] = content;
        EXPECT_EQ(check.Complaints(), complaint ? std::vector<std::string>{complaint} : std::vector<std::string>()) << content;
    }
}
