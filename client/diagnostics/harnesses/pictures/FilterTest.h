#pragma once

#include "stage/canvas/Image.h"

class Instances;
class Target;
class Texture;

/// Shows what the camera sees once more, smaller and blurred.
class FilterTest final : public Kind<FilterTest> {
public:
    NESTED_ENUMERATION(DownSampleMode, int32_t, Off = 0, Half = 1, Quarter = 2);

    Ref<Image> target;
    DownSampleMode downSampleMode = DownSampleMode::Quarter;
    int iteration = 4; // times that it is blurred
    FIELDS_OF(FilterTest, target, downSampleMode, iteration)

    FilterTest();
    ~FilterTest() override;

    void OnCreated() override;
    void LateUpdate() override;

private:
    /// 0 makes it smaller, 1 blurs it across, 2 upwards.
    void Draw(const Texture& from, Target& to, int pass);

    std::unique_ptr<Instances> material;
    std::unique_ptr<Target> first, second;
};
