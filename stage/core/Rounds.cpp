#include "stage/core/Rounds.h"

#include "base/Journal.h"
#include "stage/core/Kind.h"

Rounds::Round Rounds::starting{1, {}, {}};
Rounds::Round Rounds::updating{2, {}, {}};
Rounds::Round Rounds::updatingLate{4, {}, {}};
bool Rounds::haveSomeLeft = false;

static bool IsSooner(const Component* a, const Component* b)
{
    const int first = a->GetClass().order, second = b->GetClass().order;
    return first != second ? first < second : a->Age() < b->Age();
}

void Rounds::Enter(Component& component)
{
    if (!component.isStarted && component.GetClass().starts) return starting.Add(component);
    component.isStarted = true;
    EnterUpdates(component);
}

void Rounds::EnterUpdates(Component& component)
{
    if (component.GetClass().updates) updating.Add(component);
    if (component.GetClass().updatesLate) updatingLate.Add(component);
}

bool Rounds::Start()
{
    if (starting.newcomers.empty()) return false;
    while (!starting.newcomers.empty()) {
        starting.Tidy();
        for (Component* const component : starting.listed) {
            component->lists &= ~starting.bit;
            if (!component->IsOn()) continue; // its time comes when it is switched on again
            component->isStarted = true;
            Journal::Guard([&] { component->OnStarted(); });
            if (component->IsOn()) EnterUpdates(*component);
        }
        starting.listed.clear();
    }
    return true;
}

void Rounds::Tidy()
{
    if (!haveSomeLeft) return;
    for (Round* const round : {&starting, &updating, &updatingLate}) round->Tidy();
    haveSomeLeft = false;
}

void Rounds::Round::Add(Component& component)
{
    if (component.lists & bit) return;
    component.lists |= bit;
    newcomers.push_back(&component);
}

void Rounds::Round::Tidy()
{
    const auto leave = [this](Component* component) {
        if (component->IsOn()) return false;
        component->lists &= ~bit;
        return true;
    };
    if (haveSomeLeft) {
        std::erase_if(listed, leave);
        std::erase_if(newcomers, leave);
    }
    if (newcomers.empty()) return;
    std::sort(newcomers.begin(), newcomers.end(), IsSooner);
    const auto middle = static_cast<std::ptrdiff_t>(listed.size());
    listed.insert(listed.end(), newcomers.begin(), newcomers.end());
    newcomers.clear();
    std::inplace_merge(listed.begin(), listed.begin() + middle, listed.end(), IsSooner);
}

void Rounds::Round::Go(void (Component::*hook)())
{
    Tidy();
    for (Component* const component : listed)
        if (component->IsOn()) Journal::Guard([&] { (component->*hook)(); });
}
