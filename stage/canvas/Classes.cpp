#include "stage/canvas/Classes.h"

#include "stage/canvas/Clip.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/canvas/controls/Slider.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/canvas/layout/Fit.h"
#include "stage/canvas/layout/Grid.h"
#include "stage/canvas/layout/Row.h"
#include "stage/canvas/layout/Sizes.h"
#include "stage/core/Template.h"

void KnowCanvas()
{
    Know<Box, Canvas, Clip, Column, Fit, Grid, Group, Image, Label, Row, Sizes>();
    Know<Control, Pointing, PullToRefresh, Scrollbar, Scroller, Slider, TextField>();
}
