/*
 * Makes the types of the kit known to templates, one call of Know for each group, and then adds a
 * short form for PaperSheet. The groups follow the folders of the kit, and within each the names
 * are in alphabetical order. A new type needs its header above and its name in one of the lists.
 */
#include "client/ui/paper/Classes.h"

#include "client/ui/buttons/ButtonSprite.h"
#include "client/ui/buttons/FieldLook.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/buttons/UIIconButton.h"
#include "client/ui/buttons/UIToggleButton.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/lists/RefreshSign.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/ScrollerGradient.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/lists/StaggeredGridLayoutGroup.h"
#include "client/ui/lists/UICollapsableContainer.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/overlays/ScreenKeyboardManager.h"
#include "client/ui/overlays/ScreenManager.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/overlays/UISpinner.h"
#include "client/ui/paper/Entering.h"
#include "client/ui/paper/PaperSheet.h"
#include "client/ui/paper/ScreenLayout.h"
#include "client/ui/paper/Spinning.h"
#include "client/ui/paper/Stitches.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/popups/PopupLayout.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/PopupScroller.h"
#include "client/ui/popups/SpecialPopups.h"
#include "client/ui/widgets/AvatarView.h"
#include "client/ui/widgets/NotificationBadge.h"
#include "client/ui/widgets/QuennoriaInputTextField.h"
#include "client/ui/widgets/RadialRaycastableImage.h"
#include "client/ui/widgets/ResourceWidget.h"
#include "client/ui/widgets/Stars.h"
#include "client/ui/widgets/TribeInfoButton.h"
#include "client/ui/widgets/TribeRelationItem.h"
#include "client/ui/widgets/UIValueBoxWidget.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/layout/Sizes.h"
#include "stage/core/TemplateRules.h"

// Has to have run by the time a template that names one of these types is made, such as the
// Curtain from which UIBlackFader::Get takes its instance.
void KnowKit()
{
    Know<Entering, PaperSheet, ScreenLayout, Spinning, Stitches>();
    Know<ButtonGlyph, ButtonSprite, FieldLook, FocusFrame, PlayerButton, UIBasicButton, UIButtonBase, UIIconButton, UIImageButton,
         UILabelButton, UIPlainButton, UIRoundButton, UISkinButton, UITextButton, UIToggleButton>();
    // A UIHorizontalList needs its item and its strip known as well, for they are types of their
    // own. Its header only declares QuennoriaScrollRect, so the full type comes from the include
    // above.
    Know<ButtonRow, EmptySelectable, FaceRow, HeaderRow, ListNotice, QuennoriaScrollRect, RefreshSign, ScrollerGradient,
         ScrollingColumn, StaggeredGridLayoutGroup, UICollapsableContainer, UIHorizontalList, UIHorizontalListItem,
         UIHorizontalListStrip, UISpacer, ValueRow>();
    Know<AvatarView, DiplomacyGraphics, NotificationBadge, PlayerInfoIcon, QuennoriaInputTextField, RadialRaycastableImage,
         ResourceWidget, StarContainer, TribeButtonStar, TribeButtonStarContainer, TribeInfoButton, TribeRelationItem,
         UIValueBoxWidget>();
    Know<BasicPopup, DebugInfoPopup, DiplomacyPopup, IconPopup, PopupBase, PopupButtonContainer, PopupHeaderContainer,
         PopupLayout, PopupManager, PopupScroller, PopupScrollerContent, SendLogfilePopup, WhatsNewPopup>();
    // The two managers list no fields for a template to fill, unlike the curtain and the spinner,
    // whose parts are references.
    Know<ScreenKeyboardManager, ScreenManager, UIBlackFader, UISpinner>();
    // With this, passive on a PaperSheet stands for catchesPointer=no.
    TemplateRules::AddShortForm("PaperSheet", "passive", "catchesPointer=no");
}
