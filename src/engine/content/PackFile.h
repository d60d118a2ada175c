#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What the endings of a pack's text files say; all others are taken as they are.
inline constexpr std::string_view kTemplate = "template.yaml", kScene = "scene.yaml", kDataAsset = "asset.yaml";
// A word before it tells several data assets of one name apart: Hero.clips.asset.yaml.
constexpr bool IsDataAsset(std::string_view ending) {
    return ending == kDataAsset ||
           (ending.ends_with(kDataAsset) && ending[ending.size() - kDataAsset.size() - 1] == '.');
}
constexpr bool IsContentText(std::string_view ending) {
    return ending == kTemplate || ending == kScene || IsDataAsset(ending);
}

// Holds what has no pack of its own.
inline constexpr std::string_view kCommonPack = "orvik_resources_001";

// One content file inside a pack.
struct PackEntry {
    std::string name;    // its path without the ending: "Global VFX/Ring"
    std::string ending;  // "png", "template.yaml"
    uint64_t stamp = 0;  // of the source when it was packed
    std::string_view bytes;
    uint64_t checksum = 0;

    // The part of the name after the last folder.
    std::string_view ShortName() const { return std::string_view(name).substr(name.rfind('/') + 1); }
};

// The file starts with this, then come the files that it holds, then the list of them.
struct PackHeader {
    // Changes with the format, so that the build makes all packs anew.
    static constexpr std::array<char, 8> kMagic = {'P', 'A', 'C', 'K', '-', '0', '0', '2'};
    std::array<char, 8> magic = kMagic;
    uint64_t indexStart;
    uint64_t indexChecksum;
};
constexpr size_t kPackAlignment = 8;
uint64_t ChecksumOf(std::string_view bytes);

// The file of an asset pack. Its functions throw DataError when it is damaged.
class PackFile {
public:
    // Maps the file into memory.
    static std::shared_ptr<const PackFile> Open(const std::string& path);
    explicit PackFile(std::string bytes);
    ~PackFile();
    PackFile(const PackFile&) = delete;
    PackFile& operator=(const PackFile&) = delete;

    // Sorted by name, then by ending.
    const std::vector<PackEntry>& Entries() const { return m_entries; }
    // Until the program ends, as every file on the disk does.
    bool StaysOpen() const { return m_mapping; }
    // That the entry is what was packed.
    static void Check(const PackEntry& entry);

private:
    PackFile() = default;
    void ReadIndex(std::string_view bytes);

    std::vector<PackEntry> m_entries;
    std::string m_bytes;
    void* m_mapping = nullptr;
    size_t m_mappingSize = 0;
};
