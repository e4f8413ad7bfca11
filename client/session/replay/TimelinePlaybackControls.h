#pragma once

#include "client/ui/buttons/UIBasicButton.h"

/// The button that lets a replay play or pause. It shows what a press would do.
class TimelinePlaybackControls final : public Kind<TimelinePlaybackControls, UIBasicButton> {
public:
    Ref<Object> playGlyph, pauseGlyph;
    FIELDS_OF_DERIVED(TimelinePlaybackControls, UIBasicButton, playGlyph, pauseGlyph)

    void SetIsPlaying(bool playing)
    {
        playGlyph->SetActive(!playing);
        pauseGlyph->SetActive(playing);
    }
};
