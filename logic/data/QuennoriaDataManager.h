#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

class AvatarData;
class GameLogicData;

/// Where the texts of the rules come from: the client's assets, a folder (RulesFolder), a test.
class IQuennoriaDataProvider {
public:
    virtual ~IQuennoriaDataProvider() = default;

    /// None when there is no text for the version.
    virtual std::optional<std::string> LoadGameLogicData(int32_t version) = 0;
    virtual std::optional<std::string> LoadAvatarData(int32_t version) = 0;
};

/// Reads each version of the rules once and keeps it for the whole run. Whoever starts the program installs a provider first:
///
///     RulesFolder rules(AssetFolder() / "rules");
///     QuennoriaDataManager::provider = &rules;
namespace QuennoriaDataManager {

extern IQuennoriaDataProvider* provider;

/// Null, and an error in the log, when the version has no text. Throws when its text is not sound.
const GameLogicData* GetGameLogicData(int32_t version);
const GameLogicData* LoadGameLogicData(int32_t version);
/// The rules that new matches play by.
const GameLogicData* GetLatestGameLogicData();
const AvatarData* GetAvatarData(int32_t version);
const AvatarData* LoadAvatarData(int32_t version);

} // namespace QuennoriaDataManager
