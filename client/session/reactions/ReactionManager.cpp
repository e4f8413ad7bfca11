/*
 * Looks up an action's reaction in one table, built on first use and changeable through Replace.
 */
#include "client/session/reactions/ReactionManager.h"

#include "client/session/reactions/map/MapReactions.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "logic/engine/ActionBase.h"

namespace ReactionManager {

static Table GatherRows()
{
    // Empty makers mark actions without a show; merge keeps these rows if a key comes twice.
    Table rows = {
        {ActionType::ModifyScore, nullptr},
        {ActionType::RunDeferred, nullptr},
        {ActionType::UpdateCityConnections, nullptr},
    };
    rows.merge(MapReactions());
    rows.merge(StoryReactions());
    return rows;
}

static Table& Rows()
{
    static Table rows = GatherRows();
    return rows;
}

std::unique_ptr<ReactionBase> GetReaction(const std::shared_ptr<ActionBase>& action)
{
    const auto row = action ? Rows().find(action->GetActionType()) : Rows().end();
    return row != Rows().end() && row->second ? row->second(action) : nullptr;
}

Token Replace(ActionType type, Maker maker)
{
    // The token holds the former maker, so nested replacements must end in reverse order.
    return Token([type, before = std::exchange(Rows()[type], std::move(maker))] { Rows()[type] = before; });
}

} // namespace ReactionManager
