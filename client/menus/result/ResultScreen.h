#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "client/ui/screens/UIBasicComponent.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class ButtonRow;
class Image;
class ResultHeaderContainer;
class Scroller;
class Template;
struct MatchResult;
struct ResultRow;
struct ScoreDetails;
enum class Buttons : int32_t;

/// How the match went: a wreath, and beside it an account that is counted up row by row. It lies over everything of the level but
/// the popups, is none of the stack's screens, and stays until the player goes back to the menu.
///
///     ResultScreen::Show(hasWon, scoreDetails, winnerId);    // before the records are written: it compares with them
///
/// What it says is decided in MatchResult.h.
class ResultScreen final : public Kind<ResultScreen, UIBasicComponent>, public ISelectableContainer {
public:
    Ref<Image> bg;
    Ref<ResultHeaderContainer> headerContainer;
    Ref<Scroller> scroller;
    Ref<Box> container; // of the rows
    Ref<ButtonRow> buttonRow, serverConsentButtonRow, connectionInfoButtonRow;
    const Template *statsRowPrefab = nullptr, *starContainerPrefab = nullptr;
    std::string winMusic, looseMusic;
    FIELDS_OF(ResultScreen, bg, headerContainer, scroller, container, buttonRow, serverConsentButtonRow, connectionInfoButtonRow,
              statsRowPrefab, starContainerPrefab, winMusic, looseMusic)

    static inline Ref<ResultScreen> instance;

    /// Of the open match. The session may end right afterwards.
    static void Show(bool hasWon, const ScoreDetails& scoreDetails, uint8_t winnerId);
    static void Hide();
    static bool IsShowing() { return instance && instance->object.IsActiveInTree(); }

    /// Null until a button has appeared.
    Control* DefaultSelectable() override { return defaultSelectable.Get(); }
    void SetDefaultSelectable(Control* control) override { defaultSelectable = control; }
    Control* CurrentSelectable() override { return currentSelectable.Get(); }
    void SetCurrentSelectable(Control* control) override { currentSelectable = control; }
    Control* GetDefaultSelectableOrFallback() override { return DefaultSelectable(); }
    Control* GetCurrentSelectableOrFallback() override;

    void Init() override;
    void OnDisabled() override;

private:
    Ref<Control> defaultSelectable, currentSelectable;
};
