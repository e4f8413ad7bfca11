#pragma once

#include "stage/canvas/Image.h"
#include "stage/motion/Tween.h"

class TextLocalizer;
class UITextButton;

/// What a list screen shows in the place of rows: that there are none, that they are on their way, or what went wrong.
///
///     notice->ShowLoading();
///     const auto answer = co_await Load();
///     if (!answer.Success) co_return notice->ShowFailed(Localization::GetErrorMessage(answer), [this] { Reload(); });
///     if (answer.Data.empty()) co_return notice->ShowEmpty("friends.none", "friends.none.hint");
///     notice->Hide();
///
/// It lies over the list and takes nothing out of it: while old rows are loaded anew, leave it hidden.
class ListNotice final : public Kind<ListNotice> {
public:
    SpriteRef emptyIcon; // the screen's own sign
    SpriteRef failedIcon;
    Ref<Object> picture, spinner;
    Ref<Image> icon;
    Ref<TextLocalizer> heading, line;
    Ref<UITextButton> retryButton;
    FIELDS_OF(ListNotice, emptyIcon, failedIcon, picture, spinner, icon, heading, line, retryButton)

    /// The line says what to do about it.
    void ShowEmpty(std::string headingKey, std::string lineKey);
    /// Nothing at first, for most answers are quick.
    void ShowLoading(std::string lineKey = "list.loading");
    /// The message is a finished text. Without a way to retry there is no button.
    void ShowFailed(std::string message, std::function<void()> retry = {});
    void Hide();

private:
    void Show(const Sprite* sign, std::string headingKey);

    Tween patience;
};
