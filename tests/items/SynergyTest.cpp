/*
 * Switches synergies on and off for a player in an arena and checks what guns, projectiles and
 * items do about it. Give builds a gun from a template, with the processor under test among its
 * components, and puts it into the player's hands; Begin and End then lend and withdraw the
 * synergy, and the tests read the result after some frames. Many tests lend QUACK, since a
 * processor merely looks for the synergy that its own fields name. Some tests instead hand out the
 * real items from the database and let the synergy arise from owning them. Frame counts matter, as
 * cooldowns, reloads and regrowth run on time.
 */
#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/modifiers/SpawnProjModifier.h"
#include "engine/content/Pack.h"
#include "engine/scene/Scene.h"
#include "items/allies/HoveringGunController.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/GunFormeSynergyProcessor.h"
#include "items/synergies/TransformGunSynergyProcessor.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/MidGamePlayerData.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"

// A player with guns that have something to do with a synergy.
class SynergyTest : public Arena {
protected:
    // Lends the synergy without any of its parts. The list alone changes nothing until the stats
    // are recalculated, so both steps belong together.
    void Begin(CustomSynergyType synergy) const {
        player->CustomEventSynergies.push_back(synergy);
        player->stats->RecalculateStats(player);
    }
    // Erases all entries of this synergy, so one call is enough even if it was begun twice.
    void End(CustomSynergyType synergy) const {
        std::erase(player->CustomEventSynergies, synergy);
        player->stats->RecalculateStats(player);
    }
    // Into his hands.
    Gun* Give(int id, const std::string& components = "", const std::string& module = "numberOfShotsInClip: 6") const {
        // The placeholders are 0 for the id, 1 for further components and 2 for the module's
        // fields; doubled braces come out as single ones. The components are pasted into a YAML
        // list, so their text has to start with two spaces and a dash, as the callers do.
        const GameObject* prefab = LoadTemplate(Format(R"(
name: Gun{0}
active: false
components:
  - spkSprite: {{collection: Guns/Shardcaster, spriteName: idle}}
  - spkSpriteAnimator: {{library: Guns/Shardcaster}}
  - Gun:
      PickupObjectId: {0}
      ammo: 50
      maxAmmo: 100
      reloadTime: 0.5
      barrelOffset: ./Barrel
      singleModule: {{projectiles: [Projectiles/Shard], cooldownTime: 0.05, {2}}}
{1}
children: [{{name: PrimaryHand}}, {{name: Barrel}}]
)",
                                                       id, components, module));
        // Returns the gun that the inventory made, not the one in the prefab. Two frames let its
        // components start before a test goes on.
        Gun* gun = player->inventory->AddGunToInventory(prefab->GetComponent<Gun>(), true);
        RunFrames(2);
        return gun;
    }
    Gun* GiveKnown(int id) const {
        return player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
    }
    // Reloads first and announces the press afterwards, so a listener can tell a press that
    // started a reload from one on a full clip.
    void PressReload(Gun* gun) const {
        gun->Reload();
        gun->OnReloadPressed(player, gun, true);
    }
    // Copies the list and leaves out empty entries, so the result stays steady while shots come
    // and go.
    std::vector<Projectile*> Shots() const {
        std::vector<Projectile*> shots;
        for (Projectile* shot : StaticReferenceManager::AllProjectiles())
            if (shot) shots.push_back(shot);
        return shots;
    }
};

// The parts of each synergy that can be had are enough for it.
TEST_F(SynergyTest, EverySynergyComesWithItsParts) {
    for (const AdvancedSynergyEntry* entry : GameManager::Instance()->SynergyManager->synergies) {
        SCOPED_TRACE(entry->NameKey);
        std::vector<int> items = entry->MandatoryItemIDs, guns = entry->MandatoryGunIDs;
        // If the mandatory parts are too few, one optional gun and one optional item are added,
        // where there are any. With one mandatory part and two required, for example, the last of
        // each optional list goes in.
        const bool isEnough = static_cast<int>(items.size() + guns.size()) >= entry->NumberObjectsRequired;
        if (!isEnough && !entry->OptionalGunIDs.empty()) guns.push_back(entry->OptionalGunIDs.back());
        if (!isEnough && !entry->OptionalItemIDs.empty()) items.push_back(entry->OptionalItemIDs.back());
        for (int id : items) LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), player);
        for (int id : guns) GiveKnown(id);
        player->stats->RecalculateStats(player);
        for (CustomSynergyType synergy : entry->bonusSynergies) EXPECT_TRUE(player->HasActiveBonusSynergy(synergy));
        // Clears the player out before the next entry. Parts left behind could complete a later
        // synergy and hide that its own parts don't suffice.
        RunFrames(2);
        player->RemoveAllPassiveItems();
        player->RemoveAllActiveItems();
        player->inventory->DestroyAllGuns();
        RunFrames(2);
    }
}

TEST_F(SynergyTest, HoveringGunsStayWithTheGunInHand) {
    // Two guns are to hover, with a cooldown of one second and a duration of zero, so each fires a
    // single shot at a time.
    Gun* gun = Give(5001, R"(
  - HoveringGunSynergyProcessor: {RequiredSynergy: QUACK, TargetGunID: 80, FireType: ON_COOLDOWN, FireCooldown: 1, FireDuration: 0, NumToTrigger: 2})");
    auto count = [] { return FindAll<HoveringGunController>().size(); };
    EXPECT_EQ(count(), 0u);
    Begin(CustomSynergyType::QUACK);
    RunFrames(2);
    EXPECT_EQ(count(), 2u);
    RunFrames(40);
    EXPECT_TRUE(Shots().empty());  // nobody to fire at
    MakeEnemy({8, 0});
    RunFrames(3);
    // The cooldown had run out while there was nobody to fire at, so both guns fire within three
    // frames of the enemy's arrival.
    EXPECT_EQ(Shots().size(), 2u);
    // With another gun in hand the hovering ones must go, although the synergy is still active,
    // and they must return with their gun.
    player->ChangeGun(1);
    RunFrames(2);
    EXPECT_EQ(count(), 0u);
    player->ChangeGun(-1);
    RunFrames(2);
    EXPECT_EQ(player->CurrentGun(), gun);
    EXPECT_EQ(count(), 2u);
    End(CustomSynergyType::QUACK);
    RunFrames(2);
    EXPECT_EQ(count(), 0u);
}

TEST_F(SynergyTest, HoveringGunsShareTheRing) {
    Give(5001,
         "  - HoveringGunSynergyProcessor: {RequiredSynergy: QUACK, TargetGunID: 80, PositionType: CIRCULATE, "
         "NumToTrigger: 2}");
    Begin(CustomSynergyType::QUACK);
    RunFrames(5);
    std::vector<HoveringGunController*> guns = FindAll<HoveringGunController>();
    ASSERT_EQ(guns.size(), 2u);
    Vector2 ways[2];
    // Measured from the player's centre, both ways are about 2.5 long. Guns on opposite sides
    // point in opposite directions, so the sum of the two is close to zero.
    for (int i : {0, 1}) ways[i] = Vector2(guns[i]->GetTransform()->Position()) - player->CenterPosition();
    EXPECT_NEAR(ways[0].Magnitude(), 2.5f, 0.2f);
    EXPECT_NEAR((ways[0] + ways[1]).Magnitude(), 0, 0.3f);  // on opposite sides
    // When the first gun is gone the other must move up to index 0, or the ring would keep a gap.
    guns[0]->gameObject()->Destroy();
    RunFrames(2);
    EXPECT_EQ(guns[1]->GetOrbitalTierIndex(), 0);
}

// Their own shots are the player's too.
TEST_F(SynergyTest, HoveringGunsDontAnswerThemselves) {
    Give(5001, R"(
  - HoveringGunSynergyProcessor: {RequiredSynergy: QUACK, TargetGunID: 80, FireType: ON_FIRED_GUN, FireCooldown: 1, FireDuration: 0})");
    Begin(CustomSynergyType::QUACK);
    RunFrames(20);
    player->CurrentGun()->Attack();
    RunFrames(30);
    // One shot from the gun in hand and one in answer to it make two.
    EXPECT_EQ(Shots().size(), 2u);
}

// Gives a gun for each case and compares its volley before, during and after the synergy. No
// frames run between Begin and the check, so the recalculation itself must rebuild the volley.
TEST_F(SynergyTest, VolleysChangeAsLongAsTheSynergyLasts) {
    struct Case {
        std::string synergy, module;
        std::function<bool(const ProjectileVolleyData&)> isChanged;
    };
    auto bursts = [](int count) {
        return [count](const ProjectileVolleyData& volley) { return volley.projectiles[0]->burstShotCount == count; };
    };
    // The second case asks for a longer burst than the first, but its clip holds 5 shots, and 5 is
    // what it gets. In the third case the base module and two duplicates make three modules.
    const Case cases[] = {
        {"SetsBurstCount: true, BurstMultiplier: 1.5", "shootStyle: Burst, numberOfShotsInClip: 20", bursts(4)},
        {"SetsBurstCount: true, BurstMultiplier: 1.5, BurstShift: 2", "shootStyle: Burst, numberOfShotsInClip: 5",
         bursts(5)},
        {"AddsDuplicatesOfBaseModule: true, DuplicatesOfBaseModule: 2", "numberOfShotsInClip: 6",
         [](const ProjectileVolleyData& volley) { return volley.projectiles.size() == 3; }},
        {"SetsNumberFinalProjectiles: true, NumberFinalProjectiles: 2, AddsNewFinalProjectile: true, "
         "NewFinalProjectile: Projectiles/Glow",
         "numberOfShotsInClip: 6",
         [](const ProjectileVolleyData& volley) {
             return volley.projectiles[0]->usesOptionalFinalProjectile &&
                    volley.projectiles[0]->numberOfFinalProjectiles == 2;
         }},
    };
    // The guns stay in the inventory from case to case, so each gets an id of its own, from 5001
    // to 5004.
    int id = 5000;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.synergy);
        Gun* gun =
            Give(++id,
                 Format("  - VolleyModificationSynergyProcessor: {{synergies: [{{RequiredSynergy: QUACK, {0}}}]}}",
                        c.synergy),
                 c.module);
        EXPECT_FALSE(c.isChanged(*gun->Volley()));
        Begin(CustomSynergyType::QUACK);
        EXPECT_TRUE(c.isChanged(*gun->Volley()));
        End(CustomSynergyType::QUACK);
        EXPECT_FALSE(c.isChanged(*gun->Volley()));
    }
}

TEST_F(SynergyTest, ReplacementsComeInTurn) {
    Gun* gun = Give(5001, R"(
  - VolleyModificationSynergyProcessor:
      synergies:
        - {RequiredSynergy: QUACK, ReplacesSourceProjectile: true, UsesMultipleReplacementProjectiles: true, MultipleReplacementsSequential: true, MultipleReplacementProjectiles: [Projectiles/Dart, Projectiles/Glow]})");
    Begin(CustomSynergyType::QUACK);
    std::string names;
    for (int i = 0; i < 3; ++i) {
        gun->Attack();
        // Four letters are enough to tell the two projectiles apart, and they leave out whatever a
        // clone's name adds at its end.
        names += gun->LastProjectile->Name().substr(0, 4);
        // Five frames outlast the cooldown of 0.05 seconds, which is three frames, so the next
        // attack isn't swallowed.
        RunFrames(5);
    }
    EXPECT_EQ(names, "DartGlowDart");
}

// Presses on a full clip change the forme. The gun starts with index 0, and index 2 is skipped
// until its synergy is there, so three presses give 1, 0, 1.
TEST_F(SynergyTest, FormesCycleThroughThoseThatAreAllowed) {
    Gun* gun = Give(5001, R"(
  - GunFormeSynergyProcessor: {Formes: [{RequiresSynergy: false, FormeID: 80}, {RequiresSynergy: false, FormeID: 1002}, {RequiredSynergy: QUACK, FormeID: 1003}]})");
    auto* formes = gun->GetComponent<GunFormeSynergyProcessor>();
    auto cycle = [&](int presses) {
        std::vector<int> seen;
        for (int i = 0; i < presses; ++i) {
            PressReload(gun);
            seen.push_back(formes->CurrentForme);
            RunFrames(2);
        }
        return seen;
    };
    EXPECT_EQ(cycle(3), (std::vector{1, 0, 1}));
    // Two more presses lead from 1 to 0 and back to 1. The single round must survive both changes.
    gun->ammo = 1;
    cycle(2);
    EXPECT_EQ(gun->ammo, 1) << "however many each of them holds";
    ASSERT_EQ(formes->CurrentForme, 1);
    // Saves the gun in forme 1 and moves it to forme 0, so that applying the saved data has
    // something to restore.
    const MidGameGunData saved(gun);
    formes->TakeForme(0);
    saved.ApplyTo(gun);
    EXPECT_EQ(formes->CurrentForme, 1) << "a run that goes on";
    EXPECT_EQ(gun->ammo, 1);
    // Fills the clip again, because a press on a clip that isn't full would reload and not change
    // the forme.
    gun->ammo = 50;
    gun->ForceImmediateReload();
    Begin(CustomSynergyType::QUACK);
    EXPECT_EQ(cycle(2), (std::vector{2, 0}));
    gun->Attack();  // now the press reloads
    PressReload(gun);
    EXPECT_EQ(formes->CurrentForme, 0);
}

TEST_F(SynergyTest, ASavedGunKeepsItsAmmunitionWhenItChangesAgain) {
    Gun* gun = Give(
        5001, "  - TransformGunSynergyProcessor: {SynergyToCheck: QUACK, NonSynergyGunId: 80, SynergyGunId: 1002}");
    auto* processor = gun->GetComponent<TransformGunSynergyProcessor>();
    // Sets by hand what a saved gun brings along: the wish to reset its ammunition, and the count
    // to reset it to.
    processor->ShouldResetAmmoAfterTransformation = true;
    processor->ResetAmmoCount = 17;
    Begin(CustomSynergyType::QUACK);
    RunFrames(2);
    // 360 can't come from the template, whose maximum is 100, so the gun has really changed.
    EXPECT_EQ(gun->maxAmmo, 360);
    EXPECT_EQ(gun->ammo, 17);
    End(CustomSynergyType::QUACK);
    RunFrames(2);
    EXPECT_EQ(gun->idleAnimation, "idle");
    // The count of 17 is good for one change. If it stayed in force, changing back would set it
    // again and rob the player of his ammunition.
    EXPECT_NE(gun->ammo, 17);
}

TEST_F(SynergyTest, PartnersAreWieldedTogetherUntilOneRunsDry) {
    Gun* partner = Give(5002);
    // An uninvolved gun comes between the two, so the partner has to be found by its id and not by
    // being next in line.
    Give(5003);
    Gun* gun = Give(5001, "  - DualWieldSynergyProcessor: {SynergyToCheck: QUACK, PartnerGunID: 5002}");
    Begin(CustomSynergyType::QUACK);
    RunFrames(3);
    EXPECT_EQ(player->CurrentGun(), gun);
    EXPECT_EQ(player->CurrentSecondaryGun(), partner);
    // An empty partner leaves the second hand; the main gun must stay where it is.
    partner->ammo = 0;
    RunFrames(2);
    EXPECT_EQ(player->CurrentGun(), gun);
    EXPECT_EQ(player->CurrentSecondaryGun(), nullptr);
}

TEST_F(SynergyTest, TheLastShotDrawsAPartnerThatIsLoaded) {
    Gun* partner = Give(5002);
    // Takes one of the partner's six shots, so that the last check can tell whether drawing it
    // fills the clip.
    partner->Attack();
    Gun* gun = Give(5001, "  - ReloadSwitchSynergyProcessor: {RequiredSynergy: QUACK, PartnerGunID: 5002}",
                    "numberOfShotsInClip: 1");
    Begin(CustomSynergyType::QUACK);
    // The last shot of a clip of one would draw the partner, but not while that one has no
    // ammunition. After it gets 50 rounds the same shot does.
    partner->ammo = 0;
    gun->Attack();
    EXPECT_EQ(player->CurrentGun(), gun);
    partner->ammo = 50;
    gun->ForceImmediateReload();
    RunFrames(5);
    gun->Attack();
    EXPECT_EQ(player->CurrentGun(), partner);
    EXPECT_EQ(partner->ClipShotsRemaining(), 6);
}

TEST_F(SynergyTest, TwoGunsBecomeAThird) {
    Gun* partner = Give(5002);
    // Marks the partner as a gun that won't be saved. Such a gun must not be used up in a merger,
    // and once the mark is gone the two become gun 1002.
    partner->PreventSaveSerialization = true;
    Give(5001, "  - GunMergeSynergyProcessor: {OtherGunID: 5002, MergeGunID: 1002}");
    RunFrames(2);
    EXPECT_TRUE(player->HasGun(5001)) << "the other one is only lent";
    partner->PreventSaveSerialization = false;
    RunFrames(2);
    EXPECT_EQ(player->CurrentGun()->PickupObjectId, 1002);
    EXPECT_FALSE(player->HasGun(5001) || player->HasGun(5002));
}

TEST_F(SynergyTest, ProjectilesAreGivenMore) {
    const GameObject* prefab = LoadTemplate(R"(
from: "orvik_resources_001:Projectiles/Shard"
name: Rich
components:
  - ModifyProjectileSynergyProcessor: {SynergyToCheck: QUACK, AddsHoming: true, AddsBounces: 2, DamageMultiplier: 3, AddsSpawnedProjectileInFlight: true, AddsSpawnedProjectileOnDeath: true}
)");
    for (bool hasSynergy : {false, true}) {
        if (hasSynergy) Begin(CustomSynergyType::QUACK);
        Ref<Projectile> shot = GameObject::Instantiate(prefab, center + Vector2(0, 3))->GetComponent<Projectile>();
        // No gun fired this shot, so its owner is set by hand before any frame runs; the synergy
        // is looked for with that player.
        shot->SetOwner(player);
        RunFrames(2);
        // The shard's own damage is 5.5, and three times that is 16.5.
        EXPECT_FLOAT_EQ(shot->baseData.damage, hasSynergy ? 16.5f : 5.5f);
        auto* spawner = shot->GetComponent<SpawnProjModifier>();
        auto* homing = shot->GetComponent<HomingModifier>();
        auto* bouncer = shot->GetComponent<BounceProjModifier>();
        ASSERT_EQ(spawner && homing && bouncer, hasSynergy);
        // Without the synergy there are no modifiers to look at, and the pointers below would be
        // null.
        if (!hasSynergy) continue;
        // The template asks for spawning both in flight and on death; in flight wins, and the
        // other stays off.
        EXPECT_TRUE(spawner->spawnProjectilesInFlight && !spawner->spawnProjecitlesOnDieInAir);
        EXPECT_EQ(homing->HomingRadius, 5);
        EXPECT_EQ(bouncer->numberOfBounces, 2);
    }
}

TEST_F(SynergyTest, LettersSpellTheWord) {
    Gun* gun = GiveKnown(1007);
    RunFrames(2);
    // Removes old shots and cooldowns first, so that the result holds one burst and nothing else.
    // Forty frames give the burst time to finish, and then the common prefix of the sprite names
    // is cut off.
    auto spell = [&] {
        std::string names;
        StaticReferenceManager::DestroyAllProjectiles();
        gun->ClearCooldowns();
        gun->Attack();
        gun->CeaseAttack();
        RunFrames(40);
        for (const Projectile* shot : Shots()) {
            const std::string& name = shot->sprite()->CurrentSprite()->name;
            names += name.substr(std::string("word_projectile_").size()) + " ";
        }
        return names;
    };
    EXPECT_EQ(spell(), "B_001 B_002 B_003 B_003 B_004 B_005 ");
    Begin(CustomSynergyType::MOVABLE_TYPE);
    std::string word = spell();
    // With the synergy the word changes from burst to burst. The module must also hold as many
    // projectiles as the burst has shots, or letters would be missing or left over.
    EXPECT_NE(spell(), word);
    EXPECT_EQ(gun->DefaultModule()->projectiles.size(), gun->DefaultModule()->burstShotCount);
}

TEST_F(SynergyTest, OneBurstIsFiredInAReload) {
    Gun* gun = Give(5001,
                    "  - FireOnReloadSynergyProcessor: {SynergyToCheck: QUACK, RadialBurstSettings: "
                    "{ProjectileInterface: {UseCurrentGunProjectile: false, SpecifiedProjectile: Projectiles/Glow}, "
                    "MinToSpawnPerWave: 4, MaxToSpawnPerWave: 4}}");
    Begin(CustomSynergyType::QUACK);
    // Uses up a shot, since a full clip wouldn't start a reload.
    gun->Attack();
    RunFrames(5);
    // The first press adds a burst of four to the shot already in the air, which makes five. The
    // second comes two frames later, during the same reload of half a second, and must add
    // nothing.
    for (size_t expected : {5u, 5u}) {
        PressReload(gun);
        RunFrames(2);
        EXPECT_EQ(Shots().size(), expected);
    }
}

TEST_F(SynergyTest, AmmunitionGrowsBackAlsoInTheBackpack) {
    Gun* gun = Give(5001, R"(
  - AmmoRegenSynergyProcessor: {RequiredSynergy: QUACK, AmmoPerSecond: 4})");
    Begin(CustomSynergyType::QUACK);
    // Four rounds a second is one in 15 frames. So 60 frames bring 50 to 54, and the other four
    // leave some slack without reaching the next round.
    RunFrames(64);
    EXPECT_EQ(gun->ammo, 54);
    player->ChangeGun(1);
    RunFrames(60);
    // The count stands still while the gun is put away. The 60 frames are made up for when it is
    // drawn again: 54 + 4 = 58.
    EXPECT_EQ(gun->ammo, 54);
    player->ChangeGun(-1);
    RunFrames(2);
    EXPECT_EQ(gun->ammo, 58);
}

TEST_F(SynergyTest, EndlessAmmunitionEnds) {
    Gun* gun = Give(5001, "  - InfiniteAmmoSynergyProcessor: {RequiredSynergy: QUACK}");
    Begin(CustomSynergyType::QUACK);
    RunFrames(2);
    EXPECT_TRUE(gun->InfiniteAmmo());
    // The ammunition is filled to the template's maximum of 100, and the reload time drops to
    // zero. The template's 0.5 must come back when the synergy ends.
    EXPECT_EQ(gun->ammo, 100);
    EXPECT_EQ(gun->reloadTime, 0);
    End(CustomSynergyType::QUACK);
    RunFrames(2);
    EXPECT_FALSE(gun->InfiniteAmmo());
    EXPECT_EQ(gun->reloadTime, 0.5f);
}

TEST_F(SynergyTest, AnItemBringsItsCompanionOnce) {
    GameObject* duck = PickupObjectDatabase::GetById(1139)->gameObject();
    // Gives the same item twice. The second one must not bring another companion, so the count
    // stays at 1.
    for (int i = 0; i < 2; ++i) {
        LootEngine::GivePrefabToPlayer(duck, player);
        RunFrames(2);
        EXPECT_EQ(player->SpawnedSubobjects.Count(), 1u);
    }
    // It and the gun go well together.
    MakeEnemy({4, 0});
    RunFrames(95);
    EXPECT_FALSE(Shots().empty());
}

TEST_F(SynergyTest, MarksmenChangeSides) {
    Begin(CustomSynergyType::SNIPER_VARE);
    for (const char* name : {"Blot", "Lancet"}) {
        // A Ref, because the target may die from the shots; the check below counts a target that
        // is gone as hurt.
        const Ref<AIActor> target = MakeEnemy({4, 3});
        AIActor* enemy =
            AIActor::Spawn(EnemyDatabase::GetOrLoadByName(name), center + Vector2(6, -2), player->CurrentRoom());
        // Engages the enemy by hand. It has to have changed sides right after the call, and must
        // no longer keep the room from being cleared.
        enemy->OnEngaged();
        EXPECT_FALSE(enemy->CanTargetPlayers()) << name;
        EXPECT_TRUE(enemy->IgnoreForRoomClear) << name;
        RunFrames(600);
        EXPECT_TRUE(!target || target->healthHaver()->GetCurrentHealthPercentage() < 1) << name;
        enemy->EraseFromExistence();
    }
}

TEST_F(SynergyTest, AWoundAimsTheNextDart) {
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(1150)->gameObject(), player);  // the Wailing Thimble
    Gun* dartboard = GiveKnown(2018);
    // Nothing is lent here: the synergy comes from owning both the item and the gun. Recalculating
    // makes it count before the wound, since no frame runs in between.
    player->stats->RecalculateStats(player);
    player->healthHaver()->ApplyDamage(0.5f, {}, "test");
    EXPECT_TRUE(dartboard->ForceNextShotCritical);
}
