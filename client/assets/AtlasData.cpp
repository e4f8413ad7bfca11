#include "client/assets/AtlasData.h"

const std::vector<std::vector<std::string_view>> AtlasData::raw{
#include "AtlasNames.inc" // made from assets/art/catalogue.txt
};
