/*
 * Keeps a peer's copies of the host's enemies in step with the originals. State records are stored
 * by net object id, newest only, and Update lays each one on its enemy again in every frame.
 * Animations, attack steps and death effects aren't stored: they are played once, when their
 * method is called. A peer that is now the server uses up the records it still holds to bring
 * hidden enemies into sight, and applies none of them.
 */
#include "net/NetMonsterStateSyncProcess.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/SequentialAttackBehaviorGroup.h"
#include "combat/guns/Gun.h"
#include "core/PeersFrame.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "modes/EnemyDeathBurstChallengeModifier.h"
#include "modes/ExplodingEnemiesChallengeModifier.h"
#include "net/MonsterStateNbe.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/explosions/Exploder.h"

static constexpr float kFarthest = 3, kNearest = 0.2f, kPull = 10;

// --- How it stands ---

static PlayerController* PlayerOf(uint64_t clientId) {
    // The process may not exist, so null is an ordinary result here and callers have to expect it.
    const auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
    return players ? players->GetPlayerFromClientId(clientId) : nullptr;
}

// The host has left while it came into sight. It has done so here, but by his last word it would stay hidden, or be
// seen and never touched.
static void ComeIntoSight(AIActor& monster) {
    const bool isSeen = monster.toggleRenderRecordBool;
    // An enemy that is drawn but still IsGone gets past this test; it skips the renderer call and
    // is only marked below.
    if (monster.State == AIActor::ActorState::Inactive || monster.IsFalling() || (isSeen && !monster.IsGone)) return;
    if (!isSeen) monster.ToggleRenderers(true);
    monster.invisibleUntilAwaken = true;  // then it can be touched, too
}

// The last word counts in every frame until there is a new one.
void NetMonsterStateSyncProcess::Update() {
    if (Network::IsServer()) {
        // The exchange empties the member before the loop starts, so each leftover record is used
        // once. Later frames find nothing to do unless new records come in.
        for (const auto& [id, info] : std::exchange(allNetObjDic, {}))
            if (MonsterStateNbe* nbe = nullptr; MonsterStateNbe::GetMonsterNbe(id, nbe) && nbe->HoldMonster())
                ComeIntoSight(*nbe->HoldMonster());
        return;
    }
    // Ids are collected first and removed after the loop, because removing an entry while the
    // dictionary is being walked could break the walk. A record goes only when its id finds no
    // MonsterStateNbe; if there is one that holds no enemy yet, the record waits for the next
    // frame.
    std::vector<uint64_t> needRemoveList;
    for (const auto& [id, info] : allNetObjDic) {
        MonsterStateNbe* nbe = nullptr;
        if (!MonsterStateNbe::GetMonsterNbe(id, nbe))
            needRemoveList.push_back(id);
        else if (AIActor* monster = nbe->HoldMonster())
            Apply(monster, info);
    }
    for (uint64_t id : needRemoveList) allNetObjDic.Remove(id);
}

static void Approach(AIActor* monster, Vector2 target) {
    const Vector2 position = monster->transform()->Position(), gap = target - position;
    if (gap.Magnitude() > kFarthest)
        monster->WarpTargetPos(target);
    else if (gap.Magnitude() >= kNearest)
        monster->WarpTargetPos(position + gap * std::clamp(Time::DeltaTime() * kPull, 0.0f, 1.0f));
}

static void Aim(AIActor* monster, const MonsterSyncInfo& info) {
    AIShooter* shooter = monster->aiShooter();
    if (!shooter) return;
    Gun* gun = shooter->CurrentGun();
    if (gun) gun->gunAngle = info.currentGunAngle;
    // An override point shorter than 0.00001 (squared, 1e-10) counts as not given, and the shooter
    // aims at the ordinary point. Otherwise the gun is turned by hand, and flipping it has to be
    // asked for separately.
    if (info.overrideAimPoint.SqrMagnitude() < 1e-10f) return shooter->AimAtPoint(info.aimPoint);
    if (gun) gun->HandleAimRotation(info.overrideAimPoint);
    shooter->ExternalHandleGunFlipping();
}

// Runs in every frame with the same record until a newer one comes, so each step must bear being
// repeated. Parts that an enemy lacks are passed over one by one, and the rest is still applied.
void NetMonsterStateSyncProcess::Apply(AIActor* monster, const ::MonsterSyncInfo& info) {
    auto has = [&info](MonsterFlag flag) { return (info.allBoolValue & flag) != 0; };
    Approach(monster, info.pos);
    monster->ToggleRenderers(has(kMonsterRenderersOn));
    // The main renderer has a flag of its own. It is set after ToggleRenderers so that this value
    // is the one that stands.
    if (Renderer* renderer = monster->renderer()) renderer->SetEnabled(has(kMonsterIsDrawn));
    monster->IsGone = has(kMonsterGone);
    if (AIAnimator* animator = monster->aiAnimator()) {
        animator->LockFacingDirection = has(kMonsterLocksFacing);
        animator->SetFacingDirection(info.facingDirection);
        animator->NeedFly = has(kMonsterNeedsFly);
        animator->NeedMove = has(kMonsterNeedsMove);
        if (animator->CurrentActionState()) animator->CurrentActionState()->WarpClipDuration = info.warpClipDuration;
    }
    if (SpeculativeRigidbody* body = monster->specRigidbody()) body->CollideWithOthers = has(kMonsterCollides);
    PlayerController* target = PlayerOf(info.atkTargetClientID);
    // When the player can't be found, the earlier target is kept rather than cleared.
    if (target && monster->behaviorSpeculator()) monster->behaviorSpeculator()->SetPlayerTarget(target);
    Aim(monster, info);
    HealthHaver* health = monster->healthHaver();
    const bool isDying = health && health->IsDead();  // the host will hear of it
    // Health is forced on bosses alone. One that has already died here is left out, or a record
    // from before its death would give it health again.
    if (health && has(kMonsterIsBoss) && !isDying) health->ForceSetCurrentHealth(info.currentHP);
    // Compared first, so that the change is made once and not again in every frame.
    if (has(kMonsterIsJammed) != monster->IsBlackPhantom())
        has(kMonsterIsJammed) ? monster->BecomeBlackPhantom() : monster->UnbecomeBlackPhantom();
}

PlayerController* NetMonsterStateSyncProcess::GetMonsterTarget(uint64_t netObjID) const {
    // Reads the stored record and not the enemy itself. On a server this soon gives null, since
    // Update empties the records.
    const ::MonsterSyncInfo* info = allNetObjDic.Find(netObjID);
    return info ? PlayerOf(info->atkTargetClientID) : nullptr;
}

// --- What it does ---

void NetMonsterStateSyncProcess::MonsterSyncAniInfo(AIActor* monster, const ::MonsterSyncAniInfo& info) {
    AIAnimator* animator = monster->aiAnimator();
    if (!animator) return;
    // The flag decides which fields count: duration is read only by the two duration cases,
    // clipTimeSeconds only when starting from a given time. An unknown flag plays nothing.
    switch (info.flag) {
        case kPlayUntilCancelled:
            animator->PlayUntilCancelled(info.aniName, info.suppressHitStates, info.overrideHitState,
                                         info.warpClipDuration, info.skipChildAnimators);
            break;
        case kPlayUntilFinished:
            animator->PlayUntilFinished(info.aniName, info.suppressHitStates, info.overrideHitState,
                                        info.warpClipDuration, info.skipChildAnimators);
            break;
        case kPlayForDuration:
            animator->PlayForDuration(info.aniName, info.duration, info.suppressHitStates, info.overrideHitState,
                                      info.warpClipDuration, info.skipChildAnimators);
            break;
        case kPlayForDurationOrUntilFinished:
            animator->PlayForDurationOrUntilFinished(info.aniName, info.duration, info.suppressHitStates,
                                                     info.overrideHitState, info.warpClipDuration,
                                                     info.skipChildAnimators);
            break;
        case kPlayClip: animator->PlayClip(info.aniName, info.warpClipDuration); break;
        case kPlayClipFromTime:
            animator->PlayClipForNet(info.aniName, info.clipTimeSeconds, info.warpClipDuration);
            break;
        default: break;
    }
}

static bool IsMeant(const AttackBehaviorBase* behavior, const MonsterStep& step) {
    // Class and parameter must both agree. The nickname counts only if the step carries one: with
    // an empty groupNickName, a behavior of any nickname will do.
    return behavior->GetClass().name == step.className &&
           behavior->AdditionalContrastParameter() == step.additionalContrastParameter &&
           (step.groupNickName.empty() || behavior->groupNickname == step.groupNickName);
}

static AttackBehaviorBase* FindMeant(AttackBehaviorBase* behavior, const MonsterStep& step) {
    // Searches depth first, and the first match wins. A group is never the answer itself, only
    // something inside it.
    if (const auto* group = As<CompositeAttackBehavior>(behavior)) {
        for (int i = 0; i < group->Count(); ++i)
            if (AttackBehaviorBase* found = FindMeant(group->GetAttackBehavior(i), step)) return found;
        return nullptr;
    }
    // Null ends the search here, as nothing is wrapped any deeper. A behavior that matches is
    // preferred to the one it wraps.
    if (!behavior || IsMeant(behavior, step)) return behavior;
    return FindMeant(behavior->Inner(), step);
}

void NetMonsterStateSyncProcess::MonsetrSkills(AIActor* monster, const MonsterStep& step) {
    if (!monster->gameObject()->IsActive()) return;  // nobody is near it here, and it may never have woken
    const BehaviorSpeculator* attacker = monster->behaviorSpeculator();
    // Set before the search, so the enemy becomes Normal even if the step is then not found or not
    // repeated.
    monster->State = AIActor::ActorState::Normal;
    if (attacker) {
        // Walks a copy of the list, whose refs keep the listed behaviors alive even if the
        // repeated step changes the original.
        for (const Ref<AttackBehaviorBase>& behavior : std::vector(attacker->AttackBehaviors)) {
            AttackBehaviorBase* meant = FindMeant(behavior.Get(), step);
            if (!meant) continue;
            // The right behavior was found but hasn't begun here, so the step is dropped without
            // trying another one.
            if (!meant->HasBegun()) return;
            // Has to stay in scope until Repeat has returned, so that the step runs with the
            // sender's frame time.
            const PeersFrame frame(step.frameTime);
            meant->SetDeltaTime(step.decisionTime);  // until it decides something here
            // The step is looked up by class and function name. An unknown name is passed over
            // without a warning.
            if (SharedSteps::Run run = SharedSteps::Find(meant->GetClass(), step.funName)) meant->Repeat(run);
            return;
        }
    }
    // Reached without a speculator, or when no listed behavior holds a match.
    Log::Warning("技能同步未找到：className：{0}，funName：{1} groupNickname: {2}", step.className, step.funName,
                 step.groupNickName);
}

// --- Its end ---

// All but the enemy's own part, which would tell the other peer again.
void NetMonsterStateSyncProcess::MonsterPreDie(AIActor* monster, Vector2 finalDamageDirection) {
    HealthHaver* health = monster->healthHaver();
    if (!health) return;
    // Both handlers must be gone before CallOnPreDeath, which is to reach the remaining ones only.
    // They aren't put back afterwards.
    health->OnPreDeath.Remove<&AIActor::PreDeath>(monster);
    health->OnPreDeath.Remove<&AIActor::PreDeathSyncPoint>(monster);
    health->CallOnPreDeath(finalDamageDirection);
}

void NetMonsterStateSyncProcess::MonsterDieSpawnBullet(AIActor* monster) {
    const auto* modifier = FindFirst<EnemyDeathBurstChallengeModifier>(true);
    // The bullet script is taken from this peer's own modifier, so without that challenge here
    // nothing is fired.
    if (modifier && monster->healthHaver()) monster->healthHaver()->DieSpawnBulletForNet(modifier->DeathBulletScript);
}

void NetMonsterStateSyncProcess::MonsterDieExplode(AIActor* monster) {
    const auto* modifier = FindFirst<ExplodingEnemiesChallengeModifier>(true);
    // The health component is only a condition; place and strength come from the enemy's center
    // and the modifier's explosion data.
    if (modifier && monster->healthHaver())
        Exploder::Explode(monster->CenterPosition(), modifier->explosion.Get(), Vector2());
}
