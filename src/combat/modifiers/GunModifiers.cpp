// Small components, each with one job, that content puts on guns and projectiles.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/FleePlayerData.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/SpawnManager.h"

namespace {
// --- On guns ---

// Now and then fires something much better.
class MassiveCriticalModifier : public Component {
public:
    float ActivationChance = 0.01f;
    Ref<Projectile> ReplacementProjectile;

    void WhenCreated() override {
        auto* gun = GetComponent<Gun>();
        gun->OnPreFireProjectileModifier.Add<&MassiveCriticalModifier::HandleProjectileReplacement>(this);
        gun->PostProcessProjectile.Add<&MassiveCriticalModifier::MarkCritical>(this);
    }

private:
    // Rolls once for each call and keeps the result, because the shot to be marked only arrives
    // later, in MarkCritical.
    Projectile* HandleProjectileReplacement(Gun*, Projectile* sourceProjectile, ProjectileModule*) {
        m_isCritical = Random::Value() <= ActivationChance;
        return m_isCritical ? ReplacementProjectile.Get() : sourceProjectile;
    }
    void MarkCritical(Projectile* shot) {
        // The exchange uses the roll up, so a further shot without a roll of its own isn't marked.
        if (std::exchange(m_isCritical, false)) shot->IsCritical = true;
    }

    bool m_isCritical = false;  // the shot that is being fired
};
CLASS(MassiveCriticalModifier, Component, ActivationChance, ReplacementProjectile);

// The oldest shots end when there are too many.
class MaxNumberAliveModifier : public Component {
public:
    // At 0 even the shot that has just been fired ends at once.
    int MaxNumberAlive = 0;

    void WhenStarted() override {
        GetComponent<Gun>()->PostProcessProjectile.Add<&MaxNumberAliveModifier::HandleProjectileFired>(this);
    }

private:
    // The new shot joins the list before the count is checked. With a limit of 2 and A and B in
    // flight, firing C makes three, and A ends.
    void HandleProjectileFired(Projectile* shot) {
        m_aliveProjectiles.emplace_back(shot);
        // A shot that is over may be inactive instead of gone, so both are cleared out before
        // counting. Otherwise they would push out shots still in flight.
        std::erase_if(m_aliveProjectiles, [](const Ref<Projectile>& p) { return !p || !p->gameObject()->IsActive(); });
        while (std::ssize(m_aliveProjectiles) > MaxNumberAlive) {
            // A copy, since erasing would leave a reference to the front dangling. It leaves the
            // list before it dies, so the list is in order should its end set off another shot.
            Ref<Projectile> oldest = m_aliveProjectiles.front();
            m_aliveProjectiles.erase(m_aliveProjectiles.begin());
            oldest->DieInAir();
        }
    }

    std::vector<Ref<Projectile>> m_aliveProjectiles;  // the oldest first
};
CLASS(MaxNumberAliveModifier, Component, MaxNumberAlive);

// Enemies in front of it flee.
class ScareEnemiesModifier : public Component {
public:
    // One object shared by all the enemies it scares, so changing its Player changes it for them
    // all at once.
    Ref<FleePlayerData> FleeData = New<FleePlayerData>();
    float ConeAngle = 45;  // degrees to either side
    bool OnlyFearDuringReload = false;

    void EachFrame() override {
        const Gun* gun = GetComponent<Gun>();
        auto* player = As<PlayerController>(gun->CurrentOwner());
        if (!player || player->CurrentGun() != gun || !player->CurrentRoom()) return;
        FleeData->Player = player;
        // Written anew every frame for each enemy that qualifies, with null for those that aren't
        // scared, so an enemy stops fleeing once it is out of the cone or the reload is over.
        // Bosses are left alone.
        for (const AIActor* enemy : player->CurrentRoom()->ActiveEnemies())
            if (enemy && enemy->IsNormalEnemy && enemy->IsWorthShootingAt() && enemy->behaviorSpeculator() &&
                enemy->healthHaver() && !enemy->healthHaver()->IsBoss() && enemy->healthHaver()->IsAlive())
                enemy->behaviorSpeculator()->FleePlayerData = Scares(*gun, *player, *enemy) ? FleeData : nullptr;
    }
    void WhenDisabled() override { FleeData->Player = nullptr; }  // nobody fears what is put away

private:
    bool Scares(const Gun& gun, const PlayerController& player, const AIActor& enemy) const {
        // Seen from the middle of the player, not from the muzzle. With the gun at 90 degrees and
        // a ConeAngle of 45, an enemy at 130 is scared and one at 135 no longer is.
        float angle = ToAngle(enemy.CenterPosition() - player.CenterPosition());
        return OrvikMathCollege::AbsAngleBetween(gun.gunAngle, angle) < ConeAngle &&
               (!OnlyFearDuringReload || gun.IsReloading());
    }
};
CLASS(ScareEnemiesModifier, Component, FleeData, ConeAngle, OnlyFearDuringReload);

// Rolls dice for the length of the next burst.
class BurstVariatorGunModifier : public Component {
public:
    int NumDiceRolls = 2;
    int DiceMin = 1;
    int DiceMax = 6;

    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        m_gun->OnPostFired.Add<&BurstVariatorGunModifier::PostFired>(this);
    }

private:
    // Rolls when a burst is over, for the one after it, so the first burst still has the length
    // the gun came with. All burst modules get the same total, with the defaults 2 to 12.
    void PostFired(PlayerController*, Gun*) {
        if (m_gun->MidBurstFire()) return;
        int total = 0;
        for (int i = 0; i < NumDiceRolls; ++i) total += DiceRoll();
        if (m_gun->rawVolley)
            SetLength(*m_gun->rawVolley, total);
        else
            SetLength(m_gun->singleModule, total);
        // The modified volley has modules of its own to set, and gets the same total so that the
        // two agree.
        if (m_gun->modifiedVolley) SetLength(*m_gun->modifiedVolley, total);
    }
    // One is added so that DiceMax can come up as well.
    int DiceRoll() const { return Random::Range(DiceMin, DiceMax + 1); }
    void SetLength(const ProjectileVolleyData& volley, int shots) const {
        for (ProjectileModule* module : volley.projectiles) SetLength(module, shots);
    }
    // After a burst of 3 and a roll of 8, a counter left at 3 would look like a burst with five
    // shots to go. Set to 8, it reads as finished.
    void SetLength(ProjectileModule* module, int shots) const {
        if (module->shootStyle != ProjectileModule::ShootStyle::Burst) return;
        module->burstShotCount = shots;
        // The burst that has just ended isn't continued by a longer one.
        if (const Ref<ModuleShootData>* state = m_gun->RuntimeModuleData().Find(module))
            (*state)->numberShotsFiredThisBurst = shots;
    }

    Ref<Gun> m_gun;
};
CLASS(BurstVariatorGunModifier, Component, NumDiceRolls, DiceMin, DiceMax);

// --- On projectiles ---

// Leaves objects behind, one after the other.
class ProjectileSpawnedTrailModifier : public OrvikBehaviour {
public:
    Ref<GameObject> TrailPrefab;
    std::string spawnAudioEvent;
    Ref<Transform> InFlightSpawnTransform;  // where, instead of the middle
    Vector3 WorldSpaceSpawnOffset;
    float SpawnPeriod = 0;  // seconds

    void EachFrame() override {
        m_elapsed += OrvikTime::DeltaTime();
        if (m_elapsed <= SpawnPeriod) return;
        // Subtracting keeps the remainder, so the average pace holds: with a period of 0.5, 0.53
        // seconds leave 0.03 for the next. At most one object appears per frame, and a long frame
        // is made up for in those that follow.
        m_elapsed -= SpawnPeriod;
        // Without a transform of its own the projectile needs a rigidbody, whose centre is used.
        Vector3 place =
            InFlightSpawnTransform ? InFlightSpawnTransform->Position() : ToVector3ZisY(specRigidbody()->UnitCenter());
        SpawnManager::SpawnVFX(TrailPrefab, place + WorldSpaceSpawnOffset);
        if (!spawnAudioEvent.empty()) Audio::Post(spawnAudioEvent, gameObject());
    }

private:
    float m_elapsed = 0;
};
CLASS(ProjectileSpawnedTrailModifier, OrvikBehaviour, TrailPrefab, spawnAudioEvent, InFlightSpawnTransform,
      WorldSpaceSpawnOffset, SpawnPeriod);
}  // namespace
