#pragma once

#include "base/Task.h"
#include "client/assets/SpriteAddress.h"

struct Sprite;

/// What a view keeps for a picture that may have to be loaded first. It can ask before or after it says who wants to know; the
/// completion comes at once when the sprite is there already, so a view sets its other fields before it asks.
///
///     icon.SetCompletion([this](SpriteHandle& handle) { image->SetSprite(handle.sprite); });
///     icon.Request(SpriteData::GetUnitIconAddress(unit.type));
///
/// A new request ends the one before. When there is no such sprite, nothing comes.
class SpriteHandle : public Owner {
public:
    using Completion = std::function<void(SpriteHandle&)>;

    ~SpriteHandle() override { LetGo(); }

    void Request(SpriteAddress address);
    /// The first of them that there is.
    void Request(std::vector<SpriteAddress> alternatives);
    /// What is on its way does not come.
    void Cancel() { ++requests; }
    void SetCompletion(Completion completion);

    SpriteAddress address;          // of what was asked for, or of the alternative that was found
    const Sprite* sprite = nullptr; // until it has come
    bool isCompleted = false;

private:
    void Start(SpriteAddress shown, std::vector<SpriteAddress> alternatives);
    Task<> Load(std::vector<SpriteAddress> alternatives);
    void Tell();

    Completion completion;
    uint32_t requests = 0;
};
