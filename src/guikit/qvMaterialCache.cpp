/*
 * Hands out a separate material per Lookup by counting through a list kept for each base. Obtain
 * copies the base when the count passes the list's end. Reset zeroes the counts, so later Lookups
 * reuse the same materials in the same order.
 */
#include "guikit/qvMaterialCache.h"

#include "engine/core/Dictionary.h"
#include "engine/gfx/Material.h"
#include "engine/scene/WorldStatic.h"

namespace {
struct Cache {
    std::vector<Ref<Material>> instances;
    size_t currentIndex = 0;

    Material* Obtain(const Material* baseMaterial) {
        if (++currentIndex > instances.size()) {
            instances.push_back(baseMaterial->Copy());
            instances.back()->SetName(Format("{0} (Copy {1})", baseMaterial->Name(), currentIndex));
        }
        return instances[currentIndex - 1];
    }
};
std::vector<std::pair<Ref<Material>, Cache>> s_caches;
WORLD_STATIC(s_caches);

auto FindCache(Material* baseMaterial) {
    return std::ranges::find_if(s_caches, [&](const auto& entry) { return entry.first == baseMaterial; });
}
}  // namespace

Material* qvMaterialCache::Lookup(Material* baseMaterial) {
    if (!baseMaterial) {
        Log::Error("Cache lookup on null material");
        return nullptr;
    }
    auto cache = FindCache(baseMaterial);
    if (cache == s_caches.end()) cache = s_caches.insert(cache, {baseMaterial, Cache{.instances = {baseMaterial}}});
    return cache->second.Obtain(baseMaterial);
}

// Drops the base from its own list as well: the next Lookup returns a new copy, with "(Copy 1)" in
// its name, instead of the base itself.
void qvMaterialCache::ForceUpdate(Material* baseMaterial) {
    if (auto cache = FindCache(baseMaterial); cache != s_caches.end()) cache->second = {};
}

void qvMaterialCache::Reset() {
    for (auto& [material, cache] : s_caches) cache.currentIndex = 0;
}

void qvMaterialCache::Clear() { s_caches.clear(); }
