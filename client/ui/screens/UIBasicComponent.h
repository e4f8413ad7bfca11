#pragma once

#include "stage/canvas/Box.h"

/// A part of the interface that its manager sets up and takes down: a screen, a popup, a bar. Who overrides Init or DeInit calls
/// the one here.
class UIBasicComponent : public Kind<UIBasicComponent> {
public:
    bool Initialized = false;

    virtual void Init() { Initialized = true; }
    virtual void DeInit() { Initialized = false; }

    /// The box of its object; throws when there is none.
    Box& rectTransform() const
    {
        if (!m_rectTransform) m_rectTransform = object.Get<Box>();
        return *m_rectTransform;
    }

private:
    mutable Ref<Box> m_rectTransform;
};
