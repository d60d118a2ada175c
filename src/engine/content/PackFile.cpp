#include "engine/content/PackFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <mutex>

#include "engine/content/KeptBytes.h"
#include "engine/content/ValueBytes.h"
#include "engine/core/Log.h"

namespace {
struct Mapped {
    std::string_view bytes;
    std::weak_ptr<const PackFile> file;
};
std::mutex s_mappedMutex;
std::vector<Mapped> s_mapped;

void AddMapped(Mapped added) {
    std::lock_guard lock(s_mappedMutex);
    std::erase_if(s_mapped, [](const Mapped& mapped) { return mapped.file.expired(); });
    s_mapped.push_back(std::move(added));
}

std::shared_ptr<const PackFile> FindMapped(std::string_view bytes) {
    std::lock_guard lock(s_mappedMutex);
    for (const Mapped& mapped : s_mapped)
        if (bytes.data() >= mapped.bytes.data() && bytes.data() < mapped.bytes.data() + mapped.bytes.size())
            if (auto file = mapped.file.lock()) return file;
    return nullptr;
}
}  // namespace

KeptBytes::KeptBytes(std::string_view bytes) : m_owner(FindMapped(bytes)), m_bytes(bytes) {
    if (m_owner) return;
    auto copy = std::make_shared<const std::string>(bytes);
    m_bytes = *copy;
    m_owner = std::move(copy);
}

uint64_t ChecksumOf(std::string_view bytes) {
    uint64_t sum = bytes.size() * 0x9e3779b97f4a7c15u;
    while (!bytes.empty()) {
        uint64_t word = 0;
        size_t size = std::min(bytes.size(), sizeof(word));
        std::memcpy(&word, bytes.data(), size);
        bytes.remove_prefix(size);
        sum = (sum ^ word) * 0xff51afd7ed558ccdu;
        sum ^= sum >> 32;
    }
    return sum;
}

std::shared_ptr<const PackFile> PackFile::Open(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) throw DataError{std::strerror(errno)};
    struct stat status;
    std::shared_ptr<PackFile> pack(new PackFile);
    if (fstat(file, &status) == 0 && status.st_size > 0) {
        pack->m_mappingSize = static_cast<size_t>(status.st_size);
        pack->m_mapping = mmap(nullptr, pack->m_mappingSize, PROT_READ, MAP_PRIVATE, file, 0);
    }
    close(file);
    if (!pack->m_mapping || pack->m_mapping == MAP_FAILED) throw DataError{"it can't be read"};
    const std::string_view bytes(static_cast<const char*>(pack->m_mapping), pack->m_mappingSize);
    pack->ReadIndex(bytes);
    AddMapped({bytes, pack});
    return pack;
}

PackFile::PackFile(std::string bytes) : m_bytes(std::move(bytes)) { ReadIndex(m_bytes); }

PackFile::~PackFile() {
    if (m_mapping && m_mapping != MAP_FAILED) munmap(m_mapping, m_mappingSize);
}

void PackFile::ReadIndex(std::string_view bytes) {
    PackHeader header;
    if (bytes.size() < sizeof(header)) throw DataError{"it is too short for an asset pack"};
    std::memcpy(&header, bytes.data(), sizeof(header));
    if (header.magic != PackHeader::kMagic) throw DataError{"it isn't an asset pack of this version"};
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

void PackFile::Check(const PackEntry& entry) {
    if (ChecksumOf(entry.bytes) != entry.checksum) throw DataError{"it is damaged"};
}
