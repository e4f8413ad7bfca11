/*
 * Clips are gathered by name into two lists, and Init then indexes both by position, so what Add
 * appends is not found until Init has run again. A lookup prefers the skin's own clip and falls
 * back to the common one. The lists keep only pointers, so each Sound must outlive them.
 */
#include "client/assets/audio/AudioSFXData.h"

#include "base/Log.h"

#include <set>

bool AudioSFXData::Add(std::string_view name, const Sound& clip)
{
    const size_t cut = name.find('_');
    const EnumNames::Entry* const effect = NamesOf<SFXTypes>().Find(name.substr(0, cut));
    if (!effect) return false;
    const auto id = static_cast<SFXTypes>(effect->value);
    if (cut == name.npos) {
        SFX.push_back({id, &clip});
        return true;
    }
    const EnumNames::Entry* const skin = NamesOf<SkinType>().Find(name.substr(cut + 1));
    if (skin) SkinsSFX.push_back({static_cast<SkinType>(skin->value), id, &clip});
    return skin;
}

void AudioSFXData::Init()
{
    SFXMap.clear();
    SkinsSFXMap.clear();
    // A later entry with the same id overwrites the earlier index, so the last one added wins.
    for (size_t i = 0; i < SFX.size(); ++i) SFXMap[SFX[i].id] = i;
    for (size_t i = 0; i < SkinsSFX.size(); ++i) SkinsSFXMap[{SkinsSFX[i].id, SkinsSFX[i].skinType}] = i;
}

const Sound* AudioSFXData::GetClip(SFXTypes id, SkinType skin) const
{
    if (id == SFXTypes::None || id == SFXTypes::Silence) return nullptr;
    if (const auto own = SkinsSFXMap.find({id, skin}); own != SkinsSFXMap.end()) return SkinsSFX[own->second].clip;
    if (const auto common = SFXMap.find(id); common != SFXMap.end()) return SFX[common->second].clip;
    // Each missing id is logged once per run.
    static std::set<SFXTypes> missed; // some are asked for in every frame
    if (!SFX.empty() && missed.insert(id).second) Log::Error("AudioSFXData :: GetCip :: Couldn't find clip with id : {0}", id);
    return nullptr;
}
