#pragma once

#include "logic/data/RulesCheck.h"

#include <algorithm>
#include <span>

// How the constraints of RulesCheck are written. Nobody else needs this.

/// Takes down what a rule finds: complain(unit, "health is 0").
template<class Text> class Complain {
public:
    Complain(const Text& text, std::string_view rule, std::string_view otherwise, std::vector<RulesComplaint>& complaints)
        : text(text), rule(rule), otherwise(otherwise), complaints(complaints)
    {}

    void operator()(std::string_view section, std::string_view entry, std::string what) const
    {
        const RulesComplaint complaint{std::string(section), std::string(entry), std::move(what), rule, otherwise};
        const std::string line = complaint.ToString();
        for (const RulesComplaint& known : complaints)
            if (known.ToString() == line) return; // most tribes share one tree
        complaints.push_back(complaint);
    }
    /// About a definition of the text, which is named as it is there.
    template<HasFields T> void operator()(const T& definition, std::string what) const
    {
        ForEachField(text.data, [&](const auto& section, const auto& table) {
            if constexpr (requires { requires std::same_as<typename std::remove_cvref_t<decltype(table)>::mapped_type, T>; })
                for (const auto& [type, entry] : table)
                    if (&entry == &definition) (*this)(section.name, EnumExtensions::GetName(type), what);
        });
    }

private:
    const Text& text;
    std::string_view rule, otherwise;
    std::vector<RulesComplaint>& complaints;
};

template<class Text> struct Constraint {
    std::string_view rule;
    std::string_view otherwise;
    void (*test)(const Text&, const Complain<Text>&);
    bool isForPlayers = false; // only asked of texts that players get
};

template<class Text>
void Check(const Text& text, std::span<const Constraint<Text>> constraints, std::vector<RulesComplaint>& complaints)
{
    for (const auto& [rule, otherwise, test, isForPlayers] : constraints)
        if (text.isForPlayers || !isForPlayers) test(text, Complain(text, rule, otherwise, complaints));
}

using ComplainRules = Complain<RulesText>;

template<class T> bool Has(const std::vector<T>& list, T value)
{
    return std::find(list.begin(), list.end(), value) != list.end();
}

/// What makes a sound text a good game; see RulesCheckPlay.cpp.
std::span<const Constraint<RulesText>> PlayConstraints();
