/*
 * One use gathers the enemies of the user's room, takes one or all of them, and draws for each by
 * weight whether an item, a gun, another enemy or nothing follows. Two counters are handed by
 * reference through the whole use and limit the items and guns. A new enemy goes through
 * TakePlace, which a client reaches by way of an event to the host and everybody else by a direct
 * call.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/active/PlayerItem.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/EnemyDatabaseEntry.h"
#include "world/SpawnManager.h"

namespace {
// Puts something else into an enemy's place, or nothing.
class WandOfWonderItem : public PlayerItem {
public:
    // Weights.
    float ItemChance = 0.25f;
    float GunChance = 0.25f;
    float EnemyChance = 0.5f;
    float VanishChance = 0.25f;
    Ref<GenericLootTable> ItemTable;
    Ref<GenericLootTable> GunTable;
    bool AffectsAllEnemiesInRoom = false;
    int MaxItemsPerRoom = 1;  // of one use
    int MaxGunsPerRoom = 1;
    Ref<GameObject> OnEffectVFX;

    bool CanBeUsed(PlayerController* user) override { return !FindTargets(user).empty(); }

protected:
    void DoOwnersEffect(PlayerController* user) override {
        std::vector<Ref<AIActor>> targets = FindTargets(user);
        // The list shrinks to one enemy here, so the loop below serves both modes.
        if (!AffectsAllEnemiesInRoom && !targets.empty()) targets = {OrvikUtility::RandomElement(targets)};
        int itemsSpawned = 0, gunsSpawned = 0;
        for (AIActor* target : targets) ProcessSingleTarget(target, itemsSpawned, gunsSpawned);
    }

private:
    static std::vector<Ref<AIActor>> FindTargets(const PlayerController* user) {
        std::vector<Ref<AIActor>> targets;
        if (user->CurrentRoom()) targets = user->CurrentRoom()->ActiveEnemies();
        // Empty references go as well as bosses, so the callers may use each target without a
        // check.
        std::erase_if(targets, [](const auto& enemy) { return !enemy || enemy->healthHaver()->IsBoss(); });
        return targets;
    }
    void ProcessSingleTarget(AIActor* enemy, int& itemsSpawned, int& gunsSpawned) const {
        // A kind that has reached its limit gets weight 0, and the others share its part. With the
        // default weights the sum is 1.25 and a gun has 0.25 / 1.25 = 20%; after one item the sum
        // is 1 and a gun has 25%.
        float item = itemsSpawned == MaxItemsPerRoom ? 0 : ItemChance;
        float gun = gunsSpawned == MaxGunsPerRoom ? 0 : GunChance;
        float choice = Random::Value() * (item + gun + EnemyChance + VanishChance);
        // Taken now, because the enemy is erased before the effect and the loot appear at this
        // place.
        Vector2 place = enemy->CenterPosition();
        // The weights lie end to end. With the defaults a choice below 0.25 is an item, below 0.5
        // a gun, below 1 an enemy, and from there up to 1.25 nothing.
        const bool isItem = choice < item, isGun = !isItem && choice < item + gun;
        // The next one comes first: without anybody the room would be won.
        if (!isItem && !isGun && choice < item + gun + EnemyChance) SendInstead(place);
        enemy->EraseFromExistence(false, true);
        if (OnEffectVFX) SpawnManager::SpawnVFX(OnEffectVFX, place);
        if (isItem) {
            SpawnFrom(ItemTable, place);
            // Counts even when the table yielded nothing, so an empty draw uses up the limit too.
            ++itemsSpawned;
        } else if (isGun) {
            SpawnFrom(GunTable, place);
            ++gunsSpawned;
        }
    }
    static void SpawnFrom(GenericLootTable* table, Vector2 place) {
        if (GameObject* loot = table->SelectByWeight()) LootEngine::SpawnItem(loot, place, {0, 1}, 1);
    }
    static void SendInstead(Vector2 place) {
        // A copy, since kinds are struck from it below and the database must keep its entries.
        std::vector<Ref<EnemyDatabaseEntry>> kinds = EnemyDatabase::Instance()->Entries;
        std::erase_if(kinds, [](const auto& kind) { return !kind->isNormalEnemy || kind->isInBossTab; });
        // Draws until a kind passes CanBeFought. One that fails is struck out, so the loop comes
        // to an end, and prefabs are fetched just for the kinds that were drawn. If none is left,
        // nobody comes.
        while (!kinds.empty()) {
            const Ref<EnemyDatabaseEntry> kind = OrvikUtility::RandomElement(kinds);
            AIActor* chosen = kind->GetPrefab<AIActor>();
            if (CanBeFought(*chosen)) {
                // The kind is already chosen here, and the host gets its guid and the place
                // instead of drawing again.
                if (GameNetPortal::IsViceClient()) return s_takesPlace.Tell(chosen->EnemyGuid, place);
                return TakePlace(chosen->EnemyGuid, place);
            }
            std::erase(kinds, kind);
        }
    }
    // Some belong to one place, as teachers, statues and those in the walls: they can't be beaten elsewhere, or nobody
    // waits for it.
    static bool CanBeFought(const AIActor& kind) {
        return !kind.IgnoreForRoomClear && !kind.healthHaver()->PreventAllDamage;
    }
    // In a session only the host makes enemies.
    static const WorldEvent<std::string, Vector2> s_takesPlace;
    static void TakePlace(const std::string& guid, Vector2 place) {
        // Looks the kind up by guid, as a prefab can't be sent along. An unknown guid or a place
        // outside of a room brings nobody.
        AIActor* kind = EnemyDatabase::GetOrLoadByGuid(guid);
        if (RoomHandler* room = GetAbsoluteRoom(place); kind && room)
            AIActor::Spawn(kind, ToIntVector2(place), room, true);
    }
};
CLASS(WandOfWonderItem, PlayerItem, ItemChance, GunChance, EnemyChance, VanishChance, ItemTable, GunTable,
      AffectsAllEnemiesInRoom, MaxItemsPerRoom, MaxGunsPerRoom, OnEffectVFX);

const WorldEvent<std::string, Vector2> WandOfWonderItem::s_takesPlace("WandOfWonderItem.TakesPlace", EventPath::ToHost,
                                                                      &WandOfWonderItem::TakePlace);
}  // namespace
