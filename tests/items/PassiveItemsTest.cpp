/*
 * Checks passive items from pickup to drop, removal and restoring from a saved run. Items are
 * either made bare from their class name, with fields set by the test, or taken as finished
 * prefabs. The tests mostly skip real play: they raise the events of the hero, his health or the
 * game manager themselves and read the result at once, running frames where an effect needs time
 * or a destroyed object has to go. Many rules concern giving back: what an item added must end
 * with it, but not what another copy still provides.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "app/GameEntry.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/CoroutineComponent.h"
#include "engine/content/Resources.h"
#include "engine/scene/Members.h"
#include "items/PassiveItem.h"
#include "items/PickupCurse.h"
#include "items/SpentItem.h"
#include "items/active/SecretHandshakeItem.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/passive/BriefcaseFullOfCashItem.h"
#include "items/passive/ExtraLifeItem.h"
#include "items/passive/GunVolleyModificationItem.h"
#include "items/passive/MetronomeItem.h"
#include "items/passive/ProjectileRandomizerItem.h"
#include "items/passive/RingOfRedudizaruzIvuItem.h"
#include "items/shops/BankBagItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/MidGameItemState.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"

namespace {
class PassiveItemsTest : public testing::Test {
protected:
    PassiveItemsTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        // The level gets a few frames to run before the hero, his health and his gun are looked
        // up.
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
        health = player->healthHaver();
        gun = player->CurrentGun();
    }
    // Adds the class to a new object, so the item has the defaults of its class and none of a
    // prefab's values. The name must be a known class, since the result of Find() is dereferenced,
    // and Item must fit it, as the cast isn't checked.
    template <class Item = PassiveItem>
    Item* Make(std::string_view className) {
        return static_cast<Item*>(GameObject::Create("Item")->AddComponent(*Classes::Find(className)));
    }
    // Builds a shot without firing and sends it through PostProcessProjectile(), where the hero's
    // items can change it. Shots with the same slice pass as parts of one volley.
    Projectile* Shoot(float slice = 1) {
        auto* shot = GameObject::Create("Shot")->AddComponent<Projectile>();
        shot->PossibleSourceGun = gun;
        shot->PlayerProjectileSourceGameTimeslice = slice;
        shot->baseData.damage = 10;
        player->PostProcessProjectile(shot, 1);
        return shot;
    }
    float Stat(PlayerStatsStatType stat) const { return player->stats->GetStatValue(stat); }

    Ref<PlayerController> player;
    HealthHaver* health;
    Ref<Gun> gun;
};

std::vector<std::pair<int, float>> ItemsInLoot() {
    std::vector<std::pair<int, float>> items;
    const auto* table = Resources::Load<GenericLootTable>("orvik_resources_001:Loot/Items");
    // Reads the table's own entries, so an item added to the loot is tried without a change to the
    // tests.
    for (const WeightedGameObject& element : table->defaultItemDrops.elements)
        items.emplace_back(element.pickupId, element.weight);
    return items;
}

// Reaches fields by name, also those a test can't access directly. A failed ASSERT here leaves
// this helper and not the test, which runs on but is marked as failed.
void Set(Object* item, std::string_view field, AnyValue value) {
    ASSERT_TRUE(DataMember::Find(item->GetClass(), field).Set(item, value)) << field;
}
}  // namespace

// It would show the whole floor when the run goes on.
TEST_F(PassiveItemsTest, ARingFromASavedRunDrawsNoMapOfItsFloor) {
    PassiveItem* ring = Make("CartographersRingItem");
    Set(ring, "executeOnPickup", true);
    ring->loadFromSave = true;
    ring->Pickup(player);
    // Pickup() must leave the mark standing, because the floor is loaded later. The event for the
    // loaded level is what clears it.
    EXPECT_TRUE(ring->loadFromSave) << "the floor is still to come";
    GameManager::Instance()->OnNewLevelFullyLoaded();
    EXPECT_FALSE(ring->loadFromSave) << "the next one may have a map";
}

TEST_F(PassiveItemsTest, NobodyIsOfferedToDropWhatHisHeroKeeps) {
    for (const char* hero :
         {"Rogue", "Marine", "Convict", "Guide", "Robot", "Bullet", "CoopCultist", "Zoruvezade", "RodIza"}) {
        // The owner here is the hero's prefab and not a live player, so no level has to be set up
        // for each of the nine.
        auto* owner = OrvikResources::Load(std::string("Player") + hero)->GetComponent<PlayerController>();
        for (int id : owner->startingPassiveItemIds)
            EXPECT_FALSE(PickupObjectDatabase::GetById(id)->CanActuallyBeDropped(owner)) << hero << ": " << id;
    }
}

TEST_F(PassiveItemsTest, HearNothingOnceTheyAreDropped) {
    int heard = 0;
    for (const char* name : {"OnDamagedPassiveItem", "RagePassiveItem", "NanomachinesItem", "BlankPersonalityItem"}) {
        PassiveItem* item = Make(name);
        // Taken anew for each item, before its pickup, so the check is that the events return to
        // their former state and not that they are empty.
        bool wasSilent = player->OnReceivedDamage.IsEmpty() && health->OnDamaged.IsEmpty();
        item->Pickup(player);
        // If a second pickup subscribed again, one drop would leave a handler behind and the check
        // after it would fail.
        item->Pickup(player);  // it is held already
        // Counts the items that subscribed at all. Without the final count of 4, an item that
        // never listens would pass.
        heard += !player->OnReceivedDamage.IsEmpty() || !health->OnDamaged.IsEmpty();
        player->DropPassiveItem(item);
        EXPECT_EQ(player->OnReceivedDamage.IsEmpty() && health->OnDamaged.IsEmpty(), wasSilent) << name;
        item->Pickup(player);
        // Removal is a second way to lose an item and has to unsubscribe as well. The item was
        // picked up last, so it has the last index.
        player->RemovePassiveItemAt(static_cast<int>(player->passiveItems.size()) - 1);
        RunFrames();
        EXPECT_EQ(player->OnReceivedDamage.IsEmpty() && health->OnDamaged.IsEmpty(), wasSilent) << name;
    }
    EXPECT_EQ(heard, 4);
}

TEST_F(PassiveItemsTest, FragmentsOfShotsDontBreakAgain) {
    // The limit ends the loop as soon as fragments multiply without end, so a failure shows
    // quickly instead of filling the scene.
    constexpr size_t kMost = 100;
    player->inventory->AddGunToInventory(OrvikResources::Load<Gun>("Guns/Parcel"), true);  // slow, so that each breaks
    // The first item is kept, so the second round runs with two of them.
    for (int i = 0; i < 2; ++i) {
        player->AcquirePassiveItemPrefabDirectly(OrvikResources::Load<PassiveItem>("Items/Brittle"));
        size_t most = 0;
        player->forceFire = player->forceFireDown = true;
        for (int frame = 0; frame < 150 && most < kMost; ++frame) {
            RunFrames();
            // The trigger counts as newly pressed on one frame in 30 and as held on the others,
            // which serves guns that want a press for each shot.
            player->forceFireDown = frame % 30 == 0;
            most = std::max(most, FindAll<Projectile>().size());
        }
        player->forceFire = player->forceFireDown = false;
        EXPECT_GT(most, 1);
        ASSERT_LT(most, kMost) << "with " << i + 1;
        // Lets the shots of this round disappear, as the next one counts every projectile in the
        // scene.
        RunSeconds(2);
    }
}

TEST_F(PassiveItemsTest, OneOfTwoSkeletonKeysStillOpensLocks) {
    const PlayerConsumables& purse = player->carriedConsumables;
    EXPECT_FALSE(purse.InfiniteKeys());
    PassiveItem* keys[] = {Make("SkeletonKeyItem"), Make("SkeletonKeyItem")};
    for (PassiveItem* key : keys) key->Pickup(player);
    player->DropPassiveItem(keys[0]);
    // Both keys grant the same thing, so it may end only with the last of them. A plain switch
    // turned off by the first drop would fail here.
    EXPECT_TRUE(purse.InfiniteKeys());
    player->DropPassiveItem(keys[1]);
    EXPECT_FALSE(purse.InfiniteKeys());
}

TEST_F(PassiveItemsTest, OneOfTwoPairsOfGlovesStillProtects) {
    for (int i = 0; i < 2; ++i)
        player->AcquirePassiveItemPrefabDirectly(OrvikResources::Load<PassiveItem>("Items/Gloves"));
    const size_t both = health->damageTypeModifiers.size();
    player->DropPassiveItem(player->passiveItems.back());
    // Half must remain: if each pair adds one modifier, 2 become 1. The check that both is above 0
    // is needed because 0 is also half of 0.
    EXPECT_EQ(health->damageTypeModifiers.size(), both / 2);
    EXPECT_GT(both, 0u);
}

// Errors in the log would fail it.
TEST_F(PassiveItemsTest, WorkAsTheyAreFound) {
    int tried = 0;
    for (const auto& [pickupId, weight] : ItemsInLoot()) {
        PickupObject* prefab = PickupObjectDatabase::GetById(pickupId);
        // The loot table also holds things other than passive items, and spent ones are left out
        // too.
        if (!Is<PassiveItem>(prefab) || Is<SpentItem>(prefab)) continue;
        SCOPED_TRACE(prefab->itemName);
        health->FullHeal();
        // The Ref turns false if the item uses itself up during the frames below, so the drop at
        // the end doesn't touch a destroyed object.
        Ref item = As<PassiveItem>(LootEngine::GivePrefabToPlayer(prefab->gameObject(), player));
        ASSERT_TRUE(item);
        player->forceFire = true;
        RunFrames(6);
        player->forceFire = false;
        // The events are raised directly, so that items which answer wounds, kills or reloads run
        // their code too.
        player->OnReceivedDamage(player);
        player->OnKilledEnemy(player);
        player->OnReloadedGun(player, gun);
        RunFrames(2);
        if (item && item->Owner()) player->DropPassiveItem(item);  // some are used up
        ++tried;
    }
    // Keeps the test from passing with an empty or badly shortened loot table.
    EXPECT_GT(tried, 70);
    RunFrames(60);
}

TEST_F(PassiveItemsTest, CountKillsAlsoAcrossADrop) {
    PassiveItem* item = Make("OnKillEnemyItem");
    Set(item, "activationStyle", 1);
    Set(item, "ammoToGain", 0);
    Set(item, "healthToGain", 0.5f);
    // The maximum of 6 leaves room for the healing, which would otherwise be cut off at full
    // health.
    health->SetHealthMaximum(6);
    health->ForceSetCurrentHealth(1);
    item->Pickup(player);
    for (int kill = 1; kill <= 6; ++kill) {
        player->OnKilledEnemy(player);
        // The integer division makes steps: kills 1 and 2 leave 1 health, kills 3 to 5 give 1.5
        // and kill 6 gives 2. The item is dropped and taken up again after kill 2, so the healing
        // at kill 3 shows that the count was kept.
        EXPECT_EQ(health->GetCurrentHealth(), 1 + 0.5f * (kill / 3)) << kill;
        if (kill != 2) continue;
        player->DropPassiveItem(item);
        item->Pickup(player);
    }
}

TEST_F(PassiveItemsTest, FanVolleysOut) {
    auto* item = Make<GunVolleyModificationItem>("GunVolleyModificationItem");
    auto makeVolley = [](size_t modules, bool mirror) {
        auto volley = New<ProjectileVolleyData>();
        for (size_t i = 0; i < modules; ++i) {
            volley->projectiles.push_back(New<ProjectileModule>());
            volley->projectiles[i]->mirror = mirror;
        }
        return volley;
    };
    item->DuplicatesOfBaseModule = 2;
    Ref<ProjectileVolleyData> volley = makeVolley(1, false);
    item->ModifyVolley(volley);
    ASSERT_EQ(volley->projectiles.size(), 3);
    // Two copies and the original are spread 10 degrees apart around the aim, at -10, 0 and 10.
    for (int i = 0; i < 3; ++i) EXPECT_FLOAT_EQ(volley->projectiles[i]->angleFromAim, 10.0f * (i - 1));
    // Just one shot of the fan is paid for. The last copy costs no ammo.
    EXPECT_EQ(volley->projectiles[0]->ammoCost, 1);
    EXPECT_EQ(volley->projectiles[2]->ammoCost, 0);

    volley = makeVolley(1, true);
    item->ModifyVolley(volley);
    // A mirrored module fires two shots, so one copy is enough here where an unmirrored one needs
    // two.
    EXPECT_EQ(volley->projectiles.size(), 2) << "each has a twin, so two shots more";

    item->DuplicatesOfBaseModule = 0;
    item->DuplicatesOfEachModule = 1;
    volley = makeVolley(3, false);
    item->ModifyVolley(volley);
    // One copy of each of the three modules makes 3 + 3 = 6. Index 5 is therefore the last of the
    // copies.
    EXPECT_EQ(volley->projectiles.size(), 6);
    EXPECT_TRUE(volley->UsesShotgunStyleVelocityRandomizer);
    EXPECT_EQ(volley->projectiles[5]->angleVariance, 15);
}

TEST_F(PassiveItemsTest, ReturnAmmoOnlyForShotsThatMissAltogether) {
    PassiveItem* item = Make("ReturnAmmoOnMissedShotItem");
    // A chance of 2 lies above whatever a roll from 0 to 1 can give, so the outcome doesn't depend
    // on luck.
    Set(item, "ChanceToRegainAmmoOnMiss", 2.0f);
    item->Pickup(player);
    gun->LocalInfiniteAmmo = false;
    gun->ammo = 50;
    // Fires three pellets with a common slice and ends them by raising their destruction event.
    // Each call needs a new slice, or its pellets would count towards an earlier shot.
    auto fire = [&](float slice, bool oneHits) {
        Projectile* pellets[] = {Shoot(slice), Shoot(slice), Shoot(slice)};
        pellets[1]->HasImpactedEnemy = oneHits;
        for (Projectile* pellet : pellets) pellet->OnDestruction(pellet);
        return gun->ammo;
    };
    // Three missed pellets give back one round, 50 to 51, not three. In the second volley one
    // pellet hit, so nothing comes back.
    EXPECT_EQ(fire(1, false), 51);
    EXPECT_EQ(fire(2, true), 51);
    gun->LocalInfiniteAmmo = true;
    EXPECT_EQ(fire(3, false), 51);
}

TEST_F(PassiveItemsTest, GiveShotsBouncesAndAilments) {
    PassiveItem* item = Make("ChaosBulletsItem");
    Set(item, "ChanceToAddPierce", 0.0f);
    Set(item, "ChanceToFat", 2.0f);
    // Equal limits leave no range to draw from, so the scale is exactly 2.
    Set(item, "MinFatScale", 2.0f);
    Set(item, "MaxFatScale", 2.0f);
    Set(item, "ChanceOfActivatingStatusEffect", 2.0f);
    item->Pickup(player);
    EXPECT_EQ(Shoot()->AdditionalScaleMultiplier, 2);
    EXPECT_TRUE(Shoot()->statusEffectsToApply.empty());  // all weigh nothing
    // This is now the one effect with a weight, so the draw can pick nothing else.
    Set(item, "TransmogrifyModifierWeight", 1.0f);
    Set(item, "TransmogTargetGuid", std::string("hen"));
    EXPECT_EQ(Shoot()->TransmogrifyTargetGuids, std::vector<std::string>{"hen"});
}

TEST_F(PassiveItemsTest, KeepTheBeatWithOneGun) {
    auto* item = Make<MetronomeItem>("MetronomeItem");
    item->Pickup(player);
    for (int i = 0; i < 20; ++i) player->OnKilledEnemy(player);
    // 20 kills raise the multiplier from 1 to 2, which is 0.05 for each.
    EXPECT_FLOAT_EQ(item->GetCurrentMultiplier(), 2);
    std::vector<Value> saved = MidGameItemState::Take(item);

    health->OnDamaged(1, 3, CoreDamageTypes::None, DamageCategory::Normal, {});
    EXPECT_FLOAT_EQ(item->GetCurrentMultiplier(), 1);
    // The saved state was taken at 2, before the wound reset it to 1, and restoring must bring
    // back that value.
    MidGameItemState::Restore(item, saved);
    EXPECT_FLOAT_EQ(item->GetCurrentMultiplier(), 2);

    for (int i = 0; i < 40; ++i) player->OnKilledEnemy(player);
    // At 0.05 a kill, 40 more would lead from 2 to 4, so the 3 shows the upper limit.
    EXPECT_FLOAT_EQ(item->GetCurrentMultiplier(), 3);
    // With true as the last argument the change of guns doesn't count and the beat goes on. With
    // false it is lost.
    player->GunChanged(gun, nullptr, true);
    EXPECT_FLOAT_EQ(item->GetCurrentMultiplier(), 3);
    player->GunChanged(nullptr, gun, false);
    EXPECT_FLOAT_EQ(item->GetCurrentMultiplier(), 1);
}

TEST_F(PassiveItemsTest, SpillMoneyWhenTheirHolderIsHit) {
    auto* bag = Make<BankBagItem>("BankBagItem");
    bag->Pickup(player);
    player->carriedConsumables.SetCurrency(10);
    player->OnReceivedDamage(player);
    // At least half of the 10 coins must fall. With MaxCoinsToDrop at 3, the loss from 100 is
    // limited to 3.
    EXPECT_LE(player->carriedConsumables.Currency(), 5);
    bag->MaxCoinsToDrop = 3;
    player->carriedConsumables.SetCurrency(100);
    player->OnReceivedDamage(player);
    EXPECT_EQ(player->carriedConsumables.Currency(), 97);

    bag->StoreData("drill", "bag", "mask");
    auto* restored = Make<BankBagItem>("BankBagItem");
    // The data claims to hold three names but brings one, so the bag must take none of it instead
    // of reading past the end.
    MidGameItemState::Restore(restored, {Value(true), Value("only two")});
    EXPECT_FALSE(restored->HasCachedData());
    MidGameItemState::Restore(restored, MidGameItemState::Take(bag));
    // The index starts at 0, so 1 is the second name stored.
    EXPECT_EQ(restored->GetID(1), "bag");
}

TEST_F(PassiveItemsTest, PayOnce) {
    auto* briefcase = Make<BriefcaseFullOfCashItem>("BriefcaseFullOfCashItem");
    briefcase->MetaCurrencyAmount = 0;
    // Read once before the loop, so a second payment would show as 400 more instead of 200.
    int before = player->carriedConsumables.Currency();
    for (int i = 0; i < 2; ++i) {
        briefcase->Pickup(player);
        EXPECT_EQ(player->carriedConsumables.Currency(), before + 200);
        player->DropPassiveItem(briefcase);
    }
}

TEST_F(PassiveItemsTest, MakeAKnightOfFourPieces) {
    float armor = health->Armor(), curse = Stat(PlayerStatsStatType::Curse);
    std::vector<PassiveItem*> pieces;
    for (const char* name : {"Gunknight Helmet", "Gunknight Armor", "Gunknight Gauntlet", "Gunknight Greaves"}) {
        // Runs before each pickup, the last one included, so it also proves that three pieces
        // don't make the set.
        EXPECT_FALSE(PassiveItem::IsFlagSetForCharacter(player, *Classes::Find("BulletArmorItem")));
        pieces.push_back(Make("BulletArmorItem"));
        pieces.back()->itemName = name;
        pieces.back()->Pickup(player);
    }
    EXPECT_EQ(health->Armor(), armor + 4);
    EXPECT_EQ(Stat(PlayerStatsStatType::Curse), curse + 3);
    for (PassiveItem* piece : pieces) EXPECT_FALSE(piece->CanBeDropped);
    GameManager::Instance()->OnNewLevelFullyLoaded();
    // The new level adds 4 armor to the 4 from the pickups.
    EXPECT_EQ(health->Armor(), armor + 8);

    // None can be dropped any more, but one may be taken away.
    pieces[0]->CanBeDropped = true;
    player->DropPassiveItem(pieces[0]);
    EXPECT_FALSE(PassiveItem::IsFlagSetForCharacter(player, *Classes::Find("BulletArmorItem")));
}

TEST_F(PassiveItemsTest, KeepBudgetsAndCounts) {
    auto* ring = Make<RingOfRedudizaruzIvuItem>("RingOfRedudizaruzIvuItem");
    // Looks the entry up on each call, since the number changes between the checks.
    auto budget = [&] { return PassiveItem::ActiveFlagItems[player][&ClassInfoOf<RingOfRedudizaruzIvuItem>]; };
    ring->Pickup(player);
    for (int floor = 0; floor < 3; ++floor) ring->OrvikOnLevelWasLoaded();
    // The pickup gives 1 and each of the three loaded levels 1 more.
    EXPECT_EQ(budget(), 4);
    player->DropPassiveItem(ring);
    ring->Pickup(player);
    // Dropping the ring and taking it up again lowers the budget from 4 to 3. It mustn't be a way
    // to refill it.
    EXPECT_EQ(budget(), 3);

    PassiveItem* handshake = Make("SecretHandshakeItem");
    handshake->Pickup(player);
    player->DropPassiveItem(handshake);
    handshake->Pickup(player);
    // The count is shared by the whole class, so a drop has to take back what the pickup added, or
    // it would be 2 here.
    EXPECT_EQ(SecretHandshakeItem::NumActive, 1);

    PassiveItem* rings[] = {Make("RingOfPitFriendship"), Make("RingOfPitFriendship")};
    for (PassiveItem* one : rings) one->Pickup(player);
    player->DropPassiveItem(rings[0]);
    // The immunity has to last as long as one of the two rings is worn.
    EXPECT_TRUE(player->ImmuneToPits.Value());
    player->DropPassiveItem(rings[1]);
    EXPECT_FALSE(player->ImmuneToPits.Value());
}

TEST_F(PassiveItemsTest, WeighGunsByWhatTheyHold) {
    gun->LocalInfiniteAmmo = false;
    gun->maxAmmo = 400;
    const std::pair<PickupObject::ItemQuality, float> cases[] = {
        {PickupObject::ItemQuality::S, 100}, {PickupObject::ItemQuality::A, 250}, {PickupObject::ItemQuality::C, 400}};
    // The same 400 rounds weigh less the better the gun is: 100 for S, 250 for A and the full 400
    // for C.
    for (const auto& [quality, weight] : cases) {
        gun->quality = quality;
        EXPECT_EQ(ProjectileRandomizerItem::GetQualityModifiedAmmo(*gun), weight);
    }
}

TEST_F(PassiveItemsTest, AnswerWoundsWithBlanks) {
    PassiveItem* vest = Make("AutoblankVestItem");
    vest->Pickup(player);
    player->SetBlanks(1);
    // Asks the health's damage event directly what would be left of half a heart. The handlers
    // write into args, so nobody is really hurt.
    auto hit = [&] {
        HealthHaver::ModifyDamageEventArgs args{0.5f, 0.5f};
        health->ModifyDamage(health, args);
        return args.ModifiedDamage;
    };
    EXPECT_EQ(hit(), 0);
    // Gives the first blank time to finish, so the second answer depends on the empty supply and
    // not on what remains of the first.
    RunFrames(300);
    player->SetBlanks(0);
    EXPECT_EQ(hit(), 0.5f);
}

// When a run goes on, a hero gets all his things anew in one frame; and the next run may begin as soon as this one
// ends.
TEST_F(PassiveItemsTest, LetGoTheMomentTheyAreTakenAway) {
    // The check is a plain function pointer, so the lambdas below can't capture anything and get
    // the hero as an argument.
    struct Effect {
        const char* item;
        bool (*isThere)(const PlayerController&);
    };
    const Effect effects[] = {
        {"Items/Wings", [](const PlayerController& hero) { return hero.IsFlying(); }},
        {"Items/Cog", [](const PlayerController&) { return Gun::ActiveReloadActivated; }},
        {"Items/SlowAir", [](const PlayerController&) { return Projectile::BaseEnemyBulletSpeedMultiplier() < 1; }},
        {"Items/Handkerchief", [](const PlayerController&) { return AIActor::HealthModifier() < 1; }},
    };
    const auto give = [&](const Effect& effect) {
        player->AcquirePassiveItemPrefabDirectly(OrvikResources::Load<PassiveItem>(effect.item));
    };
    for (const Effect& effect : effects) {
        SCOPED_TRACE(effect.item);
        give(effect);
        RunFrames(2);
        EXPECT_TRUE(effect.isThere(*player));
        player->RemoveAllPassiveItems();
        // No frame runs between the removal and this check, so the effect must end with the
        // removal itself and can't wait until the object is destroyed.
        EXPECT_FALSE(effect.isThere(*player));
        // Given in the same frame in which the first was removed. When that one is finally
        // destroyed, it mustn't end the effect of its successor a second time.
        give(effect);
        RunFrames(2);
        EXPECT_TRUE(effect.isThere(*player)) << "the first one has ended since";
    }
    // Just the last item is still held here, as RemoveAllPassiveItems() in each round also took
    // what the round before had left.
    GameManager::Instance()->ClearPlayers();
    for (const Effect& effect : effects) EXPECT_FALSE(effect.isThere(*player)) << effect.item;
}

TEST_F(PassiveItemsTest, KeepTheCurseThatHangsOnThemAlone) {
    const auto* kind = OrvikResources::Load<PassiveItem>("Items/Cog");
    // Each call adds a new cog and returns it from the end of the hero's list, so the curse added
    // below belongs to that one and not to the prefab.
    const auto take = [&] {
        player->AcquirePassiveItemPrefabDirectly(const_cast<PassiveItem*>(kind));
        return player->passiveItems.back().Get();
    };
    PassiveItem* cog = take();
    PickupCurse::Add(*cog, 2);
    const std::vector<Value> saved = MidGameItemState::Take(cog);
    player->RemoveAllPassiveItems();
    // The curse must leave together with the cog that carries it. The new cog gets it from the
    // saved values alone.
    EXPECT_EQ(Stat(PlayerStatsStatType::Curse), 0);
    MidGameItemState::Restore(take(), saved);
    // The stats are worked out anew before the reading, so that the restored curse is counted.
    player->stats->RecalculateStats(player);
    EXPECT_EQ(Stat(PlayerStatsStatType::Curse), 2);
}

TEST_F(PassiveItemsTest, SaveFromDeathOnce) {
    GameEntry::SetCoroutine(GameObject::Create("Routines")->AddComponent<CoroutineComponent>());
    // Two ids tell otherwise equal items apart, so the test can see which one was used.
    for (int id : {9002, 9003}) {
        auto* life = Make<ExtraLifeItem>("ExtraLifeItem");
        life->PickupObjectId = id;
        life->Pickup(player);
    }
    health->SetArmor(0);
    health->ForceSetCurrentHealth(0);
    // The step before death is raised by hand, with no armor and no health left. One item must
    // refill the health completely and be used up, while the second stays for another time.
    health->CallOnPreDeath({});
    EXPECT_EQ(health->GetCurrentHealth(), health->GetMaxHealth());
    EXPECT_FALSE(player->HasPassiveItem(9002));
    EXPECT_TRUE(player->HasPassiveItem(9003));
}
