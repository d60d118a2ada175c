#pragma once
#include <atomic>
#include <memory>
#include <vector>

// Twice the number of processors.
int DefaultObjectPoolSize();

// Keeps up to `size` objects that aren't needed for later. An object that is taken but not given back simply ends with
// its owner.
template <class T>
class ObjectPool {
public:
    using Factory = std::unique_ptr<T> (*)();
    using Cleanup = void (*)(T& object);

    // The cleanup runs on objects that come back to stay.
    explicit ObjectPool(Factory factory, Cleanup cleanup = nullptr)
        : ObjectPool(factory, DefaultObjectPoolSize(), cleanup) {}
    ObjectPool(Factory factory, int size, Cleanup cleanup = nullptr)
        : m_items(size), m_factory(factory), m_cleanup(cleanup) {}
    ~ObjectPool() { Clear(); }

    // No object is ever given to two takers, whatever their threads.
    std::unique_ptr<T> Allocate() {
        for (std::atomic<T*>& item : m_items) {
            if (!item.load(std::memory_order_relaxed)) continue;
            if (T* object = item.exchange(nullptr)) return std::unique_ptr<T>(object);
        }
        return m_factory();
    }

    // Leaves the caller's pointer empty. A full pool doesn't keep the object.
    void Free(std::unique_ptr<T>& object) {
        std::unique_ptr<T> returned = std::move(object);
        if (!returned) return;
        for (std::atomic<T*>& item : m_items) {
            if (item.load(std::memory_order_relaxed)) continue;
            if (m_cleanup) m_cleanup(*returned);
            returned.reset(item.exchange(returned.release()));
            return;
        }
    }

    void Clear() {
        for (std::atomic<T*>& item : m_items) delete item.exchange(nullptr);
    }

private:
    std::vector<std::atomic<T*>> m_items;
    Factory m_factory;
    Cleanup m_cleanup;
};
