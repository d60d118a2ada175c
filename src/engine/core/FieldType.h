#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/core/Enum.h"
#include "engine/core/Object.h"
#include "engine/core/Value.h"

struct FieldType;
class RecordInfo;

// A field that content, copies and saved records know by name.
struct Field {
    const char* name = nullptr;
    uint32_t offset = 0;
    const FieldType* type = nullptr;

    void* In(void* owner) const { return static_cast<char*>(owner) + offset; }
    const void* In(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

// Turns the references of a text into objects and collects what is wrong with it.
class FieldReader {
public:
    explicit FieldReader(std::string_view fileName) : m_fileName(fileName) {}
    virtual ~FieldReader() = default;

    // The object that the value names; the base knows none and reports that.
    virtual Ref<Object> FindReference(const ClassInfo& expected, const Value& value);
    // Whether a key without a field is passed over in silence.
    virtual bool IgnoresUnknownFields() const { return false; }
    // Passes the text on with the place in the file.
    void ReportFault(const Value& at, std::string_view text);

    const std::string& FileName() const { return m_fileName; }
    int FaultCount() const { return m_faultCount; }

protected:
    // Logs it as an error.
    virtual void HandleFault(const std::string& text);

private:
    std::string m_fileName;
    int m_faultCount = 0;
};

// How a list of any element type is walked.
struct ListAccess {
    size_t (*size)(const void* list);
    void* (*data)(void* list);
    // False when the list can't have this size.
    bool (*resize)(void* list, size_t size);
};

// How a Dictionary or HashSet is walked. Keys are texts, numbers or enumerations.
struct TableAccess {
    void (*clear)(void* table);
    // The place of the key's value; null in a set.
    void* (*add)(void* table, const void* key);
    void (*forEach)(const void* table, const std::function<void(const void* key, const void* value)>& action);
};

// How values of one type are read, written, copied and compared.
struct FieldType {
    size_t size;
    bool isPlain;  // copied byte by byte
    void (*read)(const FieldType& type, void* field, const Value& value, FieldReader& reader);
    Value (*write)(const FieldType& type, const void* field);
    // References into a hierarchy that is being copied come out pointing into the copy.
    void (*copy)(const FieldType& type, void* to, const void* from);
    bool (*equals)(const FieldType& type, const void* a, const void* b);

    const EnumNames& (*enumNames)() = nullptr;
    const ClassInfo* expectedClass = nullptr;
    const RecordInfo* record = nullptr;
    const FieldType* element = nullptr;  // of a list or a dictionary
    const ListAccess* list = nullptr;
    const FieldType* key = nullptr;
    const TableAccess* table = nullptr;

    void Read(void* field, const Value& value, FieldReader& reader) const { read(*this, field, value, reader); }
    Value Write(const void* field) const { return write(*this, field); }
    void Copy(void* to, const void* from) const { copy(*this, to, from); }
    bool Equals(const void* a, const void* b) const { return equals(*this, a, b); }
};
