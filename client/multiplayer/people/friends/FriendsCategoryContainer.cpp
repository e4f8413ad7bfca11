/*
 * Keeps one button for each entry, so that the index of a button, its id and the index of its
 * person are the same number. SetData stores the entries, fits the count of buttons to them and
 * lets RefreshItems write the people onto the buttons. A press comes back with the id, which finds
 * the entry to hand to selectCallback.
 */
#include "client/multiplayer/people/friends/FriendsCategoryContainer.h"

#include "client/multiplayer/people/ObjectName.h"
#include "client/multiplayer/people/friends/FriendSort.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/lists/Rows.h"
#include "stage/core/Template.h"

void FriendsCategoryContainer::SetData(std::vector<PlayerData> entries, std::string headerKey, bool shouldSortData)
{
    data = std::move(entries);
    if (shouldSortData) FriendSort(data);
    header->object.SetActive(!headerKey.empty());
    if (!headerKey.empty()) header->label->SetKey(std::move(headerKey));

    // Surplus goes from the back, so the ids of the rest still match: from five buttons to three,
    // 4 and 3 go while 0 to 2 stay.
    for (; buttons.size() > data.size(); buttons.pop_back()) buttons.back()->object.Destroy();
    while (buttons.size() < data.size()) {
        PlayerButton& button = *playerButtonTemplate->Make(*grid).Get<PlayerButton>();
        button.id = static_cast<int>(buttons.size());
        button.OnClicked.Add(*this, [this](int id, const Pointer*) { OnEntryClicked(id); });
        buttons.emplace_back(button);
    }
    RefreshItems();
}

void FriendsCategoryContainer::RefreshItems()
{
    for (size_t i = 0; i < data.size(); ++i) {
        const PlayerData& entry = data[i];
        buttons[i]->object.name = ObjectNameOf(entry);
        buttons[i]->SetFriendData(entry);
        buttons[i]->SetPlayerButtonEnable(!IsDimmed(entry));
    }
}

bool FriendsCategoryContainer::IsDimmed(const PlayerData& entry) const
{
    // isPicked is called only with PickedForMatch set and may be empty otherwise. With flags of 3,
    // accepted friends and sent requests are dimmed.
    return ((disableFlags & PickedForMatch) && isPicked(entry.profile.id)) ||
           ((disableFlags & AlreadyFriend) && entry.state == PlayerData::State::Accepted) ||
           ((disableFlags & FriendRequestSent) && entry.state == PlayerData::State::SentRequest);
}

void FriendsCategoryContainer::OnEntryClicked(int id)
{
    const PlayerData entry = data.at(static_cast<size_t>(id)); // whoever hears of it may fill the grid anew
    // The callback is copied too, because a refill may assign selectCallback while the old one is
    // still running.
    if (const auto select = selectCallback) select(entry);
}

Control* FriendsCategoryContainer::GetButton(int32_t index) const
{
    return index >= 0 && index < std::ssize(buttons) ? buttons[static_cast<size_t>(index)]->button() : nullptr;
}

bool FriendsCategoryContainer::IsPressed() const
{
    return std::ranges::any_of(buttons,
                               [](const auto& button) { return button->buttonState == UIButtonBase::ButtonStates::Down; });
}
