/*
 * Waits two seconds beside the caller's work, then uses FadeIn without a time to put a text and a
 * back button on the fallen curtain.
 */
#include "client/ui/overlays/WayBack.h"

#include "base/Task.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/overlays/UIBlackFader.h"

static bool wasTaken = false;

static Task<> OfferLater(UIBlackFader&, std::function<void()> turnBack)
{
    constexpr double PATIENCE_SECONDS = 2;
    co_await Wait(TimeSpan::FromSeconds(PATIENCE_SECONDS));
    const auto take = [turnBack = std::move(turnBack)] {
        wasTaken = true;
        turnBack();
    };
    // The curtain may have lifted during the wait, and FadeIn would bring it down again.
    if (UIBlackFader::IsBlocking()) UIBlackFader::FadeIn(0, {}, "onlineview.loading.title", take);
}

Token WayBack::Offer(std::function<void()> turnBack)
{
    wasTaken = false;
    if (!UIBlackFader::IsBlocking()) return {};
    return Token([offer = OfferLater(*UIBlackFader::instance, std::move(turnBack))]() mutable {
        const bool isOffered =
            offer.IsDone() && UIBlackFader::IsBlocking() && UIBlackFader::instance->backButton->object.IsActive();
        offer.Stop();
        // Without a callback this FadeIn takes the button away, while the curtain stays down.
        if (isOffered) UIBlackFader::FadeIn(0, {}, "gamesettings.creatingworld");
    });
}

bool WayBack::WasTaken() { return wasTaken; }
