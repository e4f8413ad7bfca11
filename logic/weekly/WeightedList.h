#pragma once

#include <algorithm>
#include <cstdint>
#include <numeric>
#include <stdexcept>
#include <string>
#include <vector>

/// Things to draw from, each as likely as it is heavy: an item of weight 3 answers to three indices.
///
///     list.Get(random.Next(list.Count()))
template<class Item> class WeightedList {
public:
    void Add(Item item, int32_t weight)
    {
        if (weight == 0) return;
        items.push_back(std::move(item));
        weights.push_back(weight);
    }
    /// The weight of all.
    int32_t Count() const { return std::accumulate(weights.begin(), weights.end(), 0); }
    Item Get(int32_t index) const
    {
        const size_t place = PlaceOf(index);
        if (place == items.size()) throw std::out_of_range("Index out of range: " + std::to_string(index));
        return items[place];
    }

    // What is not there is no fault.
    void Remove(const Item& item) { Erase(static_cast<size_t>(std::ranges::find(items, item) - items.begin())); }
    void RemoveAt(int32_t index) { Erase(PlaceOf(index)); }
    void Clear() { *this = {}; }

private:
    size_t PlaceOf(int32_t index) const
    {
        size_t place = 0;
        for (int32_t sum = 0; place < weights.size() && index >= (sum += weights[place]);) ++place;
        return place;
    }
    void Erase(size_t place)
    {
        if (place == items.size()) return;
        items.erase(items.begin() + static_cast<std::ptrdiff_t>(place));
        weights.erase(weights.begin() + static_cast<std::ptrdiff_t>(place));
    }

    std::vector<int32_t> weights;
    std::vector<Item> items;
};
