#pragma once

#include "client/mapview/icons/UIWorldIconBase.h"

/// An icon that stays at its place of the world, for trying out how those follow the camera.
class WorldTestIcon final : public Kind<WorldTestIcon, UIWorldIconBase> {
public:
    void Show() override
    {
        Kind::Show();
        SetKeepWorldPosition(true);
    }
};

/// Puts one after the other into the world.
class WorldIconTester final : public Kind<WorldIconTester> {
public:
    Vec2 position; // of the first one
    FIELDS_OF(WorldIconTester, position)

    void OnCreated() override;
};
