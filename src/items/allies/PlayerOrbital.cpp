/*
 * Moves an orbital around its player or its target and lets it shoot, hurt the room when shot, or
 * explode on touch. Orbitals of equal radius and speed form a tier in the owner's list and share
 * one circle evenly by their index, which JoinOrbitals and LeaveOrbitals keep without gaps.
 * Initialize enters the list and hooks the collisions that are wanted; from then on EachFrame
 * moves, fights and counts down the timers. After an explosion the orbital is hidden with its body
 * off, but keeps its place in the ring until it reappears.
 */
#include "items/allies/PlayerOrbital.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/allies/PlayerOrbitalItem.h"
#include "items/passive/MachoBraceItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "world/explosions/Exploder.h"

CLASS(PlayerOrbital, OrbitalAlly, SpecialID, motionStyle, numToShoot, orbitRadius, orbitDegreesPerSecond, shouldRotate,
      perfectOrbitalFactor, DamagesEnemiesOnShot, DamageToEnemiesOnShot, DamageToEnemiesOnShotCooldown,
      TriggersMachoBraceOnShot, PreventOutline, ExplodesOnTriggerCollision, TriggerExplosionData, SinWavelength,
      SinAmplitude);

// --- Its place among the others ---

int PlayerOrbital::CalculateTargetTier(PlayerController* owner, IPlayerOrbital* orbital) {
    int highest = -1;
    for (IPlayerOrbital* other : owner->orbitals) {
        if (!other || other == orbital) continue;
        highest = std::max(highest, other->GetOrbitalTier());
        if (Mathf::Approximately(other->GetOrbitalRadius(), orbital->GetOrbitalRadius()) &&
            Mathf::Approximately(other->GetOrbitalRotationalSpeed(), orbital->GetOrbitalRotationalSpeed()))
            return other->GetOrbitalTier();
    }
    return highest + 1;
}

int PlayerOrbital::GetNumberOfOrbitalsInTier(PlayerController* owner, int tier) {
    return static_cast<int>(std::ranges::count_if(
        owner->orbitals, [tier](IPlayerOrbital* orbital) { return orbital && orbital->GetOrbitalTier() == tier; }));
}

void PlayerOrbital::JoinOrbitals(PlayerController* owner, IPlayerOrbital* orbital) {
    int tier = CalculateTargetTier(owner, orbital);
    orbital->SetOrbitalTier(tier);
    // Counted before the orbital enters the list: with indices 0 and 1 present, it gets 2.
    orbital->SetOrbitalTierIndex(GetNumberOfOrbitalsInTier(owner, tier));
    owner->orbitals.emplace_back(orbital);
}

// Closes the gap in the tier: when index 1 of 0 to 3 leaves, 2 and 3 become 1 and 2. A second call
// finds nothing to erase and returns, so that DecoupleBabyVivodi and the later WhenDestroyed do
// not shift the others twice.
void PlayerOrbital::LeaveOrbitals(PlayerController* owner, IPlayerOrbital* orbital) {
    if (std::erase(owner->orbitals, orbital) == 0) return;
    for (IPlayerOrbital* other : owner->orbitals)
        if (other && other->GetOrbitalTier() == orbital->GetOrbitalTier() &&
            other->GetOrbitalTierIndex() > orbital->GetOrbitalTierIndex())
            other->SetOrbitalTierIndex(other->GetOrbitalTierIndex() - 1);
}

// --- Coming and going ---

void PlayerOrbital::Initialize(PlayerController* owner) {
    // Comes first, since it finds the sprite that the outline needs.
    Serve(owner);
    JoinOrbitals(owner, this);
    if (!PreventOutline) SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black());
    // The circle starts around the owner at once instead of drifting in from the origin.
    m_ownerCenterAverage = owner->CenterPosition();
    SpeculativeRigidbody* body = specRigidbody();
    if (!body) return;
    if (DamagesEnemiesOnShot || TriggersMachoBraceOnShot)
        body->OnRigidbodyCollision.Add<&PlayerOrbital::HandleRigidbodyCollision>(this);
    if (ExplodesOnTriggerCollision) body->OnTriggerCollision.Add<&PlayerOrbital::HandleTriggerCollisionExplosion>(this);
}

void PlayerOrbital::WhenDestroyed() {
    if (m_owner) LeaveOrbitals(m_owner, this);
    OrbitalAlly::WhenDestroyed();
}

// The item lets go of the orbital before it is taken from the player. At the end this component is
// destroyed, not its game object.
void PlayerOrbital::DecoupleBabyVivodi() {
    if (SourceItem) {
        SourceItem->DecoupleOrbital();
        m_owner->RemovePassiveItem(SourceItem);
    }
    LeaveOrbitals(m_owner, this);
    if (specRigidbody()) specRigidbody()->OnRigidbodyCollision.Remove<&PlayerOrbital::HandleRigidbodyCollision>(this);
    GameObject::Destroy(this);
}

// Drops whatever lag there was and puts the center of the circle on the owner.
void PlayerOrbital::Reinitialize() {
    if (specRigidbody()) specRigidbody()->Reinitialize();
    if (m_owner) m_ownerCenterAverage = m_owner->CenterPosition();
}

// Shifts the center by the same step and thus keeps the lag, unlike Reinitialize.
void PlayerOrbital::ReinitializeWithDelta(Vector2 delta) {
    if (specRigidbody()) specRigidbody()->Reinitialize();
    m_ownerCenterAverage += delta;
}

void PlayerOrbital::ToggleRenderer(bool visible) {
    sprite()->renderer()->SetEnabled(visible);
    // Where Initialize made no outline there is none to switch.
    if (!PreventOutline) SpriteOutlineManager::ToggleOutlineRenderers(sprite(), visible);
}

void PlayerOrbital::EachFrame() {
    if (!m_owner) return;
    // A body that is off is the mark of an orbital hidden by its explosion. It returns before the
    // motion, which then treats it as solid again.
    if (ExplodesOnTriggerCollision && !specRigidbody()->IsEnabled() &&
        Time::GameTime() - m_lastExplosionTime > kTimeBetweenExplosions)
        Reappear();
    // The order matters for the rotation: motion turns the orbital along its circle, and combat
    // may then turn it towards a target instead.
    HandleMotion();
    HandleCombat();
    ShowSynergyAnimation();
    // Who circles a target keeps it.
    if (motionStyle != OrbitalMotionStyle::ORBIT_TARGET) m_retargetTimer -= OrvikTime::DeltaTime();
    ShowLuteBuff();
    m_damageOnShotCooldown -= OrvikTime::DeltaTime();
    m_shootTimer -= OrvikTime::DeltaTime();
}

// --- Motion ---

void PlayerOrbital::HandleMotion() {
    constexpr float kTooFar = 20;
    Vector2 center = m_owner->CenterPosition();
    // An owner who has jumped far away is not followed at flying speed. The body has to be told of
    // the new position.
    if (Vector2::Distance(transform()->Position(), center) > kTooFar) {
        transform()->SetPosition(center);
        specRigidbody()->Reinitialize();
    }
    if (motionStyle == OrbitalMotionStyle::ORBIT_TARGET && m_currentTarget) center = m_currentTarget->CenterPosition();

    Vector2 lag = center - m_ownerCenterAverage;
    // The center trails after its goal by at most the remaining lag, so it does not swing past it.
    m_ownerCenterAverage += lag.Normalized() * CatchUpStep(lag.Magnitude());
    // Takes away a share of the lag that is left: 0 leaves it, 0.5 halves it, 1 pins the circle to
    // its goal.
    m_ownerCenterAverage += (center - m_ownerCenterAverage) * Mathf::Clamp01(perfectOrbitalFactor);

    // Index 2 in a tier of three stands at 240 degrees plus the common turn. That turn comes from
    // one clock, so orbitals of equal speed keep their distances without knowing of each other.
    // The orbital is in the list itself, so the number is not 0 here.
    float angle = 360.0f / static_cast<float>(GetNumberOfOrbitalsInTier(m_owner, m_orbitalTier)) *
                      static_cast<float>(m_orbitalTierIndex) +
                  OrvikTime::ScaledTimeSinceStartup() * orbitDegreesPerSecond;
    float radius = orbitRadius;
    if (SpecialID == SpecialOrbitalIdentifier::BABY_VIVODI)
        radius += Mathf::Sin(Time::GameTime() * SinWavelength) * SinAmplitude;
    Vector2 place =
        OrvikUtility::QuantizeVector(m_ownerCenterAverage + OrvikMathCollege::DegreesToVector(angle, radius));
    if (!specRigidbody()->IsEnabled())
        transform()->SetPosition(place);  // it has disappeared, but goes on
    else if (float dt = OrvikTime::DeltaTime(); dt > 0)
        specRigidbody()->Velocity = (place - Vector2(transform()->Position())) / dt;
    // The angle grows with the running time, so full turns are taken off.
    if (shouldRotate) transform()->SetLocalEulerAngles({0, 0, std::fmod(angle, 360.0f)});
}

// --- Combat ---

const Projectile& PlayerOrbital::GetProjectile() const {
    // Must not be null, as the result is a reference; HandleCombat makes sure of that. Of several
    // active overrides the last one wins.
    const Projectile* shot = shootProjectile;
    for (const PlayerOrbitalSynergyData& synergy : synergies)
        if (synergy.OverrideProjectile && IsActive(synergy)) shot = synergy.OverrideProjectile;
    return *shot;
}

// Extra shots add up: 1 of its own with synergies of 2 and 1 makes 4.
int PlayerOrbital::GetNumberToFire() const {
    int number = numToShoot;
    for (const PlayerOrbitalSynergyData& synergy : synergies)
        if (IsActive(synergy)) number += synergy.AdditionalShots;
    return number;
}

void PlayerOrbital::HandleCombat() {
    // The target is sought last, so while the player may not fight no new one is chosen.
    if (!shootProjectile || !MayFight() || !FindTarget()) return;
    if (m_shootTimer <= 0) {
        // The cooldown also starts when stealth holds the shots back, so they come no earlier than
        // its end.
        m_shootTimer = GetModifiedCooldown();
        if (!m_owner->IsStealthed()) FireVolley();
    }
    if (!shouldRotate) return;
    Vector2 way = m_currentTarget->CenterPosition() - Vector2(transform()->Position());
    // An enemy straight above lies at 90 degrees and gives a rotation of 0: the picture points
    // upwards when unturned.
    transform()->SetLocalEulerAngles({0, 0, OrvikMathCollege::Atan2Degrees(way) - 90});
}

// The shots fly side by side.
void PlayerOrbital::FireVolley() {
    const Projectile& shot = GetProjectile();
    const Vector2 aim = FindPredictedTargetPosition(shot);
    const int number = GetNumberToFire();
    for (int i = 0; i < number; ++i) {
        // The first shot starts at the center, the others one unit away in a random direction. The
        // same offset goes to start and aim: from (0, 1) to (8, 1) flies parallel to from (0, 0)
        // to (8, 0).
        Vector2 offset = i == 0 ? Vector2() : Random::InsideUnitCircle().Normalized();
        Shoot(shot, aim + offset, offset);
    }
}

// --- Hits ---

void PlayerOrbital::HandleRigidbodyCollision(CollisionData* collision) {
    // Bodies other than projectiles set off nothing.
    if (!collision->OtherRigidbody || !collision->OtherRigidbody->projectile()) return;
    if (DamagesEnemiesOnShot && m_damageOnShotCooldown <= 0) {
        m_damageOnShotCooldown = DamageToEnemiesOnShotCooldown;
        HurtRoom();
    }
    // The brace does not depend on the cooldown above, so a hit can trigger it while the damage
    // still rests.
    if (!TriggersMachoBraceOnShot || !m_owner) return;
    // Stops at the first brace, so a second one in the list is not triggered by the same hit.
    for (PassiveItem* item : m_owner->passiveItems)
        if (auto* brace = As<MachoBraceItem>(item)) return brace->ForceTrigger(m_owner);
}

void PlayerOrbital::HurtRoom() {
    constexpr float kRadius = 100, kFlashTime = 1;
    if (!m_owner) return;
    // The flash shows even where the owner is in no room and nobody can be hurt.
    StartRoutine(FlashSprite(sprite(), kFlashTime));
    if (!m_owner->CurrentRoom()) return;
    m_owner->CurrentRoom()->ApplyActionToNearbyEnemies(
        m_owner->CenterPosition(), kRadius, [this](AIActor* enemy, float) {
            if (enemy->healthHaver()) enemy->healthHaver()->ApplyDamage(DamageToEnemiesOnShot, {}, "");
        });
}

// Fades from strong to normal: at half of the time strength is 0.5, the color halfway to white and
// the saturation 3. The Refs are held in the coroutine itself, as it outlasts the call that
// started it.
Routine PlayerOrbital::FlashSprite(Ref<spkBaseSprite> targetSprite, float flashTime) {
    static const ShaderProperty kOverrideColor = "_OverrideColor", kSaturation = "_SaturationModifier";
    if (!targetSprite) co_return;
    targetSprite->SetUsesOverrideMaterial(true);
    const Ref<Material> material = targetSprite->renderer()->OwnMaterial();
    const Color startColor = material->GetColor(kOverrideColor);
    co_await During(flashTime, [&](float part) {
        float strength = 1 - part;
        material->SetColor(kOverrideColor, Color::Lerp(startColor, Color::White(), strength));
        material->SetFloat(kSaturation, 1 + 4 * strength);
    });
    // Sets the end values outright, so they do not hang on where the last step of the fade fell.
    material->SetColor(kOverrideColor, startColor);
    material->SetFloat(kSaturation, 1);
}

void PlayerOrbital::HandleTriggerCollisionExplosion(SpeculativeRigidbody* other, SpeculativeRigidbody*,
                                                    CollisionData*) {
    // Just actors set it off, and after an explosion the same span has to pass as before the
    // return in EachFrame.
    if (!other || !other->aiActor() || Time::GameTime() - m_lastExplosionTime <= kTimeBetweenExplosions) return;
    // Noted before the blast, so that a collision it causes does not start another one.
    m_lastExplosionTime = Time::GameTime();
    Exploder::Explode(specRigidbody()->UnitCenter(), TriggerExplosionData, {});
    Disappear();
}

// The object itself stays active, since its own EachFrame has to go on and bring it back.
void PlayerOrbital::Disappear() {
    specRigidbody()->SetEnabled(false);
    ToggleRenderer(false);
}

void PlayerOrbital::Reappear() {
    // While the body was off the transform was moved directly. So the body is switched on first
    // and then set up anew at its present place, before overlaps with other bodies there are dealt
    // with.
    specRigidbody()->SetEnabled(true);
    ToggleRenderer(true);
    specRigidbody()->Reinitialize();
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
}
