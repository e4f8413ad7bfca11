#pragma once

#include <ranges>
#include <vector>

namespace EnumerableExtensions {

/// The elements in their order, so many at a time; the last batch may be shorter.
template<std::ranges::input_range R> auto Batch(const R& sequence, size_t size)
{
    std::vector<std::vector<std::ranges::range_value_t<R>>> batches;
    for (const auto& element : sequence) {
        if (batches.empty() || batches.back().size() >= size) batches.emplace_back();
        batches.back().push_back(element);
    }
    return batches;
}

} // namespace EnumerableExtensions
