/*
 * Keeps a count of how often players have returned a shot and lets it steer the whole rally. A
 * return by a player makes the shot faster and raises the count. When the shot then touches the
 * boss, the count is held against a limit for his health: below it he bats the shot back, from it
 * on the hit goes through. The physics callbacks pass their decisions back through the static
 * fields of PhysicsEngine.
 */
#include "actors/AIAnimator.h"
#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "combat/StickyFrictionManager.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/passive/PassiveReflectItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "world/effects/VFXPool.h"

// A boss's shot that players can bat back. It gets faster each time, and the boss returns it until it has lost enough
// health to be too slow. All lists go by how often players have returned the shot.
class VirereReflectProjectile : public OrvikBehaviour {
public:
    // Unlike the other lists this one goes by health: entry 0 is for 3 health, entry 2 for 1.
    std::vector<int> NumBounces;  // before it hits: at 3, 2 and 1 health
    std::vector<float> SpeedIncreases;
    std::vector<float> AnimSpeedMultipliers;
    std::vector<float> BossReflectSpreads;  // degrees
    std::vector<float> PlayerReflectFriction;
    std::vector<float> BossReflectFriction;
    VFXPool PlayerReflectVfx;

    void WhenCreated() override {
        projectile()->OnReflected.Add<&VirereReflectProjectile::OnReflected>(this);
        specRigidbody()->OnPreRigidbodyCollision.Add<&VirereReflectProjectile::OnPreRigidbodyCollision>(this);
        specRigidbody()->OnPreTileCollision.Add<&VirereReflectProjectile::OnPreTileCollision>(this);
    }
    void OnSpawned() override { m_playerReflects = 0; }
    // A negative scale stands for none here. Putting it back keeps the faster animation of one
    // flight out of the next.
    void OnDespawned() override { spriteAnimator()->OverrideTimeScale = -1; }

private:
    void StopTime(float length) const {
        StickyFrictionManager::Instance()->RegisterCustomStickyFriction(length, 0, false, true);
    }
    void PostDeflection() const { Audio::Post("Play_BOSS_virere_deflect_01", gameObject()); }

    void OnReflected(Projectile* shot) {
        if (!As<PlayerController>(shot->Owner())) return;
        float& animationSpeed = spriteAnimator()->OverrideTimeScale;
        // The factor needs a real scale to work on: -1 times 1.5 would stay negative and count as
        // none.
        if (animationSpeed < 0) animationSpeed = 1;
        // The three lookups come before the count goes up, so the first return uses entry 0. A
        // count past the end of a list makes at() throw, so the lists must cover the longest
        // rally.
        shot->Speed += SpeedIncreases.at(m_playerReflects);
        animationSpeed *= AnimSpeedMultipliers.at(m_playerReflects);
        PlayerReflectVfx.SpawnAtPosition(shot->SafeCenter());
        StopTime(PlayerReflectFriction.at(m_playerReflects));
        ++m_playerReflects;
        PostDeflection();
    }

    void OnPreRigidbodyCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* other, PixelCollider*) {
        const HealthHaver* health = other->healthHaver();
        if (!As<PlayerController>(projectile()->Owner()) || !health || !health->IsBoss()) return;
        Vector2 place =
            (other->GetUnitCenter(ColliderType::HitBox) + specRigidbody()->GetUnitCenter(ColliderType::HitBox)) / 2;
        auto show = [&](const std::string& name) {
            other->aiAnimator()->PlayUntilFinished(name, true);
            other->aiAnimator()->PlayVfx(name, {}, {}, place);
        };
        // With 2 health the index is 1. If that entry is 4, the boss returns the shot until
        // players have hit it four times. SkipCollision is left alone then, so the collision goes
        // on and the shot strikes him.
        if (m_playerReflects >= NumBounces.at(3 - Mathf::RoundToInt(health->GetCurrentHealth())))
            return show("big_hit");

        constexpr float kLeastSpeed = 2;
        PostDeflection();
        // The player's return has already raised the count, so minus 1 gives the entry that
        // belongs to it.
        PassiveReflectItem::ReflectBullet(projectile(), true, other->gameActor(), kLeastSpeed, 1, 1,
                                          BossReflectSpreads.at(m_playerReflects - 1));
        StopTime(BossReflectFriction.at(m_playerReflects - 1));
        show("deflect");
        // The shot has turned round, so this contact must not count as a hit.
        PhysicsEngine::SkipCollision = true;
        // Read after ReflectBullet, so that the rest of the physics step follows the new direction
        // and speed.
        PhysicsEngine::PostSliceVelocity = projectile()->Direction * projectile()->Speed;
    }

    // It flies before the faces of walls.
    void OnPreTileCollision(SpeculativeRigidbody*, PixelCollider*, PhysicsEngineTile* tile, PixelCollider*) {
        const DungeonData* floor = DungeonData::Current();
        if (floor && floor->isAnyFaceWall(tile->X, tile->Y)) PhysicsEngine::SkipCollision = true;
    }

    int m_playerReflects = 0;
};
CLASS(VirereReflectProjectile, OrvikBehaviour, NumBounces, SpeedIncreases, AnimSpeedMultipliers, BossReflectSpreads,
      PlayerReflectFriction, BossReflectFriction, PlayerReflectVfx);
