/*
 * Works out what a part needs before its picture is exchanged: the name of the sprite's family and
 * the outline that goes with it. Prepare does this, and the other two methods here call it first,
 * so either may be the first to touch an object. The names live in caches shared by all objects,
 * and the parts only point into them.
 */
#include "client/mapview/skins/SkinVisualsReference.h"

#include "base/Format.h"
#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "client/mapview/tiles/Building.h"

#include <unordered_map>

namespace {

constexpr std::string_view OUTLINE = "_Outline";

void CutEnd(std::string& name, std::string_view end)
{
    if (name.ends_with(end)) name.resize(name.size() - end.size());
}

/// The family of a sprite. All copies of a template show the same ones, so the names are worked out once.
const std::string* FamilyOf(const Sprite* sprite, bool levels)
{
    static const std::string NONE;
    // Two maps, because one sprite can give two names: "hut_1_zaraz" becomes "hut_1" as plain and
    // "hut" with levels. An unordered_map leaves its values in place when it grows, so pointers
    // given out earlier stay good.
    static std::unordered_map<const Sprite*, std::string> plain, withLevels;
    if (!sprite) return &NONE;
    const auto [place, isNew] = (levels ? withLevels : plain).try_emplace(sprite, sprite->name);
    std::string& name = place->second;
    if (isNew) {
        // This goes first, since the number of the level is only looked for at the very end of
        // what remains.
        CutEnd(name, "_zaraz");
        if (levels) name.ends_with("_0") ? CutEnd(name, "_0") : CutEnd(name, "_1");
    }
    return &name;
}

std::string NameOf(const Ref<Picture>& picture) { return picture && picture->sprite ? picture->sprite->name : ""; }

} // namespace

void SkinVisualsReference::Prepare()
{
    if (isPrepared) return;
    // A second run would take the name from whatever sprite has been put on since.
    isPrepared = true;
    isImprovement = object.Get<Building>();
    for (VisualPart& part : visualParts) {
        if (!part.visualPart) continue;
        part.DefaultSpriteName = FamilyOf(part.visualPart->sprite, part.levels);
        const auto& children = part.visualPart->object.Children();
        if (part.outline || children.empty()) continue;
        Picture* const first = children.front()->Get<Picture>();
        if (first && first->sprite && first->sprite->name.ends_with(OUTLINE)) part.outline = first;
    }
}

void SkinVisualsReference::AddQuennoriaRenderersToList(std::vector<QuennoriaSpriteRenderer*>& list)
{
    Prepare();
    const auto add = [&](const Ref<Picture>& picture) {
        if (auto* const renderer = dynamic_cast<QuennoriaSpriteRenderer*>(picture.Get())) list.push_back(renderer);
    };
    for (const VisualPart& part : visualParts) {
        if (!part.visualPart || !part.visualPart->object.IsActive()) continue;
        add(part.outline);
        add(part.visualPart);
    }
}

bool SkinVisualsReference::IsValid(std::vector<std::string>& errors)
{
    Prepare();
    // The list may come with errors from elsewhere, so only its growth counts.
    const size_t before = errors.size();
    for (const VisualPart& part : visualParts) {
        if (!part.visualPart || !part.outline) continue;
        const std::string sprite = NameOf(part.visualPart), outline = NameOf(part.outline);
        // A "head" may go with "head_Outline" or "head_neutral_Outline"; other sprites have one
        // fitting name.
        if (outline != sprite + std::string(OUTLINE) && !(sprite == "head" && outline == "head_neutral_Outline"))
            errors.push_back(Format("Outline sprite mismatch! Unit: <color=red>{0}</color>, Sprite name: <color=red>{1}</color>, "
                                    "outline name: <color=red>{2}</color>",
                                    object.name, sprite, outline));
    }
    return errors.size() == before;
}
