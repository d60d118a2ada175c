#include "core/OrvikBehaviour.h"
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "engine/core/Members.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

// Small components that content puts on objects of scenes.

// Keeps the particle system of its object going while the game's time stands still.
class InvariantParticleSystem : public OrvikBehaviour {
public:
    void WhenCreated() override { m_particleSystem = GetComponent<ParticleSystem>(); }
    void EachFrame() override { m_particleSystem->Simulate(GameManager::INVARIANT_DELTA_TIME, true, false); }

private:
    Ref<ParticleSystem> m_particleSystem;
};
CLASS(InvariantParticleSystem, OrvikBehaviour);

// The same for the animated sprite.
class InvariantSpriteAnimator : public OrvikBehaviour {
public:
    void WhenCreated() override { spriteAnimator()->ignoreTimeScale = true; }
};
CLASS(InvariantSpriteAnimator, OrvikBehaviour);

// Where the build came from, for those who look into its content.
class DebugStringHolder : public Component {
public:
    std::string String;
    std::string JenkinsTag;
    std::string PerforceChangelist;
};
CLASS(DebugStringHolder, Component, String, JenkinsTag, PerforceChangelist);

// Lets a pack unlock something for the account.
class AssetBundleSimpleUnlocker : public Component {
public:
    std::vector<TombrelFlags> FlagsToSetUponLoad;

    void OnGameStartup() {
        for (TombrelFlags flag : FlagsToSetUponLoad) GameStatsManager::Instance()->SetFlag(flag, true);
    }
};
CLASS(AssetBundleSimpleUnlocker, Component, FlagsToSetUponLoad);
METHODS(AssetBundleSimpleUnlocker, OnGameStartup);

// Stands in the scene of all floors and makes the one that is to be played.
class DungeonAutoLoader : public Component {
public:
    void WhenCreated() override {
        GameManager* manager = GameManager::Instance();
        if (manager->DungeonToAutoLoad) GameObject::Instantiate(manager->DungeonToAutoLoad->gameObject());
        manager->DungeonToAutoLoad = nullptr;
        gameObject()->Destroy();
    }
};
CLASS(DungeonAutoLoader, Component);

// Stands in test scenes that begin with a floor: what the game manager of another scene left is out of the way, and
// each start has its own chance.
class ZavirTestFlowBootstrapper : public Component {
public:
    static inline bool IsBootstrapping = false;
    static inline bool ShouldConvertToCoopMode = false;
    bool ConvertToCoopMode = false;

    void WhenStarted() override {
        for (GameManager* manager : FindAll<GameManager>()) manager->gameObject()->Destroy();
        if (ConvertToCoopMode) ShouldConvertToCoopMode = true;
        OrvikRandom::InitEngineRandomSeed(OrvikRandom::GetTempRandomValue(1, 1000), false);
    }
};
CLASS(ZavirTestFlowBootstrapper, Component, ConvertToCoopMode);

class LoopDungeonBootstrapper : public Component {
public:
    VavovaveDungeonGenSettings PatternSettings;
};
CLASS(LoopDungeonBootstrapper, Component, PatternSettings);
