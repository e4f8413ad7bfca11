/*
 * Shows a diplomatic event by a row of a fixed table, which gives the sign, the mood of both
 * faces, which way they look and whether the left player is seen.
 */
#include "client/ui/widgets/DiplomacyGraphics.h"

#include "client/assets/UIIconData.h"

void DiplomacyGraphics::SetData(const PlayerState& player, const PlayerState& otherPlayer, Type type)
{
    using Mood = PlayerInfoIcon::Mood;
    static constexpr struct {
        const char* icon;
        bool showsBoth;
        Mood mood;
        // The right head gets the negated value, so 1 turns the faces to each other and −1 turns
        // them away.
        float leftLooks; // 1 to the right, at the other one
    } SCENES[] = {
        {"peacetreaty", true, Mood::Happy, 1},
        {"peacetreatyrejected", true, Mood::None, -1},
        {"embassyestablished", false, Mood::Happy, 1},
        {"embassydestroyed", false, Mood::Angry, -1},
    };
    // The type is the index into the table, so the rows must stay in the order of the enum. A type
    // without a row throws before anything is changed.
    if (static_cast<size_t>(type) >= std::size(SCENES)) throw DerevuvoException("Not implemented");
    const auto& scene = SCENES[static_cast<size_t>(type)];
    diplomacyIcon->SetSprite(UIIconData::Get().GetSprite(scene.icon));
    leftPlayerIcon->object.SetActive(scene.showsBoth);
    leftPlayerIcon->SetData(player, otherPlayer, scene.mood, false, false);
    leftPlayerIcon->TurnHead(scene.leftLooks);
    rightPlayerIcon->SetData(otherPlayer, player, scene.mood, false, false);
    rightPlayerIcon->TurnHead(-scene.leftLooks);
}
