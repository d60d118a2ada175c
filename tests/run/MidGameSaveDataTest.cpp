/*
 * Saves a run, changes or empties the hero, loads the run back and compares. The fixture provides
 * a level, a hero with inventory and stats, and an open session, since saving reads from all of
 * them. The tests cover the written text, the full round trip, the state inside items, what ends
 * with a floor, the counting of scores, and saves with missing or senseless parts. Several use
 * static values and global managers, which they must set back themselves.
 */
#include "run/MidGameSaveData.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LentGun.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/content/Files.h"
#include "engine/content/Pack.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "items/shops/BaseShopController.h"
#include "player/PlayerController.h"
#include "player/PlayerMemory.h"
#include "player/PlayerStats.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/MidGameFloorData.h"
#include "run/MidGameItemState.h"
#include "run/MidGamePlayerData.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunData.h"
#include "run/SaveManager.h"
#include "world/quests/Bloodthirst.h"

namespace {
// Remembers two things in a saved run.
struct TestNotes : PassiveItem {
    int count = 0;
    float length = 0;

    // Position is the only link between writing and reading: count comes first and length second,
    // so both methods must keep the same order.
    void MidGameSerialize(std::vector<Value>& data) override { data.insert(data.end(), {count, length}); }
    void MidGameDeserialize(const std::vector<Value>& data) override {
        count = static_cast<int>(data[0].AsInt());
        length = static_cast<float>(data[1].AsFloat());
    }
};
CLASS(TestNotes, PassiveItem);

class MidGameSaveDataTest : public testing::Test {
protected:
    // The order matters: the level brings the hero, the frames let him start, and only then is he
    // asked for. Inventory and stats are added just where he has none yet, and the session is
    // begun last because it takes him as its player.
    MidGameSaveDataTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        player = GameManager::Instance()->PrimaryPlayer();
        if (!player->inventory) player->inventory = New<GunInventory>(player);
        if (!player->stats) player->stats = player->gameObject()->AddComponent<PlayerStats>();
        GameStatsManager::Load(1);
        GameStatsManager::Instance()->BeginNewSession(player);
    }

    // Makes a bare item that has nothing but its id. That is enough to be written into a save, and
    // needs no entry in the database.
    template <class T>
    T* MakeItem(int id) {
        T* item = GameObject::Create("Item")->AddComponent<T>();
        item->PickupObjectId = id;
        return item;
    }

    PlayerController* player;
};
}  // namespace

TEST_F(MidGameSaveDataTest, ARunOutlastsTheProgram) {
    auto* notes = MakeItem<TestNotes>(12);
    notes->count = 3;
    notes->length = 0.5f;
    auto* gone = MakeItem<TestNotes>(13);
    // This one must stay out of the save, which is why one passive item of two is expected after
    // loading.
    gone->PreventSaveSerialization = true;
    player->passiveItems = {notes, gone};
    player->activeItems = {MakeItem<PlayerItem>(14)};
    player->activeItems[0]->SetCurrentTimeCooldown(2.5f);
    player->ownerlessStatModifiers = {
        StatModifier::Create(PlayerStatsStatType::Curse, StatModifierModifyMethod::ADDITIVE, 1)};
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::ENEMIES_KILLED, 9);
    GameManager::Instance()->RunData->HollwinInjectionRunCounts = {1, 2};

    Ref<MidGameSaveData> saved =
        New<MidGameSaveData>(player, nullptr, GlobalDungeonDataValidTilesets::MINEVREL, "guid");
    saved->curLayerRoomVisited = {true, false};
    ASSERT_TRUE(SaveManager::Save(*saved, SaveManager::MidGameSave, 0));
    std::string text;
    // Looks at the text itself, because a round trip alone wouldn't notice a changed format.
    // Enumerators stand there by name, loose values carry their type, and lists are spread over
    // indented lines.
    Files::Read("ActiveA_20240524.game", text);
    for (const char* part : {R"("levelSaved": "MINEVREL")", R"("$type": "int",)", R"("statToBoost": "Curse")",
                             R"("curLayerRoomVisited": [
        true,
        false
    ])"})
        EXPECT_THAT(text, testing::HasSubstr(part));

    Ref<MidGameSaveData> loaded;
    ASSERT_TRUE(SaveManager::Load(SaveManager::MidGameSave, loaded));
    // Comparing the two as JSON covers every field that is written, without naming them one by
    // one.
    EXPECT_EQ(WriteJson(*loaded), WriteJson(*saved));
    EXPECT_EQ(loaded->playerOneData->passiveItems.size(), 1u);
    EXPECT_EQ(loaded->PriorSessionStats->GetStatValue(TrackedStats::ENEMIES_KILLED), 9);
}

TEST_F(MidGameSaveDataTest, PlayersGetBackWhatTheyHad) {
    Pack::Make("items", {{"Notes.template.yaml", "components: [TestNotes: {PickupObjectId: 12}]"}});
    // Loading finds items by their id, so the template with id 12 has to be in the database before
    // the run is loaded.
    PickupObjectDatabase::Instance()->Add("items:Notes");
    auto* notes = As<TestNotes>(LootEngine::GivePrefabToPlayer(OrvikResources::Load("items:Notes"), player));
    notes->count = 3;
    constexpr int kFirstGun = 80, kHeldGun = 1002;
    player->inventory->DestroyAllGuns();
    player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(kFirstGun)))->ammo = 33;
    player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(kHeldGun)), true);
    constexpr int kRation = 1116, kSelectedItem = 1117;
    for (int id : {kRation, kSelectedItem})
        LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), player);
    // Selects the second item, so that the selection after loading differs from simply taking the
    // first.
    player->ChangeItem(1);
    player->healthHaver()->ForceSetCurrentHealth(1.5f);
    player->carriedConsumables.SetCurrency(40);
    player->SetBlanks(1);
    player->HealthAndArmorSwapped = true;
    player->AdditionalChestSpawnChance = 0.25f;
    player->spiceCount = 3;
    player->carriedConsumables.SetRedudizaruzIvuKeys(2);
    constexpr int kLentGun = 2021;
    // A gun that is only lent. It isn't saved, so two guns are expected after loading and not
    // three. The gun in hand is chosen again afterwards, as the new one may have taken its place.
    ASSERT_TRUE(LentGun::Give(*player->inventory, As<Gun>(PickupObjectDatabase::GetById(kLentGun))));
    player->ChangeGunById(kHeldGun);
    BaseShopController::s_mainShopkeepItemsStolen = 2;
    PlayerController::s_isRodIzaLordRevive = true;
    GameStatsManager::Instance()->rainbowRunToggled = true;
    player->HandleDarkSoulsHollowTransition();
    player->healthHaver()->SetCursedMaximum(2);
    Ref<MidGameSaveData> saved =
        New<MidGameSaveData>(player, nullptr, GlobalDungeonDataValidTilesets::MINEVREL, "guid");
    // Put into the save by hand, and would raise the greatest health by one on loading. It is
    // still 2 at the end, because the cursed maximum of 2 goes before it.
    saved->playerOneData->ownerlessStatModifiers = {
        StatModifier::Create(PlayerStatsStatType::Health, StatModifierModifyMethod::ADDITIVE, 1)};

    // Everything saved is now emptied or set to another value, so that no check below can pass on
    // something left over. Health, for instance, goes from 1.5 to 3 and the cursed maximum from 2
    // to 9.
    player->inventory->DestroyAllGuns();
    player->RemoveAllPassiveItems();
    player->RemoveAllActiveItems();
    player->healthHaver()->ForceSetCurrentHealth(3);
    player->carriedConsumables.SetCurrency(0);
    player->SetBlanks(0);
    player->HealthAndArmorSwapped = false;
    player->AdditionalChestSpawnChance = 0;
    player->spiceCount = 0;
    player->carriedConsumables.SetRedudizaruzIvuKeys(0);
    BaseShopController::ClearStaticMemory();
    PlayerController::s_isRodIzaLordRevive = false;
    GameStatsManager::Instance()->rainbowRunToggled = false;
    player->HandleDarkSoulsHollowTransition(false);
    player->healthHaver()->SetCursedMaximum(9);
    // Three steps in the order of an arrival: the save is named as the one to resume, then comes
    // what is needed on arrival, then the rest of the data.
    FloorArrival::ResumeFrom(*saved);
    saved->LoadOnArrival(player, nullptr);
    saved->LoadDataFromMidGameSave(player, nullptr);
    ASSERT_EQ(player->inventory->AllGuns().size(), 2u);
    EXPECT_EQ(player->inventory->AllGuns()[0]->PickupObjectId, kFirstGun);
    EXPECT_EQ(player->inventory->AllGuns()[0]->ammo, 33);
    EXPECT_EQ(player->CurrentGun()->PickupObjectId, kHeldGun);
    ASSERT_EQ(player->activeItems.size(), 2u);
    EXPECT_EQ(player->CurrentItem()->PickupObjectId, kSelectedItem);
    ASSERT_EQ(player->passiveItems.size(), 1u);
    EXPECT_EQ(As<TestNotes>(player->passiveItems[0])->count, 3);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), 1.5f);
    EXPECT_EQ(player->carriedConsumables.Currency(), 40);
    EXPECT_EQ(player->Blanks(), 1);
    EXPECT_TRUE(player->HealthAndArmorSwapped);
    EXPECT_EQ(player->spiceCount, 3);
    EXPECT_EQ(player->carriedConsumables.RedudizaruzIvuKeys(), 2);
    EXPECT_EQ(player->AdditionalChestSpawnChance, 0.25f);
    EXPECT_EQ(BaseShopController::s_mainShopkeepItemsStolen, 2);
    // Reads the static and sets it back to false in one step, so that later tests don't begin with
    // it.
    EXPECT_TRUE(std::exchange(PlayerController::s_isRodIzaLordRevive, false));
    EXPECT_TRUE(GameStatsManager::Instance()->rainbowRunToggled);
    EXPECT_TRUE(player->IsDarkSoulsHollow);
    EXPECT_EQ(player->healthHaver()->GetMaxHealth(), 2);
}

TEST_F(MidGameSaveDataTest, NothingBeginsAnewBecauseSomebodyHasLeft) {
    constexpr int kKatana = 1130, kWisp = 1519;
    player->RemoveAllActiveItems();
    for (int id : {kKatana, kWisp})
        LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), player);
    RunFrames();
    // Takes the inner state of the first active and the first passive item, to be compared before
    // and after loading.
    const auto remembered = [&] {
        return std::pair(MidGameItemState::Take(player->activeItems.at(0)),
                         MidGameItemState::Take(player->passiveItems.at(0)));
    };
    float destroyTime = -1;
    // Brings the item into a state in between, which a newly made one wouldn't have.
    player->activeItems.at(0)->Use(player, destroyTime);  // one dash of three
    const auto before = remembered();
    // Two empty states would be equal too, and the comparison below would prove nothing.
    ASSERT_FALSE(before.first.empty() || before.second.empty());
    auto* thirst = player->gameObject()->AddComponent<Bloodthirst>();
    thirst->kills = {3, 15};
    auto* eaten = MakeItem<PlayerItem>(14);
    // Used up but still in the list, so the hero has two active items when he is saved. Only the
    // other may come back, or he could use this one again.
    eaten->UseConsumableStack();  // and its effect goes on
    player->activeItems.emplace_back(eaten);
    Ref<MidGameSaveData> saved =
        New<MidGameSaveData>(player, nullptr, GlobalDungeonDataValidTilesets::MINEVREL, "guid");
    // Cleared after saving, so that 3 of 15 can come only from the save.
    thirst->kills = {};

    // A save with a floor goes on where it was left, and one without begins the next floor. State
    // that lasts only as long as the floor is tied to this.
    saved->floor = New<MidGameFloorData>();
    saved->InitializePlayerData(player, saved->playerOneData, true);
    EXPECT_EQ(player->activeItems.size(), 1u);
    EXPECT_EQ(remembered(), before);
    EXPECT_EQ(thirst->kills.count, 3);
    EXPECT_EQ(thirst->kills.required, 15);
}

// A mine that lies there, or knives that circle him, wait for a second press.
TEST_F(MidGameSaveDataTest, WhatHasYetToStrikeIsInHandAgain) {
    constexpr int kPatientCharge = 1703, kDinnerService = 1712;
    for (int id : {kPatientCharge, kDinnerService}) {
        SCOPED_TRACE(id);
        player->RemoveAllActiveItems();
        LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), player);
        RunFrames();
        // The first use puts the mine or the knives out, the second sets them off. The item is on
        // cooldown both times, but after the first the saved cooldown is 0, so that whoever loads
        // the run can still press again. After the second it is saved as it stands.
        for (const bool isOut : {true, false}) {
            float destroyTime = -1;
            player->activeItems.at(0)->Use(player, destroyTime);
            RunFrames(2);
            EXPECT_TRUE(player->activeItems.at(0)->IsOnCooldown());
            EXPECT_EQ(MidGameActiveItemData(player->activeItems.at(0)).DamageCooldown == 0, isOut);
        }
    }
}

TEST_F(MidGameSaveDataTest, WhatHelpsOnlyOnceDoesntHelpAgain) {
    // Asking also remembers: the first call answers true and thereby makes the second answer
    // false.
    EXPECT_TRUE(PlayerMemory::IsFirstTime(*player, "help"));
    EXPECT_FALSE(PlayerMemory::IsFirstTime(*player, "help"));
    GameObject* asleep = GameObject::Create("Hero");
    // Made inactive before the controller is added, so that the memory is given to a hero who
    // hasn't started yet, and must still hold.
    asleep->SetActive(false);
    auto* later = asleep->AddComponent<PlayerController>();
    PlayerMemory::GiveBack(*later, PlayerMemory::Of(*player));
    EXPECT_FALSE(PlayerMemory::IsFirstTime(*later, "help"));
}

// Online; and nobody earns twice what he has in his purse.
TEST_F(MidGameSaveDataTest, WhoeverComesBackGoesOnCounting) {
    player->carriedConsumables.SetCurrency(40);
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::ENEMIES_KILLED, 7);
    const RunScore before = RunScore::Of(*player);
    Ref<MidGameSaveData> saved =
        New<MidGameSaveData>(player, nullptr, GlobalDungeonDataValidTilesets::MINEVREL, "guid");
    // The new session forgets the seven foes and the purse is emptied. Loading has to bring back
    // both, yet the score's coins must equal those before: the 40 put back into the purse may not
    // be counted as earned once more.
    GameStatsManager::Instance()->EndSession(false);
    GameStatsManager::Instance()->BeginNewSession(player);
    player->carriedConsumables.SetCurrency(0);
    saved->AddObjectsFormMidGameSave(player);
    EXPECT_EQ(player->carriedConsumables.Currency(), 40);
    EXPECT_EQ(RunScore::Of(*player).foes, before.foes);
    EXPECT_EQ(RunScore::Of(*player).coins, before.coins);
}

TEST_F(MidGameSaveDataTest, WhatEndsWithTheFloorIsKeptUntilThen) {
    const Ref<StatModifier> song =
        StatModifier::Create(PlayerStatsStatType::Damage, StatModifierModifyMethod::MULTIPLICATIVE, 1.1f);
    song->endsWithFloor = true;
    player->ownerlessStatModifiers = {song};
    Ref<MidGameSaveData> saved =
        New<MidGameSaveData>(player, nullptr, GlobalDungeonDataValidTilesets::MINEVREL, "guid");
    for (const bool isSameFloor : {true, false}) {
        saved->floor = isSameFloor ? New<MidGameFloorData>() : Ref<MidGameFloorData>();
        saved->InitializePlayerData(player, saved->playerOneData, true);
        // The size is compared with a bool: one modifier when the run goes on on the same floor,
        // none when the next one begins.
        EXPECT_EQ(player->ownerlessStatModifiers.size(), isSameFloor);
    }
    // The same rule without any save: leaving a floor takes the modifier away.
    player->ownerlessStatModifiers = {song};
    player->ClearPerLevelData();
    EXPECT_TRUE(player->ownerlessStatModifiers.empty());
}

TEST_F(MidGameSaveDataTest, DamagedRunsDoNoHarm) {
    auto* notes = MakeItem<TestNotes>(12);
    // One value for two places: the count becomes 5, and the missing length does no harm.
    MidGameItemState::Restore(notes, {WithType(5)});  // one value is missing
    EXPECT_EQ(notes->count, 5);
    // A list where a number belongs is read as 0, which replaces the 5 from before.
    MidGameItemState::Restore(notes, {Value::NewList(), 1});
    EXPECT_EQ(notes->count, 0);

    Ref<MidGameSaveData> saved = New<MidGameSaveData>();
    // Such a save has no data for the first player at all, so both steps must cope with a null
    // there.
    saved->LoadOnArrival(player, nullptr);  // all of it is missing
    saved->LoadDataFromMidGameSave(player, nullptr);
    saved->playerOneData = New<MidGamePlayerData>();
    saved->playerOneData->passiveItems.emplace_back().PickupID = 99999;
    constexpr PlayerStatsStatType kNoStat{64};
    // Neither a null entry nor one with a stat that doesn't exist may reach the hero, so his list
    // is empty at the end.
    saved->playerOneData->ownerlessStatModifiers = {
        nullptr, StatModifier::Create(kNoStat, StatModifierModifyMethod::ADDITIVE, 1)};
    auto& gun = saved->playerOneData->guns.emplace_back();
    gun.PickupID = 80;
    // The smallest int has no positive counterpart, so negating it, or taking anything away from
    // it, would overflow.
    gun.CurrentAmmo = std::numeric_limits<int>::min();
    saved->LoadOnArrival(player, nullptr);
    saved->LoadDataFromMidGameSave(player, nullptr);
    EXPECT_TRUE(player->ownerlessStatModifiers.empty());
    // The mark must be taken back even when entries were skipped, or the game would go on as if a
    // run were still being loaded.
    EXPECT_FALSE(MidGameSaveData::IsInitializingPlayerData);
}
