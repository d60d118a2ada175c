#pragma once
#include "engine/Core.h"

ENUM(PrototypePlacedObjectFieldDataFieldType, FLOAT = 0, BOOL = 1);

// A value for a field of the components of one placed object.
struct PrototypePlacedObjectFieldData {
    using FieldType = PrototypePlacedObjectFieldDataFieldType;

    FieldType fieldType = FieldType::FLOAT;
    std::string fieldName;
    float floatValue = 0;
    bool boolValue = false;
};
