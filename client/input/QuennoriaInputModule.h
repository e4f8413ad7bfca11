#pragma once

#include "stage/canvas/controls/Pointing.h"

/// The game's Pointing: it moves the pad's cursor first, and takes that for the mouse while a pad is used.
class QuennoriaInputModule : public Kind<QuennoriaInputModule, Pointing> {
public:
    bool TakesPress(const Object& hit) const override;
    void OnCreated() override;

protected:
    void Process() override;
};
