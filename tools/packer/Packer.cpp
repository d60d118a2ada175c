// Turns each folder of content/ into the asset pack that the game opens, and writes the index of ids.
//     packer CONTENT OUTPUT [FOLDER_THAT_HOLDS_PACKS...]
// Packs whose files didn't change are left alone; of the others, only changed files are read again.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>

#include "IdIndex.h"
#include "engine/content/PackWriter.h"
#include "engine/core/Log.h"

namespace fs = std::filesystem;

namespace {
std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw DataError{Format("{0}: it can't be read", path.string())};
    return std::string(std::istreambuf_iterator<char>(file), {});
}

void WriteFile(const fs::path& path, std::string_view bytes) {
    fs::create_directories(path.parent_path());
    fs::path temporary = path;
    temporary += ".new";
    std::ofstream file(temporary, std::ios::binary);
    file << bytes;
    file.close();
    if (!file) throw DataError{Format("{0}: it can't be written", temporary.string())};
    fs::rename(temporary, path);
}

struct Source {
    fs::path path;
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

uint64_t StampOf(const fs::path& path) {
    return static_cast<uint64_t>(fs::last_write_time(path).time_since_epoch().count()) ^ (fs::file_size(path) << 40);
}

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
    void Write(const fs::path& target, const std::vector<Source>& sources, const PackFile* old);

    fs::path m_content, m_output;
    std::vector<std::string> m_names;
    bool m_hasFaults = false, m_hasChanges = false;
};

void Packer::ReportFault(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    m_hasFaults = true;
}

std::vector<Source> Packer::FindSources(const fs::path& folder) {
    std::vector<Source> sources;
    std::map<std::string, fs::path> known;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(folder)) {
        if (!IsContent(file)) continue;
        try {
            PackEntry entry = PackWriter::Describe(file.path().lexically_relative(folder).generic_string());
            entry.stamp = StampOf(file.path());
            auto [other, isNew] = known.emplace(LowerCase(entry.name + "." + entry.ending), file.path());
            if (!isNew)
                ReportFault(
                    Format("{0} and {1} differ in capitals only", other->second.string(), file.path().string()));
            sources.push_back({file.path(), std::move(entry)});
        } catch (const DataError& error) {
            ReportFault(Format("{0}/{1}", folder.string(), error.text));
        }
    }
    std::ranges::sort(sources, {},
                      [](const Source& source) { return std::tie(source.entry.name, source.entry.ending); });
    return sources;
}

void Packer::Pack(const std::string& name) {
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
            writer.Add(source.entry, ReadFile(source.path), source.path.string());
        } catch (const DataError& error) {
            ReportFault(error.text);
        }
    }
    if (m_hasFaults) return;
    WriteFile(target, writer.Write());
    m_hasChanges = true;
}

void Packer::RemoveOthers() {
    std::vector<fs::path> others;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(m_output)) {
        std::string name = file.path().lexically_relative(m_output).generic_string();
        if (file.is_regular_file() && std::ranges::find(m_names, name) == m_names.end()) others.push_back(file.path());
    }
    for (const fs::path& other : others) m_hasChanges |= fs::remove(other);
}

void Packer::WriteIndex() {
    fs::path target = m_output.parent_path() / "ids.json";
    if (!m_hasChanges && fs::exists(target)) return;
    std::ranges::sort(m_names);
    IdIndex index;
    for (const std::string& name : m_names) index.Add(name, *PackFile::Open(m_output / name));
    std::string text = index.Write();
    for (const std::string& fault : index.Faults()) ReportFault(fault);
    // Without the index, the next build looks again.
    if (m_hasFaults)
        fs::remove(target);
    else
        WriteFile(target, text);
}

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
