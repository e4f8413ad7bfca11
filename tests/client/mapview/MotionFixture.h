/*
 * Lets tests of movement and effects check what the map has set going, by ear and by a list of the
 * effects in use. Every sound that starts is added to heard, without its folder, so a test can
 * name it as "MoveGrass". Show clears the stage, draws the new map and then forgets the sounds of
 * drawing it, so one test can go through many maps.
 */
#pragma once

#include "client/assets/audio/AudioManager.h"
#include "client/ui/kit/MapExtensions.h"
#include "stage/sound/Sound.h"
#include "tests/client/mapview/MapTest.h"
#include "tests/support/MapMotion.h"

/// A map through the eyes of player 1, with ears: every effect has a sound, and is written down when it starts.
class MotionTest : public MapTest {
protected:
    MotionTest()
    {
        // Made once and shared by the later tests. Each clip is 64 samples of silence, about 1.5
        // ms at 44100 a second.
        static const std::vector<const Sound*> clips = [] {
            std::vector<const Sound*> made;
            for (int32_t id = 1; id <= int32_t(SFXTypes::RaruRudaOff); ++id)
                made.push_back(&Sound::Make(Format("effects/{0}", SFXTypes(id)), 44100, 1, std::vector<int16_t>(64)));
            return made;
        }();
        AudioManager::UseClips(clips);
        local = 1;
    }
    ~MotionTest() override { AudioManager::UseClips({}); }

    void Show(const std::vector<std::string>& rows)
    {
        Stage::Clear();
        MapTest::Show(rows);
        heard.clear();
    }
    Object& Level() { return *Map().object.Parent(); }
    Unit& At(int x, int y) { return *View(x, y).GetUnit(); }
    std::vector<std::string> InUse() { return EffectsInUse(Level()); }
    void Explore(int x, int y, bool isExplored)
    {
        match->Tile(x, y).SetExplored(1, isExplored);
        View(x, y).Render();
    }

    std::vector<std::string> heard;

private:
    Owner ears;
    // ears is declared first and therefore outlives the subscription that was made with it.
    const Subscription hearing = AudioManager::OnSoundStarted.Add(
        ears, [this](const AudioManager::Started& one) { heard.push_back(one.sound.name.substr(one.sound.name.find('/') + 1)); });
};

// Compares by distance, so that rounding on the way does not count.
MATCHER_P(IsAt, place, "") { return (arg - place).Length() < 0.001f; }
