#pragma once
#include "engine/Core.h"

class AIActor;
class AIAnimator;
class AIBulletBank;
class AIShooter;
class BehaviorSpeculator;
class EngineAnimation;
class DebrisObject;
class DungeonPlaceableBehaviour;
class EncounterTrackable;
class GameActor;
class HealthHaver;
class HitEffectHandler;
class KnockbackDoer;
class MajorBreakable;
class MinorBreakable;
class ObjectVisibilityManager;
class ParticleSystem;
class Projectile;
class Renderer;
class ScriptrailFsm;
class SpeculativeRigidbody;
class TalkDoerLite;
class UltraFortunesFavor;
class spkBaseSprite;
class spkSpriteAnimator;

// The components of one object that its OrvikBehaviours ask for, each looked up once and then remembered, also when the
// object has none.
struct OrvikCache final : Object {
    template <class T>
    struct Slot {
        Ref<T> component;
        bool isKnown = false;
    };

    Slot<Renderer> renderer;
    Slot<EngineAnimation> engineAnimation;
    Slot<ParticleSystem> particleSystem;
    Slot<DungeonPlaceableBehaviour> dungeonPlaceable;
    Slot<AIActor> aiActor;
    Slot<AIShooter> aiShooter;
    Slot<AIBulletBank> bulletBank;
    Slot<HealthHaver> healthHaver;
    Slot<KnockbackDoer> knockbackDoer;
    Slot<HitEffectHandler> hitEffectHandler;
    Slot<AIAnimator> aiAnimator;
    Slot<BehaviorSpeculator> behaviorSpeculator;
    Slot<GameActor> gameActor;
    Slot<MinorBreakable> minorBreakable;
    Slot<MajorBreakable> majorBreakable;
    Slot<Projectile> projectile;
    Slot<ObjectVisibilityManager> visibilityManager;
    Slot<TalkDoerLite> talkDoer;
    Slot<UltraFortunesFavor> ultraFortunesFavor;
    Slot<DebrisObject> debris;
    Slot<EncounterTrackable> encounterTrackable;
    Slot<SpeculativeRigidbody> specRigidbody;
    Slot<spkBaseSprite> sprite;
    Slot<spkSpriteAnimator> spriteAnimator;
    Slot<ScriptrailFsm> scriptrailFsm;
    std::vector<Ref<ScriptrailFsm>> scriptrailFsms;
    bool hasScriptrailFsms = false;
    std::string name;
};

// The base of nearly every component of the game. Its siblings on the same object are at hand through one cache that
// all OrvikBehaviours of the object share. They are null when the object has no such component, or is gone. Those of
// higher folders are only declared here: the source of each class defines how it is asked for, beside its CLASS line.
class OrvikBehaviour : public Component {
public:
    Transform* transform() const;
    Renderer* renderer() const;
    EngineAnimation* engineAnimation() const;
    ParticleSystem* particleSystem() const;
    DungeonPlaceableBehaviour* dungeonPlaceable() const;
    AIActor* aiActor() const;
    AIShooter* aiShooter() const;
    AIBulletBank* bulletBank() const;
    HealthHaver* healthHaver() const;
    KnockbackDoer* knockbackDoer() const;
    HitEffectHandler* hitEffectHandler() const;
    AIAnimator* aiAnimator() const;
    BehaviorSpeculator* behaviorSpeculator() const;
    GameActor* gameActor() const;
    MinorBreakable* minorBreakable() const;
    MajorBreakable* majorBreakable() const;
    Projectile* projectile() const;
    ObjectVisibilityManager* visibilityManager() const;
    TalkDoerLite* talkDoer() const;
    UltraFortunesFavor* ultraFortunesFavor() const;
    DebrisObject* debris() const;
    EncounterTrackable* encounterTrackable() const;
    SpeculativeRigidbody* specRigidbody() const;
    spkBaseSprite* sprite() const;
    spkSpriteAnimator* spriteAnimator() const;
    ScriptrailFsm* scriptrailFsm() const;
    const std::vector<Ref<ScriptrailFsm>>& scriptrailFsms() const;

    // Put a component into the cache, whether or not it sits on the object; all siblings see it at once.
    void SetRenderer(Renderer* component);
    void SetAiActor(AIActor* component);
    void SetHealthHaver(HealthHaver* component);
    void SetAiAnimator(AIAnimator* component);
    void SetGameActor(GameActor* component);
    void SetMajorBreakable(MajorBreakable* component);
    void SetEncounterTrackable(EncounterTrackable* component);
    void SetSpecRigidbody(SpeculativeRigidbody* component);
    void SetSprite(spkBaseSprite* component);
    void SetSpriteAnimator(spkSpriteAnimator* component);

    OrvikCache* GetCache() const;
    // Forgets what is known of the siblings; to be called after components were added, replaced or destroyed.
    void RegenerateCache();

    // Sends an event to every enabled state machine of the object; false when it leads none of them anywhere.
    bool SendScriptrailEvent(const std::string& eventName);
    bool PlayerFellInPitEvent(std::string_view eventName) const;
    // The state machine made for the dungeon or for the hub, else the object's first.
    ScriptrailFsm* GetDungeonFSM() const;
    ScriptrailFsm* GetFoyerFSM() const;

    // Overriding methods call this one.
    void WhenDestroyed() override;

private:
    template <class T>
    T* Sibling(OrvikCache::Slot<T> OrvikCache::* slot) const;
    template <class T>
    void SetSibling(OrvikCache::Slot<T> OrvikCache::* slot, T* component);
    ScriptrailFsm* FindFsm(std::string_view partOfName) const;

    mutable Ref<OrvikCache> m_cachedCache;
};

template <class T>
T* OrvikBehaviour::Sibling(OrvikCache::Slot<T> OrvikCache::* slot) const {
    OrvikCache* cache = GetCache();
    if (!cache) return nullptr;
    OrvikCache::Slot<T>& known = cache->*slot;
    if (!known.isKnown) {
        known.component = gameObject()->GetComponent<T>();
        known.isKnown = true;
    }
    return known.component;
}

template <class T>
void OrvikBehaviour::SetSibling(OrvikCache::Slot<T> OrvikCache::* slot, T* component) {
    if (OrvikCache* cache = GetCache()) cache->*slot = {component, true};
}
