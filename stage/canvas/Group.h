#pragma once

#include "stage/canvas/Canvas.h"

/// Fades everything below its object, or takes it away from the pointer.
class Group final : public Kind<Group> {
public:
    float alpha = 1;
    bool interactive = true;    // controls below it can be used
    bool catchesPointer = true; // what is below it can be hit
    FIELDS_OF(Group, alpha, interactive, catchesPointer)

    void SetAlpha(float to) { Set(alpha, to); }
    void SetInteractive(bool to) { Set(interactive, to); }
    void SetCatchesPointer(bool to) { Set(catchesPointer, to); }

    void OnEnabled() override { Canvas::ChangeTree(object); }
    void OnDisabled() override { Canvas::ChangeTree(object); }

private:
    template<class T> void Set(T& value, T to)
    {
        if (std::exchange(value, to) != to) Canvas::ChangeTree(object);
    }
};
