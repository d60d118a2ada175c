/*
 * Puts a copy of the shot's buff on a target with health and lets it explode when its GunTrigger
 * fires. AddSelfToTarget runs on the shot's buff, Initialize and DoEffect on the target's.
 */
#include "actors/StickyGrenadeBuff.h"

#include "actors/GunTrigger.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"

CLASS(StickyGrenadeBuff, StickingBuff, IsSynergyContingent, RequiredSynergy);

void StickyGrenadeBuff::AddSelfToTarget(GameObject* target) {
    if (!target->GetComponent<HealthHaver>()) return;
    if (IsSynergyContingent) {
        const auto* projectile = GetComponent<Projectile>();
        const auto* player = projectile ? As<PlayerController>(projectile->Owner()) : nullptr;
        // With a required synergy, shots that no player owns never stick.
        if (!player || !player->HasActiveBonusSynergy(RequiredSynergy)) return;
    }
    target->AddComponent<StickyGrenadeBuff>()->Initialize(this);
}

void StickyGrenadeBuff::Initialize(AppliedEffectBase* source) {
    auto* grenade = As<StickyGrenadeBuff>(source);
    if (!grenade) return GameObject::Destroy(this);
    // The buff is already being destroyed here, so no trigger may be set up.
    if (!TakeExplosion(grenade)) return;
    m_trigger = New<GunTrigger>();
    m_trigger->WaitForReload(grenade, this, [this] { DoEffect(); });
    Stick(grenade);
}

void StickyGrenadeBuff::DoEffect() {
    // If the health is gone by then there is no explosion, but the visual and the buff are still
    // removed.
    if (hh) ExplodeOnTarget();
    End();
}
