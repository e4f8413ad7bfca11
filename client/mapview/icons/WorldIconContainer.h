#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "logic/model/map/WorldCoordinates.h"

class UIWorldIconBase;
class UIWorldScoreBase;
class WorldHealth;
struct ResourceEventData;

/// As what a gain is shown: in figures, as a picture, or both.
ENUMERATION(ScoreElementTypes, int32_t, None = 0, Label = 1, Icon = 2, IconWithLabel = 3);

/// Holds the numbers, stars and people that float over the map, on the world's canvas. Gains come by
/// ResourceEvents::OnAddResourceToUI; stars and people leave one by one, and each grant waits for the one before.
/// Without a container nothing is shown.
class WorldIconContainer : public Kind<WorldIconContainer, UIBasicComponent> {
public:
    // In tenths, as the match counts health.
    static void SpawnWorldDamage(WorldCoordinates coordinate, int32_t damage);
    static void SpawnWorldHeal(WorldCoordinates coordinate, int32_t healAmount);
    static void SpawnWorldEdgeDamage(WorldCoordinates coordinates);

    /// For developers: on the tile, or at the place of the world. Null where there is no pool of them.
    static UIWorldIconBase* GetTestIcon();
    static UIWorldIconBase* GetTestIcon(WorldCoordinates coordinates);
    static UIWorldIconBase* GetTestIcon(Vec2 position);

    /// It has arrived. After the last one the wallets are read anew.
    static void HideScore(UIWorldScoreBase& element);
    /// Some fly, or wait to.
    static bool HasActiveScoreAnimation();
    /// Those that wait never leave.
    static void CancelDelays();
    /// And nothing that floats over the map arrives: the wallets have to be read anew.
    static void Clear();

    void Init() override;
    void OnCreated() override { Init(); }
    void Update() override;

private:
    struct DelayedElement {
        Ref<UIWorldScoreBase> element;
        double time; // when it leaves
    };

    template<class T> static T* Take(std::string_view pool);
    static WorldHealth* GetWorldHealth(WorldCoordinates coordinate, std::string_view pool);
    static UIWorldScoreBase* GetScoreElement(ScoreElementTypes type);
    void OnAddResourceToUI(const ResourceEventData& data);
    void ShowScore(UIWorldScoreBase& element);
    void ShowDelayedScore(UIWorldScoreBase& element, float delay);
    float GetDelayAndUpdate(float delay);

    std::vector<DelayedElement> delayedElements; // the next one first
    std::vector<Ref<UIWorldScoreBase>> showingScores;
    double nextFreeResourceAnimationTime = 0;
    static inline Ref<WorldIconContainer> instance;
};
