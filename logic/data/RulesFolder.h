#pragma once

#include "logic/data/QuennoriaDataManager.h"

#include <filesystem>

/// The texts of the rules in a folder, for programs without a client and for tests: newest.json is the newest data version,
/// avatars.json the catalogue of faces.
///
/// An older version is the next newer one, changed by its patch if there is one: 19.patch.json says what is different from version
/// 20, as a JSON merge patch.
class RulesFolder : public IQuennoriaDataProvider {
public:
    explicit RulesFolder(std::filesystem::path folder) : folder(std::move(folder)) {}

    std::optional<std::string> LoadGameLogicData(int32_t version) override;
    std::optional<std::string> LoadAvatarData(int32_t version) override;

private:
    std::optional<std::string> ReadFile(const std::string& name) const;

    std::filesystem::path folder;
};
