#include "logic/NotBuilt.h"
#include "logic/model/GameStateSummary.h"

std::optional<GameStateSummary> GameStateSummary::FromGameStateByteArray(std::span<const uint8_t>, GameState*)
{
    throw NotBuilt("GameStateSummary::FromGameStateByteArray");
}
std::vector<uint8_t> GameStateSummary::ToSummaryByteArray(std::span<const uint8_t>)
{
    throw NotBuilt("GameStateSummary::ToSummaryByteArray");
}
