/*
 * Keeps the last values given to each box of the bar and turns them into texts. The setters write
 * only when a value differs from the kept one, and a change of language writes the texts again
 * from what is kept.
 */
#include "client/hud/resources/ResourceContainers.h"

#include "client/core/events/LocalizationEvents.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/widgets/ResourceWidget.h"

void ResourceContainerBase::OnCreated()
{
    LocalizationEvents::OnLocalizationUpdated.Add(*this, &ResourceContainerBase::OnLanguageChanged);
    // The first texts have to come from here: a setter that is given the starting value, such as 0
    // stars, sees no change and writes nothing.
    WriteTexts();
}

// ---- Stars

void CurrencyContainer::SetIncome(float to)
{
    if (std::exchange(income, to) != to) WriteTexts();
}

void CurrencyContainer::SetCurrency(float to)
{
    if (std::exchange(currency, to) != to) WriteTexts();
}

void CurrencyContainer::WriteTexts()
{
    headerLabel->SetText(Localization::Get("topbar.stars", LocalizationUtils::FormatNumber(income)));
    // Only the shown amount stops at 0; currency itself keeps the debt.
    resourceWidget->SetAmount(std::max(currency, 0.0f));
}

// ---- Points

void ScoreContainer::SetScore(float to, int32_t best)
{
    if (score == to && bestScore == best) return;
    score = to;
    bestScore = best;
    WriteTexts();
}

std::string ScoreContainer::GetCaption(float score, int32_t bestScore)
{
    const std::string caption = Localization::Get("topbar.score");
    if (bestScore < 0) return caption;
    // Rounded to the nearest hundred: a lead of 2540 gives 25 tenths and reads 2.5k, one of 2550
    // gives 26. Below 1000 it is written in full. The sign comes from the format, hence the
    // absolute values.
    const int32_t lead = static_cast<int32_t>(score) - bestScore, tenths = (std::abs(lead) + 50) / 100;
    const std::string amount =
        std::abs(lead) < 1000 ? std::to_string(std::abs(lead)) : LocalizationUtils::FormatTenths(tenths) + 'k';
    return Format(lead > 0 ? "{0} (<color=#00cc33>+{1}</color>)" : lead == 0 ? "{0} (+{1})" : "{0} (-{1})", caption, amount);
}

void ScoreContainer::WriteTexts()
{
    headerLabel->SetText(GetCaption(score, bestScore));
    amountLabel->SetText(LocalizationUtils::FormatNumber(score));
}

// ---- Turns

void TurnsContainer::SetTurns(int32_t to, int32_t limit)
{
    if (turns == to && turnLimit == limit) return;
    turns = to;
    turnLimit = limit;
    WriteTexts();
}

void TurnsContainer::WriteTexts()
{
    amountLabel->SetText(turnLimit < 1 ? std::to_string(turns) : Format("{0}/{1}", turns, turnLimit));
}
