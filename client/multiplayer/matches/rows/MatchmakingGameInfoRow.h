#pragma once

#include "backend/records/Games.h"
#include "client/multiplayer/matches/rows/MatchRow.h"

class GameInfoTimer;

/// A search in a list: how many players it still lacks, and for how long it has been going on.
class MatchmakingGameInfoRow final : public Kind<MatchmakingGameInfoRow, MatchRow> {
public:
    Ref<GameInfoTimer> timer;
    FIELDS_OF_DERIVED(MatchmakingGameInfoRow, MatchRow, timer)

    void SetData(const MatchmakingGameSummaryViewModel& search);

protected:
    void Open() override;

private:
    MatchmakingGameSummaryViewModel summary;
};
