#pragma once
#include "engine/core/Value.h"

// Plain data in the compact form in which packs hold it, with the lines that it came from.
std::string ToBytes(const Value& value);
// Throws DataError when the bytes are damaged.
Value FromBytes(std::string_view bytes);

// Takes numbers and texts off the front of a piece of memory; throws DataError where it ends too early.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : m_rest(bytes) {}

    uint8_t ReadByte();
    uint64_t ReadNumber();
    int64_t ReadSigned();
    std::string_view ReadText();
    // Of things that each take up at least one byte.
    size_t ReadCount();
    size_t RestSize() const { return m_rest.size(); }

private:
    std::string_view Take(size_t size);
    std::string_view m_rest;
};

struct ByteWriter {
    std::string bytes;

    void WriteByte(uint8_t byte) { bytes.push_back(static_cast<char>(byte)); }
    void WriteNumber(uint64_t number);
    void WriteSigned(int64_t number);
    void WriteText(std::string_view text);
};
