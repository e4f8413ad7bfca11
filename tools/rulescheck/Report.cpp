/*
 * Writes rules data as text: single definitions by what sets them apart from a fresh one, and each
 * tribe's technologies as an indented tree. For the trees, a TreePrinter per tribe walks from the
 * basic technology through what each unlocks, and swaps in the tribe's own versions on the way.
 */
#include "tools/rulescheck/Report.h"

#include "base/Format.h"

#include <algorithm>
#include <ostream>

// Both pointers must lead to objects of the described type, since the fields are read from them
// without a check. Fields equal to the fresh object's are left out, so an unchanged definition
// prints just its section and name.
void PrintDefinition(std::string_view section, std::string_view name, const Description& type, const void* definition,
                     const void* fresh, std::ostream& out)
{
    out << section << (name.empty() ? "" : " ") << name;
    for (const FieldDescription& field : type.fields())
        if (!AreEqual(field.type(), field.In(definition), field.In(fresh)))
            out << " " << field.name << "=" << Print(field.type(), field.In(definition));
    out << "\n";
}

namespace {

// Keeps references only, so data, tribe and stream must outlive it. What was printed is remembered
// for one tribe.
class TreePrinter {
public:
    TreePrinter(const GameLogicData& data, const TribeData& tribe, std::ostream& out) : data(data), tribe(tribe), out(out) {}

    void Print()
    {
        out << "\n" << EnumExtensions::GetName(tribe.type()) << ": starts with " << Name(tribe.startingUnit) << " and";
        for (const TechData* tech : tribe.startingTech) out << " " << Name(tech);
        out << "\n";
        PrintTech(data.TryGetData(TechData::Type::Basic), 1);
    }

private:
    void PrintTech(const TechData* common, size_t depth)
    {
        // Takes the common technology and looks up the tribe's version itself, so callers pass on
        // what the data lists. Null ends the branch.
        const TechData* tech = data.GetOverride(common, &tribe);
        if (!tech) return;
        // Two spaces a level: the basic technology stands at depth 1 with two, its followers with
        // four.
        const std::string indent(2 * depth, ' ');
        out << indent << Own(common) << " " << tech->cost << ":";
        for (const UnitData* unit : tech->unitUnlocks) out << " " << Own(unit);
        for (const ImprovementData* improvement : tech->improvementUnlocks) out << " " << Own(improvement);
        for (const PlayerAbility::Type ability : tech->abilityUnlocks) out << " " << EnumExtensions::GetName(ability);
        for (const TaskData* task : tech->taskUnlocks) out << " task:" << Name(task);
        for (const auto& [terrain, _] : tech->movementUnlocks) out << " onto:" << EnumExtensions::GetName(terrain);
        for (const auto& [terrain, bonus] : tech->defenceBonusUnlocks) out << " defence:" << EnumExtensions::GetName(terrain);
        out << "\n";
        // A technology reached by two ways gets its line both times, but its followers only the
        // first time. This also ends the walk if technologies unlock each other in a circle.
        if (std::find(printed.begin(), printed.end(), tech) != printed.end()) return;
        printed.push_back(tech);
        for (const TechData* next : tech->techUnlocks) PrintTech(next, depth + 1);
    }
    template<class T> static std::string Name(const T* definition)
    {
        return definition ? EnumExtensions::GetName(definition->type()) : "nothing";
    }
    /// What the tribe has in place of the common one.
    template<class T> std::string Own(const T* common) const
    {
        const T* own = data.GetOverride(common, &tribe);
        std::string text = Name(own);
        // Only some kinds of definition have a hidden field; the others must skip this at compile
        // time to build at all. Hidden ones stand in brackets.
        if constexpr (requires { own->hidden; })
            if (own && own->hidden) text = "(" + text + ")";
        // If a tribe has B in place of A, this gives "B (for A)"; without a replacement just "A".
        return own == common ? text : text + " (for " + Name(common) + ")";
    }

    const GameLogicData& data;
    const TribeData& tribe;
    std::ostream& out;
    std::vector<const TechData*> printed;
};

} // namespace

void PrintTrees(const GameLogicData& data, std::ostream& out)
{
    // A new printer for each tribe, so that what one has printed does not shorten the next one's
    // tree.
    for (const TribeData* tribe : data.GetAllTribes()) TreePrinter(data, *tribe, out).Print();
}
