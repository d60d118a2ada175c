/*
 * Runs the effects that a template has switched on when the holder flips a table. DoEffect is the
 * entry at the start of the flip: it applies short effects directly and starts coroutines for
 * those that wait or last. Static coroutines hold Refs instead of relying on the item, which may
 * go while they wait. Blank and slowed time share static state among all items, so that a second
 * flip is dropped or prolongs what is running instead of doubling it.
 */
#include "items/passive/TableFlipItem.h"

#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "items/Rage.h"
#include "items/active/ActiveGunVolleyModificationItem.h"
#include "items/active/SilencerInstance.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/SpawnManager.h"
#include "world/breakables/FlippableCover.h"

CLASS(TableFlipItem, PassiveItem, TableTriggersBlankEffect, UsesTableTechBeesSynergy, BeeProjectile,
      MinNumberOfBeesPerEnemyBullet, MaxNumberOfBeesPerEnemyBullet, TableStunsEnemies, ChanceToStun, StunDuration,
      StunRadius, StunsAllEnemiesInRoom, TableGivesCurrency, ChanceToGiveCurrency, CurrencyToGiveMin, CurrencyToGiveMax,
      TableGivesRage, RageDamageMultiplier, RageDuration, RageFlatColor, RageOverheadVFX, AddsModuleCopies,
      ModuleCopyDuration, ModuleCopyCount, TableBecomesProjectile, ProjectileExplosionData, DirectHitBonusDamage,
      CustomAccelerationCurve, CustomAccelerationCurveDuration, TableSlowsTime, SlowTimeAmount, SlowTimeDuration,
      UsesTimeSlowSynergy, TimeSlowRequiredSynergy, RadialSlow, TableProvidesInvulnerability, InvulnerableTimeDuration,
      TableFlocking, TableFiresVolley, Volley, VolleyOverrideSynergies, VolleyOverrides, TableHeat, TableHeatRadius,
      TableHeatDuration, TableHeatEffect, TableHeatSynergyRadius, TableHeatSynergyEffect);
WORLD_STATIC(TableFlipItem::doingBlankEffect);
WORLD_STATIC(TableFlipItem::TableFlipTimeIsActive);
WORLD_STATIC(TableFlipItem::AdditionalTableFlipSlowTime);

void TableFlipItem::EnableEffect(PlayerController* player) {
    Subscribe<&TableFlipItem::DoEffect>(player->OnTableFlipped);
    Subscribe<&TableFlipItem::DoEffectCompleted>(player->OnTableFlipCompleted);
}

// Lifts this item's slow at once, without waiting for HandleTimeSlowDuration to count to its end.
void TableFlipItem::WhenDestroyed() {
    OrvikTime::ClearMultiplier(gameObject());
    PassiveItem::WhenDestroyed();
}

void TableFlipItem::DoEffect(FlippableCover* table) {
    // Started on the GameManager, not on the item: if the routine ended together with the item,
    // doingBlankEffect would stay set and block all further blanks.
    if (TableTriggersBlankEffect && !doingBlankEffect)
        GameManager::Instance()->StartRoutine(DelayedBlankEffect(this, table));
    if (TableStunsEnemies) HandleStunEffect();
    if (TableGivesRage) HandleRageEffect();
    if (AddsModuleCopies) HandleVolleyEffect();
    if (TableFiresVolley) StartRoutine(HandleDelayedEffect(table));
    HandleTemporalEffects();
    if (TableHeat) HandleHeatEffects(table);
    // Takes the place of the global slow, which HandleTemporalEffects leaves out under the same
    // condition.
    if (HasTimeSlowSynergy()) RadialSlow.DoRadialSlow(m_owner->CenterPosition(), m_owner->CurrentRoom());
}

// --- Blank ---

FreeRoutine TableFlipItem::DelayedBlankEffect(Ref<TableFlipItem> item, Ref<FlippableCover> table) {
    constexpr float kDelay = 0.15f;
    Log::Message("[触发掀桌清弹幕]");
    doingBlankEffect = true;
    co_await Seconds(kDelay);
    // Released before the check below, so that the next blank is possible even if this one comes
    // to nothing. Item, owner, table and sprite are looked at only now because they may have gone
    // during the delay.
    doingBlankEffect = false;
    if (item && item->m_owner && table && table->sprite()) item->ForceBlank(table->sprite()->WorldCenter());
}

void TableFlipItem::ForceBlank(Vector2 center) {
    constexpr float kSpeed = 50, kRadius = 25, kDistortion = 0.15f, kDistortionRadius = 0.2f, kPush = 50,
                    kPushRadius = 10, kKnockback = 140, kKnockbackRadius = 15, kTimeAtMaxRadius = 0.5f;
    Audio::Post("Play_OBJ_silenceblank_use_01", gameObject());
    Audio::Post("Stop_ENM_attack_cancel_01", gameObject());
    auto* blank = GameObject::Create("silencer")->AddComponent<SilencerInstance>();
    if (UsesTableTechBeesSynergy && m_owner->HasActiveBonusSynergy(CustomSynergyType::TABLE_TECH_BEES)) {
        // The cap holds for one blank, so the count starts again here. The handler is added before
        // the blank is triggered, so that it hears of the bullets cleared from the start.
        m_beeCount = 0;
        blank->OnCustomBlankedProjectile.Add<&TableFlipItem::PostProcessTableTechBees>(this);
    }
    blank->TriggerSilencer(center, kSpeed, kRadius, OrvikResources::Load("Global VFX/BlankVFX"), kDistortion,
                           kDistortionRadius, kPush, kPushRadius, kKnockback, kKnockbackRadius, kTimeAtMaxRadius,
                           m_owner);
    m_owner->DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
}

// Called for each bullet that the blank clears. If the first draw is 3 and the second 1, the
// bullet leaves one bee: 0 is below 3, but 1 is not below 1.
void TableFlipItem::PostProcessTableTechBees(Projectile* target) {
    // The number is drawn anew for every bee, so that small ones are more likely.
    for (int i = 0; i < Random::Range(MinNumberOfBeesPerEnemyBullet, MaxNumberOfBeesPerEnemyBullet); ++i) {
        // Asked before every bee, since the cap counts the bees of all bullets of the blank and
        // can be reached in the middle of one.
        if (!target || !m_owner || m_beeCount >= c_beeCap) return;
        ++m_beeCount;
        Vector3 place = target->transform()->Position() + Vector3(Random::InsideUnitCircle());
        auto* bee =
            SpawnManager::SpawnProjectile(BeeProjectile->gameObject(), place, target->transform()->Rotation(), true)
                ->GetComponent<Projectile>();
        bee->SetOwner(m_owner);
        bee->SetShooter(m_owner->specRigidbody());
        bee->collidesWithPlayer = bee->collidesWithProjectiles = false;
        bee->collidesWithEnemies = true;
        // Comes after the collision flags, so that the mask is made from their new values.
        bee->UpdateCollisionMask();
    }
}

// --- What it does to enemies and to its holder ---

void TableFlipItem::HandleStunEffect() {
    if (!m_owner->CurrentRoom()) return;
    // Loops over a copy, so that the room's list may change while enemies are interrupted and
    // stunned.
    for (AIActor* enemy : std::vector(m_owner->CurrentRoom()->ActiveEnemies())) {
        // Rolled for each enemy separately, so one flip may stun some and spare others.
        if (!enemy || Random::Value() >= ChanceToStun) continue;
        bool isNear = Vector2::Distance(enemy->CenterPosition(), m_owner->CenterPosition()) < StunRadius;
        BehaviorSpeculator* behavior = enemy->behaviorSpeculator();
        bool isBoss = enemy->healthHaver() && enemy->healthHaver()->IsBoss();
        // The radius counts only if StunsAllEnemiesInRoom is off. Bosses are spared either way.
        if ((!isNear && !StunsAllEnemiesInRoom) || isBoss || !behavior) continue;
        enemy->ClearPath();
        behavior->Interrupt();
        behavior->Stun(StunDuration);
    }
}

void TableFlipItem::HandleRageEffect() {
    constexpr float kAngrier = 3;
    // One Rage is kept and begun again with each flip; its settings are copied anew from the item
    // each time.
    if (!m_rage) m_rage = New<Rage>();
    m_rage->Duration = RageDuration;
    m_rage->DamageMultiplier = RageDamageMultiplier;
    m_rage->FlatColor = RageFlatColor;
    m_rage->OverheadVFX = RageOverheadVFX;
    m_rage->Begin(m_owner, m_owner->HasActiveBonusSynergy(CustomSynergyType::ANGRIER_BULLETS) ? kAngrier : 1);
}

void TableFlipItem::HandleVolleyEffect() {
    // Below 0 no copies are active and a routine is needed. Otherwise setting the clock back is
    // enough: a flip after 3 of 5 seconds makes the copies last 8 in all, and ModifyVolley is not
    // added twice.
    if (m_volleyElapsed < 0)
        m_owner->StartRoutine(HandleVolleyCooldown(this, m_owner));
    else
        m_volleyElapsed = 0;
}

FreeRoutine TableFlipItem::HandleVolleyCooldown(Ref<TableFlipItem> item, Ref<PlayerController> player) {
    auto& modifiers = player->stats->AdditionalVolleyModifiers;
    TableFlipItem* modifier = item;  // known by its address even when it is gone
    item->m_volleyElapsed = 0;
    modifiers.Add<&TableFlipItem::ModifyVolley>(modifier);
    // Adding or removing the modifier is followed by a rebuild both times, so that the guns'
    // volleys take up the change.
    ActiveGunVolleyModificationItem::RebuildVolleys(player);
    while (item->m_volleyElapsed < item->ModuleCopyDuration) {
        item->m_volleyElapsed += OrvikTime::DeltaTime();
        co_await NextFrame();
    }
    modifiers.Remove<&TableFlipItem::ModifyVolley>(modifier);
    ActiveGunVolleyModificationItem::RebuildVolleys(player);
    // Marks the end, so that the next flip starts a new routine.
    item->m_volleyElapsed = -1;
}

void TableFlipItem::ModifyVolley(ProjectileVolleyData* volleyToModify) {
    constexpr float kAngle = 10;
    ActiveGunVolleyModificationItem::AddCopies(volleyToModify, ModuleCopyCount, kAngle);
}

// --- Time ---

bool TableFlipItem::HasTimeSlowSynergy() const {
    return UsesTimeSlowSynergy && m_owner && m_owner->HasActiveBonusSynergy(TimeSlowRequiredSynergy);
}

void TableFlipItem::HandleTemporalEffects() {
    if (TableSlowsTime && !HasTimeSlowSynergy() && !m_owner->IsRemotePlayer()) {
        // Raised before the routine starts, as its loop reads this limit. With a duration of 3,
        // the first flip gives 3, a second during the slow 6, and a third still 6 because of the
        // cap at twice the duration.
        AdditionalTableFlipSlowTime = std::min(AdditionalTableFlipSlowTime + SlowTimeDuration, 2 * SlowTimeDuration);
        if (!TableFlipTimeIsActive) m_owner->StartRoutine(HandleTimeSlowDuration(this));
    }
    if (TableProvidesInvulnerability) m_owner->healthHaver()->TriggerInvulnerabilityPeriod(InvulnerableTimeDuration);
}

// Further flips make it longer.
FreeRoutine TableFlipItem::HandleTimeSlowDuration(Ref<TableFlipItem> item) {
    // Kept separately because the multiplier is registered under this object and has to be cleared
    // under the same one at the end.
    Ref<GameObject> source = item->gameObject();
    TableFlipTimeIsActive = true;
    OrvikTime::RegisterTimeScaleMultiplier(item->SlowTimeAmount, source);
    for (float elapsed = 0; elapsed < AdditionalTableFlipSlowTime; elapsed += OrvikTime::DeltaTime())
        co_await NextFrame();  // more tables make it longer
    // Back to 0, or the next slow would begin with the time of this one added.
    AdditionalTableFlipSlowTime = 0;
    TableFlipTimeIsActive = false;
    OrvikTime::ClearMultiplier(source);
}
