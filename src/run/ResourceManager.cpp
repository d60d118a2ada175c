/*
 * Opens the shared packs once, either in one go or spread over frames, and loads scenes by the
 * first scene name in a pack. The plain scene loaders start the same load as the asynchronous one
 * and drop its handle, so they don't wait for it.
 */
#include "run/ResourceManager.h"

#include "engine/content/Files.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Sprite.h"
#include "engine/scene/Scene.h"

namespace {
constexpr const char* kPrerequisites[] = {"shared_base_001",     "shared_auto_001",  "shared_auto_002",
                                          "orvik_resources_001", "enemies_base_001", "dungeons/base_foyer"};
bool s_isInitialized = false;
}  // namespace

void ResourceManager::Init() {
    // Init and InitAsync share this flag, so whichever starts first does the work and the other
    // returns at once.
    if (std::exchange(s_isInitialized, true)) return;
    for (const char* name : kPrerequisites) Pack::Open(name);
}

Routine ResourceManager::InitAsync() {
    if (std::exchange(s_isInitialized, true)) co_return;
    for (const char* name : kPrerequisites) {
        Pack::Open(name);
        // Waits after every pack, the last included, so six packs take six waits.
        co_await NextFrame();
    }
}

Pack* ResourceManager::LoadAssetBundle(std::string_view name) {
    Init();
    return Pack::Open(name);
}

std::string ResourceManager::GetSceneName(const Pack* assetBundle) {
    // A null pack counts as one without scenes.
    std::vector<std::string> names = assetBundle ? assetBundle->SceneNames() : std::vector<std::string>();
    return names.empty() ? "" : names.front();
}

void ResourceManager::LoadLevelFromBundle(Pack* assetBundle) { LoadSceneAsyncFromBundle(assetBundle); }
void ResourceManager::LoadSceneFromBundle(Pack* assetBundle, bool isAdditive) {
    LoadSceneAsyncFromBundle(assetBundle, isAdditive);
}
SceneLoad* ResourceManager::LoadSceneAsyncFromBundle(Pack* assetBundle, bool isAdditive) {
    return Scenes::Load(GetSceneName(assetBundle), isAdditive);
}

Sprite* ResourceManager::GetPlayerSkinUISprite(std::string_view name) {
    constexpr const char* kPack = "player_skin_ui_sprite";
    // Opens its pack directly, without Init, so the shared packs aren't opened for it.
    if (Pack* pack = Pack::Open(kPack)) return pack->Load<Sprite>(name);
    Log::Error(" 不存在的asset bundle: {0}/Assets/{1}", Files::ShippedFolder(), kPack);
    return nullptr;
}
