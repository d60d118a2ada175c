/*
 * Gives a projectile a chance to turn the enemy it hits into a random one from the next lower
 * tier. HandleHitEnemy sorts out the hits that don't count, LesserTier finds the tier, and the
 * enemy is then transmogrified in place.
 */
#include "combat/modifiers/VesperonModifier.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"
#include "run/OrvikResources.h"

RECORD(VesperonTier, tierGuids);

CLASS(VesperonModifier, OrvikBehaviour, chanceToDevolve, VesperonHierarchy, EnemyGuidsToIgnore);

void VesperonModifier::WhenStarted() {
    if (projectile()) projectile()->OnHitEnemy.Add<&VesperonModifier::HandleHitEnemy>(this);
}

void VesperonModifier::HandleHitEnemy(Projectile*, SpeculativeRigidbody* enemyRigidbody, bool killingBlow) {
    AIActor* enemy = enemyRigidbody ? enemyRigidbody->aiActor() : nullptr;
    if (killingBlow || !enemy || Random::Value() > chanceToDevolve) return;
    // Bosses, harmless enemies, those that are not normal and those on the ignore list keep their
    // shape.
    if (!enemy->IsNormalEnemy || enemy->IsHarmlessEnemy || (enemy->healthHaver() && enemy->healthHaver()->IsBoss()) ||
        std::ranges::find(EnemyGuidsToIgnore, enemy->EnemyGuid) != EnemyGuidsToIgnore.end())
        return;
    const VesperonTier* tier = LesserTier(enemy->EnemyGuid);
    if (!tier || tier->tierGuids.empty()) return;
    const std::string& guid = tier->tierGuids[Random::Range(0, static_cast<int>(tier->tierGuids.size()))];
    enemy->Transmogrify(EnemyDatabase::GetOrLoadByGuid(guid), OrvikResources::Load("Global VFX/VFX_Item_Spawn_Poof"));
    Audio::Post("Play_WPN_vesperon_morph_01", gameObject());
}

// Enemies outside of the hierarchy stand above it.
const VesperonTier* VesperonModifier::LesserTier(const std::string& enemyGuid) const {
    // Starts one past the end, so an unlisted enemy falls into the last tier: with three tiers it
    // gets index 2. One found at index 0 has nothing below it and gives null, as does an empty
    // hierarchy. A guid listed twice counts where it is found last.
    int tier = static_cast<int>(VesperonHierarchy.size());
    for (int i = 0; i < static_cast<int>(VesperonHierarchy.size()); ++i)
        if (std::ranges::find(VesperonHierarchy[i].tierGuids, enemyGuid) != VesperonHierarchy[i].tierGuids.end())
            tier = i;
    return tier > 0 ? &VesperonHierarchy[tier - 1] : nullptr;
}
