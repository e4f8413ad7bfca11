#pragma once

#include "base/Fields.h"
#include "base/SmallMap.h"

#include <optional>
#include <string>

/// How loud each kind of sound is. The groups form a tree, each with a value in decibels that code can turn: 0 leaves a sound as it
/// is, −6 halves it, and what lies at −180 is silent. The game's own stand in assets/data/Mixer.stage.
class Mixer {
public:
    struct Group {
        std::string in;    // the group above; none for the first
        std::string value; // the name for Get and Set
        float decibels = 0;
        FIELDS_OF(Group, in, value, decibels)
    };
    struct Groups {
        SmallMap<std::string, Group> groups;
        FIELDS_OF(Groups, groups)
    };

    /// Nothing when no group has such a value.
    static std::optional<float> Get(std::string_view value);
    static void Set(std::string_view value, float decibels);

    /// What the samples of a group are multiplied by, all the way up the tree. A name that no group has gives 1.
    static float Gain(std::string_view group);

    static void Use(Groups groups);
};
