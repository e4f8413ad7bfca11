#pragma once

#include "client/mapview/units/Unit.h"

/// Holds the parts of a long unit together: a picture that reaches from one part to the one in front of it.
class SegmentConnector : public Kind<SegmentConnector> {
public:
    Ref<Object> connector;
    FIELDS_OF(SegmentConnector, connector)

    Ref<Unit> master; // the part in front

    void Update() override;

private:
    Vec2 previousDiff;
};
