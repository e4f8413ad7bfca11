#pragma once

#include "client/menus/stats/infobuttons/MatchInfoButtons.h"

// The info buttons of a tournament.

class TournamentGameModeButtonWrapper final : public Kind<TournamentGameModeButtonWrapper, GameModeButtonWrapper> {
protected:
    bool TellsMore() const override { return false; }
};

class TournamentGameSettingsButtonWrapper final : public Kind<TournamentGameSettingsButtonWrapper, MapSizeButtonWrapper> {};

/// All else. A link "TOURNAMENT_LINK" in its text opens the overview, and "TOURNAMENT_CONTACT_INFO" the address that it shows.
class MoreTournamentInfoButtonWrapper final : public Kind<MoreTournamentInfoButtonWrapper, InfoButtonWrapper> {
public:
    /// The text has tags: what others wrote has to pass through RichTextExtension::Plain.
    void SetData(std::string overviewUrl, std::string moreInfoContent);
    void OnButtonClicked(int id, const Pointer* pointer) override;
    void OnDescriptionTextClicked(const std::string& linkId, const std::string& linkText) const;

private:
    std::string overviewUrl, displayedInfo;
};

/// Opens the page that shows who plays whom.
class TournamentBracketButtonWrapper final : public Kind<TournamentBracketButtonWrapper, InfoButtonWrapper> {
public:
    void SetData(std::string url) { bracketUrl = std::move(url); }
    void OnButtonClicked(int id, const Pointer* pointer) override;

private:
    std::string bracketUrl;
};

/// How many may take part.
class TournamentSlotsButtonWrapper final : public Kind<TournamentSlotsButtonWrapper, InfoButtonWrapper> {
public:
    /// The description is shown as it is written.
    void SetData(uint32_t slots, std::string_view popupDescription);
    void OnButtonClicked(int id, const Pointer* pointer) override;

private:
    std::string popupDescription;
};

/// How far it has come.
class TournamentStateButtonWrapper final : public Kind<TournamentStateButtonWrapper, InfoButtonWrapper> {
public:
    void SetData(std::string_view state);
    void OnButtonClicked(int id, const Pointer* pointer) override;

private:
    std::optional<std::string> state;
};
