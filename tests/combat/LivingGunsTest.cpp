/*
 * Plays guns with special behaviour in a fighting arena and checks how they change form, what they
 * do to ammunition and health, and how their shots act. A test mostly gets its gun through Give,
 * works it by shots, reload presses or kills, lets frames run, and reads the outcome from
 * animation names, ammunition or health. Objects that may vanish on the way are held in a Ref,
 * which turns false once they are gone. Statistics and input are shared state, so tests compare
 * with a value read beforehand or put them back.
 */
#include "Arena.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LentGun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/MimicGunController.h"
#include "combat/modifiers/ZedozevoviController.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Resources.h"
#include "engine/core/Value.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "items/PassiveItem.h"
#include "items/active/DuctTapeItem.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/MidGamePlayerData.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "world/debris/DebrisObject.h"

// The guns of the cabinet, as players find them.
class LivingGunsTest : public Arena {
protected:
    // The database holds prefabs, so callers must work with the gun returned by the inventory.
    // Three frames let its components start before a test looks at it.
    Gun* Give(int id) const {
        Gun* gun = player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
        RunFrames(3);
        return gun;
    }
    // Reads the id from the prefab, so tests can name a gun without repeating its number.
    static int IdOf(const std::string& name) {
        return OrvikResources::Load("Guns/" + name)->GetComponent<Gun>()->PickupObjectId;
    }
    // The name of the idle animation tells which form a gun has taken.
    static std::string PictureOf(const Gun* gun) { return gun->idleAnimation; }
    // The damage is far above an enemy's health, and the player is named as its source so that the
    // kill counts as his. Two frames let the death take effect.
    void Kill(AIActor* enemy) const {
        enemy->healthHaver()->ApplyDamage(1000, {}, player);
        RunFrames(2);
    }
    static float HealthOf(const AIActor* enemy) { return enemy->healthHaver()->GetCurrentHealth(); }
    // Does what the reload key does: tries to reload, then tells the gun's listeners. With a full
    // clip there is nothing to reload, and the press can serve the gun's special behaviour.
    void Press(Gun* gun) const {
        gun->Reload();
        gun->OnReloadPressed(player, gun, true);
    }
};

// --- Growth ---

TEST_F(LivingGunsTest, ExperienceMakesLevels) {
    struct Case {
        int experience, tier, level;
    };
    // A reference into the statistics, so that each assignment changes what the controller reads.
    int& experience = GameStatsManager::Instance()->CurrentAccumulatedZedozevoviExperience;
    // The cases stand on both sides of a border: 799 is still tier 0 and level 19, 800 is tier 1
    // and level 20. From 7500 on, both stay at their highest, 5 and 60.
    for (const Case& c : {Case{0, 0, 10}, {799, 0, 19}, {800, 1, 20}, {7499, 4, 59}, {7500, 5, 60}, {99999, 5, 60}}) {
        experience = c.experience;
        EXPECT_EQ(ZedozevoviController::GetCurrentTier(), c.tier) << c.experience;
        EXPECT_EQ(ZedozevoviController::GetCurrentLevel(), c.level) << c.experience;
    }
    experience = 799;
    Gun* gun = Give(1017);
    EXPECT_EQ(PictureOf(gun), "idle_apprentice_1");
    Kill(MakeEnemy({4, 4}));  // of 15
    // The kill brings 2, and 799 + 2 = 801 passes the border at 800, so the picture changes with
    // it.
    EXPECT_EQ(experience, 801);
    EXPECT_EQ(PictureOf(gun), "idle_apprentice_2");
    // The statistics outlive the gun, so the experience is put back for whatever comes next.
    experience = 0;
}

TEST_F(LivingGunsTest, NewKindsLetItEvolve) {
    Gun* gun = Give(1023);
    // The enemies are alike, and the id written over each makes it count as a kind of its own.
    auto killKind = [&](const std::string& guid) {
        AIActor* enemy = MakeEnemy({4, 4});
        enemy->EnemyGuid = guid;
        Kill(enemy);
    };
    gun->ammo = 10;
    // Four kills, but only two kinds. The third kind, not the fifth kill, brings the next form and
    // fills the gun.
    for (const char* kind : {"a", "b", "b", "a"}) killKind(kind);
    EXPECT_EQ(PictureOf(gun), "idle_frog_1");
    killKind("c");
    EXPECT_EQ(PictureOf(gun), "idle_frog_2");
    EXPECT_EQ(gun->ammo, gun->AdjustedMaxAmmo());

    // The synergy lends a further form as long as it lasts, and without it the gun falls back to
    // what its kills have earned.
    player->CustomEventSynergies = {CustomSynergyType::POWERHOUSE_OF_THE_CELL};
    gun->ammo = 10;
    RunFrames(2);
    EXPECT_EQ(PictureOf(gun), "idle_frog_3");
    player->CustomEventSynergies.clear();
    RunFrames(2);
    EXPECT_EQ(PictureOf(gun), "idle_frog_2");
    EXPECT_LE(gun->ammo, 20) << "only kills fill it";

    std::vector<Value> saved;
    // A new gun would begin with the first form, so the second one can only come from the saved
    // values.
    gun->MidGameSerialize(saved);
    player->inventory->DestroyGun(gun);
    gun = Give(1023);
    gun->MidGameDeserialize(saved);
    RunFrames(2);
    EXPECT_EQ(PictureOf(gun), "idle_frog_2");
}

TEST_F(LivingGunsTest, WoundsEndTheStreak) {
    Gun* gun = Give(1029);
    for (int kills = 1; kills <= 16; ++kills) {
        Kill(MakeEnemy({4, 4}));
        // The sixth kill in a row brings tier 1 and the sixteenth tier 2.
        EXPECT_EQ(gun->CurrentStrengthTier(), kills > 15 ? 2 : kills > 5 ? 1 : 0) << kills;
    }
    // Even half a heart sets the streak to nothing. The kill after it is the first of a new
    // streak, which isn't enough for a tier.
    player->healthHaver()->ApplyDamage(0.5f, {}, "test");
    EXPECT_EQ(gun->CurrentStrengthTier(), 0);
    Kill(MakeEnemy({4, 4}));
    EXPECT_EQ(gun->CurrentStrengthTier(), 0);
    gun->ammo = 10;  // less than the other tiers' clips hold
    gun->SetClipShotsRemaining(0);
    EXPECT_TRUE(gun->Reload());
}

// --- Other forms ---

TEST_F(LivingGunsTest, TheLodgerHasKeysToMasteredFloors) {
    using enum GlobalDungeonDataValidTilesets;
    // Writing through this reference puts the player on another floor without building one.
    GlobalDungeonDataValidTilesets& floor = GameManager::Instance()->Dungeon()->tileIndices.tilesetId;
    floor = TOMBREL;
    Gun* gun = Give(1030);
    EXPECT_EQ(PictureOf(gun), "idle_lodger_tombrel");
    // Without a token there is no other form to turn to, so the press leaves the picture as it is.
    Press(gun);
    EXPECT_EQ(PictureOf(gun), "idle_lodger_tombrel");
    // Plain items with the right ids do for tokens, placed straight in the player's list.
    for (int token : {GlobalItemIds::MasteryToken_Mines, GlobalItemIds::MasteryToken_Forge}) {
        auto* item = GameObject::Create("Token")->AddComponent<PassiveItem>();
        item->PickupObjectId = token;
        player->passiveItems.emplace_back(item);
    }
    // The presses go round: the two forms that tokens opened, then back to the form of the floor.
    for (const char* form : {"mines", "forge", "tombrel"}) {
        Press(gun);
        EXPECT_EQ(PictureOf(gun), Format("idle_lodger_{0}", form));
    }
    // With shots missing from the clip, the press is used up by the reload and the form must stay.
    gun->SetClipShotsRemaining(2);
    Press(gun);  // reloads
    EXPECT_EQ(PictureOf(gun), "idle_lodger_tombrel");
    // A change of floor brings the new floor's form without a press.
    floor = WESTVREL;
    RunFrames(2);
    EXPECT_EQ(PictureOf(gun), "idle_lodger_castle");
}

TEST_F(LivingGunsTest, CandlesBurnDown) {
    Gun* gun = Give(1040);
    struct Case {
        float share;
        int form;
    };
    // The first border lies between 0.7 and 0.6 of the ammunition, the second between 0.3 and 0.2.
    // The last case goes from form 3 back to 1, so a candle grows again when it is filled.
    for (const Case& c : {Case{0.7f, 1}, {0.6f, 2}, {0.3f, 2}, {0.2f, 3}, {1, 1}}) {
        gun->ammo = static_cast<int>(static_cast<float>(gun->maxAmmo) * c.share);
        // The field is written directly, so the change has to be announced by hand.
        gun->OnAmmoChanged(player, gun);
        EXPECT_EQ(PictureOf(gun), Format("idle_candle_{0}", c.form)) << c.share;
    }
}

TEST_F(LivingGunsTest, PumpingMakesShotsStronger) {
    Gun* gun = Give(1043);
    gun->damageModifier = 0;
    // Returns how many times its base damage a shot does after so many presses. The clip must have
    // room, or the first press starts no reload. Ending the reload and clearing the cooldowns lets
    // the shot leave at once.
    auto damage = [&](int presses) {
        gun->SetClipShotsRemaining(2);
        for (int i = 0; i < presses; ++i) Press(gun);
        gun->ForceImmediateReload();
        RunFrames(2);
        gun->ClearCooldowns();
        gun->Attack();
        float result = gun->LastProjectile->baseData.damage / gun->LastProjectile->GetCachedBaseDamage();
        gun->CeaseAttack();
        RunFrames(20);
        return result;
    };
    // Each press adds a tenth, counting the one that starts the reload: 1.1, 1.3 and 1.5.
    for (int presses : {1, 3, 5})
        EXPECT_NEAR(damage(presses), 1 + 0.1f * static_cast<float>(presses), 0.01f) << presses;
    // Ten presses don't give 2 but 1.75, and another projectile with it.
    EXPECT_NEAR(damage(10), 1.75f, 0.01f);
    EXPECT_TRUE(gun->LastProjectile->Name().starts_with("Blaze"));
}

// --- The mimic ---

TEST_F(LivingGunsTest, MimicsLetGoWhenTheyHaveHadEnough) {
    // The mimic must come in without pushing out the gun it took, which is still owned afterwards.
    player->inventory->maxGuns = 2;
    Gun* taken = Give(1001);
    taken->gameObject()->AddComponent<MimicGunMimicModifier>();
    RunFrames(2);
    Ref<Gun> mimic = player->CurrentGun();
    ASSERT_EQ(mimic->PickupObjectId, GlobalItemIds::GunMimicID);
    EXPECT_TRUE(player->HasGun(1001));
    // The mimic holds the lock, so this change must do nothing.
    player->ChangeGun(1);
    EXPECT_EQ(player->CurrentGun(), mimic);

    // An empty mimic fills itself, so running dry is no way to be rid of it.
    mimic->ammo = 0;
    RunFrames(2);
    EXPECT_EQ(mimic->ammo, mimic->AdjustedMaxAmmo());
    // The damage dealt is added up: 299 isn't enough, and 1 more makes the 300 at which it lets
    // go. The taken gun then comes back to hand and the lock is lifted.
    player->OnDealtDamage(player, 299);
    RunFrames(60);
    EXPECT_EQ(player->CurrentGun(), mimic);
    player->OnDealtDamage(player, 1);
    RunFrames(60);
    EXPECT_FALSE(mimic);
    EXPECT_EQ(player->CurrentGun(), taken);
    EXPECT_FALSE(player->inventory->GunLocked.Value());
}

TEST_F(LivingGunsTest, MimicsMakeWayForAGunThatIsLent) {
    Gun* taken = Give(1001);
    taken->gameObject()->AddComponent<MimicGunMimicModifier>();
    RunFrames(2);
    ASSERT_EQ(player->CurrentGun()->PickupObjectId, GlobalItemIds::GunMimicID);
    // The mimic in hand keeps the guns locked. Lending has to remove both it and its lock, or the
    // lent gun would never reach the hand.
    const Gun* lent = LentGun::Give(*player->inventory, As<Gun>(PickupObjectDatabase::GetById(1002)));
    ASSERT_TRUE(lent);
    EXPECT_EQ(player->CurrentGun(), lent);
    EXPECT_FALSE(player->HasGun(GlobalItemIds::GunMimicID) || player->inventory->GunLocked.Value());
}

TEST_F(LivingGunsTest, TheGalleryTakesItsGunBack) {
    // The statistic may already hold shots, so the end is measured against this value.
    float fired = GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::REVADERIZI_SHOTS_FIRED);
    Give(1001);
    const Gun* held = player->inventory->AllGuns().front();
    // The gun in hand is now the first in the list and not the last one added, so the check at the
    // end shows that the player gets back what he held.
    player->ChangeToGunSlot(0);
    Gun* gun = Give(GlobalItemIds::ViveviVezuriChallengeGun);
    // With a single round, one shot empties the gun and ends the challenge.
    gun->ammo = 1;
    gun->Attack();
    RunFrames(3);
    EXPECT_EQ(player->CurrentGun(), held);
    EXPECT_FALSE(player->HasGun(GlobalItemIds::ViveviVezuriChallengeGun));
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::REVADERIZI_SHOTS_FIRED), fired + 1);
}

// --- What happens to others ---

TEST_F(LivingGunsTest, WhatALuckyBagHoldsIsDrawnOnce) {
    Gun* bag = Give(IdOf("LuckyBag"));
    bag->ammo = 3;
    // Read after the gun was given, when its values have been drawn. From here on they must not
    // change.
    const int most = bag->maxAmmo, damage = bag->damageModifier;
    const auto isSame = [&](const Gun* gun) {
        return gun->ammo == 3 && gun->maxAmmo == most && gun->damageModifier == damage;
    };
    for (int i = 0; i < 3; ++i) {
        DebrisObject* dropped = player->ForceDropGun(bag);
        RunFrames(3);
        dropped->gameObject()->GetComponentInChildren<Gun>()->Pickup(player);
        // Picking up leaves a copy in the inventory, so the old pointer is replaced by the last
        // gun in the list before anything is compared.
        bag = player->inventory->AllGuns().back();
        EXPECT_TRUE(isSame(bag));
    }
    const MidGameGunData saved(bag);
    player->inventory->DestroyGun(bag);
    bag = Give(IdOf("LuckyBag"));
    // The new bag has drawn values of its own, which the saved ones must replace.
    saved.ApplyTo(bag);
    EXPECT_TRUE(isSame(bag));

    // Also where it lay when the run was left.
    player->inventory->DestroyGun(bag);
    auto* lying =
        GameObject::Instantiate(PickupObjectDatabase::GetById(IdOf("LuckyBag"))->gameObject())->GetComponent<Gun>();
    // Here the values are restored before the gun is picked up, and picking it up must not draw
    // again.
    saved.ApplyTo(lying);
    lying->Pickup(player);
    EXPECT_TRUE(isSame(player->inventory->AllGuns().back()));
}

TEST_F(LivingGunsTest, ABirdCostsDamageAndNothingElse) {
    Gun* clock = Give(IdOf("CuckooClock"));
    // Twelve birds are more than the ten rounds the clock has, so this would stop early if a bird
    // cost ammunition.
    for (int bird = 0; bird < 12; ++bird) {
        const Ref<Projectile> last = clock->LastProjectile;
        clock->Attack();
        RunFrames(2);
        ASSERT_NE(clock->LastProjectile, last) << bird;
        clock->CeaseAttack();
        // Neither the reload nor two seconds of waiting bring the bird back, as the cooldown
        // counts damage, not time.
        clock->Reload();
        RunFrames(120);
        EXPECT_GT(clock->RemainingActiveCooldownAmount(), 0);
        player->ChangeGun(1);  // others earn it
        // The damage counts for the clock although another gun is in hand, and 1000 is enough to
        // make it ready again.
        clock->ApplyActiveCooldownDamage(player, 1000);
        player->ChangeGun(-1);
        RunFrames(2);
    }
}

TEST_F(LivingGunsTest, WhatIsTapedOntoTheClockFiresWithTheBird) {
    Gun* clock = Give(IdOf("CuckooClock"));
    Gun* can = As<Gun>(PickupObjectDatabase::GetById(IdOf("WateringCan")));
    // Both amounts are read before the taping, which adds the can's rounds to the clock's.
    const int ammo = clock->ammo + can->ammo;
    DuctTapeItem::DuctTapeGuns(can, clock);
    EXPECT_EQ(clock->ammo, ammo) << "else its own ten rounds would be the last";
    player->stats->RecalculateStats(player);
    clock->Attack();
    clock->CeaseAttack();
    RunFrames();
    EXPECT_EQ(StaticReferenceManager::AllProjectiles().size(), 6) << "the bird, and three of the can, two with a twin";
    // Three seconds would do for an ordinary cooldown. The taped modules must not fire on their
    // own while the bird is still to be earned.
    RunFrames(180);
    EXPECT_EQ(clock->Attack(), Gun::AttackResult::OnCooldown) << "all wait until the next bird is earned";
}

TEST_F(LivingGunsTest, TapeHoldsOnceWhateverComesAndGoes) {
    Gun* can = Give(IdOf("WateringCan"));
    DuctTapeItem::DuctTapeGuns(As<Gun>(PickupObjectDatabase::GetById(IdOf("CuckooClock"))), can);
    // Whoever takes it up again gets a copy.
    can->DropGun(0)->gameObject()->GetComponentInChildren<Gun>()->Pickup(player);
    // The gun picked up is another object, so the pointer is fetched again.
    can = player->CurrentGun();
    for (int i = 0; i < 2; ++i) {
        player->CustomEventSynergies = {CustomSynergyType::BUBBLE_BUSTER};
        RunFrames(3);
        player->CustomEventSynergies.clear();
        RunFrames(3);
        // Each coming and going of the synergy may change the volley. The taped module must
        // neither get lost nor be added again, so the count stays at 1 in both rounds.
        EXPECT_EQ(std::ranges::count_if(can->rawVolley->projectiles, &ProjectileModule::IsDuctTapeModule), 1) << i;
    }
}

TEST_F(LivingGunsTest, GreaseLastsForTwelveShotsOfAnyGun) {
    auto* tin = OrvikResources::Load("Items/TallowTin")->GetComponent<PlayerItem>();
    // The variable first holds the prefab and from here on the player's own item, which is the one
    // that can be used.
    tin = As<PlayerItem>(LootEngine::GivePrefabToPlayer(tin->gameObject(), player));
    RunFrames(2);
    for (const char* name : {"Shardcaster", "CuckooClock"}) {
        Gun* gun = Give(IdOf(name));
        float destroyTime = 0;
        tin->Use(player, destroyTime);
        tin->ClearCooldowns();
        // Fires one shot and returns its damage. Cooldown and clip are reset before each, so that
        // thirteen shots in a row all leave.
        const auto damage = [gun] {
            gun->ClearCooldowns();
            gun->ForceImmediateReload();
            gun->Attack();
            gun->CeaseAttack();
            return gun->LastProjectile->baseData.damage;
        };
        const float greased = damage();
        // The shot above was the first, these are the other eleven. The thirteenth does half as
        // much, which shows that the grease doubles the damage and then ends.
        for (int shot = 2; shot <= 12; ++shot) EXPECT_EQ(damage(), greased) << name << shot;
        EXPECT_EQ(damage(), greased / 2) << name;
    }
    Give(IdOf("Beaconet"));
    EXPECT_FALSE(tin->CanBeUsed(player)) << "a ray has no shots";
}

// It would break what he has won, and fill the gun.
TEST_F(LivingGunsTest, TheMuleKicksAgainOnlyWhereSomebodyIs) {
    Gun* mule = Give(IdOf("Mule"));
    // Counts shots by watching for a new last projectile in each frame. The exchange stores the
    // present one and returns the one of the frame before, and the two differ once per shot. It
    // starts empty, so the shot from the trigger counts as well.
    const auto shotsAfter = [&](int frames) {
        mule->Attack();
        mule->CeaseAttack();
        int shots = 0;
        for (Ref<Projectile> last; frames-- > 0; RunFrames())
            if (std::exchange(last, mule->LastProjectile) != mule->LastProjectile) ++shots;
        return shots;
    };
    // In an empty room the mule fires once in four seconds and its ammunition stays full.
    EXPECT_EQ(shotsAfter(240), 1);
    EXPECT_EQ(mule->ammo, mule->maxAmmo);
    MakeEnemy({-3, -4});
    ASSERT_TRUE(player->IsInCombat());
    // With an enemy present the further shots come by themselves, and all of them together cost a
    // single round.
    EXPECT_GT(shotsAfter(240), 2);
    EXPECT_EQ(mule->ammo, mule->maxAmmo - 1);
}

TEST_F(LivingGunsTest, SkullsGiveBloodBack) {
    Gun* gun = Give(1044);
    // The list can hold entries whose object is gone, so each is tested before its name is read.
    // An empty Ref means that no skull lies about.
    auto findSkull = [] {
        for (const Ref<DebrisObject>& debris : StaticReferenceManager::AllDebris)
            if (debris && debris->Name().starts_with("Skull")) return debris;
        return Ref<DebrisObject>();
    };
    player->healthHaver()->ApplyDamage(1, {}, "test");
    EXPECT_EQ(gun->ammo, 130);
    RunFrames(90);
    ASSERT_TRUE(findSkull());
    // Read after the wound, so that the half heart gained later stands out.
    float health = player->healthHaver()->GetCurrentHealth();
    // Puts the player three units left of the skull, from where the key leads him over it. The
    // body has to be set up again because only the transform was moved.
    player->transform()->SetPosition(findSkull()->transform()->Position() - Vector3(3, 0.25f, 0));
    player->specRigidbody()->Reinitialize();
    player->SetCurrentInputState(PlayerInputState::AllInput);
    InputFeed::Key(KeyCode::D, true);
    RunFrames(30);
    InputFeed::Key(KeyCode::D, false);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health + 0.5f);
    RunFrames(60);
    EXPECT_FALSE(findSkull());
}

TEST_F(LivingGunsTest, SoulsAreLetLooseOnTheRoom) {
    Gun* gun = Give(1045);
    AIActor *victim = MakeEnemy({4, 4}), *other = MakeEnemy({-4, 4});
    // Enough health to live through the blow, so that its strength can be read.
    other->healthHaver()->SetHealthMaximum(100);
    // Nothing has been gathered yet, so this press must harm nobody.
    Press(gun);
    RunFrames(2);
    EXPECT_EQ(HealthOf(other), 100);
    // Three hits of 5 gather 15, which is what the other enemy loses later: 100 - 15 = 85.
    for (int i = 0; i < 3; ++i) victim->healthHaver()->ApplyDamage(5, {}, player);
    EXPECT_EQ(PictureOf(gun), "life_orb_full_idle");
    const MidGameGunData saved(gun);
    player->inventory->DestroyAllGuns();
    gun = Give(1045);
    saved.ApplyTo(gun);  // the run goes on
    RunFrames(2);
    EXPECT_EQ(PictureOf(gun), "life_orb_full_idle");
    Press(gun);
    EXPECT_NEAR(HealthOf(other), 85, 0.1f);
    EXPECT_EQ(PictureOf(gun), "idle_wisp");
    // The first press spent everything, so a second one changes nothing.
    Press(gun);
    EXPECT_NEAR(HealthOf(other), 85, 0.1f);
}

TEST_F(LivingGunsTest, ThreeStarsEarnAPunch) {
    GameObject::Instantiate(Resources::Load<GameObject>("HUD/GameUI"));
    RunFrames(3);
    Gun* gun = Give(1046);
    player->SetCurrentInputState(PlayerInputState::AllInput);
    // Holds the button for a second to charge, lets go, and returns the name of the projectile
    // that came out.
    auto punch = [&] {
        for (bool isDown : {true, false}) {
            InputFeed::MouseButton(0, isDown);
            RunFrames(isDown ? 60 : 10);
        }
        return gun->LastProjectile->Name();
    };
    for (int stars = 0; stars < 3; ++stars) {
        EXPECT_TRUE(punch().starts_with("Jab")) << stars;
        // Reports the hit by hand, without an enemy, because a star is earned by the report and
        // nobody stands in the way here.
        gun->LastProjectile->OnHitEnemy(gun->LastProjectile, nullptr, true);
    }
    EXPECT_EQ(gun->chargeAnimation, "charge_glove_star");
    // The third star changes the charge animation and the next punch. That punch uses up the
    // stars, so the one after it is a jab again.
    EXPECT_EQ(punch().substr(0, 9), "StarPunch");
    EXPECT_TRUE(punch().starts_with("Jab"));
}

TEST_F(LivingGunsTest, WhoseBulletIsDodgedGivesUp) {
    Give(1047);
    for (const char* kind : {"Wick", "Blot"}) {
        AIActor* enemy =
            AIActor::Spawn(EnemyDatabase::GetOrLoadByName(kind), center + Vector2(5, 4), player->CurrentRoom());
        RunFrames(30);
        // Held on its own, since the figure should stay when its behaviour is switched off.
        Ref<GameObject> figure = enemy->gameObject();
        Ref<Projectile> bullet = MakeEnemyBullet({-3, 0});
        // The owner is how the dodged bullet leads to the enemy that gives up.
        bullet->SetOwner(enemy);
        player->OnDodgedProjectile(bullet);
        RunFrames(30);
        ASSERT_TRUE(figure) << kind;
        EXPECT_FALSE(figure->GetComponent<AIActor>()->IsEnabled());
        EXPECT_FALSE(figure->GetComponent<BehaviorSpeculator>()->IsEnabled());
        // The figure still stands there, yet it no longer counts as an enemy, so it can't keep the
        // room from being cleared.
        EXPECT_FALSE(player->CurrentRoom()->HasActiveEnemies(RoomHandler::ActiveEnemyType::All)) << kind;
        // Whoever has given up can still be struck. The frames after it let a death run its course
        // before the next kind appears.
        figure->GetComponent<HealthHaver>()->ApplyDamage(1000, {}, player);
        RunFrames(60);
    }
}

TEST_F(LivingGunsTest, SmallEnemiesBecomeShots) {
    Gun* gun = Give(1049);
    // One enemy stands four units away and is swallowed, the other at ten is out of reach.
    Ref<AIActor> near = MakeEnemy({-4, 0}), far = MakeEnemy({-10, 0});
    gun->ammo = 10;
    // A clip with shots missing lets the reload start, which is what draws the enemy in.
    gun->SetClipShotsRemaining(1);
    gun->Reload();
    RunFrames(10);
    EXPECT_FALSE(near);
    EXPECT_TRUE(far);
    RunFrames(40);
    // The round comes later than the enemy's end: 10 becomes 11 only after further frames.
    EXPECT_EQ(gun->ammo, 11);
}

TEST_F(LivingGunsTest, DollsRepeatEveryShot) {
    Gun* gun = Give(1051);
    // Clears old projectiles first, so that the count belongs to this one pull. The list may hold
    // empty entries, which are left out.
    auto shots = [&] {
        StaticReferenceManager::DestroyAllProjectiles();
        gun->ClearCooldowns();
        gun->Attack();
        gun->CeaseAttack();
        RunFrames(2);
        return std::ranges::count_if(StaticReferenceManager::AllProjectiles(),
                                     [](const auto& shot) { return bool(shot); });
    };
    EXPECT_EQ(shots(), 1);
    // The reload sets up the doll, and after 90 frames one pull gives two shots instead of one.
    gun->Reload();
    RunFrames(90);
    EXPECT_EQ(shots(), 2);
}

// --- What they fire ---

TEST_F(LivingGunsTest, BeastsEatWhomTheyKill) {
    for (const char* kind : {"Shark", "Tiger"}) {
        Ref<AIActor> enemy = MakeEnemy({-5, 0});
        Ref<Projectile> beast =
            GameObject::Instantiate(OrvikResources::Load(Format("Projectiles/{0}", kind)), center + Vector2(-1, 3))
                ->GetComponent<Projectile>();
        beast->SetOwner(player);
        beast->SetShooter(player->specRigidbody());
        // The limit ends the wait if the beast never bites. The loop also stops when the enemy is
        // gone, before its health would be read.
        for (int i = 0; i < 300 && enemy && HealthOf(enemy) > 0; ++i) RunFrames();
        ASSERT_TRUE(enemy) << kind;
        EXPECT_LE(HealthOf(enemy), 0) << kind;
        // The dead enemy leaves the room's count at once, though its object is still needed for
        // the meal. The beast goes first and the enemy's object after it.
        EXPECT_FALSE(player->CurrentRoom()->HasActiveEnemies(RoomHandler::ActiveEnemyType::All));
        RunFrames(30);
        EXPECT_FALSE(beast) << kind;
        EXPECT_TRUE(enemy) << kind;
        RunFrames(60);
        EXPECT_FALSE(enemy) << kind;
    }
}

// Who isn't killed by the bite dies an ordinary death later.
TEST_F(LivingGunsTest, TheSparedDieLikeAllOthers) {
    Ref<AIActor> enemy = MakeEnemy({-5, 0});
    // A tenth of the damage lets the enemy live through the bite, which is the case wanted here.
    enemy->healthHaver()->AllDamageMultiplier = 0.1f;
    Ref<Projectile> shark = GameObject::Instantiate(OrvikResources::Load("Projectiles/Shark"), center + Vector2(-1, 3))
                                ->GetComponent<Projectile>();
    shark->SetOwner(player);
    for (int i = 0; i < 300 && shark; ++i) RunFrames();
    ASSERT_TRUE(enemy && HealthOf(enemy) > 0);
    // The beast must hand back control of the death. Left on, this flag would keep the enemy from
    // dying in the usual way later.
    EXPECT_FALSE(enemy->healthHaver()->ManualDeathHandling);
    enemy->healthHaver()->AllDamageMultiplier = 1;
    Kill(enemy);
    RunFrames(120);
    EXPECT_FALSE(enemy);
}

TEST_F(LivingGunsTest, DrillsShareTheirTargets) {
    AIActor *first = MakeEnemy({-2, 5}), *second = MakeEnemy({2, -5});
    // With 200 health both outlive the drills, so flags and damage can be read afterwards.
    for (AIActor* enemy : {first, second}) enemy->healthHaver()->SetHealthMaximum(200);
    for (int i = 0; i < 2; ++i) {
        auto* drill = GameObject::Instantiate(OrvikResources::Load("Projectiles/Drill"), center + Vector2(-1, 0))
                          ->GetComponent<Projectile>();
        drill->SetOwner(player);
        drill->SetShooter(player->specRigidbody());
    }
    RunFrames(2);
    // The flag marks an enemy as taken, so the second drill picks the other one. It is cleared
    // once the drills are done, or later drills would pass these enemies over.
    EXPECT_TRUE(first->UniquePlayerTargetFlag && second->UniquePlayerTargetFlag);
    RunFrames(300);
    EXPECT_FALSE(first->UniquePlayerTargetFlag || second->UniquePlayerTargetFlag);
    const float damage = OrvikResources::Load("Projectiles/Drill")->GetComponent<Projectile>()->baseData.damage;
    // Each has lost at least the damage of one drill, so the two didn't strike the same enemy.
    for (AIActor* enemy : {first, second}) EXPECT_LE(HealthOf(enemy), 200 - damage);
}

TEST_F(LivingGunsTest, GlancesAndGongsNeedNoWay) {
    AIActor *aimedAt = MakeEnemy({5, 4}), *other = MakeEnemy({-2, -2});
    for (AIActor* enemy : {aimedAt, other}) enemy->healthHaver()->SetHealthMaximum(100);
    player->unadjustedAimPoint = aimedAt->CenterPosition();
    // Starts each shot at the centre, away from both enemies, and gives it three frames.
    auto strike = [&](const char* kind) {
        auto* shot = GameObject::Instantiate(OrvikResources::Load(kind), center)->GetComponent<Projectile>();
        shot->SetOwner(player);
        RunFrames(3);
    };
    // The first strikes only the enemy under the aim point. The second reaches the other one too,
    // slows it to a quarter of its speed, and the slowing wears off.
    strike("Projectiles/Glance");
    EXPECT_LT(HealthOf(aimedAt), 100);
    EXPECT_EQ(HealthOf(other), 100);
    strike("Projectiles/Boom");
    EXPECT_LT(HealthOf(other), 100);
    RunFrames(30);
    EXPECT_NEAR(other->LocalTimeScale, 0.25f, 0.01f);
    RunFrames(120);
    EXPECT_EQ(other->LocalTimeScale, 1);
}

TEST_F(LivingGunsTest, ACaughtSoulBurns) {
    // The shot starts three units left of the first enemy. The other one stands in the opposite
    // corner, out of its way.
    Ref<AIActor> enemy = MakeEnemy({4, -4}), other = MakeEnemy({-4, 4});
    Ref<Projectile> shot = GameObject::Instantiate(OrvikResources::Load("Projectiles/Helping"), center + Vector2(1, -4))
                               ->GetComponent<Projectile>();
    shot->SetOwner(player);
    shot->SetShooter(player->specRigidbody());
    RunFrames(40);
    ASSERT_TRUE(shot && enemy && HealthOf(enemy) > 0);
    // Once it has caught a soul, the shot turns from hitting enemies to waiting for the player,
    // and drifts at a speed of 3.
    EXPECT_TRUE(shot->collidesWithPlayer && !shot->collidesWithEnemies);
    EXPECT_NEAR(shot->Speed, 3, 0.1f);
    // Brings the shot to the player. His touch kills the enemy whose soul it holds, and the other
    // loses 5 of its 15 health from afar.
    shot->transform()->SetPosition(center);
    shot->specRigidbody()->Reinitialize();
    RunFrames(3);
    EXPECT_LE(HealthOf(enemy), 0);
    EXPECT_NEAR(HealthOf(other), 10, 0.1f);
    EXPECT_FALSE(shot);
}

TEST_F(LivingGunsTest, ALatchkeyTakesNoKeysWhileItIsHeld) {
    Give(1076);
    EXPECT_TRUE(player->carriedConsumables.InfiniteKeys());
    // Taking another gun in hand must end the unlimited keys, though the first gun is still owned.
    Give(1005);
    EXPECT_FALSE(player->carriedConsumables.InfiniteKeys());
}

// It is as long as it may be, and goes after its star.
TEST_F(LivingGunsTest, RibbonsFadeAway) {
    auto* star = GameObject::Instantiate(OrvikResources::Load("Projectiles/Star"), center + Vector2(-3, 4))
                     ->GetComponent<Projectile>();
    star->SetOwner(player);
    // The ribbon gets a Ref of its own, because it is looked at after its star has died.
    Ref<GameObject> ribbon = star->transform()->Find("Tail")->gameObject();
    RunFrames(15);
    Bounds bounds = ribbon->GetComponent<Renderer>()->GetBounds();
    // After a quarter of a second the ribbon has to have some length, width and height together
    // more than 1.5.
    EXPECT_GT(bounds.Size().x + bounds.Size().y, 1.5f);
    star->DieInAir();
    // The ribbon fades on its own once the star is gone, and its object must not be left behind.
    RunFrames(90);
    EXPECT_FALSE(ribbon);
}
