/*
 * Maps pack files into memory, reads their lists of contents, and compares entries with their
 * checksums. Open returns the PackFile it already has when the file on the disk is unchanged;
 * s_mapped holds on to what was mapped, so the bytes stay valid. Check uses that table to remember
 * which entries are whole, KeptBytes to tell which bytes need no copy.
 */
#include "engine/content/PackFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <mutex>
#include <unordered_set>

#include "engine/content/KeptBytes.h"
#include "engine/content/ValueBytes.h"
#include "engine/core/Log.h"

namespace {
// Which file it is, in which state.
struct FileState {
    explicit FileState(const struct stat& status)
        : device(status.st_dev),
          number(status.st_ino),
          size(status.st_size),
          seconds(status.st_mtim.tv_sec),
          nanoseconds(status.st_mtim.tv_nsec) {}
    // All five must agree, so that a file that was written anew isn't taken for the one that is
    // mapped.
    bool operator==(const FileState&) const = default;

    dev_t device;
    ino_t number;
    off_t size;
    time_t seconds;
    long nanoseconds;
};

// Stays mapped for whoever opens it again.
struct Mapped {
    FileState state;
    std::string_view bytes;
    std::shared_ptr<const PackFile> file;
    std::unordered_set<const PackEntry*> whole;  // what has been checked

    // Testing the start is enough for an entry, as ReadIndex lets none reach past the end of the
    // file.
    bool Holds(std::string_view part) const {
        return part.data() >= bytes.data() && part.data() < bytes.data() + bytes.size();
    }
};
std::mutex s_mappedMutex;
std::vector<Mapped> s_mapped;  // with the mutex

// The caller holds the mutex for as long as it uses the pointer, since a push_back may move the
// elements. The other FindMapped locks by itself.
Mapped* FindMapped(std::string_view part) {
    auto found = std::ranges::find_if(s_mapped, [part](const Mapped& mapped) { return mapped.Holds(part); });
    return found == s_mapped.end() ? nullptr : &*found;
}

std::shared_ptr<const PackFile> FindMapped(const FileState& state) {
    std::lock_guard lock(s_mappedMutex);
    auto found = std::ranges::find(s_mapped, state, &Mapped::state);
    return found == s_mapped.end() ? nullptr : found->file;
}
}  // namespace

KeptBytes::KeptBytes(std::string_view bytes) : m_bytes(bytes) {
    {
        std::lock_guard lock(s_mappedMutex);
        if (const Mapped* mapped = FindMapped(bytes)) m_owner = mapped->file;
    }
    if (m_owner) return;
    auto copy = std::make_shared<const std::string>(bytes);
    // The view must point into the copy. Only the pointer to the string moves afterwards, not the
    // string.
    m_bytes = *copy;
    m_owner = std::move(copy);
}

uint64_t ChecksumOf(std::string_view bytes) {
    // The size goes in because the last word is filled up with zeros: "ab" alone and "ab" with a
    // zero byte after it give the same word, but their sums start from 2 and from 3.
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
    struct stat status{};
    const bool isKnown = fstat(file, &status) == 0;
    const FileState state(status);
    if (auto known = FindMapped(state)) {
        close(file);
        return known;
    }
    std::shared_ptr<PackFile> pack(new PackFile);
    // mmap refuses a length of 0, so an empty file leaves the mapping null and is refused below.
    if (isKnown && status.st_size > 0) {
        pack->m_mappingSize = static_cast<size_t>(status.st_size);
        pack->m_mapping = mmap(nullptr, pack->m_mappingSize, PROT_READ, MAP_PRIVATE, file, 0);
    }
    close(file);
    if (!pack->m_mapping || pack->m_mapping == MAP_FAILED) throw DataError{"it can't be read"};
    const std::string_view bytes(static_cast<const char*>(pack->m_mapping), pack->m_mappingSize);
    // This comes before the table gets the pack: if it throws, the pack is destroyed and unmapped,
    // and nobody finds it later.
    pack->ReadIndex(bytes);
    std::lock_guard lock(s_mappedMutex);
    s_mapped.push_back({state, bytes, pack, {}});
    return pack;
}

// The index is read from the member and not from the parameter, since the entries point into these
// bytes.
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
        // Written without start + size, which could wrap around: in 100 bytes, a start of 90 and a
        // size of 2^64 - 50 would add up to 40, but that size is more than the 10 bytes left.
        if (start > bytes.size() || size > bytes.size() - start)
            throw DataError{Format("'{0}' lies outside of it", entry.name)};
        entry.bytes = bytes.substr(start, size);
        entry.checksum = reader.ReadNumber();
    }
}

void PackFile::Check(const PackEntry& entry) {
    std::lock_guard lock(s_mappedMutex);
    Mapped* mapped = FindMapped(entry.bytes);
    // A mapped entry that was found whole isn't summed again. One in memory is summed on each
    // call, and a damaged one throws each time, as failures aren't remembered.
    if (mapped && mapped->whole.contains(&entry)) return;
    if (ChecksumOf(entry.bytes) != entry.checksum) throw DataError{"it is damaged"};
    if (mapped) mapped->whole.insert(&entry);
}
