/*
 * Shows a change of health: SetHealthValue writes the number, Show starts the sequence, and its
 * end returns the icon to the pool.
 */
#include "client/mapview/icons/WorldHealth.h"

#include "client/mapview/CameraController.h"
#include "client/ui/text/LocalizationUtils.h"
#include "stage/motion/Sequence.h"

void WorldHealth::SetHealthValue(int32_t points) { label->SetText(LocalizationUtils::FormatNumber(points)); }

// The zoom scales the whole object and the sequence only the scrap, so neither overwrites the
// other.
void WorldHealth::Update() { object.SetScale(CameraController::CurrentZoom()); }

void WorldHealth::InternalShow()
{
    Kind::InternalShow();
    scrap->SetScale(0);
    const auto rise = [this](float height) { SetUIOffset({0, height}); };
    Sequence sequence(*this);
    sequence.Append(ScaleTo(*scrap, 1, scaleDuration, Ease(Ease::OutBack, 1.5f)))
        .Pause(intervalDuration)
        .Append(Animate(*this, 0.0f, 80.0f, translationDuration, rise, Ease::InQubic));
    if (canvasGroup) sequence.Join(FadeTo(*canvasGroup, 0, 0.4f, Ease::InQuad));
    sequence.Then([this] { ShowAnimComplete(); });
}

void WorldHealth::ResetItem()
{
    Kind::ResetItem();
    // The last showing faded it to 0.
    if (canvasGroup) canvasGroup->SetAlpha(1);
}
