#include "app/ResourceComponent.h"

CLASS(ResourceComponent, ComponentBase);

void ResourceComponent::LoadAssetBundle(const std::string& abName) { NotBuiltYet(); }
bool ResourceComponent::IsAssetBundleLoaded(const std::string& abName) const { return NotBuiltYet(); }
Pack* ResourceComponent::GetAssetBundleInCache(const std::string& abName) const { return NotBuiltYet(); }
void ResourceComponent::UnloadAssetBundle(const std::string& abName, bool isUnloadAllAsset) { NotBuiltYet(); }
