/*
 * Opens asset packs, keeps them in a table by name, and makes objects from their entries on first
 * demand. A load finds entries by full or short name, skips those whose ending can't give the
 * wanted class, reads the others into their slots of m_loaded, and picks the wanted object out; a
 * filled slot is returned at once. Scenes go another way: ReadScene makes their objects anew for
 * each request. Templates that belong to no open pack wait in s_looseTemplates for CloseAll.
 */
#include "engine/content/Pack.h"

#include <filesystem>
#include <map>

#include "engine/content/AssetLoader.h"
#include "engine/content/ContentIds.h"
#include "engine/content/ContentReader.h"
#include "engine/content/Files.h"
#include "engine/content/PackWriter.h"
#include "engine/content/Resources.h"
#include "engine/content/TemplateReader.h"
#include "engine/content/ValueBytes.h"
#include "engine/content/Yaml.h"
#include "engine/core/Asset.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/FrameTimes.h"
#include "engine/scene/Scene.h"

namespace {
// Never destroyed: what it holds may need what is gone when the program ends.
auto& s_packs = *new std::map<std::string, Ref<Pack>, std::less<>>;
// Templates without an open pack.
auto& s_looseTemplates = *new std::vector<Ref<GameObject>>;

// By the entries of files that stay open.
auto& s_texts = *new std::unordered_map<const PackEntry*, ContentText>;

// Assets whose fields have been read, but perhaps not yet those of the assets that they refer to.
std::vector<Ref<Asset>> s_read;
int s_loadDepth = 0;

// Loads nest when one asset leads to another. If loading A loads B, the depth goes to 1, then 2;
// leaving B brings it back to 1 and nothing happens, leaving A brings it to 0, and then both hear
// WhenLoaded.
struct LoadStep {
    LoadStep() { ++s_loadDepth; }
    ~LoadStep() {
        if (--s_loadDepth > 0) return;
        // The list is emptied before the first call, because a WhenLoaded that loads something
        // starts at depth 0 again and would otherwise change the vector under this loop.
        for (const Ref<Asset>& asset : std::exchange(s_read, {})) GuardCallback([&] { asset->WhenLoaded(); });
    }
};

std::string PacksFolder() { return Files::ShippedFolder() + "/Assets"; }

// Before it is loaded, a data asset may be anything.
bool MayBe(const PackEntry& entry, const ClassInfo& type) {
    if (&type == &ClassInfoOf<Object>) return entry.ending != kScene;
    if (entry.ending == kTemplate) return type.kind == ObjectKind::Scene;
    if (IsDataAsset(entry.ending)) return type.kind != ObjectKind::Scene;
    const AssetLoader* loader = AssetLoader::Find(entry.ending);
    return loader && loader->Result().Is(type);
}

// Open packs come first, so a scene of a pack from Make is found even if no content id lists it. A
// damaged pack is null in the table and is passed over.
std::optional<ContentText> FindScene(const std::string& name) {
    for (const auto& [packName, pack] : s_packs)
        if (std::optional<ContentText> text = pack ? pack->ReadText(name, kScene) : std::nullopt) return text;
    for (const ContentId& scene : FindContentIds("scene"))
        if (scene.id.AsText() == name)
            return Resources::AskPacks(scene.path, nullptr,
                                       [](Pack& pack, std::string_view path) { return pack.ReadText(path, kScene); });
    return std::nullopt;
}

// The objects are handed out before their fields are read, so the list may be filled even when an
// error makes this false; LoadAll destroys whatever is in it.
bool ReadScene(const std::string& name, std::vector<GameObject*>& objects) {
    TimedWork time(FrameWork::Loading, name);
    try {
        std::optional<ContentText> text = FindScene(name);
        if (!text) return false;
        TemplateReader reader;
        objects = reader.MakeScene(std::move(*text));
        reader.ReadFields();
        return true;
    } catch (const DataError& error) {
        Log::Error("{0}", error.text);
        return false;
    }
}
const bool s_readsScenes = (Scenes::Read = ReadScene);
}  // namespace

// A damaged pack is kept as null, so it is logged once and later calls return null from the table.
// A missing one isn't kept and is looked for again each time.
Pack* Pack::Open(std::string_view name) {
    if (auto found = s_packs.find(name); found != s_packs.end()) return found->second;
    std::string path = Format("{0}/{1}", PacksFolder(), name);
    if (!std::filesystem::is_regular_file(path)) return nullptr;
    Ref<Pack> pack;
    try {
        pack = New<Pack>(std::string(name), PackFile::Open(path));
    } catch (const DataError& error) {
        Log::Error("{0}: {1}", path, error.text);
    }
    return s_packs.emplace(name, std::move(pack)).first->second;
}

Pack* Pack::Make(std::string name, const std::vector<std::pair<std::string, std::string>>& files) {
    if (Pack* other = Open(name)) other->Close(true);
    PackWriter writer;
    for (const auto& [fileName, text] : files) writer.Add(PackWriter::Describe(fileName), text, fileName);
    auto file = std::make_shared<PackFile>(writer.Write());
    return s_packs[name] = New<Pack>(name, std::move(file));
}

std::vector<std::string> Pack::AllNames() {
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& file : std::filesystem::recursive_directory_iterator(PacksFolder(), error))
        if (file.is_regular_file()) names.push_back(file.path().lexically_relative(PacksFolder()).generic_string());
    std::ranges::sort(names);
    return names;
}

Pack::Pack(std::string name, std::shared_ptr<const PackFile> file) : m_name(std::move(name)), m_file(std::move(file)) {
    m_loaded.resize(m_file->Entries().size());
    for (const PackEntry& entry : m_file->Entries()) m_byName.push_back(&entry);
    m_byShortName = m_byName;
    // Equal short names are ordered by their place in the file, so "a/Ring" comes before "b/Ring"
    // on every run; the sort alone promises no order for them.
    std::ranges::sort(m_byShortName, {}, [](const PackEntry* entry) { return std::pair(entry->ShortName(), entry); });
}

void Pack::Close(bool withLoaded) {
    // The table may hold the last reference, and erasing it would destroy this pack in the middle
    // of the function.
    Ref<Pack> self = this;
    s_packs.erase(m_name);
    for (Ref<Object>& loaded : std::exchange(m_loaded, {})) {
        auto* object = As<GameObject>(loaded);
        if (object && withLoaded) {
            object->DestroyNow();
        } else if (object) {
            s_looseTemplates.push_back(object);
        } else if (loaded && withLoaded) {
            ObjectHeader::Of(loaded.Identity()).state = ObjectState::Destroyed;
            FrameLoop::Bury(std::move(loaded));
        }
    }
    ObjectHeader::Of(this).state = ObjectState::Destroyed;
}

void Pack::CloseAll() {
    while (!s_packs.empty()) {
        // Close erases the pack from the table, so each round starts at the beginning. A null left
        // by a damaged pack has nothing to close and is erased here; otherwise the loop wouldn't
        // end.
        if (Ref<Pack> pack = s_packs.begin()->second)
            pack->Close(true);
        else
            s_packs.erase(s_packs.begin());
    }
    for (const Ref<GameObject>& object : std::exchange(s_looseTemplates, {}))
        if (object) object->DestroyNow();
}

std::vector<std::string> Pack::SceneNames() const {
    std::vector<std::string> names;
    for (const PackEntry& entry : m_file->Entries())
        if (entry.ending == kScene) names.emplace_back(entry.ShortName());
    return names;
}

// A full name wins: with entries "Ring" and "Global VFX/Ring", asking for "Ring" gives just the
// first. Short names are tried only when no full name fits. Both lists are sorted by what is
// searched, as equal_range needs.
std::span<const PackEntry* const> Pack::FindEntries(std::string_view name) const {
    auto found = std::ranges::equal_range(m_byName, name, {},
                                          [](const PackEntry* entry) { return std::string_view(entry->name); });
    if (found.empty()) found = std::ranges::equal_range(m_byShortName, name, {}, &PackEntry::ShortName);
    return {found.begin(), found.end()};
}

Object* Pack::Load(std::string_view name, const ClassInfo& type) {
    if (IsDestroyed()) return nullptr;
    Object* found = nullptr;
    const PackEntry* foundEntry = nullptr;
    for (const PackEntry* entry : FindEntries(name)) {
        // After a match, other endings of the same full name are skipped, so the first one wins in
        // silence. Entries from other folders are still loaded, to find out if the short name is
        // ambiguous: "a/Ring" and "b/Ring" that both fit are logged, and the first is returned.
        if (!MayBe(*entry, type) || (found && entry->name == foundEntry->name)) continue;
        Object* loaded = Load(*entry);
        Object* match = loaded ? ContentReader::PickOut(loaded, type) : nullptr;
        if (found && match) Log::Error("'{0}' may be {1} or {2}", name, FileNameOf(*foundEntry), FileNameOf(*entry));
        if (found || !match) continue;
        found = match;
        foundEntry = entry;
    }
    return found;
}

Object* Pack::Load(const PackEntry& entry) {
    // The slot is found by the entry's place in the file's list, so the entry has to be the one in
    // that list and no copy.
    Ref<Object>& loaded = m_loaded[&entry - m_file->Entries().data()];
    if (loaded) return loaded;
    LoadStep step;
    TimedWork time(FrameWork::Loading, entry.name);
    try {
        Read(entry, loaded);
    } catch (const DataError& error) {
        Log::Error("{0}", error.text);
    }
    return loaded;
}

void Pack::Read(const PackEntry& entry, Ref<Object>& loaded) {
    if (entry.ending == kTemplate) {
        TemplateReader reader;
        loaded = reader.MakeTemplate(TextOf(entry));
        reader.ReadFields();
    } else if (IsDataAsset(entry.ending)) {
        ReadDataAsset(TextOf(entry), loaded);
    } else if (const AssetLoader* loader = AssetLoader::Find(entry.ending)) {
        PackFile::Check(entry);
        loaded = loader->Load(entry.bytes, FileNameOf(entry));
        auto* asset = As<Asset>(loaded);
        asset->SetName(std::string(entry.ShortName()));
        s_read.push_back(asset);
    }
}

void Pack::ReadDataAsset(ContentText text, Ref<Object>& loaded) {
    ContentReader reader(text.fileName, this);
    const ClassInfo* info = Classes::Find(text.type);
    if (!info || !info->create || info->kind == ObjectKind::Scene)
        return reader.ReportFault(*text.value, Format("there is no class '{0}' of data assets", text.type));
    // The slot is filled before the fields are read, so that circles end: A refers to B, B asks
    // for A and gets the one in the slot, whose fields aren't complete yet. That is why WhenLoaded
    // has to wait.
    loaded = Ref<Object>::Adopt(info->create());
    auto* asset = As<Asset>(loaded);  // or a record that several things have
    if (asset) asset->SetName(text.name);
    info->ReadFields(loaded.Get(), *text.value, reader);
    if (asset) s_read.push_back(asset);
}

std::optional<ContentText> Pack::ReadText(std::string_view name, std::string_view ending) const {
    for (const PackEntry* entry : FindEntries(name))
        if (entry->ending == ending) return TextOf(*entry);
    return std::nullopt;
}

ContentText Pack::TextOf(const PackEntry& entry) const {
    ContentText text;
    if (auto kept = s_texts.find(&entry); kept != s_texts.end()) {
        text = kept->second;
    } else {
        text = ReadTextOf(entry);
        // The entries' addresses are the keys. Those of a mapped file stay valid, but those of a
        // pack in memory go with it, and a later entry at the same address would get the wrong
        // text.
        if (KeepsTexts && m_file->StaysOpen()) s_texts.emplace(&entry, text);
    }
    // Set on each copy and not in the kept text: a mapped file outlives its Pack, and when it is
    // opened again the same entries belong to a new one.
    text.pack = const_cast<Pack*>(this);
    return text;
}

ContentText Pack::ReadTextOf(const PackEntry& entry) const {
    ContentText text{.name = std::string(entry.ShortName()), .fileName = FileNameOf(entry)};
    try {
        PackFile::Check(entry);
        Value value = FromBytes(entry.bytes);
        if (IsDataAsset(entry.ending)) {
            text.type = value["type"].AsText();
            value.Remove("type");
        }
        text.value = std::make_shared<const Value>(std::move(value));
        return text;
    } catch (const DataError& error) {
        throw DataError{Format("{0}: {1}", text.fileName, error.text)};
    }
}

std::string Pack::FileNameOf(const PackEntry& entry) const {
    return Format("content/{0}/{1}.{2}", m_name, entry.name, entry.ending);
}

std::vector<Object*> Pack::LoadEach(const ClassInfo& type) {
    std::vector<Object*> found;
    for (const PackEntry& entry : m_file->Entries()) {
        Object* loaded = MayBe(entry, type) ? Load(entry) : nullptr;
        if (Object* wanted = loaded ? ContentReader::PickOut(loaded, type) : nullptr) found.push_back(wanted);
    }
    return found;
}

void Pack::LoadAll() {
    for (const PackEntry& entry : m_file->Entries()) {
        if (entry.ending == kScene) {
            std::vector<GameObject*> objects;
            ReadScene(std::string(entry.ShortName()), objects);
            for (GameObject* object : objects) object->DestroyNow();
        } else if (!Load(entry) && !IsContentText(entry.ending) && !AssetLoader::Find(entry.ending)) {
            Log::Error("{0}: no class is made from such files", FileNameOf(entry));
        }
    }
    ReportDoubles();
}

// Things of one name are told apart by their classes.
void Pack::ReportDoubles() const {
    const std::vector<PackEntry>& entries = m_file->Entries();
    for (size_t i = 0; i < entries.size(); ++i) {
        // The entries are sorted by name, so equal names are neighbours, and going back from each
        // one meets each pair once: with three of a name at 4, 5 and 6, 5 meets 4, and 6 meets 5
        // and 4.
        for (size_t other = i; other > 0 && entries[other - 1].name == entries[i].name; --other) {
            if (!m_loaded[i] || !m_loaded[other - 1]) continue;
            const ClassInfo &a = m_loaded[i]->GetClass(), &b = m_loaded[other - 1]->GetClass();
            if (a.Is(b) || b.Is(a))
                Log::Error("{0} and {1} are both a {2}", FileNameOf(entries[other - 1]), FileNameOf(entries[i]),
                           a.name);
        }
    }
}

GameObject* LoadTemplate(std::string_view text) {
    TemplateReader reader;
    GameObject* made = reader.MakeTemplate({.value = std::make_shared<const Value>(ParseYaml(text, "template")),
                                            .name = "Template",
                                            .fileName = "template"});
    // Stored before the fields are read, so that CloseAll destroys it even if an error ends the
    // reading.
    s_looseTemplates.push_back(made);
    reader.ReadFields();
    return made;
}

GameObject* SketchTemplate(std::string_view path, std::initializer_list<const ClassInfo*> followed) {
    try {
        auto text = Resources::AskPacks(
            path, nullptr, [](Pack& pack, std::string_view name) { return pack.ReadText(name, kTemplate); });
        if (!text) return nullptr;
        TemplateReader reader({followed.begin(), followed.size()});
        // This goes into no slot of the pack, since content that isn't followed is left out: Load
        // still makes the full template, and each call here makes a new one.
        GameObject* made = reader.MakeTemplate(std::move(*text));
        s_looseTemplates.push_back(made);
        reader.ReadFields();
        return made;
    } catch (const DataError& error) {
        Log::Error("{0}", error.text);
        return nullptr;
    }
}
