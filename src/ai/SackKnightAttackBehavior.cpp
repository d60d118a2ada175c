/*
 * Runs the attacks of a companion whose current form decides his reach, damage, cooldown and way
 * of fighting. Update refreshes reach and following, then opens an attack when the cooldown is
 * over and the target is near. ContinuousUpdate passes each frame to the lunge, the rockets, the
 * blasters or the angel's shooting, and EndContinuousUpdate deals the closing blow and draws the
 * machine's next weapon. The lunge and the rockets run on the inherited state and elapsed time,
 * the other two on the clock that IsShotDue advances.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/GameActorHealthEffect.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/CompanionLeapBehavior.h"
#include "ai/SeekTargetBehavior.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/RobotechProjectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/active/BattleStandardItem.h"
#include "items/allies/SackKnightController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/explosions/Exploder.h"

// SWORD has no course of its own: the machine then lunges like the lower ranks.
ENUM(SackKnightAttackBehaviorMechaDezizaAttackType, SWORD = 0, GUN = 1, ROCKET = 2);

// The knight fights better with every rank: he lunges, strikes three times, hovers and shoots, and in the end brings
// a machine.
class SackKnightAttackBehavior : public CompanionLeapBehavior {
public:
    using Form = SackKnightController::SackKnightPhase;
    using MechaDezizaAttackType = SackKnightAttackBehaviorMechaDezizaAttackType;
    using Result = ContinuousBehaviorResult;

    // Not a fixed setting: UseSkill writes it anew on each Update, before the distance is tested.
    float maxAttackDistance = 1;
    float SquireAttackDamage = 3;
    float HedgeKnightAttackDamage = 5;
    float KnightAttackDamage = 7;
    float KnightLieutenantAttackDamage = 7;
    // The commander and the holy knight spread their damage over three blows, so 7 becomes about
    // 2.33 for each.
    float KnightCommanderAttackDamage = 7;
    float HolyKnightAttackDamage = 7;
    float MechAttackDamage = 20;
    // How far a shot may stray to either side. The machine's rockets use it, too.
    float AngelicKnightAngleVariance = 30;
    float SquireCooldownTime = 3;
    float HedgeKnightCooldownTime = 1.75f;
    float KnightCooldownTime = 0.5f;
    float KnightLieutenantCooldownTime = 0.5f;
    float KnightCommanderCooldownTime = 2;
    float HolyKnightCooldownTime = 2;
    // Serves twice: as the length of the angel's shooting and as the wait after it.
    float AngelicKnightCooldownTime = 1;
    float AngelicKnightDesiredDistance = 6;
    float MechCooldownTime = 2;
    // The three weights count only in relation to each other and need not add up to 1.
    float MechGunWeight = 1;
    float MechRocketWeight = 1;
    float MechSwordWeight = 1;
    // Looked up by name among the animator's OtherVFX; when empty, blows show no effect.
    std::string SwordHitVFX;
    Ref<GameActorHealthEffect> PoisonEffectForTrashSynergy;

    // Says yes at all times, because Update itself tests cooldown, target and distance.
    bool IsReady() override { return true; }
    float GetMinReadyRange() override { return maxAttackDistance; }
    float GetMaxRange() override { return maxAttackDistance; }

    void Start() override {
        AttackBehaviorBase::Start();
        m_knight = m_aiActor->GetComponent<SackKnightController>();
        // With several seeking behaviors the last one is used; with none, UseSkill2 changes
        // nothing.
        for (MovementBehaviorBase* behavior : m_aiActor->behaviorSpeculator()->MovementBehaviors)
            if (auto* seek = As<SeekTargetBehavior>(behavior)) m_seekBehavior = seek;
    }

    BehaviorResult Update() override {
        // Has to come first, since asking for the form reads through m_knight.
        if (!m_knight) return BehaviorResult::Continue;
        // Before the distance test below, which needs the reach set here. UseSkill2 in turn waits
        // until the timer has been lowered, as it checks whether the cooldown still runs.
        UseSkill();
        DecrementTimer(m_cooldownTimer);
        UseSkill2();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (CurrentForm() == Form::PEASANT || m_cooldownTimer > 0 || !target) return BehaviorResult::Continue;
        if (Vector2::Distance(Center(), GetTargetPoint(*target)) >= maxAttackDistance) return BehaviorResult::Continue;
        // Of all the forms only the angel asks for a clear line to the target.
        if (IsAngelic() && !m_aiActor->HasLineOfSightToTarget()) return BehaviorResult::Continue;
        if (IsAngelic())
            Prepare();  // and hovers on
        else
            Crouch();
        m_attackCounter = 0;
        // The angel claims only the attack class, so that movement can go on while he shoots.
        return IsAngelic() ? BehaviorResult::RunContinuousInClass : BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The form is read again each frame, so a change of rank during an attack also changes its
        // course. The machine's weapon changes only after an attack has ended.
        if (IsAngelic()) return UpdateAngel();
        if (IsMech() && m_mechAttack == MechaDezizaAttackType::GUN) return UpdateBlasters();
        if (IsMech() && m_mechAttack == MechaDezizaAttackType::ROCKET) return UpdateRockets();
        return UpdateLunge();
    }

    void EndContinuousUpdate() override {
        // Both clocks must start at zero, or the next round of shooting would end too early.
        m_angelShootElapsed = m_angelElapsed = 0;
        if (IsAngelic()) {
            m_aiAnimator->EndAnimation();
        } else {
            // Those who strike three times do so even when they were interrupted.
            for (; StrikesThrice() && m_attackCounter < 2; ++m_attackCounter) DoAttack();
            // The closing blow, and for most ranks the only one. A commander stopped after his
            // first blow gets the second from the loop and the third here.
            DoAttack();
        }
        // Drawn now, so that the next UseSkill already sets the reach for the new weapon.
        if (IsMech()) SelectNewMechAttack();
        CompanionLeapBehavior::EndContinuousUpdate();
    }

    // --- The steps of an attack that the other peer repeats by their names ---

    // How far he reaches.
    void UseSkill() {
        TellPeer<&SackKnightAttackBehavior::UseSkill>();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        // A boss above a pit can't be reached by leaping at him, so the knight gets one more unit
        // of reach and UpdateLunge keeps him where he stands.
        m_isTargetPitBoss = target && target->aiActor() && target->healthHaver() && target->healthHaver()->IsBoss() &&
                            GameManager::Instance()->Dungeon()->CellSupportsFalling(target->UnitCenter());
        // The shooting forms reach 12. A blade reaches 1, or 1.5 for the machine, plus 1 for the
        // boss above a pit, so 2.5 at most.
        if (IsAngelic() || (IsMech() && m_mechAttack != MechaDezizaAttackType::SWORD))
            maxAttackDistance = 12;
        else
            maxAttackDistance = (IsMech() ? 1.5f : 1) + (m_isTargetPitBoss ? 1 : 0);
    }

    // How close he stays.
    void UseSkill2() {
        TellPeer<&SackKnightAttackBehavior::UseSkill2>();
        if (!m_seekBehavior) return;
        // During the cooldown this makes the seeking behavior drop its path, so he waits instead
        // of pressing on. The angel keeps moving and only stops when close enough.
        m_seekBehavior->ExternalCooldownSource = !IsAngelic() && m_cooldownTimer > 0;
        m_seekBehavior->StopWhenInRange = IsAngelic();
        m_seekBehavior->CustomRange = IsAngelic() ? AngelicKnightDesiredDistance : -1;
    }

    // Lunges.
    void UseSkill3() {
        TellPeer<&SackKnightAttackBehavior::UseSkill3>();
        LeapOverPits();
        m_aiAnimator->PlayUntilFinished("attack", true);
        if (IsMech()) m_aiAnimator->PlayVfx(FacesLeft() ? "mechSwordL" : "mechSwordR", {}, {}, Center());
    }

    void DoAttack() {
        constexpr float kRadius = 2.5f;
        TellPeer<&SackKnightAttackBehavior::DoAttack>();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        // The target may have vanished or been switched off since the attack began. The blow is
        // then dropped, even one that would strike in a circle.
        if (!target || !target->IsEnabled() || !target->CollideWithOthers || !target->healthHaver()) return;
        if (target->aiActor() && target->aiActor()->IsGone) return;
        float damage = AttackDamage();
        const PlayerController* owner = m_aiActor->CompanionOwner;
        if (owner && PassiveItem::IsFlagSetForCharacter(owner, ClassInfoOf<BattleStandardItem>))
            damage *= BattleStandardItem::BattleStandardCompanionDamageMultiplier;
        // These ranks hit everything the blast reaches around the knight, with a third of the
        // damage each time. The others strike the target alone.
        if (StrikesThrice())
            return Exploder::DoRadialDamage(damage / 3, Center(), kRadius, false, true, false, HitPool());
        Strike(*target, damage);
    }

    void HandleAngelAttackFrame() {
        TellPeer<&SackKnightAttackBehavior::HandleAngelAttackFrame>();
        if (!m_aiAnimator->IsPlaying("attack")) m_aiAnimator->PlayUntilCancelled("attack", true);
        // Must be asked in each frame, target or not: it also advances m_angelElapsed, which ends
        // the attack in UpdateAngel.
        if (!IsShotDue()) return;
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) {
            // With nobody to aim at, he may turn freely again.
            m_aiAnimator->LockFacingDirection = false;
            return;
        }
        // Before the choice of hand, because FacesLeft reads the direction set here.
        const float angle = FaceTarget(*target);
        Vector2 hand = ShootPoint(FacesLeft() ? "left shoot point" : "right shoot point");
        // Moves the muzzle up or down by a few sixteenths of a unit, so the shots don't leave in a
        // single line.
        hand.y += static_cast<float>(Random::Range(-3, 4)) / 16;
        Shoot("angel", hand, angle + RandomSpread());
    }

    void DoMechBlasters() {
        TellPeer<&SackKnightAttackBehavior::DoMechBlasters>();
        if (!m_aiAnimator->IsPlaying("fire")) m_aiAnimator->PlayUntilCancelled("fire", true);
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        // IsShotDue stands first on purpose. Were the target tested first, the clock would stop
        // without one, and UpdateBlasters would not reach its two seconds.
        if (!IsShotDue() || !target) return;
        const float angle = FaceTarget(*target);
        const Transform* gun = m_knight->transform()->Find("gun");
        // Without a child named "gun" the shot leaves from the knight's center.
        Shoot("blaster", gun ? Vector2(gun->Position()) : Center(), angle);
        m_aiAnimator->PlayVfx("mechGunVFX", Vector2(FacesLeft() ? -1 : 1, 0));
    }

    // A volley of rockets, which climb first.
    void Leaping() {
        TellPeer<&SackKnightAttackBehavior::Leaping>();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!IsShotDue() || !target) return;
        const float angle = ToAngle(target->UnitCenter() - m_aiActor->CenterPosition()) + RandomSpread();
        const Vector2 place = m_aiActor->CenterPosition() + Vector2(Random::Range(-0.25f, 0.25f), 0.75f);
        auto* rocket = As<RobotechProjectile>(Shoot("mechRocket", place, angle));
        // The bank may give nothing, or something that is no RobotechProjectile; then there is no
        // climb to set up.
        if (!rocket) return;
        rocket->SetOwner(m_aiActor->CompanionOwner);
        const auto turn = static_cast<float>(Random::Range(-25, 25));
        // Points the first stretch almost straight up, tilted by up to 25 to either side, so the
        // volley fans out.
        rocket->ForceCurveDirection(Rotate(Vector2(0, 1), turn), Random::Range(0.04f, 0.06f));
        rocket->Ramp(4, 0.5f);
    }

private:
    // --- Who he is ---

    Form CurrentForm() const { return m_knight->CurrentForm; }
    bool IsAngelic() const { return CurrentForm() == Form::ANGELIC_KNIGHT; }
    bool IsMech() const { return CurrentForm() == Form::MECHADEZIZA; }
    bool StrikesThrice() const { return CurrentForm() == Form::KNIGHT_COMMANDER || CurrentForm() == Form::HOLY_KNIGHT; }
    float AttackDamage() const {
        // Forms without a case of their own take the squire's value. The angel needs none, as he
        // shoots instead of calling DoAttack.
        switch (CurrentForm()) {
            case Form::HEDGE_KNIGHT: return HedgeKnightAttackDamage;
            case Form::KNIGHT: return KnightAttackDamage;
            case Form::KNIGHT_LIEUTENANT: return KnightLieutenantAttackDamage;
            case Form::KNIGHT_COMMANDER: return KnightCommanderAttackDamage;
            case Form::HOLY_KNIGHT: return HolyKnightAttackDamage;
            case Form::MECHADEZIZA: return MechAttackDamage;
            default: return SquireAttackDamage;
        }
    }
    float CurrentFormCooldown() const {
        switch (CurrentForm()) {
            case Form::HEDGE_KNIGHT: return HedgeKnightCooldownTime;
            case Form::KNIGHT: return KnightCooldownTime;
            case Form::KNIGHT_LIEUTENANT: return KnightLieutenantCooldownTime;
            case Form::KNIGHT_COMMANDER: return KnightCommanderCooldownTime;
            case Form::HOLY_KNIGHT: return HolyKnightCooldownTime;
            case Form::ANGELIC_KNIGHT: return AngelicKnightCooldownTime;
            case Form::MECHADEZIZA: return MechCooldownTime;
            default: return SquireCooldownTime;
        }
    }
    void SelectNewMechAttack() {
        // With weights of 1 each the choice runs from 0 to 3: below 1 is the gun, below 2 the
        // rockets, the rest the sword. A random value of 0.5 gives 1.5, hence rockets.
        const float choice = Random::Value() * (MechGunWeight + MechRocketWeight + MechSwordWeight);
        m_mechAttack = choice < MechGunWeight                      ? MechaDezizaAttackType::GUN
                       : choice < MechGunWeight + MechRocketWeight ? MechaDezizaAttackType::ROCKET
                                                                   : MechaDezizaAttackType::SWORD;
    }

    // --- The courses of his attacks ---

    Result UpdateLunge() {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        // The first step sets the lunge going; the frames after it only count time and strike.
        if (m_state == State::Charging) {
            if (!target || !target->IsEnabled()) return GiveUp();
            constexpr float kLungeTime = 0.25f;
            Vector2 way = GetTargetPoint(*target) - Center();
            // Cuts the lunge to his reach: a target 3 units off with a reach of 1 gives a leap of
            // 1 in its direction.
            if (way.Magnitude() > maxAttackDistance) way = way.Normalized() * maxAttackDistance;
            Leap(way, kLungeTime);
            // After Leap, so that its movement is cancelled and he doesn't end up above the pit.
            if (m_isTargetPitBoss) SetVelocity({});
            UseSkill3();
            return Result::Continue;
        }
        constexpr float kStrikeTimes[] = {0.7f, 0.95f};
        m_elapsed += m_deltaTime;
        // The counter is tested before it serves as an index, as the table has only two entries.
        // At most one blow falls per frame, and the third comes from EndContinuousUpdate when the
        // 1.2 seconds are over.
        if (StrikesThrice() && m_attackCounter < 2 && m_elapsed >= kStrikeTimes[m_attackCounter]) {
            ++m_attackCounter;
            DoAttack();
        }
        // For the plain ranks this equals kLungeTime, so the blow lands as the leap ends.
        const float duration = StrikesThrice() ? 1.2f : IsMech() ? 0.4f : 0.25f;
        return m_elapsed >= duration ? FinishWithCooldown() : Result::Continue;
    }
    Result UpdateRockets() {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (m_state == State::Charging) {
            if (!target || !target->IsEnabled()) return GiveUp();
            // No leap takes place here, so the state is moved on by hand; otherwise each frame
            // would begin the attack again.
            m_state = State::Leaping;
            SetVelocity({});
            m_aiAnimator->LockFacingDirection = true;
            m_aiAnimator->PlayUntilFinished("rocket", true);
            return Result::Continue;
        }
        m_elapsed += m_deltaTime;
        Leaping();
        // One second of fire, with a rocket roughly every tenth of a second.
        return m_elapsed >= 1 ? FinishWithCooldown() : Result::Continue;
    }
    Result UpdateAngel() {
        HandleAngelAttackFrame();
        // The clock was advanced by the call above. With the default of 1 he shoots for a second
        // and then waits a second.
        if (m_angelElapsed < AngelicKnightCooldownTime) return Result::Continue;
        m_aiAnimator->EndAnimationIf("attack");
        return FinishWithCooldown();
    }
    Result UpdateBlasters() {
        DoMechBlasters();
        if (m_angelElapsed < 2) return Result::Continue;
        m_aiAnimator->EndAnimationIf("fire");
        return FinishWithCooldown();
    }
    // Ends the attack without a cooldown. A knight who loses his target before the lunge may
    // therefore attack again at once. It also frees the facing that FaceTarget and UpdateRockets
    // lock.
    Result GiveUp() {
        m_state = State::Idle;
        m_aiAnimator->LockFacingDirection = false;
        return Result::Finished;
    }
    Result FinishWithCooldown() {
        m_cooldownTimer = CurrentFormCooldown();
        return GiveUp();
    }

    // --- Blade and guns ---

    VFXPool* HitPool() const {
        // Returns null for an empty or unknown name. Otherwise the pointer leads into the
        // animator's own list, so it must not outlive that.
        auto effect = std::ranges::find(m_aiAnimator->OtherVFX, SwordHitVFX, &AIAnimator::NamedVFXPool::name);
        return SwordHitVFX.empty() || effect == m_aiAnimator->OtherVFX.end() ? nullptr : &effect->vfxPool;
    }
    void Strike(const SpeculativeRigidbody& target, float damage) const {
        constexpr float kDepth = 0.1875f;
        target.healthHaver()->ApplyDamage(damage, m_aiActor->specRigidbody()->Velocity, "Ser Deziza");
        const PlayerController* owner = m_aiActor->CompanionOwner;
        // The poison needs three things: a target that is an actor, an effect that is set, and an
        // owner with the synergy.
        if (target.aiActor() && PoisonEffectForTrashSynergy && owner &&
            owner->HasActiveBonusSynergy(CustomSynergyType::TRASHDEZIZA))
            target.aiActor()->ApplyEffect(PoisonEffectForTrashSynergy);
        if (SwordHitVFX.empty()) return;
        const Vector2 point = GetTargetPoint(target);
        // Pushes the effect 0.1875 units past the point of contact, away from the knight and into
        // the target.
        m_aiAnimator->PlayVfx(SwordHitVFX, {}, {}, point + (point - Center()).Normalized() * kDepth);
    }

    // Angle 0 points right, so 100 counts as left, while exactly 90 still counts as right.
    bool FacesLeft() const { return OrvikMathCollege::AbsAngleBetween(m_aiAnimator->FacingDirection(), 0) > 90; }
    // Turns him and holds him there, then returns the same angle for the shot.
    float FaceTarget(const SpeculativeRigidbody& target) const {
        const float angle = ToAngle(target.UnitCenter() - m_aiActor->CenterPosition());
        m_aiAnimator->SetFacingDirection(angle);
        m_aiAnimator->LockFacingDirection = true;
        return angle;
    }
    float RandomSpread() const { return Random::Range(-AngelicKnightAngleVariance, AngelicKnightAngleVariance); }
    Vector2 ShootPoint(const std::string& name) const {
        const Transform* point = m_aiActor->bulletBank()->GetTransform(name);
        return point ? Vector2(point->Position()) : Center();
    }
    // Ten times a second.
    bool IsShotDue() {
        constexpr float kShotTime = 0.1f;
        // One clock measures the whole attack, the other the time since the last shot.
        m_angelElapsed += OrvikTime::DeltaTime();
        m_angelShootElapsed += OrvikTime::DeltaTime();
        if (m_angelShootElapsed <= kShotTime) return false;
        // Subtracts instead of zeroing, so the rest counts toward the next shot: 0.12 leaves 0.02.
        // After a long frame the shots owed follow one per call.
        m_angelShootElapsed -= kShotTime;
        return true;
    }
    Projectile* Shoot(const std::string& bulletName, Vector2 place, float angle) const {
        GameObject* object = m_aiActor->bulletBank()->CreateProjectileFromBank(place, angle, bulletName);
        // Null when the bank makes no object or the object has no Projectile, so callers that use
        // the result must check it. The sound is played either way.
        auto* projectile = object ? object->GetComponent<Projectile>() : nullptr;
        if (projectile && m_aiShooter) m_aiShooter->PostProcessProjectile(projectile);
        // Set before the event is posted, so that it already applies to this shot.
        Audio::SetSwitch("WPN_Guns", "Sack", m_knight->gameObject());
        Audio::Post("Play_WPN_gun_shot_01", m_knight->gameObject());
        return projectile;
    }

    Ref<SackKnightController> m_knight;
    Ref<SeekTargetBehavior> m_seekBehavior;
    // The machine's first attack is thus the sword; later ones are drawn by weight.
    MechaDezizaAttackType m_mechAttack = MechaDezizaAttackType::SWORD;
    int m_attackCounter = 0;  // of those who strike more than once
    float m_cooldownTimer = 0;
    float m_angelElapsed = 0, m_angelShootElapsed = 0;
    // Set by UseSkill and read by UpdateLunge when the leap begins.
    bool m_isTargetPitBoss = false;
};
CLASS(SackKnightAttackBehavior, CompanionLeapBehavior, maxAttackDistance, SquireAttackDamage, HedgeKnightAttackDamage,
      KnightAttackDamage, KnightLieutenantAttackDamage, KnightCommanderAttackDamage, HolyKnightAttackDamage,
      MechAttackDamage, AngelicKnightAngleVariance, SquireCooldownTime, HedgeKnightCooldownTime, KnightCooldownTime,
      KnightLieutenantCooldownTime, KnightCommanderCooldownTime, HolyKnightCooldownTime, AngelicKnightCooldownTime,
      AngelicKnightDesiredDistance, MechCooldownTime, MechGunWeight, MechRocketWeight, MechSwordWeight, SwordHitVFX,
      PoisonEffectForTrashSynergy);
