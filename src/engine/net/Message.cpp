/*
 * Turns values into bytes and back by following their FieldType: records field by field, lists and
 * tables after their count, text after its length, and plain values as they lie in memory. No
 * types or names are written, so Write and ReadValue must keep the same branches and order. On the
 * way back Take guards the end of the message, and a failure throws a DataError, which can leave
 * the value half filled.
 */
#include "engine/net/Message.h"

#include <cmath>
#include <cstring>

#include "engine/core/Limits.h"
#include "engine/math/Vector.h"

// Types are told apart by the address of their FieldTypeOf.
static bool IsText(const FieldType& type) { return &type == &FieldTypeOf<std::string>; }
static bool IsPlace(const FieldType& type) { return &type == &FieldTypeOf<Vector2> || &type == &FieldTypeOf<Vector3>; }
static bool IsBytes(const FieldType& type) { return type.isPlain && !type.record && !type.list; }

MessageWriter& MessageWriter::Write(const FieldType& type, const void* value) {
    if (type.record) {
        for (const Field& field : type.record->Fields()) Write(*field.type, field.In(value));
    } else if (type.list) {
        size_t size = type.list->size(value);
        const char* items = static_cast<const char*>(type.list->data(const_cast<void*>(value)));
        WriteSize(size);
        // Items lie side by side, each type.element->size bytes after the last.
        for (size_t i = 0; i < size; ++i) Write(*type.element, items + i * type.element->size);
    } else if (type.table) {
        size_t size = 0;
        // The count stands before the entries, so a first pass only counts. Both passes must meet
        // the same entries.
        type.table->forEach(value, [&](const void*, const void*) { ++size; });
        WriteSize(size);
        type.table->forEach(value, [&](const void* key, const void* item) {
            Write(*type.key, key);
            // Some tables have keys alone; the reader leaves out the item in the same case.
            if (item) Write(*type.element, item);
        });
    } else if (IsText(type)) {
        const std::string& text = *static_cast<const std::string*>(value);
        WriteSize(text.size());
        m_bytes += text;
    } else if (IsBytes(type)) {
        // In the machine's own byte order, which both sides must share.
        m_bytes.append(static_cast<const char*>(value), type.size);
    } else {
        throw DataError{"Messages can't hold references."};
    }
    return *this;
}

MessageWriter& MessageWriter::WriteRest(std::string_view bytes) {
    m_bytes += bytes;
    return *this;
}

// Seven bits in a byte; the eighth says that more follow.
void MessageWriter::WriteSize(size_t size) {
    // 300 becomes AC 02: its lowest seven bits are 2C, with the eighth bit AC, and 300 >> 7 leaves
    // 2.
    for (; size >= 0x80; size >>= 7) m_bytes += static_cast<char>(size | 0x80);
    m_bytes += static_cast<char>(size);
}

// Whoever counts up to what has no end would hang. Times may be endless, places not.
static void CheckNumbers(const void* value, const FieldType& type) {
    constexpr float kFarthest = 1e4f;
    const auto* numbers = static_cast<const float*>(value);
    // Takes the value as floats side by side, so it suits only float and the vectors: the 12 bytes
    // of a Vector3 make three. Infinity passes as a plain float, but is farther than any place may
    // be.
    for (const float* number = numbers; number < numbers + type.size / sizeof(float); ++number)
        if (std::isnan(*number) || (IsPlace(type) && std::abs(*number) > kFarthest))
            throw DataError{"The message holds an impossible number."};
}

// Gives a view into the message, not a copy, and moves the start past it.
std::string_view MessageReader::Take(size_t size) {
    if (size > m_bytes.size()) throw DataError{"The message ends too early."};
    std::string_view taken = m_bytes.substr(0, size);
    m_bytes.remove_prefix(size);
    return taken;
}

// Nothing takes less than a byte, so that no size can be greater than what is left.
size_t MessageReader::ReadSize() {
    size_t size = 0;
    // At most five bytes, with shifts up to 28, so endless continuation bits can't go on. AC 02
    // gives 2C, which is 44, plus 2 << 7, which is 300.
    for (int shift = 0; shift < 35; shift += 7) {
        auto byte = static_cast<unsigned char>(Take(1)[0]);
        size |= static_cast<size_t>(byte & 0x7F) << shift;
        if (byte & 0x80) continue;
        if (size > m_bytes.size()) break;
        return size;
    }
    throw DataError{"The message ends too early."};
}

// No few bytes become a great many things.
size_t MessageReader::ReadCount() {
    const size_t count = ReadSize();
    if (count > Limits::kHighestCount) throw DataError{"The message has too long a list."};
    return count;
}

void MessageReader::Read(const FieldType& type, void* value) {
    ReadValue(type, value);
    // Once for the whole value. ReadValue calls itself for the parts, so that they aren't checked
    // again at each level.
    Limits::Check(type, value);
}

void MessageReader::ReadValue(const FieldType& type, void* value) {
    if (type.record) {
        for (const Field& field : type.record->Fields()) ReadValue(*field.type, field.In(value));
        // The floats have been checked for NaN one by one, but only here is it known that they
        // make a place.
        if (IsPlace(type)) CheckNumbers(value, type);
    } else if (type.list) {
        size_t size = ReadCount();
        if (!type.list->resize(value, size)) throw DataError{"The message has a list of another length."};
        // Asked for after the resize, which may move the items.
        char* items = static_cast<char*>(type.list->data(value));
        for (size_t i = 0; i < size; ++i) ReadValue(*type.element, items + i * type.element->size);
    } else if (type.table) {
        // Otherwise entries from before would stay among those of the message.
        type.table->clear(value);
        for (size_t left = ReadCount(); left > 0; --left) {
            std::string text;
            uint64_t number = 0;
            // A key is read into one of these two before the table gets it, so keys other than
            // text must fit into eight bytes.
            void* key = IsText(*type.key) ? static_cast<void*>(&text) : &number;
            ReadValue(*type.key, key);
            void* item = type.table->add(value, key);
            if (item) ReadValue(*type.element, item);
        }
    } else if (IsText(type)) {
        *static_cast<std::string*>(value) = Take(ReadSize());
    } else if (&type == &FieldTypeOf<bool>) {
        *static_cast<bool*>(value) = Take(1)[0] != 0;
    } else if (IsBytes(type)) {
        // Copied, as values in a message aren't aligned. A bool has its own branch, since any byte
        // but 0 or 1 copied into one would be undefined.
        std::memcpy(value, Take(type.size).data(), type.size);
        if (&type == &FieldTypeOf<float>) CheckNumbers(value, type);
    } else {
        throw DataError{"Messages can't hold references."};
    }
}
