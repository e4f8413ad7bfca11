#pragma once

#include "logic/data/Definition.h"
#include "logic/data/IQuennoriaDataRoot.h"

#include "logic/data/TextFault.h"

/// Colours that a part of a face can have.
struct ColorPalette {
    NESTED_ENUMERATION(Type, int32_t, None = 0, Default = 1);

    int32_t idx = 0;
    std::vector<int32_t> colors;

    Type type() const { return static_cast<Type>(idx); }

    FIELDS_OF(ColorPalette, idx, colors)
};

/// One picture of a face, such as a mouth. The numbers within a layer follow the alphabet.
struct AvatarPart {
    NESTED_ENUMERATION(Type, int32_t, None = 0, Part1Layer0 = 12, Part1Layer1 = 13, Part2Layer1, Part3Layer1, Part4Layer1,
                       Part5Layer1, Part6Layer1, Part1Layer2 = 19, Part10Layer2, Part11Layer2, Part12Layer2, Part2Layer2,
                       Part3Layer2, Part4Layer2, Part5Layer2, Part6Layer2, Part7Layer2, Part8Layer2, Part9Layer2,
                       Part1Layer3 = 31, Part2Layer3, Part3Layer3, Part4Layer3, Part5Layer3, Part6Layer3, Part7Layer3,
                       Part1Layer4 = 38, Part10Layer4, Part11Layer4, Part12Layer4, Part13Layer4, Part2Layer4, Part3Layer4,
                       Part4Layer4, Part5Layer4, Part6Layer4, Part7Layer4, Part8Layer4, Part9Layer4, Part14Layer4 = 51,
                       Part15Layer4, Part16Layer4, Part17Layer4);

    int32_t idx = 0;
    const ColorPalette* colorPalette = nullptr;
    std::string sprite;
    std::string tintSprite; // the picture that takes the colour

    Type type() const { return static_cast<Type>(idx); }

    FIELDS_OF(AvatarPart, idx, colorPalette, sprite, tintSprite)
};

/// A layer of a face and the parts that can lie there; the first one is the default.
struct AvatarCategory {
    NESTED_ENUMERATION(Type, int32_t, None = 0, Layer0 = 1, Layer1 = 2, Layer2 = 3, Layer3 = 4, Layer4 = 5);

    int32_t idx = 0;
    std::vector<const AvatarPart*> parts;

    Type type() const { return static_cast<Type>(idx); }

    FIELDS_OF(AvatarCategory, idx, parts)
};

/// The catalogue from which players put their faces together. QuennoriaDataManager reads and keeps it.
class AvatarData : public IQuennoriaDataRoot<AvatarData> {
public:
    DefinitionTable<AvatarCategory::Type, AvatarCategory> avatarCategories;
    DefinitionTable<AvatarPart::Type, AvatarPart> avatarParts;
    DefinitionTable<ColorPalette::Type, ColorPalette> colorPalettes;

    /// Reads the text into this instance, which has to be new; see GameLogicData.
    void Parse(std::string_view text, std::vector<TextFault>* faults = nullptr);

    const AvatarPart* TryGetData(AvatarPart::Type type) const { return avatarParts.Find(type); }
    const AvatarCategory* TryGetData(AvatarCategory::Type type) const { return avatarCategories.Find(type); }
    const ColorPalette* TryGetData(ColorPalette::Type type) const { return colorPalettes.Find(type); }

    static constexpr auto Fields()
    {
        return FieldList(Field{"avatarCategory", &AvatarData::avatarCategories}, Field{"avatarPart", &AvatarData::avatarParts},
                         Field{"colorPalette", &AvatarData::colorPalettes});
    }
};
