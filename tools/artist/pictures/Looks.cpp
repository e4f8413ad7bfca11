/*
 * Turns the two texts that describe tribes and skins into a list of Look records and finds them by
 * name. Parts and fields are looked up by name in the descriptions that FIELDS_OF provides, so a
 * new field of a part can be read without a change to the parser. Each mistake in a text ends in
 * an exception that carries its line number.
 */
#include "tools/artist/pictures/Looks.h"

#include "base/Description.h"
#include "base/Format.h"

#include <algorithm>
#include <charconv>
#include <sstream>
#include <stdexcept>

namespace {

const FieldDescription& FieldNamed(const Description& type, std::string_view name)
{
    for (const FieldDescription& field : type.fields())
        if (field.name == name) return field;
    throw std::runtime_error(Format("there is no \"{0}\"", name));
}

/// A colour (#FF8A3C) or the name of a form.
void Set(const FieldDescription& field, void* record, std::string_view value)
{
    int64_t number = 0;
    if (value.starts_with('#')) {
        // The parse must reach the end of the six digits: #FF8A3C becomes 0xFF8A3C, while #FF8A3G
        // stops at the G and is refused.
        if (value.size() != 7 || std::from_chars(value.data() + 1, value.data() + 7, number, 16).ptr != value.data() + 7)
            throw std::runtime_error(Format("{0} is no colour", value));
    } else {
        const Description& type = field.type();
        const EnumNames::Entry* entry = type.names ? type.names().Find(value) : nullptr;
        if (!entry) throw std::runtime_error(Format("{0} can't be {1}", field.name, value));
        number = entry->value;
    }
    WriteInteger(field.type(), field.In(record), number);
}

} // namespace

Looks::Looks(std::string_view tribes, std::string_view skins)
{
    // Tribes come first, because "from" can only copy a row that has already been read.
    Read(tribes);
    Read(skins);
}

/// A name with a colon opens a row, "arty from zizerazo:" one that starts as a copy; each line below it sets fields of one part.
void Looks::Read(std::string_view text)
{
    std::istringstream lines{std::string(text)};
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        number++;
        std::istringstream words(line);
        std::string first, word;
        if (!(words >> first) || first.starts_with('#')) continue;
        try {
            // Only a leading space marks a line of fields; a line that is indented with a tab
            // would open a new row.
            if (line.front() != ' ') {
                std::string tribe;
                words >> word >> tribe;
                Look look;
                // The copy brings the tribe of its source along, and it is kept: "arty from
                // zizerazo:" gives name arty and tribe zizerazo, which makes IsSkin true. A row
                // without "from" gets its own name as its tribe.
                if (word == "from") look = Get(tribe.substr(0, tribe.find(':')));
                look.name = first.substr(0, first.find(':'));
                if (word != "from") look.tribe = look.name;
                looks.push_back(look);
                continue;
            }
            // Before the first row, size() - 1 wraps around to a huge index, so at() throws and
            // the line is reported like any other mistake.
            Look& look = looks.at(looks.size() - 1);
            const FieldDescription& part = FieldNamed(Describe<Look>(), first);
            while (words >> word) {
                size_t equals = word.find('=');
                if (equals == word.npos) throw std::runtime_error(Format("\"{0}\" has no value", word));
                Set(FieldNamed(part.type(), word.substr(0, equals)), part.In(&look), word.substr(equals + 1));
            }
        } catch (const std::exception& e) {
            throw std::runtime_error(Format("looks, line {0}: {1}", number, e));
        }
    }
}

const Look* Looks::Find(std::string_view name) const
{
    // The first match wins, so a second row of the same name would stay in All() but never be
    // found here.
    auto found = std::find_if(looks.begin(), looks.end(), [&](const Look& look) { return look.name == name; });
    return found == looks.end() ? nullptr : &*found;
}

const Look& Looks::Get(std::string_view name) const
{
    if (const Look* look = Find(name)) return *look;
    throw std::runtime_error(Format("nobody is called {0}", name));
}
