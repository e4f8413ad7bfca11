#pragma once

#include "client/session/ClientBase.h"

// The four kinds of sessions. All that they do is ClientBase's.

/// One person against computer players, also in the challenge of the week.
class LocalClient : public ClientBase {
public:
    LocalClient() : ClientBase(ClientType::Local) {}
};

/// Several people at one device.
class HotseatClient : public ClientBase {
public:
    HotseatClient() : ClientBase(ClientType::PassAndPlay) {}
};

/// A match that the server keeps. The backend has to outlive the session.
class RemoteClient : public ClientBase {
public:
    explicit RemoteClient(BackendAdapter& backend) : ClientBase(ClientType::Remote, &backend) {}
};

/// Such a match, watched from its beginning.
class ReplayClient : public ClientBase {
public:
    explicit ReplayClient(BackendAdapter& backend) : ClientBase(ClientType::Replay, &backend) {}
};
