/*
 * Passes the classes of screens, texts and kit to Know, in one call for each of these groups, when
 * KnowScreens is called.
 */
#include "client/ui/screens/Classes.h"

#include "client/ui/kit/Clickable.h"
#include "client/ui/kit/scrolling/ScrollRectCallbackHelper.h"
#include "client/ui/kit/scrolling/ScrollRectHighlightHelper.h"
#include "client/ui/kit/scrolling/UIScrollRectHelper.h"
#include "client/ui/screens/OffFocusPath.h"
#include "client/ui/screens/ScreenCover.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "client/ui/screens/UIInputBlocker.h"
#include "client/ui/screens/UINativeButtonCursorHelper.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/screens/UISafeArea.h"
#include "client/ui/screens/UIScreenBase.h"
#include "client/ui/text/InfoButtonManager.h"
#include "client/ui/text/TextLinkHelper.h"
#include "client/ui/text/TextLocalizer.h"

void KnowScreens()
{
    // The classes go in as template arguments, so a new one needs its declaration included above
    // and its name in one of these lists. UISafeAreaPreventer has no include under its own name;
    // its declaration comes with one of the other headers.
    Know<OffFocusPath, ScreenCover, UICanvasScalerHelper, UIInputBlocker, UINativeButtonCursorHelper, UINavigationManager,
         UISafeArea, UISafeAreaPreventer, UIScreenBase>();
    Know<InfoButtonManager, TextLinkHelper, TextLocalizer>();
    Know<Clickable, ScrollRectCallbackHelper, ScrollRectHighlightHelper, UIScrollRectHelper>();
}
