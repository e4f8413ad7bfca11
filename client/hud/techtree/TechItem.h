#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/ui/paper/PaperSheet.h"
#include "client/ui/popups/PopupBase.h"
#include "client/ui/text/TextLocalizer.h"
#include "client/ui/widgets/ResourceWidget.h"
#include "logic/data/TechData.h"
#include "stage/core/Template.h"

#include <functional>
#include <vector>

class TechPopup;

struct PlayerState;

/// One disc of the tree of knowledge: a technology with pictures of what it brings, in the colours of its state. Pressed, it tells
/// more and offers to research it. The one in the middle is the tribe's head, and leads back to the map.
class TechItem final : public Kind<TechItem> {
public:
    /// Unavailable: what leads to it is not known yet.
    NESTED_ENUMERATION(State, int32_t, None = 0, Unavailable = 1, Expensive = 2, Available = 3, Complete = 4);

    Ref<Object> bgContainer;
    Ref<PaperSheet> bg, outline;
    Ref<Image> emphase; // for whoever wants to point at it
    Ref<Box> iconContainer;
    Ref<TextLocalizer> label;
    Ref<ResourceWidget> resourceWidget;
    Ref<UIButtonBase> button;
    Ref<Object> head; // in the place of all that, on the root
    Ref<Image> headImage;
    const Template* lineTemplate = nullptr; // its first child runs from this node towards the parent
    FIELDS_OF(TechItem, bgContainer, bg, outline, emphase, iconContainer, label, resourceWidget, button, head, headImage,
              lineTemplate)

    // The screen sets these two
    Ref<Box> lineContainer;
    std::function<void()> closeTechTreeCallback;

    /// A picture of each thing that the technology brings to that player's tribe. They have no parent, and are the caller's.
    static std::vector<Box*> GetUnlockItems(const TechData& techData, const PlayerState& playerState, bool onlyPickFirstItem);
    /// The direction in which `from` lies as seen from `to`: degrees from 0 to below 360.
    static float GetAngle(Vec2 from, Vec2 to);

    /// As the tribe has it; null until it is set.
    const TechData* GetTechData() const { return data; }
    State GetState() const { return state; }
    bool Complete() const;
    bool isBasicNode() const { return !m_parentItem; }
    TechItem* Parent() const { return m_parentItem.Get(); }
    Box& rectTransform() const { return *object.Get<Box>(); }
    Rect Bounds() const;

    // ---- While the tree is built, in this order

    /// It has neither parent, children nor line any more.
    void Detach();
    void SetData(const TechData& data);
    /// Both stand at their places already.
    void AddChildItem(TechItem& item);
    void SetupComplete();
    void RefreshState(bool forceUnavaliable = false);

    /// How small the tree is shown. Its name stays legible, and its price as large as ever.
    void SetTreeScale(float scale);

    void ClearIconHolders();
    void OnClicked(int id, const Pointer* pointer);
    void OnResearchTech(int id, const Pointer* pointer);

    void OnCreated() override;
    void OnDisabled() override { closing.Stop(); }

private:
    void SetParent(TechItem& parent);
    void FitName();
    void ShowState();
    void ShowPopup();
    void FillPopup();
    PopupButtonData ResearchButton();
    void UpdatePopupData();
    void PopupHideCallback();

    float treeScale = 1;
    const TechData* data = nullptr; // of the rules, which outlive every match
    State state = State::Unavailable;
    Ref<TechItem> m_parentItem;
    std::vector<Ref<TechItem>> childItems;
    Ref<Graphic> line;
    std::vector<Ref<Object>> iconHolders;
    SpriteHandle headHandle;
    Tween closing;

    Ref<TechPopup> activePopup;
    State popupState = State::None; // of which it speaks
    uint8_t popupPlayer = 0;        // and to whom
    std::vector<Subscription> heardForPopup;
};
