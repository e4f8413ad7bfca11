#include "tools/textcheck/check/Refusals.h"

#include <regex>

namespace {

/// What stands in quotes in the statement that begins there. Texts that follow each other are one.
std::vector<Refusal> SentencesFrom(const std::string& source, size_t at)
{
    static const std::regex TEXT(R"re("(?:[^"\\]|\\.)*"(?:\s+"(?:[^"\\]|\\.)*")*)re"), SEAM(R"re("\s+")re");
    std::vector<Refusal> sentences;
    const std::string statement = source.substr(at, source.find(";\n", at) - at);
    for (std::sregex_iterator text(statement.begin(), statement.end(), TEXT), end; text != end; ++text) {
        const std::string quoted = std::regex_replace(text->str(), SEAM, "");
        if (quoted.size() > 2)
            sentences.push_back({quoted.substr(1, quoted.size() - 2), at + static_cast<size_t>(text->position())});
    }
    return sentences;
}

/// The function in which that place lies; all of them begin their line.
std::string FunctionAround(const std::string& source, size_t at)
{
    static const std::regex HEAD(R"re((?:^|\n)\w[^\n;]*?(\w+)\([^\n;]*\n?\{)re");
    std::string name;
    for (std::sregex_iterator head(source.begin(), source.begin() + static_cast<ptrdiff_t>(at), HEAD), end; head != end; ++head)
        name = head->str(1);
    return name;
}

} // namespace

std::vector<Refusal> RefusalsIn(const std::string& source, const std::set<std::string>& codes)
{
    static const std::regex REFUSAL(R"re(\bRefus\w+\(ErrorCode::(\w+),)re");
    std::vector<Refusal> refusals;
    const auto addAll = [&](const std::vector<Refusal>& found) { refusals.insert(refusals.end(), found.begin(), found.end()); };
    for (std::sregex_iterator one(source.begin(), source.end(), REFUSAL), end; one != end; ++one) {
        if (!codes.contains(one->str(1))) continue;
        const auto at = static_cast<size_t>(one->position());
        const size_t before = refusals.size();
        addAll(SentencesFrom(source, at));
        if (refusals.size() > before) continue;
        const std::string call = FunctionAround(source, at) + '(';
        for (size_t next = source.find(call, at); next != source.npos; next = source.find(call, next + 1))
            addAll(SentencesFrom(source, next));
        if (refusals.size() == before) refusals.push_back({"", at});
    }
    return refusals;
}
