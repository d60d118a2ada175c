#include "engine/content/AssetLoader.h"

static const AssetLoader* s_first = nullptr;

AssetLoader::AssetLoader(const char* ending, const ClassInfo& result, Make make)
    : m_ending(ending), m_result(result), m_make(make), m_next(s_first) {
    s_first = this;
}

const AssetLoader* AssetLoader::Find(std::string_view ending) {
    const AssetLoader* loader = s_first;
    while (loader && loader->m_ending != ending) loader = loader->m_next;
    return loader;
}
