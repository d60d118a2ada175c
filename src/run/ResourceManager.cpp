#include "run/ResourceManager.h"

#include "engine/content/Pack.h"
#include "engine/gfx/Sprite.h"
#include "engine/scene/Scene.h"

Pack* ResourceManager::LoadAssetBundle(std::string_view name) { return Pack::Open(name); }

void ResourceManager::Init() { NotBuiltYet(); }
Routine ResourceManager::InitAsync() { return NotBuiltYet(); }
void ResourceManager::LoadLevelFromBundle(Pack* assetBundle) { NotBuiltYet(); }
void ResourceManager::LoadSceneFromBundle(Pack* assetBundle, bool isAdditive) { NotBuiltYet(); }
SceneLoad* ResourceManager::LoadSceneAsyncFromBundle(Pack* assetBundle, bool isAdditive) { return NotBuiltYet(); }
Sprite* ResourceManager::GetPlayerSkinUISprite(std::string_view name) { return NotBuiltYet(); }
