/*
 * A chicken companion that heals from each hit but counts them, and calls a swarm of small ones
 * when too many come close together. HandleDamaged adds to the count, EachFrame lets it decay, and
 * HandleAggro spreads the swarm over some seconds. Each small chicken gets the owner through
 * Initialize, looks for the nearest enemy once a second, flies at it and destroys itself after one
 * peck.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/math/Random.h"
#include "items/active/BattleStandardItem.h"
#include "items/allies/CompanionController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

namespace {
bool HasLuteBuff(const PlayerController* owner) {
    return owner && owner->CurrentGun() && owner->CurrentGun()->IsLuteCompanionBuff;
}

// A small chicken of the swarm: flies at an enemy, pecks it once, and is gone.
class MicroCuccoController : public OrvikBehaviour {
public:
    // In units per second: at 60 frames a second, 8 makes a step of about 0.13.
    float Speed = 8;
    float Damage = 4;

    void Initialize(PlayerController* owner) {
        // Has to be set before the search starts, which destroys the chicken when it finds no
        // owner.
        m_owner = owner;
        StartRoutine(FindTarget());
    }

    void EachFrame() override {
        constexpr float kReach = 0.5f;
        // Until the search has found someone, or when the target is destroyed, it stays where it
        // is.
        if (!m_target) return;
        Vector2 way = m_target->CenterPosition() - sprite()->WorldCenter();
        const char* clip = way.x > 0 ? "attack_right" : "attack_left";
        // Playing the clip again in each frame would hold it at its start.
        if (!spriteAnimator()->IsPlaying(clip)) spriteAnimator()->Play(clip);
        // Leaves at once, since Peck destroys this object and there is nothing left to move.
        if (way.Magnitude() < kReach) return Peck();
        transform()->SetPosition(transform()->Position() +
                                 Vector3(way.Normalized() * (Speed * OrvikTime::DeltaTime())));
    }

private:
    void Peck() {
        float damage = Damage;
        if (PassiveItem::IsFlagSetAtAll(ClassInfoOf<BattleStandardItem>) && HasLuteBuff(m_owner))
            damage *= BattleStandardItem::BattleStandardCompanionDamageMultiplier;
        if (m_target->healthHaver()) m_target->healthHaver()->ApplyDamage(damage, {}, "Cucco");
        gameObject()->Destroy();
    }

    // A nearer enemy found later replaces the target. When none is found, a target that still
    // exists is kept; without one the chicken goes. While the owner is in no room, it just waits
    // for the next second.
    Routine FindTarget() {
        while (m_owner) {
            if (const RoomHandler* room = m_owner->CurrentRoom()) {
                if (AIActor* nearest = FindNearest(*room)) m_target = nearest;
                if (!m_target) break;
            }
            co_await Seconds(1);
        }
        gameObject()->Destroy();
    }

    AIActor* FindNearest(const RoomHandler& room) const {
        AIActor* found = nullptr;
        float nearest = std::numeric_limits<float>::max();
        for (AIActor* enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
            // The body is checked here because the distance below is measured from its hit box.
            if (!enemy || !enemy->healthHaver() || enemy->healthHaver()->IsDead() || enemy->IsGone ||
                !enemy->specRigidbody() || !IsTargetOfAllies(*enemy))
                continue;
            float distance =
                Vector2::Distance(enemy->specRigidbody()->GetUnitCenter(ColliderType::HitBox), sprite()->WorldCenter());
            // Of two enemies equally far away, the first in the list is kept.
            if (distance >= nearest) continue;
            nearest = distance;
            found = enemy;
        }
        return found;
    }

    Ref<PlayerController> m_owner;
    Ref<AIActor> m_target;
};
CLASS(MicroCuccoController, OrvikBehaviour, Speed, Damage);

// The chicken that nobody should hit too often.
class CuccoController : public CompanionController {
public:
    // A hit counts as 2 with the battle standard or the lute buff, so 3 hits are enough then (2,
    // 4, 6) instead of 5.
    int HitsRequired = 5;
    float HitDecayTime = 5;  // until one hit is forgotten
    int NumToSpawn = 20;
    float SpawnDuration = 5;
    // For this many seconds after a swarm begins, hits are healed but not counted.
    float InternalCooldown = 0;
    Ref<GameObject> MicroCuccoPrefab;

    void WhenStarted() override { healthHaver()->OnDamaged.Add<&CuccoController::HandleDamaged>(this); }

    void EachFrame() override {
        CompanionController::EachFrame();
        m_elapsed += OrvikTime::DeltaTime();
        m_internalCooldown = std::max(0.0f, m_internalCooldown - OrvikTime::DeltaTime());
        if (m_elapsed <= HitDecayTime) return;
        // Subtracting keeps what is left over: 5.02 becomes 0.02, so the decay doesn't drift with
        // the frame rate. The clock runs on regardless of when the last hit came.
        m_elapsed -= HitDecayTime;
        m_numRecentHits = std::max(0, m_numRecentHits - 1);
    }

private:
    void HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) {
        // Comes before the cooldown check, so hits that don't count are healed as well.
        healthHaver()->FullHeal();
        if (m_internalCooldown > 0) return;
        Audio::Post("Play_PET_chicken_cluck_01", gameObject());
        bool isProud = PassiveItem::IsFlagSetAtAll(ClassInfoOf<BattleStandardItem>) || HasLuteBuff(m_owner);
        m_numRecentHits += isProud ? 2 : 1;
        if (m_numRecentHits >= HitsRequired) StartRoutine(HandleAggro());
    }

    Routine HandleAggro() {
        m_internalCooldown = InternalCooldown;
        aiAnimator()->PlayForDuration("angry", SpawnDuration);
        Audio::Post("Play_PET_chicken_summon_01", gameObject());
        // With the defaults this is 5 / 20, a chicken every 0.25 seconds.
        const float interval = SpawnDuration / static_cast<float>(NumToSpawn);
        float spawnTimer = 0;
        co_await Over(SpawnDuration, [&] {
            spawnTimer += OrvikTime::DeltaTime();
            // At most one chicken comes in a frame. The rest of the time is carried over, as 0.26
            // leaves 0.01 for the next one.
            if (spawnTimer > interval) {
                spawnTimer -= interval;
                SpawnMicroCucco();
            }
        });
    }

    // From beyond the edges of the screen.
    void SpawnMicroCucco() {
        const Camera* camera = GameManager::Instance()->MainCameraController()->Camera();
        // Normalizing moves the random point onto a circle around the camera. Its radius is twice
        // orthographicSize, which is half the height of the view: with a size of 9 the top edge is
        // 9 away and the chicken starts at 18.
        Vector2 place = Vector2(camera->transform()->Position()) +
                        Random::InsideUnitCircle().Normalized() * (2 * camera->orthographicSize);
        // Initialize has to follow, as it is what gives the chicken its owner and starts its
        // search.
        GameObject::Instantiate(MicroCuccoPrefab, place)->GetComponent<MicroCuccoController>()->Initialize(m_owner);
    }

    float m_elapsed = 0;
    int m_numRecentHits = 0;
    float m_internalCooldown = 0;
};
CLASS(CuccoController, CompanionController, HitsRequired, HitDecayTime, NumToSpawn, SpawnDuration, InternalCooldown,
      MicroCuccoPrefab);
}  // namespace
