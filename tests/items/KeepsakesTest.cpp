/*
 * Hands passive items to the player, sets off what they react to, and compares stats, time scale,
 * health and inventory before and after. Items come in two ways: built bare from a class name, so
 * that a test can set fields before pickup, or copied from their prefab and picked up at once.
 * Many triggers are player events called directly, without a real hit, shot or fall. Frames then
 * have to run before the results that need time can be read. Time scale and several flags are
 * shared by the whole process, so tests often end by dropping the item and expecting the usual
 * values again.
 */
#include <gtest/gtest.h>

#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/scene/Members.h"
#include "items/IPlayerInteractable.h"
#include "items/PassiveItem.h"
#include "items/SimpleHealthBarController.h"
#include "items/active/DuctTapeItem.h"
#include "items/passive/SunglassesItem.h"
#include "items/passive/TableFlipItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "world/breakables/FlippableCover.h"
#include "world/explosions/Exploder.h"

// Passive items that change rolls, tables and time.
namespace {
class KeepsakesTest : public Arena {
protected:
    KeepsakesTest() : gun(player->CurrentGun()) { player->SetCurrentInputState(PlayerInputState::AllInput); }
    // The class is looked up by name at run time, so its header isn't needed. The name must be
    // registered, since the result is dereferenced at once, and the cast trusts that Item fits it.
    // The item isn't picked up yet.
    template <class Item = PassiveItem>
    Item* Make(std::string_view className) {
        return static_cast<Item*>(GameObject::Create("Item")->AddComponent(*Classes::Find(className)));
    }
    // As players find it.
    PassiveItem* Take(const std::string& name) {
        // The prefab brings its own field values, unlike Make, which starts from those of the
        // class.
        auto* item = GameObject::Instantiate(OrvikResources::Load("Items/" + name))->GetComponent<PassiveItem>();
        item->Pickup(player);
        return item;
    }
    // With 100 health, any loss reads as a plain number. The maximum is set first because the heal
    // fills up to it.
    AIActor* Meet(Vector2 offset) {
        AIActor* enemy = MakeEnemy(offset);
        enemy->healthHaver()->SetHealthMaximum(100);
        enemy->healthHaver()->FullHeal();
        return enemy;
    }
    // Returns only when the roll is over. A test that has to look at the player in the middle of a
    // roll starts it itself.
    void Roll(Vector2 direction) {
        player->StartBrindlecrest(direction);
        while (player->IsRizovOriving()) RunFrames();
    }
    float Stat(PlayerStatsStatType stat) const { return player->stats->GetStatValue(stat); }
    // Makes a shot that doesn't fly: its object is switched off, and the player's processing is
    // called by hand so that items can change it. Damage is set to 10 before that, so what they
    // add can be read from the result.
    Projectile* Shoot() {
        auto* shot = GameObject::Create("Shot")->AddComponent<Projectile>();
        shot->baseData.damage = 10;
        shot->gameObject()->SetActive(false);
        player->PostProcessProjectile(shot, 1);
        return shot;
    }
    // The table is copied straight from its prefab, so the test itself has to configure it for the
    // room and register it there. The offset counts from the player's centre.
    FlippableCover* PlaceTable(Vector2 offset) {
        Vector3 place = player->CenterPosition() + offset;
        auto* table =
            GameObject::Instantiate(OrvikResources::Load("Props/Table"), place)->GetComponent<FlippableCover>();
        table->ConfigureOnPlacement(player->CurrentRoom());
        player->CurrentRoom()->RegisterInteractable(table);
        RunFrames(2);
        return table;
    }
    void Flip(FlippableCover* table) {
        // The flipper is named before the flip, so that it counts as the player's own. The
        // direction is fixed to EAST, which the tests compare with.
        table->ForceSetFlipper(player);
        table->Flip(DungeonDataDirection::EAST);
    }

    // Held apart from the inventory, so tests can still ask about the gun after it was thrown,
    // broken or taken away.
    Ref<Gun> gun;
};

// Writes a field by its name, for items whose type isn't known here. A failed assertion leaves
// only this helper: the test is marked as failed but runs on.
void Set(Object* item, std::string_view field, AnyValue value) {
    ASSERT_TRUE(DataMember::Find(item->GetClass(), field).Set(item, value)) << field;
}
}  // namespace

// The damage bonus is a quarter, waits for a while after the roll, and is spent by a single shot.
TEST_F(KeepsakesTest, BoostOneShotAfterARoll) {
    PassiveItem* belt = Make("MachoBraceItem");
    belt->Pickup(player);
    const float usual = Stat(PlayerStatsStatType::Damage);
    Roll({1, 0});
    RunFrames(30);
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::Damage), usual * 1.25f);
    // The shot is never fired; its processing by the player is enough to use up the boost.
    Shoot();
    RunFrames(2);
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::Damage), usual);

    Roll({-1, 0});
    // After 30 frames the boost was still there, after 100 it must be gone without a shot.
    RunFrames(100);  // too late
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::Damage), usual);

    // It is taken away while the boost waits.
    Roll({1, 0});
    RunFrames(5);
    // The belt was picked up last, so it has the last index. Removing it has to take the pending
    // bonus back too, or the damage would stay raised for good.
    player->RemovePassiveItemAt(static_cast<int>(player->passiveItems.size()) - 1);
    RunFrames(3);
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::Damage), usual);
}

TEST_F(KeepsakesTest, SlowTimeForAnExplosionAndRestAfterwards) {
    auto* glasses = Make("SunglassesItem");
    glasses->Pickup(player);
    // Announces an explosion without making one, so nothing is hurt or moved.
    Exploder::OnExplosionTriggered();
    RunFrames(2);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 0.25f);
    EXPECT_TRUE(SunglassesItem::SunglassesActive);
    // By now the slow time has run out, but the glasses still rest, so the next explosion changes
    // nothing. Another 300 frames end the rest and the third one works again.
    RunFrames(180);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 1);
    Exploder::OnExplosionTriggered();
    RunFrames(2);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 1);
    RunFrames(300);
    Exploder::OnExplosionTriggered();
    RunFrames(2);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 0.25f);
    // Dropped while time is slow. Both the time scale and the static flag must be put back here,
    // as no item is left to do it later.
    player->DropPassiveItem(glasses);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 1);
    EXPECT_FALSE(SunglassesItem::SunglassesActive);
}

// Time nearly stops while the player stands and runs at full speed while he moves.
TEST_F(KeepsakesTest, LetTimeWaitForWhoStands) {
    PassiveItem* dial = Make("SuperhotItem");
    dial->Pickup(player);
    RunFrames(3);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 0.01f);
    // Started directly, since Roll would come back only after the roll, when he stands still
    // again.
    player->StartBrindlecrest({1, 0});
    RunFrames(2);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 1);
    player->DropPassiveItem(dial);
    RunFrames(2);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 1);
}

TEST_F(KeepsakesTest, HurtWhoIsNearEvenly) {
    PassiveItem* halo = Make("AuraItem");
    AIActor* enemies[] = {Meet({2.5f, 0}), Meet({12, 0})};
    // They must stay where they are, as the expected damage depends on the distance measured
    // below.
    for (AIActor* enemy : enemies) enemy->MovementSpeed = 0;
    // With this set, damage shrinks with distance instead of being the same across the whole
    // radius.
    Set(halo, "DamageFallsOffInRadius", true);
    halo->Pickup(player);
    float distance = Vector2::Distance(enemies[0]->CenterPosition(), player->CenterPosition());
    RunFrames(60);
    // Full damage is 5 over these 60 frames and the radius is 5. At a distance of 2.5 that leaves
    // 5 * (1 - 0.5) = 2.5. The tolerance allows for damage that comes in steps. The other enemy,
    // at 12, is out of reach.
    EXPECT_NEAR(100 - enemies[0]->healthHaver()->GetCurrentHealth(), 5 * (1 - distance / 5), 0.6f);
    EXPECT_EQ(enemies[1]->healthHaver()->GetCurrentHealth(), 100);
}

TEST_F(KeepsakesTest, ShareTheDamageOfOtherGuns) {
    PassiveItem* choir = Make("OurPowersCombinedItem");
    choir->Pickup(player);
    // Starts from the damage Shoot sets. Each other gun adds 2 percent of its first projectile's
    // damage, so one with 5 adds 0.1. The gun in hand is left out.
    float expected = 10;
    for (const Gun* other : player->inventory->AllGuns())
        if (other != gun) expected += 0.02f * other->DefaultModule()->projectiles[0]->baseData.damage;
    EXPECT_FLOAT_EQ(Shoot()->baseData.damage, expected);
}

// The switch is a static flag for each player. The item must turn on its owner's flag alone and
// turn it off when dropped.
TEST_F(KeepsakesTest, SwitchTheActiveReloadOn) {
    PassiveItem* cog = Make("CogOfBattleItem");
    cog->Pickup(player);
    EXPECT_TRUE(Gun::ActiveReloadActivated);
    EXPECT_FALSE(Gun::ActiveReloadActivatedPlayerTwo);
    player->DropPassiveItem(cog);
    EXPECT_FALSE(Gun::ActiveReloadActivated);
}

TEST_F(KeepsakesTest, CharmOneOfAtLeastTwo) {
    PassiveItem* chamber = Take("YellowChamber");
    // A chance above 1, so that no random draw can make the item fail.
    Set(chamber, "ChanceToHappen", 2.0f);
    Ref<AIActor> first = Meet({4, 0});
    player->OnEnteredCombat();
    // A lone enemy is left as it is, even though the chance is certain.
    EXPECT_FALSE(first->IgnoreForRoomClear);
    Ref<AIActor> second = Meet({-4, 0});
    player->OnEnteredCombat();
    // The two flags differ, so exactly one of the two was charmed. Which one is random, hence the
    // sorting that follows.
    ASSERT_NE(first->IgnoreForRoomClear, second->IgnoreForRoomClear);
    Ref<AIActor> friendly = first->IgnoreForRoomClear ? first : second;
    Ref<AIActor> enemy = first->IgnoreForRoomClear ? second : first;
    // With the last real enemy dead, the charmed one has to go as well. Its Ref turns false once
    // the object is destroyed.
    enemy->healthHaver()->ApplyDamage(1000, {}, "test");
    RunFrames(180);
    EXPECT_FALSE(friendly);  // eaten
}

TEST_F(KeepsakesTest, PutGunsTogetherAgain) {
    PassiveItem* grip = Take("Porcelain");
    // Two kinds of guns must survive a hit: those with endless ammunition, and those marked as not
    // to be saved. Each mark is tried alone and then cleared, so the third hit finds an ordinary
    // gun.
    gun->LocalInfiniteAmmo = true;
    player->OnReceivedDamage(player);
    EXPECT_TRUE(player->HasGun(gun->PickupObjectId));
    gun->LocalInfiniteAmmo = false;
    gun->PreventSaveSerialization = true;  // it is lent
    player->OnReceivedDamage(player);
    EXPECT_TRUE(player->HasGun(gun->PickupObjectId));
    gun->PreventSaveSerialization = false;
    int id = gun->PickupObjectId;
    // Merges another gun into this one and sets an odd ammunition count. Both must come back with
    // the mended gun, which shows that it isn't simply a new one.
    DuctTapeItem::DuctTapeGuns(As<Gun>(PickupObjectDatabase::GetById(80)), gun);
    gun->ammo = 17;
    player->OnReceivedDamage(player);
    EXPECT_FALSE(player->HasGun(id));
    RunFrames(120);

    // Compares the exact class, found by name. The pieces are held as Refs because they may be
    // destroyed while the list is in use.
    const auto findPieces = [] {
        std::vector<Ref<PickupObject>> pieces;
        for (PickupObject* pickup : FindAll<PickupObject>())
            if (&pickup->GetClass() == Classes::Find("FragileGunItemPiece")) pieces.emplace_back(pickup);
        return pieces;
    };
    const std::vector<Ref<PickupObject>> pieces = findPieces();
    ASSERT_LE(pieces.size(), 5u);
    // Dropping the item and taking it back must not make it forget the broken gun.
    player->DropPassiveItem(grip);
    grip->Pickup(player);
    // The gun must still be missing before each piece is taken, so the last piece alone brings it
    // back. Without pieces the loop does nothing and the assertion after it fails.
    for (PickupObject* piece : pieces) {
        EXPECT_FALSE(player->HasGun(id));
        piece->Pickup(player);
    }
    ASSERT_TRUE(player->HasGun(id));
    EXPECT_EQ(player->inventory->AllGuns().back()->ammo, 17);
    EXPECT_EQ(player->inventory->AllGuns().back()->DuctTapeMergedGunIDs, std::vector{80});

    // The used pieces still exist. They are removed so that the next search finds those of the
    // second gun alone.
    for (PickupObject* piece : pieces) piece->gameObject()->DestroyNow();
    player->inventory->AddGunToInventory(OrvikResources::Load<Gun>("Guns/LostGauntlet"), true);
    // Read after the gun was added, so it includes what the gun gave then. Mending it must not
    // give that a second time.
    const float armor = player->healthHaver()->Armor();
    player->OnReceivedDamage(player);
    RunFrames(120);
    for (PickupObject* piece : findPieces()) piece->Pickup(player);
    EXPECT_EQ(player->inventory->AllGuns().back()->Name(), "LostGauntlet");
    EXPECT_EQ(player->healthHaver()->Armor(), armor) << "which it gave when it was found";
}

// What people are paid for is no thing.
TEST_F(KeepsakesTest, TheGlassPurseBreaksWithAnyPurchase) {
    Take("GlassPurse");
    // No item is passed, so the purse must break without looking at what was bought.
    player->OnItemPurchased(player, nullptr);
    EXPECT_TRUE(player->passiveItems.empty());
}

TEST_F(KeepsakesTest, ShowHealthInUnits) {
    const auto* prefab = OrvikResources::Load("Items/HealthBar");
    AIActor* enemy = Meet({3, 0});
    auto* bar = GameObject::Instantiate(const_cast<GameObject*>(prefab))->GetComponent<SimpleHealthBarController>();
    bar->Initialize(enemy->specRigidbody(), enemy->healthHaver());
    enemy->healthHaver()->ForceSetCurrentHealth(50);
    RunFrames();
    // Bodies narrower than 1 still get a bar of width 1. At that width and with 50 of 100 health,
    // the three expected values are 1, 0.5 and -0.5.
    const float width = std::max(1.0f, enemy->specRigidbody()->UnitWidth());
    EXPECT_FLOAT_EQ(bar->bg->LocalScale().x, width);
    EXPECT_FLOAT_EQ(bar->fg->LocalScale().x, width / 2);
    EXPECT_FLOAT_EQ(bar->fg->LocalPosition().x, -width / 2);
}

TEST_F(KeepsakesTest, KnockTheDeadIntoTheLiving) {
    Take("Cue");
    AIActor* hit = Meet({-3, 0});
    AIActor* next = Meet({-6, 0.5f});
    // Enough health to outlive the blow, so that the damage can be read: 1000 - 800 = 200.
    next->healthHaver()->SetHealthMaximum(1000);
    next->healthHaver()->FullHeal();
    // Made after the item was taken, because the item gets to know a shot when the player
    // processes it.
    Projectile* shot = Shoot();
    shot->Direction = {-1, 0};
    // The enemy is killed first and the hit reported afterwards as a fatal one. The push goes
    // left, where the second enemy stands.
    hit->healthHaver()->ApplyDamage(1000, {-1, 0}, "test");
    shot->OnHitEnemy(shot, hit->specRigidbody(), true);
    EXPECT_EQ(shot->baseData.force, 0);
    RunFrames(60);
    EXPECT_EQ(next->healthHaver()->GetCurrentHealth(), 800);
}

TEST_F(KeepsakesTest, LetThrownGunsComeBackOrExplode) {
    // The gun leaves the inventory before it is thrown. In flight it hangs below a projectile,
    // which is what this returns. The gun is read at each call, so the reassignment further down
    // counts for the second throw.
    auto throwGun = [&] {
        player->inventory->RemoveGunFromInventory(gun);
        gun->ThrowGun();
        return gun->gameObject()->GetComponentInParent<Projectile>();
    };
    PassiveItem* lanyard = Take("Lanyard");
    throwGun();
    // Early on the gun must be well away, so that its being near later means it came back and
    // didn't just drop at his feet.
    RunFrames(30);
    EXPECT_GT(Vector2::Distance(gun->transform()->Position(), center), 3);
    RunFrames(400);
    EXPECT_LT(Vector2::Distance(gun->transform()->Position(), center), 2);

    player->DropPassiveItem(lanyard);
    gun->Pickup(player);
    ASSERT_TRUE(player->CurrentGun());
    // Taken from the hand again, so that the second throw uses what the player holds after the
    // pickup.
    gun = player->CurrentGun();
    Take("Goodbye");
    const auto* explosive = throwGun()->GetComponent<ExplosiveModifier>();
    ASSERT_TRUE(explosive);
    // The explosion must not hurt the one who threw the gun.
    EXPECT_EQ(explosive->explosionData->damageToPlayer, 0);
}

TEST_F(KeepsakesTest, RewardWhoKeepsRunning) {
    PassiveItem* barrel = Make("ThrownGunPassiveItem");
    // These are set before the pickup, so the item has its condition, time and flag from the
    // start.
    Set(barrel, "HasFlagContingentMomentum", true);
    Set(barrel, "TimeInMotion", 0.5f);
    Set(barrel, "RequiredFlag", static_cast<int>(TombrelFlags::FLAG_ROLLED_BARREL_INTO_FIREPLACE));
    const float usual = Stat(PlayerStatsStatType::BrindlecrestDamage);
    // Runs right and left by turns of 15 frames, so the player keeps moving but stays near his
    // place. Frames 0 to 14 go right, 15 to 29 left. Turning round must not count as standing
    // still.
    auto run = [&](int frames) {
        player->usingForcedInput = true;
        for (int i = 0; i < frames; ++i) {
            player->forcedInput = {i / 15 % 2 == 0 ? 1.0f : -1.0f, 0};
            RunFrames();
        }
    };
    barrel->Pickup(player);
    run(60);
    EXPECT_EQ(Stat(PlayerStatsStatType::BrindlecrestDamage), usual);  // without the flag
    EXPECT_TRUE(player->ReceivesTouchDamage());
    player->DropPassiveItem(barrel);

    // The flag is set while the item isn't worn, then the same run is made again. Now it must give
    // 100 more roll damage and protection from touch.
    GameStatsManager::Instance()->SetFlag(TombrelFlags::FLAG_ROLLED_BARREL_INTO_FIREPLACE, true);
    barrel->Pickup(player);
    run(60);
    EXPECT_EQ(Stat(PlayerStatsStatType::BrindlecrestDamage), usual + 100);
    EXPECT_FALSE(player->ReceivesTouchDamage());
    // Standing for a few frames is enough to lose the bonus.
    player->forcedInput = {};
    RunFrames(10);
    EXPECT_EQ(Stat(PlayerStatsStatType::BrindlecrestDamage), usual);
    player->DropPassiveItem(barrel);
    EXPECT_TRUE(player->ReceivesTouchDamage());
}

TEST_F(KeepsakesTest, AreGivenOnce) {
    // Builds the giver from a text template: an existing prefab with one component added.
    GameObject* plinth = GameObject::Instantiate(
        LoadTemplate("{from: Items/Plinth, components: [BasicInteractItemGiver: {pickupIdToGive: 1341}]}"),
        center + Vector2(-2, 0));
    RunFrames(2);
    auto* fixture = plinth->GetComponent<IPlayerInteractable>();
    // The second time must give nothing, so the list below holds one item.
    for (int i = 0; i < 2; ++i) fixture->Interact(player);
    ASSERT_EQ(player->additionalItems.size(), 1u);
    EXPECT_EQ(player->additionalItems[0]->PickupObjectId, 1341);
}

// --- Tables ---

TEST_F(KeepsakesTest, FlipTheOtherTablesToo) {
    Take("Cloth");
    Take("Tips");
    FlippableCover* tables[] = {PlaceTable({3, 2}), PlaceTable({3, -3}), PlaceTable({-4, 2}), PlaceTable({-4, -3})};
    // One table refuses to be flipped. The other can't go EAST like the first, so it must choose
    // another direction and still flip.
    tables[2]->flipStyle = FlippableCover::FlipStyle::NO_FLIPS;
    tables[3]->flipStyle = FlippableCover::FlipStyle::ONLY_FLIPS_UP_DOWN;
    int coins = player->carriedConsumables.Currency();
    Flip(tables[0]);
    RunFrames(120);
    EXPECT_TRUE(tables[1]->IsFlipped());
    EXPECT_EQ(tables[1]->DirectionFlipped(), DungeonDataDirection::EAST);
    EXPECT_FALSE(tables[2]->IsFlipped());
    EXPECT_TRUE(tables[3]->IsFlipped());
    EXPECT_NE(tables[3]->DirectionFlipped(), DungeonDataDirection::EAST);
    RunFrames(120);
    // The count may stay the same, so the check asks only that flipping costs nothing.
    EXPECT_GE(player->carriedConsumables.Currency(), coins);
}

TEST_F(KeepsakesTest, LengthenWhatTablesGive) {
    auto* item = Make<TableFlipItem>("TableFlipItem");
    item->TableGivesRage = item->AddsModuleCopies = item->TableSlowsTime = item->TableTriggersBlankEffect = true;
    item->Pickup(player);
    const float usual = Stat(PlayerStatsStatType::Damage);
    // A gun without a volley counts as having one module.
    const size_t modules = gun->Volley() ? gun->Volley()->projectiles.size() : 1;
    FlippableCover* tables[] = {PlaceTable({3, 2}), PlaceTable({3, -3}), PlaceTable({-4, 2})};
    // Three flips with no frame between them, so the later ones meet effects that already run.
    // They may add time but not strength: damage is doubled once, not three times, and a gun with
    // one module ends with 2, not 4 or 8.
    for (FlippableCover* table : tables) Flip(table);
    EXPECT_TRUE(TableFlipItem::doingBlankEffect);
    EXPECT_FLOAT_EQ(TableFlipItem::AdditionalTableFlipSlowTime, 6);
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::Damage), usual * 2);
    EXPECT_EQ(gun->Volley()->projectiles.size(), modules * 2);
    // The copies follow the original modules, so this index is the first copy.
    EXPECT_FLOAT_EQ(gun->Volley()->projectiles[modules]->angleFromAim, -5);
    RunFrames(60);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 0.5f);
    EXPECT_FALSE(TableFlipItem::doingBlankEffect);
    // Dropped while time is still slow. What has begun must run out by itself and leave time,
    // damage and modules as they were.
    player->DropPassiveItem(item);
    RunFrames(1000);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 1);
    EXPECT_FLOAT_EQ(Stat(PlayerStatsStatType::Damage), usual);
    EXPECT_EQ(gun->Volley()->projectiles.size(), modules);
}

TEST_F(KeepsakesTest, LetTablesFly) {
    Take("Leg");
    Ref<FlippableCover> table = PlaceTable({2, 1});
    // A Ref can still be asked after the object is destroyed, which is how the test sees that the
    // table is gone.
    Ref<GameObject> object = table->gameObject();
    Flip(table);
    RunFrames(400);
    EXPECT_FALSE(object);
}

// --- Rolls ---

TEST_F(KeepsakesTest, FireBackwardsWithPauses) {
    struct Case {
        const char* item;
        size_t shots;
    };
    // Both items must pass the same checks. Each is dropped at the end of its round, so the next
    // works alone.
    for (const Case& c : {Case{"Spurs", 5}, Case{"Backfire", 5}}) {
        SCOPED_TRACE(c.item);
        PassiveItem* item = Take(c.item);
        auto countShots = [&] {
            int count = 0;
            for (const Projectile* shot : FindAll<Projectile>())
                if (shot->Owner() == player) ++count;
            return count;
        };
        // Shots still flying from the round before are counted here and subtracted below.
        int before = countShots();
        player->OnRollStarted(player, {1, 0});
        EXPECT_EQ(countShots() - before, static_cast<int>(c.shots));
        // The roll goes right, so the shots must point left.
        for (const Projectile* shot : FindAll<Projectile>())
            if (shot->Owner() == player) EXPECT_LT(shot->transform()->Right().x, 0);
        // A second roll at once must fire nothing, as the item needs a pause.
        player->OnRollStarted(player, {1, 0});
        EXPECT_EQ(countShots() - before, static_cast<int>(c.shots));
        player->DropPassiveItem(item);
        RunFrames(150);
    }
}

// The event is asked each frame whether the player falls, and the item answers no for about 120
// frames.
TEST_F(KeepsakesTest, HoverOverPitsForAWhile) {
    PassiveItem* boards = Take("Boards");
    bool falls = false;
    int frames = 0;
    // The counter still goes up after the call that answers yes. If the call at 119 does, the loop
    // ends with 120, the number of calls made. The limit of 200 ends it if he never falls.
    for (; !falls && frames < 200; ++frames) {
        falls = player->OnAboutToFall(false);
        if (frames == 60) {
            RunFrames();
            EXPECT_FALSE(player->healthHaver()->IsVulnerable());
            continue;
        }
        RunFrames();
    }
    EXPECT_NEAR(frames, 120, 2);
    // A few frames without the question end the protection and let him hover anew, so the next
    // answer is no again.
    RunFrames(3);
    EXPECT_TRUE(player->healthHaver()->IsVulnerable());
    EXPECT_FALSE(player->OnAboutToFall(false));
    RunFrames();
    player->DropPassiveItem(boards);
    // Dropped just after a new hover began. The item must take its handler off the event and leave
    // no protection behind.
    EXPECT_TRUE(player->OnAboutToFall.IsEmpty());
    EXPECT_TRUE(player->healthHaver()->IsVulnerable());
}

TEST_F(KeepsakesTest, FlyWhileWingsAreWorn) {
    for (const char* name : {"Wings", "WaxWings", "Throne"}) {
        PassiveItem* wings = Take(name);
        EXPECT_TRUE(player->IsFlying()) << name;
        // After a roll the player must be visible again, wings or not.
        Roll({0, 1});
        RunFrames(2);
        EXPECT_TRUE(player->IsVisible()) << name;
        player->DropPassiveItem(wings);
        EXPECT_FALSE(player->IsFlying()) << name;
    }
}
