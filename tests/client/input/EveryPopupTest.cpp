/*
 * Opens each popup named in the Popups data over a match and checks that it can be left and that
 * keys find its buttons. Open fills and shows a popup, and Take, Accept and GoBack turn a Hand
 * into the input that belongs to it. Popups come from pools, so each round removes those of the
 * round before, and Take comes before Open so that its input does not reach the new popup.
 */
#include "backend/records/Lobby.h"
#include "client/multiplayer/people/friends/InvitePopup.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/TextField.h"
#include "tests/client/hud/HudTest.h"
#include "tests/client/input/HandsTest.h"

namespace every_popup_test {

/// One from each pool, with two buttons where it has none of its own, over a match.
class EveryPopup : public HudTest {
protected:
    struct Table {
        SmallMap<std::string, std::string> templates;
        FIELDS_OF(Table, templates)
    };

    static PopupBase& Open(const std::string& id)
    {
        PopupBase& popup = PopupManager::GetPopup(id);
        if (auto* const invitation = dynamic_cast<InvitePopup*>(&popup))
            invitation->SetData({.Participators = std::vector<ParticipatorViewModel>(), .Bots = std::vector<int32_t>()}, 4);
        // Two buttons, so that the test of the way from one button to the other does not skip this
        // popup.
        if (auto* const basic = dynamic_cast<BasicPopup*>(&popup))
            basic->SetButtonData({{"buttons.back"}, {"buttons.ok", PopupButtonData::States::Selected}});
        popup.Show();
        return popup;
    }
    static Vec2 PlaceOfBack(const PopupBase& popup)
    {
        // Needs a popup with at least one row and a button in it, since front() on an empty list
        // is undefined.
        return popup.object.Below<PopupButtonContainer>().front()->Buttons().front()->rectTransform().World().Center();
    }

    /// So that it is that hand's turn.
    void Take(Hand hand)
    {
        if (hand == Hand::Keys) Strike(Key::Down);
        if (hand == Hand::Pad) Strike(PadPart::North);
        if (hand == Hand::Mouse || hand == Hand::Finger) PressAt({5, 5}), Release();
    }
    // Does nothing for mouse and finger, which have no key to accept with.
    void Accept(Hand hand)
    {
        if (hand == Hand::Keys) Strike(Key::Return);
        if (hand == Hand::Pad) Strike(PadPart::South);
    }
    void GoBack(Hand hand, const PopupBase& popup)
    {
        if (hand == Hand::Keys) Strike(Key::Escape);
        if (hand == Hand::Pad) Strike(PadPart::East);
        if (hand == Hand::Mouse) PressAt(PlaceOfBack(popup)), Release();
        if (hand != Hand::Finger) return;
        const Vec2 place = PlaceOfBack(popup);
        Puppet::PutFinger(0, place), Step(2);
        Puppet::LiftFinger(0, place), Step(2);
    }
};

TEST_F(EveryPopup, CanBeLeftAtOnceByEachHandAndIsAnsweredOnlyOnceItHasGrown)
{
    OpenMatch();
    for (const auto& [id, name] : ReadData<Table>("Popups").templates)
        for (const Hand hand : ALL_HANDS)
            for (const bool waits : {false, true}) {
                SCOPED_TRACE(Format("{0} by {1}, {2}", id, int(hand), waits));
                const bool hasButtons = hand == Hand::Keys || hand == Hand::Pad;
                Take(hand);
                // An unskippable popup may still be showing from the round before.
                PopupManager::RemoveAllPopups();
                PopupBase& popup = Open(id);
                if (popup.fullscreenVariant && hasButtons) continue; // for phones, which have neither
                Run(0.05);
                popup.ReturnFocus(); // as when it is filled anew meanwhile
                Accept(hand);
                EXPECT_TRUE(popup.IsShowing()) << "a press too many";
                // Keys and pad also try to leave after 0.05 seconds, when waits is false. Mouse
                // and finger wait in both rounds.
                if (waits || !hasButtons) {
                    Run(0.4);
                    const Control* const first = popup.GetCurrentSelectableOrFallback();
                    ASSERT_TRUE(first);
                    if (hand == Hand::Keys) EXPECT_EQ(Focus::Selected(), first);
                    if (hand == Hand::Pad) EXPECT_TRUE(QuennoriaInput::Omnicursor().IsCursorAffixedToChildOf(first->object));
                }
                if (hasButtons && dynamic_cast<TextField*>(Focus::Selected())) GoBack(hand, popup); // only out of the field
                GoBack(hand, popup);
                // Being unskippable holds back only Escape and the pad's East. Mouse and finger
                // press the first button itself, which is an answer and closes the popup.
                const bool hasToAnswer = popup.IsUnskippable && hasButtons;
                EXPECT_EQ(popup.IsShowing(), hasToAnswer);
            }
}

TEST_F(EveryPopup, LetsKeysGoFromOneButtonToTheOtherWhateverStandsAbove)
{
    OpenMatch();
    for (const auto& [id, name] : ReadData<Table>("Popups").templates) {
        PopupManager::RemoveAllPopups();
        const PopupBase& popup = Open(id);
        Run(0.5);
        const std::vector<PopupButtonContainer*> rows = popup.object.Below<PopupButtonContainer>();
        // The order matters: front() needs a row, and the index 1 needs a second button. Popups
        // without an enabled pair are passed over.
        if (rows.empty() || rows.front()->Buttons().size() != 2 || !rows.front()->Buttons()[1]->ButtonEnabled()) continue;
        Control &left = *rows.front()->Buttons()[0]->button(), &right = *rows.front()->Buttons()[1]->button();
        EXPECT_EQ(left.Next(FocusDirection::Right), &right) << id;
        EXPECT_EQ(right.Next(FocusDirection::Left), &left) << id;
    }
}

} // namespace every_popup_test
