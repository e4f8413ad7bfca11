#pragma once

#include "backend/records/Json.h"
#include "base/Log.h"
#include "base/SmallMap.h"
#include "logic/data/TribeData.h"
#include "stage/system/Preferences.h"

/// Truth values and whole records among the Preferences, which know only numbers and texts.
namespace PlayerPrefsUtils {

inline bool GetBoolValue(const std::string& key, bool otherwise) { return Preferences::GetInt(key, otherwise) == 1; }
inline void SetBoolValue(const std::string& key, bool value) { Preferences::SetInt(key, value); }
/// Settings that have been read keep their value until the next start.
inline void Clear()
{
    Preferences::Clear();
    Preferences::Save();
}

/// A new record when there is none, or none that can be read.
template<class T> T GetJsonObject(const std::string& key)
{
    const std::string text = Preferences::GetText(key);
    if (!text.empty()) try {
            return FromJson<T>(text);
        } catch (const std::exception& error) {
            Log::Error("Failed to load scores from string {0} with exception {1}", text, error);
        }
    return T();
}

// What older builds kept for each tribe, by its name; -1 when they kept nothing.

int32_t GetTribeScore(TribeData::Type tribe);
float GetTribeRating(TribeData::Type tribe);

} // namespace PlayerPrefsUtils
