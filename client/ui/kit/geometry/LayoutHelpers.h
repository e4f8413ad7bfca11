#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/text/Label.h"

/// How large a text wants to be with its letters and, if it wraps, in its width.
namespace TextFieldExtensions {
inline Vec2 GetTextFieldSize(const Label& label) { return {label.Measure(0).preferred, label.Measure(1).preferred}; }
} // namespace TextFieldExtensions

/// Where something ends that hangs by its upper left corner: the next one begins there. A text ends with its last line, not with
/// its box.
namespace LayoutHelperExtensions {

inline float GetBottomAnchoredY(const Box& box) { return box.position.y - box.size.y; }
inline float GetRightAnchoredX(const Box& box) { return box.position.x + box.size.x; }
inline float GetBottomAnchoredY(const Label& label)
{
    return label.object.Get<Box>()->position.y - TextFieldExtensions::GetTextFieldSize(label).y;
}
inline float GetRightAnchoredX(const Label& label)
{
    return label.object.Get<Box>()->position.x + TextFieldExtensions::GetTextFieldSize(label).x;
}

} // namespace LayoutHelperExtensions

/// For setters that do something only when the value is another one: stores it, and tells whether it was.
namespace QuenUISetPropertyUtility {

template<class T> bool SetStruct(T& current, const std::type_identity_t<T>& value)
{
    if (current == value) return false;
    current = value;
    return true;
}
template<class T> bool SetClass(T& current, const std::type_identity_t<T>& value) { return SetStruct(current, value); }
inline bool SetColor(Color& current, const Color& value) { return SetStruct(current, value); }

} // namespace QuenUISetPropertyUtility
