#pragma once

#include "stage/core/Object.h"

#include <memory>

/// Where the gone wait for the end of the frame, so that plain pointers are good until then.
class DestroyQueue {
public:
    static void Add(Owner& gone) { owners.emplace_back(&gone); }
    /// A list of children that somebody may still be walking.
    static void Add(std::vector<Object*> list) { lists.push_back(std::move(list)); }
    /// Has lost children that still stand in its list.
    static void AddUntidy(Object& object) { untidy.push_back(&object); }
    static void Free();

private:
    static inline std::vector<std::unique_ptr<Owner>> owners;
    static inline std::vector<std::vector<Object*>> lists;
    static inline std::vector<Object*> untidy;
};
