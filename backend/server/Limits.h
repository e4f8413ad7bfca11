#pragma once

#include <cstddef>
#include <cstdint>

namespace Server {

/// How much one client may take of the server. Sizes are bytes, times seconds of the real time.
struct Limits {
    size_t headers = 8 << 10;
    size_t message = 64 << 10; // a request's body, or a message on the hub
    size_t upload = 4 << 20;   // the same, where somebody who is signed in sends a match
    size_t unpacked = 16 << 20;
    size_t beginning = 64 << 10; // unpacked, of the match behind a highscore; an honest one has 15 KB
    double replay = 2;           // of processor time, to play that match again; an honest one takes 0.1 at most
    size_t unread = 16 << 20;    // of all connections of an account; beyond it the one with the most is dropped

    double greeting = 10; // for headers and handshakes
    double silence = 30;  // for who says nothing, or takes nothing of what is sent

    size_t connectionsOfAccount = 8; // one more ends the oldest
    size_t openGames = 100;          // lobbies, searches and matches that an account has agreed to
    size_t startsPerHour = 30;       // of matches
    double callsPerSecond = 50;      // more are answered later
    double callsAtOnce = 500;
    size_t answerOfCall = 32 << 10; // one that takes more counts as several calls
    double secondsOfCall = 0.01;    // of processor time, likewise

    // Of an address other than loopback; a network of IPv6 counts as one
    size_t connectionsOfAddress = 128; // a school behind one router; a game has one, and for moments two
    size_t accountsPerHour = 60;
};

} // namespace Server
