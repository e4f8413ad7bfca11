#pragma once

class Unit;

/// What turns taps on the map into selections; it hears when the map changes what is selected.
struct IMapControl {
    virtual ~IMapControl() = default;

    /// True when the unit was selected and its selection has been drawn anew.
    virtual bool TryUpdateSelection(Unit&) { return false; }
    virtual bool TryDeselectUnit(Unit&) { return false; }
    virtual void UpdateAfterMapRefresh() {}
};
