/*
 * While it is active, pulls nearby bullets that aren't a player's towards the owner, swallows the
 * closest and turns them into ammo for the gun in hand. DoEffect starts a cycle, EachFrameLate
 * moves the bullets and counts them, and BecomeInactive ends the cycle on timeout, item switch or
 * drop. The count of the cycle lives in m_totalAbsorbedDuringCycle; with the right synergy it is
 * paid back as a burst at the end.
 */
#include "combat/guns/Gun.h"
#include "combat/modifiers/ChainLightningModifier.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/active/BlackHoleDoer.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

namespace {
// Draws enemy bullets in and makes ammo of them.
class RelodestoneItem : public PlayerItem {
public:
    // Compared with a squared distance, so 10 reaches about 3.16 units. The pull formula divides
    // the plain distance by the same number.
    float EffectRadius = 10;  // squared
    float duration = 3;
    float GravitationalForce = 500;
    Ref<GameObject> ContinuousVFX;
    RadialBurstInterface RelodestarBurst;

    void OnItemSwitched(PlayerController* user) override {
        BecomeInactive();
        PlayerItem::OnItemSwitched(user);
    }
    // Only the effect is removed here; no burst is fired, unlike in BecomeInactive.
    void WhenDestroyed() override {
        if (m_instanceVFX) SpawnManager::Despawn(m_instanceVFX);
        PlayerItem::WhenDestroyed();
    }
    void EachFrameLate() override {
        if (Dungeon::IsGenerating || !IsActive() || !m_owner) return;
        int absorbed = 0;
        // Walks a copy, so the loop holds even if the list changes when a swallowed bullet dies.
        for (Projectile* projectile : std::vector(StaticReferenceManager::AllProjectiles()))
            if (projectile && projectile->specRigidbody())
                absorbed += AdjustRigidbodyVelocity(*projectile, m_owner->CenterPosition());
        // Counted even when no gun can take the ammo, so the burst at the end doesn't depend on
        // the gun.
        m_totalAbsorbedDuringCycle += absorbed;
        Gun* gun = m_owner->CurrentGun();
        if (absorbed > 0 && gun && gun->CanGainAmmo) gun->GainAmmo(absorbed);
        if (m_activeElapsed >= m_activeDuration) BecomeInactive();
    }

protected:
    void DoEffect(PlayerController* user) override {
        Audio::Post("Play_OBJ_ammo_suck_01", gameObject());
        // On this level the item makes its sound and nothing else: no cycle begins.
        if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES) return;
        m_owner = user;
        m_totalAbsorbedDuringCycle = 0;
        SetIsCurrentlyActive(true);
        m_activeElapsed = 0;
        m_activeDuration = duration;
        // The cycle is already running by now; without an effect it merely can't be seen.
        if (!ContinuousVFX) return;
        m_instanceVFX = SpawnManager::SpawnVFX(ContinuousVFX, user->CenterPosition());
        m_instanceVFX->transform()->SetParent(user->transform());
    }
    void OnPreDrop(PlayerController* user) override {
        BecomeInactive();
        PlayerItem::OnPreDrop(user);
    }

private:
    // May be called when nothing is active: the count is then 0, so no burst comes. The burst has
    // to come before the count is cleared, as GiveBack reads it.
    void BecomeInactive() {
        SetIsCurrentlyActive(false);
        if (m_totalAbsorbedDuringCycle > 0 && m_owner && m_owner->HasActiveBonusSynergy(CustomSynergyType::RELODESTAR))
            GiveBack();
        m_totalAbsorbedDuringCycle = 0;
        if (m_instanceVFX) SpawnManager::Despawn(m_instanceVFX);
        m_instanceVFX = nullptr;
    }
    void GiveBack() {
        constexpr int kMaxPerWave = 20;
        // Both divisions round up. 45 bullets make 64 / 20 = 3 waves of 47 / 3 = 15; 41 make 3
        // waves of 14, one bullet more than was swallowed. The count must be above 0, or there
        // would be no waves to divide by.
        int waves = (m_totalAbsorbedDuringCycle + kMaxPerWave - 1) / kMaxPerWave;
        int perWave = (m_totalAbsorbedDuringCycle + waves - 1) / waves;
        RelodestarBurst.MinToSpawnPerWave = RelodestarBurst.MaxToSpawnPerWave = perWave;
        RelodestarBurst.NumberWaves = waves;
        RelodestarBurst.TimeBetweenWaves = 1;
        RelodestarBurst.DoBurst(m_owner);
    }

    // How many bullets were swallowed: one or none.
    int AdjustRigidbodyVelocity(Projectile& projectile, Vector2 myCenter) const {
        constexpr float kSwallowed = 2;  // squared
        constexpr float kStill = 1e-10f;
        constexpr float kSlowest = 3;
        SpeculativeRigidbody* body = projectile.specRigidbody();
        Vector2 center = body->UnitCenter();
        float squared = SqrDistance(center, myCenter);
        if (squared >= EffectRadius || Is<PlayerController>(projectile.Owner())) return 0;
        if (auto* lightning = projectile.GetComponent<ChainLightningModifier>()) GameObject::Destroy(lightning);
        // Holds from the moment the bullet comes in reach; nothing here sets it back if the bullet
        // gets out again.
        projectile.collidesWithPlayer = false;
        // Such a projectile can't hit the player any more, but it keeps its own course and isn't
        // swallowed.
        if (projectile.GetComponent<BlackHoleDoer>()) return 0;
        Vector2 velocity = body->Velocity;
        if (velocity.SqrMagnitude() < kStill) {
            // A resting bullet is left where it is unless a script runs it; a scripted one gets a
            // first push of speed 3 towards the middle.
            if (!projectile.IsBulletScript) return 0;
            Vector2 inwards = myCenter - center;
            // Right at the middle there is no direction to take, so a random one stands in.
            if (inwards.SqrMagnitude() < kStill) inwards = {Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f)};
            velocity = inwards.Normalized() * kSlowest;
        }
        bool isSwallowed = squared < kSwallowed;
        if (isSwallowed) projectile.DieInAir();
        velocity = Accelerate(velocity, GetFrameAccelerationForRigidbody(center, myCenter, std::sqrt(squared)));
        body->Velocity = velocity;
        // The bullet now follows the velocity set here and not its script.
        projectile.RemoveBulletScriptControl();
        if (velocity.SqrMagnitude() >= kStill) {
            projectile.Direction = velocity.Normalized();
            // Keeps the bullet moving at 3 or more, so the slowdown in Accelerate can't bring it
            // to a halt. Body, Direction and Speed are set together so that they agree.
            projectile.Speed = std::max(kSlowest, velocity.Magnitude());
            body->Velocity = projectile.Direction * projectile.Speed;
            if (projectile.shouldRotate) projectile.transform()->SetEulerAngles({0, 0, ToAngle(projectile.Direction)});
        }
        return isSwallowed ? 1 : 0;
    }
    // Long frames count as short ones, so that nothing is flung past the middle.
    static Vector2 Accelerate(Vector2 velocity, Vector2 acceleration) {
        constexpr float kLongestStep = 0.02f;
        float time = OrvikTime::DeltaTime();
        // A frame of 0.05 s adds 0.02 s of pull and then scales the velocity by 0.4, so the bullet
        // covers the ground of a 0.02 s frame.
        velocity += acceleration * std::clamp(time, 0.0f, kLongestStep);
        return time > kLongestStep ? velocity * (kLongestStep / time) : velocity;
    }
    Vector2 GetFrameAccelerationForRigidbody(Vector2 unitCenter, Vector2 myCenter, float currentDistance) const {
        // The pull grows with the square of the nearness. With the default values, a bullet 2
        // units away has 1 - 2 / 10 = 0.8, so 0.64 * 500 = 320.
        float nearness = std::clamp(1 - currentDistance / EffectRadius, 0.0f, 1.0f);
        return (myCenter - unitCenter).Normalized() * (nearness * nearness * GravitationalForce);
    }

    Ref<PlayerController> m_owner;
    Ref<GameObject> m_instanceVFX;
    int m_totalAbsorbedDuringCycle = 0;
};
CLASS(RelodestoneItem, PlayerItem, EffectRadius, duration, GravitationalForce, ContinuousVFX, RelodestarBurst);
}  // namespace
