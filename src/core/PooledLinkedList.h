#pragma once
#include <memory>
#include <stdexcept>

template <class T>
class PooledLinkedList;

template <class T>
class PooledLinkedListNode {
public:
    T Value{};
    PooledLinkedListNode* Next() const { return m_next; }
    PooledLinkedListNode* Previous() const { return m_previous; }

private:
    friend class PooledLinkedList<T>;
    PooledLinkedListNode* m_next = nullptr;
    PooledLinkedListNode* m_previous = nullptr;
};

// A linked list that keeps the nodes it removes for later insertions, so that one that gains and loses elements every
// frame allocates nothing once it has been at its largest.
template <class T>
class PooledLinkedList {
public:
    using Node = PooledLinkedListNode<T>;

    PooledLinkedList() = default;
    PooledLinkedList(const PooledLinkedList&) = delete;
    PooledLinkedList& operator=(const PooledLinkedList&) = delete;
    ~PooledLinkedList() {
        Clear();
        ClearPool();
    }

    int Count() const { return m_list.count; }
    // Null when the list is empty.
    Node* First() const { return m_list.first; }
    Node* Last() const { return m_list.last; }
    // Walks there from the first node.
    Node* GetByIndexSlow(int index) const {
        if (index < 0 || index >= Count()) throw std::out_of_range("There is no node at this index.");
        Node* node = First();
        while (index-- > 0) node = node->m_next;
        return node;
    }
    // Null when no node holds an equal value.
    Node* Find(const T& value) const {
        Node* node = First();
        while (node && !(node->Value == value)) node = node->m_next;
        return node;
    }
    bool Contains(const T& value) const { return Find(value) != nullptr; }

    Node* AddFirst(T value) { return AddFirst(Obtain(std::move(value))); }
    Node* AddLast(T value) { return AddLast(Obtain(std::move(value))); }
    Node* AddBefore(Node* node, T value) { return AddBefore(node, Obtain(std::move(value))); }
    Node* AddAfter(Node* node, T value) { return AddAfter(node, Obtain(std::move(value))); }
    // Nodes that were taken out by Remove.
    Node* AddFirst(std::unique_ptr<Node> node) { return m_list.Link(node.release(), First()); }
    Node* AddLast(std::unique_ptr<Node> node) { return m_list.Link(node.release(), nullptr); }
    Node* AddBefore(Node* node, std::unique_ptr<Node> newNode) { return m_list.Link(newNode.release(), node); }
    Node* AddAfter(Node* node, std::unique_ptr<Node> newNode) { return m_list.Link(newNode.release(), node->m_next); }

    // Removes the first node with an equal value; false when there is none.
    bool Remove(const T& value) {
        Node* node = Find(value);
        if (node) Remove(node, true);
        return node != nullptr;
    }
    // Hands the node over when it isn't to be pooled.
    std::unique_ptr<Node> Remove(Node* node, bool returnToPool) {
        m_list.Unlink(node);
        if (!returnToPool) return std::unique_ptr<Node>(node);
        node->Value = T();
        m_pool.Link(node, nullptr);
        return nullptr;
    }
    // Nothing happens on an empty list.
    void RemoveFirst() {
        if (First()) Remove(First(), true);
    }
    void RemoveLast() {
        if (Last()) Remove(Last(), true);
    }
    void Clear() {
        while (Last()) RemoveLast();
    }
    void ClearPool() {
        while (m_pool.first) delete m_pool.Unlink(m_pool.first);
    }

    struct Iterator {
        Node* node;
        T& operator*() const { return node->Value; }
        Iterator& operator++() {
            node = node->m_next;
            return *this;
        }
        bool operator==(const Iterator&) const = default;
    };
    Iterator begin() const { return {First()}; }
    Iterator end() const { return {nullptr}; }

private:
    struct Chain {
        Node* first = nullptr;
        Node* last = nullptr;
        int count = 0;

        // Puts the node before the next one, or at the end when that is null.
        Node* Link(Node* node, Node* next) {
            Node* previous = next ? next->m_previous : last;
            node->m_previous = previous;
            node->m_next = next;
            (previous ? previous->m_next : first) = node;
            (next ? next->m_previous : last) = node;
            ++count;
            return node;
        }
        Node* Unlink(Node* node) {
            (node->m_previous ? node->m_previous->m_next : first) = node->m_next;
            (node->m_next ? node->m_next->m_previous : last) = node->m_previous;
            node->m_previous = node->m_next = nullptr;
            --count;
            return node;
        }
    };

    std::unique_ptr<Node> Obtain(T value) {
        std::unique_ptr<Node> node(m_pool.first ? m_pool.Unlink(m_pool.first) : new Node);
        node->Value = std::move(value);
        return node;
    }

    Chain m_list, m_pool;
};
