#pragma once

#include "backend/client/line/HubConnection.h"
#include "backend/records/Operations.h"

#include <tuple>

namespace HubConnectionBindExtensions {

/// Lets the pushes of a row of Operations.h call a method, for as long as the token is kept.
template<class Target, class... A>
Token BindMethod(HubConnection& hub, HubCallback<A...> callback, Target& target, Task<> (Target::*method)(A...))
{
    return hub.On(std::string(callback.name),
                  [&target, method](const std::vector<ParsedJson>& arguments) -> std::function<Task<>()> {
                      if (arguments.size() != sizeof...(A)) throw JsonError("the number of arguments is wrong");
                      auto next = arguments.begin();
                      return [&target, method, values = std::tuple<A...>{(next++)->Read<A>()...}]() mutable {
                          return std::apply([&](A&... value) { return (target.*method)(std::move(value)...); }, values);
                      };
                  });
}

} // namespace HubConnectionBindExtensions
