#pragma once

#include "client/ui/kit/Signal.h"
#include "stage/canvas/controls/Pointer.h"

struct TextLink;

/// Lets the links in its object's Label be clicked, and makes the pointer a hand over them.
class TextLinkHelper final : public Kind<TextLinkHelper>, public OnHover {
public:
    /// The link's id, and its text.
    SignalPayload<const std::string&, const std::string&> OnClick;

    /// Of the link under the pointer, or −1.
    int LinkIndex() const;
    bool PointerInsideLink() const { return LinkIndex() != -1; }

    void OnCreated() override;
    void Entered(const Pointer&) override { m_insideTextfield = true; }
    void Exited(const Pointer&) override { m_insideTextfield = false; }
    void Update() override;
    void OnDisabled() override;

private:
    void TellClick(const TextLink& clicked);

    bool m_insideTextfield = false;
    Token hover;
};
