// Turns each folder of content/ into the asset pack that the game opens, and writes the index of ids and the pictures
// of all that can be met.
//     packer CONTENT OUTPUT [FOLDER_THAT_HOLDS_PACKS...]
// Packs whose files didn't change are left alone; of the others, only changed files are read again.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>

#include "EncounterIcons.h"
#include "IdIndex.h"
#include "SpriteSheet.h"
#include "engine/content/PackWriter.h"
#include "engine/content/TextTable.h"
#include "engine/core/Log.h"

namespace fs = std::filesystem;

namespace {
// Throws rather than returning nothing, so that a file that can't be opened doesn't get into a
// pack as an empty entry.
std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw DataError{Format("{0}: it can't be read", path.string())};
    return std::string(std::istreambuf_iterator<char>(file), {});
}

// Writes to a file beside the target and renames it at the end, so that a build that breaks off
// halfway leaves the old file whole.
void WriteFile(const fs::path& path, std::string_view bytes) {
    fs::create_directories(path.parent_path());
    fs::path temporary = path;
    temporary += ".new";
    std::ofstream file(temporary, std::ios::binary);
    file << bytes;
    // Closing writes out what is still buffered, so only after it does the stream tell whether all
    // bytes were taken.
    file.close();
    if (!file) throw DataError{Format("{0}: it can't be written", temporary.string())};
    fs::rename(temporary, path);
}

// What the game finds of a folder of sprites.
constexpr const char *kSheetTexture = "png", *kSheetMaterial = "material.asset.yaml", *kSheetCollection = "asset.yaml",
                     *kSheetClips = "clips.asset.yaml";

struct Source {
    fs::path path;    // a folder of sprites is the source of several entries
    PackEntry entry;  // without its bytes
};

bool IsContent(const fs::directory_entry& file) {
    std::string name = file.path().filename().string();
    return file.is_regular_file() && !name.starts_with('.') && !name.ends_with('~') && !name.ends_with(".md");
}

bool IsPack(const fs::directory_entry& folder) {
    return folder.is_directory() && !folder.path().filename().string().starts_with('.');
}

std::string LowerCase(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

bool IsSpriteSheet(const fs::directory_entry& folder) {
    return folder.is_directory() && folder.path().extension() == ".sprites";
}

// Changes with the file, or with any file of the folder.
uint64_t StampOf(const fs::path& path) {
    // The size goes into the upper bits, over the time of the last change; the bytes themselves
    // aren't read.
    if (!fs::is_directory(path))
        return static_cast<uint64_t>(fs::last_write_time(path).time_since_epoch().count()) ^
               (fs::file_size(path) << 40);
    constexpr uint64_t kSheetVersion = 1;  // changes with what is made of the same pictures
    uint64_t stamp = kSheetVersion;
    // The stamps are added up because the files of a folder come in no certain order. Each is
    // multiplied by the checksum of its name, so that renaming a file counts as a change too.
    for (const fs::directory_entry& file : fs::directory_iterator(path))
        stamp += ChecksumOf(file.path().filename().string()) * StampOf(file.path());
    // A sheet also depends on the one it begins with. If that has a folder of its own, the whole
    // folder counts, since its pictures may be used here, and the recursion takes in its own base
    // as well.
    if (fs::path base = SpriteSheet::BaseOf(path); !base.empty())
        stamp += 3 * StampOf(base.parent_path().extension() == ".sprites" ? base.parent_path() : base);
    return stamp;
}

// One build: Pack for each pack, then RemoveOthers, then WriteIndex. RemoveOthers needs the full
// list of names that Pack collects, or it would delete packs that are still to come. A fault is
// printed and remembered but doesn't end the build; from then on no more packs are written.
class Packer {
public:
    Packer(fs::path content, fs::path output) : m_content(std::move(content)), m_output(std::move(output)) {}

    void Pack(const std::string& name);
    // Packs whose folder is gone.
    void RemoveOthers();
    void WriteIndex();
    bool HasFaults() const { return m_hasFaults; }

private:
    void ReportFault(const std::string& text);
    std::vector<Source> FindSources(const fs::path& folder);
    void AddSource(PackWriter& writer, const Source& source);
    void Write(const fs::path& target, const std::vector<Source>& sources, const PackFile* old);

    fs::path m_content, m_output;
    std::vector<std::string> m_names;
    std::map<fs::path, std::unique_ptr<SpriteSheet>> m_sheets;
    std::string m_lastFault;
    bool m_hasFaults = false, m_hasChanges = false;
};

void Packer::ReportFault(const std::string& text) {
    // What several entries are made of has its faults several times.
    if (text != m_lastFault) std::fprintf(stderr, "%s\n", text.c_str());
    m_lastFault = text;
    m_hasFaults = true;
}

std::vector<Source> Packer::FindSources(const fs::path& folder) {
    std::vector<Source> sources;
    std::map<std::string, fs::path> known;
    auto add = [&](const fs::path& path, const std::string& fileName) {
        try {
            PackEntry entry = PackWriter::Describe(fileName);
            entry.stamp = StampOf(path);
            // The key is in small letters, so that "Kin.png" and "kin.png" meet here even where
            // the file system keeps them apart.
            auto [other, isNew] = known.emplace(LowerCase(entry.name + "." + entry.ending), path);
            if (!isNew)
                ReportFault(Format("{0} and {1} differ in capitals only", other->second.string(), path.string()));
            sources.push_back({path, std::move(entry)});
        } catch (const DataError& error) {
            ReportFault(Format("{0}/{1}", folder.string(), error.text));
        }
    };
    for (auto file = fs::recursive_directory_iterator(folder); file != fs::recursive_directory_iterator(); ++file) {
        std::string name = file->path().lexically_relative(folder).generic_string();
        if (IsSpriteSheet(*file)) {
            // The folder stands for four entries: "enemies/kin.sprites" gives "enemies/kin.png",
            // "enemies/kin.material.asset.yaml" and so on. Without this line the walk would go on
            // to add the files inside it as well.
            file.disable_recursion_pending();
            std::string sheet = name.substr(0, name.rfind('.'));
            for (const char* ending : {kSheetTexture, kSheetMaterial, kSheetCollection, kSheetClips})
                add(file->path(), sheet + "." + ending);
        } else if (IsContent(*file)) {
            add(file->path(), name);
        }
    }
    // The walk has no certain order, and Pack compares this list with the old entries place by
    // place, so it must be sorted.
    std::ranges::sort(sources, {},
                      [](const Source& source) { return std::tie(source.entry.name, source.entry.ending); });
    return sources;
}

void Packer::Pack(const std::string& name) {
    // Noted before anything can fail, so that RemoveOthers keeps the old file of a pack that has
    // faults.
    m_names.push_back(name);
    std::vector<Source> sources = FindSources(m_content / name);
    std::shared_ptr<const PackFile> old;
    try {
        if (fs::exists(m_output / name)) old = PackFile::Open(m_output / name);
    } catch (const DataError&) {
        // It is made anew.
    }
    auto isSame = [](const Source& source, const PackEntry& known) {
        return std::tie(source.entry.stamp, source.entry.name, source.entry.ending) ==
               std::tie(known.stamp, known.name, known.ending);
    };
    if (!old || !std::ranges::equal(sources, old->Entries(), isSame)) Write(m_output / name, sources, old.get());
}

void Packer::Write(const fs::path& target, const std::vector<Source>& sources, const PackFile* old) {
    std::map<std::string, const PackEntry*> known;
    if (old)
        for (const PackEntry& entry : old->Entries()) known[entry.name + "." + entry.ending] = &entry;

    PackWriter writer;
    for (const Source& source : sources) {
        auto found = known.find(source.entry.name + "." + source.entry.ending);
        if (found != known.end() && found->second->stamp == source.entry.stamp) {
            writer.Add(*found->second);
            continue;
        }
        try {
            AddSource(writer, source);
        } catch (const DataError& error) {
            ReportFault(error.text);
        }
    }
    // A fault in an earlier pack also keeps this one from being written, and its old file stays.
    // Its entries were made all the same, so that one build shows as many faults as it can.
    if (m_hasFaults) return;
    WriteFile(target, writer.Write());
    m_hasChanges = true;
}

// What players read in windows: a text that stands without quotes would end at its first comma.
static void CheckTexts(const fs::path& path, const std::string& bytes) {
    // Only tables are checked, which begin with the column KEY. Write catches the throw, reports
    // it and goes on with the next source.
    if (path.extension() != ".txt" || !bytes.starts_with("KEY,")) return;
    if (const std::string fault = TextTable::FindFault(bytes); !fault.empty())
        throw DataError{Format("{0}: {1}", path.string(), fault)};
}

void Packer::AddSource(PackWriter& writer, const Source& source) {
    if (!fs::is_directory(source.path)) {
        const std::string bytes = ReadFile(source.path);
        CheckTexts(source.path, bytes);
        return writer.Add(source.entry, bytes, source.path.string());
    }
    // This refers to the place in the map, so the sheet made here serves the other entries of its
    // folder too. If making it throws, the place stays empty and the next entry tries again;
    // ReportFault then drops the repeated text.
    std::unique_ptr<SpriteSheet>& sheet = m_sheets[source.path];
    if (!sheet) sheet = std::make_unique<SpriteSheet>(source.path, source.entry.name);
    const std::string& ending = source.entry.ending;
    if (ending == kSheetTexture)
        writer.Add(source.entry, sheet->TexturePng(), source.path.string());
    else
        writer.Add(source.entry, ending == kSheetMaterial ? sheet->Material()
                                 : ending == kSheetClips  ? sheet->Clips()
                                                          : sheet->Collection());
}

// Deletes every file below the output folder that isn't a pack of this build, so nothing else can
// be kept there. The pack of icons is spared because WriteIndex makes it, not a folder of content.
void Packer::RemoveOthers() {
    // Collected first, because deleting files during the walk could disturb it.
    std::vector<fs::path> others;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(m_output)) {
        std::string name = file.path().lexically_relative(m_output).generic_string();
        if (file.is_regular_file() && name != EncounterIcons::kPack &&
            std::ranges::find(m_names, name) == m_names.end())
            others.push_back(file.path());
    }
    for (const fs::path& other : others) m_hasChanges |= fs::remove(other);
}

void Packer::WriteIndex() {
    // The index lies beside the output folder; inside it, RemoveOthers would delete it.
    fs::path target = m_output.parent_path() / "ids.json", icons = m_output / EncounterIcons::kPack;
    if (!m_hasChanges && fs::exists(target) && fs::exists(icons)) return;
    // Pack met the folders in no certain order; sorted, they go into the index alike on each
    // machine.
    std::ranges::sort(m_names);
    IdIndex index;
    EncounterIcons encounterIcons;
    for (const std::string& name : m_names) {
        std::shared_ptr<const PackFile> pack = PackFile::Open(m_output / name);
        index.Add(name, *pack);
        encounterIcons.Add(name, pack);
    }
    index.AddName(EncounterIcons::kPack);
    std::string text = index.Write();
    for (const std::string& fault : index.Faults()) ReportFault(fault);
    // Without the index, the next build looks again.
    if (m_hasFaults) {
        fs::remove(target);
        return;
    }
    WriteFile(icons, encounterIcons.Write(index.EncounterSprites()));
    WriteFile(target, text);
}

// With "floors" among the folders that hold packs, content/floors/one becomes the pack
// "floors/one", and files directly in content/floors go into none.
void PackAll(Packer& packer, const fs::path& content, const std::vector<std::string>& foldersOfPacks) {
    for (const fs::directory_entry& folder : fs::directory_iterator(content)) {
        std::string name = folder.path().filename().string();
        if (!IsPack(folder)) continue;
        if (std::ranges::find(foldersOfPacks, name) == foldersOfPacks.end()) {
            packer.Pack(name);
            continue;
        }
        for (const fs::directory_entry& inner : fs::directory_iterator(folder))
            if (IsPack(inner)) packer.Pack(name + "/" + inner.path().filename().string());
    }
    packer.RemoveOthers();
    if (!packer.HasFaults()) packer.WriteIndex();
}
}  // namespace

// Returns 0 if all went well, 1 after any fault and 2 if arguments are missing.
int main(int argumentCount, char** arguments) {
    if (argumentCount < 3) {
        std::fprintf(stderr, "packer CONTENT OUTPUT [FOLDER_THAT_HOLDS_PACKS...]\n");
        return 2;
    }
    try {
        fs::path content = arguments[1], output = arguments[2];
        fs::create_directories(output);
        Packer packer(content, output);
        PackAll(packer, content, {arguments + 3, arguments + argumentCount});
        return packer.HasFaults() ? 1 : 0;
    } catch (const DataError& error) {
        std::fprintf(stderr, "%s\n", error.text.c_str());
    } catch (const fs::filesystem_error& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    return 1;
}
