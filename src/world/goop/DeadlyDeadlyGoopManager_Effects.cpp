/*
 * Brings the goop's effects to whoever touches it, and lets shots change the goop in turn.
 * ProcessGameActor looks up the cell under an actor's centre, sorts out who is spared, and then
 * hands over to the effects of the cell's state, to direct damage for enemies and to the meters
 * for players. m_containedActors remembers between frames who is inside, so that entering and
 * leaving can be told from staying. Many amounts are scaled by the frame time, which counts on one
 * call per actor and frame. ProcessProjectile only picks the reaction; igniting, freezing and
 * electrifying are done by the manager's other methods.
 */
#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorHealthEffect.h"
#include "actors/HealthHaver.h"
#include "actors/LastingEffects.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/GunGifts.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "world/goop/GoopDefinition.h"
#include "world/goop/GoopGrid.h"

// Kinds of goop needn't have all the effects that they could apply.
static void Apply(GameActor* actor, GameActorEffect* effect, float amount = 1) {
    if (effect) actor->ApplyEffect(effect, amount);
}

static std::string SourceName() { return StringTableManager::GetEnemiesString("#GOOP", -1); }

// The order of the tests matters. Steps wear the goop down before the player's gun is asked
// whether it keeps its holder dry, and each use of Find(pos) without a null check rests on
// IsPositionInGoop having answered true first.
bool DeadlyDeadlyGoopManager::ProcessGameActor(GameActor* actor) {
    GoopDefinition* goop = goopDefinition;
    Vector2 center = actor->specRigidbody()->UnitCenter();
    if (!IsPositionInGoop(center)) {
        // Remove answers true only for an actor that was inside, so the speed effect is taken off
        // once, on the way out, and not in every frame spent elsewhere.
        if (m_containedActors.Remove(actor) && goop->AppliesSpeedModifier && goop->SpeedModifierEffect)
            actor->RemoveEffect(goop->SpeedModifierEffect);
        return false;
    }
    IntVector2 pos = GoopGrid::CellAt(center);
    auto* player = As<PlayerController>(actor);
    if (player && goop->playerStepsChangeLifetime && player->IsGrounded() && !player->IsSlidingOverSurface())
        ShortenLifeAround(pos);
    // Whoever flies is reached by burning cells alone.
    if (actor->IsFlying() && !Find(pos)->IsOnFire) return false;
    if (player && GunGifts::Has(player->CurrentGun(), &GunGifts::KeepsHolderDry)) return false;

    // Add is true only in the first frame inside, so this gives the effect once, at entry. The
    // continuous sort is renewed in DoTimelessGoopEffect.
    if (m_containedActors.Add(actor) && goop->AppliesSpeedModifier) Apply(actor, goop->SpeedModifierEffect);
    DoTimelessGoopEffect(actor, *Find(pos));
    if (Is<AIActor>(actor)) DoGoopEffect(actor);
    if (player && player->spriteAnimator()->QueryGroundedFrame()) HurtByMeters(player);
    return true;
}

void DeadlyDeadlyGoopManager::ShortenLifeAround(IntVector2 cell) {
    // Five by five cells without the four corners: (2, 1) sums to 3 and counts, (2, 2) sums to 4
    // and doesn't, which leaves 21. Taking the minimum means that steps can shorten a life but
    // never prolong it.
    constexpr int kReach = 2, kMostSteps = 3;
    for (int x = -kReach; x <= kReach; ++x)
        for (int y = -kReach; y <= kReach; ++y)
            if (GoopPositionData* near =
                    std::abs(x) + std::abs(y) <= kMostSteps ? Find(cell + IntVector2(x, y)) : nullptr)
                near->remainingLifespan = std::min(near->remainingLifespan, goopDefinition->playerStepsLifetime);
}

// What fills the player's meters hurts when they are full.
void DeadlyDeadlyGoopManager::HurtByMeters(PlayerController* player) const {
    const GoopDefinition& goop = *goopDefinition;
    // The share of a meter that one frame fills, a full one being 1. With a delay of 0.5 s, a
    // frame of 0.02 s gives 0.04, so 25 such frames fill it.
    float filled = OrvikTime::DeltaTime() / goop.delayBeforeDamageToPlayers;
    if (goop.damagesPlayers) {
        if (player->CurrentPoisonMeterValue >= 1) {
            DoGoopEffect(player);
            // Taking off 1 instead of clearing the meter keeps what had run over.
            player->CurrentPoisonMeterValue -= 1;
        }
        player->IncreasePoison(filled);
    }
    if (!goop.DrainsAmmo) return;
    // Nothing is taken from a full drain meter here: as long as it stays full, each frame costs
    // ammo instead of filling it further.
    if (player->CurrentDrainMeterValue >= 1)
        player->inventory->HandleAmmoDrain(goop.PercentAmmoDrainPerSecond * OrvikTime::DeltaTime());
    else
        player->CurrentDrainMeterValue += filled;
}

// Of the state that the cell is in, and of the status effects.
void DeadlyDeadlyGoopManager::DoTimelessGoopEffect(GameActor* actor, const GoopPositionData& cell) {
    const GoopDefinition& goop = *goopDefinition;
    float dt = OrvikTime::DeltaTime(), damage = 0;
    auto* player = As<PlayerController>(actor);
    auto* enemy = As<AIActor>(actor);
    CoreDamageTypes damageTypes = CoreDamageTypes::None;
    if (cell.IsOnFire) {
        damageTypes = CoreDamageTypes::Fire;
        if (player && !goop.UsesGreenFire && player->IsGrounded() && !player->IsSlidingOverSurface() &&
            player->healthHaver() && player->healthHaver()->IsVulnerable()) {
            player->SetIsOnFire(true);
            // Half a meter per second, so two seconds in the flames add 1.
            player->CurrentFireMeterValue += dt * 0.5f;
        }
        // Resistance is asked about only where the goop also sets enemies alight; there, full
        // resistance spares them this damage.
        if (enemy && (!goop.fireBurnsEnemies || enemy->GetResistanceForEffectType(EffectResistanceType::Fire) < 1))
            damage = goop.fireDamagePerSecondToEnemies * dt;
        if (enemy && goop.fireBurnsEnemies) Apply(enemy, goop.fireEffect);
    }
    if (cell.IsElectrified) {
        damageTypes = damageTypes | CoreDamageTypes::Electric;
        // A whole hit for the player, not scaled by the frame time. The enemy's share is per
        // second and comes on top of that of the fire.
        if (player) damage = std::max(damage, goop.electrifiedDamageToPlayer);
        if (enemy) damage += goop.electrifiedDamagePerSecondToEnemies * dt;
    }
    if (goop.AppliesSpeedModifierContinuously) Apply(actor, goop.SpeedModifierEffect);
    if (goop.AppliesDamageOverTime) Apply(actor, goop.HealthModifierEffect);
    if (enemy && enemy->IsNormalEnemy) {
        if (goop.AppliesCharm) Apply(enemy, goop.CharmModifierEffect);
        // The frame's part of the amount: a CheeseAmount of 50 gives 1 in a frame of 0.02 s.
        if (goop.AppliesCheese && goop.CheeseModifierEffect && !enemy->IsGone && enemy->HasBeenEngaged())
            Apply(enemy, goop.CheeseModifierEffect, dt * goop.CheeseModifierEffect->CheeseAmount);
    }
    // Fire and electricity land as a single hit that carries both types.
    if (damage > 0 && actor->healthHaver())
        actor->healthHaver()->ApplyDamage(damage, {}, SourceName(), damageTypes, DamageCategory::Environment);
}

void DeadlyDeadlyGoopManager::DoGoopEffect(GameActor* actor) const {
    const GoopDefinition& goop = *goopDefinition;
    float damage = 0;
    // Players take the whole amount, because HurtByMeters calls this once for each filled meter.
    // Enemies come here in every frame and so take theirs per second.
    if (Is<PlayerController>(actor) && goop.damagesPlayers)
        damage = goop.damageToPlayers;
    else if (Is<AIActor>(actor) && goop.damagesEnemies)
        damage = goop.damagePerSecondtoEnemies * OrvikTime::DeltaTime();
    if (damage > 0 && actor->healthHaver())
        actor->healthHaver()->ApplyDamage(damage, {}, SourceName(), goop.damageTypes, DamageCategory::Environment,
                                          true);
}

// --- Projectiles ---

static bool Concerns(const GoopDefinitionGoopDamageTypeInteraction& interaction, const Projectile& projectile) {
    if (interaction.damageType == CoreDamageTypes::Ice && projectile.AppliesFreeze) return true;
    // Every type of the interaction must be among the projectile's; sharing one of two isn't
    // enough.
    return (interaction.damageType & projectile.damageTypes) == interaction.damageType;
}

void DeadlyDeadlyGoopManager::ProcessProjectile(Projectile* p) {
    if (goopDefinition->goopDamageTypeInteractions.empty() || m_cells.empty()) return;
    Vector2 center = p->specRigidbody()->UnitCenter();
    for (const GoopDefinition::GoopDamageTypeInteraction& interaction : goopDefinition->goopDamageTypeInteractions) {
        // One shot may set off several interactions, in the order in which the definition lists
        // them.
        if (!Concerns(interaction, *p) || !IsPositionInGoop(center)) continue;
        if (interaction.ignitionMode == GoopDefinitionGoopIgnitionMode::IGNITE) IgniteGoopCircle(center, 1);
        if (interaction.electrifiesGoop) {
            PlayerController* player = LeadingPlayer();
            Audio::Post("Play_ENV_puddle_zap_01", player ? player->gameObject() : nullptr);
            // Fire and frost take the cells near the shot, whereas the charge starts from the
            // single cell under it and finds its own way.
            StartElectrification(GoopGrid::CellAt(center));
        }
        if (interaction.freezesGoop) FreezeGoopCircle(center, 1);
    }
}
