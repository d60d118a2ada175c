#pragma once
#include <algorithm>
#include <stdexcept>
#include <vector>

// A map for a handful of entries, in the order in which they were added. Its keys and values are plain lists, which
// makes it quick to walk.
template <class T1, class T2>
class OrvikDictionary {
public:
    int Count() const { return static_cast<int>(m_keys.size()); }
    const std::vector<T1>& Keys() const { return m_keys; }
    const std::vector<T2>& Values() const { return m_values; }
    std::vector<T2>& Values() { return m_values; }

    // -1 when there is no such key.
    int IndexOf(const T1& key) const {
        auto found = std::ranges::find(m_keys, key);
        return found != m_keys.end() ? static_cast<int>(found - m_keys.begin()) : -1;
    }
    // The value becomes T2() when there is no such key.
    bool TryGetValue(const T1& key, T2& value) const {
        int index = IndexOf(key);
        value = index >= 0 ? m_values[index] : T2();
        return index >= 0;
    }
    const T2& operator[](const T1& key) const { return m_values[RequireIndex(key)]; }
    // Replaces or appends.
    void Set(const T1& key, T2 value) {
        int index = IndexOf(key);
        if (index >= 0) {
            m_values[index] = std::move(value);
        } else {
            m_keys.push_back(key);
            m_values.push_back(std::move(value));
        }
    }

protected:
    int RequireIndex(const T1& key) const {
        int index = IndexOf(key);
        if (index < 0) throw std::out_of_range("The given key was not present in the dictionary.");
        return index;
    }

    std::vector<T1> m_keys;
    std::vector<T2> m_values;
};
