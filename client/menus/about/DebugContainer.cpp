/*
 * Lists build, system, device and screen data for the debug view. Initialize fills all the rows,
 * and UpdateScreenSizeData refreshes just the two that depend on the window.
 */
#include "client/menus/about/DebugContainer.h"

#include "base/Text.h"
#include "client/core/events/SystemEvents.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/draw/Window.h"
#include "stage/system/System.h"

#include <cmath>

std::string DebugContainer::ShortenSystemName(std::string_view name)
{
    // 20 characters and three dots make 23, so a shortened name is never longer than the longest
    // one left whole. Anything from the first slash on is cut off beforehand.
    constexpr size_t LONGEST = 23, KEPT = 20;
    const std::string whole(Trim(name.substr(0, name.find('/'))));
    return StringUtils::Truncate(whole, LONGEST) == whole ? whole : StringUtils::Truncate(whole, KEPT) + "...";
}

std::string DebugContainer::DescribeScreen(Vec2 pixels, float dotsPerInch)
{
    const long width = std::lrint(pixels.x), height = std::lrint(pixels.y);
    if (dotsPerInch <= 0) return Format("{0}x{1}", width, height);
    // For 1920x1080 at 96 dots per inch the diagonal is about 2203 pixels, or 22.9 inches. Without
    // a usable density only the pixels are given.
    return Format("{0}x{1}, {2:F1}\"", width, height, std::nearbyint(pixels.Length() / dotsPerInch * 10) / 10);
}

void DebugContainer::OnCreated() { SystemEvents::OnScreenSizeChanged.Add(*this, &DebugContainer::OnScreenSizeChanged); }

void DebugContainer::Initialize()
{
    const std::string machine = System::Current().MachineName();
    buildVersionRow->value->SetText(VersionManager::SemanticVersion().ToString());
    osVersionRow->value->SetText(RichTextExtension::Plain(ShortenSystemName(System::Current().OperatingSystem())));
    // A machine without a name hides its row.
    deviceRow->object.SetActive(!machine.empty());
    deviceRow->value->SetText(RichTextExtension::Plain(machine));
    UpdateScreenSizeData();
}

void DebugContainer::UpdateScreenSizeData()
{
    const float dots = Window::DotsPerInch();
    dpiRow->value->SetText(dots > 0 ? Format("{0}", std::lrint(dots)) : Localization::Get("credits.unknown"));
    screenSizeRow->value->SetText(DescribeScreen(Window::Size(), dots));
}
