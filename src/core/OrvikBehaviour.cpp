/*
 * Finds the components beside a behaviour and remembers them in a cache shared among the
 * behaviours of one object. The accessors go through Sibling, which gets the cache from GetCache
 * and searches the object only on the first request. The state machines are listed in the same
 * cache, and both sending events and searching by name walk that list.
 */
#include "core/OrvikBehaviour.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"

CLASS(OrvikBehaviour, Component);

namespace {
// Clearing keeps its storage, so repeated searches seldom allocate.
std::vector<OrvikBehaviour*> s_orvikBehaviours;  // scratch, empty between calls

void FindOrvikBehaviours(const GameObject* object) {
    s_orvikBehaviours.clear();
    for (const Ref<Component>& component : object->Components())
        if (auto* behaviour = As<OrvikBehaviour>(component.Get())) s_orvikBehaviours.push_back(behaviour);
}
}  // namespace

OrvikCache* OrvikBehaviour::GetCache() const {
    if (m_cachedCache) return m_cachedCache.operator->();
    // A destroyed object gets no new cache, which is why the accessors then return null.
    if (IsDestroyed() || gameObject()->IsDestroyed()) return nullptr;

    FindOrvikBehaviours(gameObject());
    // A behaviour added later joins the cache its siblings already have. Siblings still without
    // one aren't touched here; they join in the same way when they are asked.
    for (OrvikBehaviour* sibling : s_orvikBehaviours)
        if (sibling->m_cachedCache) m_cachedCache = sibling->m_cachedCache;
    if (!m_cachedCache) {
        m_cachedCache = New<OrvikCache>();
        m_cachedCache->name = Name();
        // Handing it to all at once keeps siblings from each starting a cache of their own.
        for (OrvikBehaviour* sibling : s_orvikBehaviours) sibling->m_cachedCache = m_cachedCache;
    }
    s_orvikBehaviours.clear();
    return m_cachedCache.operator->();
}

void OrvikBehaviour::RegenerateCache() {
    FindOrvikBehaviours(gameObject());
    // Unlike GetCache, this never joins an existing cache. Components put in through the setters
    // are forgotten as well, and must be set again if they don't sit on the object.
    m_cachedCache = New<OrvikCache>();
    m_cachedCache->name = Name();
    for (OrvikBehaviour* sibling : s_orvikBehaviours) sibling->m_cachedCache = m_cachedCache;
    s_orvikBehaviours.clear();
}

// Only this behaviour lets go; its siblings keep the shared cache.
void OrvikBehaviour::WhenDestroyed() { m_cachedCache = nullptr; }

Transform* OrvikBehaviour::transform() const {
    // The cache serves merely as a sign that the object still exists; the transform itself isn't
    // kept there.
    if (GetCache()) return Component::transform();
    Log::Message("OrvikCache is null");
    return nullptr;
}

Renderer* OrvikBehaviour::renderer() const { return Sibling(&OrvikCache::renderer); }
EngineAnimation* OrvikBehaviour::engineAnimation() const { return Sibling(&OrvikCache::engineAnimation); }
ParticleSystem* OrvikBehaviour::particleSystem() const { return Sibling(&OrvikCache::particleSystem); }
ScriptrailFsm* OrvikBehaviour::scriptrailFsm() const { return Sibling(&OrvikCache::scriptrailFsm); }

void OrvikBehaviour::SetRenderer(Renderer* component) { SetSibling(&OrvikCache::renderer, component); }

const std::vector<Ref<ScriptrailFsm>>& OrvikBehaviour::scriptrailFsms() const {
    static const std::vector<Ref<ScriptrailFsm>> none;
    OrvikCache* cache = GetCache();
    if (!cache) return none;
    // The flag, not an empty list, tells whether the search was made, so objects without state
    // machines aren't searched again.
    if (!cache->hasScriptrailFsms) {
        for (ScriptrailFsm* fsm : gameObject()->GetComponents<ScriptrailFsm>()) cache->scriptrailFsms.push_back(fsm);
        cache->hasScriptrailFsms = true;
    }
    return cache->scriptrailFsms;
}

bool OrvikBehaviour::SendScriptrailEvent(const std::string& eventName) {
    Ref<OrvikCache> keep = GetCache();  // a state machine may make the object forget it
    bool isHeard = false;
    // With |= each machine gets the event, even after an earlier one has reacted.
    for (ScriptrailFsm* fsm : scriptrailFsms())
        if (fsm && fsm->IsEnabled() && !PlayerFellInPitEvent(eventName)) isHeard |= fsm->SendEvent(eventName);
    return isHeard;
}

// True only for an object whose renderer is switched off; without a renderer the event goes
// through.
bool OrvikBehaviour::PlayerFellInPitEvent(std::string_view eventName) const {
    return eventName == "playerFellInPit" && renderer() && !renderer()->IsEnabled();
}

ScriptrailFsm* OrvikBehaviour::FindFsm(std::string_view partOfName) const {
    for (ScriptrailFsm* fsm : scriptrailFsms())
        if (fsm && fsm->fsmName.find(partOfName) != std::string::npos) return fsm;
    // Reached when no name contains the text, so a result doesn't prove that the name matched.
    return scriptrailFsm();
}

ScriptrailFsm* OrvikBehaviour::GetDungeonFSM() const { return FindFsm("Dungeon"); }
ScriptrailFsm* OrvikBehaviour::GetFoyerFSM() const { return FindFsm("Foyer"); }
