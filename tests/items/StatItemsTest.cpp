/*
 * Picks up and drops passive items and checks that what they change in the player, his projectiles
 * or shared multipliers is there while they are held and gone afterwards. The fixture makes a
 * player from his prefab, without loading a level, and most tests call Pickup and Drop on the item
 * directly. Classes without a header here are created by name and their fields set by name as
 * well. Repeats are what the tests care about most: a second pickup, two of a kind, or removal by
 * another way than Drop.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "engine/scene/Members.h"
#include "items/BasicStatPickup.h"
#include "items/loot/LootModData.h"
#include "items/passive/CathedralCrestItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/OrvikResources.h"

namespace {
class StatItemsTest : public testing::Test {
protected:
    void SetUp() override {
        player = GameObject::Instantiate(OrvikResources::Load("PlayerRogue"))->GetComponent<PlayerController>();
    }

    // Of a class that only content names.
    PassiveItem* Make(std::string_view className) {
        // The cast isn't checked, so the name has to be that of a class derived from PassiveItem.
        return static_cast<PassiveItem*>(GameObject::Create("Item")->AddComponent(*Classes::Find(className)));
    }

    Ref<PlayerController> player;
};

// A misspelt field fails here with its name. The assertion leaves just this helper, though, and
// the calling test runs on.
void Set(Object* item, std::string_view field, AnyValue value) {
    ASSERT_TRUE(DataMember::Find(item->GetClass(), field).Set(item, value)) << field;
}
}  // namespace

TEST_F(StatItemsTest, ChangesTheRollOnlyWhileItIsHeld) {
    auto* item = GameObject::Create("Belt")->AddComponent<BasicStatPickup>();
    item->ModifiesBrindlecrest = true;
    item->AdditionalInvulnerabilityFrames = 2;
    item->associatedItemChanceMods = {New<LootModData>()};
    // Two rounds show that a drop restores everything and that the next pickup starts from clean
    // values.
    for (int i = 0; i < 2; ++i) {
        item->Pickup(player);
        item->Pickup(player);  // it is held already
        EXPECT_FLOAT_EQ(player->rollStats.rollDistanceMultiplier, 1.25f);
        EXPECT_FLOAT_EQ(player->rollStats.rollTimeMultiplier, 0.9f);
        EXPECT_EQ(player->rollStats.additionalInvulnerabilityFrames, 2);
        // The item would take back 2 where 1 is left; the result must stop at 0 and not reach -1.
        if (i == 1) player->rollStats.additionalInvulnerabilityFrames = 1;  // another item took some
        item->Drop(player);
        EXPECT_FLOAT_EQ(player->rollStats.rollDistanceMultiplier, 1);
        EXPECT_FLOAT_EQ(player->rollStats.rollTimeMultiplier, 1);
        EXPECT_EQ(player->rollStats.additionalInvulnerabilityFrames, 0);
    }
    EXPECT_EQ(player->lootModData->size(), 1);  // the first time only

    // Removing everything at once doesn't go through this test's Drop call, but has to undo the
    // change just the same.
    item->Pickup(player);
    player->RemoveAllPassiveItems();
    RunFrames();
    EXPECT_FLOAT_EQ(player->rollStats.rollDistanceMultiplier, 1);
}

TEST_F(StatItemsTest, CountsFlagsWhileTheyAreHeld) {
    // Flags are counted per class: with two helmets held, dropping one leaves the flag set. A
    // helmet destroyed while it is held must give up its count too.
    auto isSet = [&] { return PassiveItem::IsFlagSetForCharacter(player, ClassInfoOf<HelmetItem>); };
    HelmetItem* helmets[] = {GameObject::Create("A")->AddComponent<HelmetItem>(),
                             GameObject::Create("B")->AddComponent<HelmetItem>()};
    EXPECT_FALSE(isSet());
    for (HelmetItem* helmet : helmets) helmet->Pickup(player);
    helmets[0]->Drop(player);
    EXPECT_TRUE(isSet());
    EXPECT_TRUE(PassiveItem::IsFlagSetAtAll(ClassInfoOf<HelmetItem>));
    EXPECT_FALSE(PassiveItem::IsFlagSetAtAll(ClassInfoOf<SpikedArmorItem>));
    helmets[1]->gameObject()->DestroyNow();
    EXPECT_FALSE(isSet());
    EXPECT_FALSE(PassiveItem::IsFlagSetAtAll(ClassInfoOf<HelmetItem>));
}

TEST_F(StatItemsTest, ScalesDamageWithCurse) {
    PassiveItem* item = Make("ScalingStatBoostItem");
    Set(item, "ScalingTarget", 1);
    Set(item, "ScalingTargetMax", 10.0f);
    // The curve rises straight from 0 to 1, so the bonus is curse divided by 10: at 5 the damage
    // is 10 * 1.5 = 15. At 99 the share is capped at 1, which gives 20.
    Set(item, "ScalingCurve", AnimationCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}});
    item->Pickup(player);
    auto* projectile = GameObject::Create("Shot")->AddComponent<Projectile>();
    auto damageAt = [&](float curse) {
        player->stats->StatValues[static_cast<int>(PlayerStatsStatType::Curse)] = curse;
        // Processing changes the damage in place, so it is reset before each measurement.
        projectile->baseData.damage = 10;
        player->PostProcessProjectile(projectile, 1);
        return projectile->baseData.damage;
    };
    EXPECT_FLOAT_EQ(damageAt(0), 10);
    EXPECT_FLOAT_EQ(damageAt(5), 15);
    EXPECT_FLOAT_EQ(damageAt(99), 20);
    item->Drop(player);
    EXPECT_FLOAT_EQ(damageAt(5), 10);
}

TEST_F(StatItemsTest, SlowsEnemyBulletsForEachItem) {
    PassiveItem* items[] = {Make("EnemyBulletSpeedItem"), Make("EnemyBulletSpeedItem")};
    for (PassiveItem* item : items) item->Pickup(player);
    // The factors multiply: two items give 0.75 * 0.75 = 0.5625.
    EXPECT_FLOAT_EQ(Projectile::BaseEnemyBulletSpeedMultiplier(), 0.75f * 0.75f);
    for (PassiveItem* item : items) item->Drop(player);
    EXPECT_FLOAT_EQ(Projectile::BaseEnemyBulletSpeedMultiplier(), 1);
}

TEST_F(StatItemsTest, LosesTheCrestWithTheFirstWound) {
    auto* crest = GameObject::Create("Crest")->AddComponent<CathedralCrestItem>();
    // Read before the first pickup, since the armor is granted then and not again at the second.
    float armor = player->healthHaver()->Armor();
    crest->Pickup(player);
    crest->Drop(player);
    EXPECT_FALSE(player->healthHaver()->HasCrest);
    crest->Pickup(player);
    EXPECT_TRUE(player->healthHaver()->HasCrest);
    EXPECT_EQ(player->healthHaver()->Armor(), armor + 1) << "only the first time";
    auto* other = GameObject::Create("Other")->AddComponent<CathedralCrestItem>();
    other->Pickup(player);
    player->DropPassiveItem(other);
    EXPECT_TRUE(player->healthHaver()->HasCrest) << "he has the first one still";
    // Raises the event itself instead of dealing damage, so nothing but the listeners' response is
    // tested.
    player->OnReceivedDamage(player);
    EXPECT_FALSE(player->healthHaver()->HasCrest);
}
