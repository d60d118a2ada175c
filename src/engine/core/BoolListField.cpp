/*
 * Reads, writes, copies and compares fields that are a std::vector<bool>, passing each element by
 * value where other lists hand out pointers.
 */
#include "engine/core/BoolListField.h"

using BoolList = std::vector<bool>;

void OfBoolList::Read(const FieldType&, void* field, const Value& value, FieldReader& reader) {
    if (!value.IsList() && !value.IsNone()) return reader.ReportFault(value, "expected a list");
    BoolList list;
    for (const Value& item : value.Items()) {
        // FieldTypeOf<bool> needs the address of a real bool, so each item is read into this one.
        // It is added even after a fault, which keeps later items at their index.
        bool isTrue = false;
        FieldTypeOf<bool>.Read(&isTrue, item, reader);
        list.push_back(isTrue);
    }
    *static_cast<BoolList*>(field) = std::move(list);
}

Value OfBoolList::Write(const FieldType&, const void* field) {
    Value list = Value::NewList();
    for (bool item : *static_cast<const BoolList*>(field)) list.Add(item);
    return list;
}

void OfBoolList::Copy(const FieldType&, void* to, const void* from) {
    *static_cast<BoolList*>(to) = *static_cast<const BoolList*>(from);
}

bool OfBoolList::Equals(const FieldType&, const void* a, const void* b) {
    return *static_cast<const BoolList*>(a) == *static_cast<const BoolList*>(b);
}
