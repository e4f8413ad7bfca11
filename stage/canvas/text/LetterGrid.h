#pragma once

#include <memory>

class Texture;

/// A page of letters that are all as wide as each other, each in a cell of its own: from the space (32) to "ÿ" (255), row by row.
/// What no letter belongs to shows a question mark.
std::shared_ptr<Texture> MakeLetterGrid(int columns, int cellWidth, int cellHeight);
