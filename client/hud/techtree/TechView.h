#pragma once

#include "client/hud/techtree/TechItem.h"
#include "client/ui/screens/UIScreenBase.h"
#include "stage/canvas/controls/Scroller.h"

struct TribeData;

/// The tree of knowledge: all that the local player's tribe can learn, grown outward from its head. Children fan out around the
/// direction in which their parent lies, so other rules give another tree without anybody placing a node.
///
///     UIManager::Instance->ShowScreen(Screens::TechTree);
///     if (TechView* const tree = TechView::Current()) tree->SetDirty();      // its pictures have changed
class TechView final : public Kind<TechView, UIScreenBase> {
public:
    static constexpr float NODE_SPACE = 140, NODE_DIAMETER = 120; // from middle to middle, and across

    Ref<Label> infoText;
    const Template* nodeTemplate = nullptr;
    Ref<Scroller> scroller;
    Ref<Box> corner; // the room of the back button
    Ref<Box> techTreeContainer, lineContainer, nodeContainer;
    Vec2 scrollMargin{240, 400};                           // around the tree, on both sides together
    Ref<Object> moreLeft, moreRight, moreBelow, moreAbove; // arrows at the edges beyond which it goes on
    FIELDS_OF_DERIVED(TechView, UIScreenBase, corner, infoText, nodeTemplate, scroller, techTreeContainer, lineContainer,
                      nodeContainer, scrollMargin, moreLeft, moreRight, moreBelow, moreAbove)

    /// The states are new, or a branch has been built.
    Event<TechView&> OnItemsRefreshed;

    /// The one of this level, also while it is hidden; null in the menus.
    static TechView* Current();
    static Vec2 GetPosFromAngle(float angle, float distance);

    /// Those of the tree as it was last built: the root first, each before its children.
    std::vector<TechItem*> Items() const;
    /// Null when the tribe has no such technology.
    TechItem* FindItem(TechData::Type type) const;

    /// The next UpdateTechView builds it anew.
    void SetDirty() { isDirty = true; }
    void UpdateTechView();
    void RefreshTechItems();
    /// All but these look closed, until the next refresh.
    void ForceBlockTechnologies(const std::vector<TechData::Type>& exceptionsList);
    void UpdateInfoText();

    void Show(bool instant) override;
    void Hide(bool instant) override;
    void OnBack() override;
    void OnScreenUpdated() override;
    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }
    void LateUpdate() override;

private:
    void Build();
    void CreateNode(const TechData& data, TechItem& parentItem, float angle);
    TechItem& CreateTechItem(const TechData& data, TechItem* parentItem, float angle);
    TechItem& GetTechItem();
    void PlaceBackButton();
    Rect FreeView() const;
    Vec2 OpeningPlace() const;
    Rect PlaceOf(const Object& part) const;
    bool ShowsAll() const;
    void FitTree();
    void UpdateTreeSize();
    void ShowWhereItGoesOn() const;
    bool GiveWay(const Object& arrow, Vec2 edge) const;
    bool IsOfAnotherPlayer() const;
    void OnTurnEnded();
    void OnRefreshAllTech();

    Rect treeRect; // around all discs, at their full size
    float treeScale = 1;
    std::vector<Ref<TechItem>> items;
    size_t currTechIdx = 0; // afterwards, how many of them are in use
    uint8_t lastPlayer = 0;
    const TribeData* lastTribe = nullptr; // another one also under other rules
    bool isDirty = false;
    std::vector<Subscription> heard;
};
