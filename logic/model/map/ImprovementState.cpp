/*
 * Changes the state of one improvement and turns it into bytes and back. Cities, growing buildings
 * and bridges share the same fields, so the type decides what level means. Writing and reading
 * follow one list of fields and must treat the name alike.
 */
#include "logic/model/map/ImprovementState.h"

#include "logic/model/GameState.h"
#include "logic/model/support/ArrayExtensions.h"

bool ImprovementState::HasEffect(ImprovementEffect effect) const { return ArrayExtensions::Contains(effects, effect); }

void ImprovementState::AddEffect(ImprovementEffect effect) { ArrayExtensions::AddOnce(effects, effect); }

void ImprovementState::RemoveEffect(ImprovementEffect effect) { ArrayExtensions::Remove(effects, effect); }

void ImprovementState::AddPopulation(int16_t amount)
{
    // Both change by the same amount, but LevelUp later takes from xp alone, so population stays
    // the running total. A negative amount lowers both.
    population = static_cast<int16_t>(population + amount);
    xp = static_cast<int16_t>(xp + amount);
}

int32_t ImprovementState::GetAge(const GameState& state) const { return static_cast<int32_t>(state.CurrentTurn) - founded; }

bool ImprovementState::GetIsBridgeHorizontal() const
{
    if (type == ImprovementData::Type::Bridge) return level == 1;
    Log::Warning("Only Bridges can have horizontal/vertical, this is {0}", type);
    return false;
}

void ImprovementState::SetIsBridgeHorizontal(bool horizontal)
{
    if (type == ImprovementData::Type::Bridge)
        level = horizontal;
    else
        Log::Warning("Cannot set horizontal on a non-brigde improvement, this is {0}", type);
}

// A truth value tells whether there is a name.

void ImprovementState::Serialize(ByteWriter& writer, int32_t version) const
{
    WriteFields(writer, *this, version, Except(&ImprovementState::name, [&](const std::string& text) {
                    writer.WriteBool(!text.empty());
                    if (!text.empty()) writer.WriteText(text);
                }));
}

void ImprovementState::Deserialize(ByteReader& reader, int32_t version)
{
    // The truth value has to be read first: no text follows a false one, and reading it anyway
    // would eat the bytes of the next field.
    ReadFields(reader, *this, version,
               Except(&ImprovementState::name, [&](std::string& text) { text = reader.ReadBool() ? reader.ReadText() : ""; }));
}
