#pragma once
#include <string>
#include <string_view>

#include "engine/core/Class.h"

// What programs tell each other: values one after the other in few bytes, read back with the same types in the same
// order.
//
//     std::string bytes = MessageWriter().Write(gunId).Write(name).Take();
//     MessageReader reader(bytes);
//     int gunId = reader.Read<int>();
class MessageWriter {
public:
    template <class T>
    MessageWriter& Write(const T& value) {
        return Write(FieldTypeOf<T>, &value);
    }
    MessageWriter& Write(const FieldType& type, const void* value);
    // Without its length: only as the last value.
    MessageWriter& WriteRest(std::string_view bytes);

    const std::string& Bytes() const { return m_bytes; }
    std::string Take() { return std::move(m_bytes); }

private:
    void WriteSize(size_t size);

    std::string m_bytes;
};

// A message that doesn't hold what is asked for, or more of it than its limits allow (engine/core/Limits.h), throws a
// DataError. The bytes must outlive the reader.
class MessageReader {
public:
    explicit MessageReader(std::string_view bytes) : m_bytes(bytes) {}

    template <class T>
    T Read() {
        T value{};
        Read(FieldTypeOf<T>, &value);
        return value;
    }
    void Read(const FieldType& type, void* value);
    std::string_view Rest() const { return m_bytes; }

private:
    void ReadValue(const FieldType& type, void* value);
    std::string_view Take(size_t size);
    size_t ReadSize();
    size_t ReadCount();

    std::string_view m_bytes;
};
