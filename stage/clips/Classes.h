#pragma once

/// For templates: the classes that clips are made of, and the one that plays them.
void KnowClips();
