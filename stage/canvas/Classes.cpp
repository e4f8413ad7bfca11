#include "stage/canvas/Classes.h"

#include "stage/canvas/Clip.h"
#include "stage/canvas/Fit.h"
#include "stage/canvas/Grid.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/Pointing.h"
#include "stage/canvas/PullToRefresh.h"
#include "stage/canvas/Row.h"
#include "stage/canvas/Sizes.h"
#include "stage/canvas/Slider.h"
#include "stage/canvas/TextField.h"
#include "stage/core/Template.h"

void KnowCanvas()
{
    Know<Box, Canvas, Clip, Column, Fit, Grid, Group, Image, Label, Row, Sizes>();
    Know<Control, Pointing, PullToRefresh, Scrollbar, Scroller, Slider, TextField>();
}
