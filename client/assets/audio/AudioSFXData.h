#pragma once

#include "client/assets/audio/SFXTypes.h"
#include "logic/data/SkinData.h"

#include <map>

class Sound;

/// The sound of each effect, and those that a skin has in its place.
class AudioSFXData {
public:
    struct AudioClipData {
        SFXTypes id = SFXTypes::None;
        const Sound* clip = nullptr;
    };
    struct AudioClipSkinData {
        SkinType skinType = SkinType::Default;
        SFXTypes id = SFXTypes::None;
        const Sound* clip = nullptr;
    };

    std::vector<AudioClipData> SFX;
    std::vector<AudioClipSkinData> SkinsSFX;

    /// By its name: "Sword", or "Sword_Ninja" for a skin's own. False when that names no effect.
    bool Add(std::string_view name, const Sound& clip);
    /// After the lists have changed.
    void Init();
    /// Null for None and Silence. One that is missing beside others is an error; a game without any effects is only silent.
    const Sound* GetClip(SFXTypes id, SkinType skin) const;

private:
    std::map<SFXTypes, size_t> SFXMap;
    std::map<std::pair<SFXTypes, SkinType>, size_t> SkinsSFXMap;
};
