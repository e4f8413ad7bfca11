#include "base/Format.h"
#include "stage/system/Files.h"
#include "tools/composer/critic/Sheets.h"

#include <SDL.h>

#include <ctime>
#include <iostream>

namespace Composer {
namespace {

constexpr std::string_view USAGE = R"(composer                    plays what has changed in assets/scores into assets/sounds
composer --check            measures all sounds and scores against docs/style/sound.md
composer --sheets FOLDER    draws them
composer --play NAME        lets you hear one: Sword, music/Ovaro, lands/Ovaro
composer --heard FILE.wav   seeks in what the game wrote with --listen all that it started, and draws FILE.png
)";

std::filesystem::path Sounds() { return AssetFolder() / "sounds"; }

std::vector<Piece> Pieces() { return ReadRepertoire(AssetFolder() / "scores"); }

int ComposeAll()
{
    const std::vector<Piece> pieces = Pieces();
    std::string hand;
    for (const std::filesystem::path& file : ListFiles(AssetFolder() / "../tools/composer/band")) hand += ReadFile(file);
    const int played = Compose(pieces, Sounds(), hand);
    if (played == 0) return 0;
    uintmax_t bytes = 0;
    for (const Piece& piece : pieces) bytes += std::filesystem::file_size(piece.FileIn(Sounds()));
    std::cout << Format("Played {0} of {1} sounds in {2:F1} processor seconds; all take {3:F1} MB.\n", played, pieces.size(),
                        static_cast<double>(std::clock()) / CLOCKS_PER_SEC, bytes / 1e6);
    return 0;
}

int Report(const Faults& faults)
{
    for (const std::string& fault : faults) std::cout << "FAULT " << fault << '\n';
    return faults.empty() ? 0 : 1;
}

int Listen(std::filesystem::path file)
{
    const Samples recording = ReadSound(file);
    const std::vector<Cue> cues = ReadCues(file.replace_extension(".txt"));
    DrawRecording(recording, cues, file.replace_extension(".png"));
    return Report(CheckRecording(recording, cues, Sounds(), std::cout));
}

int PlayAloud(const std::string& name)
{
    for (const Piece& piece : Pieces()) {
        if (piece.name != name && !piece.name.ends_with('/' + name)) continue;
        const Samples samples = ReadSound(piece.FileIn(Sounds()));
        const Track all = Interleaved(samples);
        const SDL_AudioSpec form{
            .freq = RATE, .format = AUDIO_F32SYS, .channels = static_cast<Uint8>(samples.size()), .samples = 2048};
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        const SDL_AudioDeviceID device = SDL_Init(SDL_INIT_AUDIO) == 0 ? SDL_OpenAudioDevice(nullptr, 0, &form, nullptr, 0) : 0;
        if (!device || SDL_QueueAudio(device, all.data(), all.size() * sizeof(float)) != 0)
            throw std::runtime_error(SDL_GetError());
        SDL_PauseAudioDevice(device, 0);
        SDL_Delay(Seconds(samples[0].size()) * 1000 + 300);
        SDL_Quit();
        return 0;
    }
    throw std::runtime_error("There is no sound " + name);
}

int Run(const std::vector<std::string>& words)
{
    if (words.empty()) return ComposeAll();
    if (words.size() == 1 && words[0] == "--check") return Report(CheckAll(AssetFolder(), std::cout));
    if (words.size() == 2 && words[0] == "--sheets") return DrawSheets(Pieces(), Sounds(), words[1]), 0;
    if (words.size() == 2 && words[0] == "--play") return PlayAloud(words[1]);
    if (words.size() == 2 && words[0] == "--heard") return Listen(words[1]);
    std::cerr << USAGE;
    return 2;
}

} // namespace
} // namespace Composer

int main(int count, char** arguments)
{
    try {
        return Composer::Run({arguments + 1, arguments + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
