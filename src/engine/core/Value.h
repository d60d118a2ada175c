#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A tree of plain data: what content files, JSON and saved records look like in memory.
class Value {
public:
    enum class Kind : uint8_t { None, Bool, Int, Float, Text, List, Map };
    struct Entry;
    class EntryRange;

    Value() = default;
    Value(bool value) : m_kind(Kind::Bool), m_int(value) {}
    Value(int value) : m_kind(Kind::Int), m_int(value) {}
    Value(int64_t value) : m_kind(Kind::Int), m_int(value) {}
    Value(double value) : m_kind(Kind::Float), m_float(value) {}
    Value(std::string value) : m_kind(Kind::Text), m_text(std::move(value)) {}
    Value(std::string_view value) : Value(std::string(value)) {}
    Value(const char* value) : Value(std::string(value)) {}
    // A number if the text is one, which AsText still gives as it was written: "007", "1.10".
    static Value FromWriting(std::string text);
    static Value NewList(size_t expectedSize = 0);
    static Value NewMap(size_t expectedSize = 0);

    Kind GetKind() const { return m_kind; }
    bool IsNone() const { return m_kind == Kind::None; }
    bool IsNumber() const { return m_kind == Kind::Int || m_kind == Kind::Float; }
    bool IsText() const { return m_kind == Kind::Text; }
    bool IsList() const { return m_kind == Kind::List; }
    bool IsMap() const { return m_kind == Kind::Map; }

    // The value as the type asked for, converted where that loses nothing; else the fallback.
    bool AsBool(bool fallback = false) const;
    int64_t AsInt(int64_t fallback = 0) const;
    double AsFloat(double fallback = 0) const;
    std::string AsText(std::string_view fallback = {}) const;

    // The elements of a list or the values of a map; none for anything else.
    const std::vector<Value>& Items() const [[clang::lifetimebound]] { return m_items; }
    Value& Add(Value item);

    // The entries of a map in the order in which they were written; none for anything else.
    EntryRange Entries() const [[clang::lifetimebound]];
    // Null where there is no such key.
    const Value* Find(std::string_view key) const [[clang::lifetimebound]];
    // A shared empty value where there is no such key.
    const Value& operator[](std::string_view key) const [[clang::lifetimebound]];
    // Replaces or appends.
    Value& Set(std::string_view key, Value value);
    // Appends without looking whether the key is there.
    Value& AddNew(std::string_view key, Value value);
    void Remove(std::string_view key);

    bool operator==(const Value& other) const;

    // Where it stands in its file; 0 when it came from none.
    int line = 0;

private:
    explicit Value(Kind kind) : m_kind(kind) {}

    Kind m_kind = Kind::None;
    union {
        int64_t m_int = 0;
        double m_float;
    };
    std::string m_text;               // also of a number that was written in its own way
    std::vector<std::string> m_keys;  // of a map, whose values are the items
    std::vector<Value> m_items;
};

struct Value::Entry {
    const std::string& key;
    const Value& value;
};

class [[gsl::Pointer]] Value::EntryRange {
public:
    struct Iterator {
        const std::string* key;
        const Value* value;
        Entry operator*() const { return {*key, *value}; }
        Iterator& operator++() { return ++key, ++value, *this; }
        bool operator==(const Iterator& other) const { return key == other.key; }
    };
    explicit EntryRange(const Value& map) : m_map(map) {}
    Iterator begin() const { return {m_map.m_keys.data(), m_map.m_items.data()}; }
    Iterator end() const { return {m_map.m_keys.data() + m_map.m_keys.size(), nullptr}; }
    size_t size() const { return m_map.m_keys.size(); }

private:
    const Value& m_map;
};
inline Value::EntryRange Value::Entries() const { return EntryRange(*this); }

// Reads and writes texts. A fault throws DataError, whose text names the file and the place.
struct DataError {
    std::string text;
};
Value ParseJson(std::string_view text, std::string_view fileName = "JSON");
std::string ToJson(const Value& value, int indent = -1);
