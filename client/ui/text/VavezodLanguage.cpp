/*
 * Turns English text into an invented tongue built from one tribe's syllables, letter for letter
 * in length. The syllables come from the parsed game rules and the protected names from a text
 * file, one to a line. Translate cuts the text into pieces, gathers single letters into words and
 * copies the other pieces as they are. TranslateWord then picks syllables by a hash of the word,
 * so nothing has to be stored for a word to come out the same each time.
 */
#include "client/ui/text/VavezodLanguage.h"

#include "base/AssetFolder.h"
#include "base/Text.h"
#include "client/ui/text/LongLanguage.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/model/support/XXHash.h"
#include "stage/system/Files.h"

static std::vector<std::string> ReadSyllables()
{
    GameLogicData rules;
    rules.Parse(RulesFolder(AssetFolder() / "rules").LoadGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION).value());
    return Split(rules.GetTribeLanguage(TribeData::Type::Vavezod, SkinType::Default), ',');
}

static std::set<std::string, std::less<>> ReadNames()
{
    const std::vector<std::string> lines = Split(ReadFile(AssetFolder() / "texts/names.txt"), '\n');
    return {lines.begin(), lines.end()};
}

VavezodLanguage::VavezodLanguage(std::vector<std::string> syllables, std::set<std::string, std::less<>> names)
    : syllables(std::move(syllables)), names(std::move(names))
{}

VavezodLanguage::VavezodLanguage() : VavezodLanguage(ReadSyllables(), ReadNames()) {}

std::string VavezodLanguage::Translate(std::string_view english) const
{
    // A text that is a name as a whole, even one of several words, is kept before it can be cut
    // up.
    if (names.contains(english)) return std::string(english);
    std::string text, word;
    // The exchange empties the word as it is handed over, so two separators in a row add nothing.
    const auto endWord = [&] { text += TranslateWord(std::exchange(word, {})); };
    for (const std::string_view piece : LongLanguage::PiecesOf(english)) {
        if (piece.size() == 1 && std::isalpha(static_cast<uint8_t>(piece[0]))) {
            word += piece;
            continue;
        }
        endWord();
        text += piece;
    }
    // A text that ends in a letter still has its last word waiting here.
    endWord();
    return text;
}

std::string VavezodLanguage::TranslateWord(std::string_view word) const
{
    if (word.size() < 2 || names.contains(word)) return std::string(word);
    // The seed is taken from the lower-case form, so "Turn" and "turn" get the same syllables.
    const std::string small = ToLowerAscii(word);
    int32_t seed = 0;
    for (const char letter : small) seed = static_cast<int32_t>(XXHash(seed).GetHash(letter));

    std::string made;
    // A syllable fits if it fills the rest exactly or leaves at least two letters, so no single
    // letter is left over. With 5 letters to go, lengths 5 and 3 fit, but 4 does not.
    while (made.size() < word.size()) {
        const size_t left = word.size() - made.size();
        std::vector<std::string_view> fitting;
        for (const std::string& syllable : syllables)
            if (syllable.size() == left || syllable.size() + 1 < left) fitting.push_back(syllable);
        // When nothing fits, the first syllable is cut to the rest, which keeps the length exact.
        // This needs a list with at least one syllable.
        if (fitting.empty()) fitting.push_back(std::string_view(syllables.front()).substr(0, left));
        // The length so far goes into the hash, so each position makes its own choice from the
        // same seed.
        made += fitting[XXHash(seed).GetHash(made.size()) % fitting.size()];
    }
    // Any capital in the word raises just the first letter of the result.
    return small == word ? made : RaiseFirstLetter(made);
}
