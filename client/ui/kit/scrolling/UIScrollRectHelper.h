#pragma once

#include "stage/core/Kind.h"

/// Stands beside a Scroller and takes its bars away where people use their fingers.
class UIScrollRectHelper final : public Kind<UIScrollRectHelper> {
public:
    void OnCreated() override;
};
