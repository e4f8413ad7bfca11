#pragma once

/// An entry of the rules that a test may change. It is as it was again once this is gone:
///
///     const ChangedRule boat(match.GetGameLogicData().GetUnitData(UnitData::Type::Boat));
///     boat->movement = 5;
template<class T> class ChangedRule {
public:
    explicit ChangedRule(const T& entry) : entry(const_cast<T&>(entry)), before(entry) {}
    ChangedRule(const ChangedRule&) = delete;
    ~ChangedRule() { entry = before; }

    T* operator->() const { return &entry; }

private:
    T& entry;
    const T before;
};
