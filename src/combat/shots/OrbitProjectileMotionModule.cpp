/*
 * Keeps a projectile on a circle by giving it, frame by frame, the velocity that brings it to its
 * next point, and bends a player's beam into a ring that then runs on along the aim. For
 * projectiles, Move drives everything: it checks the target, handles the spawn effect, picks
 * radius and angle once through Begin, and joins the group. For beams, RegisterAsBeam counts the
 * module and GetBoneOffset places one bone at a time. The groups and the beam count are shared by
 * all modules, so OnDestroyed must take a module out of both.
 */
#include "combat/shots/OrbitProjectileMotionModule.h"

#include <numbers>

#include "actors/GameActor.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

CLASS(OrbitProjectileMotionModule, ProjectileAndBeamMotionModule, MinRadius, MaxRadius, CustomSpawnVFXElapsed,
      HasSpawnVFX, SpawnVFX, ForceInvert, OrbitGroup, lifespan, usesAlternateOrbitTarget, alternateOrbitTarget,
      StackHelix);
WORLD_STATIC(OrbitProjectileMotionModule::ActiveBeams);

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

// --- Who orbits ---

int OrbitProjectileMotionModule::GetOrbitersInGroup(int group) {
    // Looking up with find keeps a mere question from adding an empty group.
    auto found = m_currentOrbiters.find(group);
    return found == m_currentOrbiters.end() ? 0 : static_cast<int>(found->second.size());
}

void OrbitProjectileMotionModule::RegisterSelfWithDictionary() {
    Orbiters& group = m_currentOrbiters[OrbitGroup];
    // Move calls this in each orbiting frame, so a module that is already listed must not be added
    // again. OrbitGroup has to stay the same while listed, because removal looks in the group it
    // names at that time.
    if (std::ranges::find(group, this) == group.end()) group.push_back(this);
}
void OrbitProjectileMotionModule::DeregisterSelfWithDictionary() {
    if (auto found = m_currentOrbiters.find(OrbitGroup); found != m_currentOrbiters.end())
        std::erase(found->second, this);
}

void OrbitProjectileMotionModule::OnDestroyed(Projectile*) {
    // This can run twice, from the projectile's end and from the destructor. Erasing again finds
    // nothing, and the exchange lets the beam count drop just once.
    DeregisterSelfWithDictionary();
    if (std::exchange(m_isBeam, false)) --ActiveBeams;
}

// --- Projectiles ---

bool OrbitProjectileMotionModule::HasTarget(const Projectile* source) const {
    // CenterOf follows its target without a check, so this must have held in the same frame before
    // it is called.
    return source && (usesAlternateOrbitTarget ? static_cast<bool>(alternateOrbitTarget) : IsAlive(source->Owner()));
}
Vector2 OrbitProjectileMotionModule::CenterOf(const Projectile& source) const {
    return usesAlternateOrbitTarget ? alternateOrbitTarget->UnitCenter() : source.Owner()->CenterPosition();
}

void OrbitProjectileMotionModule::Begin(Projectile* source, const Transform* place, Vector2 direction,
                                        bool shouldRotate) {
    m_initialized = true;
    m_radius = Random::Range(MinRadius, MaxRadius);
    m_currentAngle = ToAngle(shouldRotate ? Vector2(place->Right()) : direction);
    source->OnDestruction.Add<&OrbitProjectileMotionModule::OnDestroyed>(this);
}

void OrbitProjectileMotionModule::UpdateSpawnVFX(spkBaseSprite* sprite, Vector2 position) {
    if (!HasSpawnVFX || !sprite) return;
    // Runs once: the effect appears in place of the sprite, which is hidden meanwhile.
    if (!std::exchange(m_hasDoneSpawnVFX, true)) {
        m_spawnVFXActive = true;
        m_activeSpawnVFX = SpawnManager::SpawnVFX(SpawnVFX, position);
        sprite->renderer()->SetEnabled(false);
    }
    m_spawnVFXElapsed += OrvikTime::DeltaTime();
    // An effect that couldn't be spawned counts as ended, so the sprite is shown again in the same
    // call rather than staying hidden.
    bool hasEnded = !m_activeSpawnVFX || !m_activeSpawnVFX->IsActive() ||
                    (CustomSpawnVFXElapsed > 0 && CustomSpawnVFXElapsed < m_spawnVFXElapsed);
    if (!m_spawnVFXActive || !hasEnded) return;
    m_activeSpawnVFX = nullptr;
    m_spawnVFXActive = false;
    sprite->renderer()->SetEnabled(true);
}

void OrbitProjectileMotionModule::Move(Projectile* source, Transform* projectileTransform,
                                       spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody,
                                       float& timeElapsed, Vector2& currentDirection, bool inverted,
                                       bool shouldRotate) {
    float dt = OrvikTime::DeltaTime();
    bool hasExpired = lifespan > 0 && lifespan < timeElapsed;
    // Leaving the circle is final. An expired orbiter gives up its place in the group at once,
    // while one that lost its target stays counted until it is destroyed.
    if (m_isOrbiting && dt > 0 && (!HasTarget(source) || hasExpired)) {
        m_isOrbiting = false;
        if (hasExpired) DeregisterSelfWithDictionary();
    }
    // Once off the circle it flies straight on in the last direction it had.
    if (!m_isOrbiting) specRigidbody->Velocity = currentDirection * source->Speed;
    if (!m_isOrbiting || dt <= 0) return;
    Vector2 position = projectileSprite ? projectileSprite->WorldCenter() : Vector2(projectileTransform->Position());
    UpdateSpawnVFX(projectileSprite, position);
    if (!m_initialized) Begin(source, projectileTransform, currentDirection, shouldRotate);
    RegisterSelfWithDictionary();
    timeElapsed += dt;
    // The distance flown in this frame, as a part of the circumference, gives the turn. At speed
    // 10, radius 2 and dt 0.1 it flies 1 of about 12.57 units, which is some 28.6 degrees.
    m_currentAngle += source->Speed * dt / (m_radius * kTurn) * 360;

    Vector2 way = OrvikMathCollege::DegreesToVector(m_currentAngle);
    // The radius swings by up to one unit either way and repeats after about 12.57 units of
    // flight. ForceInvert mirrors the swing, so two such shots can wind around each other.
    float wave = StackHelix ? Mathf::Sin(source->GetElapsedDistance() * 0.5f) : 0;
    Vector2 target = CenterOf(*source) + way * (m_radius + (ForceInvert ? -wave : wave));
    // The step is measured from the present position to the target, so a moving centre is followed
    // too. dt is above 0 here because of the early return.
    Vector2 velocity = (target - position) / dt;
    currentDirection = velocity.Normalized();
    if (shouldRotate) projectileTransform->SetLocalEulerAngles({0, 0, ToAngle(currentDirection)});
    specRigidbody->Velocity = velocity;
    if (m_activeSpawnVFX) m_activeSpawnVFX->transform()->SetPosition(ToVector3ZisY(target));
    if (currentDirection == Vector2()) source->DieInAir();
}

// --- Beams ---

float OrbitProjectileMotionModule::BeamOrbitCircumference() const { return m_beamOrbitRadius * kTurn; }

void OrbitProjectileMotionModule::RegisterAsBeam(BeamController* beam) {
    // A second call for the same module changes nothing, which keeps ActiveBeams in step with the
    // one decrement in OnDestroyed.
    if (std::exchange(m_isBeam, true)) return;
    ++ActiveBeams;
    // The circle passes through walls.
    if (auto* basic = As<BasicBeamController>(beam); basic && !basic->IsReflectedBeam)
        basic->IgnoreTilesDistance = BeamOrbitCircumference();
}
void OrbitProjectileMotionModule::BeamDestroyed() { OnDestroyed(nullptr); }

Vector2 OrbitProjectileMotionModule::GetBoneOffset(const BasicBeamControllerBeamBone& bone, BeamController* sourceBeam,
                                                   bool inverted) {
    const auto* basic = As<BasicBeamController>(sourceBeam);
    const auto* player = As<PlayerController>(sourceBeam->Owner.Get());
    // Reflected beams and those not owned by a player keep their own shape.
    if (!player || (basic && basic->IsReflectedBeam)) return {};
    Vector2 center = player->CenterPosition(), aim = Vector2(player->unadjustedAimPoint) - center;
    float angle = ToAngle(aim), circumference = BeamOrbitCircumference();
    Vector2 desired;
    // With radius 2.75 the ring is about 17.28 long. A bone at 4.32 lies a quarter round, 90
    // degrees past the aim, and points along the circle. One at 20.28 is past the ring and lies
    // 5.75 out along the aim. Both parts meet at the radius, so the beam has no gap.
    if (bone.PosX < circumference) {
        angle += bone.PosX / circumference * 360;
        desired = OrvikMathCollege::DegreesToVector(angle, m_beamOrbitRadius);
        bone.RotationAngle = angle + 90;
    } else {
        desired = aim.Normalized() * (bone.PosX - circumference + m_beamOrbitRadius);
        bone.RotationAngle = angle;
    }
    // The caller gets a shift from where the bone is now, not a place. The bone's RotationAngle
    // has been written as well.
    Vector2 offset = desired - (bone.Position - center);
    if (!StackHelix) return offset;
    constexpr float kUnitsPerSecond = 6, kWavelength = 3;
    // The sine repeats every 6 units along the beam, and the pattern moves 6 units a second, so
    // one full wave passes a point each second.
    float phase = bone.PosX - kUnitsPerSecond * std::fmod(Time::TimeSinceLevelLoad(), 600000.0f);
    float wave = Mathf::Sin(phase * std::numbers::pi_v<float> / kWavelength);
    // The wave pushes sideways to the bone and grows from nothing at the start to full strength at
    // one unit, so the beam's root stays put. Either flag alone mirrors the wave; both together
    // cancel out.
    return offset +
           OrvikMathCollege::DegreesToVector(bone.RotationAngle + 90,
                                             Mathf::SmoothStep(0, ForceInvert == inverted ? wave : -wave, bone.PosX));
}
