#pragma once

#include "backend/server/Call.h"

/// What the game opens in a browser: the pass, a tournament's bracket, a pair, the rules, the list of events. They need no sign-in
/// and change nothing. All are plain HTML without script, and load nothing.
namespace Server::Pages {

struct Page {
    int status;
    std::string html;
};
/// Whether a page is what would stand there, if anything does.
bool IsPath(std::string_view path);
Page Make(Service& service, std::string_view path, std::string_view query, DateTime now);

std::string AddressOfPass(Service& service, const std::string& code);
std::string AddressOfTournament(Service& service, const Guid& id);
std::string AddressOfEvents(Service& service);

} // namespace Server::Pages
