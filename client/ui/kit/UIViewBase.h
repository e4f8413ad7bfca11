#pragma once

#include "stage/core/Kind.h"

/// A view that lays itself out once after a batch of changes:
///
///     class StatsRow : public Kind<StatsRow, UIViewBase> {
///     public:
///         void SetLabel(std::string text) { label->SetText(std::move(text)), enqueueReLayout = true; }
///     protected:
///         void InitInternal() override { … }
///         void RunLayoutInternal() override { … }
///     };
///
/// Whoever fills it calls Init before, and RunLayout afterwards.
class UIViewBase : public Component {
public:
    void Init()
    {
        if (!isInitiated) InitInternal();
        isInitiated = true;
    }
    void RunLayout(bool force = false)
    {
        if (std::exchange(enqueueReLayout, false) || force) RunLayoutInternal();
    }

protected:
    bool isInitiated = false;
    bool enqueueReLayout = false;

    virtual void InitInternal() = 0;
    virtual void RunLayoutInternal() = 0;
};
