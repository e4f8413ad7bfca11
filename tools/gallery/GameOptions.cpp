#include "tools/gallery/GameOptions.h"

#include "base/AssetFolder.h"

ClientOptions ParseGameOptions(const std::vector<std::string>& arguments)
{
    ClientOptions options = ClientOptions::Parse(arguments);
    if (options.data.empty()) options.data = AssetFolder() / "../build/gallery-data";
    return options;
}
