#pragma once
#include "engine/core/Class.h"

// Turns records into JSON and back: the fields of their RECORD or CLASS lines stand under their names and in their
// order, enumerations by name, and dictionaries with numbers for keys as lists of {"Key", "Value"}. Single numbers,
// texts and lists work as well.
template <class T>
std::string WriteJson(const T& record, int indent = -1) {
    if constexpr (std::is_base_of_v<Object, T>)
        return ToJson(record.GetClass().WriteFields(&record), indent);
    else
        return ToJson(FieldTypeOf<T>.Write(&record), indent);
}

// Throws on the first fault.
class JsonReader : public FieldReader {
public:
    JsonReader() : FieldReader("JSON") {}
    bool IgnoresUnknownFields() const override { return true; }

protected:
    void HandleFault(const std::string& text) override { throw DataError{text}; }
};

// Keys without a field are ignored, and fields without a key keep their values. Throws DataError when the text is no
// JSON or a value doesn't fit; the record may then be half read.
template <class T>
void ReadJson(std::string_view text, T& record) {
    JsonReader reader;
    if constexpr (std::is_base_of_v<Object, T>)
        record.GetClass().ReadFields(&record, ParseJson(text), reader);
    else
        FieldTypeOf<T>.Read(&record, ParseJson(text), reader);
}

// Untyped values in save files say what they are: {"$type": "int", "$content": 5}.
Value WithType(const Value& value);
Value WithoutType(const Value& value);
