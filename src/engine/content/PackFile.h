#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// One content file inside a pack.
struct PackEntry {
    std::string name;    // its path without the ending: "Global VFX/Ring"
    std::string ending;  // "png"; "template" stands for .template.yaml
    uint64_t stamp = 0;  // of the source when it was packed
    std::string_view bytes;
    uint64_t checksum = 0;

    // The part of the name after the last folder.
    std::string_view ShortName() const { return std::string_view(name).substr(name.rfind('/') + 1); }
};

// The file of an asset pack, mapped into memory. Throws DataError when it is damaged.
class PackFile {
public:
    static std::shared_ptr<const PackFile> Open(const std::string& path);
    // Reads a pack that lies in memory, which must outlive it.
    explicit PackFile(std::string_view bytes);
    ~PackFile();

    // Sorted by name, then by ending.
    const std::vector<PackEntry>& Entries() const { return m_entries; }
    // Throws DataError when the entry isn't what was packed.
    static void Check(const PackEntry& entry);

private:
    std::vector<PackEntry> m_entries;
    void* m_mapping = nullptr;
    size_t m_mappingSize = 0;
};

// The whole content of a pack's file. Sorts the entries.
std::string WritePack(std::vector<PackEntry>& entries);
