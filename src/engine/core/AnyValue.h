#pragma once
#include <cstring>
#include <optional>

#include "engine/core/Class.h"

// Holds a value that is too large to stand in an AnyValue itself.
class LargeValue : public Object {
public:
    const void* data = nullptr;
};
template <class T>
class LargeValueOf final : public LargeValue {
public:
    explicit LargeValueOf(const T& original) : m_value(original) { data = &m_value; }

private:
    T m_value;
};

// A value of any type that fields can have, an object, or none: what goes to and from members that are known only by
// their names.
class AnyValue {
public:
    AnyValue() = default;
    AnyValue(std::nullptr_t) {}
    AnyValue(const std::string& text);
    AnyValue(const char* text) : AnyValue(std::string(text)) {}
    template <class T>
    AnyValue(const T& value) {
        if constexpr (std::is_convertible_v<T, const Object*>) {
            m_object = const_cast<Object*>(static_cast<const Object*>(value));
        } else {
            static_assert(
                !std::is_pointer_v<T> && !requires { typename RefTarget<T>::Type; },
                "Include the header of the object's class here");
            m_type = &FieldTypeOf<T>;
            if constexpr (IsSmall<T>())
                std::memcpy(m_small, &value, sizeof(T));
            else
                m_object = New<LargeValueOf<T>>(value);
        }
    }
    // What a field holds now.
    static AnyValue Of(const FieldType& type, const void* field);

    bool IsNone() const { return !m_type && !m_object; }
    bool IsObject() const { return !m_type && m_object; }
    // Null for plain values.
    Object* GetObject() const { return m_type ? nullptr : m_object.Get(); }
    // Exactly a T, which is no object; else null.
    template <class T>
    const T* Get() const {
        return m_type == &FieldTypeOf<T> ? static_cast<const T*>(Data()) : nullptr;
    }

    // Fills a variable or field of another type: numbers, truth values, names of enumerations and texts turn into each
    // other, none becomes the empty value. False when it can't, and then the variable is as it was.
    bool StoreIn(const FieldType& type, void* variable) const;
    template <class T>
    std::optional<T> To() const {
        if constexpr (FieldTypeOf<T>.element)  // copying a list field would copy its records too
            if (const T* same = Get<T>()) return *same;
        std::optional<T> result(std::in_place);
        if (!StoreIn(FieldTypeOf<T>, &*result)) result.reset();
        return result;
    }
    // As texts show it.
    std::string ToText() const { return To<std::string>().value_or(""); }

    bool operator==(const AnyValue& other) const;

private:
    template <class T>
    static constexpr bool IsSmall() {
        return std::is_trivially_copyable_v<T> && sizeof(T) <= kSmallSize;
    }
    const void* Data() const { return m_object ? static_cast<const LargeValue*>(m_object.Get())->data : m_small; }
    Value Plain() const;

    static constexpr size_t kSmallSize = 16;
    const FieldType* m_type = nullptr;
    alignas(8) std::byte m_small[kSmallSize] = {};
    Ref<Object> m_object;  // or a LargeValue
};
