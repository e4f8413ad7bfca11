/*
 * Builds faces from the avatar catalogue, layer by layer. Default and random faces differ only in
 * the function they hand to Choose, which uses it to pick a part and then one of the colours of
 * that part. A random face draws all its layers from one generator, so the seed, the catalogue and
 * the order of the draws together decide the result.
 */
#include "logic/model/players/AvatarExtensions.h"

#include "base/SubtractiveRandom.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/bytes/VersionManager.h"

namespace {

// The order counts: the layers draw from the generator in turn, so another order would give other
// faces for the same seeds.
constexpr std::pair<AvatarCategory::Type, AvatarPartState AvatarState::*> LAYERS[] = {
    {AvatarCategory::Type::Layer0, &AvatarState::layer0},
    {AvatarCategory::Type::Layer1, &AvatarState::layer1},
    {AvatarCategory::Type::Layer2, &AvatarState::layer2},
    {AvatarCategory::Type::Layer3, &AvatarState::layer3},
    {AvatarCategory::Type::Layer4, &AvatarState::layer4}};

/// choose(count) picks a place in a list that is not empty.
template<class F> AvatarPartState Choose(AvatarCategory::Type type, F&& choose)
{
    const AvatarData* catalogue = QuennoriaDataManager::GetAvatarData(VersionManager::AVATAR_DATA_VERSION);
    const AvatarCategory* category = catalogue ? catalogue->TryGetData(type) : nullptr;
    if (!category || category->parts.empty()) return {};
    const AvatarPart* part = category->parts[choose(category->parts.size())];
    if (!part) return {};
    const ColorPalette* palette = part->colorPalette;
    // A part without colours takes one draw instead of two, which shifts the draws of the layers
    // after it.
    return {part->type(), palette && !palette->colors.empty() ? palette->colors[choose(palette->colors.size())] : 0};
}

} // namespace

namespace AvatarExtensions {

AvatarPartState GetDefaultAvatarPartState(AvatarCategory::Type category)
{
    return Choose(category, [](size_t) { return 0; });
}

void SetDefaultState(AvatarState& avatar)
{
    for (const auto& [category, layer] : LAYERS) avatar.*layer = GetDefaultAvatarPartState(category);
}

AvatarPartState CreateRandomPartState(AvatarCategory::Type category, int32_t, SubtractiveRandom* random)
{
    SubtractiveRandom fresh;
    // The generator of the caller moves on with each draw; the fresh one serves only this call.
    return Choose(category, [&](size_t count) { return (random ? *random : fresh).Next(static_cast<int32_t>(count)); });
}

AvatarState CreateRandomState(int32_t version, int32_t seed)
{
    SubtractiveRandom random = seed == -1 ? SubtractiveRandom() : SubtractiveRandom(seed);
    AvatarState avatar;
    for (const auto& [category, layer] : LAYERS) avatar.*layer = CreateRandomPartState(category, version, &random);
    return avatar;
}

} // namespace AvatarExtensions
