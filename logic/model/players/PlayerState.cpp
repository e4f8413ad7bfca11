/*
 * Holds the parts of a player that need more than its header: creation and destruction, the
 * checked setter for currency, looks and colour that depend on the game's skin or data, and saving
 * and loading by the shared field list.
 */
#include "logic/model/players/PlayerState.h"

#include "logic/ai/AIState.h"
#include "logic/ai/OpinionManager.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameSkin.h"
#include "logic/model/GameState.h"

// These four stand here because unique_ptr can destroy an AIState or OpinionManager only where the
// type is complete, and the header merely declares both.
PlayerState::PlayerState() : opinions(std::make_unique<OpinionManager>()) {}
PlayerState::PlayerState(PlayerState&&) noexcept = default;
PlayerState& PlayerState::operator=(PlayerState&&) noexcept = default;
PlayerState::~PlayerState() = default;

void PlayerState::SetCurrency(int32_t value)
{
    if (value < 0) Log::Error("Tried to set a negative currency for ID #{0}, {1}({2})!", Id, UserName, tribe);
    currency = std::max(value, 0);
}

SkinType PlayerState::GetVisualSkin() const { return GameSkin::HasGameSkin() ? GameSkin::skin() : skinType; }

// A handicap of 0 gives 2, 1 gives 1, and 2 or more gives 0.
int32_t PlayerState::GetStupidity() const { return AutoPlay ? std::max(0, 2 - handicap) : 0; }

int32_t PlayerState::GetPlayerColor(int32_t version, TribeData::Type tribe, SkinType skin)
{
    return GameState::FindGameLogicData(version).GetTribeColor(tribe, skin);
}

std::string PlayerState::ToString() const
{
    return Format("Player {0}:\t{1} ({2}{3}). {4}", Id, UserName, tribe,
                  tribeMix == TribeData::Type::None ? "" : Format(" & {0}", tribeMix),
                  AutoPlay ? Format("AI (Difficulty: {0})", handicap)
                           : Format("Human ({0})", AccountId ? AccountId->ToString() : ""));
}

void PlayerState::Serialize(ByteWriter& writer, int32_t version) const { WriteFields(writer, *this, version); }

void PlayerState::Deserialize(ByteReader& reader, int32_t version)
{
    ReadFields(reader, *this, version);
    // Must follow ReadFields, since the colour is worked out from the tribe and skin just read.
    if (color == -1) color = GetPlayerColor(version, tribe, skinType);
}
