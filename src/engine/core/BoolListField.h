#pragma once
#include "engine/core/Class.h"

// Fields of the type std::vector<bool>, whose elements have no addresses. Included before their CLASS or RECORD line.
struct OfBoolList {
    static void Read(const FieldType&, void* field, const Value& value, FieldReader& reader);
    static Value Write(const FieldType&, const void* field);
    static void Copy(const FieldType&, void* to, const void* from);
    static bool Equals(const FieldType&, const void* a, const void* b);
};
template <>
inline constexpr FieldType FieldTypeOf<std::vector<bool>> = FieldTypeWith<OfBoolList>(sizeof(std::vector<bool>), false);
