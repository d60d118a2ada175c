/*
 * Holds four independent attacks built on BasicAttackBehavior. Two finish within a single Update:
 * one shoots in a fixed direction, the other sets off guns held by separate hands. The other two
 * run on: one gives a warning and then spawns bullet patterns at chosen cells of the room, and one
 * charges, bursts into a fan of bullets and kills its own actor. In each of them Update lets the
 * base class go first and continues only if that returns Continue and the attack is ready. Steps
 * that the peer repeats call TellPeer before their own work.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/GunHandController.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Footprint.h"
#include "ai/Pathfinder.h"
#include "ai/ShootGunBehavior.h"
#include "bulletscript/BulletScriptSelector.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

// Fires the gun in one direction, whoever is there.
class IncrediblySimpleShootBehavior : public BasicAttackBehavior {
public:
    Vector2 ShootDirection{1, 0};
    ::WeaponType WeaponType = ::WeaponType::AIShooterProjectile;
    std::string OverrideBulletName;
    std::string OverrideAnimation;
    std::string OverrideDirectionalAnimation;

    // Fires and finishes in the same call, so the cooldown is set here and not in
    // EndContinuousUpdate. If both animations are named, the directional one wins.
    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        HandleAIShoot();
        if (!OverrideDirectionalAnimation.empty()) {
            // Without an AIAnimator the clip goes straight to the sprite animator, as a step of
            // its own that the peer repeats.
            if (m_aiAnimator)
                m_aiAnimator->PlayUntilFinished(OverrideDirectionalAnimation, true);
            else
                UseSkill();
        } else if (!OverrideAnimation.empty()) {
            if (m_aiAnimator)
                m_aiAnimator->PlayUntilFinished(OverrideAnimation);
            else
                UseSkill2();
        }
        UpdateCooldowns();
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

    void HandleAIShoot() {
        TellPeer<&IncrediblySimpleShootBehavior::HandleAIShoot>();
        m_aiShooter->ShootInDirection(ShootDirection, OverrideBulletName);
    }
    void UseSkill() {
        TellPeer<&IncrediblySimpleShootBehavior::UseSkill>();
        m_aiActor->spriteAnimator()->PlayForDuration(OverrideDirectionalAnimation, -1);
    }
    // Differs from UseSkill only in the clip. TellPeer is given no arguments, so the choice of the
    // clip has to lie in the step itself.
    void UseSkill2() {
        TellPeer<&IncrediblySimpleShootBehavior::UseSkill2>();
        m_aiActor->spriteAnimator()->PlayForDuration(OverrideAnimation, -1);
    }
};
CLASS(IncrediblySimpleShootBehavior, BasicAttackBehavior, ShootDirection, WeaponType, OverrideBulletName,
      OverrideAnimation, OverrideDirectionalAnimation);

// Fires guns that are held by hands of their own.
class GunHandBasicShootBehavior : public BasicAttackBehavior {
public:
    bool LineOfSight = true;
    bool FireAllGuns = false;  // else one of them
    std::vector<Ref<GunHandController>> GunHands;

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        // The hands are separate objects that were told to start firing, so a stun has to be
        // passed on to them.
        if (m_behaviorSpeculator->IsStunned()) CeaseFire();
    }

    // With one hand ready and one busy, the attack is ready unless FireAllGuns is set. Empty
    // references count as neither, and with no hands at all it is never ready.
    bool IsReady() override {
        auto isReady = [](const Ref<GunHandController>& hand) { return hand && hand->IsReady(); };
        auto isBusy = [](const Ref<GunHandController>& hand) { return hand && !hand->IsReady(); };
        return BasicAttackBehavior::IsReady() && std::ranges::any_of(GunHands, isReady) &&
               !(FireAllGuns && std::ranges::any_of(GunHands, isBusy));
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        return IsReady() ? UseSkill() : BehaviorResult::Continue;
    }

    // Looks for the target here and not in Update, so that a lost target or a blocked view also
    // stops hands that are still firing. That path leaves the cooldown alone, and the next Update
    // may try again.
    BehaviorResult UseSkill() {
        TellPeer<&GunHandBasicShootBehavior::UseSkill>();
        if (!m_aiActor->TargetRigidbody() || (LineOfSight && !m_aiActor->HasLineOfSightToTarget())) {
            CeaseFire();
            return BehaviorResult::Continue;
        }
        if (FireAllGuns) {
            for (GunHandController* hand : GunHands)
                if (hand) hand->StartFiring();
        } else if (GunHandController* hand = OrvikUtility::RandomElement(GunHands)) {
            hand->StartFiring();
        }
        UpdateCooldowns();
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

private:
    void CeaseFire() const {
        for (GunHandController* hand : GunHands)
            if (hand) hand->CeaseAttack();
    }
};
CLASS(GunHandBasicShootBehavior, BasicAttackBehavior, LineOfSight, FireAllGuns, GunHands);

// Casting is the warning that lasts for TellTime, Firing covers the shots after the first and the
// waits around them, and PostFire lasts as long as the closing animation.
ENUM(RemoteShootBehaviorState, Idle = 0, Casting = 1, Firing = 2, PostFire = 3);

// Lets patterns break out of the floor around its target.
class RemoteShootBehavior : public BasicAttackBehavior {
public:
    using State = RemoteShootBehaviorState;

    // When false, MinRadius and MaxRadius are ignored.
    bool DefineRadius = false;  // around the players
    float MinRadius = 0;
    float MaxRadius = 0;
    IntVector2 RemoteFootprint{1, 1};
    float TellTime = 0;
    BulletScriptSelector remoteBulletScript;
    float FireTime = 0;  // after the last one
    bool Multifire = false;
    int MinShots = 2;
    int MaxShots = 3;
    float MidShotTime = 0;
    // Takes effect only with a TellAnim, and HideGun in turn hides the gun only if this is set.
    bool StopDuringAnimation = true;
    std::string TellAnim;
    std::string TellVfx;
    std::string ShootVfx;
    std::string RemoteVfx;
    std::string PostFireAnim;
    bool HideGun = false;

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        // One timer serves the warning, the gaps between shots and the wait after the last one, as
        // these never overlap.
        DecrementTimer(m_timer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        // A trial run: without a free cell the attack doesn't begin, and nothing is sent to the
        // peer. UseSKill then makes the choice that counts.
        m_previousSpawnCells.clear();
        ChooseSpawnLocation();
        if (!m_spawnCell) return BehaviorResult::Continue;
        UseSKill();
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // Comes before the timer check because this state waits for the animation alone.
        if (m_state == State::PostFire)
            return m_aiAnimator->IsPlaying(PostFireAnim) ? ContinuousBehaviorResult::Continue
                                                         : ContinuousBehaviorResult::Finished;
        if (m_timer > 0) return ContinuousBehaviorResult::Continue;
        // The warning is over. Casting fires the first shot itself and sets the timer for what
        // follows, so the later shots go through Firing, one each time the timer runs out.
        if (m_state == State::Casting) {
            Casting();
            m_state = State::Firing;
        } else if (m_shotsRemaining > 0) {
            Firing();
        } else {
            // Reached when the last shot's FireTime has passed; without a closing animation the
            // attack is over.
            if (PostFireAnim.empty()) return ContinuousBehaviorResult::Finished;
            m_state = State::PostFire;
            m_aiAnimator->PlayUntilFinished(PostFireAnim);
        }
        return ContinuousBehaviorResult::Continue;
    }

    // Undoes whatever the attack may have started, in whichever state it ended, and only then
    // starts the cooldown. Each animation and effect is skipped if it has no name.
    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        for (const std::string& animation : {TellAnim, PostFireAnim})
            if (!animation.empty()) m_aiAnimator->EndAnimationIf(animation);
        for (const std::string& vfx : {TellVfx, ShootVfx, RemoteVfx})
            if (!vfx.empty()) m_aiAnimator->StopVfx(vfx);
        if (HideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(true, kReason);
        if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(false, kReason);
        m_state = State::Idle;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSKill() {
        TellPeer<&RemoteShootBehavior::UseSKill>();
        // Forgets the trial cell of Update, so that this choice may land on it again.
        m_previousSpawnCells.clear();
        ChooseSpawnLocation();
        if (!m_spawnCell) return;
        if (!TellAnim.empty()) {
            m_aiAnimator->PlayUntilFinished(TellAnim, true);
            if (StopDuringAnimation) {
                if (HideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(false, kReason);
                m_aiActor->ClearPath();
            }
        }
        if (!TellVfx.empty()) m_aiAnimator->PlayVfx(TellVfx);
        // The first shot falls when this runs out, whether or not a TellAnim is set or has
        // finished.
        m_timer = TellTime;
        if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(true, kReason);
        m_state = State::Casting;
    }

    void Casting() {
        TellPeer<&RemoteShootBehavior::Casting>();
        // The + 1 lets MaxShots itself come up: 2 and 3 give two or three shots. Has to be set
        // before Shoot, which counts it down.
        m_shotsRemaining = Multifire ? Random::Range(MinShots, MaxShots + 1) : 1;
        if (m_spawnCell && !ShootVfx.empty()) m_aiAnimator->PlayVfx(ShootVfx);
        Shoot();
    }

    void Firing() {
        TellPeer<&RemoteShootBehavior::Firing>();
        // Each further shot looks for a new cell, around where the target is by now.
        ChooseSpawnLocation();
        Shoot();
    }

private:
    // Given both when the gun is hidden or the actor held in place and when EndContinuousUpdate
    // reverses it, so the two sides must use the same text.
    static inline const std::string kReason = "SummonEnemyBehavior";

    void Shoot() {
        // Without a cell nothing appears, but the shot still counts and the timer is still set, so
        // the attack comes to its end even when the room has no cell left.
        if (m_spawnCell) {
            Vector2 place = Pathfinder::GetClearanceOffset(*m_spawnCell, RemoteFootprint);
            if (!RemoteVfx.empty()) m_aiAnimator->PlayVfx(RemoteVfx, {}, {}, place);
            SpawnManager::SpawnBulletScript(m_aiActor, remoteBulletScript, place);
        }
        // With three shots the count goes to 2 and 1, each followed by MidShotTime, and then to 0,
        // followed by FireTime.
        m_timer = --m_shotsRemaining > 0 ? MidShotTime : FireTime;
    }

    // On the screen, and each time another one.
    void ChooseSpawnLocation() {
        // Emptied first, so that a missing target or a failed search doesn't leave the previous
        // cell in use.
        m_spawnCell.reset();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return;
        std::vector<Vector2> centers = {target->GetUnitCenter(ColliderType::HitBox)};
        GameManager* game = GameManager::Instance();
        // The second player matters only if the target is a player too; the ring is then measured
        // around both.
        if (const auto* player = As<PlayerController>(m_aiActor->PlayerTarget.Get()); player && game->Is2PlayerMode())
            if (const PlayerController* other = game->GetOtherPlayer(player))
                centers.push_back(other->specRigidbody()->GetUnitCenter(ColliderType::HitBox));

        Footprint::ScreenCells screen = Footprint::ScreenCells::Of(*m_aiActor);
        auto isGood = [&](IntVector2 cell) {
            auto isInRing = [&](Vector2 center) {
                float distance = Vector2::Distance(cell.ToCenterVector2(), center);
                // With radii of 3 and 6, a cell 4 away from one player and 8 from the other is
                // refused, since all centres have to fit.
                return distance >= MinRadius && distance <= MaxRadius;
            };
            return screen.Contain(cell, m_aiActor->Clearance()) && !Footprint::HasTopWall(cell, RemoteFootprint) &&
                   (!DefineRadius || std::ranges::all_of(centers, isInRing)) &&
                   std::ranges::find(m_previousSpawnCells, cell) == m_previousSpawnCells.end();
        };
        // The room picks at random among the cells that pass the test; pits are allowed as well as
        // floor.
        m_spawnCell = m_aiActor->parentRoom->GetRandomAvailableCell(RemoteFootprint, CellTypes::FLOOR | CellTypes::PIT,
                                                                    false, isGood);
        // Remembered until the next attack, so that no two shots of one attack share a cell.
        if (m_spawnCell) m_previousSpawnCells.push_back(*m_spawnCell);
    }

    State m_state = State::Idle;
    std::optional<IntVector2> m_spawnCell;
    std::vector<IntVector2> m_previousSpawnCells;
    float m_timer = 0;
    int m_shotsRemaining = 0;
};
CLASS(RemoteShootBehavior, BasicAttackBehavior, DefineRadius, MinRadius, MaxRadius, RemoteFootprint, TellTime,
      remoteBulletScript, FireTime, Multifire, MinShots, MaxShots, MidShotTime, StopDuringAnimation, TellAnim, TellVfx,
      ShootVfx, RemoteVfx, PostFireAnim, HideGun);

// Bursts into a fan of bullets.
class SuicideShotBehavior : public BasicAttackBehavior {
public:
    // The attack doesn't start at this distance or nearer, measured to the aim point, which may
    // lead the target.
    float minRange = 0;
    float leadAmount = 0;
    std::string chargeAnim;
    int numBullets = 1;
    // The angle between neighbouring bullets, not the width of the whole fan.
    int degreesBetween = 0;
    std::string bulletBankName;
    bool suppressNormalDeath = false;
    bool invulnerableDuringAnimatoin = false;
    std::string fireVfx;

    void Start() override {
        BasicAttackBehavior::Start();
        const AIBulletBank::Entry* entry = m_aiActor->bulletBank()->GetBullet(bulletBankName);
        // The speed is looked up once and serves AimPoint. The entry's override wins over the
        // bullet object's own value; with neither it stays 0.
        if (entry && entry->OverrideProjectile)
            m_cachedProjectileSpeed = entry->ProjectileData.speed;
        else if (entry && entry->BulletObject)
            m_cachedProjectileSpeed = entry->BulletObject->GetComponent<Projectile>()->baseData.speed;
        m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&SuicideShotBehavior::HandleAnimationEvent>(this);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        // Kept for UseSkill, in case the target is gone when the charge ends.
        m_cachedTargetCenter = AimPoint();
        if (Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), m_cachedTargetCenter) <= minRange)
            return BehaviorResult::Continue;
        m_aiAnimator->PlayUntilFinished(chargeAnim, true);
        m_aiActor->ClearPath();
        // Comes before the charge is waited out, so that the lower limit on health holds for the
        // whole animation.
        UseSkill6();
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The charge animation is the only clock here: the burst follows as soon as it no longer
        // plays, also if something else replaced it.
        if (m_aiAnimator->IsPlaying(chargeAnim)) return ContinuousBehaviorResult::Continue;
        UseSkill();
        return ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override {
        // Lifts the limit if the charge ended early; after a burst Die has already done so.
        if (invulnerableDuringAnimatoin) m_aiActor->healthHaver()->minimumHealth = 0;
        BasicAttackBehavior::EndContinuousUpdate();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill6() {
        TellPeer<&SuicideShotBehavior::UseSkill6>();
        // Keeps the actor from dying of damage before it bursts. Die has to take this back before
        // it can kill.
        if (invulnerableDuringAnimatoin) m_aiActor->healthHaver()->minimumHealth = 1;
    }

    void UseSkill() {
        TellPeer<&SuicideShotBehavior::UseSkill>();
        // Aims afresh at the moment of the burst, so the target's movement during the charge is
        // followed.
        Vector2 aim = m_aiActor->TargetRigidbody() ? AimPoint() : m_cachedTargetCenter;
        Vector2 origin = m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
        for (int i = 0; i < numBullets; ++i) {
            // Spreads the fan evenly around the aim: 3 bullets at 10 degrees give -10, 0 and 10,
            // and 4 give -15, -5, 5 and 15. The halving is done in floats, as whole numbers would
            // put the middle of 4 at 1 and not 1.5.
            float side = (static_cast<float>(i) - static_cast<float>(numBullets - 1) / 2) * degreesBetween;
            m_aiActor->bulletBank()->CreateProjectileFromBank(origin, ToAngle(aim - origin) + side, bulletBankName);
        }
        if (!fireVfx.empty()) m_aiAnimator->PlayVfx(fireVfx);
        // Has to come last, since it may destroy the actor whose body and bullet bank are used
        // above.
        Die();
    }

    void UseSkill2() {
        TellPeer<&SuicideShotBehavior::UseSkill2>();
        if (m_aiActor->ShadowObject) m_aiActor->ShadowObject->SetActive(false);
    }

private:
    // There must be a target. With a leadAmount of 0 or less the prediction is skipped; above that
    // it is blended in, with 1 as the upper limit.
    Vector2 AimPoint() const {
        Vector2 target = m_aiActor->TargetRigidbody()->GetUnitCenter(ColliderType::HitBox);
        if (leadAmount <= 0) return target;
        Vector2 met = OrvikMathCollege::GetPredictedPosition(
            target, m_aiActor->TargetVelocity(), m_aiActor->specRigidbody()->UnitCenter(), m_cachedProjectileSpeed);
        return Vector2::Lerp(target, met, Mathf::Clamp01(leadAmount));
    }

    void Die() const {
        constexpr float kMoreThanEnough = 10000;
        HealthHaver* health = m_aiActor->healthHaver();
        // Has to be set before the damage is dealt, as the death it causes is handled according to
        // these flags.
        if (suppressNormalDeath) health->ManualDeathHandling = health->DisableStickyFriction = true;
        m_aiActor->AdditionalSingleCoinDropChance = 0;
        health->SuppressDeathSounds = true;
        // With the limit still at 1, the damage below would leave the actor alive.
        if (invulnerableDuringAnimatoin) health->minimumHealth = 0;
        health->ApplyDamage(kMoreThanEnough, {}, "Suicide Attack", CoreDamageTypes::None, DamageCategory::Unstoppable,
                            true);
        // Otherwise the usual handling of a death does the rest. When that is suppressed, leaving
        // the room's list, dropping the items and removing the object are done here, with the
        // object last because the other two still need it.
        if (!suppressNormalDeath) return;
        if (m_aiActor->parentRoom) m_aiActor->parentRoom->DeregisterEnemy(m_aiActor, false);
        m_aiActor->DropHiddenItems();
        m_aiActor->gameObject()->Destroy();
    }

    // The moment is set by the animation: a frame that carries this event hides the shadow,
    // through a step that the peer repeats.
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (clip->GetFrame(frame).eventInfo == "disable_shadow") UseSkill2();
    }

    float m_cachedProjectileSpeed = 0;
    // Set by Update before the charge begins, so it is valid whenever UseSkill follows.
    Vector2 m_cachedTargetCenter;
};
CLASS(SuicideShotBehavior, BasicAttackBehavior, minRange, leadAmount, chargeAnim, numBullets, degreesBetween,
      bulletBankName, suppressNormalDeath, invulnerableDuringAnimatoin, fireVfx);
