/*
 * Gives scripts the words that open, play, finish and leave a match, and those for records, the
 * disk, the camera and tiles. AddMatchWords ties each word to a function, which gets the words
 * behind it and reports misuse by throwing. The coroutines among them let the game come to rest
 * before the script goes on. A new or loaded match is opened by way of ReachMenu. Autoplay is
 * asked once a frame how far it is, and steers the game through the shared flag
 * debugAutoPlayLocalPlayer.
 */
#include "tools/quennoria/MatchWords.h"

#include "backend/client/BackendAdapter.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/storage/Paths.h"
#include "client/diagnostics/scripts/Hand.h"
#include "client/input/InputManager.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/records/ScoreManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/engine/CommandBase.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"
#include "stage/core/Frame.h"
#include "stage/core/Waits.h"
#include "stage/draw/Window.h"
#include "stage/input/Script.h"
#include "stage/system/Files.h"
#include "tools/match/play/Arguments.h"
#include "tools/match/prepared/Arrangement.h"
#include "tools/match/prepared/Idle.h"
#include "tools/match/prepared/PreparedMatch.h"
#include "tools/match/prepared/Rehearsal.h"
#include "tools/quennoria/Words.h"

namespace {

Task<> Idle(Words words)
{
    RequireCount(words, 0);
    co_await WaitUntilIdle();
}

// ---- Into a match and out of it

/// From the boot or from a match, which is saved on the way.
Task<> ReachMenu()
{
    // Not a coroutine: the start scene is loaded at the call itself, and the returned task only
    // waits until that has settled.
    if (IsInMatch()) GameManager::LoadStartScene();
    return WaitUntilIdle();
}

Task<> Leave(Words words)
{
    RequireCount(words, 0);
    if (!IsInMatch()) throw std::runtime_error("there is no match to leave");
    GameManager::ReturnToMenu();
    co_await WaitUntilIdle();
}

Task<> Match(Words words)
{
    co_await ReachMenu();
    PreparedMatch::Make(std::move(words)).Open();
    co_await WaitUntilIdle();
}

// Three ways in. A name without the ending .state is read as a prepared match, together with the
// optional turn. A name with that ending is a raw save, which is put among the single-player games
// and resumed. Without a name, the game that is already there is resumed.
void OpenFile(const Words& words)
{
    Arguments arguments(words);
    const std::optional<int32_t> turn = arguments.TakeNumber("--turn", 0, std::numeric_limits<int32_t>::max());
    const std::optional<std::string> name = arguments.TakeWord();
    arguments.Finish();
    if (name && !name->ends_with(".state")) {
        PreparedMatch::Read(Script::Folder() / *name, turn).Open();
        return;
    }
    if (turn) throw std::invalid_argument("--turn is for the files of match --save");
    if (name) {
        // The bytes are in memory before anything is deleted, so a read that throws leaves the
        // existing games alone. They are cleared because ResumeSingleplayerGame is told no id: the
        // new file has to be the one it finds.
        const std::string bytes = ReadFile(Script::Folder() / *name);
        ClientBase::DeleteSinglePlayerGames(true);
        ReplaceFile(Paths::GetSingleplayerFilePath(Guid::New()), bytes);
    }
    GameManager::Instance()->ResumeSingleplayerGame();
}

Task<> Load(Words words)
{
    co_await ReachMenu();
    OpenFile(words);
    co_await WaitUntilIdle();
}

// ---- Playing

/// Lets the computer play for the person until so many of the person's turns have ended.
class Autoplay : public Owner {
public:
    // Offline the turns are counted down as commands are executed. Online a goal is fixed instead,
    // the server's count plus the turns wanted: with a count of 7 and 2 turns it is 9. With 0
    // turns nothing is played for the person.
    explicit Autoplay(int32_t turns) : turnsLeft(turns)
    {
        GameManager::debugAutoPlayLocalPlayer = turns > 0;
        if (GameManager::OnlineClient())
            lastOnlineTurn = CountTurnsOnServer() + turns;
        else
            GameEvents::OnCommandExecuted.Add(*this, &Autoplay::CountTurn);
    }
    // Also reached when a throw or a cut-short stretch ends the word, so the computer does not go
    // on playing for the person.
    ~Autoplay() override { GameManager::debugAutoPlayLocalPlayer = false; }

    /// Once a frame. What it still waits for; empty when it is done.
    std::string_view GoOn()
    {
        if (!IsInMatch()) throw std::runtime_error("there is no match to play");
        const ClientBase& session = *GameManager::Client();
        const GameState& state = *session.GetGameState();
        if (session.IsSessionEnded()) return WhatIsUnderWay();
        const bool isPersonsTurn = !session.IsRecap() && GameManager::IsPlayerLocal(state.CurrentPlayer());
        // Set anew at each call, so it comes on again if a turn is taken back and the count falls
        // below the goal.
        if (lastOnlineTurn)
            GameManager::debugAutoPlayLocalPlayer = CountTurns(state.CurrentTurn, state.CurrentPlayer()) < *lastOnlineTurn;
        // Online the server has to have reached the goal as well, since the state here can be
        // ahead of it. Offline the countdown is not enough: the others' moves are awaited until
        // the person is on turn again.
        const bool isDone = lastOnlineTurn ? !GameManager::debugAutoPlayLocalPlayer && CountTurnsOnServer() >= *lastOnlineTurn
                                           : turnsLeft == 0 && isPersonsTurn;
        if (isDone) return WhatIsUnderWay();
        if (ISelectableContainer* const asking = WhatAsksThePerson()) {
            presser.PressDefault(*asking);
            return "a popup to close";
        }
        // The session asks for a move only when it has run something, and so not for the person's first.
        if (isPersonsTurn && !session.HasQueuedActions()) GameManager::Instance()->TryCreateAndExecuteAICommands();
        return isPersonsTurn ? "the person's turn to end" : "the person's turn";
    }

private:
    // Online a turn may be taken back, or come back unseen, so it is told by where the match stands. The server lets its computer
    // players move at once: when it has the end of the person's turn, somebody's next one has begun.
    static int64_t CountTurns(uint32_t round, uint8_t currentPlayer)
    {
        // The comparison adds 1 once the person's turn of this round is over. For a person with id
        // 2 in round 7, players 1 and 2 give 7 and player 3 gives 8; in round 8 player 1 also
        // gives 8, so the count does not jump at the change of round.
        return round + (currentPlayer > GameManager::LocalPlayer()->Id);
    }
    static int64_t CountTurnsOnServer()
    {
        const auto* const match =
            GameManager::GetRemoteGameDataManager().TryGetGameStateSummary(GameManager::Client()->CurrentGameId());
        return match ? CountTurns(match->CurrentTurn, match->CurrentPlayer) : 0;
    }

    // Used offline only. CurrentCommand counts the executed commands, so the latest lies one below
    // it. With 2 turns left, the person's first EndTurn leaves 1 and the flag on, the second
    // leaves 0 and switches it off. Commands shown in a recap do not count.
    void CountTurn()
    {
        const GameState& state = *GameManager::GetGameState();
        const CommandBase& command = *state.CommandStack[state.CurrentCommand - 1];
        const bool endsTurn = command.GetCommandType() == CommandType::EndTurn && GameManager::IsPlayerLocal(command.PlayerId);
        if (endsTurn && turnsLeft > 0 && !GameManager::Client()->IsRecap())
            GameManager::debugAutoPlayLocalPlayer = --turnsLeft > 0;
    }

    int32_t turnsLeft;
    std::optional<int64_t> lastOnlineTurn;
    Presser presser;
};

Task<> PlayTurns(Words words)
{
    const Stretch stretch(words);
    Autoplay autoplay(stretch.turns);
    for (Watch watch; !stretch.IsCutShort() && !watch.IsOver(autoplay.GoOn());) co_await Script::NextTurn();
}

// ---- The disk

/// While it is off, a folder stands where the open match would be written.
void SwitchDisk(const Words& words)
{
    if (words != Words{"on"} && words != Words{"off"}) throw std::invalid_argument("on or off belongs behind it");
    if (!IsInMatch()) throw std::runtime_error("there is no match to save");
    // A save still being written would otherwise meet the change halfway.
    ClientBase::WaitForSaves();
    const ClientBase& session = *GameManager::Client();
    const std::filesystem::path inTheWay = session.GetSavePath(session.CurrentGameId()).concat("_tmp");
    // The folder gets another one inside because a folder that is not empty cannot be replaced by
    // a file or taken away by a plain remove. Switching on removes both, and does nothing if they
    // are not there.
    if (words[0] == "off")
        create_directories(inTheWay / "off");
    else
        remove_all(inTheWay);
}

void Rehearse(const Words& words)
{
    RequireCount(words, 3);
    if (!IsInMatch()) throw std::runtime_error("there is no match in which that could happen");
    Rehearsal::Play(words[0], static_cast<uint8_t>(WholeNumber(words[1])), static_cast<uint8_t>(WholeNumber(words[2])));
}

// ---- Results and records

void FinishMatch(const Words& words)
{
    if (words != Words{"won"} && words != Words{"lost"}) throw std::invalid_argument("won or lost belongs behind it");
    if (!IsInMatch()) throw std::runtime_error("there is no match to finish");
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& person = *GameManager::LocalPlayer();
    const bool hasWon = words[0] == "won";
    GameManager::MatchEnded(hasWon, PlayerExtensions::GetScore(person, state), hasWon ? person.Id : 0);
}

// What the words record and uploaded have in common. The constructor checks the count before it
// indexes, and throws on an unknown tribe or kind, so a Record that exists has its three fields
// set.
struct Record {
    explicit Record(const Words& words)
    {
        RequireCount(words, 3);
        const std::optional<TribeData::Type> named = TribeExtensions::GetType(words[0]);
        if (!named) throw std::invalid_argument("there is no tribe " + words[0]);
        if (words[1] != "score" && words[1] != "rating") throw std::invalid_argument("score or rating belongs behind the tribe");
        tribe = *named;
        isScore = words[1] == "score";
        value = static_cast<uint32_t>(WholeNumber(words[2]));
    }

    TribeData::Type tribe;
    bool isScore;
    uint32_t value;
};

void SetRecord(const Words& words)
{
    const Record record(words);
    (record.isScore ? ScoreManager::SetTribeScore : ScoreManager::SetTribeRating)(record.tribe, record.value, false);
}

Task<> WaitForUpload(Words words)
{
    const Record record(words);
    // Asks the server again 0.2 seconds after an answer that does not fit. A failed or empty
    // answer counts as not there yet, and so does a different number, even a higher one.
    for (Watch watch; !watch.IsOver("the record");) {
        const auto response = co_await GameManager::Instance()->backend->GetTribeRatingsHttp();
        const bool hasAny = response.Success && response.Data && response.Data->Ratings;
        const TribeRatingViewModel* const entry = hasAny ? response.Data->Ratings->Find(int32_t(record.tribe)) : nullptr;
        if (entry && (record.isScore ? entry->Score : entry->Rating) == record.value) break;
        co_await Delay(0.2f);
    }
}

// ---- Places

WorldCoordinates TileAt(const Words& words)
{
    if (words.size() != 2) throw std::invalid_argument("X and Y are wanted");
    const WorldCoordinates tile{WholeNumber(words[0]), WholeNumber(words[1])};
    if (!MapRenderer::Current() || !MapRenderer::Current()->GetTileInstance(tile))
        throw std::runtime_error(Format("there is no tile {0}", tile));
    return tile;
}

void MoveCamera(const Words& words)
{
    CameraController::Instance()->CenterOnPosition(MapExtensions::ToPosition(TileAt(words)), 0, {}, true);
}

Vec2 PlaceOfTile(const Words& words)
{
    const Vec2 place = Hands::PlaceOf(TileAt(words));
    // The camera stays where it is if the tile can already be touched. Otherwise the place has to
    // be measured again, because moving the camera changes it.
    if (Window::SafeArea().Contains(place) && !InputManager::IsPositionOverUIObject(place)) return place;
    MoveCamera(words);
    return Hands::PlaceOf(TileAt(words));
}

} // namespace

void AddMatchWords()
{
    Script::AddWord("match", &Match);
    Script::AddWord("load", &Load);
    Script::AddWord("autoplay", &PlayTurns);
    Script::AddWord("rehearse", &Rehearse);
    Script::AddWord("arrange", [](const Script::Words& words) { Arrange(words.at(0), words.at(1)); });
    Script::AddWord("speed", [](const Script::Words& words) { GameManager::SetTimeScale(std::stof(words.at(0))); });
    Script::AddWord("idle", &Idle);
    Script::AddWord("leave", &Leave);
    Script::AddWord("finish", &FinishMatch);
    Script::AddWord("record", &SetRecord);
    Script::AddWord("uploaded", &WaitForUpload);
    Script::AddWord("disk", &SwitchDisk);
    Script::AddWord("camera", &MoveCamera);
    Script::AddPlace("tile", 2, &PlaceOfTile);
}
