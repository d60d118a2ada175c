/*
 * Checks orbitals, followers and synergies by playing short scenes in the arena and looking at the
 * hero, his enemies and the bullets afterwards. A test usually equips the hero with Take() or
 * Arm(), switches a synergy on with Grant(), causes an event and lets frames run until the effect
 * should have begun or ended. Order matters, because effects build up on the one hero of the test
 * and orbitals are addressed by the order in which they were taken. Objects that may be destroyed
 * are held in a Ref, which then tests as false.
 */
#include <gtest/gtest.h>

#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "items/allies/PlayerOrbital.h"
#include "items/allies/PlayerOrbitalFollower.h"
#include "items/allies/PlayerOrbitalItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerStats.h"

// What circles and follows the hero.
namespace {
class OrbitalsTest : public Arena {
protected:
    OrbitalsTest() { player->SetCurrentInputState(PlayerInputState::AllInput); }

    // Makes a live item from its prefab and hands it to the hero. The two frames give it time to
    // create its orbital before a test looks for one.
    PassiveItem* Take(const std::string& name) {
        auto* item = GameObject::Instantiate(OrvikResources::Load("Items/" + name))->GetComponent<PassiveItem>();
        item->Pickup(player);
        RunFrames(2);
        return item;
    }
    // Returns the gun the inventory gives back rather than the one on the prefab, so that tests
    // act on the gun the hero holds.
    Gun* Arm(const std::string& name) {
        Gun* gun =
            player->inventory->AddGunToInventory(OrvikResources::Load("Guns/" + name)->GetComponent<Gun>(), true);
        RunFrames(2);
        return gun;
    }
    // Puts the synergy straight into the hero's list, so the items that would normally complete it
    // aren't needed. Clearing CustomEventSynergies takes it away again.
    void Grant(CustomSynergyType synergy) {
        player->CustomEventSynergies.push_back(synergy);
        RunFrames(2);
    }
    // The offset from the hero's centre, so its magnitude is the radius of the circle. An index
    // without an orbital throws, as at() is used.
    Vector2 Place(int orbital) const {
        return Vector2(player->orbitals.at(orbital)->GetTransform()->Position()) - player->CenterPosition();
    }
    // The maximum is set before healing, so the enemy starts with exactly the given health and
    // later losses can be read off as plain differences.
    AIActor* Meet(Vector2 offset, float health) {
        AIActor* enemy = MakeEnemy(offset);
        enemy->healthHaver()->SetHealthMaximum(health);
        enemy->healthHaver()->FullHeal();
        enemy->SetHasBeenEngaged(true);
        return enemy;
    }
    float Stat(PlayerStatsStatType stat) const { return player->stats->GetStatValue(stat); }
    void Hurt() {
        player->healthHaver()->ApplyDamage(0.5f, {1, 0}, "test", CoreDamageTypes::None, DamageCategory::Normal, true);
    }
};
}  // namespace

TEST_F(OrbitalsTest, ShareTheirCircleAndCloseRanks) {
    PassiveItem* blue = Take("PatientStone");
    Take("KindStone");
    Take("GuardPebble");  // of another radius
    RunFrames(30);
    auto tiers = [this] {
        std::vector<std::pair<int, int>> all;
        for (IPlayerOrbital* orbital : player->orbitals)
            all.emplace_back(orbital->GetOrbitalTier(), orbital->GetOrbitalTierIndex());
        return all;
    };
    // Tier and index within the tier: the two stones share circle 0 as its members 0 and 1, while
    // the pebble with its other radius opens circle 1.
    EXPECT_EQ(tiers(), (std::vector<std::pair<int, int>>{{0, 0}, {0, 1}, {1, 0}}));
    EXPECT_NEAR(Place(0).Magnitude(), 2.5f, 0.15f);
    // Two offsets of equal length in opposite directions add up to zero, whatever the angle the
    // circle has reached.
    EXPECT_NEAR((Place(0) + Place(1)).Magnitude(), 0, 0.2f);  // opposite each other

    player->DropPassiveItem(blue);
    RunFrames(2);
    // The remaining stone moves up from index 1 to 0, so the circle has no gap.
    EXPECT_EQ(tiers(), (std::vector<std::pair<int, int>>{{0, 0}, {1, 0}}));
    // The floor event is raised by hand. Orbitals may be made anew for the next floor, but their
    // number must stay 2.
    player->OnNewFloorLoaded(player);
    RunFrames(2);
    EXPECT_EQ(player->orbitals.size(), 2u);
}

TEST_F(OrbitalsTest, StopBulletsAndTakeThemPersonally) {
    Take("GuardPebble");
    const AIActor* enemy = Meet({6, 3}, 100);
    RunFrames(30);
    Ref<Projectile> bullet = MakeEnemyBullet(Vector2(2, 0));
    RunFrames(200);
    EXPECT_FALSE(bullet);
    // The enemy didn't fire at close range or get shot here: stopping the bullet costs it 5 of its
    // 100 health.
    EXPECT_FLOAT_EQ(enemy->healthHaver()->GetCurrentHealth(), 95);
}

TEST_F(OrbitalsTest, FollowInALineShootAndBlank) {
    Take("Kite");
    Take("WatchMoth");
    RunFrames(240);
    const Vector2 kite = player->trailOrbitals[0]->transform()->Position();
    const Vector2 moth = player->trailOrbitals[1]->transform()->Position();
    // Followers queue up 1.25 apart, so the first trails the hero by 1.25 and the second by 2.5.
    EXPECT_NEAR(Vector2::Distance(kite, player->CenterPosition()), 1.25f, 0.15f);
    EXPECT_NEAR(Vector2::Distance(moth, player->CenterPosition()), 2.5f, 0.2f);

    const AIActor* enemy = Meet({-4, 0}, 100);
    RunFrames(180);
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), 100);
    // MakeEnemyBullet() takes an offset from the arena's centre, while moth is a world position,
    // hence the subtraction. The bullet starts 2 above the place where the moth was.
    Ref<Projectile> bullet = MakeEnemyBullet(moth - center + Vector2(0, 2));
    bullet->collidesWithPlayer = true;
    RunFrames(260);
    EXPECT_FALSE(bullet);
    player->RemovePassiveItemAt(0);
    RunFrames(2);
    EXPECT_EQ(player->trailOrbitals.size(), 1u);
}

TEST_F(OrbitalsTest, OfTwoAlikeTheOneThatBreaksGoes) {
    Take("FairBubble");
    PassiveItem* second = Take("FairBubble");
    RunFrames(30);
    // The bullet is made right on the second bubble, so it is clear which of the two has to break.
    Ref<Projectile> bullet = MakeEnemyBullet(Vector2(player->orbitals.at(1)->GetTransform()->Position()) - center);
    RunFrames(5);
    ASSERT_EQ(player->passiveItems.size(), 1u);
    EXPECT_TRUE(player->passiveItems[0]);
    // Both items come from the same prefab, so removing by kind could take the wrong one. The one
    // left must be the first.
    EXPECT_NE(player->passiveItems[0], second);
    player->stats->RecalculateStats(player);
}

TEST_F(OrbitalsTest, WardStonesHelpAndLeaveNothingBehind) {
    const float roll = player->rollStats.rollDistanceMultiplier;
    PassiveItem* amber = Take("RestlessStone");
    EXPECT_FLOAT_EQ(player->rollStats.rollDistanceMultiplier, roll * 1.25f);
    player->DropPassiveItem(amber);
    // The factor of 1.25 has to be undone exactly, without waiting a frame.
    EXPECT_FLOAT_EQ(player->rollStats.rollDistanceMultiplier, roll);

    Take("PatientStone");
    Hurt();
    RunFrames(5);
    EXPECT_FLOAT_EQ(Projectile::BaseEnemyBulletSpeedMultiplier(), 0.5f);
    RunFrames(300);
    // The second hit comes while 305 frames have passed since the first. The slowdown must still
    // hold 300 frames after it and be gone after 500.
    Hurt();
    RunFrames(300);
    EXPECT_FLOAT_EQ(Projectile::BaseEnemyBulletSpeedMultiplier(), 0.5f);
    RunFrames(200);
    EXPECT_NEAR(Projectile::BaseEnemyBulletSpeedMultiplier(), 1, 1e-4f);

    Take("KindStone");
    // The green stone is at index 1, behind the one taken before. The Ref shows whether its usual
    // orbital is really destroyed when the synergy replaces it, and not just left circling.
    const Ref<Object> usual = player->orbitals[1]->GetTransform();
    Grant(CustomSynergyType::WARD_UPGRADE_GREEN);
    RunFrames(2);
    EXPECT_FALSE(usual);
    EXPECT_FLOAT_EQ(player->orbitals[1]->GetOrbitalRadius(), 1.5f);
}

// Whatever its condition is, one of these is it.
TEST_F(OrbitalsTest, WispBecomesAGunForAWhile) {
    Take("Wisp");
    RunFrames(30);
    auto isGun = [this] { return player->CurrentGun()->PickupObjectId == 1099; };
    // Raises one event after another that could be the wisp's condition, and empties the current
    // gun as well. Infinite ammo has to be off for that, or the loss might not count.
    auto suffer = [this] {
        player->OnUsedBlank(player, 0);
        player->OnIgnited(player);
        player->OnPitfall();
        player->OnTableFlipped(nullptr);
        player->OnUsedPlayerItem(player, nullptr);
        player->healthHaver()->SetArmor(0);
        player->LostArmor();
        player->healthHaver()->OnDamaged(0.5f, 3, CoreDamageTypes::Electric, DamageCategory::Normal, {});
        player->CurrentGun()->LocalInfiniteAmmo = false;
        player->CurrentGun()->LoseAmmo(1000);
    };
    suffer();
    // The change isn't immediate. It is expected within 240 frames, and the gun lock must go
    // together with the gun 1000 frames later.
    EXPECT_FALSE(isGun());
    RunFrames(240);
    EXPECT_TRUE(isGun());
    EXPECT_TRUE(player->inventory->GunLocked.Value());
    RunFrames(1000);
    EXPECT_FALSE(isGun());
    EXPECT_FALSE(player->inventory->GunLocked.Value());

    // Who loses it can't keep its gun.
    player->CurrentGun()->GainAmmo(100);
    // suffer() has emptied the hero's gun, so it is refilled before it gets emptied a second time.
    RunFrames(2);
    suffer();
    RunFrames(240);
    EXPECT_TRUE(isGun());
    player->RemovePassiveItemAt(0);
    RunFrames(3);
    EXPECT_FALSE(isGun());
    EXPECT_FALSE(player->inventory->GunLocked.Value());
}

TEST_F(OrbitalsTest, BladesGrowWithKillsAndAreUsedUp) {
    Arm("Trefoil");
    Grant(CustomSynergyType::BLADE_RING);
    // Counts the blades by the name that Instantiate gives to copies of the prefab. The comparison
    // adds 1 or 0 to the count.
    auto blades = [] {
        int count = 0;
        for (const SpeculativeRigidbody* body : FindAll<SpeculativeRigidbody>())
            count += body->gameObject()->Name() == "Blade(Clone)";
        return count;
    };
    for (int i = 0; i < 3; ++i) {
        AIActor* enemy = Meet({8, 4}, 1);
        // 100 damage against 1 health kills for certain, and each of the three kills must add one
        // blade.
        enemy->healthHaver()->ApplyDamage(100, {}, "test");
        RunFrames(5);
    }
    EXPECT_EQ(blades(), 3);
    Ref<Projectile> bullet = MakeEnemyBullet({0, 3});
    RunFrames(60);
    EXPECT_FALSE(bullet);
    // A stopped bullet uses up one blade, 3 to 2. The two left are then spent on the enemy and
    // take at least 6 health together.
    EXPECT_EQ(blades(), 2);
    const AIActor* enemy = Meet({-3, 0}, 100);
    RunFrames(120);
    EXPECT_LE(enemy->healthHaver()->GetCurrentHealth(), 94);
    EXPECT_EQ(blades(), 0);
}

TEST_F(OrbitalsTest, SynergiesAnswerWhatTheHeroDoes) {
    // He stands still, and his next shot hits harder.
    Take("Belt");
    // Read after the belt is taken but before the synergy, so the factor of 1.5 is that of the
    // synergy alone.
    const float damage = Stat(PlayerStatsStatType::Damage);
    Grant(CustomSynergyType::DEEP_BREATH);
    RunFrames(150);
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::Damage), damage * 1.5f);
    player->specRigidbody()->Velocity = {3, 0};
    player->CustomEventSynergies.clear();

    // With this gun he flies, until he puts it away.
    Arm("Letterpress");
    Grant(CustomSynergyType::FREE_FLIGHT);
    EXPECT_TRUE(player->IsFlying());
    // The synergy stays in the list here. Changing the gun must be enough to end the flight.
    player->inventory->ChangeGun(1);
    RunFrames(3);
    EXPECT_FALSE(player->IsFlying());

    Arm("Hearthpipe");
    Grant(CustomSynergyType::PEBBLE_DASH);
    // No orbital item was taken in this test, so this one belongs to the synergy and has to vanish
    // with it.
    EXPECT_EQ(player->orbitals.size(), 1u);
    player->CustomEventSynergies.clear();
    RunFrames(3);
    EXPECT_TRUE(player->orbitals.empty());
}

TEST_F(OrbitalsTest, HatchlingUnfoldsBehindItsHead) {
    Take("Hatchling");
    RunFrames(120);
    auto* orbital = player->orbitals[0]->GetTransform();
    float reach = 0;
    // Each part is measured from the one before it, starting at the head. Three gaps of about 0.4
    // make a reach of 1.2, while parts all folded into the head would give 0.
    Vector2 before = orbital->Position();
    for (const char* name : {"Neck", "Middle", "Tail"}) {
        Vector2 place = orbital->Find(name)->Position();
        reach += Vector2::Distance(before, place);
        EXPECT_NEAR(Vector2::Distance(before, place), 0.4f, 0.1f) << name;
        before = place;
    }
    EXPECT_GT(reach, 1);
}

TEST_F(OrbitalsTest, SynergiesAnswerWhatHappensInTheFight) {
    const Ref<AIActor> enemy = Meet({-3, 0}, 100);
    auto pace = [&] { return enemy->LocalTimeScale; };
    Take("Hedgehog");
    Grant(CustomSynergyType::THIN_SKIN);
    // The synergy alone slows nobody. The hit does, to a quarter of the usual pace, and it wears
    // off within the next 300 frames.
    EXPECT_FLOAT_EQ(pace(), 1);
    Hurt();
    RunFrames(10);
    EXPECT_FLOAT_EQ(pace(), 0.25f);
    RunFrames(300);
    EXPECT_FLOAT_EQ(pace(), 1);

    Gun* kiln = Arm("Kilnheart");
    Grant(CustomSynergyType::COLD_RELOAD);
    // The event is raised directly with a full clip, which must not freeze. After 40 frames of
    // firing, Reload() has to succeed before the event is raised again, so that this time a real
    // reload is under way.
    kiln->OnReloadPressed(player, kiln, true);
    RunFrames(5);
    EXPECT_EQ(enemy->FreezeAmount, 0) << "its clip was full";
    InputFeed::MouseButton(0, true);
    RunFrames(40);
    InputFeed::MouseButton(0, false);
    RunFrames(5);
    ASSERT_TRUE(kiln->Reload());
    kiln->OnReloadPressed(player, kiln, true);
    RunFrames(20);
    EXPECT_GT(enemy->FreezeAmount, 0);

    // Whoever runs for long with this gun fires faster.
    Arm("Hearthpipe");
    Grant(CustomSynergyType::SECOND_WIND);
    const float rate = Stat(PlayerStatsStatType::RateOfFire);
    InputFeed::Key(KeyCode::A, true);
    RunFrames(60);
    // One key is released and the other pressed with no frame in between, so the hero runs for 135
    // frames without a pause, though he turns around.
    InputFeed::Key(KeyCode::A, false);
    InputFeed::Key(KeyCode::D, true);
    RunFrames(75);
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::RateOfFire), rate * 1.4f);
    InputFeed::Key(KeyCode::D, false);
    RunFrames(30);
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::RateOfFire), rate);
}

TEST_F(OrbitalsTest, MoonsExplodeAndBubblesBurst) {
    Take("PowderMoon");
    const SpeculativeRigidbody* moon = player->orbitals[0]->GetTransform()->GetComponent<SpeculativeRigidbody>();
    const AIActor* enemy = Meet({-3.5f, 0}, 100);
    // Waits until the moon meets the enemy, for at most 600 frames. The explosion switches its
    // body off instead of destroying it, which is why the pointer can be used again below.
    for (int i = 0; i < 600 && moon->IsEnabled(); ++i) RunFrames();
    RunFrames(10);
    EXPECT_FALSE(moon->IsEnabled());
    // The explosion takes 20 of the 100 health.
    EXPECT_FLOAT_EQ(enemy->healthHaver()->GetCurrentHealth(), 80);
    RunFrames(310);
    EXPECT_TRUE(moon->IsEnabled());
    EXPECT_NEAR(Place(0).Magnitude(), 3.5f, 0.15f);

    Take("Bubble");
    EXPECT_EQ(player->orbitals.size(), 2u);
    Hurt();
    RunFrames(2);
    // The hit bursts the bubble and takes its item too. The moon stays, so one of each is left.
    EXPECT_EQ(player->orbitals.size(), 1u);
    EXPECT_EQ(player->passiveItems.size(), 1u);

    Take("FairBubble");
    for (int i = 0; i < 2; ++i) MakeEnemyBullet(Place(1));  // both touch it in one frame
    RunFrames(3);
    // Two bullets may use up the bubble only once. A second removal would hit the moon's item and
    // leave none.
    EXPECT_EQ(player->orbitals.size(), 1u);
    EXPECT_EQ(player->passiveItems.size(), 1u);
}
