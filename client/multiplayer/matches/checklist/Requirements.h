#pragma once

#include <functional>
#include <string>
#include <vector>

/// One thing without which nobody plays online on some system.
struct Requirement {
    std::string name, description; // finished texts
    bool isCompleted;
    std::function<void()> action; // that sees to it; may be empty
    const char* issue;            // for the log, while it is missing

    static Requirement ServerConsent();
    /// To the phone's game service.
    static Requirement SocialLogin();
    /// The phone forbids playing with others.
    static Requirement NoRestriction();
    static Requirement Notifications();
    static Requirement ConsoleMembership(bool isCompleted);
    static Requirement CarLogin();

    /// Those of this system, in their order.
    static std::vector<Requirement> All();
};
