#pragma once

#include "base/Task.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/text/Paragraph.h"

#include <functional>
#include <string>
#include <vector>

class Label;

/// Stands beside a label and keeps a button over each of its unseen links (RichTextExtension::GetLinkedText), however the text is
/// laid out. They lie in the label's own places, which hold also while a popup around it has the scale 0.
class LinkButtons final : public Kind<LinkButtons> {
public:
    /// Makes the button for a link as a child of the parent; null for a link that gets none.
    using Maker = std::function<Box*(const TextLink& link, Object& parent)>;

    /// From the end of this frame on. Each button is so much wider than its word, to the left; in a header it lies a little higher.
    Task<> Keep(Maker make, float reserved, bool isHeader);
    /// They are made anew at the end of the frame.
    void Clear() { DropFrom(0); }

    void OnDestroyed() override { Clear(); }

private:
    void Place(const Label& label, const Maker& make, float reserved, bool isHeader);
    void DropFrom(size_t first);

    struct Button {
        std::string id, text;
        Ref<Box> box;
    };
    std::vector<Button> buttons;
    std::vector<TextLink> links;
};
