#pragma once

/// Warnings and errors for whoever has started the game by hand: the Journal itself prints nothing once somebody listens.
namespace Terminal {
void Open();
}
