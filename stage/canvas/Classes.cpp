#include "stage/canvas/Classes.h"

#include "stage/canvas/Clip.h"
#include "stage/canvas/Fit.h"
#include "stage/canvas/Grid.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/Row.h"
#include "stage/canvas/Sizes.h"
#include "stage/core/Template.h"

void KnowCanvas() { Know<Box, Canvas, Clip, Column, Fit, Grid, Group, Image, Label, Row, Sizes>(); }
