/*
 * Gives an entry its short name and loads its template at the first use, to be kept until
 * DropReference.
 */
#include "run/AssetBundleDatabaseEntry.h"

#include "engine/content/Resources.h"

CLASS(AssetBundleDatabaseEntry, Object, myGuid, path);

std::string_view AssetBundleDatabaseEntry::name() const {
    // Without a separator, npos + 1 wraps to 0 and the whole path is the name.
    return std::string_view(path).substr(path.find_last_of(":/") + 1);
}

GameObject* AssetBundleDatabaseEntry::LoadPrefab() {
    if (!m_loadedPrefab) m_loadedPrefab = Resources::Load<GameObject>(path);
    if (!m_loadedPrefab) Log::Error("获得预制体失败:{0}", name());
    return m_loadedPrefab;
}
