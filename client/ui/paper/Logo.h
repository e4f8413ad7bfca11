#pragma once

#include "stage/canvas/text/Label.h"
#include "stage/draw/SpriteRef.h"
#include "stage/draw/Triangles.h"

/// A letter on a sheet of its own form, which sways on its thread. It is ornament, and no text that has to come to rest.
class LogoLetter final : public Kind<LogoLetter, Label> {
public:
    Color below;     // of a second sheet that shows under the first
    float phase = 0; // of its swaying, from 0 to 1

    void Build(Triangles& triangles) const override;
    Rect Extent() const override;
    void Update() override;

private:
    mutable Triangles face; // written anew in every frame, in the same memory
};

/// The game's name in paper letters that hang into its box from far above: kit/widgets/Logo. A star is the dot of the i.
class Logo final : public Kind<Logo> {
public:
    float letterSize = 150;
    Color letter, sheet, below;
    SpriteRef thread, star;
    FIELDS_OF(Logo, letterSize, letter, sheet, below, thread, star)

    void OnCreated() override;

private:
    LogoLetter& Hang(const char* sign, float size);
};
