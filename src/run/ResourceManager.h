#pragma once
#include "engine/Core.h"

class Pack;
class SceneLoad;
class Sprite;

// The packs that the game uses as a whole, and the scenes in them.
struct ResourceManager {
    // Opens the packs that are always needed, all at once or one a frame.
    static void Init();
    static Routine InitAsync();
    // Null when there is none.
    static Pack* LoadAssetBundle(std::string_view name);

    // The first one in the pack; empty when there is none.
    static std::string GetSceneName(const Pack* assetBundle);
    // The pack's scene takes the place of all others, or comes to them.
    static void LoadLevelFromBundle(Pack* assetBundle);
    static void LoadSceneFromBundle(Pack* assetBundle, bool isAdditive = false);
    static SceneLoad* LoadSceneAsyncFromBundle(Pack* assetBundle, bool isAdditive = false);

    static Sprite* GetPlayerSkinUISprite(std::string_view name);
};
