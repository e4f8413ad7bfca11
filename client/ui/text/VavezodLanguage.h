#pragma once

#include <set>
#include <string>
#include <vector>

/// The Vavezod's own tongue, made of English when somebody chooses it: a word becomes as many letters of that tribe's syllables, and
/// always the same ones. Places, tags, numbers and names stay.
class VavezodLanguage {
public:
    static constexpr std::string_view NAME = "Vavezod";

    VavezodLanguage(std::vector<std::string> syllables, std::set<std::string, std::less<>> names);
    /// With the syllables of the newest rules, and the names of assets/texts/names.txt.
    VavezodLanguage();

    std::string Translate(std::string_view english) const;

private:
    std::string TranslateWord(std::string_view word) const;

    std::vector<std::string> syllables;
    std::set<std::string, std::less<>> names;
};
