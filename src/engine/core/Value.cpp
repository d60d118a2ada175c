/*
 * Holds a tree of plain values in one type whose kind decides which fields count. A map keeps its
 * keys and values in two vectors that run in parallel, so whatever adds or removes must change
 * both at the same place. Conversions return the caller's fallback instead of failing, and lookups
 * by key go through Find.
 */
#include "engine/core/Value.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Log.h"

namespace {
const Value s_none{};

template <class Number>
bool Parse(std::string_view text, Number& number) {
    // from_chars takes a minus but no plus.
    if (text.starts_with('+')) text.remove_prefix(1);
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: "12a" is no number, although its start could be read.
    return error == std::errc() && end == text.data() + text.size();
}
}  // namespace

Value Value::FromWriting(std::string text) {
    int64_t whole;
    double number;
    Value value;
    // The set of characters keeps out words such as "inf" and "nan", which from_chars would read
    // as a double. "007" becomes the integer 7, "1e5" fails as an integer and becomes the float
    // 100000, and digits beyond int64_t become a float too.
    if (text.find_first_not_of("+-0123456789.e") == std::string::npos) {
        if (Parse(text, whole))
            value = whole;
        else if (Parse(text, number))
            value = number;
    }
    // Also reached by an empty text and by one like "1-2", which pass the check above but can't be
    // parsed.
    if (value.IsNone()) return text;
    value.m_text = std::move(text);
    return value;
}

Value Value::NewList(size_t expectedSize) {
    Value list(Kind::List);
    list.m_items.reserve(expectedSize);
    return list;
}

Value Value::NewMap(size_t expectedSize) {
    Value map(Kind::Map);
    map.m_keys.reserve(expectedSize);
    map.m_items.reserve(expectedSize);
    return map;
}

bool Value::AsBool(bool fallback) const {
    if (m_kind == Kind::Bool || m_kind == Kind::Int) return m_int != 0;
    if (m_kind == Kind::Text && (m_text == "true" || m_text == "True")) return true;
    if (m_kind == Kind::Text && (m_text == "false" || m_text == "False")) return false;
    return fallback;
}

int64_t Value::AsInt(int64_t fallback) const {
    int64_t number;
    if (m_kind == Kind::Bool || m_kind == Kind::Int) return m_int;
    // The limit lies just below 2^63, so the cast can't overflow, and NaN fails the comparison.
    // The fraction is cut off: 2.7 gives 2.
    if (m_kind == Kind::Float && std::abs(m_float) < 9e18) return static_cast<int64_t>(m_float);
    if (m_kind == Kind::Text && Parse(m_text, number)) return number;
    return fallback;
}

double Value::AsFloat(double fallback) const {
    double number;
    if (m_kind == Kind::Int) return static_cast<double>(m_int);
    if (m_kind == Kind::Float) return m_float;
    if (m_kind == Kind::Text && Parse(m_text, number)) return number;
    return fallback;
}

std::string Value::AsText(std::string_view fallback) const {
    // A number made by FromWriting carries its own text, which comes before the formatted one. An
    // empty Text gives "" below, not the fallback.
    if (!m_text.empty()) return m_text;
    switch (m_kind) {
        case Kind::Text: return m_text;
        case Kind::Bool: return m_int ? "true" : "false";
        case Kind::Int: return Format("{0}", m_int);
        case Kind::Float: return Format("{0}", m_float);
        default: return std::string(fallback);
    }
}

Value& Value::Add(Value item) {
    // An empty value becomes a list with its first item. The reference returned holds only until
    // the list grows again.
    if (m_kind == Kind::None) m_kind = Kind::List;
    return m_items.emplace_back(std::move(item));
}

const Value* Value::Find(std::string_view key) const {
    auto found = std::ranges::find(m_keys, key);
    return found == m_keys.end() ? nullptr : &m_items[found - m_keys.begin()];
}

const Value& Value::operator[](std::string_view key) const {
    const Value* found = Find(key);
    return found ? *found : s_none;
}

Value& Value::Set(std::string_view key, Value value) {
    if (m_kind == Kind::None) m_kind = Kind::Map;
    if (const Value* found = Find(key)) return const_cast<Value&>(*found) = std::move(value);
    return AddNew(key, std::move(value));
}

Value& Value::AddNew(std::string_view key, Value value) {
    // The kind stays as it is, so this expects a map. If the key is there already, Find goes on
    // giving the earlier entry.
    m_keys.emplace_back(key);
    return m_items.emplace_back(std::move(value));
}

void Value::Remove(std::string_view key) {
    auto found = std::ranges::find(m_keys, key);
    if (found == m_keys.end()) return;
    // The item goes first, since erasing the key makes `found` invalid, and its position is needed
    // here.
    m_items.erase(m_items.begin() + (found - m_keys.begin()));
    m_keys.erase(found);
}

bool Value::operator==(const Value& other) const {
    // Int 1 equals Float 1.0, but Bool true doesn't equal Int 1. The kept writing and `line` don't
    // count for numbers, so "007" equals 7.
    if (IsNumber() && other.IsNumber() && m_kind != other.m_kind) return AsFloat() == other.AsFloat();
    if (m_kind != other.m_kind) return false;
    switch (m_kind) {
        case Kind::None: return true;
        case Kind::Bool:
        case Kind::Int: return m_int == other.m_int;
        case Kind::Float: return m_float == other.m_float;
        case Kind::Text: return m_text == other.m_text;
        case Kind::List: return m_items == other.m_items;
        case Kind::Map: break;
    }
    // Maps are equal whatever the order of their entries; lists must agree in order too.
    if (m_keys.size() != other.m_keys.size()) return false;
    for (Entry entry : Entries()) {
        const Value* found = other.Find(entry.key);
        if (!found || !(*found == entry.value)) return false;
    }
    return true;
}
