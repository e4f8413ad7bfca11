#pragma once

#include "client/ui/lists/Rows.h"
#include "stage/core/Geometry.h"
#include "stage/core/Kind.h"

#include <string>

/// Build, system and screen, for whoever reports a fault. It lies in the DebugInfoPopup.
class DebugContainer final : public Kind<DebugContainer> {
public:
    Ref<ValueRow> buildVersionRow, osVersionRow, deviceRow, dpiRow, screenSizeRow;
    FIELDS_OF(DebugContainer, buildVersionRow, osVersionRow, deviceRow, dpiRow, screenSizeRow)

    /// Up to its first slash, and short enough for its row.
    static std::string ShortenSystemName(std::string_view name);
    /// 1080x2400, 6.3"; without the diagonal where the dots are 0.
    static std::string DescribeScreen(Vec2 pixels, float dotsPerInch);

    void Initialize();
    void UpdateScreenSizeData();

    void OnCreated() override;
    void OnEnabled() override { Initialize(); }

private:
    void OnScreenSizeChanged(Vec2) { UpdateScreenSizeData(); }
};
