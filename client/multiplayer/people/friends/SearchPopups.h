#pragma once

#include "base/Guid.h"
#include "base/SmallMap.h"
#include "client/ui/popups/BasicPopup.h"

class FriendsCategoryContainer;
class TextField;
struct PlayerData;

/// A field and a button with which other players are found, one request at a time. It closes once somebody whom it has found has
/// been asked to be a friend, or has been picked.
class SearchPopup : public Kind<SearchPopup, BasicPopup> {
public:
    Ref<TextField> inputfield;
    std::string descriptionKey;
    FIELDS_OF_DERIVED(SearchPopup, BasicPopup, inputfield, descriptionKey)

    /// For one showing: a friend who is found can be picked.
    std::function<void(const PlayerData&)> PlayerPickedCallback;

    void Init() override;
    using BasicPopup::Show;
    void Show(Vec2 origin) override;
    void ResetPopup() override;
    Control* GetStandardDefault() override;

protected:
    /// Whether that can be searched for.
    virtual bool Qualifies(const std::string&) const { return false; }
    virtual Routine LoadSearchResult() { co_return; }
    virtual void OnInputChanged(const std::string& text);

    /// While it is held the banner shows, and nothing else is searched.
    Token BeginSearch();
    UITextButton& SearchButton() const { return *Buttons().back(); }
    void OnShowFriendPopup(PlayerData found);
    /// It has the focus next, also if another popup lies over this one now.
    void Select(Control* control);

private:
    void OnSearch();

    bool isSearching = false;
};

/// By a part of the name, or by a whole friend code.
class SearchFriendPopup final : public Kind<SearchFriendPopup, SearchPopup> {
public:
    static constexpr size_t MIN_LETTERS = 2;

    Ref<FriendsCategoryContainer> friendsCategory;
    Ref<Object> noResultContainer;
    FIELDS_OF_DERIVED(SearchFriendPopup, SearchPopup, friendsCategory, noResultContainer)

    /// Who is among these is no longer among the results.
    void Refresh(const SmallMap<Guid, PlayerData>& friendDatas);

    void Init() override;
    void ResetPopup() override;

protected:
    bool Qualifies(const std::string& text) const override;
    Routine LoadSearchResult() override;

private:
    void ClearList();
    void ShowResults(std::vector<PlayerData> results);
};

/// By the code from somebody's profile; who has it is shown at once.
class SearchFriendCodePopup final : public Kind<SearchFriendCodePopup, SearchPopup> {
public:
    static constexpr size_t MAX_LETTERS = 10, FRIEND_CODE_INPUT_LENGTH = MAX_LETTERS + 1;

    /// The first ten letters, with a dash in their middle.
    static std::string FilteredInputString(std::string_view text);

protected:
    bool Qualifies(const std::string& text) const override;
    Routine LoadSearchResult() override;
    void OnInputChanged(const std::string& text) override;
};
