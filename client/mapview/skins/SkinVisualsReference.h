#pragma once

#include "stage/core/Kind.h"
#include "stage/draw/Picture.h"

/// Stands on the template of everything on the map that looks different for each people: a tile, a building, a resource, a unit. It
/// lists the pictures that are exchanged, each with the people from which it takes its look. In the template a picture shows any
/// sprite of its family; the name of the family is all that counts.
///
///     SkinVisualsReference visualParts=[{visualPart=Coat tintable=yes} {visualPart=Head}]
///
/// SkinVisualsRenderer does the rest.
class SkinVisualsReference : public Kind<SkinVisualsReference> {
public:
    /// Of a unit, or of the ground.
    NESTED_ENUMERATION(SkinningLogic, int32_t, UseTribe = 0, UseClimate = 1, UseBirthClimate = 2, DontChangeSkin = 3);
    /// Of a building.
    NESTED_ENUMERATION(ImprovementSkinningLogic, int32_t, TileOwner = 0, TileClimate = 1, FoundingTribe = 2, DontChangeSkin = 3);

    struct VisualPart {
        Ref<Picture> visualPart;
        Ref<Picture> outline; // without one it is the first child of the picture, if that shows an outline
        SkinningLogic skinLogic = SkinningLogic::UseTribe;
        ImprovementSkinningLogic improvementSkinLogic = ImprovementSkinningLogic::TileOwner;
        bool tintable = false; // takes the colour of its owner
        bool levels = false;   // has a picture for each level
        FIELDS_OF(VisualPart, visualPart | Optional(), outline | Optional(), skinLogic, improvementSkinLogic, tintable, levels)

        const std::string* DefaultSpriteName = nullptr; // of the family, once it is prepared
    };

    std::vector<VisualPart> visualParts;
    FIELDS_OF(SkinVisualsReference, visualParts)

    /// Finds outlines and names. Whoever uses the parts calls it before; it works only once.
    void Prepare();
    bool IsImprovement() const { return isImprovement; }
    /// Adds what is drawn on the ground, each outline before its picture.
    void AddQuennoriaRenderersToList(std::vector<class QuennoriaSpriteRenderer*>& list);
    /// False, with a line for each mistake, when an outline does not fit its picture.
    bool IsValid(std::vector<std::string>& errors);

    int32_t skinnedHash = 0; // of the look that it has now

private:
    bool isPrepared = false;
    bool isImprovement = false;
};
