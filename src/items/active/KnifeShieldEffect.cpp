/*
 * Keeps a ring of knives circling the player and, once thrown, sends it off in the aimed
 * direction. Initialize must come before the first frame, as it sets the player and makes the
 * knives; EachFrame then moves the centre and steers each knife through its velocity. The
 * collision handlers break knives by emptying their slots in m_knives, and when no slot is filled
 * the whole object destroys itself. Before the throw the centre follows the player; after it, the
 * centre is where he last stood plus the way flown.
 */
#include "items/active/KnifeShieldEffect.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/passive/PassiveReflectItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(KnifeShieldEffect, OrvikBehaviour);

bool KnifeShieldEffect::IsActive() const {
    return !IsThrown() && std::ranges::any_of(m_knives, [](const auto& knife) { return static_cast<bool>(knife); });
}

void KnifeShieldEffect::Initialize(PlayerController* player, GameObject* knifePrefab) {
    constexpr float kHeight = 1.5f;
    m_player = player;
    m_lightknife = player->HasActiveBonusSynergy(CustomSynergyType::LIGHTKNIVES);
    m_cachedOffsetBase = player->LockedApproximateSpriteCenter();
    for (int i = 0; i < numKnives; ++i) {
        Vector3 place = GetTargetPositionForKniveID(m_cachedOffsetBase, i, circleRadius);
        GameObject* object = GameObject::Instantiate(knifePrefab, place);
        auto* knife = object->GetComponent<SpeculativeRigidbody>();
        knife->sprite()->HeightOffGround = kHeight;
        // Each starts at a random frame, so the knives don't move in step.
        if (spkSpriteAnimator* animator = knife->spriteAnimator())
            if (const spkSpriteAnimationClip* clip = animator->DefaultClip())
                animator->PlayFromFrame(Random::Range(0, static_cast<int>(clip->frames.size())));
        if (m_lightknife) Glow(knife);
        knife->OnPreRigidbodyCollision.Add<&KnifeShieldEffect::OnPreCollision>(this);
        knife->OnTriggerCollision.Add<&KnifeShieldEffect::HandleCollision>(this);
        knife->OnTileCollision.Add<&KnifeShieldEffect::HandleTileCollision>(this);
        m_knives.emplace_back(knife);
    }
}

void KnifeShieldEffect::Glow(SpeculativeRigidbody* knife) const {
    knife->sprite()->SetUsesOverrideMaterial(true);
    Material* material = knife->GetComponent<Renderer>()->OwnMaterial();
    material->shader = ShaderCache::Acquire("Orvik/LitSpkCustomFalloffTintableTiltedCutoutEmissive");
    material->SetColor("_OverrideColor", {100 / 255.0f, 210 / 255.0f, 120 / 255.0f, 1});
    material->SetFloat("_EmissivePower", 130);
}

// The knives are spread evenly and turn together. With 4 of them, knife 1 stands 90 degrees ahead
// of knife 0 and knife 3 stands 270; at 180 degrees a second, half a second turns them all by 90.
Vector3 KnifeShieldEffect::GetTargetPositionForKniveID(Vector3 center, int i, float radiusToUse) const {
    float angle = std::fmod(rotationDegreesPerSecond * m_elapsed, 360.0f) +
                  360.0f / static_cast<float>(numKnives) * static_cast<float>(i);
    return center + Vector3(OrvikMathCollege::DegreesToVector(angle, radiusToUse));
}

void KnifeShieldEffect::EachFrame() {
    // MoveKnives divides by the frame time, so a frame of 0 must stop here.
    if (Dungeon::IsGenerating || GameManager::Instance()->IsLoadingLevel() || OrvikTime::DeltaTime() <= 0) return;
    m_elapsed += OrvikTime::DeltaTime();
    Vector3 step = m_currentShieldVelocity * OrvikTime::DeltaTime();
    m_currentShieldCenterOffset += step;
    if (!IsThrown()) {
        m_cachedOffsetBase = m_player->LockedApproximateSpriteCenter();
    } else {
        m_traversedDistance += step.Magnitude();
        // Empties all slots, so that the check at the end of this same frame destroys the object.
        if (m_traversedDistance > throwRange) BreakAll();
    }
    MoveKnives();
    if (std::ranges::none_of(m_knives, [](const auto& knife) { return static_cast<bool>(knife); }))
        gameObject()->Destroy();
}

void KnifeShieldEffect::MoveKnives() {
    Vector3 center = m_cachedOffsetBase + m_currentShieldCenterOffset;
    // After the throw the radius goes from circleRadius to throwRadius as the ring flies: with 1
    // and 3 and a radiusChangeDistance of 4, it is 2 after 2 units.
    float radius = circleRadius;
    if (IsThrown())
        radius = Mathf::Lerp(circleRadius, throwRadius, Mathf::Clamp01(m_traversedDistance / radiusChangeDistance));
    for (int i = 0; i < static_cast<int>(m_knives.size()); ++i) {
        SpeculativeRigidbody* knife = m_knives[i];
        if (!knife) continue;
        Vector2 way = GetTargetPositionForKniveID(center, i, radius) - knife->transform()->Position();
        // The speed that brings it there within this frame: 0.1 units in 0.02 seconds gives 5 a
        // second. The knife moves through physics, so it can collide on the way.
        knife->Velocity = way / OrvikTime::DeltaTime();
        knife->sprite()->UpdateZDepth();
    }
}

void KnifeShieldEffect::ThrowShield() {
    Audio::Post("Play_OBJ_daggershield_shot_01", gameObject());
    // A throw can't be turned or repeated; just the sound plays again.
    if (IsThrown()) return;
    Vector2 aim = Vector2(m_player->unadjustedAimPoint) - m_player->CenterPosition();
    m_currentShieldVelocity = aim.Normalized() * throwSpeed;
    // From here on a knife can hit a wall, and then ends in HandleTileCollision.
    for (SpeculativeRigidbody* knife : m_knives)
        if (knife) knife->CollideWithTileMap = true;
}

// --- What the knives meet ---

void KnifeShieldEffect::OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider*, SpeculativeRigidbody* other,
                                       PixelCollider*) {
    constexpr float kReflectedSpeed = 10;
    if (Projectile* projectile = other->projectile()) {
        // Players' bullets fly through. Light knives send the others back and break; for plain
        // knives the collision goes on to HandleCollision.
        if (As<PlayerController>(projectile->Owner())) {
            PhysicsEngine::SkipCollision = true;
        } else if (m_lightknife) {
            PassiveReflectItem::ReflectBullet(projectile, true, m_player, kReflectedSpeed);
            DestroyKnife(myRigidbody);
        }
        return;
    }
    const AIActor* enemy = other->aiActor();
    if (other->GetComponent<PlayerController>() || (enemy && !enemy->IsNormalEnemy))
        PhysicsEngine::SkipCollision = true;
}

void KnifeShieldEffect::HandleCollision(SpeculativeRigidbody* other, SpeculativeRigidbody* source, CollisionData*) {
    constexpr float kLightFactor = 3;
    if (std::ranges::count(m_knives, Ref(source)) == 0) return;  // broken in the same step
    if (const AIActor* enemy = other->aiActor(); enemy && enemy->healthHaver()) {
        enemy->healthHaver()->ApplyDamage(knifeDamage * (m_lightknife ? kLightFactor : 1), {}, "Knife Shield");
        return DestroyKnife(source);
    }
    Projectile* projectile = other->projectile();
    if (!projectile || As<PlayerController>(projectile->Owner())) return;
    if (!m_lightknife) projectile->DieInAir();
    // The health is shared by the ring. With 10 left, a bullet of 6 leaves 4 and no knife breaks;
    // the next of 6 brings it to -2 and breaks the knife it hit, as does each later one.
    remainingHealth -= projectile->ModifiedDamage();
    if (remainingHealth <= 0) DestroyKnife(source);
}

void KnifeShieldEffect::HandleTileCollision(CollisionData* tileCollision) { DestroyKnife(tileCollision->MyRigidbody); }

void KnifeShieldEffect::BreakAll() {
    std::vector<Ref<SpeculativeRigidbody>> knives = m_knives;
    for (SpeculativeRigidbody* knife : knives)
        if (knife) DestroyKnife(knife);
}

void KnifeShieldEffect::DestroyKnife(SpeculativeRigidbody* source) {
    auto slot = std::ranges::find(m_knives, Ref(source));
    // A knife can be reported more than once in a step; the second time it has no slot left, so it
    // isn't destroyed twice. The slot is emptied, not erased, so the rest keep their places in the
    // circle.
    if (slot == m_knives.end()) return;
    *slot = nullptr;
    if (deathVFX) SpawnManager::PlayEffectOnSprite(source->sprite(), deathVFX, {}, false);
    source->gameObject()->Destroy();
}
