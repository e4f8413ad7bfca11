#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/Image.h"

/// One of the week's seven days: a ring while its attempt is under way, a dot once that has ended.
class WeeklyViewerSegmentView final : public Kind<WeeklyViewerSegmentView> {
public:
    enum class DotType { None, Filled, Outline };

    Ref<Image> background, dotSolid, dotOutline;
    FIELDS_OF(WeeklyViewerSegmentView, background, dotSolid, dotOutline)

    void SetColors(Color paper, Color dot)
    {
        background->SetTint(paper);
        dotSolid->SetTint(dot);
        dotOutline->SetTint(dot);
    }
    void SetDotType(DotType type)
    {
        dotSolid->object.SetActive(type == DotType::Filled);
        dotOutline->object.SetActive(type == DotType::Outline);
    }
    /// In the box above.
    float CenterX() const
    {
        const Box& box = *object.Get<Box>();
        const Rect row = box.Parent()->Local();
        return row.x + row.width * (box.anchorMin.x + box.anchorMax.x) / 2 + box.position.x;
    }
};
