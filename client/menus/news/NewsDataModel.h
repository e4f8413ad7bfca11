#pragma once

#include "base/Task.h"
#include "client/menus/news/NewsDataAdapter.h"

#include <string_view>

/// Fetches the news once a run, for all who ask, and keeps a copy for when the server cannot be reached.
///
///     const bool isFresh = co_await NewsDataModel::FetchNews();
///     Show(NewsDataModel::Adapter());
namespace NewsDataModel {

/// In the player's language, whenever that changes.
const NewsDataAdapter& Adapter();
/// The server has sent them in this run.
bool NewsAreLoaded();

/// False when the server has failed: then the adapter has the copy, or nothing, and the next one who asks tries again.
Task<bool> FetchNews();

/// A code of fewer than two letters changes nothing.
void ApplyLanguageFilter(std::string_view languageCode);

/// A run begins.
void Reset();

} // namespace NewsDataModel
