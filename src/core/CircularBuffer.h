/*
 * Holds the values in a ring of slots, so that adding at one end and taking from the other moves
 * none of the rest. m_tail is the slot of the oldest value and m_head that of the newest; between
 * calls m_head is (m_tail + m_count - 1) modulo the capacity. Callers count from the oldest, and
 * Slot turns their index into a slot. Insert and RemoveAt shift values by such indices and leave
 * the ends to Enqueue and Dequeue.
 */
#pragma once
#include <stdexcept>
#include <utility>
#include <vector>

// Keeps the last values of a sequence: when it is full, a new one takes the place of the oldest. Index 0 is the oldest.
template <class T>
class CircularBuffer {
public:
    // The first Enqueue steps from the last slot to slot 0, where m_tail waits.
    explicit CircularBuffer(int capacity) : m_buffer(CheckedCapacity(capacity)), m_head(capacity - 1) {}

    int Count() const { return m_count; }
    int Capacity() const { return static_cast<int>(m_buffer.size()); }
    // Without enough place the newest ones go.
    void SetCapacity(int capacity) {
        if (capacity == Capacity()) return;
        // A capacity that isn't positive throws here, before any value has left the old buffer.
        std::vector<T> buffer(CheckedCapacity(capacity));
        int moved = 0;
        while (moved < capacity && m_count > 0) buffer[moved++] = Dequeue();
        m_buffer = std::move(buffer);
        m_count = moved;
        m_head = (moved - 1 + capacity) % capacity;
        m_tail = 0;
    }

    // Gives what was in the place before.
    T Enqueue(T item) {
        m_head = After(m_head);
        // In a full buffer of 3 with m_tail 0, the new value lands in slot 0, and slot 1 now holds
        // the oldest.
        if (m_count == Capacity())
            m_tail = After(m_tail);
        else
            ++m_count;
        return std::exchange(m_buffer[m_head], std::move(item));
    }
    T Dequeue() {
        if (m_count == 0) throw std::logic_error("queue exhausted");
        T item = std::exchange(m_buffer[m_tail], T());
        m_tail = After(m_tail);
        --m_count;
        return item;
    }
    // The old values stay in their slots, and Enqueue hands them out as it overwrites them.
    void Clear() {
        m_head = Capacity() - 1;
        m_tail = m_count = 0;
    }

    T& operator[](int index) { return m_buffer[Slot(index)]; }
    const T& operator[](int index) const { return m_buffer[Slot(index)]; }
    // Of the oldest equal one; -1 when there is none. What isn't a number equals its like.
    int IndexOf(const T& item) const {
        for (int i = 0; i < m_count; ++i)
            if (const T& own = (*this)[i]; own == item || (own != own && item != item)) return i;
        return -1;
    }
    void Insert(int index, T item) {
        if (index == m_count) {
            Enqueue(std::move(item));
            return;
        }
        CheckedIndex(index);
        // From a, b, c with room for more, x at index 1 first makes a, x, b; then c is added
        // again. In a full buffer that last step drops the oldest.
        T newest = std::move((*this)[m_count - 1]);
        for (int i = m_count - 1; i > index; --i) (*this)[i] = std::move((*this)[i - 1]);
        (*this)[index] = std::move(item);
        Enqueue(std::move(newest));
    }
    void RemoveAt(int index) {
        // The older ones move up by one, which frees the oldest place: from a, b, c without index
        // 1, a moves there and a, c remain.
        for (int i = CheckedIndex(index); i > 0; --i) (*this)[i] = std::move((*this)[i - 1]);
        Dequeue();
    }

    // From the oldest to the newest.
    struct Iterator {
        const CircularBuffer* buffer;
        int index;
        const T& operator*() const { return (*buffer)[index]; }
        Iterator& operator++() {
            ++index;
            return *this;
        }
        bool operator==(const Iterator&) const = default;
    };
    Iterator begin() const { return {this, 0}; }
    Iterator end() const { return {this, m_count}; }

private:
    static size_t CheckedCapacity(int capacity) {
        if (capacity <= 0) throw std::invalid_argument("capacity");
        return static_cast<size_t>(capacity);
    }
    int CheckedIndex(int index) const {
        if (index < 0 || index >= m_count) throw std::out_of_range("index");
        return index;
    }
    // With a capacity of 4 and m_tail 3, index 2 is slot 1.
    int Slot(int index) const { return (m_tail + CheckedIndex(index)) % Capacity(); }
    int After(int slot) const { return (slot + 1) % Capacity(); }

    std::vector<T> m_buffer;
    int m_head;
    int m_tail = 0;
    int m_count = 0;
};
