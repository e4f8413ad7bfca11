#include "stage/core/UpdateLists.h"

#include "base/Journal.h"
#include "stage/core/Kind.h"

UpdateLists::Round UpdateLists::starting{1, {}, {}};
UpdateLists::Round UpdateLists::updating{2, {}, {}};
UpdateLists::Round UpdateLists::updatingLate{4, {}, {}};
bool UpdateLists::haveSomeLeft = false;

static bool IsSooner(const Component* a, const Component* b)
{
    const int first = a->GetClass().order, second = b->GetClass().order;
    return first != second ? first < second : a->Age() < b->Age();
}

void UpdateLists::Enter(Component& component)
{
    if (!component.isStarted && component.GetClass().starts) return starting.Add(component);
    component.isStarted = true;
    EnterUpdates(component);
}

void UpdateLists::EnterUpdates(Component& component)
{
    if (component.GetClass().updates) updating.Add(component);
    if (component.GetClass().updatesLate) updatingLate.Add(component);
}

bool UpdateLists::Start()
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

void UpdateLists::Tidy()
{
    if (!haveSomeLeft) return;
    for (Round* const round : {&starting, &updating, &updatingLate}) round->Tidy();
    haveSomeLeft = false;
}

void UpdateLists::Round::Add(Component& component)
{
    if (component.lists & bit) return;
    component.lists |= bit;
    newcomers.push_back(&component);
}

void UpdateLists::Round::Tidy()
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

void UpdateLists::Round::Go(void (Component::*hook)())
{
    Tidy();
    for (Component* const component : listed)
        if (component->IsOn()) Journal::Guard([&] { (component->*hook)(); });
}
