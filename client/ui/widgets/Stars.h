#pragma once

#include "backend/records/Enumerations.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Image.h"
#include "stage/motion/Tween.h"

class Label;

/// One star, dark or lit.
class TribeButtonStar final : public Kind<TribeButtonStar, UIBasicComponent> {
public:
    Ref<Image> emptyStar, fullStar; // both fill its box
    float AnimationTime = 0;        // seconds in which it springs up when it is lit
    FIELDS_OF(TribeButtonStar, emptyStar, fullStar, AnimationTime)

    bool Active() const { return fullStar->object.IsActive(); }
    void SetActive(bool lit);
    bool IsBig() const { return smallSize.has_value(); }
    void SetIsBig(bool big);

    void OnDisabled() override { spring.Finish(); }

private:
    std::optional<Vec2> smallSize; // while it is big
    Tween spring;
};

/// Turns a tribe's best score or rating into up to three stars. Without one there are no stars, not three dark ones.
class TribeButtonStarContainer : public Kind<TribeButtonStarContainer, UIBasicComponent> {
public:
    std::vector<Ref<TribeButtonStar>> stars;
    GameMode gameMode = GameMode::Perfection; // in which scores count; in all others ratings do
    Ref<Object> slip;                         // under the stars, and gone with them
    FIELDS_OF(TribeButtonStarContainer, stars, gameMode, slip | Optional())

    /// −1 for a value below 0.
    virtual int GetStarCount(int32_t value) const;

    int32_t Score() const { return score; }
    virtual void SetScore(int32_t score);
    float Rating() const { return static_cast<float>(score); }
    void SetRating(float rating) { SetScore(Rounded(rating)); }
    int Stars() const { return starCount; }
    virtual void SetStars(int count);

    void OnCreated() override { SetScore(score); }

protected:
    /// Halves go to the even neighbour.
    static int32_t Rounded(float rating) { return static_cast<int32_t>(std::nearbyint(rating)); }
    uint32_t LimitOfStar(int index) const;

private:
    int32_t score = -1;
    int starCount = -1;
};

/// The stars with a line about the record and the next star, for a tribe's card and the result of a match.
class StarContainer final : public Kind<StarContainer, TribeButtonStarContainer> {
public:
    Ref<Label> messageLabel;
    std::string aboveAllStarsMessageKey = "tribepicker.topscore", belowAllStarsMessageKey = "tribepicker.topscore.next";
    FIELDS_OF_DERIVED(StarContainer, TribeButtonStarContainer, messageLabel, aboveAllStarsMessageKey, belowAllStarsMessageKey)

    /// Below 0 it hides itself.
    void SetScore(int32_t score) override;
    void SetStars(int count) override;
    bool IsBig() const { return ogFontSize.has_value(); }
    void SetIsBig(bool big);

    /// The record before the match.
    void SetPreviousScore(int32_t to) { previousScore = to; }
    void SetPreviouseRating(float rating) { previousScore = Rounded(rating); }
    /// Lights the stars that were gained since then, one by one and with a sound.
    void Animate(float time, float delay);

private:
    std::optional<float> ogFontSize; // while it is big
    int32_t previousScore = 0;
    bool playSfx = false;
    Tween counting;
};
