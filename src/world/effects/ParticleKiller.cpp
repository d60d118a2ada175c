/*
 * Ends a particle effect by timers, by its parent's end or by a count of empty frames. ForceInit
 * finds the particle system and the parent and starts the timers; WhenCreated calls it only if
 * there is a parent of its own, so other effects do nothing until someone else calls it. EachFrame
 * then follows the parent and counts. Objects are reused, so OnDespawned marks the end of a life
 * and OnSpawned resets what the last one left. PitParticleKiller works apart from this.
 */
#include "world/effects/ParticleKiller.h"

#include "core/OrvikUtility.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "engine/gfx/ParticleSystem.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(ParticleKiller, Component, deparent, parentPosition, parentRotation, parentScale, parentPositionYDepth,
      destroyAfterTimer, destroyTimer, destroyOnNoParticlesRemaining, destroyAfterStartLifetime,
      disableEmitterOnParentGrounded, overrideXRotation, xRotation, transferToSubEmitter, transferToSubEmitterTimer,
      subEmitter);

// That all effects have the same one doesn't count.
static Transform* FindParent(const Component* component) {
    Transform* parent = component->transform()->Parent();
    return SpawnManager::HasInstance() && parent == SpawnManager::Instance()->VFX ? nullptr : parent;
}

void ParticleKiller::WhenCreated() {
    if (FindParent(this)) ForceInit();
}

void ParticleKiller::OnDespawned() { m_isReused = true; }

void ParticleKiller::OnSpawned() {
    // Does nothing in the first life, which WhenCreated has set up already.
    if (!std::exchange(m_isReused, false)) return;
    m_noParticleCounter = 0;
    // Emission is turned on again only if StopEmitting turned it off, so an effect that was
    // otherwise silent stays so.
    if (m_particleSystem && std::exchange(m_hasStoppedEmitting, false))
        OrvikUtility::EnableEmission(m_particleSystem, true);
    if (m_wasInitialized) ForceInit();
}

void ParticleKiller::ForceInit() {
    m_wasInitialized = true;
    m_particleSystem = GetComponent<ParticleSystem>();
    // Must be read before deparent moves the object under VFX, which FindParent counts as no
    // parent. For the same reason a further call needs the new parent to be set first.
    m_parentTransform = FindParent(this);
    m_debrisParent = m_parentTransform ? m_parentTransform->GetComponent<DebrisObject>() : nullptr;
    if (m_debrisParent) m_debrisParent->detachedParticleSystems.push_back(m_particleSystem);
    // Takes the longest lifetime that a particle can start with. This timer and the next can both
    // run, and the shorter one then despawns first.
    if (destroyAfterStartLifetime && m_particleSystem) StartRoutine(TimedDespawn(m_particleSystem->startLifetime.max));
    if (destroyAfterTimer) StartRoutine(TimedDespawn(destroyTimer));
    if (deparent && SpawnManager::HasInstance()) transform()->SetParent(SpawnManager::Instance()->VFX);
    if (transferToSubEmitter) StartRoutine(TimedTransferToSubEmitter(transferToSubEmitterTimer));
}

void ParticleKiller::WhenStarted() {
    if (m_debrisParent && disableEmitterOnParentGrounded)
        m_debrisParent->OnGrounded.Add<&ParticleKiller::DisableOnParentGrounded>(this);
}

void ParticleKiller::EachFrame() {
    if (deparent) FollowParent();
    if (!destroyOnNoParticlesRemaining || !m_particleSystem) return;
    // One living particle sets the count back to 0, so only 30 empty frames in a row end the
    // effect. A short gap between bursts, or a late first particle, doesn't.
    m_noParticleCounter = m_particleSystem->ParticleCount() > 0 ? 0 : m_noParticleCounter + 1;
    if (m_noParticleCounter >= c_framesOfNoParticlesToDestroy) SpawnManager::Despawn(gameObject());
}

void ParticleKiller::FollowParent() {
    // A parent that waits for its next life is gone for this one.
    if (m_parentTransform && !m_parentTransform->gameObject()->IsActive()) m_parentTransform = nullptr;
    // This also meets an effect that had no parent to begin with: with deparent set, its emission
    // stops at the first frame.
    if (!m_parentTransform) return StopEmitting();
    Vector3 place = m_parentTransform->Position();
    // With the depth option a parent at (3, 5, 0) puts the effect at (3, 5, 5).
    if (parentPosition) transform()->SetPosition(parentPositionYDepth ? WithZ(place, place.y) : place);
    if (parentRotation) transform()->SetRotation(m_parentTransform->Rotation());
    if (parentScale) transform()->SetLocalScale(m_parentTransform->LocalScale());
}

void ParticleKiller::StopEmitting() {
    // Remembered for OnSpawned, which has to undo it in the next life.
    m_hasStoppedEmitting = true;
    if (m_particleSystem) OrvikUtility::EnableEmission(m_particleSystem, false);
}

void ParticleKiller::DisableOnParentGrounded(DebrisObject* debris) { StopEmitting(); }

Routine ParticleKiller::TimedDespawn(float t) {
    co_await Seconds(t);
    SpawnManager::Despawn(gameObject());
}

Routine ParticleKiller::TimedTransferToSubEmitter(float t) {
    co_await Seconds(t);
    TransferToSubEmitter();
}

void ParticleKiller::TransferToSubEmitter() {
    if (!m_particleSystem || !subEmitter) return;
    for (const Particle& particle : m_particleSystem->Particles()) {
        // Only place, rotation, size and color are carried over; the rest, such as velocity, is
        // what NewParticle gives.
        Particle handedOver = subEmitter->NewParticle();
        handedOver.position = particle.position;
        handedOver.rotation = particle.rotation;
        handedOver.startSize = particle.startSize;
        handedOver.startColor = particle.startColor;
        subEmitter->Emit(handedOver);
    }
    // Comes after the loop, which still reads these particles; left alive, they would be seen
    // twice.
    m_particleSystem->Clear(false);
    m_particleSystem->Stop(false);
}

// Ends the particles that get over a pit.
class PitParticleKiller : public Component {
public:
    void WhenStarted() override { m_system = GetComponent<ParticleSystem>(); }

    void EachFrameLate() override {
        if (!m_system) return;
        // Cells are looked up by world position, so particles kept in local space are converted
        // first.
        bool isLocal = m_system->space == ParticleSpace::Local;
        for (Particle& particle : m_system->Particles())
            if (LocalCellSupportsFalling(isLocal ? transform()->TransformPoint(particle.position) : particle.position))
                particle.remainingLifetime = 0;
    }

private:
    static bool LocalCellSupportsFalling(Vector3 worldPos) {
        const CellData* cell = GetCell(worldPos);
        // Where there is no cell the particle lives on, as it does over a pit that prevents
        // falling.
        return cell && cell->type == CellType::PIT && !cell->fallingPrevented;
    }

    Ref<ParticleSystem> m_system;
};
CLASS(PitParticleKiller, Component);
