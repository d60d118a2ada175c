/*
 * Moves values between fields, AnyValue and variables of other types. Where no direct copy is
 * possible, a value passes through a Value tree: Plain writes it, and StoreIn then tries
 * enumerations, simple types and the target's own Read, in that order. A null m_type marks an
 * object or none, so it is checked before Data is used.
 */
#include "engine/core/AnyValue.h"

#include <cmath>
#include <limits>

namespace {
// Asks twice with different defaults: a value that is no number gives back 0 and then 1, and the
// difference shows it. None counts as 0.
std::optional<double> NumberOf(const Value& value) {
    if (value.IsNone()) return 0;
    if (value.GetKind() == Value::Kind::Bool) return value.AsBool();
    double number = value.AsFloat(0);
    return number == value.AsFloat(1) ? std::optional(number) : std::nullopt;
}

bool Store(const Value& value, std::string& text) {
    if (value.IsList() || value.IsMap()) return false;
    text = value.AsText();
    return true;
}

bool Store(const Value& value, bool& flag) {
    if (value.IsText()) {
        flag = value.AsBool();
        return value.AsBool(false) == value.AsBool(true);
    }
    std::optional<double> number = NumberOf(value);
    if (number) flag = *number != 0;
    return number.has_value();
}

// Halves go to the even neighbour.
template <class T>
bool Store(const Value& value, T& target) {
    std::optional<double> number = NumberOf(value);
    if (!number) return false;
    if constexpr (std::is_integral_v<T>) {
        double rounded = std::nearbyint(*number);
        // Compared after rounding: for uint8_t, 255.4 becomes 255 and fits, while 255.5 becomes
        // 256, which is not below 255 + 1.
        if (!(rounded >= static_cast<double>(std::numeric_limits<T>::min()) &&
              rounded < static_cast<double>(std::numeric_limits<T>::max()) + 1))
            return false;
        // Large whole numbers don't fit a double.
        target = static_cast<T>(value.GetKind() == Value::Kind::Int ? value.AsInt() : static_cast<int64_t>(rounded));
    } else {
        target = static_cast<T>(*number);
    }
    return true;
}

// Returns whether the type is T, which ends the search in StoreSimple; isStored alone tells
// whether the conversion worked. The temporary keeps the variable unchanged when it didn't.
template <class T>
bool StoreIfOf(const FieldType& type, const Value& value, void* variable, bool& isStored) {
    if (&type != &FieldTypeOf<T>) return false;
    T converted{};
    isStored = Store(value, converted);
    if (isStored) *static_cast<T*>(variable) = std::move(converted);
    return true;
}

template <class... T>
bool StoreSimple(const FieldType& type, const Value& value, void* variable, bool& isStored) {
    return (StoreIfOf<T>(type, value, variable, isStored) || ...);
}
}  // namespace

AnyValue::AnyValue(const std::string& text)
    : m_type(&FieldTypeOf<std::string>), m_object(New<LargeValueOf<std::string>>(text)) {}

AnyValue AnyValue::Of(const FieldType& type, const void* field) {
    if (type.expectedClass) return static_cast<Object*>(*static_cast<const Ref<Object>*>(field));
    if (&type == &FieldTypeOf<std::string>) return *static_cast<const std::string*>(field);
    // Lists and other types that aren't plain or exceed 16 bytes are held as a Value, so Get with
    // the field's own type gives null for them.
    if (!type.isPlain || type.size > kSmallSize) return type.Write(field);
    AnyValue value;
    value.m_type = &type;
    std::memcpy(value.m_small, field, type.size);
    return value;
}

Value AnyValue::Plain() const { return m_type ? m_type->Write(Data()) : Value(); }

bool AnyValue::StoreIn(const FieldType& type, void* variable) const {
    if (m_type == &type) {
        type.Copy(variable, Data());
        return true;
    }
    if (type.expectedClass) {
        // None passes this test and clears the reference.
        if (m_type || (m_object && !m_object->GetClass().Is(*type.expectedClass))) return false;
        *static_cast<Ref<Object>*>(variable) = m_object;
        return true;
    }
    // Plain would turn an object into none, and the target would be filled as if nothing had been
    // given.
    if (IsObject()) return false;

    Value value = Plain();
    if (type.enumNames) {
        std::optional<int> number = value.IsText() ? type.enumNames().ValueOf(value.AsText()) : std::nullopt;
        if (!number && !Store(value, number.emplace())) return false;
        *static_cast<int*>(variable) = *number;
        return true;
    }
    // An enumeration goes into other types by its int, not by what its Write gives; only a text
    // target keeps that.
    if (m_type && m_type->enumNames && &type != &FieldTypeOf<std::string>) value = *static_cast<const int*>(Data());
    bool isStored = false;
    if (StoreSimple<bool, int, float, std::string, double, int64_t, uint8_t, int8_t, int16_t, uint16_t, uint32_t,
                    uint64_t>(type, value, variable, isStored))
        return isStored;
    if (m_type && m_type != &FieldTypeOf<Value>) return false;
    FieldReader reader("A value");
    type.Read(variable, value, reader);
    return reader.FaultCount() == 0;
}

bool AnyValue::operator==(const AnyValue& other) const {
    // An int 1 and a float 1 are therefore unequal. Objects are equal only when they are the same
    // one.
    if (m_type != other.m_type) return false;
    return m_type ? m_type->Equals(Data(), other.Data()) : m_object == other.m_object;
}
