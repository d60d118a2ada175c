/*
 * Makes killed enemies fire a bullet script. The damage events of the own players lead to
 * HandleDamage, which lets FindKilled sort out the kills that count and passes the enemy to
 * SetDeathBurst. Nothing is fired here: the code only sets the fields of the enemy's HealthHaver.
 */
#include "modes/EnemyDeathBurstChallengeModifier.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/EnemyDeathChallenges.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"

CLASS(EnemyDeathBurstChallengeModifier, ChallengeModifier, DeathBulletScript, DefaultFallbackProjectile);

bool EnemyDeathBurstChallengeModifier::IsValid(RoomHandler* room) const {
    return room->area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::BOSS;
}

void EnemyDeathBurstChallengeModifier::WhenStarted() {
    for (PlayerController* player : OwnPlayers())
        player->OnAnyEnemyReceivedDamage.Add<&EnemyDeathBurstChallengeModifier::HandleDamage>(this);
}
void EnemyDeathBurstChallengeModifier::WhenDestroyed() {
    // Takes off the same handler that WhenStarted added, so no player calls into a destroyed
    // modifier.
    for (PlayerController* player : OwnPlayers())
        player->OnAnyEnemyReceivedDamage.Remove<&EnemyDeathBurstChallengeModifier::HandleDamage>(this);
}

void EnemyDeathBurstChallengeModifier::HandleDamage(float, bool fatal, HealthHaver* target) {
    if (AIActor* enemy = EnemyDeathChallenges::FindKilled(fatal, target)) SetDeathBurst(enemy);
}

// Enemies without bullets fire the fallback.
static void ProvideDefaultBullet(AIBulletBank& bank, const Projectile& fallback) {
    auto entry = std::ranges::find(bank.Bullets, "default", &AIBulletBankEntry::Name);
    if (entry == bank.Bullets.end()) {
        // The search ended at the end of the list; from here on the iterator stands for the new
        // entry.
        entry = bank.Bullets.emplace(entry);
        entry->Name = "default";
    }
    // A default bullet that the enemy already has is kept.
    if (!entry->BulletObject) entry->BulletObject = fallback.gameObject();
}

void EnemyDeathBurstChallengeModifier::SetDeathBurst(AIActor* enemy) const {
    HealthHaver* health = enemy->healthHaver();
    // An enemy with a script of its own keeps it, and only its chance becomes certain. One with
    // neither script nor bullet bank gets no burst.
    if (health->spawnBulletScript) {
        health->chanceToSpawnBulletScript = 1;
    } else if (AIBulletBank* bank = enemy->bulletBank()) {
        ProvideDefaultBullet(*bank, *DefaultFallbackProjectile);
        health->spawnBulletScript = true;
        health->chanceToSpawnBulletScript = 1;
        health->bulletScriptType = HealthHaver::BulletScriptType::OnPreDeath;
        health->bulletScript = DeathBulletScript;
    }
    // A reference, so clearing it below changes the enemy's own field. A name that neither
    // animator knows is emptied.
    std::string& animation = health->overrideDeathAnimBulletScript;
    if (animation.empty()) return;
    const bool isKnown = (enemy->aiAnimator() && enemy->aiAnimator()->HasDirectionalAnimation(animation)) ||
                         (enemy->spriteAnimator() && enemy->spriteAnimator()->GetClipByName(animation));
    if (!isKnown) animation.clear();
}
