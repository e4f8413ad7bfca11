#pragma once

#include "client/competitive/tournaments/TournamentManager.h"
#include "client/multiplayer/matches/rows/MatchRow.h"
#include "client/ui/widgets/UIValueBoxWidget.h"

/// What the rows of tournaments and queues share: a logo, a counter beside the sheet, which opens them as well, and texts
/// that follow the clock.
class EventRow : public MatchRow {
public:
    static constexpr float TIME_UPDATE_INTERVAL = 1;

    Ref<UIValueBoxWidget> joined;
    Ref<Object> officialBadge;
    SpriteRef basicTournamentSprite, officialTournamentSprite;
    FIELDS_OF_DERIVED(EventRow, MatchRow, joined, officialBadge, basicTournamentSprite, officialTournamentSprite)

    /// Null for our own logo.
    void SetTournamentIcon(const Sprite* logo);
    /// Shows its record again, as of now.
    virtual void RefreshRow() = 0;

    void OnCreated() override;
    void Update() override;

protected:
    virtual bool IsOfficial() const { return false; }
    void ShowCounter(std::string value, bool countsConfirmed, bool isGreen);

private:
    float updateTimer = 0;
};

/// A tournament: when it starts, and how many have joined or confirmed. It is blue while it waits for the player to confirm.
class TournamentInfoRow final : public Kind<TournamentInfoRow, EventRow> {
public:
    void SetData(SharedTournament tournament);
    void RefreshRow() override;
    void GetChallengermodeApp() const;

private:
    void Open() override;
    bool IsOfficial() const override { return tournamentViewModel && tournamentViewModel->OfficialTournament; }

    SharedTournament tournamentViewModel;
};

/// A queue: how many wait, and for how long the player has, or has left to answer.
class TournamentMatchmakingInfoRow final : public Kind<TournamentMatchmakingInfoRow, EventRow> {
public:
    void SetData(SharedQueue queue);
    void RefreshRow() override;

private:
    void Open() override { ShowTournamentInfo(); }
    Task<> ShowTournamentInfo();

    SharedQueue matchmakingTournamentViewModel;
};
