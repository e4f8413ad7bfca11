#include "client/platform/services/Messaging.h"

IFirebaseMessaging& PlatformServices::FirebaseMessaging() { return MessagingStandIn::Get(); }

MessagingStandIn& MessagingStandIn::Get()
{
    static MessagingStandIn standIn;
    return standIn;
}

Task<DependencyStatus> MessagingStandIn::CheckDependencies() { co_return answers.status; }

Task<std::string> MessagingStandIn::GetToken()
{
    ++tokenQuestions;
    // Counted before it can throw, so failed questions are in the number too.
    if (answers.failure) std::rethrow_exception(answers.failure);
    co_return answers.token;
}

Task<> MessagingStandIn::RequestPermission()
{
    ++permissionQuestions;
    if (answers.failure) std::rethrow_exception(answers.failure);
    co_return;
}
