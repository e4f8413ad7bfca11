/*
 * Adds script words that look at what the screen says about people, and verbs that let another
 * connected person deal with the player. The waiting looks each build a check and hand it to
 * AwaitLook, which tries it turn after turn until it holds or patience runs out. The friend verbs
 * send their requests from either side, and Demand waits for the answer. Two things outlive a
 * word: the clipboard, which `tells` fills and `paste` and `copied` read, and the kept face in the
 * preferences.
 */
#include "tools/quennoria/PeopleWords.h"

#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/multiplayer/people/friends/FriendsList.h"
#include "client/multiplayer/people/friends/InvitePopup.h"
#include "client/multiplayer/people/friends/SharePopup.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/widgets/AvatarView.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/text/Label.h"
#include "stage/canvas/text/Markup.h"
#include "stage/draw/Sprite.h"
#include "stage/input/Puppet.h"
#include "stage/system/Preferences.h"
#include "stage/system/System.h"
#include "tools/match/prepared/Idle.h"
#include "tools/match/prepared/OtherPerson.h"
#include "tools/quennoria/OnlineWords.h"

namespace {

/// Until what the path names is there and passes the check.
Task<> AwaitLook(std::string path, std::function<bool(const Object&)> check, std::string complaint)
{
    constexpr double PATIENCE = 60; // after a lost line a friend may be away for half a minute more
    // The path is looked up anew on every pass, since the object may appear, go or be replaced
    // between turns. The check comes before the clock, so what already holds passes without
    // waiting. Path, check and complaint are taken by value because the coroutine keeps them
    // across its pauses.
    for (const double begun = Frame::UnscaledTime(); !Script::Find(path) || !check(*Script::Find(path));) {
        if (Frame::UnscaledTime() > begun + PATIENCE)
            throw std::runtime_error(path + (Script::Find(path) ? complaint : " is not there"));
        co_await Script::NextTurn();
    }
}

// Waits until one label at or below the path contains the text. This is no coroutine itself: a
// wrong count throws at the call, and the check takes its own copy of the text because it outlives
// the call.
Task<> Says(const Words& words)
{
    RequireCount(words, 2);
    const auto check = [text = words[1]](const Object& object) {
        return std::ranges::any_of(object.Below<Label>(),
                                   [&](const Label* label) { return label->text.find(text) != text.npos; });
    };
    return AwaitLook(words[0], check, " does not say " + words[1]);
}

// The first word is a key for Localization, and the others fill its places in order. With two
// words behind the key, the first replaces "{0}" and the second "{1}", each only where it first
// occurs. A place that the text lacks is passed over.
Task<> Awaits(const Words& words)
{
    if (words.size() < 2) RequireCount(words, 1);
    std::string text = Localization::Get(words[0]);
    for (size_t i = 1; i < words.size(); ++i)
        if (const std::string place = Format("{{{0}}}", i - 1); text.find(place) != text.npos)
            text.replace(text.find(place), place.size(), words[i]);
    // With the key alone, ScriptedRun::Reads decides and the text serves only the complaint. With
    // filled places, the finished text is looked for in the labels of all canvases, so the object
    // that AwaitLook passes in is ignored.
    const auto check = [words, text](const Object&) {
        const auto reads = [&](const Graphic* graphic) {
            const auto* const label = dynamic_cast<const Label*>(graphic);
            return label && label->text.find(text) != text.npos;
        };
        const auto holds = [&](const Canvas* canvas) { return std::ranges::any_of(canvas->Graphics(), reads); };
        return words.size() == 1 ? ScriptedRun::Reads(words[0]) : std::ranges::any_of(Canvas::All(), holds);
    };
    return AwaitLook("Canvas", check, " never reads " + text);
}

// AwaitLook insists that its path exists, so it gets "Canvas", and the path that must go is looked
// up inside the check. Something that was never there passes at once.
Task<> Vanishes(const Words& words)
{
    RequireCount(words, 1);
    return AwaitLook(
        "Canvas", [path = words[0]](const Object&) { return !Script::Find(path); }, " still has " + words[0]);
}

/// The pictures and colours of the first one from there downwards.
std::string DescribeFace(const Object& object)
{
    // Images that are off or have no sprite are left out, so a face that shows nothing yet gives
    // an empty text, which Face takes as a reason to go on waiting. Both images of a layer are
    // written with that layer's tint, so a change of colour alone makes another face.
    std::string face;
    for (const TintedImage& layer : object.Below<AvatarView>().at(0)->layers)
        for (const Ref<Image>& image : {layer.main, layer.tint})
            if (image->IsOn() && image->sprite)
                face += Format("{0} {1} {2} {3};", image->sprite->name, layer.tintColor.r, layer.tintColor.g, layer.tintColor.b);
    return face;
}

/// The face that is kept lies among the preferences, where the next run finds it.
Task<> Face(const Words& words)
{
    constexpr const char* KEPT = "script_face";
    RequireCount(words, 2);
    const std::string& verb = words[0];
    if (verb != "keep" && verb != "same" && verb != "other") throw std::invalid_argument("keep, same or other belongs behind it");
    const auto check = [verb](const Object& object) {
        const std::string face = DescribeFace(object);
        if (face.empty()) return false;
        // For "same" the comparison must be true, for "other" it must be false. Without a kept
        // face neither can hold, and the wait ends in the complaint.
        if (verb != "keep") return Preferences::Has(KEPT) && (face == Preferences::GetText(KEPT)) == (verb == "same");
        // A check with an effect: it returns true straight after storing, which ends AwaitLook's
        // loop, so a face is kept once per word.
        Preferences::SetText(KEPT, face);
        Preferences::Save();
        return true;
    };
    return AwaitLook(words[1], check, verb == "same" ? " has another face" : " has no new face");
}

// Looks once and does not wait, so the copying must be done before this word runs. A part of the
// clipboard's text is enough.
void Copied(const Words& words)
{
    RequireCount(words, 1);
    const std::string text = System::Current().GetClipboard();
    if (text.find(words[0]) == text.npos) throw std::runtime_error(Format("the clipboard holds '{0}'", text));
}

/// Nothing from there downwards is a link, and no label has more pictures than the sign before a name.
void Unforged(const Words& words)
{
    RequireCount(words, 1);
    const Object* const top = Script::Find(words[0]);
    if (!top) throw std::runtime_error(words[0] + " is not there");
    for (const Label* const label : top->Below<Label>()) {
        const Markup markup(label->text);
        // One picture is allowed, and only at position 0; the same picture further on counts as
        // forged.
        const bool hasOnlySign = markup.objects.empty() || (markup.objects.size() == 1 && markup.objects[0].at == 0);
        // A single stretch of text with a size or share of its own is enough to fail.
        const bool isOfOneSize =
            std::ranges::all_of(markup.looks, [](const auto& look) { return look.size == 0 && look.share == 1; });
        const auto lines = std::ranges::count(label->text, '\n') + 1;
        const bool keepsItsLines = label->wrap || label->Characters().empty() || label->Characters().back().line + 1 == lines;
        if (!markup.links.empty() || !hasOnlySign || !isOfOneSize || !keepsItsLines)
            throw std::runtime_error(Format("{0} is forged: {1}", Script::PathOf(label->object), label->text));
    }
}

// ---- Ways that begin in the hub

Task<> ShowPeople(Words words)
{
    RequireCount(words, 1);
    // Runs before the word is looked at, so even an unknown one closes what was open.
    DismissAll();
    if (words[0] == "friends") co_return FriendsList::Open(FriendsListType::FriendsList);
    if (words[0] == "share") co_return PopupManager::GetSharePopup(Guid::New()).Show();
    if (words[0] != "invite") throw std::invalid_argument("friends, invite or share belongs behind it");
    const CreateLobbyBindingModel wanted = OnlineMatches::Describe("Lobby", {});
    // The invitation needs a real lobby, so the popup is fetched and filled only once the backend
    // has answered.
    const LobbyGameViewModel lobby = co_await Granted(QuennoriaBackendAdapter::Instance().CreateLobby(wanted));
    InvitePopup& popup = PopupManager::GetInvitePopup();
    popup.SetData(lobby, 4);
    popup.Show();
}

// ---- What others do

Task<> Demand(PendingResponse<ResponseViewModel> request) { co_await Granted(request); }

// The request goes out through the other person's own connection and names the player. The account
// id is read when the verb runs, not when it is added, so the player may sign in after the words
// are set up.
void AddFriendVerb(std::string verb, PendingResponse<ResponseViewModel> (BackendAdapter::*ask)(FriendRequestBindingModel))
{
    AddVerbOfOther(std::move(verb),
                   [ask](OtherPerson& person, Words) { return Demand((person.*ask)({AccountManager::PlayerAccountId()})); });
}

// The opposite direction to AddFriendVerb: the player's own connection sends the request, and the
// other person is the one named.
Task<> BeAsked(OtherPerson& person, Words)
{
    return Demand(QuennoriaBackendAdapter::Instance().SendFriendRequest({person.Id()}));
}

// Leaves the code on the system's clipboard, so a following `paste` types it into the game.
Task<> HandOverCode(OtherPerson& person, Words)
{
    co_return System::Current().SetClipboard(person.ClientUserData.value().User.value().GetPresentableFriendCode());
}

} // namespace

void AddPeopleWords()
{
    AddFriendVerb("asks", &BackendAdapter::SendFriendRequest);
    AddFriendVerb("accepts", &BackendAdapter::AcceptFriendRequest);
    // Refusing a request and ending a friendship are the same call to the backend; they differ
    // only in what stood between the two before.
    AddFriendVerb("rejects", &BackendAdapter::RemoveFriend);
    AddFriendVerb("unfriends", &BackendAdapter::RemoveFriend);
    AddVerbOfOther("asked", &BeAsked);
    AddVerbOfOther("tells", &HandOverCode);
    AddVerbOfOther("leaves", [](OtherPerson& person, Words) { return person.CloseConnection(); });

    Script::AddWord("people", &ShowPeople);
    Script::AddWord("unforged", &Unforged);
    Script::AddWord("paste", [](const Words&) { Puppet::Type(System::Current().GetClipboard()); });
    Script::AddWord("says", &Says);
    Script::AddWord("awaits", &Awaits);
    Script::AddWord("vanishes", &Vanishes);
    Script::AddWord("face", &Face);
    Script::AddWord("copied", &Copied);
}
