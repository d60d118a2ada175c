#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// The hash of a number, an enumeration, a pointer, a text, a Ref, or anything with GetHashCode().
template <class K>
uint32_t HashOf(const K& key) {
    uint64_t bits;
    if constexpr (std::is_pointer_v<K>) {
        bits = reinterpret_cast<uintptr_t>(key);
    } else if constexpr (std::is_integral_v<K> || std::is_enum_v<K>) {
        bits = static_cast<uint64_t>(key);
    } else if constexpr (std::is_convertible_v<const K&, std::string_view>) {
        bits = std::hash<std::string_view>()(key);
    } else if constexpr (requires { key.Identity(); }) {
        bits = reinterpret_cast<uintptr_t>(key.Identity());
    } else {
        bits = static_cast<uint64_t>(key.GetHashCode());
    }
    bits *= 0x9e3779b97f4a7c15;
    return static_cast<uint32_t>(bits ^ bits >> 32);
}

// A Ref stays the same key when its object is destroyed.
template <class A, class B>
bool IsSameKey(const A& a, const B& b) {
    if constexpr (requires { a.Identity(); })
        return a.Identity() == b.Identity();
    else
        return a == b;
}

// Finds the numbers of entries by their hashes; knows nothing of the entries themselves.
class HashIndex {
public:
    static constexpr int kNone = -1;

    // The first entry with this hash for a probe that equals the hash, then the next ones; kNone after the last.
    int Next(uint32_t hash, uint32_t& probe) const {
        if (m_slots.empty()) return kNone;
        while (true) {
            const Slot& slot = m_slots[probe++ & (m_slots.size() - 1)];
            if (slot.entry == kNone || slot.hash == hash) return slot.entry;
        }
    }
    void Add(uint32_t hash, int entry);
    void Remove(uint32_t hash, int entry);
    void Clear();

private:
    struct Slot {
        uint32_t hash;
        int entry;
    };
    void Place(Slot slot);

    std::vector<Slot> m_slots;  // a power of two; always at least half of them free
    size_t m_count = 0;
};

// What Dictionary and HashSet share: entries in the order in which their keys were added. Entries may be removed while
// they are walked, but not added. References to keys and values are good until the next addition.
template <class Entry>
class HashTable {
    using K = decltype(Entry::key);

public:
    using StoredKey = K;
    // Texts are looked up without making a std::string.
    using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

    int Count() const { return m_count; }
    bool IsEmpty() const { return m_count == 0; }
    bool Contains(Key key) const { return FindEntry(key, HashOf(key)) != HashIndex::kNone; }

    // False when there is no such key.
    bool Remove(Key key) {
        uint32_t hash = HashOf(key);
        int entry = FindEntry(key, hash);
        if (entry == HashIndex::kNone) return false;
        m_index.Remove(hash, entry);
        m_entries[entry] = Entry();
        if (--m_count == 0) m_entries.clear();
        return true;
    }

    void Clear() {
        m_index.Clear();
        m_entries.clear();
        m_count = 0;
    }

    template <class Table>
    struct Iterator {
        Table* table;
        size_t entry = 0;

        decltype(auto) operator*() const { return table->m_entries[entry].Item(); }
        Iterator& operator++() {
            ++entry;
            return SkipGaps();
        }
        Iterator& SkipGaps() {
            while (*this != nullptr && !table->m_entries[entry].isUsed) ++entry;
            return *this;
        }
        bool operator==(std::nullptr_t) const { return entry >= table->m_entries.size(); }
    };
    auto begin() { return Iterator<HashTable>{this}.SkipGaps(); }
    auto begin() const { return Iterator<const HashTable>{this}.SkipGaps(); }
    std::nullptr_t end() const { return nullptr; }

protected:
    int FindEntry(Key key, uint32_t hash) const {
        uint32_t probe = hash;
        int entry = m_index.Next(hash, probe);
        while (entry != HashIndex::kNone && !IsSameKey(m_entries[entry].key, key)) entry = m_index.Next(hash, probe);
        return entry;
    }

    // The entry with this key, a new one when there was none.
    Entry& Obtain(Key key) {
        uint32_t hash = HashOf(key);
        int entry = FindEntry(key, hash);
        if (entry != HashIndex::kNone) return m_entries[entry];
        Entry added;
        added.key = K(key);
        added.isUsed = true;
        if (m_entries.size() == m_entries.capacity() && m_entries.size() / 4 * 3 >= size_t(m_count)) CloseGaps();
        m_index.Add(hash, static_cast<int>(m_entries.size()));
        ++m_count;
        return m_entries.emplace_back(std::move(added));
    }

    std::vector<Entry> m_entries;  // with gaps where entries were removed

private:
    void CloseGaps() {
        std::erase_if(m_entries, [](const Entry& entry) { return !entry.isUsed; });
        m_index.Clear();
        for (size_t i = 0; i < m_entries.size(); ++i) m_index.Add(HashOf(m_entries[i].key), static_cast<int>(i));
    }

    HashIndex m_index;
    int m_count = 0;
};

template <class K, class V>
struct DictionaryEntry {
    K key{};
    V value{};
    bool isUsed = false;

    template <class Value>
    struct Pair {
        const K& key;
        Value& value;
    };
    Pair<V> Item() { return {key, value}; }
    Pair<const V> Item() const { return {key, value}; }
};

// Values by key:
//     for (auto [name, count] : counts) count += 1;
template <class K, class V>
class Dictionary : public HashTable<DictionaryEntry<K, V>> {
public:
    using typename HashTable<DictionaryEntry<K, V>>::Key;
    using StoredValue = V;

    // Null when there is no such key.
    const V* Find(Key key) const {
        int entry = this->FindEntry(key, HashOf(key));
        return entry != HashIndex::kNone ? &this->m_entries[entry].value : nullptr;
    }
    V* Find(Key key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
    // Adds V() when there is no such key.
    V& operator[](Key key) { return this->Obtain(key).value; }
};

template <class T>
struct HashSetEntry {
    T key{};
    bool isUsed = false;
    const T& Item() const { return key; }
};

template <class T>
class HashSet : public HashTable<HashSetEntry<T>> {
public:
    // False when it was there already.
    bool Add(typename HashTable<HashSetEntry<T>>::Key item) {
        int before = this->Count();
        this->Obtain(item);
        return this->Count() > before;
    }
};
