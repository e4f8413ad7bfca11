#pragma once

#include "base/Description.h"
#include "base/Format.h"
#include "logic/engine/ActionType.h"
#include "logic/model/bytes/RecordBytes.h"

#include <memory>

struct GameState;
class ActionBase;

/// The actions that wait in a match. The last one is the top: it runs first.
using ActionList = std::vector<std::shared_ptr<ActionBase>>;

/// One change of a match: a unit moves, a city grows, a score rises. Commands push actions on the match's stack, and the engine
/// runs them from the top. An action may push more while it runs; those run before everything that lay below it.
///
///     PushAction<KillUnitAction>(gameState, PlayerId, coordinates);
///
/// A class of actions names its type, lists its fields in the order of their bytes, and has a line in ActionRegistry.cpp:
///
///     class HealAction : public Action<ActionType::Heal> {
///     public:
///         …
///         FIELDS_OF_DERIVED(HealAction, ActionBase, Coordinates, FixedHealAmount)
///         void Execute(GameState& gameState) override;
///     };
class ActionBase {
public:
    uint8_t PlayerId = 0; // on whose behalf it runs: 0 is nobody, 255 is nature

    ActionBase() = default;
    explicit ActionBase(uint8_t playerId) : PlayerId(playerId) {}
    virtual ~ActionBase() = default;

    FIELDS_OF(ActionBase, PlayerId)

    virtual ActionType GetActionType() const = 0;
    virtual std::string_view ClassName() const;
    const Description& GetDescription() const;

    /// Asked when its turn comes. An action that is not valid any more is dropped.
    virtual bool IsValid(const GameState&) const { return true; }
    virtual void Execute(GameState&) {}
    /// A line for the log.
    virtual std::string ToString() const { return Text("{0} (PlayerId: {1})"); }

    /// The bytes in the layout of a game version, without the type's code.
    virtual void Serialize(ByteWriter& writer, int32_t version) const;
    virtual void Deserialize(ByteReader& reader, int32_t version);

    /// Collects actions that CommitSubActionsToStack pushes together, so that the first collected runs first.
    template<class A, class... P> void AddSubAction(P&&... arguments)
    {
        subActions.push_back(std::make_shared<A>(std::forward<P>(arguments)...));
    }
    void CommitSubActionsToStack(ActionList& stack) const { stack.insert(stack.end(), subActions.rbegin(), subActions.rend()); }

protected:
    /// {0} is the name of the class, {1} the player; the values follow.
    template<class... V> std::string Text(std::string_view format, const V&... values) const
    {
        return Format(format, ClassName(), PlayerId, values...);
    }

private:
    ActionList subActions;
};

template<ActionType TYPE, class Base = ActionBase> class Action : public Base {
public:
    using Base::Base;
    ActionType GetActionType() const override { return TYPE; }
};

void PushAction(GameState& gameState, std::shared_ptr<ActionBase> action);
/// Makes an action and puts it on top of the stack.
template<class A, class... P> void PushAction(GameState& gameState, P&&... arguments)
{
    PushAction(gameState, std::make_shared<A>(std::forward<P>(arguments)...));
}
