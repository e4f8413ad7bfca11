/*
 * Each request raises a counter, clears the old result and starts a coroutine; the counter later
 * tells that coroutine whether its answer is still wanted.
 */
#include "client/assets/SpriteHandle.h"

#include "client/assets/SpriteAtlasManager.h"

void SpriteHandle::Request(SpriteAddress wanted) { Start(wanted, {wanted}); }

void SpriteHandle::Request(std::vector<SpriteAddress> alternatives) { Start({}, std::move(alternatives)); }

void SpriteHandle::Start(SpriteAddress shown, std::vector<SpriteAddress> alternatives)
{
    ++requests;
    address = std::move(shown);
    sprite = nullptr;
    isCompleted = false;
    Load(std::move(alternatives));
}

Task<> SpriteHandle::Load(std::vector<SpriteAddress> alternatives)
{
    const uint32_t request = requests;
    const FoundSprite found = co_await SpriteAtlasManager::Get().LoadSprite(std::move(alternatives));
    // The counter has moved if Cancel or another Request came during the wait; a late answer must
    // not overwrite the newer request's fields.
    if (!found.sprite || request != requests) co_return;
    address = found.address;
    sprite = found.sprite;
    isCompleted = true;
    Tell();
}

void SpriteHandle::SetCompletion(Completion whom)
{
    completion = std::move(whom);
    if (isCompleted) Tell();
}

void SpriteHandle::Tell()
{
    const Completion told = completion; // it may set another one
    if (told) told(*this);
}
