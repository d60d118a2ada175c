// What special bullets do to all that their holder fires. Only content names it.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/ChainLightningModifier.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/modifiers/HungryProjectileModifier.h"
#include "combat/modifiers/SpawnProjModifier.h"
#include "combat/modifiers/VesperonModifier.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/CellType.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/FireRate.h"
#include "items/PassiveItem.h"
#include "items/active/SilencerInstance.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/SpawnManager.h"
#include "world/explosions/Exploder.h"

namespace {
// Leaves effects behind a projectile, at even distances, which burn whoever stands there.
class SpawnTrail : public OrvikBehaviour {
public:
    // Call it once, right after adding the component: until then the spacing is 0 and Spawn does
    // nothing. Distances count from where the projectile is now. The destruction handler covers
    // the stretch flown since the last frame.
    void Begin(GameObject* original, float spacing) {
        m_original = original;
        m_spacing = spacing;
        m_last = transform()->Position();
        projectile()->OnDestruction.Add<&SpawnTrail::HandleDestruction>(this);
    }
    void EachFrame() override { Spawn(); }

private:
    void HandleDestruction(Projectile*) { Spawn(); }

    // Walks from the last mark to the present position in whole steps and keeps the remainder for
    // the next call. With a spacing of 1 and a flight of 2.5, effects come at 1 and 2, m_last
    // stays half a unit behind, and the next call counts that half too. So the spacing doesn't
    // depend on the frame rate.
    void Spawn() {
        constexpr float kDamage = 5, kRadius = 0.5f, kScatter = 0.25f;
        constexpr Vector2 kOffset(-0.5f, -1);
        // Without this a moving projectile would never leave the loop: a spacing of 0 keeps
        // distance as it is, and a negative one makes it grow.
        if (m_spacing <= 0) return;
        Vector2 way = Vector2(transform()->Position()) - m_last;
        Vector2 step = way.Normalized() * m_spacing;
        for (float distance = way.Magnitude(); distance > m_spacing; distance -= m_spacing) {
            m_last += step;
            // Scatter and offset go into the spot only, not into m_last, so they don't add up
            // along the trail.
            Vector3 spot = m_last + Random::InsideUnitCircle() * kScatter + kOffset;
            SpawnManager::SpawnVFX(m_original, spot);
            // Damage is dealt once, as the effect appears, around the same scattered spot.
            Exploder::DoRadialDamage(kDamage, spot, kRadius, false, true);
        }
    }

    Ref<GameObject> m_original;
    float m_spacing = 0;
    Vector2 m_last;
};
CLASS(SpawnTrail, OrvikBehaviour);

// Ten independent effects; one chance decides on all that are switched on. Distances are units, times seconds.
class ComplexProjectileModifier : public PassiveItem {
public:
    // Compared with a random number for each shot. With NormalizeAcrossFireRate it still counts
    // when the owner has no current gun.
    float ActivationChance = 1;
    // Instead of the chance, a number of activations by time.
    bool NormalizeAcrossFireRate = false;
    // Turned into a chance per shot from the gun's rate, so that fast and slow guns set off the
    // effects about equally often.
    float ActivationsPerSecond = 1;
    float MinActivationChance = 0.05f;
    // Has a say only together with NormalizeAcrossFireRate, and only while the owner's current
    // room is a boss room.
    bool UsesAlternateActivationChanceInBossRooms = false;
    float BossActivationsPerSecond = 1;

    bool AddsChainLightning = false;
    Ref<GameObject> ChainLightningVFX;
    CoreDamageTypes ChainLightningDamageTypes = CoreDamageTypes::None;
    float ChainLightningMaxLinkDistance = 15;
    float ChainLightningDamagePerHit = 6;
    float ChainLightningDamageCooldown = 1;
    Ref<GameObject> ChainLightningDispersalParticles;
    float ChainLightningDispersalDensity = 0;
    float ChainLightningDispersalMinCoherence = 0;
    float ChainLightningDispersalMaxCoherence = 0;

    bool AddsExplosino = false;
    // The leading :: is needed because the member has the same name as its type and hides it
    // inside the class.
    Ref<::ExplosionData> ExplosionData;

    bool UsesChanceForAdditionalProjectile = false;  // a shadow follows the shot

    // Fragments where a shot ends; the slower the gun, the more.
    bool AddsSpawnProjectileModifier = false;
    bool SpawnProjectileInheritsApperance = false;
    float SpawnProjectileScaleModifier = 1;
    // The fixed number, used when ScaleSpawnsByFireRate is off or there is no gun to measure.
    int NumberToSpawnOnCollision = 3;
    Ref<Projectile> CollisionSpawnProjectile;
    bool ScaleSpawnsByFireRate = false;
    int MinFlakSpawns = 2;
    int MaxFlakSpawns = 8;
    // At this rate or below a gun counts as slowest and gets the most fragments; at
    // MaxFlakFireRate or above it gets the fewest.
    float MinFlakFireRate = 0.25f;
    float MaxFlakFireRate = 2;

    bool AddsChanceToBlank = false;
    float BlankRadius = 5;

    bool AddsTrailedSpawn = false;
    Ref<GameObject> TrailedObjectToSpawn;
    // Zero or less leaves no trail at all.
    float TrailedObjectSpawnDistance = 1;

    // Decided by a draw of its own before the shot exists, apart from the one in
    // PostProcessProjectile.
    bool AddsCriticalChance = false;
    Ref<Projectile> CriticalProjectile;

    bool AddsVesperonModifier = false;
    Ref<VesperonModifier> VesperonSourceModifier;

    bool AddsHungryBullets = false;
    float HungryRadius = 1.5f;
    float DamagePercentGainPerSnack = 0.25f;
    float HungryMaxMultiplier = 3;
    int MaximumBulletsEaten = 10;

    // A line of explosions goes on from whom a shot kills.
    bool AddsLinearChainExplosionOnKill = false;
    // The explosions start at even intervals of duration / number, so the last one comes one
    // interval before the end: with the defaults at 0.8 seconds.
    float LCEChainDuration = 1;
    float LCEChainDistance = 10;
    int LCEChainNumExplosions = 5;
    Ref<::ExplosionData> LinearChainExplosionData;

    void EnableEffect(PlayerController* player) override;

private:
    void PostProcessProjectile(Projectile* projectile, float effectChanceScalar);
    void PostProcessBeam(BeamController* beam);
    void PostProcessBeamChanceTick(BeamController* beam);
    Projectile* HandlePreFireProjectileModifier(Gun* sourceGun, Projectile* sourceProjectile);

    float ChanceFor(const Projectile& projectile, const Gun* gun) const;
    bool IsFiredBackwards(const Projectile& projectile) const;

    void AddChainLightning(Projectile* projectile) const;
    void AddExplosion(Projectile* projectile) const;
    void AddFlak(Projectile* projectile, const Gun* gun);
    int CountFragments(const Gun* gun);
    void AddVesperon(Projectile* projectile) const;
    void AddHunger(Projectile* projectile) const;

    void HandleBlankOnDestruction(Projectile* projectile);
    void DoMicroBlank(Vector2 center);

    void HandleWillKillEnemy(Projectile* projectile, SpeculativeRigidbody* enemy);
    void HandleLinearChainBeamHitEnemy(Projectile* projectile, SpeculativeRigidbody* enemy, bool fatal);
    void BeginChain(SpeculativeRigidbody* enemy, Vector2 direction);
    Vector2 WayOn(const Projectile* projectile, const SpeculativeRigidbody* enemy) const;
    static bool ValidExplosionPosition(Vector2 position);
    static FreeRoutine HandleChainExplosion(Ref<ComplexProjectileModifier> item, Ref<SpeculativeRigidbody> enemy,
                                            Vector2 start, Vector2 direction);
};
// Lists all the public settings above, so a setting that is added or renamed there has to be
// changed here too.
CLASS(ComplexProjectileModifier, PassiveItem, ActivationChance, NormalizeAcrossFireRate, ActivationsPerSecond,
      MinActivationChance, UsesAlternateActivationChanceInBossRooms, BossActivationsPerSecond, AddsChainLightning,
      ChainLightningVFX, ChainLightningDamageTypes, ChainLightningMaxLinkDistance, ChainLightningDamagePerHit,
      ChainLightningDamageCooldown, ChainLightningDispersalParticles, ChainLightningDispersalDensity,
      ChainLightningDispersalMinCoherence, ChainLightningDispersalMaxCoherence, AddsExplosino, ExplosionData,
      UsesChanceForAdditionalProjectile, AddsSpawnProjectileModifier, SpawnProjectileInheritsApperance,
      SpawnProjectileScaleModifier, NumberToSpawnOnCollision, CollisionSpawnProjectile, ScaleSpawnsByFireRate,
      MinFlakSpawns, MaxFlakSpawns, MinFlakFireRate, MaxFlakFireRate, AddsChanceToBlank, BlankRadius, AddsTrailedSpawn,
      TrailedObjectToSpawn, TrailedObjectSpawnDistance, AddsCriticalChance, CriticalProjectile, AddsVesperonModifier,
      VesperonSourceModifier, AddsHungryBullets, HungryRadius, DamagePercentGainPerSnack, HungryMaxMultiplier,
      MaximumBulletsEaten, AddsLinearChainExplosionOnKill, LCEChainDuration, LCEChainDistance, LCEChainNumExplosions,
      LinearChainExplosionData);

// Hooks the item into the player's shots and beams. The pre-fire handler doesn't look at
// AddsCriticalChance itself, so it may be hooked up only when that is on; otherwise it could swap
// a shot for a CriticalProjectile that was never set.
void ComplexProjectileModifier::EnableEffect(PlayerController* player) {
    Subscribe<&ComplexProjectileModifier::PostProcessProjectile>(player->PostProcessProjectile);
    Subscribe<&ComplexProjectileModifier::PostProcessBeam>(player->PostProcessBeam);
    Subscribe<&ComplexProjectileModifier::PostProcessBeamChanceTick>(player->PostProcessBeamChanceTick);
    if (AddsCriticalChance)
        Subscribe<&ComplexProjectileModifier::HandlePreFireProjectileModifier>(player->OnPreFireProjectileModifier);
}

// --- Chances ---

float ComplexProjectileModifier::ChanceFor(const Projectile& projectile, const Gun* gun) const {
    // With this synergy a shot fired away from the aim gets its shadow for certain. The check
    // comes before the fire rate is looked at, and the result of 1 holds for the item's other
    // effects on that shot too.
    if (UsesChanceForAdditionalProjectile && m_owner->HasActiveBonusSynergy(CustomSynergyType::SHADOW_BACKUP) &&
        IsFiredBackwards(projectile))
        return 1;
    if (!NormalizeAcrossFireRate || !gun) return ActivationChance;
    const RoomHandler* room = m_owner->CurrentRoom();
    // The room may be null, so it is tested before its area is read.
    bool isAtBoss = UsesAlternateActivationChanceInBossRooms && room &&
                    room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
    // One result serves all the effects, so switching on AddsChanceToBlank makes the others go by
    // pellets instead of shots as well.
    return FireRate::ChancePerShot(
        isAtBoss ? BossActivationsPerSecond : ActivationsPerSecond,
        AddsChanceToBlank ? FireRate::PelletsPerSecond(*gun) : FireRate::ShotsPerSecond(*gun), MinActivationChance);
}

// Compares the shot's heading with the way from the player's centre to the aim point. With the aim
// 4 units to the right, a shot to the left gives -4 and passes, while one straight up gives 0 and
// doesn't.
bool ComplexProjectileModifier::IsFiredBackwards(const Projectile& projectile) const {
    constexpr float kBackwards = -0.75f;
    Vector2 aim = Vector2(m_owner->unadjustedAimPoint) - m_owner->CenterPosition();
    return Vector2::Dot(projectile.transform()->Right(), aim) < kBackwards;
}

// Returns the projectile that is to be fired: the critical one if the draw succeeds, otherwise the
// one that was handed in, unchanged. Without a gun or without normalizing, the plain
// ActivationChance decides.
Projectile* ComplexProjectileModifier::HandlePreFireProjectileModifier(Gun* sourceGun, Projectile* sourceProjectile) {
    constexpr float kVorpalFactor = 0.25f;
    float chance = ActivationChance;
    if (NormalizeAcrossFireRate && sourceGun)
        chance =
            FireRate::ChancePerShot(ActivationsPerSecond, FireRate::PelletsPerSecond(*sourceGun), MinActivationChance);
    // Applied after ChancePerShot, so the result can end up below MinActivationChance: 0.05
    // becomes 0.0125.
    if (m_owner->HasActiveBonusSynergy(CustomSynergyType::VORPAL_BLADE)) chance *= kVorpalFactor;
    return Random::Value() < chance ? CriticalProjectile.Get() : sourceProjectile;
}

// --- What a shot gets ---

void ComplexProjectileModifier::PostProcessProjectile(Projectile* projectile, float) {
    // May be null: ChanceFor then falls back on ActivationChance, and CountFragments on the fixed
    // number.
    const Gun* gun = m_owner->CurrentGun();
    if (Random::Value() >= ChanceFor(*projectile, gun)) return;
    if (AddsChainLightning) AddChainLightning(projectile);
    if (AddsExplosino) AddExplosion(projectile);
    if (UsesChanceForAdditionalProjectile) m_owner->SpawnShadowBullet(projectile, true);
    if (AddsSpawnProjectileModifier) AddFlak(projectile, gun);
    if (AddsTrailedSpawn)
        projectile->gameObject()->AddComponent<SpawnTrail>()->Begin(TrailedObjectToSpawn, TrailedObjectSpawnDistance);
    if (AddsVesperonModifier) AddVesperon(projectile);
    if (AddsHungryBullets) AddHunger(projectile);
    if (AddsLinearChainExplosionOnKill)
        projectile->OnWillKillEnemy.Add<&ComplexProjectileModifier::HandleWillKillEnemy>(this);
    if (AddsChanceToBlank) projectile->OnDestruction.Add<&ComplexProjectileModifier::HandleBlankOnDestruction>(this);
}

// Unlike the explosion, Vesperon and hunger, this takes over a modifier that is already there and
// overwrites its settings, so the item that comes last wins.
void ComplexProjectileModifier::AddChainLightning(Projectile* projectile) const {
    auto* lightning = GetOrAddComponent<ChainLightningModifier>(projectile->gameObject());
    lightning->LinkVFXPrefab = ChainLightningVFX;
    lightning->damageTypes = ChainLightningDamageTypes;
    lightning->maximumLinkDistance = ChainLightningMaxLinkDistance;
    lightning->damagePerHit = ChainLightningDamagePerHit;
    lightning->damageCooldown = ChainLightningDamageCooldown;
    if (m_owner->HasActiveBonusSynergy(CustomSynergyType::TESLA_UNBOUND)) {
        lightning->CanChainToAnyProjectile = true;
        // The distance was set afresh just above, so a second pass over the same shot gives 45
        // again from the default 15, not 135.
        lightning->maximumLinkDistance *= 3;
    }
    // Set before the return, so that a reused modifier without particles here has them switched
    // off.
    lightning->UsesDispersalParticles = ChainLightningDispersalParticles != nullptr;
    if (!ChainLightningDispersalParticles) return;
    lightning->DispersalParticleSystemPrefab = ChainLightningDispersalParticles;
    lightning->DispersalDensity = ChainLightningDispersalDensity;
    lightning->DispersalMinCoherency = ChainLightningDispersalMinCoherence;
    lightning->DispersalMaxCoherency = ChainLightningDispersalMaxCoherence;
}

void ComplexProjectileModifier::AddExplosion(Projectile* projectile) const {
    // Whatever explosion the shot already has stays as it is, and a second item of this kind adds
    // nothing.
    if (projectile->GetComponent<ExplosiveModifier>()) return;
    auto* explosive = projectile->gameObject()->AddComponent<ExplosiveModifier>();
    explosive->doExplosion = true;
    explosive->explosionData = ExplosionData;
}

// Makes the shot burst into fragments where it hits or dies in the air. A shot has one spawner at
// most from here: if it brings its own, that one stays, and only the handling of what it spawns
// may change.
void ComplexProjectileModifier::AddFlak(Projectile* projectile, const Gun* gun) {
    constexpr int kFragmentsOfSpawned = 2;
    if (auto* spawner = projectile->GetComponent<SpawnProjModifier>()) {
        // Fragments don't break again: whoever has two such items would fill the room.
        spawner->PostprocessSpawnedProjectiles |= spawner->projectileToSpawnOnCollision != CollisionSpawnProjectile;
        return;
    }
    auto* flak = projectile->gameObject()->AddComponent<SpawnProjModifier>();
    flak->SpawnedProjectilesInheritAppearance = SpawnProjectileInheritsApperance;
    flak->SpawnedProjectileScaleModifier = SpawnProjectileScaleModifier;
    flak->SpawnedProjectilesInheritData = true;
    flak->spawnProjectilesOnCollision = true;
    flak->spawnProjecitlesOnDieInAir = true;
    flak->doOverrideObjectCollisionSpawnStyle = true;
    // A random start turns each burst differently.
    flak->startAngle = Random::Range(0, 180);
    // A shot that came from another of the player's shots gets just two fragments, whatever the
    // gun, which keeps the numbers from multiplying.
    flak->numberToSpawnOnCollison =
        projectile->SpawnedFromOtherPlayerProjectile ? kFragmentsOfSpawned : CountFragments(gun);
    flak->projectileToSpawnOnCollision = CollisionSpawnProjectile;
    flak->collisionSpawnStyle = SpawnProjModifier::CollisionSpawnStyle::FLAK_BURST;
}

// Places the gun between the slowest and the fastest rate and turns that into a number of
// fragments. A gun with three or more modules is judged by its barrels instead of its fire rate,
// since it already fills the air with each shot.
int ComplexProjectileModifier::CountFragments(const Gun* gun) {
    constexpr size_t kModulesOfOrdinaryGun = 2;
    constexpr float kModulesOfFastest = 5;
    if (!ScaleSpawnsByFireRate || !gun) return NumberToSpawnOnCollision;
    float rate = FireRate::ShotsPerSecond(*gun);
    const ProjectileVolleyData* volley = gun->Volley();
    if (volley && volley->projectiles.size() > kModulesOfOrdinaryGun) {
        int barrels = 0;
        // A mirrored module fires to both sides, so it counts as two barrels.
        for (const ProjectileModule* module : volley->projectiles) barrels += module->mirror ? 2 : 1;
        // Three barrels without mirrors give 3 / 5 = 0.6, which with the default rates stands for
        // 0.25 + 0.6 * 1.75 = 1.3 shots per second.
        rate = Mathf::Lerp(MinFlakFireRate, MaxFlakFireRate, static_cast<float>(barrels) / kModulesOfFastest);
    }
    MaxFlakSpawns = 5;
    // The ends are swapped on purpose, so that the slowest rate gives 1 and the fastest 0. The 1.3
    // from above gives 0.7 / 1.75 = 0.4, and the number of fragments then lies 0.4 of the way from
    // MinFlakSpawns to MaxFlakSpawns.
    float slowness = Mathf::InverseLerp(MaxFlakFireRate, MinFlakFireRate, rate);
    return Mathf::RoundToInt(
        Mathf::Lerp(static_cast<float>(MinFlakSpawns), static_cast<float>(MaxFlakSpawns), slowness));
}

// Copies the settings of the source modifier onto a new one on the shot. VesperonSourceModifier
// must be set whenever AddsVesperonModifier is on, as it is read without a check.
void ComplexProjectileModifier::AddVesperon(Projectile* projectile) const {
    if (projectile->GetComponent<VesperonModifier>()) return;
    auto* vesperon = projectile->gameObject()->AddComponent<VesperonModifier>();
    vesperon->chanceToDevolve = VesperonSourceModifier->chanceToDevolve;
    vesperon->VesperonHierarchy = VesperonSourceModifier->VesperonHierarchy;
    vesperon->EnemyGuidsToIgnore = VesperonSourceModifier->EnemyGuidsToIgnore;
}

void ComplexProjectileModifier::AddHunger(Projectile* projectile) const {
    // The first one stays, so several such items don't stack their hunger on one shot.
    if (projectile->GetComponent<HungryProjectileModifier>()) return;
    auto* hunger = projectile->gameObject()->AddComponent<HungryProjectileModifier>();
    hunger->HungryRadius = HungryRadius;
    hunger->DamagePercentGainPerSnack = DamagePercentGainPerSnack;
    hunger->MaxMultiplier = HungryMaxMultiplier;
    hunger->MaximumBulletsEaten = MaximumBulletsEaten;
}

// --- Beams ---

void ComplexProjectileModifier::PostProcessBeamChanceTick(BeamController* beam) {
    if (Random::Value() < ActivationChance) beam->ChanceBasedShadowBullet = true;
}

// No draw is made for beams here: each beam gets the chain when the effect is on. It listens to
// OnHitEnemy, which also reports hits that don't kill, so the handler sorts those out.
void ComplexProjectileModifier::PostProcessBeam(BeamController* beam) {
    if (AddsLinearChainExplosionOnKill && beam && beam->projectile())
        beam->projectile()->OnHitEnemy.Add<&ComplexProjectileModifier::HandleLinearChainBeamHitEnemy>(this);
}

// --- The small blank ---

void ComplexProjectileModifier::HandleBlankOnDestruction(Projectile* projectile) {
    // Runs when the shot ends, which can be long after it was fired, so the owner is checked anew;
    // DoMicroBlank hands him on.
    if (m_owner && projectile) DoMicroBlank(projectile->SafeCenter());
}

void ComplexProjectileModifier::DoMicroBlank(Vector2 center) {
    constexpr float kSpeed = 20, kDistortionRadius = 3, kPushForce = 3, kPushRadius = 3, kKnockbackForce = 30,
                    kKnockbackRadius = 3, kTimeAtMaxRadius = 0.25f;
    // Posted on the item's object rather than on the shot, which is just being destroyed.
    Audio::Post("Play_OBJ_silenceblank_small_01", gameObject());
    // The blank gets an object of its own, so it doesn't hang on the shot that caused it.
    GameObject::Create("silencer")
        ->AddComponent<SilencerInstance>()
        ->TriggerSilencer(center, kSpeed, BlankRadius, OrvikResources::Load("Global VFX/BlankVFX_Ghost"), 0,
                          kDistortionRadius, kPushForce, kPushRadius, kKnockbackForce, kKnockbackRadius,
                          kTimeAtMaxRadius, m_owner);
}

// --- The line of explosions ---

void ComplexProjectileModifier::HandleWillKillEnemy(Projectile* projectile, SpeculativeRigidbody* enemy) {
    if (enemy) BeginChain(enemy, WayOn(projectile, enemy));
}

void ComplexProjectileModifier::HandleLinearChainBeamHitEnemy(Projectile* projectile, SpeculativeRigidbody* enemy,
                                                              bool fatal) {
    // A beam hits again and again; only the hit that kills may start a chain.
    if (!fatal || !enemy) return;
    const auto* beam = projectile ? projectile->GetComponent<BasicBeamController>() : nullptr;
    // For a beam its own direction is preferred to the velocity of its projectile.
    BeginChain(enemy, beam ? beam->Direction.Normalized() : WayOn(projectile, enemy));
}

// Finds the direction in which the chain goes on, from the best source at hand: the shot's flight,
// then the last damage the enemy took, then where the owner faces. The result may be zero or not
// of length 1; BeginChain deals with both. The enemy must not be null, which both callers check.
Vector2 ComplexProjectileModifier::WayOn(const Projectile* projectile, const SpeculativeRigidbody* enemy) const {
    if (projectile) return projectile->LastVelocity.Normalized();
    if (enemy->healthHaver()) return enemy->healthHaver()->lastIncurredDamageDirection;
    return m_owner ? OrvikMathCollege::DegreesToVector(m_owner->FacingDirection()) : Vector2();
}

void ComplexProjectileModifier::BeginChain(SpeculativeRigidbody* enemy, Vector2 direction) {
    constexpr float kNoDirection = 0.05f;
    // Taken now as a plain position, because the enemy is about to die and the routine goes on
    // after that.
    Vector2 start = enemy->aiActor() ? enemy->aiActor()->CenterPosition() : Vector2(enemy->transform()->Position());
    Log::Message("[HandleWillKillEnemy] startPosition:({0}, {1})", start.x, start.y);
    // Without a usable direction the line goes off at random. The normalizing below gives it full
    // length again, so the distances hold.
    if (direction.Magnitude() < kNoDirection) direction = Random::InsideUnitCircle();
    // It runs on the dungeon, so it depends neither on the shot nor on the dying enemy to carry it
    // on.
    GameManager::Instance()->Dungeon()->StartRoutine(HandleChainExplosion(this, enemy, start, direction.Normalized()));
}

// Places outside the map have no cell and count as blocked, just like walls.
bool ComplexProjectileModifier::ValidExplosionPosition(Vector2 position) {
    const CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(ToIntVector2(position));
    return cell && cell->type != CellType::WALL;
}

// It leads to the next enemy who stands about there, and stops before a wall, where the rest goes off.
FreeRoutine ComplexProjectileModifier::HandleChainExplosion(Ref<ComplexProjectileModifier> item,
                                                            Ref<SpeculativeRigidbody> enemy, Vector2 start,
                                                            Vector2 direction) {
    // Passed to the search as the allowed deviation from the direction, and used below as the
    // distance an enemy must be within.
    constexpr float kTolerance = 35, kReach = 20;
    int count = item->LCEChainNumExplosions;
    float duration = item->LCEChainDuration;
    Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // The search only turns the line. Its length stays LCEChainDistance, even if the enemy found
    // is farther off or nearer than that.
    if (const RoomHandler* room = dungeon->GetRoomFromPosition(ToIntVector2(start))) {
        float distance = 0;
        // Handed to the search as the one to leave out; otherwise the dying enemy, who stands at
        // the start, could be found as the nearest.
        const AIActor* killed = enemy ? enemy->aiActor() : nullptr;
        const AIActor* next = room->GetNearestEnemyInDirection(start, direction, kTolerance, distance, true, killed);
        if (next && distance < kReach) direction = (next->CenterPosition() - start).Normalized();
    }
    // If the very first step meets a wall, all the explosions go off at the start.
    Vector2 lastValid = start;
    bool hitWall = false;
    // Lives outside the lambda, as do hitWall and lastValid, because they must keep their values
    // from one frame to the next.
    int index = 0;
    co_await Over(duration, [&](float part, float elapsed) {
        // A loop rather than a single test, so that a long frame catches up: with the defaults the
        // explosions are due at 0, 0.2, 0.4, 0.6 and 0.8 seconds, and a frame from 0.1 to 0.5 sets
        // off two. A duration of 0 sets off all at once, and a count of 0 none, without reaching
        // the division.
        for (; index < count && elapsed >= static_cast<float>(index) * duration / static_cast<float>(count); ++index) {
            // Counted from index + 1, so the first one is already a step away from the killed
            // enemy and the last at the full distance: 2, 4, 6, 8 and 10 units with the defaults.
            float way = static_cast<float>(index + 1) / static_cast<float>(count);
            Vector2 position = start + direction * (item->LCEChainDistance * way);
            // Once true it stays true, so the line can't go on behind a thin wall.
            hitWall = hitWall || !ValidExplosionPosition(position);
            if (!hitWall) lastValid = position;
            Exploder::Explode(lastValid, item->LinearChainExplosionData, direction);
        }
    });
}
}  // namespace
