#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/ChestFuseController.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/loot/RewardPedestal.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"

// Puts loot into a row, for the scenes in which it is looked at and tried.
class LootShow : public Component {
public:
    std::vector<int> pickups;
    std::vector<Ref<Chest>> chests;
    std::vector<Ref<RewardPedestal>> pedestals;
    bool isGun = false;      // what is in the chests
    bool areMimics = false;  // whether chests and pedestals are, if they can be
    int coins = 0;
    float distance = 2;

    void WhenStarted() override {
        Vector3 place = transform()->Position();
        if (coins > 0) LootEngine::SpawnCurrency(place, coins);
        for (int id : pickups) {
            LootEngine::SpawnItem(PickupObjectDatabase::GetById(id)->gameObject(), place, {}, 0);
            place.x += distance;
        }
        const RewardManager& rewards = *GameManager::Instance()->RewardManager();
        for (Chest* prefab : chests) {
            Chest* chest = Chest::Spawn(prefab, IntXY(place));
            if (areMimics) {
                chest->overrideMimicChance = 1;
                chest->MaybeBecomeMimic();
            }
            chest->lootTable.lootTable = isGun ? rewards.GunsLootTable : rewards.ItemsLootTable;
            place.x += distance;
        }
        for (RewardPedestal* prefab : pedestals) {
            RewardPedestal* pedestal = RewardPedestal::Spawn(prefab, IntXY(place));
            if (areMimics) pedestal->overrideMimicChance = 1;  // it decides when it has landed
            place.x += distance;
        }
    }
};
CLASS(LootShow, Component, pickups, chests, pedestals, isGun, areMimics, coins, distance);
