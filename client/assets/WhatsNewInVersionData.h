#pragma once

#include "base/Fields.h"
#include "stage/draw/SpriteRef.h"

#include <vector>

/// What to tell about a new version when it is first started.
struct WhatsNewInVersionDataEntry {
    std::string version;                               // like 1.2
    std::string localizedHeader, localizedDescription; // keys of texts
    SpriteRef image;
    std::string readMoreUrl; // may be empty
    bool useNonLocalizedText = false;
    std::string nonLocalizedHeader, nonLocalizedDescription; // shown as they are
    FIELDS_OF(WhatsNewInVersionDataEntry, version, localizedHeader, localizedDescription, image, readMoreUrl, useNonLocalizedText,
              nonLocalizedHeader, nonLocalizedDescription)
};

/// In a file of its own below assets/data.
struct WhatsNewInVersionData {
    std::vector<WhatsNewInVersionDataEntry> entries;
    FIELDS_OF(WhatsNewInVersionData, entries)
};
