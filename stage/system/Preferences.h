#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

/// Small things that a program remembers from one run to the next, by name: numbers, texts. Asking for something that is not there,
/// or is of another kind, gives the default.
class Preferences {
public:
    /// Where they are kept from now on. Before, and where that cannot be read, they are only remembered until the program ends.
    static void Open(std::filesystem::path file);

    static int32_t GetInt(const std::string& key, int32_t otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, const std::string& otherwise = {});
    static void SetInt(const std::string& key, int32_t value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, std::string value);
    static bool Has(const std::string& key);
    static void Remove(const std::string& key);
    static void Clear();

    /// They shall survive whatever comes: written at the end of the frame, or soon if they have just been.
    static void Save() { isWanted = true; }
    static void WriteIfWanted();
    /// Writes what has changed since, wanted or not: the program ends.
    static void Write();

private:
    static inline bool isWanted = false;
};
