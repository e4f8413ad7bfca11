#include "stage/canvas/Classes.h"

#include "stage/canvas/Clip.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/HitArea.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/FocusScope.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/canvas/controls/Slider.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/canvas/layout/Fit.h"
#include "stage/canvas/layout/Grid.h"
#include "stage/canvas/layout/Row.h"
#include "stage/canvas/layout/Sizes.h"
#include "stage/core/Template.h"
#include "stage/core/TemplateRules.h"

namespace {

constexpr struct {
    const char *className, *word, *fields;
} SHORT_FORMS[] = {
    // As large as the box above; size=-32 then leaves a margin of 16.
    {"Box", "whole", "anchorMin=0 anchorMax=1 size=0"},
    // From end to end of one of its edges; size=(0 48) says how thick.
    {"Box", "alongTop", "anchorMin=(0 1) anchorMax=1 pivot=(0.5 1) size={x=0}"},
    {"Box", "alongBottom", "anchorMin=0 anchorMax=(1 0) pivot=(0.5 0) size={x=0}"},
    {"Box", "alongLeft", "anchorMin=0 anchorMax=(0 1) pivot=(0 0.5) size={y=0}"},
    {"Box", "alongRight", "anchorMin=(1 0) anchorMax=1 pivot=(1 0.5) size={y=0}"},
    // In a corner, or at the middle of an edge, from within.
    {"Box", "upperLeft", "anchorMin=(0 1) anchorMax=(0 1) pivot=(0 1)"},
    {"Box", "upper", "anchorMin=(0.5 1) anchorMax=(0.5 1) pivot=(0.5 1)"},
    {"Box", "upperRight", "anchorMin=1 anchorMax=1 pivot=1"},
    {"Box", "left", "anchorMin=(0 0.5) anchorMax=(0 0.5) pivot=(0 0.5)"},
    {"Box", "right", "anchorMin=(1 0.5) anchorMax=(1 0.5) pivot=(1 0.5)"},
    {"Box", "lowerLeft", "anchorMin=0 anchorMax=0 pivot=0"},
    {"Box", "lower", "anchorMin=(0.5 0) anchorMax=(0.5 0) pivot=(0.5 0)"},
    {"Box", "lowerRight", "anchorMin=(1 0) anchorMax=(1 0) pivot=(1 0)"},
    // The children become as large as they want to be; in a stack they also reach across it.
    {"Column", "sizes", "sizesWidth=yes sizesHeight=yes"},
    {"Column", "stack", "sizesWidth=yes sizesHeight=yes stretchesWidth=yes"},
    {"Row", "sizes", "sizesWidth=yes sizesHeight=yes"},
    {"Row", "stack", "sizesWidth=yes sizesHeight=yes stretchesHeight=yes"},
    // The pointer goes through it.
    {"Image", "passive", "catchesPointer=no"},
    {"Label", "passive", "catchesPointer=no"},
};

/// What would load, and then not be seen or not stand where the template says.
std::string FindCanvasFault(const Object& object, const Component* component)
{
    const Box* const box = object.Get<Box>();
    if (!component) return box && object.position != Vec2() ? "its Box places this object: say Box position=…" : "";
    if (dynamic_cast<const Box*>(component)) return component != box ? "this object has a Box already" : "";
    if (!dynamic_cast<const Graphic*>(component)) return "";
    const std::string name(component->GetClass().name);
    if (const Graphic* const first = object.Get<Graphic>(); first != component)
        return "this object shows its " + std::string(first->GetClass().name) + " already: put the " + name + " on a child";
    if (const auto* const label = dynamic_cast<const Label*>(component); label && !box)
        return label->layer == Layer() ? name + " needs a Box, or a layer if it stands in the world" : "";
    if (!box) return name + " needs a Box";
    const auto* const image = dynamic_cast<const Image*>(component);
    if (image && image->fill == ImageFill::Sliced && image->sprite && image->sprite->border == Edges())
        return "'" + image->sprite->name + "' has no border, so it cannot be sliced";
    return "";
}

} // namespace

void KnowCanvas()
{
    Know<Box, Canvas, Clip, Column, Fit, Grid, Group, HitArea, Image, Label, Row, Sizes>();
    Know<Control, FocusScope, Pointing, PullToRefresh, Scrollbar, Scroller, Slider, TextField>();
    for (const auto& [className, word, fields] : SHORT_FORMS) TemplateRules::AddShortForm(className, word, fields);
    TemplateRules::AddCheck(&FindCanvasFault);
}
