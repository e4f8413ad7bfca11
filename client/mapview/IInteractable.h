#pragma once

/// What answers to a pointer on the map.
struct IInteractable {
    virtual ~IInteractable() = default;

    virtual void OnHoverStart() {}
    virtual void OnHoverEnd() {}
    virtual void OnPress() {}
    virtual void OnRelease() {}
};
