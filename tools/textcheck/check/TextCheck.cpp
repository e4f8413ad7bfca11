#include "tools/textcheck/check/TextCheck.h"

#include "base/Format.h"
#include "base/Text.h"
#include "tools/textcheck/check/Refusals.h"

#include <fnmatch.h>
#include <nlohmann/json.hpp>

#include <filesystem>
#include <sstream>

namespace {

constexpr std::string_view KEY_LETTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789._{}";
constexpr std::string_view FILE_ENDINGS[] = {".json", ".stage", ".png", ".txt", ".log", ".state", ".cfg", ".dat"};
constexpr std::string_view PAIRED_TAGS[] = {"a", "b", "u", "nobr", "link"};
constexpr std::string_view OTHER_TAGS[] = {"size", "color", "alpha", "space", "sprite"};

constexpr const char* KEY_OF_A_WHOLE_LANGUAGE = "language"; // whoever has this one wants to be complete

struct Term {
    std::string key, text, place;
};

bool Matches(const std::string& pattern, const std::string& key) { return fnmatch(pattern.c_str(), key.c_str(), 0) == 0; }
bool IsAmong(const auto& list, std::string_view word) { return std::ranges::find(list, word) != std::end(list); }

std::string PlaceIn(const std::string& file, std::string_view content, size_t at)
{
    return Format("{0}:{1}", file, std::ranges::count(content.substr(0, at), '\n') + 1);
}

// ---- One text

/// The numbers of its places; none when one is broken.
std::optional<std::set<int>> PlacesOf(const std::string& text)
{
    constexpr int MOST = 10;
    std::set<int> places;
    const auto note = [&places](int number) { return [&places, number] { return *places.insert(number).first; }; };
    std::vector<decltype(note(0))> notes;
    for (int i = 0; i < MOST; ++i) notes.push_back(note(i));
    const std::vector<FormatArgument> arguments(notes.begin(), notes.end());
    try {
        FormatWith(text, arguments);
    } catch (const FormatError&) {
        return std::nullopt;
    }
    return places;
}

bool HasBrokenTag(const std::string& text)
{
    std::map<std::string, int> open;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        const bool closes = text[at + 1] == '/';
        const size_t start = at + 1 + closes, end = text.find_first_of("<>", start);
        if (!closes && !std::isalpha(static_cast<uint8_t>(text[start]))) continue; // "less than"
        if (end == text.npos || text[end] != '>') return true;
        const std::string name = text.substr(start, text.find_first_of("= >", start) - start);
        if (IsAmong(PAIRED_TAGS, name) ? (open[name] += closes ? -1 : 1) < 0 : !IsAmong(OTHER_TAGS, name)) return true;
    }
    return std::ranges::any_of(open, [](const auto& tag) { return tag.second > 0; });
}

/// Without those in places and tags.
std::vector<std::string> WordsOf(std::string text)
{
    char end = 0; // of the place or tag
    for (char& letter : text) {
        if (end == 0 && (letter == '{' || letter == '<')) end = letter == '{' ? '}' : '>';
        if (letter == end) end = 0;
        if (end != 0 || !std::isalpha(static_cast<uint8_t>(letter))) letter = ' ';
    }
    std::istringstream reader(text);
    return {std::istream_iterator<std::string>(reader), {}};
}

// ---- Sources

/// What stands in quotes, and in a template every word; with where it begins. Remarks are left out.
std::vector<std::pair<std::string, size_t>> LiteralsOf(const std::string& content, bool isTemplate)
{
    std::vector<std::pair<std::string, size_t>> literals;
    const std::string_view remark = isTemplate ? "# " : "//";
    for (size_t at = 0; at < content.size(); ++at) {
        if (content.compare(at, 2, remark) == 0)
            at = std::min(content.find('\n', at), content.size());
        else if (content.compare(at, 3, "'\"'") == 0)
            at += 2;
        else if (content[at] == '"') {
            const size_t start = ++at;
            while (at < content.size() && content[at] != '"' && content[at] != '\n') at += content[at] == '\\' ? 2 : 1;
            literals.emplace_back(content.substr(start, at - start), start);
        } else if (isTemplate && std::isalpha(static_cast<uint8_t>(content[at]))) {
            literals.emplace_back(content.substr(at, content.find_first_of(" \n=)]}", at) - at), at);
            at += literals.back().first.size() - 1;
        }
    }
    return literals;
}

/// With a * for each place, and for what follows a last dot.
std::string PatternOf(std::string literal)
{
    for (size_t at; (at = literal.find('{')) != literal.npos;)
        literal.replace(at, std::min(literal.find('}', at), literal.size()) - at + 1, "*");
    return literal.ends_with('.') ? literal + '*' : literal;
}

class Checker {
public:
    explicit Checker(const TextCheck& given) : given(given)
    {
        ReadEnglish();
        int line = 0;
        for (const std::string& family : Split(given.families, '\n'))
            ReadFamily(family, Format("{0}:{1}", given.familiesFile, ++line));
        for (const auto& [file, content] : given.sources)
            for (const auto& [literal, at] : LiteralsOf(content, file.ends_with(".stage")))
                if (english.contains(literal) || LooksLikeKey(literal)) Use(literal, PlaceIn(file, content, at));
        for (const auto& [key, term] : english)
            if (!used.contains(key) && !used.contains(key.substr(0, key.rfind('_'))))
                Complain(term.place, "nobody uses {0}", key);
        CheckTranslations();
    }

    std::vector<std::string> complaints;

private:
    void Complain(const std::string& place, std::string_view what, const auto&... arguments)
    {
        complaints.push_back(place + ": " + Format(what, arguments...));
    }

    std::vector<Term> TermsOf(const std::string& file, const std::string& content)
    {
        using Step = nlohmann::json::parse_event_t;
        std::vector<Term> terms;
        size_t at = 0;
        try {
            std::ignore = nlohmann::json::parse(content, [&](int, Step step, const nlohmann::json& value) {
                if (step == Step::key) {
                    at = content.find(value.dump(), at) + 1;
                    terms.push_back({value.get<std::string>(), "", PlaceIn(file, content, at)});
                } else if (step == Step::value && !terms.empty())
                    terms.back().text = value.get<std::string>();
                return true;
            });
        } catch (const nlohmann::json::exception& error) {
            Complain(PlaceIn(file, content, at), "{0}", error);
        }
        for (const Term& term : terms) {
            if (!PlacesOf(term.text)) Complain(term.place, "{0} has a broken place", term.key);
            if (HasBrokenTag(term.text)) Complain(term.place, "{0} has a broken tag", term.key);
        }
        return terms;
    }

    void AddTerm(std::map<std::string, Term>& language, const Term& term)
    {
        if (const auto [first, isNew] = language.emplace(term.key, term); !isNew)
            Complain(term.place, "{0} stands in {1} already", term.key, first->second.place);
    }

    void ReadEnglish()
    {
        for (const auto& [file, content] : given.english)
            for (const Term& term : TermsOf(file, content)) {
                AddTerm(english, term);
                beginnings.insert(term.key.substr(0, term.key.find('.') + 1));
            }
        beginnings.erase("");
    }

    void CheckTranslations()
    {
        std::map<std::string, std::map<std::string, Term>> languages; // by folder
        for (const auto& [file, content] : given.translations) {
            const std::string folder = FolderOf(file);
            const std::set<std::string> names = NamesFor(folder);
            for (const Term& term : TermsOf(file, content)) {
                AddTerm(languages[folder], term);
                const auto original = english.find(term.key);
                if (original == english.end())
                    Complain(term.place, "{0} has no English text", term.key);
                else if (PlacesOf(term.text) && PlacesOf(term.text) != PlacesOf(original->second.text))
                    Complain(term.place, "{0} has other places than in English", term.key);
                else if (term.text == original->second.text && !IsMadeOfNames(term.text, names))
                    Complain(term.place, "{0} is still English", term.key);
            }
        }
        for (const auto& [folder, terms] : languages)
            if (terms.contains(KEY_OF_A_WHOLE_LANGUAGE)) NameMissing(folder, terms);
    }

    /// With the file in which the English text stands.
    void NameMissing(const std::string& folder, const std::map<std::string, Term>& terms)
    {
        for (const auto& [key, original] : english) {
            const std::string file = original.place.substr(0, original.place.rfind(':'));
            if (FolderOf(FolderOf(file)) == FolderOf(folder) && !terms.contains(key))
                Complain(folder + file.substr(file.rfind('/')), "{0} is missing", key);
        }
    }

    static std::string FolderOf(const std::filesystem::path& file) { return file.parent_path().string(); }

    /// Those of all languages, and the language's own.
    std::set<std::string> NamesFor(const std::string& folder) const
    {
        std::set<std::string> names;
        for (const auto& [file, content] : given.names)
            if (folder.starts_with(FolderOf(file)))
                for (std::string& name : Split(content, '\n')) names.insert(std::move(name));
        return names;
    }

    static bool IsMadeOfNames(const std::string& text, const std::set<std::string>& names)
    {
        return names.contains(text) || std::ranges::all_of(WordsOf(text), [&](const std::string& word) {
                   return word.size() < 2 || names.contains(word);
               });
    }

    /// As it is declared in the sources; "UnitData::Type" is the first of that name from its owner on.
    std::optional<EnumNames> FindEnumeration(const std::string& name) const
    {
        const size_t colons = name.find("::");
        const std::string head = "ENUMERATION(" + (colons == name.npos ? name : name.substr(colons + 2)) + ',';
        for (const auto& [file, content] : given.sources) {
            const size_t owner = colons == name.npos ? 0
                                                     : std::min(content.find("struct " + name.substr(0, colons) + " {"),
                                                                content.find("class " + name.substr(0, colons) + " "));
            const size_t at = content.find(head, owner);
            if (at == content.npos) continue;
            std::string values;
            const size_t first = content.find(',', at + head.size()) + 1;
            for (const std::string& line : Split(content.substr(first, content.find(");", at) - first), '\n'))
                values += Format(" {0}", Trim(line.substr(0, line.find("//"))));
            return EnumNames(Trim(values));
        }
        return std::nullopt;
    }

    /// Such a text is found by its English words, so these have to be those of the server.
    void UseRefusals(const std::string& pattern, const std::set<std::string>& codes)
    {
        for (const auto& [file, content] : given.server)
            for (const auto& [sentence, at] : RefusalsIn(content, codes)) {
                const auto isIt = [&](const auto& term) { return term.second.text == sentence && Matches(pattern, term.first); };
                const auto term = std::ranges::find_if(english, isIt);
                if (term == english.end())
                    Complain(PlaceIn(file, content, at), "no {0} reads \"{1}\"", pattern, sentence);
                else {
                    members.insert(term->first);
                    used.insert(term->first);
                }
            }
    }

    /// PATTERN each|some list WORD… | names ENUMERATION | numbers ENUMERATION | rules | refusals CODE…, and perhaps: except WORD…
    void ReadFamily(const std::string& line, const std::string& place)
    {
        std::istringstream reader(line.substr(0, line.find('#')));
        std::vector<std::string> words{std::istream_iterator<std::string>(reader), {}};
        if (words.empty()) return;
        const auto except = std::ranges::find(words, "except");
        const std::vector<std::string> excepted(except, words.end());
        words.erase(except, words.end());
        if (words.size() < 3 || (words[1] != "each" && words[1] != "some") || std::ranges::count(words[0], '*') != 1)
            return Complain(place, "a family is a pattern with one *, 'each' or 'some', and its members");
        const std::string &pattern = words[0], &kind = words[2];
        if (pattern.find_first_not_of("*.") == pattern.npos) return Complain(place, "no family is a bare *");

        const auto add = [&](const std::string& key) {
            members.insert(key);
            if (words[1] == "each" || english.contains(key)) Use(key, place);
        };
        const auto fill = [&](const std::string& word) {
            if (!IsAmong(excepted, word)) add(std::string(pattern).replace(pattern.find('*'), 1, word));
        };
        if (kind == "rules") {
            for (const std::string& key : given.keysOfRules)
                if (Matches(pattern, key)) add(key);
        } else if (kind == "refusals")
            UseRefusals(pattern, {words.begin() + 3, words.end()});
        else if (kind == "list")
            std::for_each(words.begin() + 3, words.end(), fill);
        else if (const auto names = FindEnumeration(words.back()); names && (kind == "names" || kind == "numbers"))
            for (const EnumNames::Entry& entry : names->Entries())
                fill(kind == "names" ? ToLowerAscii(entry.name) : std::to_string(entry.value));
        else
            Complain(place, "nobody knows the members '{0} {1}'", kind, words.back());
    }

    bool LooksLikeKey(const std::string& literal) const
    {
        return beginnings.contains(literal.substr(0, literal.find('.') + 1)) &&
               literal.find_first_not_of(KEY_LETTERS) == literal.npos &&
               !IsAmong(FILE_ENDINGS, literal.substr(literal.rfind('.')));
    }

    void Use(const std::string& key, const std::string& place)
    {
        const std::string pattern = PatternOf(key);
        if (english.contains(key))
            used.insert(key);
        else if (pattern == key)
            Complain(place, "{0} has no English text", key);
        else if (std::ranges::none_of(members, [&](const std::string& member) { return Matches(pattern, member); }))
            Complain(place, "{0} belongs to no family", key);
    }

    const TextCheck& given;
    std::map<std::string, Term> english;
    std::set<std::string> beginnings; // of the keys, with their dot
    std::set<std::string> members, used;
};

} // namespace

std::vector<std::string> TextCheck::Complaints() const { return Checker(*this).complaints; }
