#include "items/loot/GenericLootTable.h"
#include "player/PlayerController.h"

// Gives a hero all guns of a table. The last one, which is the newest, he has in his hands.
class GunHeir : public Component {
public:
    Ref<GenericLootTable> table;

    void WhenCreated() override {
        std::vector<int>& guns = GetComponent<PlayerController>()->startingGunIds;
        for (const WeightedGameObject& gun : table->defaultItemDrops.elements) guns.insert(guns.begin(), gun.pickupId);
    }
};
CLASS(GunHeir, Component, table);
