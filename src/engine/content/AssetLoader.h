#pragma once
#include "engine/core/Class.h"

// How the files with one ending become assets. Made by one line in the .cpp of the asset's class:
//     ASSET_FILES("png", Texture, Texture::FromImage);
// The function takes the file's bytes and its name for messages, both good for the call only, and returns a Ref to the
// asset. It throws DataError when the bytes are no good. The name is set and WhenLoaded called after it.
class AssetLoader {
public:
    using Make = Ref<Object> (*)(std::string_view bytes, std::string_view fileName);

    AssetLoader(const char* ending, const ClassInfo& result, Make make);
    // Null when no class is made from such files.
    static const AssetLoader* Find(std::string_view ending);

    const ClassInfo& Result() const { return m_result; }
    Ref<Object> Load(std::string_view bytes, std::string_view fileName) const { return m_make(bytes, fileName); }

private:
    std::string_view m_ending;
    const ClassInfo& m_result;
    Make m_make;
    const AssetLoader* m_next;
};

#define ASSET_FILES(ending, Type, make)                                                                          \
    static const AssetLoader JOIN(s_assetLoader, __LINE__)(ending, ClassInfoOf<Type>,                            \
                                                           [](std::string_view bytes, std::string_view fileName) \
                                                               -> Ref<Object> { return make(bytes, fileName); })

// For assets that code provides too: how content that names one finds it.
//     FIND_ASSETS(Shader, Shader::Find);
class AssetFinder {
public:
    using Find = Object* (*)(std::string_view name);

    AssetFinder(const ClassInfo& type, Find find);
    // Null when assets of this class stand in packs only.
    static Find Of(const ClassInfo& type);

private:
    const ClassInfo& m_type;
    Find m_find;
    const AssetFinder* m_next;
};

#define FIND_ASSETS(Type, find)                             \
    static const AssetFinder JOIN(s_assetFinder, __LINE__)( \
        ClassInfoOf<Type>, [](std::string_view name) -> Object* { return find(name); })
