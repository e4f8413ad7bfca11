/*
 * Turns a JSON text into linked definitions. Read parses the text and walks the sections that the
 * root declares as its fields; the ReadValue overloads then choose by the C++ type of a field how
 * its JSON is taken, calling each other for nested records, lists and maps. Broken values throw,
 * while lesser faults go through Report into the caller's list. The member place is set before an
 * entry is visited, so that Report can say where it is.
 */
#pragma once

#include "backend/records/Json.h"
#include "base/Format.h"
#include "logic/data/Definition.h"
#include "logic/data/IQuennoriaDataRoot.h"
#include "logic/data/TextFault.h"

#include <nlohmann/json.hpp>

#include <set>

/// Reads a text of definitions into the tables of a root; GameLogicData and AvatarData do nothing else in Parse.
///
/// Definitions name each other in any direction, so there are two passes: the first makes an empty definition for every name, the
/// second fills them. What the game passes over in silence is reported to whoever wants to know.
template<class Root> class DefinitionReader {
public:
    DefinitionReader(Root& root, std::vector<TextFault>* faults) : root(root), faults(faults) {}

    void Read(std::string_view text)
    {
        const Json json = ParseText(text);
        if (!json.is_object()) throw JsonError("The text is not an object");
        // This has to finish for all sections before the next pass starts, or a reference to a
        // later section would find no definition and stay null.
        ForEachField(root, [&](const auto& section, auto& table) { AddPlaceholders(json, section.name, table); });
        ForEachField(root, [&](const auto& section, auto& table) { Fill(json, section.name, table); });
    }

private:
    using Json = nlohmann::ordered_json;

    // ---- The two passes over a section

    template<class K, class V> void AddPlaceholders(const Json& json, std::string_view section, DefinitionTable<K, V>& table)
    {
        // The order of the table is fixed here, since the second pass only looks up what already
        // exists.
        ForEachEntry(json, section,
                     [&](const std::string& name, const Json& entry) { table[RegisterType<K, V>(name, entry)] = V(); });
    }
    void AddPlaceholders(const Json&, std::string_view, const auto&) {} // a single record

    template<class K, class V> void Fill(const Json& json, std::string_view section, DefinitionTable<K, V>& table)
    {
        ForEachEntry(json, section, [&](const std::string& name, const Json& entry) {
            // The name was registered in the first pass, so this finds the placeholder. It is
            // filled where it stands, and pointers that other definitions already hold to it stay
            // valid.
            ReadRecord(entry, table[EnumCache<K>::GetType(name)], true);
        });
    }
    // Serves root fields that are no table. An absent section leaves the record with its defaults,
    // and an idx inside it counts as unknown unless the record has such a field.
    void Fill(const Json& json, std::string_view section, auto& record)
    {
        const auto found = json.find(section);
        if (found == json.end() || !found->is_object()) return;
        place = {section, ""};
        ReadRecord(*found, record, false);
    }

    /// An error says where it was found.
    template<class F> void ForEachEntry(const Json& json, std::string_view section, F&& visit)
    {
        const auto found = json.find(section);
        if (found == json.end() || !found->is_object()) return;
        for (const auto& [name, entry] : found->items()) {
            place = {section, name};
            try {
                visit(name, entry);
            } catch (const std::exception& error) {
                // Adds section and entry to a message that already names the field. If colors
                // holds a number in the palette red, the result is "colors: a list is expected
                // (colorPalette, red)".
                throw std::runtime_error(Format("{0} ({1}, {2})", error, section, name));
            }
        }
    }

    // Ties a name to its number in the EnumCache of K. A name that is already known keeps its
    // number whatever idx says; a differing idx is only reported.
    template<class K, class V> K RegisterType(const std::string& name, const Json& entry)
    {
        const auto idx = entry.find("idx");
        const auto known = EnumCache<K>::TryGetType(name);
        if (!known) {
            const auto type = static_cast<K>(ReadJson<int32_t>(idx == entry.end() ? Json() : *idx));
            EnumCache<K>::AddMapping(name, type);
            return type;
        }
        const int32_t type = static_cast<int32_t>(*known);
        if (idx == entry.end()) {
            // Records without an idx field are keyed by name alone, so nothing is missing there.
            if constexpr (requires { V::idx; }) Report(TextFault::Kind::Number, Format("idx is missing; it is {0}", type));
        } else if (*idx != type)
            Report(TextFault::Kind::Number, Format("idx is {0}, but the name stands for {1}", idx->dump(), type));
        return *known;
    }

    // ---- Values, by what the field is

    template<class T> void ReadRecord(const Json& json, T& record, bool isEntry)
    {
        // Fields that the text leaves out keep the value they had. Keys that match no field are
        // collected afterwards and reported, not refused.
        if (!json.is_object()) throw JsonError("an object is expected");
        std::set<std::string_view> fields;
        if (isEntry) fields.insert("idx"); // also where it only registers the name
        ForEachField(record, [&](const auto& field, auto& value) {
            fields.insert(field.name);
            const auto member = json.find(field.name);
            if (member == json.end()) return;
            try {
                if constexpr (std::remove_cvref_t<decltype(field)>::template HAS<ByName>)
                    ReadNames(*member, value);
                else
                    ReadValue(*member, value);
            } catch (const JsonError& error) {
                // The new exception is no JsonError, so the records around this one let it pass,
                // and only the innermost field is named.
                throw std::runtime_error(Format("{0}: {1}", field.name, error));
            }
        });
        for (const auto& [key, value] : json.items())
            if (!fields.contains(key)) Report(TextFault::Kind::Key, Format("there is no field {0}", key));
    }

    // The general case, for whatever the overloads below do not take. Enumerations may stand as a
    // declared name or as a number.
    template<class T> void ReadValue(const Json& json, T& value)
    {
        if constexpr (HasFields<T>)
            ReadRecord(json, value, false);
        else if constexpr (std::same_as<T, std::string>)
            value = json.is_null() ? std::string() : ReadJson<std::string>(json);
        else if (NamedEnumeration<T> && json.is_string())
            value = FromDeclaredName<T>(json.get_ref<const std::string&>());
        else
            value = ReadJson<T>(json);
    }
    // A null in the text means no reference and is no fault. A name without a definition also
    // gives null, but is reported.
    template<class T> void ReadValue(const Json& json, const T*& reference)
    {
        reference = nullptr;
        if (json.is_null()) return;
        const std::string name = ReadJson<std::string>(json);
        reference = root.template TryGetDataGeneric<T>(EnumCache<typename T::Type>::GetType(name));
        if (!reference) ReportMissing(name);
    }
    template<class T> void ReadValue(const Json& json, std::vector<T>& list)
    {
        // Lists of references forgive a wrong form: it is reported and the list is empty. Other
        // lists accept null as empty and throw for anything else that is no array.
        if (std::is_pointer_v<T> ? !CheckForm(json.is_array(), "list") : json.is_null()) return list.clear();
        if (!json.is_array()) throw JsonError("a list is expected");
        list.clear();
        // The element is added before it is read, so a reference that leads nowhere stays in the
        // list as null. Whoever walks such a list has to expect that.
        for (const Json& element : json) ReadValue(element, list.emplace_back());
    }
    template<class K, class V> void ReadValue(const Json& json, SmallMap<K, V>& map)
    {
        map.Clear();
        if (!CheckForm(json.is_object(), "map")) return;
        for (const auto& [name, value] : json.items()) {
            const K key = EnumCache<K>::GetType(name);
            // The entry is kept even when its key has no definition; the report is all that
            // happens.
            if (!HasDefinition(key)) ReportMissing(name);
            ReadValue(value, map[key]);
        }
    }
    template<class T> void ReadNames(const Json& json, std::vector<T>& list)
    {
        list.clear();
        if (!CheckForm(json.is_array(), "list")) return;
        for (const Json& element : json) list.push_back(EnumCache<T>::GetType(ReadJson<std::string>(element)));
    }

    template<class T> static T FromDeclaredName(const std::string& name)
    {
        if constexpr (NamedEnumeration<T>)
            if (const EnumNames::Entry* entry = NamesOf<T>().Find(name)) return static_cast<T>(entry->value);
        throw JsonError(Format("Missing enum value for string {0}", name));
    }

    // Looks for the table of the root whose key type is K. Asking makes sense only in the second
    // pass, when every placeholder stands.
    template<class K> bool HasDefinition(K type) const
    {
        bool found = false;
        ForEachField(std::as_const(root), [&](const auto&, const auto& table) {
            // The test is made at compile time, because fields that are no table have neither
            // key_type nor a fitting Contains.
            if constexpr (requires { requires std::same_as<typename std::remove_cvref_t<decltype(table)>::key_type, K>; })
                found = table.Contains(type);
        });
        return found;
    }

    // ---- What the game does not notice

    /// Lists and maps of names are empty when something else stands there.
    bool CheckForm(bool isRight, std::string_view form)
    {
        if (!isRight) Report(TextFault::Kind::Key, Format("a {0} is expected", form));
        return isRight;
    }
    void ReportMissing(std::string_view name)
    {
        Report(TextFault::Kind::Reference, Format("{0} has no entry in this text", name));
    }
    // Without a list of faults the finding is dropped, and reading goes on either way.
    void Report(TextFault::Kind kind, std::string text)
    {
        if (faults) faults->push_back({kind, std::string(place.first), std::string(place.second), std::move(text)});
    }

    // Repeated keys have to be caught during parsing, because the finished object holds each key
    // once. The callback costs time, so it is used only when somebody wants the faults.
    Json ParseText(std::string_view text)
    {
        if (!faults) return Json::parse(text);
        std::vector<std::set<std::string>> names; // of the objects around the place that is being read
        std::vector<std::string> path;
        return Json::parse(text, [&](int depth, Json::parse_event_t event, const Json& parsed) {
            // The outermost object opens at depth 0 and its keys come at depth 1. So path[1] is
            // the section and path[2] the entry, and an object opening at depth d has its keys in
            // names[d + 1].
            names.resize(std::max<size_t>(names.size(), depth + 2));
            path.resize(std::max<size_t>(path.size(), depth + 2));
            // Without this, a field that two neighbouring entries both have would count as
            // repeated.
            if (event == Json::parse_event_t::object_start) names[depth + 1].clear();
            if (event == Json::parse_event_t::key) {
                path[depth] = parsed.get<std::string>();
                if (!names[depth].insert(path[depth]).second)
                    faults->push_back(
                        {TextFault::Kind::Key, path[1], depth > 1 ? path[2] : "", Format("{0} stands there twice", path[depth])});
            }
            return true;
        });
    }

    Root& root;
    std::vector<TextFault>* faults;
    // These are views. The entry's name belongs to the parsed text, which lives only while Read
    // runs.
    std::pair<std::string_view, std::string_view> place; // section and entry
};
