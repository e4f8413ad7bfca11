#pragma once

#include "client/session/reactions/ActionReaction.h"
#include "logic/match/ResignAction.h"

class BasicPopup;

/// The local player has resigned from an online match, or was put out of it, and may leave or stay to watch. The menu and the
/// online services show the same popups. No key closes them, for their first button gives the match up for good.
///
/// A completion comes when the player stays.
class ResignReaction final : public ActionReaction<ResignAction> {
public:
    using ActionReaction::ActionReaction;
    void Execute(Completion onComplete) override;
    /// The player is out of the open match, has resigned or fallen, and the moment itself was skipped: asks now whether to stay.
    static void TellOfUnseenEnd();

    static void ShowResignCompletePopup(Completion onComplete = {});
    /// Without a kicker's name, the time has run out.
    static void ShowInGameKickedPopup(const std::string& gameId, const std::string& gameName, const std::string& kickerName,
                                      Completion onComplete = {});
    /// For a match that is not open.
    static BasicPopup& ShowKickedPopup(const std::string& gameId, const std::string& gameName, const std::string& kickerName);

private:
    static void TellWhoIsOut(bool wasKicked, uint8_t kicker, const Completion& onComplete);
    static BasicPopup& GetKickedPopup(const std::string& gameId, const std::string& gameName, const std::string& kickerName);
    static void ShowKickedPopupInternal(BasicPopup& popup, const std::string& gameId);
};
