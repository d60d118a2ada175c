#include "core/OrvikBehaviour.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/HitEffectHandler.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/Projectile.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/ObjectVisibilityManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "text/TalkDoerLite.h"
#include "world/UltraFortunesFavor.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"

CLASS(OrvikBehaviour, Component);

namespace {
std::vector<OrvikBehaviour*> s_orvikBehaviours;  // scratch, empty between calls

void FindOrvikBehaviours(const GameObject* object) {
    s_orvikBehaviours.clear();
    for (const Ref<Component>& component : object->Components())
        if (auto* behaviour = As<OrvikBehaviour>(component.Get())) s_orvikBehaviours.push_back(behaviour);
}
}  // namespace

OrvikCache* OrvikBehaviour::GetCache() const {
    if (m_cachedCache) return m_cachedCache.operator->();
    if (IsDestroyed() || gameObject()->IsDestroyed()) return nullptr;

    FindOrvikBehaviours(gameObject());
    for (OrvikBehaviour* sibling : s_orvikBehaviours)
        if (sibling->m_cachedCache) m_cachedCache = sibling->m_cachedCache;
    if (!m_cachedCache) {
        m_cachedCache = New<OrvikCache>();
        m_cachedCache->name = Name();
        for (OrvikBehaviour* sibling : s_orvikBehaviours) sibling->m_cachedCache = m_cachedCache;
    }
    s_orvikBehaviours.clear();
    return m_cachedCache.operator->();
}

void OrvikBehaviour::RegenerateCache() {
    FindOrvikBehaviours(gameObject());
    m_cachedCache = New<OrvikCache>();
    m_cachedCache->name = Name();
    for (OrvikBehaviour* sibling : s_orvikBehaviours) sibling->m_cachedCache = m_cachedCache;
    s_orvikBehaviours.clear();
}

void OrvikBehaviour::WhenDestroyed() { m_cachedCache = nullptr; }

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

Transform* OrvikBehaviour::transform() const {
    if (GetCache()) return Component::transform();
    Log::Message("OrvikCache is null");
    return nullptr;
}

AIActor* OrvikBehaviour::aiActor() const {
    if (!GetCache()) Log::Error("OrvikCache is null");
    return Sibling(&OrvikCache::aiActor);
}

HealthHaver* OrvikBehaviour::healthHaver() const {
    if (!GetCache()) Log::Message("OrvikCache is null");
    return Sibling(&OrvikCache::healthHaver);
}

GameActor* OrvikBehaviour::gameActor() const {
    return gameObject()->IsDestroyed() ? nullptr : Sibling(&OrvikCache::gameActor);
}

Renderer* OrvikBehaviour::renderer() const { return Sibling(&OrvikCache::renderer); }
EngineAnimation* OrvikBehaviour::engineAnimation() const { return Sibling(&OrvikCache::engineAnimation); }
ParticleSystem* OrvikBehaviour::particleSystem() const { return Sibling(&OrvikCache::particleSystem); }
DungeonPlaceableBehaviour* OrvikBehaviour::dungeonPlaceable() const { return Sibling(&OrvikCache::dungeonPlaceable); }
AIShooter* OrvikBehaviour::aiShooter() const { return Sibling(&OrvikCache::aiShooter); }
AIBulletBank* OrvikBehaviour::bulletBank() const { return Sibling(&OrvikCache::bulletBank); }
KnockbackDoer* OrvikBehaviour::knockbackDoer() const { return Sibling(&OrvikCache::knockbackDoer); }
HitEffectHandler* OrvikBehaviour::hitEffectHandler() const { return Sibling(&OrvikCache::hitEffectHandler); }
AIAnimator* OrvikBehaviour::aiAnimator() const { return Sibling(&OrvikCache::aiAnimator); }
BehaviorSpeculator* OrvikBehaviour::behaviorSpeculator() const { return Sibling(&OrvikCache::behaviorSpeculator); }
MinorBreakable* OrvikBehaviour::minorBreakable() const { return Sibling(&OrvikCache::minorBreakable); }
MajorBreakable* OrvikBehaviour::majorBreakable() const { return Sibling(&OrvikCache::majorBreakable); }
Projectile* OrvikBehaviour::projectile() const { return Sibling(&OrvikCache::projectile); }
ObjectVisibilityManager* OrvikBehaviour::visibilityManager() const { return Sibling(&OrvikCache::visibilityManager); }
TalkDoerLite* OrvikBehaviour::talkDoer() const { return Sibling(&OrvikCache::talkDoer); }
UltraFortunesFavor* OrvikBehaviour::ultraFortunesFavor() const { return Sibling(&OrvikCache::ultraFortunesFavor); }
DebrisObject* OrvikBehaviour::debris() const { return Sibling(&OrvikCache::debris); }
EncounterTrackable* OrvikBehaviour::encounterTrackable() const { return Sibling(&OrvikCache::encounterTrackable); }
SpeculativeRigidbody* OrvikBehaviour::specRigidbody() const { return Sibling(&OrvikCache::specRigidbody); }
spkBaseSprite* OrvikBehaviour::sprite() const { return Sibling(&OrvikCache::sprite); }
spkSpriteAnimator* OrvikBehaviour::spriteAnimator() const { return Sibling(&OrvikCache::spriteAnimator); }
ScriptrailFsm* OrvikBehaviour::scriptrailFsm() const { return Sibling(&OrvikCache::scriptrailFsm); }

void OrvikBehaviour::SetRenderer(Renderer* component) { SetSibling(&OrvikCache::renderer, component); }
void OrvikBehaviour::SetAiActor(AIActor* component) { SetSibling(&OrvikCache::aiActor, component); }
void OrvikBehaviour::SetHealthHaver(HealthHaver* component) { SetSibling(&OrvikCache::healthHaver, component); }
void OrvikBehaviour::SetAiAnimator(AIAnimator* component) { SetSibling(&OrvikCache::aiAnimator, component); }
void OrvikBehaviour::SetGameActor(GameActor* component) { SetSibling(&OrvikCache::gameActor, component); }
void OrvikBehaviour::SetMajorBreakable(MajorBreakable* component) {
    SetSibling(&OrvikCache::majorBreakable, component);
}
void OrvikBehaviour::SetEncounterTrackable(EncounterTrackable* component) {
    SetSibling(&OrvikCache::encounterTrackable, component);
}
void OrvikBehaviour::SetSpecRigidbody(SpeculativeRigidbody* component) {
    SetSibling(&OrvikCache::specRigidbody, component);
}
void OrvikBehaviour::SetSprite(spkBaseSprite* component) { SetSibling(&OrvikCache::sprite, component); }
void OrvikBehaviour::SetSpriteAnimator(spkSpriteAnimator* component) {
    SetSibling(&OrvikCache::spriteAnimator, component);
}

const std::vector<Ref<ScriptrailFsm>>& OrvikBehaviour::scriptrailFsms() const {
    static const std::vector<Ref<ScriptrailFsm>> none;
    OrvikCache* cache = GetCache();
    if (!cache) return none;
    if (!cache->hasScriptrailFsms) {
        for (ScriptrailFsm* fsm : gameObject()->GetComponents<ScriptrailFsm>()) cache->scriptrailFsms.push_back(fsm);
        cache->hasScriptrailFsms = true;
    }
    return cache->scriptrailFsms;
}

void OrvikBehaviour::SendScriptrailEvent(const std::string& eventName) {
    Ref<OrvikCache> keep = GetCache();  // a state machine may make the object forget it
    for (ScriptrailFsm* fsm : scriptrailFsms())
        if (fsm && fsm->IsEnabled() && !PlayerFellInPitEvent(eventName)) fsm->SendEvent(eventName);
}

bool OrvikBehaviour::PlayerFellInPitEvent(std::string_view eventName) const {
    return eventName == "playerFellInPit" && renderer() && !renderer()->IsEnabled();
}

ScriptrailFsm* OrvikBehaviour::FindFsm(std::string_view partOfName) const {
    for (ScriptrailFsm* fsm : scriptrailFsms())
        if (fsm && fsm->fsmName.find(partOfName) != std::string::npos) return fsm;
    return scriptrailFsm();
}

ScriptrailFsm* OrvikBehaviour::GetDungeonFSM() const { return FindFsm("Dungeon"); }
ScriptrailFsm* OrvikBehaviour::GetFoyerFSM() const { return FindFsm("Foyer"); }
