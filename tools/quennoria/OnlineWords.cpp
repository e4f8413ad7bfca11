/*
 * Gives scripts the words for online play: signing in, meeting in a lobby, comparing the match
 * here with the server's, checking notices, and letting other people act. The player's requests go
 * over OwnLine, those of others over an OtherPerson. Scripts know matches and lobbies by keys, and
 * a key has to be tied to an id by GiveKey, as the word online and the verb match do, before
 * IdOfKey can find it. Programs that play together keep in step by what they ask of DirectedWords:
 * give, take and meet.
 */
#include "tools/quennoria/OnlineWords.h"

#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/diagnostics/scripts/DirectedWords.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/hud/resources/TurnTimerContainer.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/LoginManager.h"
#include "client/online/signin/PlatformStandIn.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/bytes/StateDigest.h"
#include "stage/core/Stage.h"
#include "tools/match/prepared/Idle.h"
#include "tools/match/prepared/OtherPerson.h"

#include <iostream>
#include <map>

namespace {

using VerbOfOther = std::function<Task<>(OtherPerson&, Words)>;

std::map<std::string, VerbOfOther> verbsOfOthers;
std::function<Task<>(OtherPerson&, std::string)> beforeVerb;
std::map<std::string, Guid> idsOfKeys;
// Made at the first mention of a name and kept, so later verbs act through the same person. A map
// leaves references to its entries valid while others are added.
std::map<std::string, OtherPerson> otherPeople;

QuennoriaBackendAdapter& OwnLine() { return QuennoriaBackendAdapter::Instance(); }

const std::string& KeyOf(const Words& words)
{
    if (words.empty()) throw std::invalid_argument("a key belongs behind it");
    return words[0];
}

CreateLobbyBindingModel LobbyOf(const Words& words)
{
    return OnlineMatches::Describe(KeyOf(words), {words.begin() + 1, words.end()});
}

// ---- The player

bool IsLineOpen()
{
    const ConnectionStatus status = OwnLine().ConnectionStatus;
    return OwnLine().IsConnected() && (status == ConnectionStatus::Connected || status == ConnectionStatus::Reconnected);
}

Task<> WaitForLine(Words words)
{
    RequireCount(words, 0);
    // IsOver is told what is still missing; an empty text means that the wait is over. The other
    // waits here use it the same way.
    for (Watch watch; !watch.IsOver(IsLineOpen() ? "" : "the line");) co_await Script::NextTurn();
}

Task<> WaitForNoLine(Words words)
{
    RequireCount(words, 0);
    for (Watch watch; !watch.IsOver(OwnLine().IsConnected() || OwnLine().IsAuthenticated() ? "the line to close" : "");)
        co_await Script::NextTurn();
}

Task<> SignInAs(Words words)
{
    RequireCount(words, 1);
    co_await WaitUntilIdle();
    LoginManager& logins = GameManager::GetLoginManager();
    co_await logins.LoginAsync(true, false);                                   // the one of the start may still be under way
    if (SystemManager::IsAndroid() && PlatformStandIn::Player() != words[0]) { // on a phone another name is another owner
        co_await OwnLine().CloseConnection();
        PlatformStandIn::SetPlayer(words[0]);
    }
    AccountManager::SetAlias(words[0]);
    SettingsUtils::HasServerConsent.Set(true);
    co_await logins.LoginAsync(true, true);
    // The return of the login is not enough: the line has to be open and the account has to carry
    // the new name.
    for (Watch watch; !watch.IsOver(IsLineOpen() && AccountManager::AliasInternal() == words[0] ? "" : "the sign-in");)
        co_await Script::NextTurn();
}

/// The first of them by name is the host. Who comes for the second time only learns the id.
Task<Guid> MeetInLobby(Words words, std::string point, bool isHost, bool isFirstTime)
{
    // The host opens the lobby and gives its id under the point, then takes it from there like the
    // rest.
    if (isHost && isFirstTime) {
        const CreateLobbyBindingModel lobby = LobbyOf(words);
        const Guid made = co_await OnlineMatches::OpenLobby(OwnLine(), lobby);
        co_await DirectedWords::Ask("give " + point, made.ToString());
    }
    const std::string text = co_await DirectedWords::Ask("take " + point);
    const Guid id = Guid::Parse(text).value();
    if (!isFirstTime) co_return id;
    if (!isHost) co_await OnlineMatches::Join(OwnLine(), id);
    // The host starts the game only after this meeting, which guests reach once they have joined.
    // The second meeting holds them until the start has been granted.
    co_await DirectedWords::Ask("meet " + point);
    if (isHost) co_await Granted(OwnLine().StartLobbyGame({id}));
    co_await DirectedWords::Ask("meet " + point);
    co_return id;
}

Task<> PlayOnline(Words words)
{
    const std::string key = KeyOf(words), point = "online:" + key;
    bool isMeeting = false;
    // A key that already has an id needs no lobby. The role again is for a program that lacks the
    // id although the others have met before: it learns the id without joining.
    if (!idsOfKeys.contains(key)) {
        const std::string role = co_await DirectedWords::Ask("role " + point);
        isMeeting = role != "again";
        const Guid id = co_await MeetInLobby(words, point, role == "host", isMeeting);
        GiveKey(key, id);
    }
    const bool isOpen = co_await GameManager::Instance()->OpenMultiplayerGame(IdOfKey(key));
    if (!isOpen) throw std::runtime_error("the match does not open");
    co_await WaitUntilIdle();
    if (isMeeting) co_await DirectedWords::Ask("meet " + point); // nobody moves while another one still loads
}

// ---- The same match everywhere

Task<std::optional<uint64_t>> FetchDigest(Guid match)
{
    const ServerResponse<GameViewModel> game = co_await OwnLine().GetGameViewModelByIdHttp({match});
    if (!game.Success) co_return std::nullopt;
    // The server's bytes are turned into a GameState and digested by the same function that Agree
    // uses for the state here, so the two numbers can be compared.
    co_return StateDigest(SerializationHelpers::FromByteArray<GameState>(game.Data.value().CurrentGameStateData.value()).value());
}

/// What the match tells on its way is answered; an error's offer to read it anew is not.
Task<> Agree(Words words)
{
    constexpr double PATIENCE = 20, SECONDS_A_LOOK = 0.5;
    RequireCount(words, 1);
    co_await DirectedWords::Ask(Format("meet {0} 300", words[0]));
    if (!GameManager::OnlineClient()) throw std::runtime_error("there is no online match");
    const Guid match = GameManager::Client()->CurrentGameId();
    std::optional<uint64_t> ours, theirs;
    Presser presser;
    // Looks for up to 20 seconds, since the two states may need time to meet. The first round runs
    // in any case, so ours is set when it is read below. A failed fetch leaves theirs empty, which
    // equals no digest and so leads to another look.
    for (const double end = Frame::UnscaledTime() + PATIENCE; (!ours || ours != theirs) && Frame::UnscaledTime() < end;) {
        for (const double look = Frame::UnscaledTime() + SECONDS_A_LOOK; Frame::UnscaledTime() < look;) {
            // A popup is answered only while commands are queued or actions remain on the stack;
            // with neither, it stays open.
            const bool isHeldUp = WhatAsksThePerson() && GameManager::GetGameState()->HasQueuedCommands();
            const bool isTelling = WhatAsksThePerson() && !GameManager::GetGameState()->ActionStack.empty();
            if ((isHeldUp || isTelling) && !ScriptedRun::Reads("misc.error.title")) presser.PressDefault(*WhatAsksThePerson());
            co_await Script::NextTurn();
        }
        theirs = co_await FetchDigest(match);
        // Taken after the fetch, because the match here may have moved on while that was awaited.
        ours = StateDigest(*GameManager::GetGameState());
    }
    std::cout << Format("At {0} the digest is {1} here and {2} on the server.", words[0], *ours, theirs.value_or(0)) << std::endl;
    if (ours != theirs) throw std::runtime_error("this match is not the server's");
    co_await DirectedWords::Ask("meet " + words[0]);
}

// ---- What the player is told

/// Only the angle brackets of a name may look otherwise.
Task<> ExpectNotice(Words words)
{
    std::vector<std::string> names;
    for (const std::string& word : words) names.push_back(RichTextExtension::Plain(word));
    // names[0] is the key itself. Resizing to 3 makes names[1] and names[2] exist, empty if the
    // script gave no names, and drops further words.
    names.resize(3);
    const std::string text = Localization::Get(KeyOf(words), names[1], names[2]);
    const auto count = [&] {
        return std::ranges::count_if(PopupManager::OpenPopups(), [&](const Ref<PopupBase>& popup) {
            return (popup->Header() + popup->Description()).find(text) != std::string::npos;
        });
    };
    for (Watch watch; !watch.IsOver(count() > 0 ? "" : text);) co_await Script::NextTurn();
    // One popup ends the wait; a second one with the same text is an error.
    if (count() > 1) throw std::runtime_error(Format("\"{0}\" is there twice", text));
}

Task<> WaitForStrikes(Words words)
{
    RequireCount(words, 1);
    const auto isShown = [strikes = WholeNumber(words[0])] {
        const ResourceBar* const bar = ResourceBar::GetInstance();
        return bar && bar->turnTimerContainer->IsOn() && bar->turnTimerContainer->Strikes() == strikes;
    };
    for (Watch watch; !watch.IsOver(isShown() ? "" : "the strike");) co_await Script::NextTurn();
}

// ---- Other people

Task<> LetOtherAct(Words words)
{
    if (words.size() < 2) throw std::invalid_argument("a name and a verb belong behind it");
    // Tested before the person is made, so a misspelt verb neither creates nor logs in anybody.
    if (!verbsOfOthers.contains(words[1])) throw std::invalid_argument("nobody knows the verb " + words[1]);
    OtherPerson& person = otherPeople.try_emplace(words[0], words[0], DirectedWords::SpareLine()).first->second;
    if (!person.IsConnected()) co_await person.Login(true, true);
    const Words rest(words.begin() + 2, words.end());
    // The hook gets the first word behind the verb, and is passed over if there is none.
    if (beforeVerb && !rest.empty()) co_await beforeVerb(person, rest[0]);
    co_await verbsOfOthers[words[1]](person, rest);
    if (IsLineOpen()) co_await AccountManager::RefreshFriendsStatuses(); // its answer comes behind the pushes
    co_await Script::NextTurn();
}

Task<> StartMatchOfOther(OtherPerson& person, Words words)
{
    // Has to go before LobbyOf reads the words, or the switch would count as part of the lobby's
    // description. Erase returns how many it removed, so 1 becomes true. Without the switch the
    // other person hosts; with it the player does.
    const bool isPlayerFirst = std::erase(words, "--second");
    BackendAdapter *host = &person, *guest = &OwnLine();
    if (isPlayerFirst) std::swap(host, guest);
    const auto starting = OnlineMatches::Start(*host, {guest}, LobbyOf(words));
    const Guid id = co_await starting;
    GiveKey(words[0], id);
}

/// For a verb that is one request about the match of a key, and perhaps about the player.
void AddRequestOfOther(std::string verb, PendingResponse<ResponseViewModel> (*ask)(OtherPerson&, Guid match, Guid player))
{
    // A coroutine without captures: its request lives as a parameter in its own frame, so nothing
    // is needed from a closure that may be gone when it resumes.
    static constexpr auto demand = [](PendingResponse<ResponseViewModel> request) -> Task<> { co_await Granted(request); };
    AddVerbOfOther(std::move(verb), [ask](OtherPerson& person, Words words) {
        RequireCount(words, 1);
        return demand(ask(person, IdOfKey(words[0]), AccountManager::PlayerAccountId()));
    });
}

} // namespace

void AddVerbOfOther(std::string verb, VerbOfOther what) { verbsOfOthers[std::move(verb)] = std::move(what); }
void BeforeVerbOfOther(std::function<Task<>(OtherPerson&, std::string)> what) { beforeVerb = std::move(what); }
void GiveKey(const std::string& key, const Guid& id) { idsOfKeys[key] = id; }

Guid IdOfKey(const std::string& key)
{
    // Without this check the index operator would add an empty id for an unknown key.
    if (!idsOfKeys.contains(key)) throw std::invalid_argument("no match or lobby is called " + key);
    return idsOfKeys[key];
}

void AddOnlineWords()
{
    Script::AddWord("signin", &SignInAs);
    Script::AddWord("connected", &WaitForLine);
    Script::AddWord("disconnected", &WaitForNoLine);
    Script::AddWord("online", &PlayOnline);
    Script::AddWord("agree", &Agree);
    Script::AddWord("notice", &ExpectNotice);
    Script::AddWord("strikes", &WaitForStrikes);
    Script::AddWord("other", &LetOtherAct);
    // Lets these people go while the program is quitting; otherwise they would last until static
    // objects are destroyed, after main has ended.
    Stage::OnQuit.Add(+[](std::vector<Task<>>&) { otherPeople.clear(); });

    AddVerbOfOther("match", &StartMatchOfOther);
    AddVerbOfOther("moves", [](OtherPerson& person, Words words) { return person.Move(IdOfKey(KeyOf(words))); });
    AddRequestOfOther("resigns", [](OtherPerson& person, Guid match, Guid) { return person.Resign({match}); });
    AddRequestOfOther("reminds", [](OtherPerson& person, Guid match, Guid who) { return person.RemindPlayer({match, who}); });
    AddRequestOfOther("skips", [](OtherPerson& person, Guid match, Guid who) { return person.SkipTurn({match, who}); });
    AddRequestOfOther("kicks", [](OtherPerson& person, Guid match, Guid who) { return person.Kick({match, who}); });
}
