#pragma once

#include "base/Journal.h"
#include "base/ThrowPlace.h"

/// Runs something that may fail in a program without faults: a file is damaged, the disk is full, a line has fallen. What it throws
/// becomes an error in the Journal, and false is returned. For what must never throw there is Journal::Guard, whose exceptions
/// end the game.
template<class F> bool Attempt(F&& run)
{
    try {
        run();
        return true;
    } catch (const std::exception& error) {
        Journal::Write(Journal::Kind::Error, Format("{0}", error), ThrowPlace(error));
        return false;
    }
}
