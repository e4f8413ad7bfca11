/*
 * Matches a row of buttons to the links of a label, once a frame for as long as the label lives.
 * Place makes and moves the buttons, and DropFrom takes away those that no longer fit.
 */
#include "client/ui/text/LinkButtons.h"

#include "client/ui/text/RichTextExtension.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Waits.h"

Task<> LinkButtons::Keep(Maker make, float reserved, bool isHeader)
{
    constexpr float CHIP_HEIGHT = 28; // with the air between those of two lines
    const Ref<Label> label = object.Get<Label>();
    if (label) label->SetGapHeight(CHIP_HEIGHT);
    while (label) {
        // The label may go during either wait, so it is asked for again after both.
        co_await EndOfFrame();
        if (label && IsOn()) Place(*label, make, reserved, isHeader);
        co_await NextFrame();
    }
}

void LinkButtons::Place(const Label& label, const Maker& make, float reserved, bool isHeader)
{
    size_t count = 0;
    links = label.Links(); // making a button may lay the text out anew; the room of the last copy is used again
    for (const TextLink& link : links) {
        if (link.length == 0) continue;
        // Buttons are matched by their order. With A, B, C standing and A, C wanted, B and C are
        // dropped and C is made anew.
        if (count == buttons.size() || buttons[count].id != link.id || buttons[count].text != link.text) {
            DropFrom(count);
            buttons.push_back({link.id, link.text, make(link, object)});
        }
        Box* const box = buttons[count++].box.Get();
        if (!box) continue;
        const Vec2 origin = object.Get<Box>()->pivot;
        const Rect word = RichTextExtension::GetLocalBounds(label, link.first, link.length);
        // A word 100 wide with 20 reserved gets a box 120 wide whose middle lies 10 further left,
        // so the right edges meet.
        const Vec2 middle = word.Center() + Vec2{-reserved / 2, isHeader ? label.ShownFontSize() * 0.1f : 0};
        if (box->anchorMin != origin) box->SetAnchors(origin, origin);
        if (box->size.x != word.width + reserved) box->SetLength(0, word.width + reserved);
        if (box->position != middle) box->SetPosition(middle);
    }
    DropFrom(count);
}

void LinkButtons::DropFrom(size_t first)
{
    for (; buttons.size() > first; buttons.pop_back())
        if (buttons.back().box) buttons.back().box->object.Destroy();
}
