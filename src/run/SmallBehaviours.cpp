#include "core/OrvikBehaviour.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/ParticleSystem.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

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
