// Turns each folder of content/ into the asset pack that the game opens, and writes the index of ids.
//     packer CONTENT OUTPUT [FOLDER_THAT_HOLDS_PACKS...]
// Packs whose files didn't change are left alone; of the others, only changed files are read again.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>

#include "IdIndex.h"
#include "engine/content/PackFile.h"
#include "engine/content/ValueBytes.h"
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
    std::string name, ending;
    uint64_t stamp;
};

// "Effects/Dust.template.yaml" is the template "Effects/Dust".
Source Describe(const fs::path& path, const fs::path& pack) {
    std::string name = path.lexically_relative(pack).generic_string();
    size_t folderEnd = name.rfind('/') + 1;
    size_t dot = name.rfind('.');
    if (name.ends_with(".yaml")) dot = name.rfind('.', dot - 1);
    if (dot == std::string::npos || dot <= folderEnd)
        throw DataError{Format("{0}: the name doesn't say what it is, as in Dust.template.yaml", path.string())};
    auto time = static_cast<uint64_t>(fs::last_write_time(path).time_since_epoch().count());
    return {path, name.substr(0, dot), name.substr(dot + 1), time ^ (fs::file_size(path) << 40)};
}

bool IsContent(const fs::directory_entry& file) {
    std::string name = file.path().filename().string();
    return file.is_regular_file() && !name.starts_with('.') && !name.ends_with('~') && !name.ends_with(".md");
}

std::string Convert(const Source& source) {
    std::string bytes = ReadFile(source.path);
    if (!source.ending.ends_with(".yaml")) return bytes;
    if (source.ending != "template.yaml" && source.ending != "scene.yaml" && source.ending != "asset.yaml")
        throw DataError{
            Format("{0}: a .yaml file is a .template.yaml, .scene.yaml or .asset.yaml", source.path.string())};
    return ToBytes(ParseYaml(bytes, source.path.string()));
}

class Packer {
public:
    Packer(fs::path content, fs::path output) : m_content(std::move(content)), m_output(std::move(output)) {}

    void Pack(const std::string& name);
    void RemoveOthers();
    void WriteIndex();
    bool HasFaults() const { return m_hasFaults; }

private:
    template <class Work>
    void Guard(Work work) {
        try {
            work();
        } catch (const DataError& error) {
            std::fprintf(stderr, "%s\n", error.text.c_str());
            m_hasFaults = true;
        }
    }
    std::vector<Source> FindSources(const fs::path& pack);
    void Write(const fs::path& target, const std::vector<Source>& sources, const PackFile* old);

    fs::path m_content, m_output;
    std::vector<std::string> m_names;
    bool m_hasFaults = false, m_hasChanges = false;
};

std::vector<Source> Packer::FindSources(const fs::path& pack) {
    std::vector<Source> sources;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(pack))
        if (IsContent(file)) Guard([&] { sources.push_back(Describe(file.path(), pack)); });
    std::ranges::sort(sources, {}, [](const Source& source) { return std::tie(source.name, source.ending); });
    return sources;
}

void Packer::Pack(const std::string& name) {
    m_names.push_back(name);
    std::vector<Source> sources = FindSources(m_content / name);
    std::shared_ptr<const PackFile> old;
    try {
        old = PackFile::Open(m_output / name);
    } catch (const DataError&) {  // made anew
    }
    auto isSame = [](const Source& source, const PackEntry& entry) {
        return source.stamp == entry.stamp && source.name == entry.name && source.ending == entry.ending;
    };
    if (!old || !std::ranges::equal(sources, old->Entries(), isSame)) Write(m_output / name, sources, old.get());
}

void Packer::Write(const fs::path& target, const std::vector<Source>& sources, const PackFile* old) {
    std::map<std::pair<std::string_view, std::string_view>, const PackEntry*> known;
    if (old)
        for (const PackEntry& entry : old->Entries()) known[{entry.name, entry.ending}] = &entry;

    std::vector<std::string> converted(sources.size());
    std::vector<PackEntry> entries;
    for (size_t i = 0; i < sources.size(); ++i) {
        const Source& source = sources[i];
        PackEntry& entry = entries.emplace_back(PackEntry{source.name, source.ending, source.stamp, {}, 0});
        auto found = known.find({source.name, source.ending});
        if (found != known.end() && found->second->stamp == source.stamp) {
            entry.bytes = found->second->bytes;
        } else {
            Guard([&] { converted[i] = Convert(source); });
            entry.bytes = converted[i];
        }
    }
    if (m_hasFaults) return;
    WriteFile(target, WritePack(entries));
    m_hasChanges = true;
}

// Packs whose folder is gone.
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
    IdIndex index;
    for (const std::string& name : m_names) index.Add(name, *PackFile::Open(m_output / name));
    for (const std::string& fault : index.Faults()) Guard([&] { throw DataError{fault}; });
    // Without the index, the next build looks again.
    if (m_hasFaults)
        fs::remove(target);
    else
        WriteFile(target, index.ToText());
}

bool IsPack(const fs::directory_entry& folder) {
    return folder.is_directory() && !folder.path().filename().string().starts_with('.');
}
}  // namespace

int main(int argumentCount, char** arguments) {
    if (argumentCount < 3) {
        std::fprintf(stderr, "packer CONTENT OUTPUT [FOLDER_THAT_HOLDS_PACKS...]\n");
        return 2;
    }
    fs::path content = arguments[1], output = arguments[2];
    std::vector<std::string> outer(arguments + 3, arguments + argumentCount);
    try {
        fs::create_directories(output);
        Packer packer(content, output);
        for (const fs::directory_entry& folder : fs::directory_iterator(content)) {
            std::string name = folder.path().filename().string();
            if (!IsPack(folder)) continue;
            if (std::ranges::find(outer, name) == outer.end()) {
                packer.Pack(name);
                continue;
            }
            for (const fs::directory_entry& inner : fs::directory_iterator(folder))
                if (IsPack(inner)) packer.Pack(name + "/" + inner.path().filename().string());
        }
        packer.RemoveOthers();
        if (!packer.HasFaults()) packer.WriteIndex();
        return packer.HasFaults() ? 1 : 0;
    } catch (const DataError& error) {
        std::fprintf(stderr, "%s\n", error.text.c_str());
    } catch (const fs::filesystem_error& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    return 1;
}
