#pragma once

#include "base/Token.h"
#include "client/session/reactions/ReactionBase.h"
#include "logic/engine/ActionType.h"

#include <map>
#include <memory>

/// Which reaction shows which action: a table by ActionType, in ReactionManager.cpp.
namespace ReactionManager {

/// Gets an action of its row's type, which has just run. An empty one says that there is nothing to show.
using Maker = std::function<std::unique_ptr<ReactionBase>(const std::shared_ptr<ActionBase>&)>;
using Table = std::map<ActionType, Maker>;

/// The row of an ActionReaction.
template<class R> Table::value_type Row()
{
    using A = typename R::ShownAction;
    return {A().GetActionType(), [](const std::shared_ptr<ActionBase>& action) {
                return std::make_unique<R>(std::static_pointer_cast<const A>(action));
            }};
}

/// Null when there is nothing to show.
std::unique_ptr<ReactionBase> GetReaction(const std::shared_ptr<ActionBase>& action);
/// Puts another row in the place of the table's, until the token goes.
Token Replace(ActionType type, Maker maker);

} // namespace ReactionManager
