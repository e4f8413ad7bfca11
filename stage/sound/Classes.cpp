/*
 * Registers Voice, so that templates can name it.
 */
#include "stage/sound/Classes.h"

#include "stage/core/Template.h"
#include "stage/sound/Voice.h"

void KnowSound() { Know<Voice>(); }
