#pragma once

#include "stage/canvas/controls/Scroller.h"

/// Lets people pull a list down to load it anew. It stands beside the list's Scroller.
class PullToRefresh final : public Kind<PullToRefresh> {
public:
    float distance = 80; // that it has to come down
    float room = 50;     // that stays open above the list until End
    FIELDS_OF(PullToRefresh, distance, room)

    Event<> OnFarEnough; // releasing it now would load
    Event<> OnCancelled; // no longer
    Event<> OnReleased;  // whoever loads calls End when it is done

    bool IsOpen() const { return isOpen; }
    void End();

    void LateUpdate() override;
    void OnDisabled() override;

private:
    void SetOpen(bool open);

    bool isFar = false, isOpen = false, wasDragging = false;
};
