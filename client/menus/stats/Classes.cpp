#include "client/menus/stats/Classes.h"

#include "client/menus/stats/rows/StatsRowView.h"
#include "stage/core/Template.h"

void KnowStats() { Know<StatsRowImageRef, StatsRowView>(); }
