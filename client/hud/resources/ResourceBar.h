#pragma once

#include "client/hud/resources/ResourceContainers.h"
#include "client/ui/text/ResourceUtils.h"

class Group;
class TurnTimerContainer;
enum class Screens : int32_t;

/// The tab at the upper edge of a match: points, stars and turn of the player who looks, and the time that is left in a live
/// match. It shows the wallets and not the match, so its numbers grow as the stars land. It is seen over the map and over the tree
/// of knowledge.
class ResourceBar final : public Kind<ResourceBar, UIBasicComponent> {
public:
    static constexpr float COVERED_HEIGHT = 75;

    Ref<Box> tab; // what is seen of it
    Ref<ScoreContainer> scoreContainer;
    Ref<CurrencyContainer> currencyContainer;
    Ref<TurnsContainer> turnsContainer;
    Ref<TurnTimerContainer> turnTimerContainer;
    Ref<Group> canvasGroup;
    FIELDS_OF(ResourceBar, tab, scoreContainer, currencyContainer, turnsContainer, turnTimerContainer, canvasGroup)

    /// Null outside of a level.
    static ResourceBar* GetInstance() { return instance.Get(); }
    /// Where stars or points fly to; null without a bar.
    static Box* TargetOf(WalletType type)
    {
        if (!instance) return nullptr;
        return (type == WalletType::Currency ? instance->currencyContainer->amountLabel : instance->scoreContainer->amountLabel)
            ->object.Get<Box>();
    }
    /// How often it has computed the income, which takes a walk over the map.
    int32_t IncomeCount() const { return incomeCount; }

    void Init() override;
    void DeInit() override;
    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }
    void LateUpdate() override;

private:
    void OnMatchStart();
    void OnResourceChanged(uint8_t playerId);
    void OnScreenOpen(Screens screen);
    void OnIncomeChanged(uint8_t playerId);
    void RefreshIncome();
    void RefreshTurns();
    void RefreshTimer();

    static inline Ref<ResourceBar> instance;

    std::vector<Subscription> heard;
    bool isIncomeStale = false;
    int32_t incomeCount = 0;
};
