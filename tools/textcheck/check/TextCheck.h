#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

/// Compares the texts that there are with the keys that code and templates name.
struct TextCheck {
    using Files = std::map<std::string, std::string>; // by path

    Files sources;      // code, templates and data
    Files server;       // its code, for the sentences with which it refuses
    Files english;      // the JSON files
    Files translations; // those of all other languages
    Files names;        // names.txt of all languages, and of single ones
    std::string familiesFile, families;
    std::set<std::string> keysOfRules;

    /// With all that the game has.
    static TextCheck OfTheGame();

    /// One line for each fault: "FILE:LINE: what is wrong".
    std::vector<std::string> Complaints() const;
};
