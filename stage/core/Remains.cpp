#include "stage/core/Remains.h"

#include "stage/core/Rounds.h"

void Remains::Free()
{
    while (!owners.empty() || !untidy.empty()) { // what goes may take others along
        for (size_t i = 0; i < untidy.size(); ++i) untidy[i]->Children();
        untidy.clear();
        Rounds::Tidy();
        const auto gone = std::exchange(owners, {});
    }
    lists.clear();
}
