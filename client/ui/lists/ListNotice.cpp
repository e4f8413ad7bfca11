/*
 * Switches one notice between empty, loading and failed. Each of these goes through Show, which
 * puts back what the last one left, and then adds its own parts; the line is not touched by Show,
 * so each caller sets it.
 */
#include "client/ui/lists/ListNotice.h"

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/Group.h"

void ListNotice::Show(const Sprite* sign, std::string headingKey)
{
    // A fade still waiting from ShowLoading would go on to change the alpha of the next notice.
    patience.Stop();
    object.SetActive(true);
    object.Get<Group>()->SetAlpha(1);
    picture->SetActive(sign);
    icon->SetSprite(sign);
    spinner->SetActive(false);
    heading->object.SetActive(!headingKey.empty());
    if (!headingKey.empty()) heading->SetKey(std::move(headingKey));
    retryButton->SetActive(false);
    // Or a press would also run the retry of an earlier failure.
    retryButton->ClearCallbacks();
}

void ListNotice::ShowEmpty(std::string headingKey, std::string lineKey)
{
    Show(emptyIcon, std::move(headingKey));
    line->SetKey(std::move(lineKey));
}

void ListNotice::ShowLoading(std::string lineKey)
{
    constexpr float PATIENCE = 0.4f;
    Show(nullptr, {});
    spinner->SetActive(true);
    line->SetKey(std::move(lineKey));
    Group& group = *object.Get<Group>();
    group.SetAlpha(0);
    // Starts at 0.4 s and is full at 0.6 s; a Hide before that means nothing was seen.
    patience = FadeTo(group, 1, 0.2f, Ease::OutQuad).After(PATIENCE);
}

void ListNotice::ShowFailed(std::string message, std::function<void()> retry)
{
    Show(failedIcon, "list.failed");
    line->SetText(std::move(message));
    retryButton->SetActive(static_cast<bool>(retry));
    retryButton->OnClickedSignal.Add(*this, std::move(retry));
}

void ListNotice::Hide()
{
    patience.Stop();
    object.SetActive(false);
}
