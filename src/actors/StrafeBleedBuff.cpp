/*
 * Marks a target with health and sets the mark off when its GunTrigger fires or when CascadeTime
 * has passed, whichever comes first. Both ways lead to DoEffect, which damages the target
 * directly, explodes for those around it and removes the mark.
 */
#include "actors/StrafeBleedBuff.h"

#include "actors/GunTrigger.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ExplosionData.h"
#include "core/OrvikTime.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/SpawnManager.h"

CLASS(StrafeBleedBuff, StickingBuff, PreventExplosion, additionalVFX, CascadeTime);

void StrafeBleedBuff::AddSelfToTarget(GameObject* target) {
    if (target->GetComponent<HealthHaver>()) target->AddComponent<StrafeBleedBuff>()->Initialize(this);
}

void StrafeBleedBuff::Initialize(AppliedEffectBase* source) {
    auto* mark = As<StrafeBleedBuff>(source);
    if (!mark) return GameObject::Destroy(this);
    // GetComponent finds the first mark, so further marks on the same target do not show the
    // additional effect again.
    if (GetComponent<StrafeBleedBuff>() == this) ShowAdditionalVFX(mark->additionalVFX);
    PreventExplosion = mark->PreventExplosion;
    if (!TakeExplosion(mark)) return;
    // Starts the clock in EachFrame; a mark that failed above never counts.
    m_initialized = true;
    m_trigger = New<GunTrigger>();
    m_trigger->WaitForRelease(mark, this, [this] { DoEffect(); });
    Stick(mark);
}

void StrafeBleedBuff::ShowAdditionalVFX(GameObject* additional) {
    const auto* body = GetComponent<SpeculativeRigidbody>();
    if (!additional || !body) return;
    if (GameObject* shown = SpawnManager::SpawnVFX(additional, body->UnitCenter(), {}, true))
        shown->transform()->SetParent(transform());
}

void StrafeBleedBuff::EachFrame() {
    if (!m_initialized) return;
    m_elapsed += OrvikTime::DeltaTime();
    if (m_elapsed > CascadeTime) DoEffect();
}

void StrafeBleedBuff::DoEffect() {
    // Closes both ways in, the clock and the trigger, so that the mark cannot go off twice before
    // it is destroyed.
    m_initialized = false;
    m_trigger->Disconnect();
    if (hh && !PreventExplosion) {
        HurtTarget();
        ExplodeOnTarget();
    }
    End();
}

// By itself, and so not by the explosion.
void StrafeBleedBuff::HurtTarget() {
    auto* body = GetComponent<SpeculativeRigidbody>();
    if (!body) return;
    // Must come before the explosion, or the target would be hurt twice. The list belongs to the
    // shared data, so later blasts of the same shot spare this body too.
    explosionData->ignoreList.emplace_back(body);
    hh->ApplyDamage(explosionData->damage, ShotDirection(), "Strafe");
}
