#pragma once

#include "client/ui/kit/Signal.h"
#include "stage/canvas/controls/Pointer.h"

class Box;

/// Lets any part of the interface be clicked. The end of a drag is no click.
class Clickable : public Kind<Clickable>, public OnClick {
public:
    Signal onClickedSignal;
    void Clicked(const Pointer& pointer) override
    {
        if (!pointer.isDragging) onClickedSignal.Dispatch();
    }
};

namespace RectTransformClickSignalFactory {
/// The same one each time; whoever fills a part anew clears it first.
Signal& GetOrCreateClickableSignal(Box& box);
} // namespace RectTransformClickSignalFactory
