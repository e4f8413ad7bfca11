#include "stage/canvas/Classes.h"

#include "stage/canvas/Clip.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/Label.h"
#include "stage/core/Template.h"

void KnowCanvas() { Know<Box, Canvas, Clip, Group, Image, Label>(); }
