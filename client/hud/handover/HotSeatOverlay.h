#pragma once

#include "base/Token.h"
#include "client/assets/SpriteHandle.h"
#include "client/ui/screens/UIScreenBase.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Template.h"

struct PlayerState;

/// The curtain behind which a shared device changes hands: a starry night with the next player's head, name and one button. For a
/// computer player there are only the stars. It knows nothing of turns; PassPlayerReaction gives it the player and what is to happen.
///
/// Each callback runs at most once. In a scene without a curtain nothing is kept, and it is never active.
class HotSeatOverlay final : public Kind<HotSeatOverlay, UIScreenBase> {
public:
    using Callback = std::function<void()>;

    Ref<Group> bg;
    const Template* starPrefab = nullptr;
    Ref<Object> contentContainer; // shown only once nothing shines through
    Ref<Image> faceIcon, ribbon;
    Ref<Label> nameLabel;
    Ref<UIButtonBase> startButton;
    FIELDS_OF_DERIVED(HotSeatOverlay, UIScreenBase, bg, starPrefab, contentContainer, faceIcon, ribbon, nameLabel, startButton)

    /// It is shut, and has not begun to open.
    static bool IsActive() { return instance && instance->isActive; }
    /// Without one it is the local player's.
    static void SetPlayer(const PlayerState& player);
    /// Start was pressed, or it is hidden at once.
    static void SetContinueCallback(Callback callback) { Set(&Wishes::continueCallback, std::move(callback)); }
    static void SetShowCompleteCallback(Callback callback) { Set(&Wishes::showCompleteCallback, std::move(callback)); }
    /// It has faded away.
    static void SetHideCompleteCallback(Callback callback) { Set(&Wishes::hideCompleteCallback, std::move(callback)); }
    /// The match is left from here.
    static void SetExitCallback(Callback callback) { Set(&Wishes::exitCallback, std::move(callback)); }

    void ContinueClicked();

    void Init() override;
    void Show(bool instant) override;
    void Hide(bool instant) override;
    void OnBack() override { OnExitClicked(); }

protected:
    void SubscribeButtonsEvents() override;
    void UnsubscribeButtonsEvents() override;

private:
    /// Of one hand-over.
    struct Wishes {
        std::optional<uint8_t> playerId;
        Callback continueCallback, showCompleteCallback, hideCompleteCallback, exitCallback;
    };

    static void Set(Callback Wishes::*which, Callback callback);
    void RunOnce(Callback Wishes::*which);
    const PlayerState& Player() const;
    void StrewStars();
    void ShowInternal(bool instant);
    void HideInternal(bool instant);
    void Fade(float alpha, void (HotSeatOverlay::*then)());
    void OnShowComplete();
    void OnHideComplete();
    void OnExitClicked();
    void StartButtonOnClicked(int, const Pointer*) { ContinueClicked(); }
    void SetFaceIcon(const Sprite* sprite);
    void ResetScreen() { wishes = {}; }

    Wishes wishes;
    Tween fadeTween;
    SpriteHandle faceSpriteHandle;
    Token mapBlock;
    bool isActive = false;
    static inline Ref<HotSeatOverlay> instance;
};
