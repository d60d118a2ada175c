/*
 * Keeps each opened pack under its name, so that asking for one again finds it here instead of
 * opening it anew.
 */
#include "app/ResourceComponent.h"

CLASS(ResourceComponent, ComponentBase);

void ResourceComponent::LoadAssetBundle(const std::string& abName) {
    if (IsAssetBundleLoaded(abName)) return;
    if (Pack* pack = Pack::Open(abName))
        m_LoadedAssetBundles[abName] = pack;
    else
        Log::Error("There is no pack '{0}'", abName);
}

bool ResourceComponent::IsAssetBundleLoaded(const std::string& abName) const {
    return m_LoadedAssetBundles.Find(abName) != nullptr;
}

Pack* ResourceComponent::GetAssetBundleInCache(const std::string& abName) const {
    const Ref<Pack>* pack = m_LoadedAssetBundles.Find(abName);
    return pack ? pack->Get() : nullptr;
}

void ResourceComponent::UnloadAssetBundle(const std::string& abName, bool isUnloadAllAsset) {
    // Holds a reference of its own, since the removal drops the table's before the pack is closed.
    Ref<Pack> pack = GetAssetBundleInCache(abName);
    if (!pack) return;
    m_LoadedAssetBundles.Remove(abName);
    pack->Close(isUnloadAllAsset);
}
