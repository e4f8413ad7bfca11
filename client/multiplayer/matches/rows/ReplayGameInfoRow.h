#pragma once

#include "backend/records/Games.h"
#include "client/multiplayer/matches/rows/MatchRow.h"

/// A match that can be watched again: its name, when it ended and who won. The star beside it keeps it among the favourites.
class ReplayGameInfoRow final : public Kind<ReplayGameInfoRow, MatchRow> {
public:
    Ref<UIButtonBase> favoriteButton;
    Ref<Image> favoriteImage;
    SpriteRef favoriteIconOn, favoriteIconOff;
    FIELDS_OF_DERIVED(ReplayGameInfoRow, MatchRow, favoriteButton, favoriteImage, favoriteIconOn, favoriteIconOff)

    /// The server has taken the change.
    std::function<void()> OnFavoritedAction;

    void SetData(const GameSummaryViewModel& summary, bool isFavorite);
    Task<> OnFavoriteButtonClickedAsync();

    /// The star is no stop for the focus: the pad's cursor reaches it.
    Control* GetAccessorySelectable() override { return button(); }
    void OnCreated() override;

private:
    void Open() override;
    void ShowStar(bool isOn) { favoriteImage->SetSprite(isOn ? favoriteIconOn : favoriteIconOff); }

    GameSummaryViewModel summaryViewModel;
    bool favorite = false;
};
