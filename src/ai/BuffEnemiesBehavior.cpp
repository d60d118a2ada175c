/*
 * Picks random enemies from the actor's room and strengthens them with a buff effect, by jamming
 * them, or both. Update searches for candidates and begins the attack; ContinuousUpdate drops the
 * dead and fills their places whenever the search timer has run out; EndContinuousUpdate takes the
 * buffs back. The candidate list is static and so shared by all instances, which is why
 * FindCandidates has to run right before ChooseEnemies takes from it.
 */
#include "ai/BuffEnemiesBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIActorBuffEffect.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"

CLASS(BuffEnemiesBehavior, BasicAttackBehavior, SearchInterval, EnemiesToBuff, UsesBuffEffect, buffEffect, JamEnemies,
      SmallJamEffect, LargeJamEffect, BuffAnimation, BuffVfx);

void BuffEnemiesBehavior::Start() {
    BasicAttackBehavior::Start();
    // IsGoodBuffTarget turns away actors with this flag, so those that buff don't buff one
    // another.
    m_aiActor->IsBuffEnemy = true;
}

void BuffEnemiesBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    DecrementTimer(m_searchTimer);
}

BehaviorResult BuffEnemiesBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady() || m_searchTimer > 0) return BehaviorResult::Continue;
    UseSkill2();
    // Finding no one leaves the search timer as it is, so the next update may search again at
    // once.
    if (s_activeEnemies.empty()) return BehaviorResult::Continue;
    UseSkill();
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult BuffEnemiesBehavior::ContinuousUpdate() {
    // The dead have to go first, because ChooseEnemies counts those that are left: with
    // EnemiesToBuff at 2 and one of two dead, 2 > 1 lets it take one more.
    UseSkill3();
    if (m_searchTimer <= 0) {
        UseSkill4();
        m_searchTimer = SearchInterval;
    }
    return m_buffedEnemies.empty() ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
}

void BuffEnemiesBehavior::EndContinuousUpdate() {
    for (AIActor* enemy : m_buffedEnemies) UnbuffEnemy(enemy);
    m_buffedEnemies.clear();
    if (!BuffAnimation.empty()) m_aiAnimator->EndAnimationIf(BuffAnimation);
    if (!BuffVfx.empty()) m_aiAnimator->StopVfx(BuffVfx);
    if (m_aiActor && m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(false, "BuffEnemiesBehavior");
    UpdateCooldowns();
}

void BuffEnemiesBehavior::OnActorPreDeath() {
    for (AIActor* enemy : m_buffedEnemies) UnbuffEnemy(enemy);
}

// --- Steps ---

void BuffEnemiesBehavior::UseSkill2() {
    TellPeer<&BuffEnemiesBehavior::UseSkill2>();
    FindCandidates();
}

void BuffEnemiesBehavior::UseSkill() {
    TellPeer<&BuffEnemiesBehavior::UseSkill>();
    // Searches again although Update has just done so: the peer repeats this step too, and the
    // shared list may hold what another instance left there.
    FindCandidates();
    if (s_activeEnemies.empty()) return;
    for (AIActor* enemy : ChooseEnemies()) m_buffedEnemies.emplace_back(enemy);
    for (AIActor* enemy : m_buffedEnemies) BuffEnemy(enemy);
    m_searchTimer = SearchInterval;
    if (!BuffAnimation.empty()) m_aiAnimator->PlayUntilCancelled(BuffAnimation, true);
    if (!BuffVfx.empty()) m_aiAnimator->PlayVfx(BuffVfx);
    if (m_aiActor && m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(true, "BuffEnemiesBehavior");
}

void BuffEnemiesBehavior::UseSkill3() {
    TellPeer<&BuffEnemiesBehavior::UseSkill3>();
    std::erase_if(m_buffedEnemies, [](const Ref<AIActor>& enemy) {
        return !enemy || (enemy->healthHaver() && enemy->healthHaver()->IsDead());
    });
}

void BuffEnemiesBehavior::UseSkill4() {
    TellPeer<&BuffEnemiesBehavior::UseSkill4>();
    FindCandidates();
    // Takes out those it already has, so that no one is listed twice even when neither an effect
    // nor jamming would give them away.
    std::erase_if(s_activeEnemies, [this](const Ref<AIActor>& enemy) {
        return std::ranges::find(m_buffedEnemies, enemy) != m_buffedEnemies.end();
    });
    for (AIActor* enemy : ChooseEnemies()) {
        m_buffedEnemies.emplace_back(enemy);
        BuffEnemy(enemy);
    }
}

// --- Whom ---

void BuffEnemiesBehavior::FindCandidates() const {
    m_aiActor->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All, s_activeEnemies);
    std::erase_if(s_activeEnemies,
                  [this](const Ref<AIActor>& enemy) { return enemy == m_aiActor || !IsGoodBuffTarget(enemy); });
}

std::vector<AIActor*> BuffEnemiesBehavior::ChooseEnemies() const {
    std::vector<AIActor*> chosen;
    // Counts the buffed ones as well and rounds up: 2.5 lets it go on at 0, 1 and 2 and stop at 3.
    // Each pick leaves the shared list, so none is chosen twice, and running out of candidates
    // ends it early.
    while (EnemiesToBuff > static_cast<float>(m_buffedEnemies.size() + chosen.size()) && !s_activeEnemies.empty()) {
        int index = Random::Range(0, static_cast<int>(s_activeEnemies.size()));
        chosen.push_back(s_activeEnemies[index]);
        s_activeEnemies.erase(s_activeEnemies.begin() + index);
    }
    return chosen;
}

bool BuffEnemiesBehavior::IsGoodBuffTarget(const AIActor* enemy) const {
    if (!enemy || enemy->IsBuffEnemy || enemy->IsHarmlessEnemy) return false;
    const HealthHaver* health = enemy->healthHaver();
    if (health && (!health->IsVulnerable() || health->PreventAllDamage)) return false;
    if (UsesBuffEffect && enemy->GetEffect(buffEffect->effectIdentifier)) return false;  // another one's, or an own one
    // One that is jammed already is no target, so UnbuffEnemy takes that state only from those
    // that got it here.
    return !JamEnemies || !enemy->IsBlackPhantom();
}

void BuffEnemiesBehavior::BuffEnemy(AIActor* enemy) {
    if (!enemy) return;
    if (JamEnemies) {
        if (enemy->specRigidbody()) {
            if (enemy->IsSignatureEnemy)
                enemy->PlaySmallExplosionsStyleEffect(LargeJamEffect, 8, 0.025f);
            else
                enemy->PlayEffectOnActor(SmallJamEffect, {}, true, false, true);
        }
        enemy->BecomeBlackPhantom();
    }
    if (UsesBuffEffect) enemy->ApplyEffect(buffEffect);
}

// Undoes BuffEnemy by the same two flags, so these must not change while enemies are buffed.
void BuffEnemiesBehavior::UnbuffEnemy(AIActor* enemy) {
    if (!enemy) return;
    if (JamEnemies) enemy->UnbecomeBlackPhantom();
    if (UsesBuffEffect) enemy->RemoveEffect(buffEffect);
}
