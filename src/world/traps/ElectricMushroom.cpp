/*
 * Makes a mushroom discharge when a grounded actor steps on it, and passes the discharge on from
 * cell to cell. The touched one hurts whoever stands in its trigger, reaches its four neighbours a
 * moment later and then breaks; those it reached do the same but stay whole. Neighbours find each
 * other through a static map with one mushroom per cell, and a short cooldown keeps the discharge
 * from running back and forth. The glow is shared too, so one mushroom updates it for all in a
 * frame.
 */
#include "world/traps/ElectricMushroom.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"
#include "text/StringTableManager.h"
#include "world/breakables/MinorBreakable.h"

CLASS(ElectricMushroom, DungeonPlaceableBehaviour, ValidIdleAnims, ValidHitAnims, MinEmissive, MaxEmissive,
      PulsesPerSecond, DamageToEnemies, ElectrifyVFX);

// --- Its life ---

IntVector2 ElectricMushroom::Cell() const { return ToIntVector2(transform()->Position(), VectorConversions::Round); }

void ElectricMushroom::WhenCreated() {
    // One index for both lists, so they have to be equally long and in the same order.
    m_animIndex = Random::Range(0, static_cast<int>(ValidIdleAnims.size()));
    // Asking for an unknown cell makes an empty entry, which is filled below. A second mushroom on
    // the same cell stays out of the map, so it can be stepped on but its neighbours do not reach
    // it.
    Ref<ElectricMushroom>& known = StaticReferenceManager::MushroomMap[Cell()];
    if (known) return Log::Error("Duplicate mushroom at: {}", Cell().ToString());
    known = this;
}

void ElectricMushroom::WhenDestroyed() {
    // A duplicate leaves the entry to the one that has it.
    const Ref<ElectricMushroom>* known = StaticReferenceManager::MushroomMap.Find(Cell());
    if (known && *known == this) StaticReferenceManager::MushroomMap.Remove(Cell());
    DungeonPlaceableBehaviour::WhenDestroyed();
}

void ElectricMushroom::WhenStarted() { StartRoutine(Begin()); }

// Its room falls asleep, and with it what it had begun.
void ElectricMushroom::WhenDisabled() {
    // If this stayed true, Discharge would start no new countdown, and the cooldown would never
    // run out.
    m_isFiring = false;
    m_fireCooldownTime = m_remainingFireTime = 0;
}

Routine ElectricMushroom::Begin() {
    specRigidbody()->OnEnterTrigger.Add<&ElectricMushroom::HandleTriggerEnter>(this);
    if (const spkSpriteAnimationClip* idle = spriteAnimator()->GetClipByName(ValidIdleAnims[m_animIndex]))
        sprite()->SetSprite(idle->GetFrame(0).spriteCollection, idle->GetFrame(0).spriteId);
    // Up to a second, different for each mushroom.
    co_await Seconds(Random::Value());
    sprite()->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_SIMPLE;
}

void ElectricMushroom::EachFrame() {
    // The first mushroom of the frame finds false, leaves true and does the work; the others
    // return. EachFrameLate clears it for the next frame.
    if (std::exchange(s_updatedEmissiveThisFrame, true)) return;
    // Rises for one second and falls for the next at one pulse per second. At 0.25 the smooth step
    // gives 0.156, so a glow from 10 to 30 stands at about 13.1.
    const float pulse = Mathf::PingPong(Time::UnscaledTime() * PulsesPerSecond, 1);
    if (Material* material = renderer()->SharedMaterial())
        material->SetFloat("_EmissivePower", Mathf::Lerp(MinEmissive, MaxEmissive, Mathf::SmoothStep(0, 1, pulse)));
}

void ElectricMushroom::EachFrameLate() { s_updatedEmissiveThisFrame = false; }

// --- Its discharge ---

void ElectricMushroom::HandleTriggerEnter(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    const GameActor* actor = body->gameActor();
    // Flyers do not set it off, and neither does an actor whose current frame is not a grounded
    // one.
    if (!actor || actor->IsFlying()) return;
    if (actor->spriteAnimator() && !actor->spriteAnimator()->QueryGroundedFrame()) return;
    spriteAnimator()->PlayForDuration(ValidHitAnims[m_animIndex], -1, ValidIdleAnims[m_animIndex]);
    Trigger(true);
}

// The cooldown ends the chain. A mushroom that reaches its neighbour after 0.1 seconds is reached
// back at 0.2, with about 0.3 left, and ignores it. One that is stepped on during its cooldown
// still breaks, without a new discharge.
void ElectricMushroom::Trigger(bool isPrimaryTarget) {
    if (m_fireCooldownTime <= 0)
        StartRoutine(Discharge(isPrimaryTarget));
    else if (isPrimaryTarget)
        StartRoutine(FrameDelayedBreak());
}

Routine ElectricMushroom::Discharge(bool isPrimaryTarget) {
    constexpr float kFireTime = 2;
    m_fireCooldownTime = 0.5f;
    m_remainingFireTime = kFireTime;
    if (!isPrimaryTarget) spriteAnimator()->PlayForDuration(ValidIdleAnims[m_animIndex], kFireTime);
    Electrify();
    // Only one countdown may run, or the time would pass twice as fast. A discharge during an
    // earlier one just sets the times anew.
    if (!m_isFiring) StartRoutine(HandleFiring());
    co_await Seconds(0.1f);
    TriggerNearby();
    if (isPrimaryTarget) StartRoutine(FrameDelayedBreak());
}

Routine ElectricMushroom::HandleFiring() {
    m_isFiring = true;
    while (m_remainingFireTime > 0) {
        m_fireCooldownTime -= OrvikTime::DeltaTime();
        m_remainingFireTime -= OrvikTime::DeltaTime();
        co_await NextFrame();
    }
    m_isFiring = false;
    m_fireCooldownTime = m_remainingFireTime = 0;
    spriteAnimator()->StopAndResetFrame();
}

Routine ElectricMushroom::FrameDelayedBreak() {
    // The break comes a frame later, outside the collision callback that may have asked for it.
    co_await NextFrame();
    minorBreakable()->Break();
}

void ElectricMushroom::TriggerNearby() const {
    for (IntVector2 step : IntVector2::Cardinals())
        if (const auto* neighbor = StaticReferenceManager::MushroomMap.Find(Cell() + step); neighbor && *neighbor)
            (*neighbor)->Trigger(false);
}

void ElectricMushroom::Electrify() {
    constexpr float kDamageToPlayers = 0.5f;
    if (ElectrifyVFX) {
        ElectrifyVFX->renderer()->SetEnabled(true);
        ElectrifyVFX->PlayAndDisableRenderer();
    }
    // Works on a copy, because damage may change the list while it is being read.
    for (const TriggerCollisionData& inside :
         std::vector(specRigidbody()->PrimaryPixelCollider()->TriggerCollisions())) {
        const SpeculativeRigidbody* body = inside.SpecRigidbody;
        if (!body || !body->gameActor() || body->gameActor()->IsFlying() || !body->healthHaver()) continue;
        body->healthHaver()->ApplyDamage(body->aiActor() ? DamageToEnemies : kDamageToPlayers, Vector2::Zero(),
                                         StringTableManager::GetEnemiesString("#MUSHROOM"), CoreDamageTypes::Electric,
                                         DamageCategory::Environment);
    }
}
