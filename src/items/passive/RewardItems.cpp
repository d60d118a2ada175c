// Items that make more of chests and cleared rooms, and that no other code names.
#include "actors/HealthHaver.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/PassiveItem.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/PickupObjectDatabase.h"

namespace {
// Breaking chests heals.
class ChestBrokenItem : public PassiveItem {
public:
    float ActivationChance = 1;
    float HealAmount = 0.5f;
    Ref<GameObject> HealVFX;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&ChestBrokenItem::HandleChestBroken>(player->OnChestBroken);
    }

private:
    void HandleChestBroken(PlayerController* player, Chest*) {
        // The roll must fall below the chance: with 0.25 a roll of 0.2 heals, while 0.25 itself
        // does not.
        if (Random::Value() >= ActivationChance) return;
        player->healthHaver()->ApplyHealing(HealAmount);
        if (HealVFX) player->PlayEffectOnActor(HealVFX, {});
    }
};
CLASS(ChestBrokenItem, PassiveItem, ActivationChance, HealAmount, HealVFX);

// Who clears a room unhurt may find something there.
class SpawnItemOnRoomClearItem : public PassiveItem {
public:
    float chanceToSpawn = 0.05f;
    int spawnItemId = -1;
    bool requirePlayerDamaged = false;  // not at full health

    void EnableEffect(PlayerController* player) override {
        Subscribe<&SpawnItemOnRoomClearItem::RoomCleared>(player->OnRoomClearEvent);
    }

private:
    void RoomCleared(PlayerController* player) {
        constexpr std::string_view kRoyal = "Crown of the Coin King";
        // Drawn before the checks, so every clear uses up one random number even if it can't give
        // anything.
        float value = Random::Value();
        if (requirePlayerDamaged && player->healthHaver()->GetCurrentHealthPercentage() >= 1) return;
        // A player without a current room passes this check, as there is no room to have been hurt
        // in.
        if (player->CurrentRoom() && player->CurrentRoom()->PlayerHasTakenDamageInThisRoom) return;
        // The luck stays, and grows with every room.
        if (itemName == kRoyal && player->HasActiveBonusSynergy(CustomSynergyType::THE_COIN_KING)) chanceToSpawn *= 2;
        // With the synergy the chance was doubled just before, and only for clears that passed
        // both checks: from 0.05 they roll against 0.1, 0.2, 0.4, 0.8 and then 1.6.
        if (value >= chanceToSpawn) return;
        PickupObject* item = PickupObjectDatabase::GetById(spawnItemId);
        // An id that finds nothing ends the clear quietly, without a drop.
        if (item)
            LootEngine::SpawnItem(item->gameObject(), player->specRigidbody()->UnitCenter(), Vector2::Up(), 1, false,
                                  true);
    }
};
CLASS(SpawnItemOnRoomClearItem, PassiveItem, chanceToSpawn, spawnItemId, requirePlayerDamaged);
}  // namespace

// RoomCleared changes this field during play, so unlike the other two it can differ from its
// configured value.
STATE(SpawnItemOnRoomClearItem, chanceToSpawn);
