/*
 * Checks how enemies, pickups, encounters, flows and dungeons are looked up by id, guid or name.
 * The first four tests build small packs out of YAML text and ask the static getters for things
 * that are there and things that are not. The last one starts from the ids in the content itself
 * and looks each of them up. The statistics outlive a test, so the two tests that depend on them
 * reset them first.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "dungeon/Dungeon.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "engine/content/ContentIds.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "run/DungeonDatabase.h"
#include "run/EncounterDatabase.h"
#include "run/EncounterTrackable.h"
#include "run/EnemyDatabase.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"

namespace {
const std::string kKin = "e6aa31c0f5d94b0f8d27cb19a4730e62";
}

TEST(DatabasesTest, EnemiesAreFoundByGuidAndName) {
    // The second template takes everything over from Kin but the guid, so two enemies share a name
    // that differs only in its case.
    Pack::Make("enemies_base_001", {{"EnemyDatabase.asset.yaml", "type: EnemyDatabase"},
                                    {"Kins/Kin.template.yaml", R"(
components:
  - AIActor: {EnemyGuid: e6aa31c0f5d94b0f8d27cb19a4730e62, placeableWidth: 2, difficulty: HARD}
  - EncounterTrackable: {m_encounterGuid: e1}
children: [{name: Head}]
)"},
                                    {"Other/kin.template.yaml", "from: Kin\ncomponents: [AIActor: {EnemyGuid: other}]"},
                                    {"Gone.template.yaml", "components: [AIActor: {EnemyGuid: gone}]"}});
    EnemyDatabase* database = EnemyDatabase::Instance();
    for (const char* path : {"enemies_base_001:Kins/Kin", "enemies_base_001:Other/kin", "enemies_base_001:Gone"})
        database->Add(path);
    // Adding has already read these values into the entry, while the prefab stays unloaded until
    // somebody asks for the enemy.
    EnemyDatabaseEntry* entry = EnemyDatabase::GetEntry(kKin);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->name(), "Kin");
    EXPECT_EQ(entry->placeableWidth, 2);
    EXPECT_EQ(entry->difficulty, PlaceableDifficulty::HARD);
    EXPECT_TRUE(entry->isNormalEnemy);
    EXPECT_EQ(entry->encounterGuid, "e1");
    EXPECT_FALSE(entry->HasLoadedPrefab());
    AIActor* kin = EnemyDatabase::GetOrLoadByGuid(kKin);
    EXPECT_EQ(kin->EnemyGuid, kKin);
    // Names are compared without regard to case, and of Kin and kin the one added first wins.
    // Guids need their exact spelling, and a trailing blank in a name is not trimmed.
    EXPECT_EQ(EnemyDatabase::GetOrLoadByName("KIN"), kin);
    EXPECT_EQ(EnemyDatabase::GetOrLoadByGuid("E6AA31C0F5D94B0F8D27CB19A4730E62"), nullptr);
    EXPECT_EQ(EnemyDatabase::GetOrLoadByName("Kin "), nullptr);
    // Only the prefab is let go: the entry stays usable, and the next request gives the same
    // object again.
    database->DropReferences();
    EXPECT_FALSE(entry->HasLoadedPrefab());
    EXPECT_EQ(EnemyDatabase::GetOrLoadByGuid(kKin), kin);

    // A path that leads nowhere ends in an error and null. The error must be announced before the
    // call that causes it.
    EnemyDatabase::GetEntry("gone")->path = "enemies_base_001:Nowhere";
    ExpectError("获得预制体失败:Nowhere");
    EXPECT_EQ(EnemyDatabase::GetOrLoadByGuid("gone"), nullptr);
}

TEST(DatabasesTest, PickupsAreFoundAndChosen) {
    GameStatsManager::DANGEROUS_ResetAllStats();
    Pack::Make(
        "items",
        {{"Pistol.template.yaml", R"(
components:
  - Gun: {PickupObjectId: 3, quality: B, StarterGunForAchievement: true, LocalInfiniteAmmo: true}
  - EncounterTrackable: {m_encounterGuid: pistol}
)"},
         {"Unfinished.template.yaml", "from: Pistol\ncomponents: [Gun: {PickupObjectId: 83, quality: A}]"},
         {"Teaser.template.yaml",
          "components: [ContentTeaserGun: {PickupObjectId: 4, quality: B}, EncounterTrackable]"},
         {"Secret.template.yaml", "components: [Gun: {PickupObjectId: 5, quality: EXCLUDED}, EncounterTrackable]"},
         {"Armour.template.yaml",
          "components: [PassiveItem: {PickupObjectId: 69, quality: C}, "
          "EncounterTrackable]"}});
    PickupObjectDatabase* database = PickupObjectDatabase::Instance();
    std::vector<int> others;  // of the game's own content
    // The ids known so far are collected before the five are added, so excluding them leaves the
    // test's own guns. The unfinished gun's id is taken out again, as it has to stay choosable.
    for (const PickupObject* known : database->Sketches()) others.push_back(known->PickupObjectId);
    std::erase(others, GlobalItemIds::UnfinishedGun);
    std::vector<int> othersAndPistol = others;
    othersAndPistol.push_back(3);
    for (const char* name : {"Pistol", "Unfinished", "Teaser", "Secret", "Armour"})
        database->Add(std::string("items:") + name);
    PickupObject* pistol = PickupObjectDatabase::GetById(3);
    ASSERT_TRUE(pistol);
    EXPECT_EQ(PickupObjectDatabase::GetId(pistol), 3);
    EXPECT_EQ(PickupObjectDatabase::GetByName("PISTOL"), pistol);
    for (int id : {-1, 2, 84, 100000}) EXPECT_EQ(PickupObjectDatabase::GetById(id), nullptr) << id;

    using enum PickupObjectItemQuality;
    RandomGenerator random(1), same(1);
    auto* stats = GameStatsManager::Instance();
    // Pistol and Teaser both have quality B, and Secret is EXCLUDED, yet Pistol must come: neither
    // a teaser nor an EXCLUDED gun is chosen, even when its quality is asked for.
    EXPECT_EQ(PickupObjectDatabase::GetRandomGunOfQualities(random, others, {B, EXCLUDED}), pistol);
    EXPECT_EQ(PickupObjectDatabase::GetRandomGunOfQualities(random, othersAndPistol, {B, EXCLUDED}), nullptr);
    // The line before shows that quality B has nothing left without Pistol, so what comes here is
    // Unfinished with its A. The flag set next bars it, and the same question gives null.
    EXPECT_TRUE(PickupObjectDatabase::GetRandomGunOfQualities(random, othersAndPistol, {A, B}));
    stats->SetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE, true);
    EXPECT_EQ(PickupObjectDatabase::GetRandomGunOfQualities(random, othersAndPistol, {A, B}), nullptr);
    // The four choices above, two of them without a result, move the generator as far as four
    // draws do. A failed choice therefore uses up a number as well.
    for (int i = 0; i < 4; ++i) same.Next(0, 9);
    EXPECT_EQ(random.NextBits(), same.NextBits());
    EXPECT_TRUE(PickupObjectDatabase::GetRandomPassiveOfQualities(random, {}, {C}));
}

TEST(DatabasesTest, EncountersSayWhatTheirObjectsSay) {
    GameStatsManager::DANGEROUS_ResetAllStats();
    Pack::Make("encounters_base_001", {{"EncounterDatabase.asset.yaml", "type: EncounterDatabase"},
                                       {"Portrait.png", New<Texture>(2, 2)->ToPng()},
                                       {"Imp.template.yaml", R"(
components:
  - Gun: {PickupObjectId: 7, LocalInfiniteAmmo: true}
  - EncounterTrackable:
      m_encounterGuid: imp
      m_ignoreDifferentiator: true
      m_journalData: {PrimaryDisplayName: "#IMP", enemyPortraitSprite: Portrait}
)"},
                                       {"Copy.template.yaml", R"(
components:
  - EncounterTrackable: {m_encounterGuid: copy, ProxyEncounterGuid: imp}
)"}});
    // Copy comes before the Imp it stands for, so adding must not rely on the original being
    // known.
    for (const char* name : {"Copy", "Imp"})
        EncounterDatabase::Instance()->Add(std::string("encounters_base_001:") + name);
    EncounterDatabaseEntry* entry = EncounterDatabase::GetEntry("imp");
    ASSERT_TRUE(entry);
    // Id and infinite ammo come from the Gun beside the trackable, not from the trackable's own
    // data.
    EXPECT_EQ(entry->pickupObjectId, 7);
    EXPECT_TRUE(entry->isInfiniteAmmoGun);
    EXPECT_TRUE(entry->journalData->enemyPortraitSprite);
    EXPECT_TRUE(EncounterDatabase::IsProxy("copy"));

    auto* trackable = Resources::Load<EncounterTrackable>("encounters_base_001:Copy");
    // The getters follow the proxy, so guid, flag and journal data are those of Imp. The setter
    // below does not follow it and reports an error.
    EXPECT_EQ(trackable->EncounterGuid(), "imp");
    EXPECT_TRUE(trackable->IgnoreDifferentiator());
    EXPECT_EQ(trackable->journalData(), entry->journalData);
    ExpectError("Trying to change an EncounterTrackable via a proxy!");
    trackable->SetDoNotificationOnEncounter(false);

    // The flag holds for one encounter: HandleEncounter() clears it, and the encounter is counted
    // all the same.
    EncounterTrackable::SuppressNextNotification = true;
    trackable->HandleEncounter();
    EXPECT_FALSE(EncounterTrackable::SuppressNextNotification);
    // Copy was met, but imp is counted. The differentiator's count stays 0 because Imp ignores it.
    EXPECT_EQ(GameStatsManager::Instance()->QueryEncounterable("imp"), 1);
    EXPECT_EQ(GameStatsManager::Instance()->QueryEncounterableDifferentiator(trackable), 0);
}

TEST(DatabasesTest, FloorsAndFlowsAreFoundByName) {
    Pack::Make("flows_base_001", {{"Castle.asset.yaml", "type: DungeonFlow"}});
    Pack::Make("dungeons/base_castle", {{"Base_Castle.template.yaml", "components: [Dungeon]"}});
    // The folder before the slash plays no part in the search.
    EXPECT_EQ(FlowDatabase::GetOrLoadByName("Boss Rooms/Castle")->Name(), "Castle");
    EXPECT_EQ(FlowDatabase::GetOrLoadByName("Cellar"), nullptr);
    // The dungeon is found in a pack of its own, named by its name in lower case, without being
    // added anywhere first.
    EXPECT_TRUE(DungeonDatabase::GetOrLoadByName("Base_Castle"));
    EXPECT_EQ(DungeonDatabase::GetOrLoadByName("Base_Cellar"), nullptr);
}

TEST(DatabasesTest, AllContentIsThere) {
    // Each id must lead to an object, and that object's name back to it. As names are compared
    // without regard to case, two pickups called Pistol and PISTOL would fail here.
    for (const ContentId& pickup : FindContentIds("PickupObjectId")) {
        PickupObject* found = PickupObjectDatabase::GetById(static_cast<int>(pickup.id.AsInt()));
        ASSERT_TRUE(found) << pickup.path;
        EXPECT_EQ(PickupObjectDatabase::GetByName(found->Name()), found);
    }
    for (const ContentId& id : FindContentIds("EnemyGuid")) {
        AIActor* enemy = EnemyDatabase::GetOrLoadByGuid(id.id.AsText());
        ASSERT_TRUE(enemy) << id.path;
        EXPECT_EQ(EnemyDatabase::GetOrLoadByName(enemy->Name()), enemy);
    }
    for (const ContentId& encounter : FindContentIds("m_encounterGuid"))
        EXPECT_TRUE(EncounterDatabase::GetEntry(encounter.id.AsText())) << encounter.path;
    for (const ContentId& room : FindContentIds("GUID"))
        EXPECT_EQ(Resources::Load<PrototypeDungeonRoom>(room.path)->GUID, room.id.AsText());
    for (DungeonFlow* flow : Pack::Open("flows_base_001")->LoadEach<DungeonFlow>())
        EXPECT_EQ(FlowDatabase::GetOrLoadByName("Any/" + flow->Name()), flow);
}
