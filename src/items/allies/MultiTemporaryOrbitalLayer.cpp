/*
 * Keeps a ring of blades turning around a player and spends them on what they hit. Initialize
 * fills the ring and starts Circle on the player, which calls Update frame by frame until
 * Disconnect clears m_player. Update gives the blades velocities instead of positions, so the
 * physics moves them and reports their hits to the handlers here. A spent blade goes through
 * DestroyKnife, which also lowers targetNumberOrbitals; a blade lost in another way is replaced by
 * the next Update.
 */
#include "items/allies/MultiTemporaryOrbitalLayer.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(MultiTemporaryOrbitalLayer, Object);

// Counts the shots of whichever player, not just those of the one inside the ring.
static bool IsOfPlayer(const Projectile* projectile) { return As<PlayerController>(projectile->Owner()); }

// The number of blades has to be set before, as the ring is filled at once; so does the radius.
void MultiTemporaryOrbitalLayer::Initialize(PlayerController* player, GameObject* orbitalPrefab) {
    m_player = player;
    m_orbitalPrefab = orbitalPrefab;
    m_orbitals.clear();
    while (static_cast<int>(m_orbitals.size()) < targetNumberOrbitals) AddOrbital();
    player->StartRoutine(Circle(this));
}

// Whatever gun he has in hand.
FreeRoutine MultiTemporaryOrbitalLayer::Circle(Ref<MultiTemporaryOrbitalLayer> layer) {
    for (; layer->m_player; co_await NextFrame()) layer->Update();
}

void MultiTemporaryOrbitalLayer::AddOrbital() {
    constexpr float kHeight = 1.5f;
    // The present count serves as the slot of the new blade: of four, they start at 0, 90, 180 and
    // 270 degrees. The spin is left out here, and Update brings the blade to its true place.
    Vector2 offset = OrvikMathCollege::DegreesToVector(
        360.0f / static_cast<float>(targetNumberOrbitals) * static_cast<float>(m_orbitals.size()), circleRadius);
    GameObject* blade =
        GameObject::Instantiate(m_orbitalPrefab, m_player->LockedApproximateSpriteCenter() + Vector3(offset));
    auto* body = blade->GetComponent<SpeculativeRigidbody>();
    body->sprite()->HeightOffGround = kHeight;
    if (spkSpriteAnimator* animator = body->spriteAnimator()) {
        int frames = static_cast<int>(animator->DefaultClip()->frames.size());
        // A random first frame keeps the blades from moving in step.
        animator->PlayFromFrame(animator->DefaultClip(), Random::Range(0, frames));
    }
    body->OnPreRigidbodyCollision.Add<&MultiTemporaryOrbitalLayer::OnPreCollision>(this);
    body->OnTriggerCollision.Add<&MultiTemporaryOrbitalLayer::HandleCollision>(this);
    body->OnTileCollision.Add<&MultiTemporaryOrbitalLayer::HandleTileCollision>(this);
    m_orbitals.emplace_back(body);
}

// --- Motion ---

void MultiTemporaryOrbitalLayer::Update() {
    const float dt = OrvikTime::DeltaTime();
    // A time step of 0 would divide by zero below. As m_elapsed stands still too, the ring goes on
    // from where it was.
    if (GameManager::Instance()->IsLoadingLevel() || Dungeon::IsGenerating || !m_player || dt <= 0) return;
    m_elapsed += dt;
    std::erase_if(m_orbitals, [](const auto& blade) { return !blade; });  // a new floor has none of the old things
    while (static_cast<int>(m_orbitals.size()) < targetNumberOrbitals) AddOrbital();
    const Vector2 center = m_player->LockedApproximateSpriteCenter();
    for (int i = 0; i < static_cast<int>(m_orbitals.size()); ++i) {
        SpeculativeRigidbody* blade = m_orbitals[i];
        // The speed that covers the whole way in one step: a blade 0.5 units off with a step of
        // 0.02 seconds gets 25 units per second.
        blade->Velocity =
            (GetTargetPositionForKniveID(center, i, circleRadius) - Vector2(blade->transform()->Position())) / dt;
        blade->sprite()->UpdateZDepth();
    }
}

// At 360 degrees per second, 1.25 seconds give 450, so a spin of 90. Blade 2 of three adds a slot
// of 240 and stands at 330. The slots come from the blades present, not the number wanted, so the
// ring closes up after a loss.
Vector2 MultiTemporaryOrbitalLayer::GetTargetPositionForKniveID(Vector2 center, int i, float radiusToUse) const {
    float spin = std::fmod(rotationDegreesPerSecond * m_elapsed, 360.0f);
    float slot = 360.0f / static_cast<float>(m_orbitals.size()) * static_cast<float>(i);
    return center + OrvikMathCollege::DegreesToVector(spin + slot, radiusToUse);
}

// Destroyed blades may still be in the list after Disconnect, since Update no longer clears them
// out. Therefore the entries are tested and not just counted.
bool MultiTemporaryOrbitalLayer::HasBlades() const {
    return std::ranges::any_of(m_orbitals, [](const auto& blade) { return static_cast<bool>(blade); });
}

// Clearing m_player ends Circle at its next test. The blades then keep their last velocity, and
// walls must be able to stop them, or one that meets nobody would fly on and StayUntilUsedUp would
// wait for it.
void MultiTemporaryOrbitalLayer::Disconnect() {
    m_player = nullptr;
    for (SpeculativeRigidbody* blade : m_orbitals)
        if (blade) blade->CollideWithTileMap = true;
    // The floor may have ended first, and the blades with it.
    if (Dungeon* dungeon = GameManager::Instance()->Dungeon(); dungeon && HasBlades())
        dungeon->StartRoutine(StayUntilUsedUp(this));
}

// The wait does no work; its parameter is the reference that holds the layer while the blades'
// events still point to it.
FreeRoutine MultiTemporaryOrbitalLayer::StayUntilUsedUp(Ref<MultiTemporaryOrbitalLayer> layer) {
    while (layer->HasBlades()) co_await NextFrame();
}

// --- Hits ---

void MultiTemporaryOrbitalLayer::OnPreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherBody,
                                                PixelCollider*) {
    // Players, their shots and enemies that are not normal ones pass through without costing a
    // blade.
    const Projectile* projectile = otherBody->projectile();
    const AIActor* enemy = otherBody->aiActor();
    if ((projectile && IsOfPlayer(projectile)) || As<PlayerController>(otherBody->gameActor()) ||
        (enemy && !enemy->IsNormalEnemy))
        PhysicsEngine::SkipCollision = true;
}

// Here the struck body comes first and the blade second, the other way round than in
// OnPreCollision. An enemy without health still uses up the blade; a body that is neither enemy
// nor foreign shot does not.
void MultiTemporaryOrbitalLayer::HandleCollision(SpeculativeRigidbody* other, SpeculativeRigidbody* source,
                                                 CollisionData*) {
    if (AIActor* enemy = other->aiActor()) {
        if (enemy->healthHaver()) enemy->healthHaver()->ApplyDamage(collisionDamage, {}, "Orbital Shield");
        DestroyKnife(source);
    } else if (Projectile* projectile = other->projectile(); projectile && !IsOfPlayer(projectile)) {
        projectile->DieInAir();
        DestroyKnife(source);
    }
}

void MultiTemporaryOrbitalLayer::HandleTileCollision(CollisionData* tileCollision) {
    DestroyKnife(tileCollision->MyRigidbody);
}

void MultiTemporaryOrbitalLayer::DestroyKnife(SpeculativeRigidbody* source) {
    // The second report finds the blade gone from the list and must not lower the number again.
    if (std::erase(m_orbitals, source) == 0) return;  // it hit two things at once
    if (deathVFX) SpawnManager::PlayEffectOnSprite(source->sprite(), deathVFX, {}, false);
    // Without this Update would fill the gap. From five blades to four, the spacing grows from 72
    // to 90 degrees.
    --targetNumberOrbitals;
    source->gameObject()->Destroy();
}
