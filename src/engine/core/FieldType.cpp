/*
 * Reads, writes, copies and compares fields behind untyped pointers, guided by a FieldType that
 * tells what lies there. Lists, tables and records pass their parts on to the operations of their
 * element, key or record type, so nested data is handled by recursion. Read takes a Value and
 * reports what doesn't fit to the FieldReader, which counts the faults while reading goes on with
 * the next part. The pointer must really point to the C++ type that the FieldType describes, since
 * the casts check nothing.
 */
#include "engine/core/FieldType.h"

#include <cmath>
#include <cstring>
#include <limits>

#include "engine/core/Asset.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

// Finds nothing: it reports the fault and returns null, which OfReference::Read then stores in the
// field.
Ref<Object> FieldReader::FindReference(const ClassInfo& expected, const Value& value) {
    ReportFault(value, Format("nothing can be referred to here, but '{0}' is", value.AsText()));
    return nullptr;
}

// The line is named only when it is known, that is, above 0. Reporting doesn't stop the reader, so
// callers return by themselves.
void FieldReader::ReportFault(const Value& at, std::string_view text) {
    ++m_faultCount;
    HandleFault(at.line > 0 ? Format("{0}:{1}: {2}", m_fileName, at.line, text) : Format("{0}: {1}", m_fileName, text));
}

void FieldReader::HandleFault(const std::string& text) { Log::Error("{0}", text); }

namespace FieldOperations {

// Each conversion is tried with two different fallbacks. If the results differ, the fallback was
// used and the value doesn't fit. A fault returns before the assignment, so the field keeps what
// it had.
template <class T>
void OfNumber<T>::Read(const FieldType&, void* field, const Value& value, FieldReader& reader) {
    T& target = *static_cast<T*>(field);
    if constexpr (std::is_same_v<T, Value>) {
        target = value;
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (value.IsList() || value.IsMap()) return reader.ReportFault(value, "expected a text");
        target = value.AsText();
    } else if constexpr (std::is_same_v<T, bool>) {
        if (value.AsBool(false) != value.AsBool(true)) return reader.ReportFault(value, "expected true or false");
        target = value.AsBool();
    } else if constexpr (std::is_floating_point_v<T>) {
        double number = value.AsFloat();
        // A NaN is refused here as well, since it is unequal to everything.
        if (number != value.AsFloat(1)) return reader.ReportFault(value, "expected a number");
        // Infinity is let through, while a finite 1e39 is too large for a float and would have no
        // defined result in the cast.
        if (std::isfinite(number) && std::abs(number) > std::numeric_limits<T>::max())
            return reader.ReportFault(value, Format("{0} is out of range", number));
        target = static_cast<T>(number);
    } else {
        int64_t number = value.AsInt();
        // A Float of 2.5 equals no whole number and is refused.
        if (number != value.AsInt(1) || (value.GetKind() == Value::Kind::Float && value.AsFloat() != number))
            return reader.ReportFault(value, "expected a whole number");
        // Types of 8 bytes must skip this check: the maximum of uint64_t cast to int64_t is -1, so
        // every number from 0 up would count as too large. For uint8_t, 300 > 255 is reported.
        if (sizeof(T) < 8 && (number < static_cast<int64_t>(std::numeric_limits<T>::min()) ||
                              number > static_cast<int64_t>(std::numeric_limits<T>::max())))
            return reader.ReportFault(value, Format("{0} is out of range", number));
        target = static_cast<T>(number);
    }
}

template <class T>
Value OfNumber<T>::Write(const FieldType&, const void* field) {
    const T& source = *static_cast<const T*>(field);
    if constexpr (std::is_same_v<T, float>) {
        // Widening 0.1f directly would give 0.10000000149011612; by way of the text it becomes the
        // double 0.1.
        return std::stod(Format("{0}", source));  // the shortest number that reads back the same
    } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
        // A uint64_t above the range of int64_t becomes negative here, and the cast in Read turns
        // it back into the same number.
        return static_cast<int64_t>(source);
    } else {
        return source;
    }
}

template <class T>
void OfNumber<T>::Copy(const FieldType&, void* to, const void* from) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T>
bool OfNumber<T>::Equals(const FieldType&, const void* a, const void* b) {
    return *static_cast<const T*>(a) == *static_cast<const T*>(b);
}

// The templates are defined in this file only, so another type of number needs its own line here
// before other files can link to it.
template struct OfNumber<bool>;
template struct OfNumber<int8_t>;
template struct OfNumber<uint8_t>;
template struct OfNumber<int16_t>;
template struct OfNumber<uint16_t>;
template struct OfNumber<int32_t>;
template struct OfNumber<uint32_t>;
template struct OfNumber<int64_t>;
template struct OfNumber<uint64_t>;
template struct OfNumber<float>;
template struct OfNumber<double>;
template struct OfNumber<std::string>;
template struct OfNumber<Value>;

void OfEnum::Read(const FieldType& type, void* field, const Value& value, FieldReader& reader) {
    const EnumNames& names = type.enumNames();
    // ENUM gives its enumerations int as the underlying type, which lets one function serve them
    // all.
    int& target = *static_cast<int*>(field);
    // What has no name is written as its number, which a map has as a text for its key.
    if ((value.IsNumber() || value.IsText()) && value.AsInt(0) == value.AsInt(1)) {
        // The number is taken as it stands, even if the enumeration has no name for it.
        target = static_cast<int>(value.AsInt());
        return;
    }
    // Flags may be given as a list of names.
    int sum = 0;
    // A single name is treated as a list of one. Names for 1 and 4 give 1 | 4 = 5, and an empty
    // list gives 0.
    for (const Value& item : value.IsList() ? value.Items() : std::vector<Value>{value}) {
        std::optional<int> number = names.ValueOf(item.AsText());
        // The names are summed up apart from the field, so an unknown one leaves the field
        // unchanged.
        if (!number) return reader.ReportFault(value, Format("{0} has no '{1}'", names.Name(), item.AsText()));
        sum |= *number;
    }
    target = sum;
}

Value OfEnum::Write(const FieldType& type, const void* field) {
    int number = *static_cast<const int*>(field);
    std::string_view name = type.enumNames().TextOf(number);
    return name.empty() ? Value(number) : Value(name);
}

// Nothing gives null, and what isn't a map is looked up by the reader. A map makes a new object: a
// copy of the one under "from" with changes, or one of the class under "type", or else one of the
// expected class.
void OfReference::Read(const FieldType& type, void* field, const Value& value, FieldReader& reader) {
    auto& target = *static_cast<Ref<Object>*>(field);
    const ClassInfo& expected = *type.expectedClass;
    if (value.IsNone()) {
        target = nullptr;
        return;
    }
    if (!value.IsMap()) {
        target = reader.FindReference(expected, value);
        return;
    }
    // If the class has a field called "from" itself, the key belongs to that field and no copy is
    // made.
    if (const Value* base = expected.FindField("from") ? nullptr : value.Find("from")) {
        const Ref<Object> original = reader.FindReference(expected, *base);
        target = original ? CopyOf(original.Get()) : nullptr;
        if (!target) return;
        Value changes = value;
        changes.Remove("from");
        // The class of the copy is asked, not the expected one, because the original may be of a
        // derived class with more fields.
        return target->GetClass().ReadFields(target.Get(), changes, reader);
    }
    // A class that has such a field of its own is never derived from.
    const Value* className = expected.FindField("type") ? nullptr : value.Find("type");
    const ClassInfo* made = className ? Classes::Find(className->AsText()) : &expected;
    // Refused are an unknown name, a class without a create function, and one that isn't a kind of
    // the expected class. The field then keeps its old reference.
    if (!made || !made->create || !made->Is(expected)) {
        std::string name = className ? className->AsText() : expected.name;
        return reader.ReportFault(value,
                                  Format("'{0}' isn't a kind of {1} that can be made here", name, expected.name));
    }
    target = Ref<Object>::Adopt(made->create());
    if (className) {
        Value fields = value;
        // The key has served its purpose and isn't a field, so it is taken out of a copy before
        // the fields are read.
        fields.Remove("type");
        made->ReadFields(target.Get(), fields, reader);
    } else {
        made->ReadFields(target.Get(), value, reader);
    }
    // Called last, so that the asset finds its fields filled in.
    if (made->kind == ObjectKind::Asset) static_cast<Asset*>(target.Get())->WhenLoaded();
}

// An asset is written as its name, which Read hands to FindReference. A scene object gives an
// empty value, and other objects are written out in full.
Value OfReference::Write(const FieldType& type, const void* field) {
    const Object* object = *static_cast<const Ref<Object>*>(field);
    if (!object) return {};
    const ClassInfo& info = object->GetClass();
    if (info.kind == ObjectKind::Asset) return static_cast<const Asset*>(object)->Name();
    if (info.kind == ObjectKind::Scene) return {};
    Value map = info.WriteFields(object);
    // Without "type", Read makes an object of the expected class, so the name is needed only where
    // the class differs.
    if (&info != type.expectedClass) map.Set("type", info.name);
    return map;
}

// If the header of the original names a copy, that copy is taken, so fields that shared one object
// go on sharing one. Otherwise a record is copied along with its owner, and any other object stays
// shared between both.
void OfReference::Copy(const FieldType&, void* to, const void* from) {
    Object* original = *static_cast<const Ref<Object>*>(from);
    auto& target = *static_cast<Ref<Object>*>(to);
    if (!original)
        target = nullptr;
    else if (Object* copy = ObjectHeader::Of(original).copy)
        target = copy;
    else if (original->GetClass().kind == ObjectKind::Record)
        target = CopyOf(original);
    else
        target = original;
}

// Two distinct objects are equal only if they are records of exactly the same class with equal
// fields; for other kinds only identity counts.
bool OfReference::Equals(const FieldType&, const void* a, const void* b) {
    Object* first = *static_cast<const Ref<Object>*>(a);
    Object* second = *static_cast<const Ref<Object>*>(b);
    if (first == second) return true;
    if (!first || !second || &first->GetClass() != &second->GetClass()) return false;
    const ClassInfo& info = first->GetClass();
    return info.kind == ObjectKind::Record && info.EqualFields(first, second);
}

void OfRecord::Read(const FieldType& type, void* field, const Value& value, FieldReader& reader) {
    // A record with a short text form takes it from any single value, a number too. Nothing, a
    // list or a map goes to ReadFields.
    if (type.record->fromText && !value.IsNone() && !value.IsList() && !value.IsMap()) {
        if (!type.record->fromText(field, value.AsText()))
            reader.ReportFault(value, Format("'{0}' isn't a {1}", value.AsText(), type.record->name));
        return;
    }
    type.record->ReadFields(field, value, reader);
}
Value OfRecord::Write(const FieldType& type, const void* field) { return type.record->WriteFields(field); }
void OfRecord::Copy(const FieldType& type, void* to, const void* from) { type.record->CopyFields(to, from); }
bool OfRecord::Equals(const FieldType& type, const void* a, const void* b) { return type.record->EqualFields(a, b); }

void OfList::Read(const FieldType& type, void* field, const Value& value, FieldReader& reader) {
    if (!value.IsList() && !value.IsNone()) return reader.ReportFault(value, "expected a list");
    size_t count = value.Items().size();
    type.list->resize(field, 0);  // so that every element starts with its defaults
    if (!type.list->resize(field, count)) return reader.ReportFault(value, "the list has the wrong length");
    // Fetched only after resizing, which may move the elements. Their type isn't known here, so
    // the pointer advances by their size in bytes.
    char* element = static_cast<char*>(type.list->data(field));
    for (const Value& item : value.Items()) {
        type.element->Read(element, item, reader);
        element += type.element->size;
    }
}

Value OfList::Write(const FieldType& type, const void* field) {
    Value items = Value::NewList();
    // The const is cast away only because data() takes a plain pointer; nothing is written through
    // it.
    const char* element = static_cast<const char*>(type.list->data(const_cast<void*>(field)));
    for (size_t i = type.list->size(field); i > 0; --i, element += type.element->size)
        items.Add(type.element->Write(element));
    return items;
}

void OfList::Copy(const FieldType& type, void* to, const void* from) {
    size_t count = type.list->size(from);
    type.list->resize(to, count);
    // An empty list may have no memory, and memcpy must not be given null even for 0 bytes.
    if (count == 0) return;
    char* target = static_cast<char*>(type.list->data(to));
    const char* source = static_cast<const char*>(type.list->data(const_cast<void*>(from)));
    // Plain elements go over in one block, 3 of 4 bytes as 12 bytes. Others, such as texts, own
    // memory and must be copied one by one.
    if (type.element->isPlain) {
        std::memcpy(target, source, count * type.element->size);
        return;
    }
    for (size_t i = 0; i < count; ++i, target += type.element->size, source += type.element->size)
        type.element->Copy(target, source);
}

bool OfList::Equals(const FieldType& type, const void* a, const void* b) {
    size_t count = type.list->size(a);
    if (count != type.list->size(b)) return false;
    const char* first = static_cast<const char*>(type.list->data(const_cast<void*>(a)));
    const char* second = static_cast<const char*>(type.list->data(const_cast<void*>(b)));
    for (size_t i = 0; i < count; ++i, first += type.element->size, second += type.element->size)
        if (!type.element->Equals(first, second)) return false;
    return true;
}

namespace {
// Adds the key and returns the place for its value, or null when there is nothing to read into. A
// key that isn't plain has to be a std::string, as its address is passed on as such.
void* AddKey(const FieldType& type, void* table, const Value& value, FieldReader& reader) {
    if (!type.key->isPlain) {
        std::string text = value.AsText();
        return type.table->add(table, &text);
    }
    // What was written by a newer version may have names that this one doesn't know.
    if (type.key->enumNames && value.IsText() && reader.IgnoresUnknownFields()) {
        const EnumNames& names = type.key->enumNames();
        // Text that holds a number is not passed over, since OfEnum::Read accepts it.
        if (!names.ValueOf(value.AsText()) && value.AsInt(0) != value.AsInt(1)) {
            Log::Warning("{0}: {1} has no '{2}', which is passed over", reader.FileName(), names.Name(),
                         value.AsText());
            return nullptr;
        }
    }
    // Room for any plain key of up to 8 bytes: Read writes it and add reads it at the same
    // address, so its size doesn't matter here.
    uint64_t key = 0;
    type.key->Read(&key, value, reader);
    return type.table->add(table, &key);
}
}  // namespace

// A map, or a list of {Key, Value}, which JSON needs where the keys are numbers. A set is a list.
void OfTable::Read(const FieldType& type, void* field, const Value& value, FieldReader& reader) {
    type.table->clear(field);
    for (auto [key, item] : value.Entries())
        if (void* place = AddKey(type, field, key, reader)) type.element->Read(place, item, reader);
    if (!value.IsList()) return;
    for (const Value& item : value.Items()) {
        // A set has no element type, so its add must return null, or the next line would use a
        // null element.
        void* place = AddKey(type, field, type.element ? item["Key"] : item, reader);
        if (place) type.element->Read(place, item["Value"], reader);
    }
}

Value OfTable::Write(const FieldType& type, const void* field) {
    // Only texts and enumerations become keys of a map. A table from int to text with 7 for "x" is
    // written as a list holding {Key: 7, Value: "x"}.
    bool isMap = type.element && (!type.key->isPlain || type.key->enumNames);
    Value written = isMap ? Value::NewMap() : Value::NewList();
    type.table->forEach(field, [&](const void* key, const void* value) {
        if (isMap) {
            written.AddNew(type.key->Write(key).AsText(), type.element->Write(value));
        } else if (type.element) {
            Value& pair = written.Add(Value::NewMap(2));
            pair.AddNew("Key", type.key->Write(key));
            pair.AddNew("Value", type.element->Write(value));
        } else {
            written.Add(type.key->Write(key));
        }
    });
    return written;
}

// The two tables must be different ones, because the target is cleared before the source is
// walked.
void OfTable::Copy(const FieldType& type, void* to, const void* from) {
    type.table->clear(to);
    type.table->forEach(from, [&](const void* key, const void* value) {
        if (void* place = type.table->add(to, key)) type.element->Copy(place, value);
    });
}

// In the same order.
bool OfTable::Equals(const FieldType& type, const void* a, const void* b) { return Write(type, a) == Write(type, b); }

}  // namespace FieldOperations
