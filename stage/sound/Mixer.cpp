/*
 * Keeps the groups in one table, read at first use and replaced as a whole by Use, and works out
 * from it the factor for a group's samples.
 */
#include "stage/sound/Mixer.h"

#include "stage/core/Template.h"

#include <cmath>

static SmallMap<std::string, Mixer::Group>& All()
{
    static SmallMap<std::string, Mixer::Group> groups = ReadData<Mixer::Groups>("Mixer").groups;
    return groups;
}

// Looks for the name of the value, not that of the group; the first match wins.
static Mixer::Group* FindValue(std::string_view value)
{
    for (auto& [name, group] : All())
        if (group.value == value) return &group;
    return nullptr;
}

std::optional<float> Mixer::Get(std::string_view value)
{
    const Group* const group = FindValue(value);
    return group ? std::optional(group->decibels) : std::nullopt;
}

void Mixer::Set(std::string_view value, float decibels)
{
    if (Group* const group = FindValue(value)) group->decibels = decibels;
}

float Mixer::Gain(std::string_view name)
{
    float decibels = 0;
    const Group* group = All().Find(name);
    for (size_t height = 0; group && height < All().Size(); ++height) { // no higher, even if two lie in each other
        decibels += group->decibels;
        group = All().Find(group->in);
    }
    // Decibels add where factors multiply: −6 in a group at −14 makes −20, a factor of 0.1.
    return std::pow(10.0f, decibels / 20);
}

void Mixer::Use(Groups groups) { All() = std::move(groups.groups); }
