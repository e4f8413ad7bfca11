/*
 * Empties the queue in rounds; each takes the list out first, so that destructors can add to it
 * meanwhile.
 */
#include "stage/core/DestroyQueue.h"

#include "stage/core/UpdateLists.h"

void DestroyQueue::Free()
{
    while (!owners.empty() || !untidy.empty()) { // what goes may take others along
        for (size_t i = 0; i < untidy.size(); ++i) untidy[i]->Children();
        untidy.clear();
        UpdateLists::Tidy();
        const auto gone = std::exchange(owners, {});
    }
    lists.clear();
}
