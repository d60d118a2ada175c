/*
 * Collects entries in memory and joins them into one pack: a header, then the bytes of the
 * entries, then an index that says where each stands. Describe derives an entry's name and ending
 * from a file name, the Add overloads queue entries, and Write lays them out. The header comes
 * first but is filled in last.
 */
#include "engine/content/PackWriter.h"

#include <algorithm>
#include <cstring>
#include <tuple>

#include "engine/content/ValueBytes.h"
#include "engine/content/Yaml.h"
#include "engine/core/Log.h"

PackEntry PackWriter::Describe(std::string_view fileName) {
    // Without a slash, rfind gives npos, and adding 1 wraps it to 0, the start of the name.
    size_t nameStart = fileName.rfind('/') + 1;
    size_t dot = fileName.find('.', nameStart);
    if (dot == std::string_view::npos || dot == nameStart)
        throw DataError{Format("{0}: the name doesn't say what it is, as in Dust.template.yaml", fileName)};
    PackEntry entry;
    entry.name = fileName.substr(0, dot);
    entry.ending = fileName.substr(dot + 1);
    if (entry.ending.ends_with("yaml") && !IsContentText(entry.ending))
        throw DataError{Format("{0}: a .yaml file is a .template.yaml, .scene.yaml or .asset.yaml", fileName)};
    return entry;
}

void PackWriter::Add(PackEntry entry, std::string bytes, std::string_view fileName) {
    if (IsContentText(entry.ending)) return Add(std::move(entry), ParseYaml(bytes, fileName));
    // A deque doesn't move its strings as it grows at the end, so references to earlier ones stay
    // valid.
    entry.bytes = m_bytes.emplace_back(std::move(bytes));
    m_entries.push_back(std::move(entry));
}

void PackWriter::Add(PackEntry entry, const Value& value) {
    entry.bytes = m_bytes.emplace_back(ToBytes(value));
    m_entries.push_back(std::move(entry));
}

std::string PackWriter::Write() {
    std::ranges::sort(m_entries, {}, [](const PackEntry& entry) { return std::tie(entry.name, entry.ending); });
    std::string pack(sizeof(PackHeader), '\0');
    ByteWriter index;
    index.WriteNumber(m_entries.size());
    for (const PackEntry& entry : m_entries) {
        // Rounds up to the next multiple: were the alignment 16, 33 would become 48.
        pack.resize((pack.size() + kPackAlignment - 1) / kPackAlignment * kPackAlignment);
        index.WriteText(entry.name);
        index.WriteText(entry.ending);
        index.WriteNumber(entry.stamp);
        index.WriteNumber(pack.size());
        index.WriteNumber(entry.bytes.size());
        index.WriteNumber(ChecksumOf(entry.bytes));
        pack.append(entry.bytes);
    }
    PackHeader header = {.indexStart = pack.size(), .indexChecksum = ChecksumOf(index.bytes)};
    std::memcpy(pack.data(), &header, sizeof(header));
    return pack + index.bytes;
}
