#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

// GCC 12 destroys some temporaries twice when they stand in one expression with co_await: lambdas that capture something with a
// destructor, and records made by braces. Nothing warns of it, so this looks for them in all sources. The way out is a line of its
// own before the co_await: const auto task = Ask({.name = name}); co_await task;
//
// It also builds a task wrongly that has a co_await in a condition and no local variable, so no condition may hold one.

namespace {

std::string WithoutRemarks(const std::string& source) { return std::regex_replace(source, std::regex("//[^\n]*"), ""); }

/// From a co_await to the end of its expression.
std::string ExpressionAt(const std::string& source, size_t start)
{
    int depth = 0;
    for (size_t i = start; i < source.size(); ++i) {
        const char letter = source[i];
        if (letter == '(' || letter == '{' || letter == '[') ++depth;
        if (letter == ')' || letter == '}' || letter == ']') --depth;
        if (depth < 0 || (depth == 0 && letter == ';')) return source.substr(start, i - start);
    }
    return source.substr(start);
}

std::vector<std::string> FindFaults(const std::string& source)
{
    static const std::regex FAULTS( // plain pointers, references and the small values of the stage have nothing to destroy
        R"((^|[^\w\])])\[(?!\s*(this|&\w*)(\s*,\s*(this|&\w*))*\s*\])[^\]]+\]\s*(\(|\{|mutable))"
        R"(|\{\s*(\.\w+\s*=|"))"
        R"(|\b(?!Vec2|Rect|Edges|Color)[A-Z]\w*\{\s*[^\s}])");
    std::vector<std::string> faults;
    const std::string code = WithoutRemarks(source);
    for (size_t at = 0; (at = code.find("co_await ", at)) != std::string::npos; ++at)
        if (const std::string expression = ExpressionAt(code, at); std::regex_search(expression, FAULTS))
            faults.push_back(expression);
    return faults;
}

/// The conditions of if, while, for and switch that hold a co_await.
std::vector<std::string> FindAwaitingConditions(const std::string& source)
{
    static const std::regex HEAD(R"(\b(if|while|for|switch) \()");
    std::vector<std::string> faults;
    if (source.find("co_await ") == std::string::npos) return faults;
    const std::string code = WithoutRemarks(source);
    for (std::sregex_iterator head(code.begin(), code.end(), HEAD), end; head != end; ++head) {
        std::string inside;
        for (size_t at = static_cast<size_t>(head->position() + head->length()); at < code.size(); ++at) {
            const std::string part = ExpressionAt(code, at);
            inside += part;
            at += part.size();
            if (at == code.size() || code[at] != ';') break;
        }
        if (inside.find("co_await ") != std::string::npos) faults.push_back(inside);
    }
    return faults;
}

TEST(AwaitedTemporaries, AreFoundInConditions)
{
    for (const char* const fault : {"if (co_await Ask()) Go();", "while (!(co_await Ask(a, b))) {}", "switch (co_await Ask()) {}",
                                    "for (int i = 0; co_await Ask(i); ++i) {}", "else if (IsOpen() &&\n co_await Ask()) {}"})
        EXPECT_EQ(FindAwaitingConditions(fault).size(), 1u) << fault;
    for (const char* const fine : {"if (IsOpen()) co_await Ask();", "for (;;) co_await NextFrame();",
                                   "const bool agrees = co_await Ask(); if (agrees) Go();"})
        EXPECT_TRUE(FindAwaitingConditions(fine).empty()) << fine;
}

TEST(AwaitedTemporaries, AreFound)
{
    for (const char* const fault :
         {"co_await Ask([name] { return name; });", "co_await Ask({.name = name});", "co_await Ask({\"Ann\"});",
          "if (co_await Ask(Question{name}) == 1) {}", "co_await MoveTo(a, b).Then([this, name]() {});"})
        EXPECT_EQ(FindFaults(fault).size(), 1u) << fault;
    for (const char* const fine : {"co_await Ask(names[i]);", "co_await MoveBy(object, {0, rise}, 1); Ask([name] {});",
                                   "co_await ScaleTo(a, Vec2{1, 2}, 1);", "co_await MoveTo(a, b).Then([this, &c] { Shine(); });",
                                   "if (co_await Ask(name)) { Tell([name] {}); }"})
        EXPECT_TRUE(FindFaults(fine).empty()) << fine;
}

TEST(AwaitedTemporaries, AreNowhereInTheSources)
{
    for (const char* const room : {"base", "backend", "logic", "stage", "client", "tools", "tests"}) {
        if (!std::filesystem::exists(room)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(room)) {
            const std::string type = entry.path().extension();
            if ((type != ".h" && type != ".cpp") || entry.path().filename() == "AwaitedTemporariesTest.cpp") continue;
            std::ostringstream source;
            source << std::ifstream(entry.path()).rdbuf();
            for (const std::string& fault : FindFaults(source.str())) ADD_FAILURE() << entry.path() << ": " << fault;
            for (const std::string& condition : FindAwaitingConditions(source.str()))
                ADD_FAILURE() << entry.path() << ": (" << condition << ") waits in a condition. Give the answer a name first: "
                              << "const bool agrees = co_await Ask(); if (agrees) …";
        }
    }
}

} // namespace
