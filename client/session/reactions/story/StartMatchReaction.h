#pragma once

#include "client/session/reactions/story/Story.h"
#include "logic/match/StartMatchAction.h"

enum class GameMode : int32_t;

/// The welcome: to the music of the tribe the camera glides down onto its first town, and its people say what they hope for. A
/// replay begins without it.
class StartMatchReaction final : public StoryReaction<StartMatchAction> {
public:
    using Told::Told;

    static std::string GetDescription(GameMode gameMode);

private:
    Task<> Play() override;
    Task<> DoWelcomeCinematic();
};
