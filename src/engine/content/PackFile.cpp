#include "engine/content/PackFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <tuple>

#include "engine/content/ValueBytes.h"
#include "engine/core/Log.h"

namespace {
// Changes with the format, so that the build makes all packs anew.
constexpr std::string_view kMagic = "PACK-001";
constexpr size_t kAlignment = 8;

struct Header {
    char magic[8];
    uint64_t indexStart;
    uint64_t indexChecksum;
};

uint64_t ChecksumOf(std::string_view bytes) {
    uint64_t sum = bytes.size() * 0x9e3779b97f4a7c15u;
    for (; !bytes.empty(); bytes.remove_prefix(std::min<size_t>(bytes.size(), 8))) {
        uint64_t word = 0;
        std::memcpy(&word, bytes.data(), std::min<size_t>(bytes.size(), 8));
        sum = (sum ^ word) * 0xff51afd7ed558ccdu;
        sum ^= sum >> 32;
    }
    return sum;
}
}  // namespace

std::shared_ptr<const PackFile> PackFile::Open(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat status;
    if (file < 0 || fstat(file, &status) != 0) {
        std::string reason = std::strerror(errno);
        if (file >= 0) close(file);
        throw DataError{reason};
    }
    size_t size = static_cast<size_t>(status.st_size);
    void* mapping = size > 0 ? mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
    close(file);
    if (mapping == MAP_FAILED) throw DataError{"it can't be read"};
    try {
        auto pack = std::make_shared<PackFile>(std::string_view(static_cast<const char*>(mapping), size));
        pack->m_mapping = mapping;
        pack->m_mappingSize = size;
        return pack;
    } catch (...) {
        munmap(mapping, size);
        throw;
    }
}

PackFile::PackFile(std::string_view bytes) {
    Header header;
    if (bytes.size() < sizeof(header) || !bytes.starts_with(kMagic))
        throw DataError{"it isn't an asset pack of this version"};
    std::memcpy(&header, bytes.data(), sizeof(header));
    if (header.indexStart > bytes.size() || ChecksumOf(bytes.substr(header.indexStart)) != header.indexChecksum)
        throw DataError{"its list of contents is damaged"};

    ByteReader reader(bytes.substr(header.indexStart));
    for (size_t count = reader.ReadCount(); count > 0; --count) {
        PackEntry& entry = m_entries.emplace_back();
        entry.name = reader.ReadText();
        entry.ending = reader.ReadText();
        entry.stamp = reader.ReadNumber();
        uint64_t start = reader.ReadNumber(), size = reader.ReadNumber();
        if (start > bytes.size() || size > bytes.size() - start)
            throw DataError{Format("'{0}' lies outside of it", entry.name)};
        entry.bytes = bytes.substr(start, size);
        entry.checksum = reader.ReadNumber();
    }
}

PackFile::~PackFile() {
    if (m_mapping) munmap(m_mapping, m_mappingSize);
}

void PackFile::Check(const PackEntry& entry) {
    if (ChecksumOf(entry.bytes) != entry.checksum) throw DataError{"it is damaged"};
}

std::string WritePack(std::vector<PackEntry>& entries) {
    std::ranges::sort(entries, [](const PackEntry& a, const PackEntry& b) {
        return std::tie(a.name, a.ending) < std::tie(b.name, b.ending);
    });
    std::string pack(sizeof(Header), '\0');
    ByteWriter index;
    index.WriteNumber(entries.size());
    for (const PackEntry& entry : entries) {
        pack.resize((pack.size() + kAlignment - 1) / kAlignment * kAlignment);
        index.WriteText(entry.name);
        index.WriteText(entry.ending);
        index.WriteNumber(entry.stamp);
        index.WriteNumber(pack.size());
        index.WriteNumber(entry.bytes.size());
        index.WriteNumber(ChecksumOf(entry.bytes));
        pack.append(entry.bytes);
    }
    Header header;
    std::memcpy(header.magic, kMagic.data(), kMagic.size());
    header.indexStart = pack.size();
    header.indexChecksum = ChecksumOf(index.bytes);
    std::memcpy(pack.data(), &header, sizeof(header));
    return pack + index.bytes;
}
