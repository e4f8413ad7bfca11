#pragma once

class Tile;
class Unit;

/// What turns taps on the map into selections; it hears when the map changes what is selected.
struct IMapControl {
    virtual ~IMapControl() = default;

    /// Null selects no unit.
    virtual void SelectUnit(Unit*) {}
    /// For its next order, unless the player has reached for another one while the last was being shown.
    virtual void Reselect(Unit&) {}
    virtual void ClearSelection() {}
    /// Where keys and pad are on the map; null for nowhere. The camera shows it, if told so also from behind the bars of the HUD.
    virtual void SetMarkedTile(Tile*, bool) {}
    virtual Tile* MarkedTile() const { return nullptr; }
    /// Or else where keys begin: on the player's capital.
    virtual Tile* TileToMark() const { return nullptr; }
    virtual bool HasKeys() const { return false; } // it is they who move that mark now

    /// True when the unit was selected and its selection has been drawn anew.
    virtual bool TryUpdateSelection(Unit&) { return false; }
    virtual bool TryDeselectUnit(Unit&) { return false; }
    virtual void UpdateAfterMapRefresh() {}
};
