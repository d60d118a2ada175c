/*
 * Turns a tree of values into compact bytes and back. Each value is its kind, the distance of its
 * line from that of the value before it, and its content; lists and maps put a count before their
 * items. Write and Read must go through the tree in the same order, as both carry the line along.
 * ByteReader throws DataError rather than read past the end.
 */
#include "engine/content/ValueBytes.h"

#include <algorithm>

namespace {
// Deeper trees are hostile: reading them would end in a full stack.
constexpr int kMaxDepth = 1000;
// Damaged sizes must not reserve all memory.
constexpr size_t kMaxReserved = 1000;

void Write(const Value& value, int& line, ByteWriter& writer) {
    // The number of the kind is part of the format: reordering the kinds would change the meaning
    // of bytes already written.
    writer.WriteByte(static_cast<uint8_t>(value.GetKind()));
    writer.WriteSigned(value.line - line);
    line = value.line;
    switch (value.GetKind()) {
        case Value::Kind::None: break;
        case Value::Kind::Bool: writer.WriteByte(value.AsBool()); break;
        case Value::Kind::Int:
        case Value::Kind::Float:
        case Value::Kind::Text: writer.WriteText(value.AsText()); break;
        case Value::Kind::List:
            writer.WriteNumber(value.Items().size());
            for (const Value& item : value.Items()) Write(item, line, writer);
            break;
        case Value::Kind::Map:
            writer.WriteNumber(value.Items().size());
            for (Value::Entry entry : value.Entries()) {
                writer.WriteText(entry.key);
                Write(entry.value, line, writer);
            }
            break;
    }
}

void Read(Value& value, int& line, int depth, ByteReader& reader) {
    if (depth > kMaxDepth) throw DataError{"it is nested too deeply"};
    auto kind = static_cast<Value::Kind>(reader.ReadByte());
    // Adds without signs, because a damaged distance could overflow, which is undefined for signed
    // numbers.
    line = static_cast<int>(static_cast<uint64_t>(line) + static_cast<uint64_t>(reader.ReadSigned()));
    // Reading the items moves the line on, so the value's own is kept for the end.
    int ownLine = line;
    switch (kind) {
        case Value::Kind::None: break;
        case Value::Kind::Bool: value = reader.ReadByte() != 0; break;
        case Value::Kind::Int:
        case Value::Kind::Float: value = Value::FromWriting(std::string(reader.ReadText())); break;
        case Value::Kind::Text: value = reader.ReadText(); break;
        case Value::Kind::List: {
            size_t count = reader.ReadCount();
            // The limit is only on what is reserved; a longer list grows as its items are read.
            value = Value::NewList(std::min(count, kMaxReserved));
            for (; count > 0; --count) Read(value.Add({}), line, depth + 1, reader);
            break;
        }
        case Value::Kind::Map: {
            size_t count = reader.ReadCount();
            value = Value::NewMap(std::min(count, kMaxReserved));
            for (; count > 0; --count) Read(value.AddNew(reader.ReadText(), {}), line, depth + 1, reader);
            break;
        }
        default: throw DataError{"it holds an unknown kind of value"};
    }
    value.line = ownLine;
}
}  // namespace

std::string ToBytes(const Value& value) {
    ByteWriter writer;
    int line = 0;
    Write(value, line, writer);
    return std::move(writer.bytes);
}

Value FromBytes(std::string_view bytes) {
    ByteReader reader(bytes);
    int line = 0;
    Value value;
    Read(value, line, 0, reader);
    if (reader.RestSize() > 0) throw DataError{"it goes on after its end"};
    return value;
}

std::string_view ByteReader::Take(size_t size) {
    // Every read passes through here, so this one check guards them all. The result is a view into
    // the bytes given to the reader and is valid only as long as they are.
    if (size > m_rest.size()) throw DataError{"it ends too early"};
    std::string_view taken = m_rest.substr(0, size);
    m_rest.remove_prefix(size);
    return taken;
}

uint8_t ByteReader::ReadByte() { return static_cast<uint8_t>(Take(1)[0]); }

uint64_t ByteReader::ReadNumber() {
    uint64_t number = 0;
    // Each byte brings seven bits, the lowest first, and a high bit that says whether more follow:
    // AC 02 is 44 + 2 * 128 = 300. Ten bytes are the most, which also keeps the shift below 64.
    for (int shift = 0; shift < 64; shift += 7) {
        uint8_t byte = ReadByte();
        number |= static_cast<uint64_t>(byte & 0x7f) << shift;
        if (byte < 0x80) return number;
    }
    throw DataError{"it holds a number that is too long"};
}

int64_t ByteReader::ReadSigned() {
    uint64_t number = ReadNumber();
    // The lowest bit holds the sign: 4 gives 2, and 3 gives 1 ^ -1 = -2.
    return static_cast<int64_t>(number >> 1) ^ -static_cast<int64_t>(number & 1);
}

std::string_view ByteReader::ReadText() { return Take(ReadNumber()); }

size_t ByteReader::ReadCount() {
    uint64_t count = ReadNumber();
    // Every item takes at least one byte, so a count above what is left must be wrong, and is
    // refused before the loop starts.
    if (count > m_rest.size()) throw DataError{"it ends too early"};
    return count;
}

void ByteWriter::WriteNumber(uint64_t number) {
    // The cast keeps the low seven bits and the mark that more follow: 300 gives AC, then 300 >> 7
    // = 2 ends it.
    for (; number >= 0x80; number >>= 7) WriteByte(static_cast<uint8_t>(number | 0x80));
    WriteByte(static_cast<uint8_t>(number));
}

void ByteWriter::WriteSigned(int64_t number) {
    // Moves the sign to the lowest bit, so that numbers near zero stay short on both sides: -1
    // becomes 1, 1 becomes 2 and -2 becomes 3.
    WriteNumber((static_cast<uint64_t>(number) << 1) ^ static_cast<uint64_t>(number >> 63));
}

void ByteWriter::WriteText(std::string_view text) {
    WriteNumber(text.size());
    bytes.append(text);
}
