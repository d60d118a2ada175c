/*
 * Runs the special powers of companions and turns the baby mimic into another ally of its owner.
 * UseAbilities is the way in and picks the helpers by flag, companion id or synergy. Many
 * conditions hold for a long time, so members remember the last state seen and the work is done
 * when it changes. The transformation is a routine that passes the mimic's item on to a successor
 * before the mimic goes.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/AuraOnReloadModifier.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Random.h"
#include "items/active/HeatRingModule.h"
#include "items/allies/CompanionController.h"
#include "items/allies/CompanionItem.h"
#include "items/allies/PlayerOrbitalItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/PickupObjectDatabase.h"
#include "run/ResourceCache.h"
#include "world/effects/HologramDoer.h"

// Needs a living owner, since m_owner is used here without a check.
void CompanionController::UseAbilities() {
    using enum CompanionIdentifier;
    if (BlanksOnActiveItemUsed) BlankOnEmptyClip();
    if (companionID == SUPER_SPACE_TURTLE && !aiActor()->IsBlackPhantom() &&
        m_owner->HasActiveBonusSynergy(CustomSynergyType::OUTER_TURTLE))
        aiActor()->BecomeBlackPhantom();
    if (HasStealthMode) UpdateStealthAnimations();
    SpreadHeat();
    if (companionID == DEZUVERED) UpdateSkeleton();
    if (IsCop) UpdateCopInForge();
    // An enabled arc renderer is the sign that the hologram still shows after the synergy is lost,
    // and then it is hidden.
    if (PredictsChests && m_hologram) {
        if (m_owner->HasActiveBonusSynergy(PredictsChestSynergy))
            m_foresight.Update(m_owner, m_hologram);
        else if (m_hologram->ArcRenderer && m_hologram->ArcRenderer->IsEnabled())
            m_hologram->HideSprite(m_hologram->gameObject(), true);
    }
    // The flag keeps a second transformation from starting while the first one waits.
    if (companionID == BABY_GOOD_MIMIC && !m_isMimicTransforming) HandleBabyGoodMimic();
    UpdateBuffEffect();
}

// One chance for each clip that is shot empty.
void CompanionController::BlankOnEmptyClip() {
    constexpr float kChance = 0.25f;
    const Gun* gun = m_owner->CurrentGun();
    if (!gun || !m_owner->HasActiveBonusSynergy(CustomSynergyType::MY_LITTLE_FRIEND)) return;
    bool isEmpty = gun->ClipShotsRemaining() <= 0;
    // Rolls in the first frame that finds the clip empty. When it goes from 1 shot to 0, the flag
    // is still false and the chance is 0.25; the next frame finds it true and doesn't roll. A
    // frame with shots in the clip clears it again.
    if (isEmpty && !m_hasAttemptedSynergy && Random::Value() < kChance) HandleItemUsed(m_owner, nullptr);
    // Has to come after the roll, which would otherwise see this frame's state and never happen.
    m_hasAttemptedSynergy = isEmpty;
}

void CompanionController::UpdateStealthAnimations() {
    if (!m_owner || m_owner->IsStealthed() == m_isStealthed) return;
    // The two states are known to differ here, so flipping is the same as copying the owner's.
    m_isStealthed = !m_isStealthed;
    const std::string prefix = m_isStealthed ? "sst_dis_" : "sst_";
    aiAnimator()->IdleAnimation->SetSideNames(prefix + "idle_right", prefix + "idle_left");
    aiAnimator()->MoveAnimation->SetSideNames(prefix + "move_right", prefix + "move_left");
}

// While the owner reloads a gun that burns those around him.
void CompanionController::SpreadHeat() {
    const Gun* gun = m_owner->CurrentGun();
    if (!gun || !sprite() || !gun->IsReloading() || !m_owner->HasActiveBonusSynergy(CustomSynergyType::TEA_FOR_TWO))
        return;
    const auto* aura = gun->GetComponent<AuraOnReloadModifier>();
    if (!aura || !aura->IgnitesEnemies) return;
    if (!m_teaSynergyHeatRing) m_teaSynergyHeatRing = New<HeatRingModule>();
    m_teaSynergyHeatRing->Trigger(aura->AuraRadius, gun->reloadTime, aura->IgniteEffect, sprite());
}

// An attack for black phantoms only is one that it doesn't have.
void CompanionController::UpdateSkeleton() {
    // The second attack in the list. With fewer attacks, or one of another kind there, nothing is
    // unlocked.
    constexpr size_t kLockedAttack = 1;
    const auto& attacks = behaviorSpeculator()->AttackBehaviors;
    if (auto* attack = attacks.size() > kLockedAttack ? As<BasicAttackBehavior>(attacks[kLockedAttack]) : nullptr)
        attack->IsBlackPhantom = !m_owner->HasActiveBonusSynergy(CustomSynergyType::BIRTHRIGHT);
    behaviorSpeculator()->SetLocalTimeScale(m_owner->HasActiveBonusSynergy(CustomSynergyType::SHELL_A_TON) ? 2 : 1);
}

// While the owner holds no gun, the remembered state and the effect stay as they were.
void CompanionController::UpdateBuffEffect() {
    if (!m_owner->CurrentGun() || !aiActor()) return;
    bool isDue = m_owner->CurrentGun()->LuteCompanionBuffActive();
    if (isDue == m_hasLuteBuff) return;
    m_hasLuteBuff = isDue;
    if (isDue)
        m_luteOverheadVfx =
            aiActor()->PlayEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_Buff_Status"), {0, 1.25f}, true, true);
    else if (m_luteOverheadVfx)
        m_luteOverheadVfx->Destroy();
}

// --- The baby mimic, which becomes what else its owner has ---

void CompanionController::HandleBabyGoodMimic() {
    CompanionItem* sourceItem = nullptr;
    PlayerOrbitalItem* orbitalTarget = nullptr;
    // There is no break, as two things are sought: the item whose companion is this very object,
    // and the first orbital that can be mimicked.
    for (PassiveItem* item : m_owner->passiveItems) {
        auto* companionItem = As<CompanionItem>(item);
        if (companionItem && companionItem->ExtantCompanion() == gameObject()) sourceItem = companionItem;
        auto* orbitalItem = As<PlayerOrbitalItem>(item);
        if (!orbitalTarget && orbitalItem && orbitalItem->CanBeMimicked) orbitalTarget = orbitalItem;
    }
    if (!sourceItem) return;
    std::string targetGuid;
    // Takes the first ally that is neither a gull nor a baby mimic, which also rules out this one
    // itself. An ally without a CompanionController counts too.
    for (AIActor* actor : m_owner->companions) {
        if (!actor) continue;
        const auto* companion = actor->GetComponent<CompanionController>();
        if (companion && (companion->companionID == CompanionIdentifier::GATLING_GULL ||
                          companion->companionID == CompanionIdentifier::BABY_GOOD_MIMIC))
            continue;
        targetGuid = actor->EnemyGuid;
        break;
    }
    // A companion goes before an orbital: with both found, the guid isn't empty and the routine
    // takes that branch.
    if (!targetGuid.empty() || orbitalTarget)
        StartRoutine(HandleBabyMimicTransform(sourceItem, targetGuid, orbitalTarget));
}

Routine CompanionController::HandleBabyMimicTransform(Ref<CompanionItem> sourceItem, std::string targetGuid,
                                                      Ref<PlayerOrbitalItem> orbitalItemTarget) {
    constexpr float kTransformation = 1.4f, kOverlap = 0.5f;
    m_isMimicTransforming = true;
    behaviorSpeculator()->SetEnabled(false);
    aiAnimator()->PlayUntilFinished("transform");
    co_await Seconds(kTransformation);
    if (!sourceItem || !sourceItem->Owner()) co_return;

    // Has to precede the regeneration, which destroys the companion that the item still holds. Cut
    // loose, this one stays half a second beside its successor and then destroys itself.
    sourceItem->ForceDisconnectCompanion();
    if (targetGuid.empty()) {
        sourceItem->BabyGoodMimicOrbitalOverridden = true;
        sourceItem->OverridePlayerOrbitalItem =
            As<PlayerOrbitalItem>(PickupObjectDatabase::GetById(orbitalItemTarget->PickupObjectId));
    } else {
        sourceItem->CompanionGuid = targetGuid;
        sourceItem->CompanionPastGuid.clear();
    }
    sourceItem->UsesAlternatePastPrefab = false;
    // The place is passed along because the item, now disconnected, has no companion to read it
    // from.
    sourceItem->ForceCompanionRegeneration(m_owner, Vector2(transform()->Position()));
    co_await Seconds(kOverlap);
    gameObject()->Destroy();
}
