/*
 * Puts a value into a map beside the name of its kind, and takes it out again.
 */
#include "engine/core/JsonRecords.h"

// Indexed by Value::Kind, so the order must match.
static constexpr const char* kTypes[] = {"none", "bool", "int", "float", "text", "list", "map"};

Value WithType(const Value& value) {
    Value typed = Value::NewMap(2);
    typed.AddNew("$type", kTypes[static_cast<int>(value.GetKind())]);
    typed.AddNew("$content", value);
    return typed;
}

Value WithoutType(const Value& value) { return value["$content"]; }
