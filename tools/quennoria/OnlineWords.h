#pragma once

#include "base/Guid.h"
#include "tools/quennoria/Words.h"

class OtherPerson;

/// Teaches scripts to sign in and to play with others: signin, online, other and their like. docs/scripts.md says what they
/// mean.
void AddOnlineWords();

/// What `other NAME VERB …` does, with the words behind the verb. The person is connected. Afterwards the script waits until the
/// player's game has heard of it, if its line is open.
///
///     AddVerbOfOther("leaves", [](OtherPerson& person, Words) { return person.CloseConnection(); });
void AddVerbOfOther(std::string verb, std::function<Task<>(OtherPerson&, Words)> what);
/// Runs before every verb that has a word behind it: for keys that name one lobby after another.
void BeforeVerbOfOther(std::function<Task<>(OtherPerson&, std::string key)> what);

/// The lobby, and later its match, that a script calls by this key. Throws when there is none.
Guid IdOfKey(const std::string& key);
void GiveKey(const std::string& key, const Guid& id);
