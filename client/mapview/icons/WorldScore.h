#pragma once

#include "client/mapview/icons/UIWorldScoreBase.h"
#include "stage/canvas/text/Label.h"

/// Points on their way, as bare figures; from a hundred on they are large.
class WorldScore : public Kind<WorldScore, UIWorldScoreBase> {
public:
    static constexpr const char* POINTS = "+{0}p";

    Ref<Label> label;
    float bigFontSize = 28;
    FIELDS_OF_DERIVED(WorldScore, UIWorldScoreBase, label, bigFontSize)

    void SetAmount(float to) override;
    /// Of the text, in which {0} is the amount. It holds until the icon is back in its pool, and so does the colour.
    const std::string& GetFormat() const { return format; }
    void SetFormat(std::string to);
    void SetColor(Color color) { label->SetTint(color); }

    void OnCreated() override;

protected:
    void ResetItem() override;

private:
    std::string format = POINTS;
    float defaultFontSize = 18;
};
