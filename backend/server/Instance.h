#pragma once

#include "backend/server/Options.h"

#include <memory>

namespace Server {

/// A whole server on threads of its own, ready as soon as it is made. The rules' provider is installed before.
///
///     Server::Instance server({.store = folder / "server.db", .port = 0});
///     adapter.UseBackendUri(Uri(server.Address()));
///
/// A request goes from the sockets (line/sockets) through the Gate to its row in the OperationTable, and the Dispatcher runs it as
/// a Call. What cannot start throws a sentence for the operator.
class Instance {
public:
    explicit Instance(const Options& options);
    ~Instance();

    uint16_t Port() const;
    std::string Address() const;

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};

} // namespace Server
