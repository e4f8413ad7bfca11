/*
 * Keeps settings in a map in memory and writes them as a whole to a text file. Open first saves to
 * the previous file, then reads the new one; setters change the map and note whether anything
 * differs. WriteIfWanted spaces out the writes that were asked for, while Write acts at once but
 * leaves the disk alone when nothing has changed or no file is set.
 */
#include "stage/system/Preferences.h"

#include "base/Clock.h"
#include "base/Journal.h"
#include "base/Text.h"
#include "stage/system/Files.h"

#include <charconv>
#include <map>
#include <optional>
#include <variant>

namespace {

using Value = std::variant<int32_t, float, std::string>;

std::map<std::string, Value, std::less<>> values;
std::filesystem::path file;
bool hasChanged = false;
std::optional<double> lastWrite;

template<class T> T Get(const std::string& key, const T& otherwise)
{
    const auto found = values.find(key);
    // A value of another kind counts as missing: GetFloat for a key set with SetInt returns
    // otherwise.
    const T* const value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : otherwise;
}

void Set(const std::string& key, Value value)
{
    const auto [place, isNew] = values.try_emplace(key);
    // try_emplace fills a new key with the integer 0, so without isNew, setting it to 0 would not
    // count as a change. A value of another kind differs too, even 1 and 1.0.
    hasChanged |= isNew || place->second != value;
    place->second = std::move(value);
}

// One line each: kind, key and value between tabs; what would break a line is written as \n, \t and \\.

constexpr char KINDS[] = "ift";
// The backslash needs an escape too: a text with a backslash and an n would otherwise come back as
// a line break.
constexpr std::pair<char, char> ESCAPES[] = {{'\\', '\\'}, {'\n', 'n'}, {'\t', 't'}};

std::string Escape(std::string_view text)
{
    std::string escaped;
    for (const char letter : text) {
        const auto* const special = std::find_if(ESCAPES, std::end(ESCAPES), [=](const auto& e) { return e.first == letter; });
        if (special == std::end(ESCAPES))
            escaped += letter;
        else
            (escaped += '\\') += special->second;
    }
    return escaped;
}

std::string Unescape(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        // A backslash at the end or before an unknown letter stays as it is. After a known pair, i
        // skips the second letter: the four characters a\tb become three.
        const auto* const special =
            text[i] != '\\' || i + 1 == text.size()
                ? std::end(ESCAPES)
                : std::find_if(ESCAPES, std::end(ESCAPES), [&](const auto& e) { return e.second == text[i + 1]; });
        plain += special == std::end(ESCAPES) ? text[i] : special->first;
        i += special != std::end(ESCAPES);
    }
    return plain;
}

template<class T> bool ReadNumber(const std::string& text, Value& into)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    into = number;
    // The number must fill the whole text, so 12x is refused though it begins with 12.
    return error == std::errc() && end == text.data() + text.size();
}

void ReadLine(const std::string& line)
{
    // Split before unescaping, so that a tab inside a key or text adds no part.
    const std::vector<std::string> parts = Split(line, '\t');
    Value value;
    const bool isRight = parts.size() == 3 && ((parts[0] == "i" && ReadNumber<int32_t>(parts[2], value)) ||
                                               (parts[0] == "f" && ReadNumber<float>(parts[2], value)) || parts[0] == "t");
    if (!isRight) return Journal::Warning("{0}: this line cannot be read: {1}", file.string(), line);
    if (parts[0] == "t") value = Unescape(parts[2]);
    // Goes around Set, as what comes from the file is no change.
    values[Unescape(parts[1])] = std::move(value);
}

} // namespace

void Preferences::Open(std::filesystem::path to)
{
    Write();
    file = std::move(to);
    values.clear();
    // Write has just set it; the first write wanted for the new file need not wait.
    lastWrite.reset();
    if (std::error_code ignored; !std::filesystem::exists(file, ignored)) return;
    try {
        for (const std::string& line : Split(ReadFile(file), '\n'))
            if (!line.empty()) ReadLine(line);
    } catch (const FileError& error) {
        Journal::Error("The preferences cannot be read, and this run keeps none: {0}", error);
        file.clear(); // what lies there may be readable again
    }
}

int32_t Preferences::GetInt(const std::string& key, int32_t otherwise) { return Get(key, otherwise); }
float Preferences::GetFloat(const std::string& key, float otherwise) { return Get(key, otherwise); }
std::string Preferences::GetText(const std::string& key, const std::string& otherwise) { return Get(key, otherwise); }
void Preferences::SetInt(const std::string& key, int32_t value) { Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, value); }
void Preferences::SetText(const std::string& key, std::string value) { Set(key, std::move(value)); }
bool Preferences::Has(const std::string& key) { return values.contains(key); }

void Preferences::Remove(const std::string& key) { hasChanged |= values.erase(key) > 0; }

void Preferences::Clear()
{
    hasChanged |= !values.empty();
    values.clear();
}

void Preferences::WriteIfWanted()
{
    constexpr double PAUSE = 0.5; // seconds: a slider that is dragged wants it in every frame, and the disk takes its time
    // After a write at 10.0 seconds, one wanted at 10.1 waits for the first call from 10.5 on.
    if (isWanted && (!lastWrite || Clock::Seconds() >= *lastWrite + PAUSE)) Write();
}

void Preferences::Write()
{
    isWanted = false;
    lastWrite = Clock::Seconds();
    if (!hasChanged || file.empty()) return;
    std::string text;
    for (const auto& [key, value] : values) {
        const std::string written = std::visit([](const auto& v) { return Format("{0}", v); }, value);
        // The letter follows the order of kinds in Value: index 0 is i, 1 is f, 2 is t.
        text += Format("{0}\t{1}\t{2}\n", KINDS[value.index()], Escape(key), Escape(written));
    }
    try {
        ReplaceFile(file, text);
        // After a failure it stays true, so the next Write tries again.
        hasChanged = false;
    } catch (const FileError& error) {
        Journal::Error("The preferences could not be saved: {0}", error);
    }
}
