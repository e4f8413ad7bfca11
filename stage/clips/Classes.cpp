/*
 * Makes the four component classes of clips known in one call.
 */
#include "stage/clips/Classes.h"

#include "stage/clips/ClipPlayer.h"
#include "stage/clips/Entrance.h"
#include "stage/clips/Film.h"
#include "stage/clips/Sheet.h"

void KnowClips() { Know<ClipPlayer, Entrance, Film, Sheet>(); }
