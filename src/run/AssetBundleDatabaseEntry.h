#pragma once
#include "engine/Core.h"

// One object of a database: enough to choose it by, without loading its template.
class AssetBundleDatabaseEntry : public Object {
public:
    std::string myGuid;
    std::string path;  // of the template

    // The end of the path.
    std::string_view name() const;
    // Loaded at the first use; null when there is none.
    template <class T>
    T* GetPrefab() {
        GameObject* prefab = LoadPrefab();
        return prefab ? prefab->GetComponent<T>() : nullptr;
    }
    bool HasLoadedPrefab() const { return static_cast<bool>(m_loadedPrefab); }
    void DropReference() { m_loadedPrefab = nullptr; }

private:
    GameObject* LoadPrefab();

    Ref<GameObject> m_loadedPrefab;
};
