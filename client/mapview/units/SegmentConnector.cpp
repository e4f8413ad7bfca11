#include "client/mapview/units/SegmentConnector.h"

static constexpr float LENGTH = 1.7f; // of the picture when the parts are one unit apart

void SegmentConnector::Update()
{
    connector->SetActive(bool(master));
    if (!master) return;
    const Vec2 diff = object.WorldPosition() - master->object.WorldPosition(), change = diff - previousDiff;
    if (change.x * change.x + change.y * change.y < 1e-5f) return;
    previousDiff = diff;
    connector->SetAngle(diff.Angle());
    connector->SetScale({diff.Length() * LENGTH, 1});
}
