/*
 * One use makes three passes: over the breakables and the enemies of the user's room, and over the
 * explosive projectiles of the whole level. Each pass works on a list of its own, since an
 * explosion can change the shared ones, and the sum of their counts decides whether the use came
 * to anything.
 */
#include "actors/AIActor.h"
#include "actors/DamageCategory.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/MinorBreakable.h"

#include <ranges>

namespace {
// Sets off all that can explode.
class BombCompanionAppItem : public PlayerItem {
protected:
    void DoEffect(PlayerController* user) override {
        Audio::Post("Play_OBJ_computer_boop_01", gameObject());
        RoomHandler* room = user->CurrentRoom();
        // Without a room no pass runs, not even the one for projectiles.
        if (!room) return;
        size_t found = BreakExplosives(room);
        found += KillExplosiveEnemies(*room);
        found += EndExplosiveProjectiles();
        if (found == 0) ComeToNothing();
    }

private:
    // Each of them returns how many it has set off.
    static size_t BreakExplosives(const RoomHandler* room) {
        size_t count = 0;
        // Iterates over a copy, because breaking things may change the shared list during the
        // loop.
        for (MinorBreakable* thing : std::vector(StaticReferenceManager::AllMinorBreakables)) {
            if (!thing || thing->IsBroken() || !thing->explodesOnBreak ||
                GetAbsoluteRoom(thing->transform()->Position()) != room)
                continue;
            thing->Break();
            ++count;
        }
        return count;
    }
    static size_t KillExplosiveEnemies(const RoomHandler& room) {
        constexpr float kLethalDamage = 2147483648.0f;
        auto enemies = room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
        // Filtered before anything dies, so that the count below is of those chosen and not of
        // those left.
        std::erase_if(enemies, [](const auto& enemy) { return !enemy || !IsSetOff(*enemy); });
        // Each one is checked again, because the explosion of another may have removed it in the
        // meantime.
        for (AIActor* enemy : enemies | std::views::reverse)
            if (enemy)
                enemy->healthHaver()->ApplyDamage(kLethalDamage, {}, "iBomb", CoreDamageTypes::None,
                                                  DamageCategory::Normal, true);
        return enemies.size();
    }
    static bool IsSetOff(const AIActor& enemy) {
        const HealthHaver* health = enemy.healthHaver();
        // Bosses, signature enemies and those already dead are spared and don't count.
        if (enemy.IsSignatureEnemy || !health || health->IsDead() || health->IsBoss()) return false;
        // An enemy without this component has nothing to set off, and one that has it can still be
        // exempt by its flag.
        const auto* charge = enemy.GetComponent<ExplodeOnDeath>();
        return charge && !charge->immuneToIBombApp;
    }
    // Wherever they are.
    static size_t EndExplosiveProjectiles() {
        std::vector<Ref<Projectile>> explosive = StaticReferenceManager::AllProjectiles();
        std::erase_if(explosive, [](const Ref<Projectile>& projectile) {
            return !projectile || !projectile->GetComponent<ExplosiveModifier>();
        });
        // The same check again: a projectile may be gone through the end of an earlier one, yet it
        // stays in the count.
        for (Projectile* projectile : explosive)
            if (projectile) projectile->DieInAir();
        return explosive.size();
    }
};
CLASS(BombCompanionAppItem, PlayerItem);
}  // namespace
