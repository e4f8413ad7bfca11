/*
 * Saves and loads both summaries as blocks. They nest: PlayerSummaries is a field of the match, so
 * the block of each player lies within the block of the match.
 */
#include "logic/model/GameStateSummary.h"

void GamePlayerSummary::Serialize(ByteWriter& writer, int32_t version) const
{
    writer.WriteBlock([&] { WriteFields(writer, *this, version); });
}

void GamePlayerSummary::Deserialize(ByteReader& reader, int32_t version)
{
    ByteReader block = reader.ReadBlock();
    ReadFields(block, *this, version);
}

void GameStateSummary::Serialize(ByteWriter& writer, int32_t version) const
{
    writer.WriteBlock([&] { WriteFields(writer, *this, version); });
}

void GameStateSummary::Deserialize(ByteReader& reader, int32_t version)
{
    // Fields come from the block, not from the outer reader.
    ByteReader block = reader.ReadBlock();
    ReadFields(block, *this, version);
}
