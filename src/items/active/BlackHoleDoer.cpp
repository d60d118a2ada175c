/*
 * Runs a black hole through intro, core and outro, and pulls, hurts or swallows what is near it
 * during the core. EachFrameLate drives the phases: BeginPhase just names the next one and clears
 * a flag, and that phase's first step does the setup. StepCore hands bodies and debris to the two
 * Pull overloads, which first sort out what is destroyed, hurt or left alone and then push the
 * rest by AccelerationAt. WhenStarted must come first, as it makes the distortion material and the
 * squared reach that later frames use.
 */
#include "items/active/BlackHoleDoer.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/modifiers/BecomeOrbitProjectileModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/UsualFrames.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(BlackHoleDoer, SpawnObjectItem, introStyle, introDuration, coreDuration, damageRadius, radius, gravitationalForce,
      gravitationalForceActors, destroysBullets, damageToEnemiesPerSecond, outroStyle, outroDuration, distortStrength,
      distortTimeScale, distortRadiusFactor, HasHellSynergy, HellSynergy, HellSynergyVFX, OuterLimitsVFX,
      OuterLimitsDamageVFX);
// Who walks has chosen his velocity, and the bodies haven't moved yet.
LATE_FRAME_ORDER(BlackHoleDoer, static_cast<int>(LateFrameOrder::Physics) - 1);

namespace {
// Of the pull; a hitch doesn't fling anything.
float StepTime() { return std::clamp(OrvikTime::DeltaTime(), 0.0f, 0.04f); }
}  // namespace

void BlackHoleDoer::WhenStarted() {
    // A material of its own, because strength and center are written to it for this hole alone.
    // The same one is registered here and deregistered in WhenDestroyed.
    m_distortMaterial = New<Material>(ShaderCache::Acquire("Orvik/Internal/DistortionRadius"));
    m_distortMaterial->SetFloat("_Strength", distortStrength);
    m_distortMaterial->SetFloat("_TimePulse", distortTimeScale);
    m_distortMaterial->SetFloat("_RadiusFactor", distortRadiusFactor);
    ShowDistortion();
    if (Pixelator::HasInstance()) Pixelator::Instance()->RegisterAdditionalRenderPass(m_distortMaterial);
    // Has to precede OpenPortal, which doubles radius: from a radius of 10, the reach test keeps
    // 100 while AccelerationAt goes on with 20.
    m_radiusSquared = radius * radius;
    BeginPhase(Phase::Intro);
    if (HasHellSynergy && SpawningPlayer && SpawningPlayer->HasActiveBonusSynergy(HellSynergy)) OpenPortal();
}

void BlackHoleDoer::WhenDestroyed() {
    // The material is still null if the object goes before WhenStarted has run.
    if (m_distortMaterial && Pixelator::HasInstance())
        Pixelator::Instance()->DeregisterAdditionalRenderPass(m_distortMaterial);
    SpawnObjectItem::WhenDestroyed();
}

void BlackHoleDoer::ShowDistortion() {
    const CameraController* controller = GameManager::Instance()->MainCameraController();
    if (!controller) return;
    // Viewport coordinates depend on the camera as well as on the hole, so EachFrameLate repeats
    // this to keep the distortion in place.
    Vector3 center = controller->Camera()->WorldToViewport(ToVector3ZUp(sprite()->WorldCenter()));
    m_distortMaterial->SetVector("_WaveCenter", {center.x, center.y, 0, 0});
}

// The reach stays what it was; the pull only gets weaker later.
void BlackHoleDoer::OpenPortal() {
    constexpr Vector3 kOffset{0, -0.5f, 0.5f};
    GameObject* portal = GameObject::Instantiate(HellSynergyVFX, transform()->Position() + kOffset,
                                                 Quaternion::Euler(45, 0, 0), transform());
    // These change the fields themselves, so a second call would multiply them again.
    gravitationalForceActors *= 4;
    damageRadius *= 4;
    radius *= 2;
    damageToEnemiesPerSecond *= 3;
    if (auto* mesh = portal->GetComponentInChildren<Renderer>()) StartRoutine(HoldPortalOpen(mesh));
}

Routine BlackHoleDoer::HoldPortalOpen(Ref<Renderer> portal) {
    constexpr float kWidth = 0.21f, kOpening = 4;
    // Own copy, so the cutoff opens this portal and no other that shares the material.
    Ref<Material> material = portal->OwnMaterial();
    material->SetFloat("_UVDistCutoff", 0);
    co_await Seconds(introDuration);
    co_await Over(coreDuration, [&](float part) {
        // part * coreDuration is the time passed in seconds; times 4, the portal is fully open
        // after a quarter of a second. At 0.125 seconds the cutoff is 0.105.
        material->SetFloat("_UVDistCutoff", Mathf::Lerp(0, kWidth, Mathf::Clamp01(part * coreDuration * kOpening)));
    });
}

// --- Its life ---

void BlackHoleDoer::BeginPhase(Phase phase) {
    m_currentPhase = phase;
    m_currentPhaseInitiated = false;
}

void BlackHoleDoer::EachFrameLate() {
    constexpr float kLongestFlight = 9;
    m_elapsed += OrvikTime::DeltaTime();
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    // Asked once per frame, before the phase step, so that SwallowOrPull needn't ask again for
    // each shot.
    m_cachedOuterLimitsSynergy = player && player->HasActiveBonusSynergy(CustomSynergyType::OUTER_LIMITS);
    // A hole that is itself a projectile ends after 9 seconds, whatever its phase.
    if (auto* projectile = GetComponent<Projectile>(); projectile && m_elapsed > kLongestFlight)
        return projectile->DieInAir();
    ShowDistortion();
    switch (m_currentPhase) {
        case Phase::Intro: return StepIntro();
        case Phase::Core: return StepCore();
        case Phase::Outro: return StepOutro();
    }
}

void BlackHoleDoer::StepIntro() {
    if (introStyle == BlackHoleIntroStyle::Instant) return BeginPhase(Phase::Core);
    // The exchange returns the old flag, so the first step only sets the timer. Later steps count
    // it down, and the one that finds it used up starts the core, whose own setup waits for the
    // next frame.
    if (!std::exchange(m_currentPhaseInitiated, true))
        m_currentPhaseTimer = introDuration;
    else if (m_currentPhaseTimer > 0)
        m_currentPhaseTimer -= OrvikTime::DeltaTime();
    else
        BeginPhase(Phase::Core);
}

void BlackHoleDoer::StepCore() {
    if (!std::exchange(m_currentPhaseInitiated, true)) {
        m_currentPhaseTimer = coreDuration;
        return;
    }
    // Tested before the countdown, so the frame in which the timer runs out still pulls: 0.01 left
    // and a frame of 0.02 give -0.01, and the outro begins one frame later.
    if (m_currentPhaseTimer <= 0) return BeginPhase(Phase::Outro);
    m_currentPhaseTimer -= OrvikTime::DeltaTime();
    // What it pulls may die of it, and leave something behind.
    auto bodies = PhysicsEngine::Instance()->AllRigidbodies();
    // An earlier Pull in this loop may have ended a body further on, hence the test right before
    // each use.
    for (SpeculativeRigidbody* body : bodies)
        if (body && body->IsActive()) Pull(body);
    auto debris = StaticReferenceManager::AllDebris;
    for (DebrisObject* piece : debris)
        if (piece) Pull(piece);
}

void BlackHoleDoer::StepOutro() {
    constexpr const char* kClip = "black_hole_out_item_vfx";
    bool isFirst = !std::exchange(m_currentPhaseInitiated, true);
    if (outroStyle == BlackHoleOutroStyle::Nova) {
        // Nova has no fade: its first step does nothing but set the flag, and the second removes
        // the hole.
        if (!isFirst) gameObject()->Destroy();
        return;
    }
    if (isFirst) {
        m_currentPhaseTimer = outroDuration;
        m_fadeStartDistortStrength = distortStrength;
        if (const auto* clip = spriteAnimator()->GetClipByName(kClip)) outroDuration = clip->BaseClipLength();
        spriteAnimator()->PlayAndDestroyObject(kClip);
    } else if (m_currentPhaseTimer > 0) {
        m_currentPhaseTimer -= OrvikTime::DeltaTime();
        m_distortMaterial->SetFloat(
            "_Strength", Mathf::Lerp(m_fadeStartDistortStrength, 0, 1 - m_currentPhaseTimer / outroDuration));
    }
}

// --- The pull ---

Vector2 BlackHoleDoer::AccelerationAt(Vector2 place, float force) const {
    Vector2 way = specRigidbody()->UnitCenter() - place;
    // Squaring makes the pull fall off quickly: with radius 10, a distance of 5 gives 0.5 and so a
    // quarter of the force, a distance of 9 only a hundredth. From the radius outwards it is 0.
    float nearness = Mathf::Clamp01(1 - way.Magnitude() / radius);
    return way.Normalized() * (nearness * nearness * force);
}

void BlackHoleDoer::Pull(SpeculativeRigidbody* body) {
    float squareDistance = SqrDistance(body->UnitCenter(), specRigidbody()->UnitCenter());
    // The hole's own body is among those listed and must not pull itself.
    if (body == specRigidbody() || squareDistance >= m_radiusSquared) return;
    Projectile* projectile = body->projectile();
    // Both helpers act as well as answer: a shot may be swallowed or an enemy hurt here, and false
    // means it gets no push. A body with neither projectile nor actor drops out through the null
    // test in HurtOrPull.
    if (projectile ? !SwallowOrPull(projectile, squareDistance) : !HurtOrPull(body->aiActor())) return;

    // Who walks chooses his velocity anew in each frame, however long it is.
    const Vector2 pull = projectile
                             ? AccelerationAt(body->UnitCenter(), gravitationalForce) * StepTime()
                             : AccelerationAt(body->UnitCenter(), gravitationalForceActors) * UsualFrames::Length();
    const Vector2 velocity = body->Velocity + pull;
    body->Velocity = velocity;
    if (!projectile) return;
    constexpr float kSlowest = 3;
    // A bullet script would go on steering the shot against the new direction.
    if (projectile->IsBulletScript) projectile->RemoveBulletScriptControl();
    // A zero vector has no direction to take over.
    if (velocity == Vector2::Zero()) return;
    projectile->Direction = velocity.Normalized();
    // Keeps a shot moving when the pull nearly cancels its flight: a velocity of 1 becomes 3.
    // SwallowOrPull leaves shots at rest alone, so one that stopped would hang there.
    projectile->Speed = std::max(kSlowest, velocity.Magnitude());
    body->Velocity = projectile->Direction * projectile->Speed;
    if (projectile->shouldRotate)
        projectile->transform()->SetRotation(Quaternion::AroundZ(ToAngle(projectile->Direction)));
}

// Whether it flies on, and is pulled.
bool BlackHoleDoer::SwallowOrPull(Projectile* projectile, float squareDistance) {
    constexpr float kMouth = 2;
    constexpr int kFill = 2;
    // Comes before the tests, so it holds for any shot within reach, pulled or not, and nothing
    // here sets it back.
    projectile->collidesWithPlayer = false;
    if (projectile->GetComponent<BlackHoleDoer>() || projectile->specRigidbody()->Velocity == Vector2::Zero())
        return false;
    // Compares squares, so the mouth reaches 2 units. A hole that doesn't swallow bullets still
    // bends their flight there.
    if (squareDistance >= kMouth * kMouth || !(destroysBullets || m_cachedOuterLimitsSynergy)) return true;
    if (projectile->GetComponent<BecomeOrbitProjectileModifier>()) ++m_planetsEaten;
    projectile->DieInAir();
    // With kFill at 2, the third orbiting shot swallowed sets off the burst.
    if (m_planetsEaten > kFill) BurstOuterLimits();
    return false;
}

// Whether it is pulled; bosses only suffer.
bool BlackHoleDoer::HurtOrPull(const AIActor* enemy) const {
    if (!enemy || !enemy->IsActive() || !enemy->HasBeenEngaged() || !enemy->healthHaver()) return false;
    Vector2 center = specRigidbody()->UnitCenter();
    const SpeculativeRigidbody* body = enemy->specRigidbody();
    // Measured to the enemy's box instead of its center, so a large enemy is hurt as soon as its
    // edge comes close. Pull has already required the center to be within reach.
    if (OrvikMathCollege::DistToRectangle(center, body->UnitBottomLeft(), body->UnitDimensions()) < damageRadius)
        enemy->healthHaver()->ApplyDamage(damageToEnemiesPerSecond * OrvikTime::DeltaTime(),
                                          body->UnitCenter() - center, "", CoreDamageTypes::None,
                                          DamageCategory::DamageOverTime);
    return !enemy->healthHaver()->IsBoss();
}

void BlackHoleDoer::Pull(DebrisObject* debris) const {
    constexpr float kLiftedWithin = 0.5f;  // of the radius
    constexpr float kLift = 0.5f;
    if (debris->IsPickupObject() || debris->GetComponent<BlackHoleDoer>() || !debris->sprite()) return;
    Vector2 place = debris->sprite()->WorldCenter();
    float distance = Vector2::Distance(place, specRigidbody()->UnitCenter());
    if (distance * distance >= m_radiusSquared) return;
    // Debris near the middle is destroyed outright, without a push.
    if (distance < damageRadius) return debris->gameObject()->Destroy();
    Vector2 push = AccelerationAt(place, gravitationalForceActors) * StepTime();
    // Debris already triggered is pushed anywhere within reach, but resting debris must be in the
    // inner half: with radius 10, a piece at 7 stays put and one at 4 is lifted.
    if (debris->HasBeenTriggered())
        debris->ApplyVelocity(push);
    else if (distance < radius * kLiftedWithin)
        debris->Trigger(push, kLift);
}

void BlackHoleDoer::BurstOuterLimits() {
    constexpr float kReach = 100, kDamage = 100;
    Vector2 center = specRigidbody()->UnitCenter();
    if (OuterLimitsVFX)
        SpawnManager::SpawnVFX(OuterLimitsVFX)
            ->GetComponent<spkBaseSprite>()
            ->PlaceAtPositionByAnchor(center, spkBaseSprite::Anchor::MiddleCenter);
    if (const RoomHandler* room = GetAbsoluteRoom(transform()->Position()))
        room->ApplyActionToNearbyEnemies(center, kReach, [this](AIActor* enemy, float) {
            if (!enemy->IsNormalEnemy || !enemy->healthHaver() || enemy->IsGone) return;
            enemy->healthHaver()->ApplyDamage(kDamage, {}, "projectile");
            if (OuterLimitsDamageVFX) enemy->PlayEffectOnActor(OuterLimitsDamageVFX, {}, false, true);
        });
    // The stop event goes first, so it can't cut off the two sounds that follow.
    for (const char* event : {"Stop_SND_OBJ", "Play_WPN_blackhole_impact_01", "Play_OBJ_lightning_flash_01"})
        Audio::Post(event, gameObject());
    // Ends the hole straight from the core, with no outro. It comes last because the steps above
    // still use the object.
    gameObject()->Destroy();
}
