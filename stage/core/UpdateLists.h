#pragma once

#include "stage/core/Component.h"

#include <vector>

/// The rounds of a frame in which components hear OnStarted, Update and LateUpdate. Only those are visited whose class overrides
/// the hook and who are switched on: the rest costs nothing.
///
/// A round goes to those who were on when it began and still are when their turn comes.
class UpdateLists {
public:
    /// It has been switched on.
    static void Enter(Component& component);
    /// Somebody has been switched off.
    static void Leave() { haveSomeLeft = true; }

    /// OnStarted, also for those who come meanwhile. False when there was nobody.
    static bool Start();
    static void Update() { updating.Go(&Component::Update); }
    static void UpdateLate() { updatingLate.Go(&Component::LateUpdate); }

    /// Before the memory of the gone goes.
    static void Tidy();

private:
    struct Round {
        const uint8_t bit;
        std::vector<Component*> listed, newcomers;

        void Add(Component& component);
        void Tidy();
        void Go(void (Component::*hook)());
    };

    static void EnterUpdates(Component& component);

    static Round starting, updating, updatingLate;
    static bool haveSomeLeft;
};
