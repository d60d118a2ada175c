/*
 * Drives usable items through the running game and checks what they leave behind on the hero, his
 * enemies and the room. The fixture loads a small level; its helpers hand items over by their
 * database number and set down enemies that don't act. A test then presses use, lets frames pass
 * and compares the state, so the number of frames between two steps is part of what is checked.
 * The rules of uses and cooldowns are tried on a bare item that only counts its calls, and the
 * real items on their effects. Tests that need real rooms, exits or shops load a whole castle
 * floor instead. Ref handles are often kept on things that should vanish, because they can be
 * asked afterwards whether their object is gone.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "actors/StatModifier.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/scene/Scene.h"
#include "items/HeldLooks.h"
#include "items/PassiveItem.h"
#include "items/active/ActiveGunVolleyModificationItem.h"
#include "items/active/BarrageModule.h"
#include "items/active/DuctTapeItem.h"
#include "items/active/EstusFlaskItem.h"
#include "items/active/PlayerItem.h"
#include "items/active/RatPackItem.h"
#include "items/active/SenseOfDirectionItem.h"
#include "items/allies/HoveringGunController.h"
#include "items/allies/KageBunshinController.h"
#include "items/loot/Chest.h"
#include "items/loot/EmergencyCrateController.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/AmmoPickup.h"
#include "items/shops/BaseShopController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "text/NoteDoer.h"
#include "text/TextBoxManager.h"
#include "world/SpawnManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/MajorBreakable.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

namespace {
// Counts what is asked of it.
class CountingItem : public PlayerItem {
public:
    // One counter for each way a press can be answered: an idle item, one that is already active,
    // and one on cooldown.
    int effects = 0, activeEffects = 0, cooldownEffects = 0;
    // When set, DoEffect counts the call and then reports that nothing came of it, so effects
    // rises even though the use must cost nothing.
    bool hasNothingToDo = false;

protected:
    void DoEffect(PlayerController*) override {
        ++effects;
        if (hasNothingToDo) ComeToNothing();
    }
    void DoActiveEffect(PlayerController*) override { ++activeEffects; }
    void DoOnCooldownEffect(PlayerController*) override { ++cooldownEffects; }
};
CLASS(CountingItem, PlayerItem);

class ActiveItemsTest : public testing::Test {
protected:
    // The hero is fetched only once the level stands and has run five frames. The helpers place
    // and equip everything relative to this pointer, so nothing may be given or placed before.
    ActiveItemsTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }
    // There is no prefab behind this item, so what a test doesn't set keeps its default. The tests
    // below lean on three of those: consumable is on, numberOfUses is 1 and roomCooldown is 1.
    CountingItem* MakeItem() {
        auto* item = GameObject::Create("Item")->AddComponent<CountingItem>();
        item->PickupObjectId = 9001;
        item->ForceAsExtant = true;
        return item;
    }
    // Item is not checked against the real class: the cast from PlayerItem is static, so the
    // caller must name a class that the prefab with this number really has. Two frames pass before
    // the item is returned, so that it has settled in the hero's hands.
    template <class Item = PlayerItem>
    Item* Give(int pickupId) {
        GameObject* prefab = PickupObjectDatabase::GetById(pickupId)->gameObject();
        auto* item = static_cast<Item*>(As<PlayerItem>(LootEngine::GivePrefabToPlayer(prefab, player)));
        RunFrames(2);
        return item;
    }
    // The offset counts from the hero's centre, and the enemy belongs to the room he is in at that
    // moment. Its behaviours are switched off after two frames, so that it doesn't spoil positions
    // or health while a test runs.
    AIActor* PlaceEnemy(Vector2 fromPlayer, const char* kind = "Enemies/Wick") {
        AIActor* enemy = AIActor::Spawn(OrvikResources::Load<AIActor>(kind), player->CenterPosition() + fromPlayer,
                                        player->CurrentRoom());
        RunFrames(2);
        enemy->behaviorSpeculator()->SetEnabled(false);
        return enemy;
    }

    PlayerController* player;
};

// The jar is still active when the scenes go, so its running state has to end along with the hero
// it refers to.
TEST_F(ActiveItemsTest, EndsAStateTogetherWithWhoIsInIt) {
    constexpr int kGhostJar = 1121;
    auto* item = Give(kGhostJar);
    float destroyTime = 0;
    item->Use(player, destroyTime);
    RunFrames(2);
    ASSERT_TRUE(item->IsCurrentlyActive());
    Scenes::UnloadAll();  // as a program does that ends
    EXPECT_FALSE(IsAlive(player));
}

TEST_F(ActiveItemsTest, SpendsUsesAndRecharges) {
    struct Case {
        const char* what;
        bool consumable, countsDown;
        std::vector<bool> usedUp;
        std::vector<float> cooldown;
        int usesLeft;
    };
    // In the first case the uses fall 3, 2, 1, 0; only the third call reports the item as used up,
    // and it starts no cooldown. In the last case the uses fall too, but the third one starts the
    // cooldown of 10 and fills the count up to 3 again.
    const Case cases[] = {
        {"three are eaten one by one", true, false, {false, false, true}, {10, 10, 0}, 0},
        {"one is used for ever", false, false, {false, false, false}, {10, 10, 10}, 3},
        {"three at a time", false, true, {false, false, false}, {0, 0, 10}, 3},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        CountingItem* item = MakeItem();
        item->consumable = c.consumable;
        item->UsesNumberOfUsesBeforeCooldown = c.countsDown;
        item->numberOfUses = 3;
        item->roomCooldown = 0;
        item->timeCooldown = 10;
        RunFrames();
        for (int i = 0; i < 3; ++i) {
            float destroyTime = 0;
            EXPECT_EQ(item->Use(player, destroyTime), c.usedUp[i]);
            // The variable went in as 0, so -1 shows that Use itself wrote it: this item asks for
            // no destroy time of its own.
            EXPECT_EQ(destroyTime, -1);
            EXPECT_EQ(item->effects, i + 1);
            EXPECT_EQ(item->CurrentTimeCooldown(), c.cooldown[i]);
            // Without this the next Use would meet a running cooldown and call DoOnCooldownEffect,
            // and effects would stop at 1.
            item->ClearCooldowns();
        }
        EXPECT_EQ(item->numberOfUses, c.usesLeft);
    }
}

TEST_F(ActiveItemsTest, AUseThatComesToNothingCostsNothingAndGivesNothing) {
    constexpr int kEcho = 1152;  // a blank with each use
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kEcho)->gameObject(), player);
    CountingItem* item = MakeItem();
    player->GetEquippedWith(item, true);
    item->timeCooldown = 10;
    RunFrames();
    // The fruitless use has to come first: the successful one spends the only use the item has.
    for (const bool hasNothingToDo : {true, false}) {
        item->hasNothingToDo = hasNothingToDo;
        player->UseItem();
        EXPECT_EQ(item->numberOfUses, hasNothingToDo ? 1 : 0);
        // Only the fruitless round is held to this; after the other one the item is spent.
        EXPECT_FALSE(hasNothingToDo && item->IsOnCooldown());
        // The blank is recognised by the name of its object. It is looked for straight after the
        // press, without a frame in between.
        EXPECT_EQ(FindObject("silencer") != nullptr, !hasNothingToDo);
    }
}

// For both weapons the first press only begins the aiming. Two rounds of ChangeItem(1) with two
// items held put each of them away once while it is aimed.
TEST_F(ActiveItemsTest, WhoeverChoosesAnotherItemAimsNoMore) {
    constexpr int kNuke = 1132, kAirstrike = 1133;
    player->maxActiveItemsHeld = 2;
    Give(kNuke);
    Give(kAirstrike);
    for (int i = 0; i < 2; ++i) {
        const Ref<PlayerItem> item = player->CurrentItem();
        player->UseItem();
        EXPECT_TRUE(item->IsActive());
        player->ChangeItem(1);
        EXPECT_FALSE(item->IsActive() || item->IsOnCooldown()) << item->Name();
        EXPECT_NE(player->CurrentItem(), item);
    }
    player->UseItem();
    // The weapon is dropped while it is aimed. Its cooldown is then read from the item that lies
    // on the floor, not from the one he held.
    const DebrisObject* dropped = player->DropActiveItem(player->CurrentItem());
    EXPECT_FALSE(dropped->GetComponent<PlayerItem>()->IsOnCooldown()) << "nothing was struck";
}

// One jar goes through its whole round: useless without a fairy near, then a use that catches her,
// then a use that lets her out. The hero has 3 health and loses 0.5, so 2.5 after the first use
// shows that the catch alone doesn't heal, and 3 at the end that her release does.
TEST_F(ActiveItemsTest, AJarCatchesAFairyWhoHeals) {
    PlayerItem* jar = Give(1717);
    HealthHaver* health = player->healthHaver();
    health->ApplyDamage(0.5f, {}, "Test");
    EXPECT_FALSE(jar->CanBeUsed(player));
    const Ref fairy = PlaceEnemy({4, 0}, "Enemies/Gunfairy");
    ASSERT_TRUE(jar->CanBeUsed(player));
    float destroyTime = 0;
    jar->Use(player, destroyTime);
    RunFrames(2);
    EXPECT_FALSE(fairy);
    EXPECT_EQ(health->GetCurrentHealth(), 2.5f);
    // The catch may have started a cooldown, which would swallow the second use.
    jar->ClearCooldowns();
    jar->Use(player, destroyTime);
    RunFrames(300);
    EXPECT_EQ(health->GetCurrentHealth(), 3);
    // What was dropped along the way is cleared and given a frame to go, so that the last check
    // finds an empty jar and nothing lying about to fill it with.
    for (const DebrisObject* reward : StaticReferenceManager::AllDebris) reward->gameObject()->Destroy();
    RunFrames(1);
    EXPECT_FALSE(jar->CanBeUsed(player));
}

// The same call is answered in three ways. The first use runs the effect and starts the room
// cooldown of 1, and the second meets that cooldown. The third meets it as well, but the item is
// now marked active, and that takes precedence: cooldownEffects stays at 1.
TEST_F(ActiveItemsTest, AsksForAnotherEffectWhileItIsBusy) {
    CountingItem* item = MakeItem();
    item->consumable = false;
    float destroyTime = 0;
    item->Use(player, destroyTime);
    item->Use(player, destroyTime);
    item->SetIsCurrentlyActive(true);
    item->Use(player, destroyTime);
    EXPECT_EQ(item->effects, 1);
    EXPECT_EQ(item->cooldownEffects, 1);
    EXPECT_EQ(item->activeEffects, 1);
    EXPECT_EQ(item->CurrentRoomCooldown(), 1);
}

TEST_F(ActiveItemsTest, CoolnessShortensCooldownsByHalfAtMost) {
    CountingItem* item = MakeItem();
    item->roomCooldown = 2;
    item->timeCooldown = 10;
    item->damageCooldown = 100;
    // Each point of coolness takes off a twentieth: 4 points leave 0.8, so 10 becomes 8 and 100
    // becomes 80. Twenty points would leave nothing, but the cut stops at 0.5. The cooldown
    // counted in rooms is not shortened at all.
    for (auto [coolness, part] : std::vector<std::pair<float, float>>{{0, 1}, {4, 0.8f}, {20, 0.5f}}) {
        player->stats->SetBaseStatValue(PlayerStatsStatType::Coolness, coolness, player);
        item->ClearCooldowns();
        item->ApplyCooldown(player);
        EXPECT_EQ(item->CurrentRoomCooldown(), 2);
        EXPECT_FLOAT_EQ(item->CurrentTimeCooldown(), 10 * part);
        EXPECT_FLOAT_EQ(item->CurrentDamageCooldown(), 100 * part);
    }
    // The cooldown of 2 is used up by the first two calls, and the third must do no harm. What
    // remains is 50 of 100 damage, and the share is taken of the full value, not of the shortened
    // one, hence 0.5.
    item->ClearedRoom();
    item->ClearedRoom();
    item->ClearedRoom();
    EXPECT_FLOAT_EQ(item->CooldownPercentage(), 0.5f);  // rooms first, then damage
}

// An item carries its state with it: the cooldown started in the hero's hands must still run on
// the floor and after he has taken the item up again.
TEST_F(ActiveItemsTest, IsDroppedAsItIsAndTakenAgain) {
    CountingItem* item = MakeItem();
    item->consumable = false;
    item->timeCooldown = 10;
    item->Pickup(player);
    ASSERT_EQ(player->CurrentItem(), item);
    EXPECT_EQ(item->transform()->Parent(), player->GunPivot());
    player->UseItem();
    EXPECT_EQ(item->effects, 1);
    DebrisObject* debris = player->DropActiveItem(item);
    ASSERT_TRUE(debris);
    EXPECT_TRUE(player->activeItems.empty());
    auto* dropped = debris->GetComponent<PlayerItem>();
    EXPECT_FALSE(dropped->PickedUp());
    EXPECT_NEAR(dropped->CurrentTimeCooldown(), 10, 0.1f);
    // The dropped item gets time to come to rest before he reaches for it.
    RunFrames(60);
    dropped->Interact(player);
    EXPECT_EQ(player->CurrentItem(), dropped);
    EXPECT_TRUE(dropped->IsOnCooldown());
}

// He is hurt first because this item refuses to be spent on a healthy hero. No frame runs after
// the press, so the healing and the removal must both have happened within it.
TEST_F(ActiveItemsTest, TheLastUseRemovesIt) {
    Give(1114);
    player->healthHaver()->ApplyDamage(1, {}, "test");
    player->UseItem();
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), player->healthHaver()->GetMaxHealth());
    EXPECT_TRUE(player->activeItems.empty());
}

TEST_F(ActiveItemsTest, ASpentItemIsUsedNoMoreWhileItShowsItsEnd) {
    // The handler is a template argument and so can't capture a local variable; it needs a static
    // one. That outlives the test, which is why it is set to 0 by hand.
    static int s_uses;
    s_uses = 0;
    player->OnUsedPlayerItem.Add<[](PlayerController*, PlayerItem*) { ++s_uses; }>();
    CountingItem* item = MakeItem();
    item->consumable = item->consumableHandlesOwnDuration = true;
    // Keeps the spent item with the hero for a while, so the second and third press still find it
    // there. Neither may be announced as a use.
    item->customDestroyTime = 1;
    item->numberOfUses = 1;
    item->Pickup(player);
    for (int i = 0; i < 3; ++i) player->UseItem();
    EXPECT_EQ(s_uses, 1);
    // Long enough to outlast the destroy time of 1, after which the item must be gone.
    RunFrames(70);
    EXPECT_TRUE(player->activeItems.empty());
}

// If the last enemy left before his successor was counted, the room would pass for cleared in
// between. NumRoomsCleared would give that away even though the enemies add up again later.
TEST_F(ActiveItemsTest, WhoeverComesInThePlaceOfTheLastEnemyKeepsTheFightGoing) {
    Ref<AIActor> last = PlaceEnemy({3, 0});
    // With these three chances at 0 the wand can't turn to an item, a gun or a vanishing, and it
    // exchanges the enemy for another one.
    auto* wand = GameObject::Instantiate(
                     LoadTemplate("components: [WandOfWonderItem: {ItemChance: 0, GunChance: 0, VanishChance: 0}]"))
                     ->GetComponent<PlayerItem>();
    float destroyTime = 0;
    wand->Use(player, destroyTime);
    RunFrames();
    EXPECT_FALSE(last);
    EXPECT_EQ(player->CurrentRoom()->ActiveEnemies().size(), 1);
    EXPECT_EQ(player->NumRoomsCleared, 0);
}

TEST_F(ActiveItemsTest, AddsFannedCopiesToVolleys) {
    auto* item = GameObject::Create("Prism")->AddComponent<ActiveGunVolleyModificationItem>();
    // With n copies, copy i lies at -5n + 10i degrees. Three copies thus start at -15 and go on to
    // -5 and 5. The module that was there before keeps its place at index 0, and the copies cost
    // no ammo, so a shot is no dearer than before.
    for (const std::vector<float>& angles : {std::vector<float>{-5}, {-10, 0}, {-15, -5, 5}}) {
        auto volley = New<ProjectileVolleyData>();
        volley->projectiles = {New<ProjectileModule>()};
        item->DuplicatesOfBaseModule = static_cast<int>(angles.size());
        item->ModifyVolley(volley);
        ASSERT_EQ(volley->projectiles.size(), angles.size() + 1);
        for (size_t i = 0; i < angles.size(); ++i) {
            EXPECT_FLOAT_EQ(volley->projectiles[i + 1]->angleFromAim, angles[i]);
            EXPECT_EQ(volley->projectiles[i + 1]->ammoCost, 0);
        }
    }
}

// Whatever an item does to the hero ends, also when it is dropped in the middle of it.
TEST_F(ActiveItemsTest, AllLeaveTheHeroAsHeWas) {
    // The numbers come from the loot table itself, so an item added there is tried here without
    // further work.
    const auto* table = OrvikResources::Load<GenericLootTable>("Loot/Items");
    std::vector<int> ids;
    for (const WeightedGameObject& entry : table->defaultItemDrops.elements)
        if (As<PlayerItem>(PickupObjectDatabase::GetById(entry.pickupId))) ids.push_back(entry.pickupId);
    std::erase(ids, 1142);  // asks for an exit, which there is none here
    // Guards against a table that loads almost empty, with which the loops below would pass
    // without having tried anything.
    EXPECT_GT(ids.size(), 20);
    player->healthHaver()->minimumHealth = 0.5f;  // the wand may bring anybody
    // Speed and shots are read once, before the first item. A change that one item leaves behind
    // therefore also shows in the rounds of those after it; the first trace that fails names the
    // culprit.
    float speed = player->stats->GetStatValue(PlayerStatsStatType::MovementSpeed);
    size_t shots = player->CurrentGun()->modifiedVolley->projectiles.size();
    // In the first pass each item may run to its end, in the second it is dropped about sixty
    // frames after the first press.
    for (bool isDropped : {false, true})
        for (int id : ids) {
            SCOPED_TRACE(PickupObjectDatabase::GetById(id)->itemName + (isDropped ? ", dropped" : ""));
            // One enemy stands on either side, for items that can't be used or do nothing without
            // one.
            for (float x : {-2.0f, 2.0f}) PlaceEnemy({x, 1});
            Give(id);
            player->UseItem();
            RunFrames(40);
            // Some items only begin to aim at the first press and act at the second; others are
            // ended by it.
            player->UseItem();
            RunFrames(20);
            // The presses may have used the item up, so there may be nothing left to drop or to
            // switch off.
            if (isDropped && player->CurrentItem())
                player->DropActiveItem(player->CurrentItem());
            else if (player->CurrentItem() && player->CurrentItem()->IsActive())
                player->UseItem();
            // An item that was kept gets time for its longest effect to run out. After a drop the
            // effect must end with the item, so a short wait is enough.
            RunFrames(isDropped ? 90 : 1200);
            if (!isDropped) player->RemoveAllActiveItems();
            // Walks a copy, as destroying enemies may change the list itself, and skips those that
            // are already gone.
            for (AIActor* enemy : std::vector(StaticReferenceManager::AllEnemies))
                if (enemy) enemy->gameObject()->Destroy();
            DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(player->CenterPosition(), 20);
            player->SetIsOnFire(false);  // whom his own fire has caught burns until he rolls
            RunFrames(90);               // who has just been hit flickers
            EXPECT_TRUE(player->IsVisible());
            EXPECT_FALSE(player->IsInputOverridden());
            EXPECT_FALSE(player->IsStationary.Value());
            EXPECT_FALSE(player->IsGunLocked.Value());
            EXPECT_FALSE(player->IsCarriedOverPits.Value());
            bool isLasting = id == 1118 || id == 1120;  // the star and the smoke don't need their item
            if (!isDropped || !isLasting) {
                EXPECT_TRUE(player->healthHaver()->IsVulnerable());
                EXPECT_FALSE(player->IsFlying());
                EXPECT_FALSE(player->IsStealthed());
                EXPECT_EQ(player->stats->GetStatValue(PlayerStatsStatType::MovementSpeed), speed);
                EXPECT_EQ(player->CurrentGun()->modifiedVolley->projectiles.size(), shots);
            } else {
                // The star and the smoke go on without their item. Their rest is waited out here,
                // or it would spill into the round of the next item.
                RunFrames(700);
            }
            player->healthHaver()->FullHeal();
        }
}

TEST_F(ActiveItemsTest, TheBladeCutsWhatStandsWhereHeAims) {
    const Vector3 start = player->transform()->Position();
    AIActor* enemy = PlaceEnemy({1, 0});
    // Enough health to outlive three cuts of 40, which leave 500 - 120 = 380.
    enemy->healthHaver()->SetHealthMaximum(500);
    enemy->healthHaver()->FullHeal();
    // The body has to be set up again after the transform was moved by hand, or physics would go
    // on with the old place.
    const auto put = [](GameActor* actor, Vector3 place) {
        actor->transform()->SetPosition(place);
        actor->specRigidbody()->Reinitialize();
    };
    PlayerItem* blade = Give(1130);
    for (int i = 0; i < 3; ++i) {
        put(player, start);
        RunFrames(60);  // until the camera stands still, and with it what the mouse points at
        // Worked out anew in each round, since what the mouse points at in the world depends on
        // where the camera has come to rest.
        const Vector2 aim = (Vector2(player->unadjustedAimPoint) - player->CenterPosition()).Normalized();
        put(enemy, start + Vector3(aim));
        // Three cuts share one cooldown: the blade must be free before each of them and on
        // cooldown only after the third.
        EXPECT_FALSE(blade->IsOnCooldown());
        player->UseItem();
        RunFrames(90);
        EXPECT_GT(Vector2::Dot(player->transform()->Position() - start, aim), 2) << "he is led there, too";
    }
    EXPECT_TRUE(blade->IsOnCooldown());
    EXPECT_FLOAT_EQ(enemy->healthHaver()->GetCurrentHealth(), 500 - 3 * 40);
}

TEST_F(ActiveItemsTest, WhoeverDashesIntoAChestWalksOutOfIt) {
    Give(1130);
    const Vector3 start = player->transform()->Position();
    // Each dash starts from the same spot with a settled camera, so that two of them end in the
    // same place. Both fit into the three cuts the blade has before its cooldown.
    const auto dash = [&] {
        player->transform()->SetPosition(start);
        player->specRigidbody()->Reinitialize();
        RunFrames(60);
        player->UseItem();
        RunFrames(90);
        return player->transform()->Position();
    };
    // The first dash only finds out where he ends up. The chest is set on that spot, and the
    // second dash must still end there, that is, inside the chest.
    const Vector3 end = dash();
    Chest::Spawn(GameManager::Instance()->RewardManager()->D_Chest, ToIntVector2(Vector2(end)));
    ASSERT_LT(Vector3::Distance(dash(), end), 0.5f);
    float farthest = 0;
    // Either side will do, since something may stand in the way on the other. The greatest
    // distance is kept because walking right may undo the way he went left.
    for (const KeyCode key : {KeyCode::A, KeyCode::D}) {
        InputFeed::Key(key, true);
        RunFrames(30);
        InputFeed::Key(key, false);
        farthest = std::max(farthest, Vector3::Distance(player->transform()->Position(), end));
    }
    EXPECT_GT(farthest, 1);
}

TEST_F(ActiveItemsTest, TheCheeseSwallowsWhomItMeets) {
    Ref<AIActor> enemy = PlaceEnemy({3, 0});
    Give(1129);
    player->UseItem();
    // He has changed by now; only then does he walk right into the enemy, who stands 3 units away.
    RunFrames(20);
    InputFeed::Key(KeyCode::D, true);
    RunFrames(45);
    InputFeed::Key(KeyCode::D, false);
    EXPECT_FALSE(enemy);
    EXPECT_FALSE(player->IsVisible());
    // He is hidden while the cheese works, and must be seen again once it is over.
    RunFrames(480);
    EXPECT_TRUE(player->IsVisible());
}

TEST_F(ActiveItemsTest, TheShadowAimsAtWhomAPadIsHelpedToHit) {
    const Ref<InputDevice> pad = New<InputDevice>("Pad");
    InputManager::Attach(pad);
    // The stick points straight right while the enemy stands slightly above that line, at 6 to 1,
    // so the help has something to correct.
    pad->SetStick(InputStick::Right, {1, 0});
    PlaceEnemy({6, 1});
    RunFrames(20);
    Give(1711);
    player->UseItem();
    RunFrames(5);
    const float angle = player->CurrentGunAngle();
    // If the help turned the gun by no more than a degree, a shadow that ignores it could pass
    // unnoticed, so the test stops here.
    ASSERT_GT(std::abs(angle - ToAngle(Vector2(player->unadjustedAimPoint) - player->CenterPosition())), 1)
        << "he is helped";
    const auto* shadow = FindFirst<KageBunshinController>();
    ASSERT_TRUE(shadow);
    auto* shot = GameObject::Instantiate(OrvikResources::Load("Projectiles/Shard"), player->CenterPosition(),
                                         Quaternion::AroundZ(angle))
                     ->GetComponent<Projectile>();
    player->PostProcessProjectile(shot, 1);
    // The shadow doesn't copy the hero's angle. It aims from its own place at the point 10 units
    // ahead of him along the helped direction, so its angle differs with where it stands.
    const Vector2 target = player->CenterPosition() + OrvikMathCollege::DegreesToVector(angle, 10);
    const float expected = ToAngle(target - shadow->specRigidbody()->UnitCenter());
    bool isThere = false;
    // The copy is known only by its direction. The difference is brought into half a turn either
    // way first, so that 359.95 against 0 counts as 0.05 and not as almost a full circle.
    for (const Projectile* copy : FindAll<Projectile>())
        isThere |=
            copy != shot &&
            std::abs(OrvikMathCollege::ClampAngle180(copy->transform()->Rotation().EulerAngles().z - expected)) < 0.1f;
    EXPECT_TRUE(isThere);
    // The pad was attached to the input as a whole, not to this level, and would otherwise go on
    // steering the hero of a later test.
    InputManager::Detach(pad);
}

// He doesn't die first.
TEST_F(ActiveItemsTest, WhoeverIsSwallowedWithKeysLeavesAsManyAsWhoIsShot) {
    // Counts the keys that exist anywhere. The one from the first round may still lie there in the
    // second, hence the comparison with the count before.
    const auto countKeys = [] {
        return std::ranges::count(FindAll<PickupObject>(), 67,
                                  [](const PickupObject* each) { return each->PickupObjectId; });
    };
    for (const bool isJammed : {false, true}) {
        AIActor* turnkey = PlaceEnemy({3, 0}, "Enemies/Turnkey");
        if (isJammed) turnkey->BecomeBlackPhantom();
        const auto before = countKeys();
        turnkey->EraseFromExistenceWithRewards();
        // No frame passes after the erasing, so the keys must be there as soon as the call
        // returns: one from an ordinary turnkey, two from a jammed one.
        EXPECT_EQ(countKeys() - before, isJammed ? 2 : 1);
    }
}

TEST_F(ActiveItemsTest, TheGlassMakesEnemiesSmallAndFrailForAWhile) {
    AIActor* enemy = PlaceEnemy({3, 0});
    // Taken before the glass works; both the reduced and the restored weight are measured against
    // it.
    float weight = enemy->knockbackDoer()->weight;
    PlayerItem* glass = Give(1128);
    player->UseItem();
    RunFrames(30);
    EXPECT_EQ(enemy->EnemyScale(), Vector2(0.5f, 0.5f));
    EXPECT_FLOAT_EQ(enemy->healthHaver()->AllDamageMultiplier, 2);
    EXPECT_FLOAT_EQ(enemy->knockbackDoer()->weight, weight / 3);
    EXPECT_TRUE(glass->IsActive());
    // Size, damage and weight must all come back, and the glass must stop being active once they
    // have.
    RunFrames(420);
    EXPECT_EQ(enemy->EnemyScale(), Vector2(1, 1));
    EXPECT_FLOAT_EQ(enemy->healthHaver()->AllDamageMultiplier, 1);
    EXPECT_FLOAT_EQ(enemy->knockbackDoer()->weight, weight);
    EXPECT_FALSE(glass->IsActive());

    // Who dies small doesn't keep it busy.
    glass->ClearCooldowns();
    // The enemy is destroyed while he is still small, so there is nobody left to grow back. The
    // glass must notice that and not wait for him.
    player->UseItem();
    RunFrames(30);
    enemy->gameObject()->Destroy();
    RunFrames(2);
    EXPECT_FALSE(glass->IsActive());
}

TEST_F(ActiveItemsTest, WhatSeveralWantLastsUntilTheLastOneLetsGo) {
    constexpr int kSmokePot = 1120, kLateBlade = 1130;
    Give(kSmokePot);
    player->UseItem();
    // The two smokes overlap. The second begins about 300 frames after the first, and the check
    // some 400 frames later falls after the end of the first. That end may take away only what the
    // first smoke held.
    RunFrames(300);
    Give(kSmokePot);
    player->UseItem();
    RunFrames(400);
    EXPECT_TRUE(player->IsStealthed()) << "the second smoke has just begun";
    RunFrames(240);
    EXPECT_FALSE(player->IsStealthed());

    Ref<GameObject> cart = GameObject::Create("Cart");
    // The cart holds the same state that the dash of the blade needs for itself. When the dash is
    // over, the blade may let go only its own hold.
    player->IsCarriedOverPits.Hold(cart);
    Give(kLateBlade);
    player->UseItem();
    RunFrames(120);
    EXPECT_TRUE(player->IsCarriedOverPits.Value()) << "he still rides";
    // Destroying a holder counts as letting go, and it shows at once, without a frame in between.
    cart->DestroyNow();
    EXPECT_FALSE(player->IsCarriedOverPits.Value());
}

TEST_F(ActiveItemsTest, UnderOneDisguiseIsTheOther) {
    const auto shown = [&] { return player->spriteAnimator()->library; };
    const Ref<spkSpriteAnimation> own = shown(), convict = Resources::Load<spkSpriteAnimation>("Characters/Convict"),
                                  rat = Resources::Load<spkSpriteAnimation>("Characters/Rat");
    GameObject *mask = GameObject::Create("Mask"), *boots = GameObject::Create("Boots");
    // Each holder has one disguise of its own, and a null library takes it off. The frames give
    // the change time to reach the animator.
    const auto wear = [&](const Object* holder, spkSpriteAnimation* library) {
        HeldLooks::Of(player)->Wear(holder, library);
        RunFrames(2);
    };
    wear(mask, convict);
    wear(boots, rat);
    EXPECT_EQ(shown(), rat);
    // Taking off the disguise that lies beneath must not touch the one that shows, nor bring back
    // his own look.
    wear(mask, nullptr);
    EXPECT_EQ(shown(), rat);
    wear(mask, convict);
    // The mask goes without having been taken off. Its disguise must go with it, and the one of
    // the boots come to light again.
    mask->Destroy();
    RunFrames(3);
    EXPECT_EQ(shown(), rat);
    wear(boots, nullptr);
    EXPECT_EQ(shown(), own);
}

// It is used up at once.
TEST_F(ActiveItemsTest, TheStarShinesForAsLongAsItProtects) {
    constexpr int kStar = 1118;
    // Asked afresh in each frame rather than kept, since the material of the renderer may be
    // exchanged.
    const auto shader = [&] { return player->sprite()->renderer()->SharedMaterial()->shader; };
    const auto own = shader();
    Give(kStar);
    player->UseItem();
    ASSERT_TRUE(player->activeItems.empty());
    bool wasProtected = false;
    for (int i = 0; i < 400; ++i) {
        RunFrames();
        const bool isProtected = !player->healthHaver()->IsVulnerable();
        wasProtected |= isProtected;
        // Compared in each of 400 frames, so the shine must begin and end in the very frame in
        // which the protection does.
        ASSERT_EQ(shader() != own, isProtected) << i;
    }
    // The comparison above would also hold if the star did nothing at all.
    EXPECT_TRUE(wasProtected);
    EXPECT_TRUE(player->healthHaver()->IsVulnerable());
}

TEST_F(ActiveItemsTest, AGunHoversOnWhenTheStarIsUsedUp) {
    constexpr int kStar = 1118, kCrownOfSparks = 1106;
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kCrownOfSparks)->gameObject(), player);
    Give(kStar);
    player->UseItem();
    RunFrames(60);
    // The star has long left his hands, but its effect still runs, and the gun must hover for as
    // long as that.
    EXPECT_EQ(FindAll<HoveringGunController>().size(), 1u);
    RunFrames(360);
    EXPECT_TRUE(FindAll<HoveringGunController>().empty());
}

// Whatever else he selects by then.
TEST_F(ActiveItemsTest, OnlyWhatWasUsedIsUsedUp) {
    constexpr int kTelevision = 1820, kHourglass = 1119;
    Give(kHourglass);
    // Both limits are raised before the second item arrives, so that the two can be held side by
    // side.
    player->maxActiveItemsHeld = player->MAX_ITEMS_HELD = 2;
    Give(kTelevision);
    while (player->CurrentItem()->PickupObjectId != kTelevision) player->ChangeItem(1);
    player->UseItem();
    RunFrames(30);
    ASSERT_EQ(player->activeItems.size(), 1u);
    EXPECT_EQ(player->CurrentItem()->PickupObjectId, kHourglass);
}

// He is unhurt, so these three healers have nothing to do and must stay with him, with their uses
// untouched.
TEST_F(ActiveItemsTest, NobodyIsHealedForNothing) {
    for (int id : {1114, 1116, 1117}) {
        Ref<PlayerItem> item = Give(id);
        player->UseItem();
        RunFrames(90);
        ASSERT_TRUE(item);
        EXPECT_EQ(item->numberOfUses, 1);
        // The flask counts its drinks apart from numberOfUses, so it could lose one unnoticed if
        // only the uses were compared.
        if (auto* flask = As<EstusFlaskItem>(item.Get())) EXPECT_EQ(flask->RemainingDrinks(), 2);
        player->RemoveAllActiveItems();
    }
}

TEST_F(ActiveItemsTest, BothTeleportersFitBesideAnotherItem) {
    constexpr int kLabel = 1715, kDuck = 1139, kButton = 1719;
    for (int id : {kLabel, kDuck, kButton}) Give(id);
    // Reckons the stats once more, so that room for three which lasts only until the next
    // reckoning doesn't pass.
    player->stats->RecalculateStats(player);
    EXPECT_EQ(player->activeItems.size(), 3u);
}

TEST_F(ActiveItemsTest, TheRackLoadsAllGunsButThatOfTheShootingGallery) {
    constexpr int kRack = 1144, kPopgun = 251;
    Give(kRack);
    player->UseItem();
    RunFrames(5);
    EXPECT_TRUE(player->InfiniteAmmo.Value());
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kPopgun)->gameObject(), player);
    RunFrames(5);
    // Makes sure that the popgun is in his hand; otherwise the next line would ask another gun.
    ASSERT_EQ(player->CurrentGun()->PickupObjectId, kPopgun);
    // The hero's own flag stays on, and the gun still answers no: the exception is made by the
    // gun, not by the rack.
    EXPECT_FALSE(player->CurrentGun()->InfiniteAmmo());
}

TEST_F(ActiveItemsTest, TheFlaskIsFullAgainOnTheNextFloor) {
    auto* flask = Give<EstusFlaskItem>(1117);
    // So low that both drinks have something to heal and neither is refused.
    player->healthHaver()->ForceSetCurrentHealth(0.5f);
    for (int i = 0; i < 3; ++i) {
        player->UseItem();
        // Drinking takes the controls from him. With two drinks this holds for the first two
        // presses, while the third finds the flask empty and leaves him free.
        EXPECT_EQ(player->IsInputOverridden(), i < 2);
        RunFrames(90);
    }
    EXPECT_EQ(flask->RemainingDrinks(), 0);
    // Dropping the flask and taking it up again must not fill it.
    flask = player->DropActiveItem(flask)->GetComponent<EstusFlaskItem>();
    RunFrames(60);
    flask->Interact(player);
    EXPECT_EQ(flask->RemainingDrinks(), 0);
    // Calls the event directly instead of loading a floor. The flask has been dropped and taken up
    // before, so this also shows that it listens to its hero again.
    player->OnNewFloorLoaded(player);
    EXPECT_EQ(flask->RemainingDrinks(), 2);
}

TEST_F(ActiveItemsTest, TheShieldStopsBulletsUntilTheHeroWantsToShoot) {
    Give(447);
    player->UseItem();
    RunFrames(2);
    float health = player->healthHaver()->GetCurrentHealth();
    GameObject* bullet = GameObject::Instantiate(OrvikResources::Load("Projectiles/Ember"),
                                                 player->transform()->Position() + Vector3(2, 0.5f, 0));
    auto* projectile = bullet->GetComponent<Projectile>();
    // The bullet starts 2 units to his right and flies left, straight at him.
    projectile->SendInDirection({-1, 0}, true);
    RunFrames(60);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health);
    // Only the wish to shoot is announced. That alone must lower the shield and free the gun that
    // it had locked.
    player->OnTriedToInitiateAttack(player);
    EXPECT_FALSE(player->CurrentItem()->IsActive());
    EXPECT_FALSE(player->IsGunLocked.Value());
}

TEST_F(ActiveItemsTest, OnlyCorpsesMakeTheLanternRecharge) {
    PlayerItem* lantern = Give(1135);
    // The flag goes by the class of the item and is set for as long as somebody carries one;
    // dropping the lantern below clears it.
    EXPECT_TRUE(PassiveItem::IsFlagSetAtAll(lantern->GetClass()));
    // With no corpse about, the press comes to nothing and costs no cooldown.
    player->UseItem();
    EXPECT_FALSE(lantern->IsOnCooldown());
    AIActor* enemy = PlaceEnemy({4, 0});
    enemy->healthHaver()->ApplyDamage(1000, {1, 0}, "test");
    // Leaves time for the enemy to die and become a corpse before the lantern is tried again.
    RunFrames(120);
    player->UseItem();
    EXPECT_TRUE(lantern->IsOnCooldown());
    player->DropActiveItem(lantern);
    EXPECT_FALSE(PassiveItem::IsFlagSetAtAll(lantern->GetClass()));
}
TEST_F(ActiveItemsTest, ChaffStunsTheRoomWhereItLands) {
    AIActor* enemy = PlaceEnemy({-3, 2});
    Ref<GameObject> chaff =
        GameObject::Instantiate(OrvikResources::Load("Items/ChaffBomb"), player->transform()->Position());
    // While it merely lies there the chaff does nothing; Trigger sends it on its way, and the stun
    // comes where it lands.
    RunFrames();
    EXPECT_FALSE(enemy->behaviorSpeculator()->IsStunned());
    chaff->GetComponent<DebrisObject>()->Trigger({2, 0, 3}, 1);
    RunFrames(200);
    EXPECT_TRUE(enemy->behaviorSpeculator()->IsStunned());
    EXPECT_FALSE(chaff);
}

TEST_F(ActiveItemsTest, ACrateComesDownWithSupplies) {
    // The call returns the cell where the crate is to land, which the place it has reached is
    // compared with later.
    IntVector2 cell = player->SpawnEmergencyCrate(OrvikResources::Load<GenericLootTable>("Loot/Supplies"));
    Ref<GameObject> crate = player->CurrentRoom()->ExtantEmergencyCrate;
    auto* controller = crate->GetComponent<EmergencyCrateController>();
    // Both surprises are ruled out, so the crate can only bring what the loot table holds.
    controller->ChanceToExplode = controller->ChanceToSpawnEnemy = 0;
    RunFrames(240);
    EXPECT_LT(Vector2::Distance(crate->transform()->Position(), cell.ToVector2()), 1.5f);
    auto ammo = FindFirst<AmmoPickup>();
    ASSERT_TRUE(ammo);
    // Stands for the hero taking the ammo: the crate stays until its contents are gone and then
    // leaves by itself.
    ammo->gameObject()->Destroy();
    RunFrames(60);
    EXPECT_FALSE(crate);
}
TEST_F(ActiveItemsTest, ComeBackWithASavedRun) {
    player->MAX_ITEMS_HELD = 3;
    PlayerItem* smoke = Give(1120);
    // Three items bear three different kinds of state: uses left, a damage cooldown and a room
    // cooldown. Each must come back with its own item and in the same order.
    smoke->numberOfUses = 5;
    Give(1126)->SetCurrentDamageCooldown(70);
    Give(1137)->SetCurrentRoomCooldown(4);
    MidGameSaveData save(player, nullptr, GlobalDungeonDataValidTilesets::CASTLEVREL, "run");
    // The run is loaded into the same hero, who still holds the items. He must end up with three,
    // so the old ones have to make way.
    save.LoadDataFromMidGameSave(player, nullptr);
    RunFrames(3);
    ASSERT_EQ(player->activeItems.size(), 3);
    EXPECT_EQ(player->activeItems[0]->PickupObjectId, 1120);
    EXPECT_EQ(player->activeItems[0]->numberOfUses, 5);
    EXPECT_EQ(player->activeItems[1]->CurrentDamageCooldown(), 70);
    EXPECT_EQ(player->activeItems[2]->CurrentRoomCooldown(), 4);
}

TEST_F(ActiveItemsTest, SetsDownATableThatTheHeroCanFlip) {
    PlayerItem* item = Give(1140);
    // In a doorway the table can't be set down, so the item refuses there.
    player->InExitCell = true;
    EXPECT_FALSE(item->CanBeUsed(player));
    player->InExitCell = false;
    Vector2 place = player->CenterPosition();
    player->UseItem();
    RunFrames(5);
    FlippableCover* table = FindFirst<FlippableCover>();
    ASSERT_TRUE(table);
    // The room has to know the table, or he could not interact with it.
    EXPECT_TRUE(player->CurrentRoom()->IsRegistered(table));
    EXPECT_LT(Vector2::Distance(player->CenterPosition(), place), 0.1f);  // it pushes nobody away
}

TEST_F(ActiveItemsTest, SetsOffWhatCanExplode) {
    Give(1141);
    auto placeEnemy = [&](Vector2 place, bool isExplosive, bool isImmune) {
        AIActor* enemy = PlaceEnemy(place);
        if (isExplosive) {
            auto* charge = enemy->gameObject()->AddComponent<ExplodeOnDeath>();
            // The component was added by hand and not from a prefab, so it is given its explosion
            // data here.
            charge->explosionData = New<ExplosionData>();
            charge->immuneToIBombApp = isImmune;
        }
        return enemy->healthHaver();
    };
    Ref<HealthHaver> plain = placeEnemy({4, 0}, false, false);
    Ref<HealthHaver> immune = placeEnemy({4, 2}, true, true);
    Ref<HealthHaver> explosive = placeEnemy({-4, 0}, true, false);
    // No frame runs before the checks, so the charge must go off within the press. The immune
    // enemy carries one as well and shows that the flag decides, not the mere presence of a
    // charge.
    player->UseItem();
    EXPECT_TRUE(plain->IsAlive());
    EXPECT_TRUE(immune->IsAlive());
    EXPECT_TRUE(explosive->IsDead());
}

TEST_F(ActiveItemsTest, TheRackSuppliesThoseWhoStandNearIt) {
    PlayerItem* item = Give(1144);
    player->UseItem();
    RunFrames(2);
    // Only one rack at a time: the item is refused while the first one stands.
    EXPECT_FALSE(item->CanBeUsed(player));
    EXPECT_TRUE(player->InfiniteAmmo.Value());
    Vector2 rack = player->CenterPosition();
    auto isSuppliedAt = [&](float distance) {
        // Moves him by the difference between where his centre should be and where it is, since
        // his position and his centre are not the same point. With the rack at x = 10, going from
        // 5.2 to 4.8 shifts him from 15.2 to 14.8, by -0.4.
        player->transform()->SetPosition(player->transform()->Position() +
                                         Vector3(rack + Vector2(distance, 0) - player->CenterPosition()));
        player->specRigidbody()->Reinitialize();
        RunFrames(2);
        return player->InfiniteAmmo.Value();
    };
    EXPECT_FALSE(isSuppliedAt(5.2f));
    EXPECT_TRUE(isSuppliedAt(4.8f));
    // He stays within reach all this time, so the supply ends because the rack does, not because
    // he went away.
    RunFrames(620);
    EXPECT_FALSE(player->InfiniteAmmo.Value());
    EXPECT_TRUE(item->CanBeUsed(player));
}

TEST_F(ActiveItemsTest, TheBallLeavesWhomNobodyCanCharm) {
    Ref<AIActor> enemy = PlaceEnemy({3, 0});
    enemy->ImmuneToAllEffects = true;
    Give(1145);
    player->UseItem();
    RunFrames(200);
    EXPECT_TRUE(enemy);
}

TEST_F(ActiveItemsTest, TheBallTurnsAnEnemyIntoAFriend) {
    // Looks for the ball among the items nobody holds. FAIL only leaves this lambda, so the test
    // goes on after it.
    auto pickUpBall = [&] {
        for (PlayerItem* item : FindAll<PlayerItem>())
            if (item->PickupObjectId == 1145 && !item->PickedUp()) return item->Pickup(player);
        FAIL() << "There is no ball on the floor.";
    };
    Ref<AIActor> enemy = PlaceEnemy({4, 0});
    // Copied now, since the enemy himself is gone once he is caught.
    std::string kind = enemy->EnemyGuid;
    Give(1145);
    player->UseItem();
    RunFrames(200);
    EXPECT_FALSE(enemy);
    pickUpBall();
    RunFrames(2);
    // A ball with somebody inside counts as active and is not on cooldown, so it can be thrown
    // again at once.
    EXPECT_TRUE(player->CurrentItem()->IsActive());
    EXPECT_FALSE(player->CurrentItem()->IsOnCooldown());
    player->UseItem();
    RunFrames(200);
    auto friends = player->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    ASSERT_EQ(friends.size(), 1u);
    EXPECT_EQ(friends[0]->EnemyGuid, kind);
    EXPECT_TRUE(friends[0]->CanTargetEnemies());
    // The friend is among all active enemies but not among those who must fall before the room is
    // cleared; otherwise he would keep the doors shut.
    EXPECT_FALSE(player->CurrentRoom()->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear));
    pickUpBall();
    RunFrames(2);
    // Having let him out, the ball is empty and ready for a new catch.
    EXPECT_FALSE(player->CurrentItem()->IsActive());
}

// Enemy bullets that stand still, at distances from the hero.
class BulletTakersTest : public ActiveItemsTest {
protected:
    // A null owner is not expected here: pass the hero for a bullet of his own, an enemy for a
    // hostile one. The offset is sideways only, so the bullet lies level with his centre.
    Ref<Projectile> PlaceBullet(float distance, GameActor* owner) {
        GameObject* object =
            SpawnManager::SpawnProjectile("Projectiles/Shard", player->CenterPosition() + Vector2(distance, 0), {});
        auto* bullet = object->GetComponent<Projectile>();
        bullet->SetOwnerSafe(owner, "");
        // Almost nothing instead of 0, so the bullet stays a moving one but covers no distance
        // that matters.
        bullet->baseData.speed = 0.01f;
        bullet->SendInDirection({1, 0}, true);
        bullet->UpdateSpeed();
        return bullet;
    }
};

TEST_F(BulletTakersTest, TheMagnetMakesAmmoOfBulletsThatComeClose) {
    AIActor* enemy = PlaceEnemy({-8, 0});
    PlayerItem* item = Give(1146);
    Ref<Projectile> own = PlaceBullet(1, player), near = PlaceBullet(1.2f, enemy), far = PlaceBullet(6, enemy);
    // Set by hand so that a magnet which reaches too far and disarms the bullet would show below.
    far->collidesWithPlayer = true;
    RunFrames(1);
    player->UseItem();
    RunFrames(2);
    EXPECT_TRUE(item->IsActive());
    // A bullet that was taken may be gone already or merely marked as dead; either will do.
    EXPECT_TRUE(!near || near->HasDiedInAir());
    EXPECT_TRUE(own && !own->HasDiedInAir());
    EXPECT_TRUE(far && !far->HasDiedInAir() && far->collidesWithPlayer);
    RunFrames(200);
    EXPECT_FALSE(item->IsActive());
}

TEST_F(BulletTakersTest, TheFanTurnsBulletsAway) {
    AIActor* enemy = PlaceEnemy({-8, 0});
    Give(1147);
    Ref<Projectile> bullet = PlaceBullet(3, enemy), far = PlaceBullet(7, enemy);
    // Both fly left and slightly upward, with y at about 0.1. After the fan the near one must have
    // risen above 0.3, while the far one, 7 units away, stays below 0.2.
    for (Projectile* each : {bullet.Get(), far.Get()}) each->SendInDirection(Vector2(-1, 0.1f).Normalized(), true);
    player->UseItem();
    RunFrames(20);
    ASSERT_TRUE(bullet && far);
    EXPECT_GT(bullet->Direction.y, 0.3f);
    EXPECT_LT(far->Direction.y, 0.2f);
}

TEST_F(BulletTakersTest, ThePackEatsBulletsInARollAndSpitsThemOut) {
    AIActor* enemy = PlaceEnemy({-8, 0});
    auto* pack = Give<RatPackItem>(1148);
    EXPECT_FALSE(pack->CanBeUsed(player));
    // One less than the hostile bullets within reach, so the third shows that the pack stops when
    // it is full.
    pack->MaxContainedBullets = 2;
    for (int i = 0; i < 3; ++i) PlaceBullet(0.9f, enemy);
    PlaceBullet(0.9f, player);
    // Raises the rolling event while he stands still. The pack must look at the roll itself and
    // not trust the event alone.
    player->OnIsRolling(player);
    EXPECT_EQ(pack->ContainedBullets(), 0);  // he stands
    player->ForceStartBrindlecrest({1, 0});
    RunFrames(12);
    EXPECT_EQ(pack->ContainedBullets(), 2);
    // Lets the roll finish before he spits the bullets out.
    RunFrames(60);
    player->UseItem();
    EXPECT_EQ(pack->ContainedBullets(), 0);
}

TEST_F(ActiveItemsTest, EnemiesAimAtTheDummyUntilItBreaks) {
    AIActor* enemy = PlaceEnemy({5, 0});
    Give(1701);
    player->UseItem();
    RunFrames(5);
    Ref<GameObject> dummy = FindObject("StrawDummyPlaced(Clone)");
    ASSERT_TRUE(dummy);
    // The enemy is pointed at the body of the dummy. The override must be cleared when the dummy
    // breaks, or he would go on aiming at something that no longer exists.
    EXPECT_EQ(enemy->OverrideTarget, dummy->GetComponent<SpeculativeRigidbody>());
    dummy->GetComponent<MajorBreakable>()->Break({});
    RunFrames(70);
    EXPECT_FALSE(dummy);
    EXPECT_FALSE(enemy->OverrideTarget);
}

TEST_F(BulletTakersTest, TheDummyBecomesAFriendLikeWhoeverCanBeOne) {
    player->CustomEventSynergies.push_back(CustomSynergyType::DECOY_OCTOPUS);
    AIActor* enemy = PlaceEnemy({-8, 0});
    Give(1701);
    player->UseItem();
    RunFrames(5);
    const Vector2 dummy = FindObject("StrawDummyPlaced(Clone)")->GetComponent<SpeculativeRigidbody>()->UnitCenter();
    using enum RoomHandler::ActiveEnemyType;
    // The immune round must come first: it has to leave the enemy alone, with a count of 1, before
    // the second adds the friend and makes it 2. RoomClear stays at 1 throughout, as a friend
    // doesn't count there.
    for (bool canBeFriend : {false, true}) {
        enemy->ImmuneToAllEffects = !canBeFriend;
        Projectile* shot = PlaceBullet(dummy.x + 1 - player->CenterPosition().x, enemy);
        // PlaceBullet only knows distances sideways from the hero, so the shot is moved to the
        // height of the dummy, one unit to its right, and then sent left into it.
        shot->transform()->SetPosition(dummy + Vector2(1, 0));
        shot->specRigidbody()->Reinitialize();
        shot->baseData.speed = 10;
        shot->SendInDirection({-1, 0}, true);
        shot->UpdateSpeed();
        RunFrames(30);
        EXPECT_EQ(player->CurrentRoom()->GetActiveEnemiesCount(All), canBeFriend ? 2 : 1);
        EXPECT_EQ(player->CurrentRoom()->GetActiveEnemiesCount(RoomClear), 1);
    }
}

TEST_F(ActiveItemsTest, TheMineWaitsUntilPlayersHaveLeft) {
    PlayerItem* item = Give(1702);
    // Asked before the enemy is placed: in an empty room the mine can't be laid.
    EXPECT_FALSE(item->CanBeUsed(player));
    Ref<HealthHaver> enemy = PlaceEnemy({1.5f, 0})->healthHaver();
    enemy->aiActor()->SetHasBeenEngaged(true);
    player->UseItem();
    // The enemy is within reach, but so is the hero, and the mine must hold still for as long as
    // he is.
    RunFrames(60);
    Ref<GameObject> mine = FindObject("SnapMinePlaced(Clone)");
    ASSERT_TRUE(mine);
    // Takes him 4 units away from the enemy, after which the mine may go off.
    player->transform()->SetPosition(player->transform()->Position() - Vector3(4, 0, 0));
    player->specRigidbody()->Reinitialize();
    RunFrames(90);
    EXPECT_FALSE(mine);
    EXPECT_TRUE(!enemy || enemy->IsDead());
}

TEST_F(ActiveItemsTest, TheChargeGoesOffAtTheSecondPressOrWhenItsButtonIsDropped) {
    PlayerItem* item = Give(1703);
    int ownSprite = item->sprite()->spriteId();
    float health = player->healthHaver()->GetCurrentHealth();
    // The dropping comes last, since the item is no longer in his hands afterwards.
    for (bool isDropped : {false, true}) {
        SCOPED_TRACE(isDropped);
        item->ClearCooldowns();
        player->UseItem();
        RunFrames(5);
        Ref<GameObject> charge = FindObject("PatientChargePlaced(Clone)");
        ASSERT_TRUE(charge);
        EXPECT_TRUE(item->IsActive());
        // The look of the item tells whether a charge is waiting; it must change back once the
        // charge has gone off.
        EXPECT_NE(item->sprite()->spriteId(), ownSprite);
        if (isDropped)
            player->DropActiveItem(item);
        else
            player->UseItem();
        RunFrames(20);
        EXPECT_FALSE(charge);
        if (!isDropped) EXPECT_EQ(item->sprite()->spriteId(), ownSprite);
    }
    // Two charges went off near him, and neither may have hurt him.
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health);
}

TEST_F(ActiveItemsTest, AChargeLeftBehindCanBeReplaced) {
    PlayerItem* item = Give(1703);
    const int ownSprite = item->sprite()->spriteId();
    player->UseItem();
    RunFrames(5);
    // The charge disappears without a press. The item must find that out by itself, or it would
    // stay active and never lay another.
    FindObject("PatientChargePlaced(Clone)")->Destroy();
    RunFrames(2);
    EXPECT_FALSE(item->IsActive());
    EXPECT_EQ(item->sprite()->spriteId(), ownSprite);
}

TEST_F(ActiveItemsTest, TheTurretFightsForItsOwnerAndPacksUpWhenTheRoomIsClear) {
    Ref<HealthHaver> enemy = PlaceEnemy({5, 0})->healthHaver();
    Give(1704);
    player->UseItem();
    RunFrames(5);
    Ref<GameObject> turret = FindObject("FoldingTurretPlaced(Clone)");
    ASSERT_TRUE(turret);
    float health = player->healthHaver()->GetCurrentHealth();
    // Time enough to kill the enemy and, with the room clear, to fold up. The hero's health must
    // not change, so the turret may not hit its owner.
    RunFrames(600);
    EXPECT_TRUE(!enemy || enemy->IsDead());
    EXPECT_FALSE(turret);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health);
}

TEST_F(ActiveItemsTest, ThrownThingsBurnAndSmokingCosts) {
    Give(1705);
    // Set directly before the press, with no frame in between that could replace it with the place
    // of the mouse.
    player->unadjustedAimPoint = player->CenterPosition() + Vector2(4, 0);
    player->UseItem();
    RunFrames(120);
    EXPECT_FALSE(FindObject("MolotovThrown(Clone)"));
    EXPECT_FALSE(DeadlyDeadlyGoopManager::allGoopPositionMap.IsEmpty());

    PlayerItem* sticks = Give(1706);
    float health = player->healthHaver()->GetCurrentHealth();
    float coolness = player->stats->GetStatValue(PlayerStatsStatType::Coolness);
    // Smoking is paid for with health. Whoever can't be hurt can't pay, so he may not smoke.
    player->healthHaver()->SetIsVulnerable(false, "test");
    EXPECT_FALSE(sticks->CanBeUsed(player));
    player->healthHaver()->SetIsVulnerable(true, "test");
    // Named outright, so it doesn't matter which item is selected at the moment.
    player->UseItem(sticks);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health - 0.5f);
    EXPECT_EQ(player->stats->GetStatValue(PlayerStatsStatType::Coolness), coolness + 1);
}

TEST_F(ActiveItemsTest, TheBoxHidesWhomNobodySawUntilHeActs) {
    PlayerItem* item = Give(1707);
    player->UseItem();
    RunFrames(30);
    EXPECT_TRUE(player->IsStealthed());
    EXPECT_FALSE(player->IsVisible());
    // Acting ends everything at once: the stealth, the hiding and the item's own active state.
    player->OnDidUnstealthyAction(player);
    EXPECT_FALSE(player->IsStealthed());
    EXPECT_TRUE(player->IsVisible());
    EXPECT_FALSE(item->IsActive());

    AIActor* boss = PlaceEnemy({4, 0});
    // Makes an ordinary enemy count as a boss. In his presence the box still covers the hero but
    // no longer makes him stealthy.
    boss->healthHaver()->bossHealthBar = HealthHaver::BossBarType::MainBar;
    item->ClearCooldowns();
    player->UseItem();
    RunFrames(30);
    EXPECT_FALSE(player->IsVisible());
    EXPECT_FALSE(player->IsStealthed());
}

TEST(BarrageModuleTest, StrikesRowByRow) {
    BarrageModule barrage;
    barrage.BarrageColumns = 3;
    auto targets = barrage.AcquireBarrageTargets({10, 20}, {0, 1});
    ASSERT_EQ(targets.size(), 12u);
    // Distances along the direction of the strike, here upward: the first row lies at the start,
    // the second 0.75 on, and each further one 1.5 beyond the last. Twelve targets in 3 columns
    // make these 4 rows.
    const float rows[] = {0, 0.75f, 2.25f, 3.75f};
    for (size_t i = 0; i < targets.size(); ++i) {
        EXPECT_NEAR(targets[i].y, 20 + rows[i / 3], 0.001f);
        // The columns run from right to left, 1.5 apart and centred on x = 10, with up to a
        // quarter of a unit of scatter. Target 4 is row 1, column 1: y = 20.75 and x about 10.
        EXPECT_NEAR(targets[i].x, 11.5f - 1.5f * static_cast<float>(i % 3), 0.251f);
    }
}

TEST(WayOutTest, IsShownByTheNeedleAndTheRope) {
    Scenes::Load("castle");
    WaitForFloor();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    auto use = [&](int id) {
        LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), player);
        RunFrames(2);
        player->UseItem();
    };
    RoomHandler* start = player->CurrentRoom();
    auto path = SenseOfDirectionItem::FindPathBetweenNodes(start, floor.Exit, floor.rooms);
    // The path begins with the starting room itself, so path[1] is the next one and exists only if
    // there are at least two.
    ASSERT_GT(path.size(), 1u);
    use(1142);
    GameObject* arrow = FindObject("WayArrow(Clone)");
    ASSERT_TRUE(arrow);
    Vector2 doorway = start->GetExitDefinitionForConnectedRoom(path[1])->GetUpstreamBasePosition().ToVector2();
    // The doorway is given as a cell; half a unit each way leads to the middle of it.
    float angle = ToAngle(doorway + Vector2(0.5f, 0.5f) - player->CenterPosition());
    // The remainder brings the difference to the nearest turn: 359.5 against 0.2 gives -0.7 and
    // not 359.3.
    EXPECT_NEAR(std::remainder(arrow->transform()->Rotation().EulerAngles().z - angle, 360.0f), 0, 1);

    player->DropActiveItem(player->CurrentItem());
    // While leaving is forbidden the rope must do nothing and cost nothing, so that the same rope
    // still works once the ban is lifted.
    start->CompletelyPreventLeaving = true;
    use(1143);
    EXPECT_FALSE(player->CurrentItem()->IsOnCooldown());
    start->CompletelyPreventLeaving = false;
    player->UseItem();
    RunFrames(300);
    BaseShopController* shop = FindFirst<BaseShopController>();
    // The rope leads to the shop if the floor has one, otherwise to the entrance.
    RoomHandler* target = shop ? GetAbsoluteRoom(shop->transform()->Position()) : floor.Entrance.Get();
    EXPECT_EQ(player->CurrentRoom(), target);
}

TEST(IronCoinTest, EmptiesARoomThatNobodyHasSeen) {
    Scenes::Load("castle");
    WaitForFloor();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    auto countWithEnemies = [&] {
        return std::ranges::count_if(floor.rooms, [](const RoomHandler* room) {
            return room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
        });
    };
    auto before = countWithEnemies();
    ASSERT_GT(before, 0);
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(1137)->gameObject(), player);
    player->UseItem();
    // Rings the entering event in each room while the coin is still at work, which could call
    // fresh enemies into the room being emptied.
    for (RoomHandler* room : floor.rooms)  // as when a partner comes in at that moment
        room->ProcessRoomEvents(RoomEventTriggerCondition::ON_ENTER_WITH_ENEMIES);
    RunFrames(5);
    // Exactly one room has lost its enemies; the events above must not have refilled it, nor may a
    // second room be touched.
    EXPECT_EQ(countWithEnemies(), before - 1);
    NoteDoer* note = FindFirst<NoteDoer>();
    ASSERT_TRUE(note);
    // The note tells which room the coin chose. Nothing may be left there that could bring enemies
    // back or lock the hero in.
    RoomHandler* room = GetAbsoluteRoom(note->transform()->Position());
    EXPECT_TRUE(room->IsRegistered(note));
    EXPECT_TRUE(room->remainingReinforcementLayers.empty());
    EXPECT_FALSE(room->IsSealed());

    note->OnEnteredRange(player);
    note->Interact(player);
    EXPECT_TRUE(TextBoxManager::HasTextBox(note->textboxSpawnPoint));
    // Leaving closes the text by itself; he doesn't have to press again.
    note->OnExitRange(player);
    RunFrames(60);
    EXPECT_FALSE(TextBoxManager::HasTextBox(note->textboxSpawnPoint));
}

TEST_F(ActiveItemsTest, TapeMakesOneGunOfTwo) {
    constexpr int kTape = 1149, kShotgun = 1001, kRifle = 1002;
    PlayerItem* tape = Give(kTape);
    auto take = [&](int id) {
        Gun* gun = player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
        RunFrames(2);
        return gun;
    };
    Gun* rifle = take(kRifle);
    EXPECT_FALSE(tape->CanBeUsed(player));  // the other gun never runs dry
    Gun* shotgun = take(kShotgun);
    const size_t pellets = shotgun->rawVolley->projectiles.size();
    // Added up beforehand, because the merging changes the rifle and takes the shotgun away.
    const int ammo = rifle->maxAmmo + shotgun->maxAmmo;

    float destroyTime = 0;
    // The first use only marks the gun in his hand, so it returns false: nothing is spent yet, and
    // the tape waits for the second gun.
    EXPECT_FALSE(tape->Use(player, destroyTime));
    EXPECT_TRUE(tape->IsActive());
    player->ForceDropGun(shotgun);
    RunFrames(2);
    EXPECT_FALSE(tape->IsActive()) << "the marked gun is gone";
    shotgun = take(kShotgun);
    // The shotgun is marked anew, as the mark was lost together with the gun.
    EXPECT_FALSE(tape->Use(player, destroyTime));
    EXPECT_FALSE(tape->CanBeUsed(player));  // it can't be taped onto itself
    shotgun->ammo = 7;
    player->ChangeGunById(kRifle);
    RunFrames(2);
    EXPECT_TRUE(tape->CanBeUsed(player));
    // Only this second use, with another gun in his hand, joins the two and spends the tape.
    EXPECT_TRUE(tape->Use(player, destroyTime));
    RunFrames(2);

    EXPECT_FALSE(player->HasGun(kShotgun));
    EXPECT_EQ(rifle->DuctTapeMergedGunIDs, std::vector{kShotgun});
    EXPECT_EQ(rifle->maxAmmo, ammo);
    // The rifle brings one module of its own; the rest are the pellets of the shotgun.
    ASSERT_EQ(rifle->rawVolley->projectiles.size(), pellets + 1);
    for (const ProjectileModule* module : rifle->rawVolley->projectiles)
        if (module->IsDuctTapeModule) EXPECT_EQ(module->shootStyle, ProjectileModuleShootStyle::SemiAutomatic);

    // Another form keeps what is taped on, once, whatever items make of each shot.
    player->AcquirePassiveItemPrefabDirectly(OrvikResources::Load<PassiveItem>("Items/MistyGlasses"));
    rifle->TransformToTargetGun(As<Gun>(PickupObjectDatabase::GetById(80)));
    EXPECT_EQ(rifle->rawVolley->projectiles.size(), pellets + 1);
    auto* mule = As<Gun>(PickupObjectDatabase::GetById(1085));
    rifle->TransformToTargetGun(mule);
    // After a second change the ammo of the shotgun must have been added once to that of the new
    // form, not once for each change.
    EXPECT_EQ(rifle->maxAmmo, mule->maxAmmo + As<Gun>(PickupObjectDatabase::GetById(kShotgun))->maxAmmo);
}

TEST_F(ActiveItemsTest, TapeHoldsInBothFormsOfAGun) {
    constexpr int kRifle = 1002;
    auto* umbrella = player->inventory->AddGunToInventory(OrvikResources::Load<Gun>("Guns/Umbrella"), true);
    // The first gun is taped onto the second. The first is a prefab here, so the hero need not own
    // a rifle.
    DuctTapeItem::DuctTapeGuns(As<Gun>(PickupObjectDatabase::GetById(kRifle)), umbrella);
    player->stats->RecalculateStats(player);
    // Shooting and reloading takes the umbrella from one form to the other, so four rounds see
    // both more than once. The taped module must be there exactly once each time, neither lost nor
    // doubled.
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(std::ranges::count_if(umbrella->rawVolley->projectiles, &ProjectileModule::IsDuctTapeModule), 1) << i;
        umbrella->Attack();
        umbrella->CeaseAttack();
        umbrella->Reload();
        RunFrames(150);
    }
}
}  // namespace
