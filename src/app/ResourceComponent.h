#pragma once
#include "core/ComponentBase.h"
#include "engine/content/Pack.h"
#include "engine/core/Dictionary.h"

// The packs that the shell opens, by their names.
class ResourceComponent : public ComponentBase {
public:
    void LoadAssetBundle(const std::string& abName);
    bool IsAssetBundleLoaded(const std::string& abName) const;
    Pack* GetAssetBundleInCache(const std::string& abName) const;
    // Opens the pack when it must.
    template <class T>
    T* LoadAsset(const std::string& abName, const std::string& assetName) {
        LoadAssetBundle(abName);
        Pack* pack = GetAssetBundleInCache(abName);
        return pack ? pack->Load<T>(assetName) : nullptr;
    }
    void UnloadAssetBundle(const std::string& abName, bool isUnloadAllAsset);

private:
    Dictionary<std::string, Ref<Pack>> m_LoadedAssetBundles;
};
