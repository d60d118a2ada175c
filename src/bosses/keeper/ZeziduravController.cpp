/*
 * Runs a boss whose eye fires a steerable beam and whose tentacles are picked at random to shoot.
 * For the beam, the public steps set flags, sounds and animations, while the routine FireBeam owns
 * the beam object and moves it every frame for as long as m_firingLaser holds. Stopping therefore
 * mostly means clearing that flag; the routine then destroys the beam when it next wakes. Each
 * frame also places the pupil by the facing direction, and a later pass lays an eye sprite over
 * the body to match the frame shown. Death and destruction remove the beam directly, without
 * waiting for the routine.
 */
#include "bosses/keeper/ZeziduravController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/keeper/ZeziduravBounceRocket.h"
#include "bosses/keeper/ZeziduravTentacleController.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/ShaderCache.h"
#include "render/SpriteAnimatorHelpers.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/breakables/MajorBreakable.h"

CLASS(ZeziduravController, OrvikBehaviour, eyeSprite, pupilSprite, beamTransform, chargeUpVfx, chargeDownVfx,
      beamModule, firingEllipseCenter, firingEllipseA, firingEllipseB, GlitchWorldHealthModifier);

void ZeziduravController::WhenStarted() {
    const RoomHandler* room = aiActor()->parentRoom;
    if (room && room->GetRoomName() == "DoubleZeziduravRoom01") BecomeGlitched();
    for (auto* tentacle : gameObject()->GetComponentsInChildren<ZeziduravTentacleController>())
        m_tentacles.emplace_back(tentacle);
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.2f);
    for (spkBaseSprite* part : {eyeSprite.Get(), pupilSprite.Get()}) {
        healthHaver()->RegisterBodySprite(part);
        part->SetUsesOverrideMaterial(false);
    }
    aiAnimator()->SetFacingDirection(-90);
    // Run once by hand, so that the new direction takes effect now and not a frame later.
    aiAnimator()->EachFrame();
    healthHaver()->OnDamaged.Add<&ZeziduravController::HandleDamaged>(this);
}

// The beam is an object of its own and its hit callback holds this controller, so it must not
// outlive it.
void ZeziduravController::WhenDestroyed() {
    if (m_laserBeam) m_laserBeam->DestroyBeam();
    OrvikBehaviour::WhenDestroyed();
}

// In the room where there are two.
void ZeziduravController::BecomeGlitched() {
    GameManager::Instance()->Dungeon()->IsGlitchDungeon = true;
    // The maximum is raised first, and then the current health is filled up to it. With a modifier
    // of 0.6 and a maximum of 1000, both end at 600.
    healthHaver()->SetHealthMaximum(healthHaver()->GetMaxHealth() * GlitchWorldHealthModifier);
    healthHaver()->ForceSetCurrentHealth(healthHaver()->GetMaxHealth());
    sprite()->SetUsesOverrideMaterial(true);
    renderer()->OwnMaterial()->shader = ShaderCache::Acquire("Orvik/Internal/Glitch");
}

// --- The eye ---

float ZeziduravController::Facing() const { return OrvikMathCollege::ClampAngle180(aiAnimator()->FacingDirection()); }

// Exactly 0 and 180, straight to the side, count as down.
bool ZeziduravController::IsFacingUp() const { return Facing() > 0 && Facing() < 180; }

void ZeziduravController::EachFrame() {
    UpdatePupil();
    // Asked for every frame, so that the firing animation comes back if another one has taken its
    // place.
    if (m_firingLaser) aiAnimator()->PlayUntilCancelled("eyelaser", true);
}

// Moves the pupil in whole pixels from its resting place, which is the local origin. Outside the
// idle clips it goes back there, as it does when the boss faces less than 25 degrees above the
// horizontal.
void ZeziduravController::UpdatePupil() {
    constexpr float kSide = 60;  // degrees from straight down
    const Vector3 place = pupilSprite->transform()->LocalPosition();
    const spkSpriteAnimationClip* clip = spriteAnimator()->currentClip;
    const float facing = Facing();
    IntVector2 pixels;
    if (clip && clip->name.find("idle") != std::string::npos) {
        // Facing up, the pupil is left where it was.
        if (facing >= 25 && facing <= 155) return;
        const auto roll = [](float t) {
            // Sinks fast and then slides sideways: the 7 pixels of depth are reached at a t of
            // about 0.27, while the sideways part keeps growing towards 21.
            return IntVector2(static_cast<int>(21 * t), -std::min(static_cast<int>(26 * t), 7));
        };
        if (facing >= -180 + kSide && facing <= -kSide) {
            // Within 30 degrees of straight down. At -90, t is 0.5 and the pupil rests at (0, 0);
            // at -120 it is at (-5, 1) and at -60 at (6, 1), so it rises a little towards both
            // ends.
            const float t = (facing + 180 - kSide) / kSide;
            pixels = {static_cast<int>(11 * t) - 5, std::abs(t - 0.5f) > 0.35f ? 1 : 0};
        } else if (facing > -kSide && facing <= 0) {
            // At -30, t is 0.5 and the pixels are (10, -7), mirrored to (-10, -7). The branch
            // below gives (10, -7) at -150.
            pixels = roll(-facing / kSide);
            pixels.x = -pixels.x;
        } else if (facing < -180 + kSide) {
            pixels = roll((facing + 180) / kSide);
        }
    }
    const Vector2 offset = PhysicsEngine::PixelToUnit(pixels);
    // Only x and y change; z keeps the pupil's depth.
    pupilSprite->transform()->SetLocalPosition({offset.x, offset.y, place.z});
}

void ZeziduravController::EachFrameLate() { UpdateEyeOverlay(); }

// idle_front_001 has the overlay idle_front_eye_001.
void ZeziduravController::UpdateEyeOverlay() {
    const spkSpriteDefinition* shown = sprite()->GetTrueCurrentSpriteDef();
    std::string name = shown ? shown->name : "";
    const auto contains = [&](const char* part) { return name.find(part) != std::string::npos; };
    // Tells after how many words "_eye" goes in, since the names differ in length: with 1, die_001
    // becomes die_eye_001. The tests are in order, so a name with both "idle" and "charge" is cut
    // at the second underscore.
    int underscore = 2;
    if (contains("appear") || contains("die"))
        underscore = 1;
    else if (!contains("eyelaser") && !contains("idle") && contains("charge"))
        underscore = 3;
    const int place = OrvikUtility::GetNthIndexOf(name, '_', underscore);
    if (place >= 0) name.insert(place, "_eye");
    // A name that cannot be split gives 0, and any id below 1 hides the overlay, so a body frame
    // without a matching eye shows none.
    const int id = place >= 0 ? sprite()->GetSpriteIdByName(name) : 0;
    eyeSprite->renderer()->SetEnabled(id >= 1);
    if (id < 1) return;
    eyeSprite->SetUsesOverrideMaterial(false);
    eyeSprite->SetSprite(id);
}

// --- The beam ---

Vector2 ZeziduravController::LaserFiringCenter() const {
    return Vector2(transform()->Position()) + firingEllipseCenter;
}

Vector2 ZeziduravController::LaserOrigin() const {
    return OrvikMathCollege::GetEllipsePoint(LaserFiringCenter(), firingEllipseA, firingEllipseB,
                                             OrvikMathCollege::ClampAngle360(m_laserAngle));
}

// Matches the way the boss faces: no ramp when it faces up, 5 when it faces down or exactly
// sideways at 0.
float ZeziduravController::RampHeight() const { return Facing() > 0 ? 0 : 5; }

// The angle is stored at any time, but the body turns with it only while the beam fires.
void ZeziduravController::SetLaserAngle(float angle) {
    m_laserAngle = angle;
    if (m_firingLaser) aiAnimator()->SetFacingDirection(angle);
}

void ZeziduravController::PrechargeFiringLaser() {
    Audio::Post("Play_ENM_zezidurav_charging_01", gameObject());
    m_laserActive = true;
    aiAnimator()->LockFacingDirection = true;
    // Snaps to straight up or straight down: 30 becomes 90, and 0 becomes -90.
    aiAnimator()->SetFacingDirection(IsFacingUp() ? 90 : -90);
    aiAnimator()->PlayUntilCancelled("charge");
}

void ZeziduravController::ChargeFiringLaser(float time) {
    Audio::Post("Play_ENM_deathray_charge_01", gameObject());
    m_laserActive = true;
    const bool isUp = IsFacingUp();
    (isUp ? chargeUpVfx : chargeDownVfx).SpawnAtLocalPosition({}, 0, beamTransform, Vector2(), Vector2(), true);
    // The effect is spawned before these loops, as they work on whatever hangs below beamTransform
    // at that moment.
    for (auto* changer : beamTransform->gameObject()->GetComponentsInChildren<SpriteAnimatorChanger>())
        changer->time = time / 2;
    for (auto* effect : beamTransform->gameObject()->GetComponentsInChildren<spkBaseSprite>()) {
        // Facing up, the effect is lowered by 1 to sort behind, and facing down it is raised by 1
        // to sort in front. UpdateZDepth then applies the new height.
        effect->HeightOffGround += isUp ? -1 : 1;
        effect->UpdateZDepth();
    }
}

void ZeziduravController::StartFiringLaser(float laserAngle) {
    Audio::Post("Play_ENM_deathray_shot_01", gameObject());
    // Set before the two calls that depend on it: SetLaserAngle would not turn the body, and
    // FireBeam would drop its new beam at once.
    m_laserActive = m_firingLaser = true;
    SetLaserAngle(laserAngle);
    aiAnimator()->LockFacingDirection = true;
    aiAnimator()->PlayUntilCancelled("eyelaser", true);
    StartRoutine(FireBeam());
}

void ZeziduravController::StopFiringLaser() {
    m_laserActive = false;  // also one that was still charging
    aiAnimator()->EndAnimationIf("charge");
    // Past this point only the first call after a start goes on, so stopping twice, or stopping a
    // mere charge, does not touch the loop sound. The beam itself is left to FireBeam.
    if (!std::exchange(m_firingLaser, false)) return;
    Audio::Post("Stop_ENM_deathray_loop_01", gameObject());
    aiAnimator()->LockFacingDirection = false;
    aiAnimator()->EndAnimationIf("eyelaser");
}

void ZeziduravController::CreateBeam() {
    GameObject* beam = GameObject::Instantiate(beamModule->GetCurrentProjectile()->gameObject());
    m_laserBeam = beam->GetComponent<BasicBeamController>();
    // Other bosses in the room are left out, so that two of them do not burn each other.
    for (const AIActor* enemy : aiActor()->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy != aiActor() && enemy->healthHaver() && enemy->healthHaver()->IsBoss())
            m_laserBeam->IgnoreRigidbodes.emplace_back(enemy->specRigidbody());
    m_laserBeam->Owner = aiActor();
    m_laserBeam->HitsPlayers = m_laserBeam->HitsEnemies = true;
    m_laserBeam->HeightOffset = 1.9f;
    m_laserBeam->RampHeightOffset = RampHeight();
    m_laserBeam->ContinueBeamArtToWall = true;
    m_laserBeam->OverrideHitChecks = [this](SpeculativeRigidbody* hitRigidbody, Vector2 direction) {
        HandleBeamHit(hitRigidbody, direction);
    };
    // The first enemy touched is hurt without a wait.
    m_enemyHitTimer = 0;
}

// Lives from the start of the beam to its end and steers it by m_laserAngle. It ends when the flag
// is cleared or the beam is gone, whichever it notices first.
Routine ZeziduravController::FireBeam() {
    CreateBeam();
    for (bool isFirstFrame = true; m_laserBeam && m_firingLaser; isFirstFrame = false) {
        m_enemyHitTimer = std::max(0.0f, m_enemyHitTimer - OrvikTime::DeltaTime());
        m_laserBeam->Origin = LaserOrigin();
        m_laserBeam->Direction = OrvikMathCollege::DegreesToVector(m_laserAngle, 10);
        // In its first frame the beam keeps the ramp height from CreateBeam and is not moved yet.
        if (!isFirstFrame) {
            m_laserBeam->RampHeightOffset = RampHeight();
            m_laserBeam->LateUpdatePosition(m_laserBeam->Origin);
        }
        co_await NextFrame();
        while (Time::TimeScale() == 0) co_await NextFrame();
    }
    if (m_firingLaser) StopFiringLaser();  // somebody else has destroyed the beam
    if (m_laserBeam) m_laserBeam->DestroyBeam();
    m_laserBeam = nullptr;
}

void ZeziduravController::HandleBeamHit(SpeculativeRigidbody* hitRigidbody, Vector2 direction) {
    constexpr float kBreakableDamagePerSecond = 26;
    if (Projectile* rocket = hitRigidbody->projectile(); rocket && rocket->GetComponent<ZeziduravBounceRocket>()) {
        // The bounces are taken away before the rocket is made to die, so that none are left to
        // it.
        if (auto* bouncer = rocket->GetComponent<BounceProjModifier>()) bouncer->numberOfBounces = 0;
        rocket->DieInAir();
    }
    if (HealthHaver* health = hitRigidbody->healthHaver()) {
        const Projectile* beam = beamModule->GetCurrentProjectile();
        // Whatever has health but no AIActor takes the beam's own damage at each hit. Enemies take
        // a fixed amount instead, and one timer serves them all: after a hit on one, none is hurt
        // until cooldownTime has run out.
        if (!hitRigidbody->aiActor()) {
            health->ApplyDamage(beam->baseData.damage, direction, aiActor(), beam->damageTypes);
        } else if (m_enemyHitTimer <= 0) {
            health->ApplyDamage(ProjectileData::FixedFallbackDamageToEnemies, direction, aiActor(), beam->damageTypes);
            m_enemyHitTimer = beamModule->cooldownTime;
        }
    }
    // Scaled by the frame time, as hits come while the beam rests on it: a frame of 0.02 seconds
    // does 0.52 damage.
    if (MajorBreakable* breakable = hitRigidbody->majorBreakable())
        breakable->ApplyDamage(kBreakableDamagePerSecond * OrvikTime::DeltaTime(), direction, true);
}

// --- The tentacles ---

ZeziduravTentacleController* ZeziduravController::ChooseReadyTentacle(const Tentacles& tentacles) const {
    std::vector<ZeziduravTentacleController*> ready;
    for (ZeziduravTentacleController* tentacle : OrAll(tentacles))
        if (tentacle && tentacle->IsReady()) ready.push_back(tentacle);
    return ready.empty() ? nullptr : OrvikUtility::RandomElement(ready);
}

void ZeziduravController::StartFiringTentacles(const Tentacles& tentacles) {
    if (ZeziduravTentacleController* tentacle = ChooseReadyTentacle(tentacles)) tentacle->StartFiring();
}

void ZeziduravController::SingleFireTentacle(const Tentacles& tentacles, std::optional<float> angleOffset) {
    if (ZeziduravTentacleController* tentacle = ChooseReadyTentacle(tentacles)) tentacle->SingleFire(angleOffset);
}

// Unlike firing, this reaches every tentacle of the list, ready or not.
void ZeziduravController::StopFiringTentacles(const Tentacles& tentacles) {
    for (ZeziduravTentacleController* tentacle : OrAll(tentacles))
        if (tentacle) tentacle->CeaseAttack();
}

// --- Death ---

void ZeziduravController::HandleDamaged(float resultValue, float, CoreDamageTypes, DamageCategory, Vector2) {
    // Only the hit that leaves no health goes further.
    if (resultValue > 0) return;
    if (m_firingLaser) {
        chargeUpVfx.DestroyAll();
        chargeDownVfx.DestroyAll();
        // The flag is cleared before the beam is destroyed, so FireBeam finds both gone when it
        // wakes and has nothing more to stop.
        StopFiringLaser();
        if (m_laserBeam) m_laserBeam->DestroyBeam();
        m_laserBeam = nullptr;
    }
    for (const ZeziduravTentacleController* tentacle : m_tentacles)
        for (Renderer* part : tentacle->gameObject()->GetComponentsInChildren<Renderer>()) part->SetEnabled(false);
}
