/*
 * Takes the guns of a loot table in turn, puts each into the player's hand, works the mouse button
 * with a fresh enemy four units to the right, and expects a projectile or spent ammunition. One
 * player and one arena serve the whole loop, so place, money, guns and enemies are put in order
 * again on each round.
 */
#include "Arena.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/input/Input.h"
#include "items/loot/GenericLootTable.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"

using ArsenalTest = Arena;

// Held for two seconds, tapped and reloaded, each does something, and no error comes of it.
TEST_F(ArsenalTest, EveryGunThatCanBeFoundFires) {
    const auto* table = OrvikResources::Load<GenericLootTable>("Loot/Guns");
    player->healthHaver()->minimumHealth = 0.5f;
    player->SetCurrentInputState(PlayerInputState::AllInput);
    for (const WeightedGameObject& entry : table->defaultItemDrops.elements) {
        auto* original = As<Gun>(PickupObjectDatabase::GetById(entry.pickupId));
        ASSERT_TRUE(original) << entry.pickupId;
        SCOPED_TRACE(original->gunName);
        player->WarpToPoint(center);  // some guns push him against a wall
        player->carriedConsumables.SetCurrency(50);
        AIActor* enemy = MakeEnemy({4, 0});
        enemy->healthHaver()->SetHealthMaximum(500);
        enemy->healthHaver()->FullHeal();
        Ref<Gun> gun = player->inventory->AddGunToInventory(original, true);
        RunFrames(3);
        bool hasFired = false;
        // Held for 100 frames, released for 5, held for 10, released for 5: the lengths from 10 up
        // press the button. The last release leaves it up for the next gun.
        for (int time : {100, 5, 10, 5}) {
            InputFeed::MouseButton(0, time >= 10);
            for (int i = 0; i < time; ++i) {
                RunFrames(1);
                hasFired |= gun->LastProjectile || gun->ammo < gun->AdjustedMaxAmmo();
            }
        }
        EXPECT_TRUE(hasFired);
        gun->Reload();
        gun->OnReloadPressed(player, gun, true);
        RunFrames(60);
        player->inventory->DestroyAllGuns();
        // Walks over a copy, since destroying enemies may change the list itself.
        for (AIActor* left : std::vector(StaticReferenceManager::AllEnemies))
            if (left) left->gameObject()->Destroy();
        RunFrames(2);
    }
}
