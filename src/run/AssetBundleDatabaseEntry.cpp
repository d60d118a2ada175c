#include "run/AssetBundleDatabaseEntry.h"

CLASS(AssetBundleDatabaseEntry, Object, myGuid, path);

std::string AssetBundleDatabaseEntry::name() const { return NotBuiltYet(); }
GameObject* AssetBundleDatabaseEntry::LoadPrefab() { return NotBuiltYet(); }
