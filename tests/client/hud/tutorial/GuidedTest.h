#pragma once

#include "client/core/settings/SettingsUtils.h"
#include "client/hud/tutorial/AdvisorManager.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "logic/engine/CommandBase.h"
#include "stage/draw/Window.h"
#include "tests/client/hud/HudTest.h"

/// A match with an eye on the advisor.
struct GuidedTest : HudTest {
    /// A little more than the advisor waits.
    static constexpr double HESITATION = AdvisorManager::CHECK_DELAY + 0.4;

    static AdvisorManager& Advisor() { return *UIManager::Instance->advisorManager; }
    /// Null when there is none over the map.
    static HintIcon* Suggestion()
    {
        for (HintIcon* const bubble : UIWorldIconContainer::instance->object.Below<HintIcon>())
            if (bubble->Type() == HintIconType::Suggestion) return bubble;
        return nullptr;
    }
    ~GuidedTest() override { Window::Resize(1280, 720); }

    /// Before the boot.
    void TakePhone()
    {
        options.isPhone = true;
        Start();
        SettingsUtils::PrivacyConsent.Set(false);
        Window::Resize(720, 1280);
    }
    /// In few frames.
    void Hesitate() { Run(HESITATION, 10); }
    void Send(const CommandBase& command)
    {
        ASSERT_TRUE(command.IsValid(Match())) << command.ToString();
        Session().SendCommand(CommandBase::FromByteArray(CommandBase::ToByteArray(command, Match().Version)));
        Idle();
    }
};
