/*
 * Keeps two linked lists, of loaders by file ending and of finders by class, which static objects
 * join in their constructors before the lists are searched.
 */
#include "engine/content/AssetLoader.h"

// Null before any constructor runs, so the order in which files register doesn't matter.
static const AssetLoader* s_first = nullptr;
static const AssetFinder* s_firstFinder = nullptr;

AssetLoader::AssetLoader(const char* ending, const ClassInfo& result, Make make)
    : m_ending(ending), m_result(result), m_make(make), m_next(s_first) {
    // The newest comes first and wins if an ending is registered twice.
    s_first = this;
}

const AssetLoader* AssetLoader::Find(std::string_view ending) {
    const AssetLoader* loader = s_first;
    while (loader && loader->m_ending != ending) loader = loader->m_next;
    return loader;
}

AssetFinder::AssetFinder(const ClassInfo& type, Find find) : m_type(type), m_find(find), m_next(s_firstFinder) {
    s_firstFinder = this;
}

AssetFinder::Find AssetFinder::Of(const ClassInfo& type) {
    const AssetFinder* finder = s_firstFinder;
    while (finder && &finder->m_type != &type) finder = finder->m_next;
    return finder ? finder->m_find : nullptr;
}
