/*
 * Translates between a match, the name of its document in the cloud and its file here. The kinds
 * with an id share a table that gives each its prefix and its path function. The single-player
 * match has no row there, and ToString and GetPath take a missing row to mean it.
 */
#include "client/core/storage/SyncedGame.h"

#include "client/core/storage/Paths.h"
#include "stage/system/Files.h"

namespace {

constexpr std::string_view SINGLE_PLAYER_NAME = "quen_single_player";

struct Row {
    SyncedGame::Kind kind;
    std::string_view prefix;
    std::filesystem::path (*path)(const Guid&);
};
constexpr Row ROWS[] = {
    {SyncedGame::Kind::WeeklyChallenge, "wc_", Paths::GetWeeklyChallengeFilePath},
    {SyncedGame::Kind::PassAndPlay, "pp_", Paths::GetHotseatFilePath},
};

const Row* Find(SyncedGame::Kind kind)
{
    const auto* const row = std::find_if(ROWS, std::end(ROWS), [=](const Row& r) { return r.kind == kind; });
    return row == std::end(ROWS) ? nullptr : row;
}

} // namespace

std::string SyncedGame::ToString() const
{
    const Row* const row = Find(kind);
    return row ? std::string(row->prefix) + id.ToString() : std::string(SINGLE_PLAYER_NAME);
}

std::optional<SyncedGame> SyncedGame::Parse(std::string_view document)
{
    if (document == SINGLE_PLAYER_NAME) return SyncedGame();
    // The rest after the prefix must be an id, or the document counts as unknown.
    for (const Row& row : ROWS)
        if (document.starts_with(row.prefix))
            if (const auto id = Guid::Parse(document.substr(row.prefix.size()))) return SyncedGame{row.kind, *id};
    return std::nullopt;
}

std::filesystem::path SyncedGame::GetPath() const
{
    if (const Row* const row = Find(kind)) return row->path(id);
    for (const auto& file : ListFiles(Paths::GetSaveDirectoryPath(Paths::SINGLEPLAYER_SAVE_DIRECTORY), "*.state"))
        if (Guid::Parse(file.stem().string())) return file;
    // Each call makes up another id until a file is there, so whoever writes must keep the path.
    return Paths::GetSingleplayerFilePath(Guid::New());
}
