#include "combat/guns/Gun.h"
#include "items/loot/GenericLootTable.h"
#include "player/PlayerController.h"

// Gives a hero all guns of a table. The last one, which is the newest, he has in his hands. The log tells which one he
// takes, and in which frame.
class GunHeir : public Component {
public:
    Ref<GenericLootTable> table;

    void WhenCreated() override {
        std::vector<int>& guns = GetComponent<PlayerController>()->startingGunIds;
        for (const WeightedGameObject& gun : table->defaultItemDrops.elements) guns.insert(guns.begin(), gun.pickupId);
    }
    void EachFrame() override {
        const Gun* gun = GetComponent<PlayerController>()->CurrentGun();
        if (!gun || gun == m_gun) return;
        m_gun = gun;
        Log::Message("In hand from frame {0}: {1}", Time::FrameCount(), gun->gunName);
    }

private:
    Ref<const Gun> m_gun;
};
CLASS(GunHeir, Component, table);
