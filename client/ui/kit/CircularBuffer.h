/*
 * Holds elements in the order of their arrival, up to a fixed number. A full buffer does not
 * overwrite its oldest element: the caller makes room with RemoveFromStart before the next Add.
 */
#pragma once

#include <deque>
#include <stdexcept>

/// A queue that refuses to hold more than it was made for. Walks from the oldest element to the newest.
template<class T> class CircularBuffer {
public:
    explicit CircularBuffer(size_t capacity) : capacity(capacity) {}

    size_t Count() const { return elements.size(); }
    bool IsFull() const { return Count() == capacity; }
    // First, Last and the index are not checked: the buffer must not be empty, and the place must
    // be below Count. Place 0 is the oldest.
    const T& First() const { return elements.front(); }
    const T& Last() const { return elements.back(); }
    const T& operator[](size_t place) const { return elements[place]; }
    auto begin() const { return elements.begin(); }
    auto end() const { return elements.end(); }

    void Add(T element)
    {
        // Thrown before anything changes, so the elements stay as they were.
        if (IsFull()) throw std::invalid_argument("The buffer is full");
        elements.push_back(std::move(element));
    }
    void RemoveFromStart(size_t count)
    {
        if (count > Count()) throw std::invalid_argument("The buffer does not hold so many");
        elements.erase(elements.begin(), elements.begin() + count);
    }
    void FastClear() { elements.clear(); }

private:
    std::deque<T> elements;
    size_t capacity;
};
