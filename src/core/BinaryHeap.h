#pragma once
#include <utility>
#include <vector>

// Gives its items back from the smallest on. Of equal ones, which comes first depends on the order of the calls alone.
template <class T>
class BinaryHeap {
public:
    int Count() const { return static_cast<int>(m_data.size()); }
    const T& Peek() const { return m_data.front(); }
    // Keeps its memory.
    void Clear() { m_data.clear(); }

    void Add(T item) {
        size_t index = m_data.size();
        m_data.push_back(item);
        while (index > 0) {
            size_t parent = (index - 1) / 2;
            if (!(item < m_data[parent])) break;
            m_data[index] = std::move(m_data[parent]);
            index = parent;
        }
        m_data[index] = std::move(item);
    }

    // Of a heap that isn't empty.
    T Remove() {
        T smallest = std::move(m_data.front());
        T item = std::move(m_data.back());
        m_data.pop_back();
        if (!m_data.empty()) Sink(std::move(item));
        return smallest;
    }

private:
    // From the root.
    void Sink(T item) {
        size_t index = 0;
        while (true) {
            size_t child = 2 * index + 1;
            if (child >= m_data.size()) break;
            if (child + 1 < m_data.size() && !(m_data[child] < m_data[child + 1])) ++child;
            if (!(m_data[child] < item)) break;
            m_data[index] = std::move(m_data[child]);
            index = child;
        }
        m_data[index] = std::move(item);
    }

    std::vector<T> m_data;
};
