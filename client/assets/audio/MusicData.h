#pragma once

#include "logic/data/TribeData.h"

class Sound;

/// The tune of each tribe and the sound of its land, those that a skin has in their place, and what belongs to nobody.
struct MusicData {
    struct TribeAudio {
        TribeData::Type type = TribeData::Type::None;
        const Sound* audioClip = nullptr;
    };
    struct SkinTribeAudio {
        SkinType type = SkinType::Default;
        const Sound* audioClip = nullptr;
    };

    const Sound* WaterAmbience = nullptr;
    std::vector<TribeAudio> NatureAudioClips, MusicAudioClips;
    std::vector<SkinTribeAudio> SkinNatureAudioClips, SkinMusicAudioClips;
    const Sound *Theme = nullptr, *Win = nullptr, *Loss = nullptr; // of the menus, and after a match

    /// By its name, which is that of a tribe, a skin or one of the fields. False when it is none of them.
    bool AddMusic(std::string_view name, const Sound& clip);
    bool AddLand(std::string_view name, const Sound& clip);

    // The skin's, else the tribe's, else null.
    const Sound* GetMusicAudioClip(TribeData::Type tribe, SkinType skin) const;
    const Sound* GetNatureAudioClip(TribeData::Type tribe, SkinType skin) const;
};
