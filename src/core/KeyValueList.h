/*
 * Lets the entries of the base's two parallel lists be read, replaced, inserted and removed by
 * index as well as by key. The entry at i is m_keys[i] with m_values[i], so whatever changes the
 * length or order of one list must do the same to the other. Methods that take an index check it
 * through RequirePlace before they touch either list.
 */
#pragma once
#include "core/OrvikDictionary.h"

// An OrvikDictionary whose entries are also reached by their places.
template <class K, class V>
class KeyValueList : public OrvikDictionary<K, V> {
    using Base = OrvikDictionary<K, V>;
    using Base::m_keys, Base::m_values;

public:
    KeyValueList() = default;
    // The lists are equally long.
    KeyValueList(std::vector<K> keys, std::vector<V> values) {
        // Keys should be distinct, as lookups by key stop at the first match.
        m_keys = std::move(keys);
        m_values = std::move(values);
    }

    bool ContainsKey(const K& key) const { return this->IndexOf(key) >= 0; }
    bool Contains(const V& value) const { return std::ranges::find(m_values, value) != m_values.end(); }

    const V& GetAt(int index) const { return m_values[RequirePlace(index)]; }
    void SetAt(int index, V value) { m_values[RequirePlace(index)] = std::move(value); }
    void Insert(int index, K key, V value) {
        if (ContainsKey(key)) throw std::invalid_argument("Cannot insert duplicate key.");
        // The index just past the end is allowed too and appends: with 3 entries, 0 to 3 will do.
        if (index != this->Count()) RequirePlace(index);
        m_keys.insert(m_keys.begin() + index, std::move(key));
        m_values.insert(m_values.begin() + index, std::move(value));
    }

    // Throws out_of_range when the key is missing.
    void Remove(const K& key) { RemoveAt(this->RequireIndex(key)); }
    void RemoveAt(int index) {
        RequirePlace(index);
        m_keys.erase(m_keys.begin() + index);
        m_values.erase(m_values.begin() + index);
    }
    void Clear() {
        m_keys.clear();
        m_values.clear();
    }

    // Values of keys that are there already are replaced.
    void AddRange(const KeyValueList& other) {
        // Replaced entries keep their places; new ones follow at the end in the order of the other
        // list.
        for (int i = 0; i < other.Count(); ++i) this->Set(other.m_keys[i], other.m_values[i]);
    }

    // As "[key:value, key:value]".
    std::string ToString() const {
        std::string text;
        for (int i = 0; i < this->Count(); ++i) text += Format("{0}{1}:{2}", i > 0 ? ", " : "", m_keys[i], m_values[i]);
        return "[" + text + "]";
    }

private:
    int RequirePlace(int index) const {
        if (index < 0 || index >= this->Count()) throw std::out_of_range("There is no entry at this index.");
        return index;
    }
};
