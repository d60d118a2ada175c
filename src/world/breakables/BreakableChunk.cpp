/*
 * Breaks an object into its pieces and throws them apart. Trigger finds the middle of the pieces,
 * removes some at random, spawns dust around that middle and launches the rest away from it as
 * debris. A piece that is itself a BreakableChunk is triggered in turn when it lands. Afterwards
 * either the whole object or just this component is removed, late enough for delayed dust to
 * appear.
 */
#include "world/breakables/BreakableChunk.h"

#include "core/Vector3Extensions.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(BreakableChunk, OrvikBehaviour, subchunks, puff, puffCount, puffAreaWidth, puffAreaHeight, puffSpawnDuration,
      startingHeight, minForce, maxForce, upwardForce, angleVariance, angularVelocity, gravityOverride,
      minDirectionalForce, maxDirectionalForce, directionalAngleVariance, randomDeletions, slideMode,
      useOverrideVelocityDir, overrideVelocityDir);

void BreakableChunk::WhenCreated() {
    // Pieces that were set by hand win; otherwise each direct child becomes one.
    if (!subchunks.empty()) return;
    for (const Transform* child : transform()->Children()) subchunks.emplace_back(child->gameObject());
}

void BreakableChunk::Trigger(bool destroyAfterTrigger, std::optional<Vector3> directionalOrigin) {
    constexpr float kRest = 0.5f;
    // Lost pieces must go first, since the average divides by the count and each entry is used
    // unchecked.
    std::erase(subchunks, nullptr);
    m_avgChunkPosition = {};
    for (const GameObject* piece : subchunks)
        m_avgChunkPosition += piece->transform()->Position() / static_cast<float>(subchunks.size());
    // At least one piece stays: with three pieces and five deletions, two are lost. The middle was
    // found before, so it doesn't shift.
    for (int i = 0; i < randomDeletions && subchunks.size() > 1; ++i) {
        auto lost = subchunks.begin() + Random::Range(0, static_cast<int>(subchunks.size()));
        (*lost)->Destroy();
        subchunks.erase(lost);
    }
    SpawnPuffs();
    for (GameObject* piece : subchunks) Launch(piece, directionalOrigin);
    if (destroyAfterTrigger) {
        // Hidden at once but destroyed later, because the puff routines still run on this object.
        for (Renderer* part : gameObject()->GetComponents<Renderer>()) part->SetEnabled(false);
        gameObject()->Destroy(puffSpawnDuration + kRest);
    } else {
        StartRoutine(EndAfter(puffSpawnDuration + kRest));
    }
}

Routine BreakableChunk::EndAfter(float delay) {
    co_await Seconds(delay);
    GameObject::Destroy(this);
}

// --- Dust ---

void BreakableChunk::SpawnPuffs() {
    for (int i = 0; i < puffCount; ++i) {
        // Zero spawns all the dust within this call; otherwise each puff gets its own random delay
        // up to the duration.
        if (puffSpawnDuration == 0)
            SpawnRandomizedPuff();
        else
            StartRoutine(SpawnPuffAfter(Random::Range(0.0f, puffSpawnDuration)));
    }
}

Routine BreakableChunk::SpawnPuffAfter(float delay) {
    co_await Seconds(delay);
    SpawnRandomizedPuff();
}

void BreakableChunk::SpawnRandomizedPuff() {
    // An area 4 wide spreads the puffs from 2 left of the middle to 2 right of it.
    puff.SpawnAtPosition(m_avgChunkPosition + Vector3(Random::Range(-0.5f, 0.5f) * puffAreaWidth,
                                                      Random::Range(-0.5f, 0.5f) * puffAreaHeight));
}

// --- Pieces ---

static Vector2 TurnByChance(Vector2 direction, float variance) {
    return Rotate(direction, Random::Range(-variance, variance));
}

void BreakableChunk::Launch(GameObject* piece, const std::optional<Vector3>& directionalOrigin) const {
    constexpr float kLeastHeight = 0.01f;
    // Moved out of this object, so that destroying it doesn't take the flying pieces along.
    if (SpawnManager::HasInstance()) piece->transform()->SetParent(SpawnManager::Instance()->VFX);
    piece->SetActive(true);
    auto* debris = piece->GetComponent<DebrisObject>();
    if (!debris) debris = piece->AddComponent<DebrisObject>();
    debris->bounceCount = 0;
    debris->angularVelocity = angularVelocity;
    debris->GravityOverride = gravityOverride;

    Vector3 place = piece->transform()->Position();
    Vector2 direction =
        TurnByChance(XY(useOverrideVelocityDir ? overrideVelocityDir : place - m_avgChunkPosition), angleVariance)
            .Normalized();
    Vector3 force;
    // In slide mode no throw is added here; the piece gets its push as a velocity after Trigger.
    if (!slideMode) {
        force = direction * Random::Range(minForce, maxForce);
        force.z = upwardForce;
    }
    // Comes on top of the outward throw, in slide mode too, and points away from the given origin.
    if (directionalOrigin)
        force += Vector3(TurnByChance(XY(place - *directionalOrigin).Normalized(), directionalAngleVariance) *
                         Random::Range(minDirectionalForce, maxDirectionalForce));
    // A thrown piece starts slightly above the ground even if the height is 0; a sliding one may
    // start at 0.
    debris->Trigger(force, startingHeight == 0 && !slideMode ? kLeastHeight : startingHeight);
    if (slideMode) debris->ApplyVelocity(direction * Random::Range(minForce, maxForce));
    // The handler is static, as this chunk may be gone when the piece lands.
    if (piece->GetComponent<BreakableChunk>()) debris->OnGrounded.Add<&BreakableChunk::BreakLandedPiece>();
}

void BreakableChunk::BreakLandedPiece(DebrisObject* debris) { debris->GetComponent<BreakableChunk>()->Trigger(); }
