#pragma once

#include <bit>
#include <cstddef>
#include <functional>
#include <span>
#include <utility>

/// The one sort of the game logic. It is not stable: entries that compare equal come out in the order in which exactly these
/// steps leave them, and matches depend on that order. So never use another sort for the rules, and never improve this one.
///
///     Sort(std::span(players), [](auto& a, auto& b) { return a->score > b->score; });   // before(a, b): a comes first
///     SortByKeys(std::span(distances), std::span(tiles));                               // tiles in the order of their distances
namespace sorting {

/// A range to sort: entries that can be compared by place, swapped, and shifted to the right.
template<class T, class Before> struct Entries {
    std::span<T> items;
    Before& before;

    using Held = T;
    bool IsBefore(size_t a, size_t b) const { return before(items[a], items[b]); }
    bool IsBefore(const Held& a, size_t b) const { return before(a, items[b]); }
    bool IsBefore(size_t a, const Held& b) const { return before(items[a], b); }
    Held Take(size_t i) const { return std::move(items[i]); }
    void Put(size_t i, Held&& value) const { items[i] = std::move(value); }
    void Move(size_t from, size_t to) const { items[to] = std::move(items[from]); }
    void Swap(size_t a, size_t b) const { std::swap(items[a], items[b]); }
};

template<class K, class T> struct KeyedEntries {
    std::span<K> keys;
    std::span<T> items;

    using Held = std::pair<K, T>;
    bool IsBefore(size_t a, size_t b) const { return keys[a] < keys[b]; }
    bool IsBefore(const Held& a, size_t b) const { return a.first < keys[b]; }
    bool IsBefore(size_t a, const Held& b) const { return keys[a] < b.first; }
    Held Take(size_t i) const { return {std::move(keys[i]), std::move(items[i])}; }
    void Put(size_t i, Held&& value) const { keys[i] = std::move(value.first), items[i] = std::move(value.second); }
    void Move(size_t from, size_t to) const { keys[to] = std::move(keys[from]), items[to] = std::move(items[from]); }
    void Swap(size_t a, size_t b) const { std::swap(keys[a], keys[b]), std::swap(items[a], items[b]); }
};

template<class R> void SwapIfAfter(const R& range, size_t a, size_t b)
{
    if (a != b && range.IsBefore(b, a)) range.Swap(a, b);
}

template<class R> void InsertionSort(const R& range, size_t first, size_t last)
{
    for (size_t i = first; i < last; ++i) {
        typename R::Held held = range.Take(i + 1);
        size_t place = i + 1;
        for (; place > first && range.IsBefore(held, place - 1); --place) range.Move(place - 1, place);
        range.Put(place, std::move(held));
    }
}

template<class R> void HeapSort(const R& range, size_t first, size_t last)
{
    const size_t count = last - first + 1;
    const auto sift = [&](size_t root, size_t end) { // counts from 1; the root lies at the start of the range
        typename R::Held held = range.Take(first + root - 1);
        while (root <= end / 2) {
            size_t child = 2 * root;
            if (child < end && range.IsBefore(first + child - 1, first + child)) ++child;
            if (!range.IsBefore(held, first + child - 1)) break;
            range.Move(first + child - 1, first + root - 1);
            root = child;
        }
        range.Put(first + root - 1, std::move(held));
    };
    for (size_t root = count / 2; root >= 1; --root) sift(root, count);
    for (size_t end = count; end > 1; --end) {
        range.Swap(first, first + end - 1);
        sift(1, end - 1);
    }
}

template<class R> size_t Partition(const R& range, size_t first, size_t last)
{
    const size_t middle = first + (last - first) / 2;
    SwapIfAfter(range, first, middle);
    SwapIfAfter(range, first, last);
    SwapIfAfter(range, middle, last);
    range.Swap(middle, last - 1);
    const size_t pivot = last - 1; // stays there until the end
    size_t left = first, right = last - 1;
    while (left < right) {
        // An order that puts a thing before itself would run on for ever; it leaves a mess, but within the range.
        while (range.IsBefore(++left, pivot) && left < pivot) {
        }
        while (range.IsBefore(pivot, --right) && right > first) {
        }
        if (left >= right) break;
        range.Swap(left, right);
    }
    if (left != pivot) range.Swap(left, pivot);
    return left;
}

template<class R> void IntroSort(const R& range, size_t first, size_t last, int depth)
{
    while (last > first) {
        const size_t size = last - first + 1;
        if (size == 2) return SwapIfAfter(range, first, last);
        if (size == 3) {
            SwapIfAfter(range, first, last - 1);
            SwapIfAfter(range, first, last);
            return SwapIfAfter(range, last - 1, last);
        }
        if (size <= 16) return InsertionSort(range, first, last);
        if (depth-- == 0) return HeapSort(range, first, last);
        const size_t middle = Partition(range, first, last);
        IntroSort(range, middle + 1, last, depth);
        last = middle - 1;
    }
}

template<class R> void Sort(const R& range, size_t count)
{
    if (count > 1) IntroSort(range, 0, count - 1, 2 * static_cast<int>(std::bit_width(count)));
}

} // namespace sorting

template<class T, class Before = std::less<>> void Sort(std::span<T> items, Before before = {})
{
    sorting::Sort(sorting::Entries<T, Before>{items, before}, items.size());
}

/// Sorts both by the keys, the lowest first. There must be as many items as keys.
template<class K, class T> void SortByKeys(std::span<K> keys, std::span<T> items)
{
    sorting::Sort(sorting::KeyedEntries<K, T>{keys, items}, keys.size());
}
