/*
 * Runs an attack that brings new enemies into the summoner's room one at a time. Update checks the
 * limits and looks for a cell, UseSkill starts the effects and fixes the size of the batch, and
 * ContinuousUpdate then moves m_state on: a spawn whenever m_timer is out, a wait for the last
 * arrival's clip, a closing animation. PrepareSpawn has to succeed before each Summon, since it
 * leaves the prefab and the cell that Summon reads. EndContinuousUpdate undoes what UseSkill
 * switched on. Upkeep runs down the timer and prunes the list of summons on which
 * MaxSummonedAtOnce rests.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/Footprint.h"
#include "ai/Pathfinder.h"
#include "bosses/enemies/CrazedController.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"

ENUM(SummonEnemyBehaviorSelectionType, Random = 0, Ordered = 1);
ENUM(SummonEnemyBehaviorState, Idle = 0, Summoning = 1, WaitingForSummonAnim = 2, WaitingForPostAnim = 3);

// Calls other enemies into its room, one after the other.
class SummonEnemyBehavior : public BasicAttackBehavior {
public:
    using SelectionType = SummonEnemyBehaviorSelectionType;
    using State = SummonEnemyBehaviorState;

    bool DefineSpawnRadius = false;  // around itself, else anywhere on the screen
    // Measured from the centre of the summoner's ground collider to the centre of the cell, both
    // ends included; read only with DefineSpawnRadius.
    float MinSpawnRadius = 0;
    float MaxSpawnRadius = 0;
    // Limits; none when negative.
    int MaxRoomOccupancy = -1;
    int MaxSummonedAtOnce = -1;
    int MaxToSpawn = -1;  // in its life
    int NumToSpawn = 1;
    bool KillSpawnedOnDeath = false;
    bool CrazeAfterMaxSpawned = false;
    // With 0.25 a draw of 0.1 makes a black phantom and one of 0.3 doesn't; from 1 up no draw is
    // made.
    float BlackPhantomChance = 0;
    std::vector<std::string> EnemeyGuids;
    // Ordered picks the guid at m_lifetimeSpawnCount, so it goes on from attack to attack instead
    // of starting over. The list then needs an entry for each spawn, as at throws past its end; a
    // MaxToSpawn from 1 to the length of the list stays within it.
    SelectionType selectionType = SelectionType::Random;
    Ref<GameObject> OverrideCorpse;
    float SummonTime = 0;  // before each
    bool DisableDrops = true;
    bool HideGun = false;
    bool StopDuringAnimation = true;
    std::string SummonAnim;
    std::string PostSummonAnim;
    std::string SummonVfx;
    std::string TargetVfx;
    bool TargetVfxLoops = true;
    bool ManuallyDefineRoom = false;
    // In the same coordinates as the room's cells, since PrepareSpawn compares them directly.
    Vector2 roomMin;
    Vector2 roomMax;

    void Start() override {
        BasicAttackBehavior::Start();
        m_crazeBehavior = m_aiActor->GetComponent<CrazedController>();
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_timer);
        if (MaxToSpawn > 0 && m_lifetimeSpawnCount >= MaxToSpawn && CrazeAfterMaxSpawned && m_crazeBehavior)
            m_crazeBehavior->GoCrazed();
        // LiveSummons is just the length of this list, so the dead have to leave it here before
        // MaxSummonedAtOnce lets others come.
        std::erase_if(m_allSpawnedActors, [](const Ref<AIActor>& actor) {
            return !actor || !actor->healthHaver() || actor->healthHaver()->IsDead();
        });
    }

    // Whoever has changed sides calls nobody, since those would still be foes.
    bool IsReady() override {
        return m_aiActor->CanTargetPlayers() && !(MaxToSpawn >= 1 && m_lifetimeSpawnCount >= MaxToSpawn) &&
               !(MaxSummonedAtOnce >= 1 && LiveSummons() >= MaxSummonedAtOnce) && BasicAttackBehavior::IsReady();
    }

    BehaviorResult Update() override {
        BehaviorResult result = BasicAttackBehavior::Update();
        if (result != BehaviorResult::Continue || !IsReady()) return result;
        if (MaxRoomOccupancy >= 0 && Occupancy() >= MaxRoomOccupancy) return BehaviorResult::Continue;
        // A trial search: without a cell the attack doesn't start, and no animation is played.
        // UseSkill searches again and replaces this choice.
        UseSkill6();
        if (!m_spawnCell) return BehaviorResult::Continue;
        UseSkill();
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        switch (m_state) {
            // Idle means that UseSkill's own search found no cell and returned before it set a
            // state, so the attack ends at once.
            case State::Idle: return ContinuousBehaviorResult::Finished;
            case State::Summoning: return m_timer <= 0 ? Summoning() : ContinuousBehaviorResult::Continue;
            case State::WaitingForSummonAnim:
                return IsArriving() ? ContinuousBehaviorResult::Continue : PlayPostSummonAnim();
            case State::WaitingForPostAnim: break;
        }
        return m_aiAnimator->IsPlaying(PostSummonAnim) ? ContinuousBehaviorResult::Continue
                                                       : ContinuousBehaviorResult::Finished;
    }

    // Has to work from whichever state the attack ends in, so it reverses everything UseSkill may
    // have started. The cooldowns are updated here and not in UseSkill, which makes them count
    // from the end of the attack.
    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        if (!SummonAnim.empty()) m_aiAnimator->EndAnimationIf(SummonAnim);
        if (!PostSummonAnim.empty()) m_aiAnimator->EndAnimationIf(PostSummonAnim);
        if (!SummonVfx.empty()) m_aiAnimator->StopVfx(SummonVfx);
        if (!TargetVfx.empty() && TargetVfxLoops) m_aiAnimator->StopVfx(TargetVfx);
        ToggleGun(true);
        if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(false, kReason);
        m_state = State::Idle;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void OnActorPreDeath() override {
        constexpr float kMoreThanEnough = 10000;
        BasicAttackBehavior::OnActorPreDeath();
        if (!KillSpawnedOnDeath) return;
        // Goes through a copy, so that the loop stays valid should a death change the list.
        for (const Ref<AIActor>& actor : std::vector(m_allSpawnedActors))
            if (actor && actor->healthHaver()->IsAlive())
                actor->healthHaver()->ApplyDamage(kMoreThanEnough, {}, "Summoner Death", CoreDamageTypes::None,
                                                  DamageCategory::Unstoppable);
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill6() {
        TellPeer<&SummonEnemyBehavior::UseSkill6>();
        PrepareSpawn();
    }

    void UseSkill() {
        TellPeer<&SummonEnemyBehavior::UseSkill>();
        PrepareSpawn();
        if (!m_spawnCell) return;
        if (!SummonAnim.empty()) {
            m_aiAnimator->PlayUntilFinished(SummonAnim, true);
            // The gun is hidden and the path dropped only when there is a SummonAnim to stand
            // still for.
            if (StopDuringAnimation) {
                ToggleGun(false);
                m_aiActor->ClearPath();
            }
        }
        if (!SummonVfx.empty()) m_aiAnimator->PlayVfx(SummonVfx);
        ShowTarget();
        m_spawnCount = 0;
        m_timer = SummonTime;
        if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(true, kReason);
        m_numToSpawn = NumToSpawn;
        // Each limit can only lower the batch: with NumToSpawn 3, MaxRoomOccupancy 6 and 4 enemies
        // present, 2 come; with MaxToSpawn 10 and 9 already called, 1. Deaths during the attack
        // don't raise it again.
        if (MaxRoomOccupancy >= 0) m_numToSpawn = std::min(m_numToSpawn, MaxRoomOccupancy - Occupancy());
        if (MaxSummonedAtOnce >= 0) m_numToSpawn = std::min(m_numToSpawn, MaxSummonedAtOnce - LiveSummons());
        if (MaxToSpawn >= 0) m_numToSpawn = std::min(m_numToSpawn, MaxToSpawn - m_lifetimeSpawnCount);
        m_state = State::Summoning;
    }

    // Runs once for each spawn, when m_timer is out. With m_numToSpawn 3 and SummonTime 0.5,
    // enemies come about 0.5, 1 and 1.5 seconds after UseSkill; the third makes 3 < 3 false and
    // goes on to the wait below. If there is no cell for the next one, the batch ends early in the
    // same way.
    ContinuousBehaviorResult Summoning() {
        TellPeer<&SummonEnemyBehavior::Summoning>();
        Summon();
        if (++m_spawnCount < m_numToSpawn) {
            PrepareSpawn();
            if (m_spawnCell) {
                // The old marker has to go first, or it would keep looping at the cell just used.
                if (!TargetVfx.empty() && TargetVfxLoops) m_aiAnimator->StopVfx(TargetVfx);
                ShowTarget();
                m_timer = SummonTime;
                return ContinuousBehaviorResult::Continue;
            }
        }
        // A looping clip would never end, and without an actor or a clip there is nothing to wait
        // for, so these cases go straight to the closing animation.
        m_spawnClip = m_spawnedActor ? m_spawnedActor->spriteAnimator()->currentClip.Get() : nullptr;
        if (!m_spawnClip || m_spawnClip->wrapMode == spkSpriteAnimationClipWrapMode::Loop) return PlayPostSummonAnim();
        m_state = State::WaitingForSummonAnim;
        return ContinuousBehaviorResult::Continue;
    }

private:
    static inline const std::string kReason = "SummonEnemyBehavior";

    int Occupancy() const { return m_aiActor->parentRoom->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All); }
    int LiveSummons() const { return static_cast<int>(m_allSpawnedActors.size()); }
    void ToggleGun(bool value) const {
        if (HideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, kReason);
    }
    // Reads m_spawnCell unchecked, so it may be called only after PrepareSpawn has found a cell.
    void ShowTarget() const {
        if (!TargetVfx.empty())
            m_aiAnimator->PlayVfx(TargetVfx, {}, {}, Pathfinder::GetClearanceOffset(*m_spawnCell, m_enemyClearance));
    }
    // Also false once the newcomer dies or turns to another clip, so that it can't hold up the
    // summoner.
    bool IsArriving() const {
        return m_spawnedActor && m_spawnedActor->healthHaver() && m_spawnedActor->healthHaver()->IsAlive() &&
               m_spawnedActor->spriteAnimator()->IsPlaying(m_spawnClip);
    }
    ContinuousBehaviorResult PlayPostSummonAnim() {
        if (PostSummonAnim.empty()) return ContinuousBehaviorResult::Finished;
        m_aiAnimator->PlayUntilFinished(PostSummonAnim);
        m_state = State::WaitingForPostAnim;
        return ContinuousBehaviorResult::Continue;
    }

    // Whom, and where.
    void PrepareSpawn() {
        // Cleared first, so that a missing prefab leaves it empty, the sign of failure that the
        // callers test.
        m_spawnCell.reset();
        m_enemyPrefab = EnemyDatabase::GetOrLoadByGuid(selectionType == SelectionType::Ordered
                                                           ? EnemeyGuids.at(m_lifetimeSpawnCount)
                                                           : OrvikUtility::RandomElement(EnemeyGuids));
        if (!m_enemyPrefab) return;
        m_enemyClearance = Footprint::SizeOf(*m_enemyPrefab);
        Footprint::ScreenCells screen = Footprint::ScreenCells::Of(*m_aiActor);
        Vector2 center = m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::Ground);
        // Asked for the cells of the whole footprint: a single one outside the rectangle rejects
        // the place.
        auto isOutside = [this](int x, int y) { return !IsWithin(IntVector2(x, y).ToVector2(), roomMin, roomMax); };
        auto isGood = [&](IntVector2 cell) {
            float distance = Vector2::Distance(cell.ToCenterVector2(), center);
            bool isNear = DefineSpawnRadius ? distance >= MinSpawnRadius && distance <= MaxSpawnRadius
                                            : screen.Contain(cell, m_enemyClearance);
            return isNear && !Footprint::HasTopWall(cell, m_enemyClearance) &&
                   !(ManuallyDefineRoom && Footprint::IsAny(cell, m_enemyClearance, isOutside));
        };
        m_spawnCell =
            m_aiActor->parentRoom->GetRandomAvailableCell(m_enemyClearance, m_enemyPrefab->PathableTiles, true, isGood);
    }

    void Summon() {
        // Counted before the spawn is known to have worked, so a failed one also uses up
        // MaxToSpawn and moves Ordered on.
        ++m_lifetimeSpawnCount;
        m_spawnedActor = AIActor::Spawn(m_enemyPrefab, *m_spawnCell, m_aiActor->parentRoom, false,
                                        AIActor::AwakenAnimationType::Spawn);
        if (!m_spawnedActor) return;
        if (m_spawnedActor->aiAnimator()) m_spawnedActor->aiAnimator()->PlayDefaultSpawnState();
        m_allSpawnedActors.push_back(m_spawnedActor);
        m_spawnedActor->CanDropCurrency = false;
        if (OverrideCorpse) m_spawnedActor->CorpseObject = OverrideCorpse;
        if (BlackPhantomChance > 0 && (BlackPhantomChance >= 1 || ::Random::Value() < BlackPhantomChance))
            m_spawnedActor->ForceBlackPhantom = true;
    }

    State m_state = State::Idle;
    Ref<AIActor> m_enemyPrefab;
    IntVector2 m_enemyClearance;
    std::optional<IntVector2> m_spawnCell;
    float m_timer = 0;
    Ref<AIActor> m_spawnedActor;
    Ref<spkSpriteAnimationClip> m_spawnClip;  // of the last one, when it came
    std::vector<Ref<AIActor>> m_allSpawnedActors;
    int m_numToSpawn = 0;
    int m_spawnCount = 0;  // of this attack
    // Raised by Summon alone and never lowered, so the dead still count towards MaxToSpawn.
    int m_lifetimeSpawnCount = 0;
    Ref<CrazedController> m_crazeBehavior;
};
CLASS(SummonEnemyBehavior, BasicAttackBehavior, DefineSpawnRadius, MinSpawnRadius, MaxSpawnRadius, MaxRoomOccupancy,
      MaxSummonedAtOnce, MaxToSpawn, NumToSpawn, KillSpawnedOnDeath, CrazeAfterMaxSpawned, BlackPhantomChance,
      EnemeyGuids, selectionType, OverrideCorpse, SummonTime, DisableDrops, HideGun, StopDuringAnimation, SummonAnim,
      PostSummonAnim, SummonVfx, TargetVfx, TargetVfxLoops, ManuallyDefineRoom, roomMin, roomMax);
