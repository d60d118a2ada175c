/*
 * Links two brothers and changes one of them when it is told to rage. Each adds itself to a shared
 * list, through which GetOtherBro finds the partner. Every frame a brother checks whether it has
 * begun an attack that the other should answer, and whether a rage asked for by Enrage can start.
 * The rage stops its behaviours, heals it, changes the odds of its attacks and plays an animation,
 * and only then lets it attack again; from the middle of that animation on, UpdateRage runs the
 * effects.
 */
#include "bosses/brothers/BroController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ShootBehavior.h"
#include "ai/ShootGunBehavior.h"
#include "ai/SpawnReinforcementsBehavior.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/games/TurboModeController.h"

RECORD(BroDuet, call, answer);
CLASS(BroController, OrvikBehaviour, enrageAnim, enrageAnimTime, enrageColor, enrageVfx, enrageVfxTransform,
      overheadVfx, postEnrageMoveSpeed, postEnrageRest, enrageHealToPercent, duets, outburst);

static constexpr const char *kGunReason = "BroController", *kRageColor = "BroEnrage";

// --- The two of them ---

BroController* BroController::GetOtherBro(GameObject* me) {
    // Takes the last entry that isn't the caller, and null if there is none. Not finding the
    // caller itself only gives a warning; the result is returned all the same.
    BroController* other = nullptr;
    bool isKnown = false;
    for (BroController* bro : StaticReferenceManager::AllBros) {
        if (!bro) continue;
        if (bro->gameObject() == me)
            isKnown = true;
        else
            other = bro;
    }
    if (!isKnown) Log::Warning("Searched for a bro, but didn't find myself ({0})", me->Name());
    return other;
}

void BroController::ClearPerLevelData() { StaticReferenceManager::AllBros.clear(); }

void BroController::WhenCreated() { StaticReferenceManager::AllBros.emplace_back(this); }

void BroController::WhenDestroyed() {
    // Pairs with WhenCreated. An entry left behind would still be handed out as a brother by
    // GetOtherBro.
    std::erase(StaticReferenceManager::AllBros, this);
    OrvikBehaviour::WhenDestroyed();
}

void BroController::CallOther() {
    const AttackBehaviorGroup* attacks = behaviorSpeculator()->AttackBehaviorGroup();
    const AttackBehaviorBase* attack = attacks ? attacks->CurrentBehavior() : nullptr;
    // Acts only in the frame in which the running attack changes. The exchange also stores null
    // between attacks, so the same call made again after a pause counts as new.
    if (attack == std::exchange(m_attack, attack) || !attack) return;
    const auto duet = std::ranges::find(duets, attack->groupNickname, &BroDuet::call);
    const BroController* other = duet == duets.end() ? nullptr : GetOtherBro(gameObject());
    if (!other) return;
    // The answer is enabled in the other's attacks before its cooldown is cleared, so that it is
    // there to be chosen when the other looks for its next attack.
    AttackBehaviorGroup::Enable(*other->behaviorSpeculator(), duet->answer);
    other->behaviorSpeculator()->SetAttackCooldown(0);  // while one still sees the call
}

// --- Rage ---

void BroController::EachFrame() {
    CallOther();
    // The wish stays set until the behaviours can be interrupted, so a rage asked for in the
    // middle of an attack is late but not lost.
    if (m_shouldEnrage && healthHaver()->IsAlive() && behaviorSpeculator()->IsInterruptable()) {
        m_shouldEnrage = false;
        behaviorSpeculator()->InterruptAndDisable();
        aiActor()->ClearPath();
        StartRoutine(BecomeEnraged());
    }
    if (m_isEnraged) UpdateRage();
}

Routine BroController::BecomeEnraged() {
    // Only ever heals: with a maximum of 200 and 0.5, a brother at 60 goes up to 100, and one at
    // 150 keeps what he has.
    if (healthHaver()->GetCurrentHealthPercentage() < enrageHealToPercent)
        healthHaver()->ForceSetCurrentHealth(enrageHealToPercent * healthHaver()->GetMaxHealth());
    // Done while the behaviours are disabled, so no attack is chosen from half-changed odds.
    ChangeAttacks();
    if (aiShooter()) aiShooter()->ToggleGunAndHandRenderers(false, kGunReason);
    aiAnimator()->PlayUntilFinished(enrageAnim, true);
    // Read once before the loop; read inside it, the blend would start from its own tint.
    const Color startColor = aiActor()->CurrentOverrideColor();
    // Lets ShowRage run once in the loop below, at the first frame from half of the animation on.
    m_isEnraged = false;
    for (float elapsed = 0; elapsed < enrageAnimTime;) {
        co_await NextFrame();
        elapsed += OrvikTime::DeltaTime();
        float progress = elapsed / enrageAnimTime;
        aiActor()->RegisterOverrideColor(Color::Lerp(startColor, enrageColor, progress), kRageColor);
        if (!m_isEnraged && progress >= 0.5f) ShowRage();
    }
    aiAnimator()->EndAnimationIf(enrageAnim);
    if (aiShooter()) aiShooter()->ToggleGunAndHandRenderers(true, kGunReason);
    if (postEnrageMoveSpeed >= 0)
        aiActor()->MovementSpeed = TurboModeController::MaybeModifyEnemyMovementSpeed(postEnrageMoveSpeed);
    behaviorSpeculator()->SetAttackCooldown(0);  // that of the attack which his rage broke off
    behaviorSpeculator()->SetEnabled(true);
}

void BroController::ShowRage() {
    m_isEnraged = true;
    if (enrageVfx) {
        GameObject* effect = SpawnManager::SpawnVFX(enrageVfx, enrageVfxTransform->Position());
        effect->transform()->SetParent(enrageVfxTransform);
        m_enrageVfx = effect->GetComponent<spkBaseSprite>();
        m_enrageVfx->HeightOffGround = 0.5f;
        sprite()->AttachRenderer(m_enrageVfx);
        // Added only along with the effect, which HandlePreDeath has to remove.
        healthHaver()->OnPreDeath.Add<&BroController::HandlePreDeath>(this);
    }
    if (overheadVfx) {
        m_overheadVfxInstance = aiActor()->PlayEffectOnActor(overheadVfx, {0, 1.375f, 0}, true, true);
        m_overheadVfxTimer = 0;
    }
}

void BroController::UpdateRage() {
    constexpr float kOverheadTime = 1.5f, kParticlesPerSecond = 40;
    if (m_overheadVfxInstance) {
        m_overheadVfxTimer += OrvikTime::DeltaTime();
        // After 1.5 seconds the overhead effect plays its way out and destroys itself. Dropping
        // the reference ends the timer.
        if (m_overheadVfxTimer > kOverheadTime) {
            m_overheadVfxInstance->GetComponent<spkSpriteAnimator>()->PlayAndDestroyObject("rage_face_vfx_out");
            m_overheadVfxInstance = nullptr;
        }
    }
    if (!AIActor::ShowsSmoke() || aiActor()->IsGone) return;
    // Gathers fractions so that the rate doesn't hang on the frame rate. At 60 frames per second
    // each adds about 0.67: the first emits nothing, the second reaches 1.33, emits one and keeps
    // 0.33.
    m_particleCounter += OrvikTime::DeltaTime() * kParticlesPerSecond;
    if (m_particleCounter <= 1) return;
    const int count = Mathf::FloorToInt(m_particleCounter);
    m_particleCounter -= static_cast<float>(count);
    const Vector2 min = sprite()->WorldBottomLeft(), max = sprite()->WorldTopRight();
    GlobalSparksDoer::DoRandomParticleBurst(count, ToVector3ZisY(min), ToVector3ZisY(max), Vector3::Up(), 90, 0.5f, {},
                                            {}, {}, GlobalSparksDoer::SparksType::BLACK_PHANTOM_SMOKE);
}

void BroController::HandlePreDeath(Vector2) {
    if (m_enrageVfx) SpawnManager::Despawn(m_enrageVfx->gameObject());
    m_enrageVfx = nullptr;
}

// --- Other attacks than before ---

void BroController::ChangeAttacks() {
    for (AttackBehaviorBase* attack : behaviorSpeculator()->AttackBehaviors)
        if (auto* group = As<AttackBehaviorGroup>(attack)) ProcessAttackGroup(*group);
    // Comes after the groups are changed, since ProcessAttackGroup would otherwise overwrite the
    // odds of this attack.
    if (!outburst.empty()) AttackBehaviorGroup::Enable(*behaviorSpeculator(), outburst);
}

// He takes over what the two did together.
void BroController::ProcessAttackGroup(AttackBehaviorGroup& group) {
    for (AttackBehaviorGroup::AttackGroupItem* item : group.AttackBehaviors) {
        // Scales the cooldown in place: 2 seconds with a rest of 0.5 become 1. A second pass would
        // scale it again.
        if (auto* attack = As<BasicAttackBehavior>(item->Behavior)) attack->AttackCooldown *= postEnrageRest;
        if (auto* inner = As<AttackBehaviorGroup>(item->Behavior)) {
            ProcessAttackGroup(*inner);
        } else if (auto* gun = As<ShootGunBehavior>(item->Behavior)) {
            if (gun->WeaponType == WeaponType::BulletScript) gun->StopDuringAttack = false;
            // Guns that run a bullet script are always in the choice now, and other guns drop out.
            item->Probability = gun->WeaponType == WeaponType::BulletScript ? 1 : 0;
        } else if (Is<SpawnReinforcementsBehavior>(item->Behavior)) {
            if (item->Probability > 0) m_cachedSpawnProbability = item->Probability;
            // Swaps on and off. An item at 0.3 is remembered and goes to 0; one at 0 gets the last
            // remembered value, or 0.1 if none came before it.
            item->Probability = item->Probability > 0 ? 0 : m_cachedSpawnProbability;
        } else if (Is<ShootBehavior>(item->Behavior)) {
            const bool isAnswer = std::ranges::find(duets, item->NickName, &BroDuet::answer) != duets.end();
            // Swaps the shooting attacks, but keeps the answers of the duets. At 0.5 an ordinary
            // one goes to 0, one at 0 goes to 1, and an answer goes to 1 whatever it had.
            item->Probability = item->Probability > 0 && !isAnswer ? 0 : 1;
        }
    }
}
