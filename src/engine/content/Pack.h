#pragma once
#include "engine/content/ContentText.h"
#include "engine/content/PackFile.h"
#include "engine/scene/GameObject.h"

// An asset pack: one folder of content/. What is loaded from it is shared, and stays until the pack is closed.
class Pack final : public Object {
public:
    // The same pack until it is closed. The name may hold folders: "dungeons/base_foyer". Null in silence when there is
    // no such pack; one that is damaged is logged.
    static Pack* Open(std::string_view name);
    static std::vector<std::string> AllNames();
    // A pack for tests, from the names and the texts of its files, which stands before the shipped one of its name.
    static Pack* Make(std::string name, const std::vector<std::pair<std::string, std::string>>& files);

    // What was loaded from it is destroyed too, or else stays as long as something refers to it.
    void Close(bool withLoaded);
    // With everything that was ever loaded.
    static void CloseAll();
    // Whether the texts of shipped packs stay in memory for those who read them again, in this world or the next.
    static inline bool KeepsTexts = false;

    const std::string& Name() const { return m_name; }
    // The names by which Scenes::Load knows the scenes of this pack.
    std::vector<std::string> SceneNames() const;

    // The thing of this name that is a T; null in silence when there is none. T is GameObject for a template, the class
    // of one of its components, or the class of an asset. The name is the path in the pack without the file's endings;
    // the folders may be left out where only one thing has the name.
    template <class T>
    T* Load(std::string_view name) {
        return static_cast<T*>(Load(name, ClassInfoOf<T>));
    }
    Object* Load(std::string_view name, const ClassInfo& type);
    // All things that are a T, sorted by name.
    template <class T>
    std::vector<T*> LoadEach() {
        std::vector<T*> found;
        for (Object* object : LoadEach(ClassInfoOf<T>)) found.push_back(static_cast<T*>(object));
        return found;
    }
    std::vector<Object*> LoadEach(const ClassInfo& type);
    // Loads everything, so that the log tells what is wrong with it.
    void LoadAll();
    // What stands in a .yaml file.
    std::optional<ContentText> ReadText(std::string_view name, std::string_view ending) const;

    Pack(std::string name, std::shared_ptr<const PackFile> file);

private:
    using Entries = std::vector<const PackEntry*>;

    std::span<const PackEntry* const> FindEntries(std::string_view name) const;
    Object* Load(const PackEntry& entry);
    void Read(const PackEntry& entry, Ref<Object>& loaded);
    void ReadDataAsset(ContentText text, Ref<Object>& loaded);
    void ReportDoubles() const;
    ContentText TextOf(const PackEntry& entry) const;
    ContentText ReadTextOf(const PackEntry& entry) const;
    std::string FileNameOf(const PackEntry& entry) const;

    std::string m_name;
    std::shared_ptr<const PackFile> m_file;
    std::vector<Ref<Object>> m_loaded;  // for each entry of the file
    Entries m_byName, m_byShortName;
};

// A template from the text of a .template.yaml file, for tests. It lives until Pack::CloseAll.
GameObject* LoadTemplate(std::string_view text);
// A template as it is authored, without the content that it refers to unless that is of these classes: quick to read,
// for whoever has to choose among many. It lives as long. Null when there is none.
GameObject* SketchTemplate(std::string_view path, std::initializer_list<const ClassInfo*> followed = {});
