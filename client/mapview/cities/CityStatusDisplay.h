#pragma once

#include "client/assets/ObjectPool.h"
#include "stage/canvas/text/Label.h"
#include "stage/draw/Picture.h"

class City;
struct PlayerState;

/// The plate of a city: its name on a ribbon in the owner's colour, with a mark for capitals, roads and embassies on the left and the
/// income on the right.
class CityStatusNameContainer : public Kind<CityStatusNameContainer> {
public:
    Ref<Picture> bg;
    Ref<Label> label;
    Ref<Object> LeftIconContainer;
    Ref<Picture> leftIcon, leftIconBackground;
    Ref<Object> workContainer;
    Ref<Label> workLabel;
    Ref<Picture> workIcon;
    Ref<Object> riotIconContainer;
    Ref<Object> contentTransform; // the row of all these
    FIELDS_OF(CityStatusNameContainer, bg, label, LeftIconContainer, leftIcon, leftIconBackground, workContainer, workLabel,
              workIcon, riotIconContainer, contentTransform)

    void SetCity(const City& city);

    void OnEnabled() override;

private:
    void SetMark(const City& city, const PlayerState& owner);
    void SetWork(int32_t work);
    void UpdateSize();

    bool isDirty = false; // it was hidden when it changed
};

/// One step on the way of a city to its next level, with a dot for a unit that the city supports.
class CityStatusProgressSegment : public Kind<CityStatusProgressSegment> {
public:
    Ref<Picture> frame, background, dot;
    FIELDS_OF(CityStatusProgressSegment, frame, background, dot)

    void Show(float left, float width, Color color, bool hasDot, Color dotColor);
};

class CityStatusProgressBar : public Kind<CityStatusProgressBar> {
public:
    Color baseColor, fillColor, negativeColor;
    const Template* segment = nullptr;
    float minWidth = 0.59f, centerFieldWidth = 0.27f, maxWidth = 1;
    FIELDS_OF(CityStatusProgressBar, baseColor, fillColor, negativeColor, segment, minWidth, centerFieldWidth, maxWidth)

    void SetFieldsDataAndUpdate(int32_t totalFields, int32_t filledFields, int32_t dots);

private:
    std::vector<CityStatusProgressSegment*> segments;
};

/// Hangs on every city: its plate for everybody, its growth for the owner.
class CityStatusDisplay : public Kind<CityStatusDisplay>, public IPooledObject {
public:
    Ref<CityStatusNameContainer> nameContainer;
    Ref<CityStatusProgressBar> progressBar;
    FIELDS_OF(CityStatusDisplay, nameContainer, progressBar)

    void SetCity(const City& city);
    bool Selected() const { return isSelected; }
    /// It makes room.
    void SetSelected(bool selected);
    /// At once where it hangs by itself.
    void Rest();
    void ReturnToPool() override;

private:
    bool isSelected = false;
};
