#pragma once
#include <functional>
#include <utility>
#include <vector>

// Which of two equal children moves up: with the other one, enemies and hallways would take other ways.
enum class HeapTies { Left, Right };

// Gives its items back from the smallest on. Of equal ones, which comes first depends on the order of the calls alone.
template <class T, HeapTies Ties = HeapTies::Right, class Less = std::less<T>>
class BinaryHeap {
public:
    explicit BinaryHeap(Less less = {}) : m_less(std::move(less)) {}

    int Count() const { return static_cast<int>(m_data.size()); }
    const T& Peek() const { return m_data.front(); }
    // Keeps its memory.
    void Clear() { m_data.clear(); }

    void Add(T item) {
        size_t index = m_data.size();
        m_data.push_back(item);
        while (index > 0) {
            size_t parent = (index - 1) / 2;
            if (!m_less(item, m_data[parent])) break;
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
            if (child + 1 < m_data.size() && IsRightFirst(m_data[child], m_data[child + 1])) ++child;
            if (!m_less(m_data[child], item)) break;
            m_data[index] = std::move(m_data[child]);
            index = child;
        }
        m_data[index] = std::move(item);
    }

    bool IsRightFirst(const T& left, const T& right) const {
        return Ties == HeapTies::Right ? !m_less(left, right) : m_less(right, left);
    }

    std::vector<T> m_data;
    Less m_less;
};
