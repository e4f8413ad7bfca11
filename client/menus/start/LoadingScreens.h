#pragma once

#include "client/ui/screens/UIScreenBase.h"
#include "stage/core/Color.h"
#include "stage/motion/Tween.h"

class Group;
class Image;

/// Covers the menu until the game has started up, and then hands over to the start screen.
class StartMenuLoadingScreen final : public Kind<StartMenuLoadingScreen, UIScreenBase> {
public:
    Ref<Image> bg;
    FIELDS_OF_DERIVED(StartMenuLoadingScreen, UIScreenBase, bg)

    /// What the boot has left on the screen.
    static Color GetColor();

    void Show(bool instant) override;
    void OnButtonUp(Buttons) override {}

private:
    void OnStartupDone();

    static inline bool isFirstTime = true; // in this run
};

/// Covers a level until its map stands, and fades then, also when another screen has been asked for meanwhile.
class LoadingScreen final : public Kind<LoadingScreen, UIScreenBase> {
public:
    Ref<Group> cnvsGrp;
    float minShowTime = 2; // seconds
    FIELDS_OF_DERIVED(LoadingScreen, UIScreenBase, cnvsGrp, minShowTime)

    void ShowScreen(Screens screen, bool instant) override;
    void Show(bool instant) override;
    void Hide(bool instant) override;
    void OnButtonUp(Buttons) override {}

private:
    void OnMapLoaded();
    void FadeComplete();

    bool interupted = false; // it counts as hidden while it still fades
    double showTime = 0;
    Tween tween;
};
