#pragma once

/// The words `setup` and `seats`, which lead scripts to menus that lie behind others (docs/scripts.md).
void AddMenuWords();
