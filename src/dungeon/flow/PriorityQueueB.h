#pragma once
#include <functional>
#include <utility>
#include <vector>

// The smallest item comes first. Equal ones are never swapped, so that the same items always come in the same order;
// the comparer may look at values that change, after which UpdateAt() is due.
template <class T, class Less = std::less<T>>
class PriorityQueueB {
public:
    explicit PriorityQueueB(Less less = {}) : m_less(std::move(less)) {}

    int Count() const { return static_cast<int>(m_items.size()); }
    void Clear() { m_items.clear(); }
    const T& operator[](int i) const { return m_items[i]; }
    // T() when there is none.
    T Peek() const { return m_items.empty() ? T() : m_items.front(); }

    // Gives the place where the item came to rest.
    int Push(T item) {
        m_items.push_back(std::move(item));
        return SiftUp(Count() - 1);
    }
    // There must be one.
    T Pop() {
        T smallest = std::exchange(m_items.front(), m_items.back());
        m_items.pop_back();
        SiftDown(0);
        return smallest;
    }
    void UpdateAt(int i) {
        if (SiftUp(i) == i) SiftDown(i);
    }

private:
    int SiftUp(int i) {
        for (int parent = (i - 1) / 2; i > 0 && m_less(m_items[i], m_items[parent]); parent = (i - 1) / 2) {
            std::swap(m_items[i], m_items[parent]);
            i = parent;
        }
        return i;
    }
    void SiftDown(int i) {
        while (true) {
            int smallest = i;
            for (int child = 2 * i + 1; child <= 2 * i + 2 && child < Count(); ++child)
                if (m_less(m_items[child], m_items[smallest])) smallest = child;
            if (smallest == i) return;
            std::swap(m_items[i], m_items[smallest]);
            i = smallest;
        }
    }

    std::vector<T> m_items;
    Less m_less;
};
