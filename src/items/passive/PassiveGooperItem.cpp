/*
 * Lays goop around its owner, or clears it, at times that depend on the condition. EnableEffect
 * subscribes to the events, while EachFrame serves the constant kind and follows the synergies. An
 * active synergy swaps goopType and may add a damage modifier to the player's health. SetSynergy
 * remembers in m_processed what it has done, so DisableEffect can undo just that.
 */
#include "items/passive/PassiveGooperItem.h"

#include "actors/DamageTypeModifier.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

RECORD(PassiveGooperSynergy, RequiredSynergy, overrideGoopType, AdditionalDamageModifier);
CLASS(PassiveGooperItem, PassiveItem, condition, IsDegooperator, TranslatesGleepGlorp, goopType, goopRadius, modifiers,
      Synergies, AirSoftSynergyAmmoGainRate);

void PassiveGooperItem::EnableEffect(PlayerController* player) {
    // SetSynergy goes back to this type when a synergy ends.
    m_cachedGoopType = goopType;
    if (TranslatesGleepGlorp) player->UnderstandsGleepGlorp = true;
    if (condition == Condition::OnDamaged)
        Subscribe<&PassiveGooperItem::HandleReceivedDamage>(player->OnReceivedDamage);
    else if (condition == Condition::WhileRizovOriving)
        Subscribe<&PassiveGooperItem::OnRollFrame>(player->OnIsRolling);
    auto& all = player->healthHaver()->damageTypeModifiers;
    all.insert(all.end(), modifiers.begin(), modifiers.end());
}

void PassiveGooperItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) {
        // Ends the active ones; SetSynergy passes over the others.
        for (PassiveGooperSynergy& synergy : Synergies) SetSynergy(synergy, false, disablingPlayer);
        for (const Ref<DamageTypeModifier>& modifier : modifiers)
            std::erase(disablingPlayer->healthHaver()->damageTypeModifiers, modifier);
    }
    PassiveItem::DisableEffect(disablingPlayer);
}

void PassiveGooperItem::EachFrame() {
    PassiveItem::EachFrame();
    if (!m_owner || GameManager::Instance()->IsLoadingLevel()) return;
    if (condition == Condition::Always) DoGoop();
    for (PassiveGooperSynergy& synergy : Synergies)
        SetSynergy(synergy, m_owner->HasActiveBonusSynergy(synergy.RequiredSynergy), m_owner);
}

void PassiveGooperItem::SetSynergy(PassiveGooperSynergy& synergy, bool isActive, PlayerController* player) {
    // EachFrame asks for each synergy again and again. Without this check the modifier would be
    // added once more in every frame.
    if (synergy.m_processed == isActive) return;
    synergy.m_processed = isActive;
    goopType = isActive ? synergy.overrideGoopType : m_cachedGoopType;
    if (!synergy.AdditionalDamageModifier) return;
    auto& all = player->healthHaver()->damageTypeModifiers;
    if (isActive)
        all.push_back(synergy.AdditionalDamageModifier);
    else
        std::erase(all, synergy.AdditionalDamageModifier);
}

void PassiveGooperItem::DoGoop() {
    constexpr float kSpreadTime = 0.5f;
    Vector2 center = m_owner->specRigidbody()->UnitCenter();
    if (IsDegooperator) {
        // Comes before the clearing, as GainAmmo counts the goop that still lies there.
        GainAmmo(center);
        return DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(center, goopRadius);
    }
    DeadlyDeadlyGoopManager* manager = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopType);
    // A hit comes once, so its goop spreads over half a second. The other kinds add a full circle
    // each time they run.
    if (condition == Condition::OnDamaged)
        manager->TimedAddGoopCircle(center, goopRadius, kSpreadTime);
    else
        manager->AddGoopCircle(center, goopRadius);
}

void PassiveGooperItem::GainAmmo(Vector2 center) {
    Gun* gun = m_owner->CurrentGun();
    if (!gun || !m_owner->HasActiveBonusSynergy(CustomSynergyType::AIR_SOFT)) return;
    m_synergyAccumAmmo += AirSoftSynergyAmmoGainRate *
                          static_cast<float>(DeadlyDeadlyGoopManager::CountGoopsInRadius(center, goopRadius));
    // Whole rounds are paid out and the fraction is kept: 2.5 gives 2 and leaves 0.5. A sum of
    // exactly 1 waits for the next gain.
    if (m_synergyAccumAmmo <= 1) return;
    int gained = static_cast<int>(m_synergyAccumAmmo);
    gun->GainAmmo(gained);
    m_synergyAccumAmmo -= static_cast<float>(gained);
}
