#pragma once

#include "base/SmallMap.h"
#include "stage/core/Color.h"
#include "stage/core/Kind.h"

#include <limits>

/// Short lines of text over the screen, on both sides, the oldest above. DebugDraw writes into it.
class DebugLog final : public Kind<DebugLog> {
public:
    struct LogItem {
        std::string text;
        float timeToLive = 0; // seconds; 0 and less is for ever
        bool rightAligned = false;
    };

    Color textColor = WHITE;
    FIELDS_OF(DebugLog, textColor)

    /// A text with a key that is there keeps its place. Without a key it gets one that nobody else has.
    void SetItem(std::string text, float timeToLive, std::string key, bool rightAligned);
    void RemoveItem(const std::string& key) { log.Remove(key); }
    void Clear() { log.Clear(); }
    const SmallMap<std::string, LogItem>& Items() const { return log; }

    void Update() override;

private:
    void Draw(const LogItem& item, float y) const;

    SmallMap<std::string, LogItem> log; // in the order in which they came
};

/// Measures how many frames there are in a second, and keeps a line of the log about it.
class FPSCounter final : public Kind<FPSCounter> {
public:
    float updateInterval = 0.3f; // seconds
    int precision = 1;           // decimals
    FIELDS_OF(FPSCounter, updateInterval, precision)

    /// Hidden, its last line stays.
    void ShowFPS(bool enabled, bool showLowest = false, bool showAverage = false);
    void Reset();

    void Update() override;

private:
    void Measure();

    bool isMeasuring = false, showLowest = false, showAverage = false;
    int frameCount = 0, frameCountAverage = 0;
    float frameAccumulation = 0, frameAccumulationAverage = 0;
    float lastFPS = 0, lowestFPS = std::numeric_limits<float>::infinity(), averageFPS = 0;
    bool initialUpdate = true;
    double measured = 0; // when
};
