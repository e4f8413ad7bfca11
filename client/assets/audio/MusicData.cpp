/*
 * Sorts named clips into single slots, tribe lists and skin lists, and answers requests with the
 * skin's clip before the tribe's. Just the addresses are stored, so the sounds must outlive this
 * data. No index is built, so a clip can be found as soon as it has been added.
 */
#include "client/assets/audio/MusicData.h"

#include <algorithm>

template<class Entry> static bool AddNamedClip(std::vector<Entry>& clips, std::string_view name, const Sound& clip)
{
    using Type = decltype(Entry::type);
    const EnumNames::Entry* const named = NamesOf<Type>().Find(name);
    if (named) clips.push_back({static_cast<Type>(named->value), &clip});
    return named;
}

template<class Entry> static const Sound* FirstClipOf(const std::vector<Entry>& clips, decltype(Entry::type) type)
{
    // The earliest entry wins when a type was added twice, whereas a single slot such as Theme
    // keeps the latest.
    const auto found = std::ranges::find(clips, type, &Entry::type);
    return found == clips.end() ? nullptr : found->audioClip;
}

bool MusicData::AddMusic(std::string_view name, const Sound& clip)
{
    const Sound** const own = name == "Theme" ? &Theme : name == "Win" ? &Win : name == "Loss" ? &Loss : nullptr;
    if (own) *own = &clip;
    // The order decides: a name that is both a tribe and a skin is filed under the tribe alone.
    return own || AddNamedClip(MusicAudioClips, name, clip) || AddNamedClip(SkinMusicAudioClips, name, clip);
}

bool MusicData::AddLand(std::string_view name, const Sound& clip)
{
    const bool isWater = name == "Water";
    if (isWater) WaterAmbience = &clip;
    return isWater || AddNamedClip(NatureAudioClips, name, clip) || AddNamedClip(SkinNatureAudioClips, name, clip);
}

const Sound* MusicData::GetMusicAudioClip(TribeData::Type tribe, SkinType skin) const
{
    const Sound* const own = FirstClipOf(SkinMusicAudioClips, skin);
    return own ? own : FirstClipOf(MusicAudioClips, tribe);
}

const Sound* MusicData::GetNatureAudioClip(TribeData::Type tribe, SkinType skin) const
{
    const Sound* const own = FirstClipOf(SkinNatureAudioClips, skin);
    return own ? own : FirstClipOf(NatureAudioClips, tribe);
}
