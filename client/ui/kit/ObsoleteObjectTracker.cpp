/*
 * Logs a component's class, scene and path when the configuration asks for it.
 */
#include "client/ui/kit/ObsoleteObjectTracker.h"

#include "base/Log.h"
#include "client/core/settings/Config.h"
#include "stage/core/Kind.h"
#include "stage/core/Stage.h"

void ObsoleteObjectTracker::Track(const Component& component)
{
    // Read at the first call only; a later change of the configuration has no effect.
    static const bool isTracking = Config::GetBool("trackObsoleteComponents", false);
    if (!isTracking) return;
    std::string path;
    // Climbs to the root, which is left out, putting each name in front.
    for (const Object* at = &component.object; at && at != &Stage::Root(); at = at->Parent()) path = '/' + at->name + path;
    Log::Error("Obsolete component: {0}  At path: [Scene: '{1}']{2}\n", component.GetClass().name, Stage::Scene(), path);
}
