#pragma once

#include "tools/artist/pictures/Atelier.h"

/// The game builds names from what it wants to show: a base, then tribe and skin. Every such name must find a picture.

/// The most particular picture for a tribe and a skin, either of which may be empty, as the game looks it up; empty when there is none.
std::string FindPicture(const Atelier& atelier, const std::string& base, const std::string& tribe, const std::string& skin);

/// All that the game asks for and nobody has drawn, for every tribe in every skin.
std::vector<std::string> MissingPictures(const Atelier& atelier);
