/*
 * Lets scripts check what is heard. Each sound that starts is remembered until the next press and,
 * if asked for, written to a protocol. "heard" and "unheard" judge what began since that press,
 * "playing" what can be heard at that moment.
 */
#include "client/assets/audio/AudioRecord.h"

#include "base/Format.h"
#include "client/assets/audio/AudioManager.h"
#include "stage/core/Frame.h"
#include "stage/core/Options.h"
#include "stage/input/Puppet.h"
#include "stage/input/Script.h"
#include "stage/sound/Sound.h"

#include <algorithm>
#include <fstream>
#include <iomanip>

namespace AudioRecord {
namespace {

std::ofstream protocol;
std::vector<const Sound*> sincePress;

void Note(const AudioManager::Started& started)
{
    // Each sound is listed once, however often it starts; the protocol gets every start.
    if (std::ranges::find(sincePress, &started.sound) == sincePress.end()) sincePress.push_back(&started.sound);
    if (!protocol.is_open()) return;
    protocol << std::fixed << std::setprecision(5) << Frame::UnscaledTime() << ' ' << started.sound.name << ' ' << started.volume
             << ' ' << started.pitch << ' ' << started.pan << std::endl;
}

void Forget() { sincePress.clear(); }

void Expect(const Script::Words& words, const std::vector<const Sound*>& sounds, bool isWanted)
{
    if (words.size() != 1) throw std::invalid_argument("the name of one sound is wanted");
    const std::string& name = words.front();
    // "Sword" fits "effects/Sword" but not "effects/LongSword", because the slash has to match
    // too.
    const auto isNamed = [&](const Sound* sound) { return sound->name == name || sound->name.ends_with('/' + name); };
    // "nothing" holds when the list is empty, so "unheard nothing" asks for at least one sound.
    if ((name == "nothing" ? sounds.empty() : std::ranges::any_of(sounds, isNamed)) == isWanted) return;
    std::string all;
    for (const Sound* const sound : sounds) all += (all.empty() ? "" : ", ") + sound->name;
    throw std::runtime_error(
        Format("{0} should {1}sound, and what does is: {2}", name, isWanted ? "" : "not ", all.empty() ? "nothing" : all));
}

} // namespace

void Open(const Options& options)
{
    Forget();
    // Open can be called again, and a stream that is still open would refuse another file.
    protocol.close();
    if (!options.listen.empty()) {
        const std::filesystem::path file = std::filesystem::path(options.listen).replace_extension(".txt");
        protocol.open(file);
        if (!protocol) throw std::runtime_error("Cannot write " + file.string());
    }
    // The subscriptions and words outlast a call, so a second one must not add them twice.
    if (AudioManager::OnSoundStarted.Has(&Note)) return;
    AudioManager::OnSoundStarted.Add(&Note);
    Puppet::OnPress.Add(&Forget);
    Script::AddWord("heard", [](const Script::Words& words) { Expect(words, sincePress, true); });
    Script::AddWord("unheard", [](const Script::Words& words) { Expect(words, sincePress, false); });
    Script::AddWord("playing", [](const Script::Words& words) { Expect(words, AudioManager::Playing(), true); });
}

} // namespace AudioRecord
