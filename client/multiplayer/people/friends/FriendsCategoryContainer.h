#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "logic/model/players/PlayerData.h"

class Control;
class HeaderRow;
class PlayerButton;
class Template;

/// A heading over a grid of faces with their names. Some of them may be dimmed; all can be pressed.
class FriendsCategoryContainer final : public Kind<FriendsCategoryContainer, UIBasicComponent> {
public:
    /// Who is dimmed. Unmigrated dims nobody.
    enum DisableFlags : int32_t { AlreadyFriend = 1, FriendRequestSent = 2, PickedForMatch = 4, Unmigrated = 8 };

    Ref<HeaderRow> header;
    Ref<Object> grid;
    const Template* playerButtonTemplate = nullptr;
    FIELDS_OF(FriendsCategoryContainer, header, grid, playerButtonTemplate)

    std::function<void(const PlayerData&)> selectCallback;
    int32_t disableFlags = 0;                  // before SetData
    std::function<bool(const Guid&)> isPicked; // for PickedForMatch

    /// Without a key there is no heading. The buttons that it has are used again, from the first on.
    void SetData(std::vector<PlayerData> entries, std::string headerKey, bool shouldSortData);
    const std::vector<PlayerData>& Data() const { return data; }
    /// Null when there is no such entry.
    Control* GetButton(int32_t index) const;
    void RefreshItems();
    void ClearButtons() { SetData({}, {}, false); }
    /// A finger or the mouse is down on one of them.
    bool IsPressed() const;

private:
    bool IsDimmed(const PlayerData& entry) const;
    void OnEntryClicked(int id);

    std::vector<Ref<PlayerButton>> buttons;
    std::vector<PlayerData> data; // one for each
};
