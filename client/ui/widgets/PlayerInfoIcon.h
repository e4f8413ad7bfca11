#pragma once

#include "client/assets/SpriteData.h"
#include "logic/model/players/DiplomacyRelation.h"
#include "stage/canvas/Image.h"

/// A player of the open match as somebody else sees him: his head on his colour, and badges for peace or war and for his mood.
/// It has the size of its box.
class PlayerInfoIcon final : public Kind<PlayerInfoIcon> {
public:
    /// DataBased asks a computer player what it thinks.
    enum class Mood { None, DataBased, Happy, Angry };

    struct LayoutInfo {
        TribeData::Type tribe = TribeData::Type::None;
        SkinType skin = SkinType::Default;
        SpriteData::SpecialFaceIcon face = SpriteData::SpecialFaceIcon::none; // none: there is no icon
        Color color = CLEAR;
        DiplomacyRelationState diplomacyState = DiplomacyRelationState::Neutral;
        Mood mood = Mood::None;
    };

    Ref<Image> HeadImage, DiplomacyStateImage, MoodImage, BackgroundImage;
    Ref<Image> DiplomacyBackground; // green or red under the sign
    FIELDS_OF(PlayerInfoIcon, HeadImage, DiplomacyStateImage, MoodImage, BackgroundImage, DiplomacyBackground)

    /// Whom the local player has not met has no tribe and no colour, unless that is forced.
    static LayoutInfo GetLayoutInfo(const PlayerState& player, const PlayerState& otherPlayer, Mood mood,
                                    bool shouldShowDiplomaticState, bool forceKnownPlayer);

    void SetData(const PlayerState& player, const PlayerState& otherPlayer, Mood mood, bool shouldShowDiplomaticState,
                 bool forceKnownPlayer);
    /// The atlas of the heads has to be loaded.
    void SetData(const LayoutInfo& info);
    /// To the left for −1.
    void TurnHead(float direction) { HeadImage->object.SetScale({direction, 1}); }

    Box& rectTransform() const { return *object.Get<Box>(); }
    void OnResized() override;

private:
    void ShowHead(const Sprite* head);
};
