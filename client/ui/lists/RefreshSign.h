#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/controls/PullToRefresh.h"

/// Stands beside a PullToRefresh. Its sign grows in the gap over the list while that is pulled, and turns while it loads.
class RefreshSign final : public Kind<RefreshSign> {
public:
    Ref<Box> sign;
    FIELDS_OF(RefreshSign, sign)

    void LateUpdate() override;
};
