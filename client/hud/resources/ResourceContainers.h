#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/Localization.h"
#include "stage/canvas/text/Label.h"

class ResourceWidget;
class TextLocalizer;

/// A box of the resource bar: a caption over a value. It is as wide as its texts, or as its Sizes say at least.
class ResourceContainerBase : public Kind<ResourceContainerBase, UIBasicComponent> {
public:
    Ref<Label> headerLabel, amountLabel;
    FIELDS_OF(ResourceContainerBase, headerLabel, amountLabel)

    void OnCreated() override;

protected:
    /// From the values that it has; also when the language is another.
    virtual void WriteTexts() {}

private:
    void OnLanguageChanged() { WriteTexts(); }
};

/// The stars, under what comes in each turn.
class CurrencyContainer final : public Kind<CurrencyContainer, ResourceContainerBase> {
public:
    Ref<ResourceWidget> resourceWidget;
    FIELDS_OF_DERIVED(CurrencyContainer, ResourceContainerBase, resourceWidget)

    void SetIncome(float to);
    /// Debts are shown as 0.
    void SetCurrency(float to);

protected:
    void WriteTexts() override;

private:
    float income = 0, currency = 0;
};

/// The points, and how far they are ahead of the best ones for this turn, where there are such.
class ScoreContainer final : public Kind<ScoreContainer, ResourceContainerBase> {
public:
    /// A best score below 0 is none.
    void SetScore(float score, int32_t bestScore);
    /// "Score (+2.5k)"
    static std::string GetCaption(float score, int32_t bestScore);

protected:
    void WriteTexts() override;

private:
    float score = 0;
    int32_t bestScore = -1;
};

/// "7/30", or "7" where the match has no last turn.
class TurnsContainer final : public Kind<TurnsContainer, ResourceContainerBase> {
public:
    void SetTurns(int32_t turns, int32_t turnLimit);

protected:
    void WriteTexts() override;

private:
    int32_t turns = 0, turnLimit = 0;
};
