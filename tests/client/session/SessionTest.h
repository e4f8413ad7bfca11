/*
 * Gives tests a session they can drive frame by frame, with the reactions to actions swapped for
 * ones under the test's control. A test opens a match, sends commands and lets frames run until a
 * task or a seek is done. What a reaction does hangs on the shared member show, which is read anew
 * whenever an action asks for its reaction. Popups are read and clicked through the last helpers.
 */
#pragma once

#include "client/core/events/UIEvents.h"
#include "client/input/InputManager.h"
#include "client/session/Clients.h"
#include "client/session/reactions/ReactionManager.h"
#include "client/ui/text/Localization.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/GameTest.h"
#include "tools/match/play/MatchRunner.h"

/// The game with reactions of the test's own: they show nothing, and end at once unless the test says otherwise.
class SessionTest : public GameTest {
protected:
    using Show = std::function<void(const ActionBase&, Completion)>;

    SessionTest()
    {
        for (uint16_t type = 0; type < 128; ++type)
            rows.push_back(ReactionManager::Replace(ActionType(type), [this](const std::shared_ptr<ActionBase>& action) {
                // Reaction gets its own copy of show, so a later change affects only the reactions
                // made after it.
                return show ? std::make_unique<Reaction>(action, show) : nullptr;
            }));
        // The tests give the answers themselves.
        closesQuestions = UIEvents::OnPopupStackChanged.Add(ears, [] {
            PopupBase* const popup = PopupManager::GetCurrentPopup();
            if (popup && (popup->popupId == "rewardPopup" || popup->identifier == "peaceRequest")) popup->Hide();
        });
    }

    /// Nobody hands the device over here, so the curtain with which a shared match opens is taken away.
    void LiftCurtain()
    {
        // The curtain needs frames to come up. A match that opens without one leaves at the next
        // line.
        Idle();
        if (UIManager::Instance->CurrentScreen() != Screens::HotSeatOverlay) return;
        UIManager::Instance->OnBack();
        Pump().Resume();
        Idle();
    }
    void OpenMatch(const PreparedMatch& match)
    {
        // Qualified, since the plain name would find the overloads of this class and call itself.
        GameTest::OpenMatch(match);
        LiftCurtain();
    }
    void OpenMatch(std::vector<std::string> words = {"42", "--players", "2", "--size", "11"})
    {
        Manager();
        OpenMatch(PreparedMatch::Make(std::move(words)));
    }

    // Built for whoever is to move at the time of the call, so each turn needs a new one.
    static std::shared_ptr<CommandBase> EndOfTurn() { return std::make_shared<EndTurnCommand>(Match().CurrentPlayer()); }
    static bool IsMapFree() { return InputManager::IsEnabled(InputType::Map); }
    static std::string SavedBytes()
    {
        ClientBase::WaitForSaves();
        return ReadFile(Session().GetSavePath(Session().CurrentGameId()));
    }
    template<class T> T Await(Task<T> task)
    {
        // The result can be taken only from a finished task, so frames run until then.
        RunUntil([&] { return task.IsDone(); });
        return task.operator co_await().await_resume();
    }
    /// Leaves the pump paused there.
    bool Seek(size_t command)
    {
        // Empty means no answer yet, which a plain bool could not tell from a seek that failed.
        std::optional<bool> hasArrived;
        Pump().Pause();
        Session().SeekToCommand(static_cast<uint16_t>(command), [&](bool result) { hasArrived = result; });
        RunUntil([&] { return hasArrived.has_value(); });
        return *hasArrived;
    }

    /// It is the only popup.
    static bool Says(const std::string& text)
    {
        return PopupManager::OpenPopups().size() == 1 && PopupManager::GetCurrentPopup()->Description() == text;
    }
    // A key without a text counts as not told, whatever the popup shows.
    static bool IsTold(const std::string& key) { return Localization::HaveKey(key) && Says(Localization::Get(key)); }
    void Press(size_t button)
    {
        Run(0.5);
        // Buttons count from 0. This throws if the popup is no BasicPopup or has no such button.
        dynamic_cast<BasicPopup&>(*PopupManager::GetCurrentPopup()).Buttons().at(button)->OnButtonClicked();
        Run(0.5);
    }

    Show show;
    Subscription closesQuestions;

private:
    struct Reaction : ReactionBase {
        Reaction(std::shared_ptr<ActionBase> action, Show show) : action(std::move(action)), show(std::move(show)) {}
        void Execute(Completion onComplete) override { show(*action, std::move(onComplete)); }

        std::shared_ptr<ActionBase> action;
        Show show;
    };
    std::vector<Token> rows;
    Owner ears;
};
