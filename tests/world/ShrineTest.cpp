/*
 * Uses shrines the way a player does: interact, answer the question, then compare purse, health,
 * guns and flags with what they were. The first tests skip the talk and call the costs and
 * benefits directly. ShrineTest places shrines in a small test level, and TrialShrineTest loads a
 * whole floor, because a trial needs a room to seal and waves to fill it. State carries over from
 * step to step within a test, so the numbers in a check often depend on the uses before it.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameObjectExtensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Resources.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "items/PassiveItem.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "text/TextBoxManager.h"
#include "ui/GameUIRoot.h"
#include "world/quests/Bloodthirst.h"
#include "world/shrines/AdvancedShrineController.h"

namespace {
using CostType = ShrineCost::CostType;
using BenefitType = ShrineBenefit::BenefitType;
using Method = StatModifier::ModifyMethod;

// The frames before let the question come up, and those after let the shrine act on the choice.
// Setting a response merely marks it; selecting it confirms. In these tests 0 accepts and 1
// declines.
void Answer(int answer) {
    RunFrames(3);
    GameUIRoot::Instance()->SetConversationResponse(answer);
    GameUIRoot::Instance()->SelectConversationResponse();
    RunFrames(3);
}

// Gives each test its own level and hero. The five frames come before the hero is asked for, since
// he is part of the level that has just been made.
class ShrineTest : public testing::Test {
protected:
    ShrineTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }

    // Does by hand what a floor does for its shrines: tells the shrine its room and registers it
    // there. Shrines share one spot, which doesn't matter as the tests reach them through the
    // returned pointer and not by walking up.
    TalkingShrine* Place(const std::string& name) {
        GameObject* made = GameObject::Instantiate(OrvikResources::Load("Props/" + name), Vector3(9, 12, 12));
        auto* shrine = made->GetComponentInChildren<TalkingShrine>();
        shrine->ConfigureOnPlacement(player->CurrentRoom());
        player->CurrentRoom()->RegisterInteractable(shrine);
        RunFrames(2);
        return shrine;
    }
    // The answer is sent whatever the shrine has said, so the same call serves where a refusal is
    // expected. Tests that must stop between question and answer call Interact themselves.
    void Use(TalkingShrine* shrine, int answer = 0) {
        shrine->Interact(player);
        Answer(answer);
    }
    // The tests count on the new gun being the current one: right after Hold(1002) one of them
    // drains CurrentGun().
    void Hold(int gunId) { player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(gunId)), true); }
    PlayerConsumables& Purse() { return player->carriedConsumables; }
    HealthHaver& Health() { return *player->healthHaver(); }

    Ref<PlayerController> player;
};
}  // namespace

TEST_F(ShrineTest, PricesLeaveThePlayerAlive) {
    // Fixed here because the end of the test turns him into the Robot, whose health is priced
    // differently.
    player->characterIdentity = PlayableCharacters::Pilot;
    Health().SetArmor(4);
    Purse().SetCurrency(10);
    Purse().SetDuzEvudirs(1);
    player->SetBlanks(2);
    const auto health = static_cast<int>(Health().GetCurrentHealth());
    // Takes a positive count and turns it into a loss: heart(2) adds -2 to the Health stat.
    const auto heart = [](int count) {
        return std::vector{StatModifier::Create(PlayerStatsStatType::Health, Method::ADDITIVE, float(-count))};
    };
    // The pairs stand on both sides of a limit. Money may be spent to the last coin: of 10, a
    // price of 10 passes and 11 fails. Health must leave one: with 3, a price of 2 passes and 3
    // fails, and the same goes for a lasting loss through the stats. Armour has no such rest, so 4
    // of 4 may go.
    struct Case {
        ShrineCost cost;
        bool canPay;
    } cases[] = {
        {{.costType = CostType::MONEY, .cost = 10}, true},
        {{.costType = CostType::MONEY, .cost = 11}, false},
        {{.costType = CostType::HEALTH, .cost = health - 1}, true},
        {{.costType = CostType::HEALTH, .cost = health}, false},
        {{.costType = CostType::ARMOR, .cost = 4}, true},
        {{.costType = CostType::BLANK, .cost = 3}, false},
        {{.costType = CostType::KEY, .cost = 2}, false},
        {{.costType = CostType::STATS, .statMods = heart(health - 1)}, true},
        {{.costType = CostType::STATS, .statMods = heart(health)}, false},
        {{.costType = CostType::SPECIFIC_ITEM, .targetItemID = 1101}, false},
    };
    // Checking has to spend nothing, as the rows share one hero and one purse. Cost type and
    // amount are printed, since a failed row could not be told from the others.
    for (const Case& it : cases)
        EXPECT_EQ(it.cost.CheckCost(player), it.canPay) << ToText(it.cost.costType) << " " << it.cost.cost;

    // Picked by its place in the table: the row that costs health - 1. Whoever adds a row above it
    // must move this index along.
    cases[2].cost.ApplyCost(player);
    EXPECT_EQ(Health().GetCurrentHealth(), 1);
    EXPECT_EQ(Health().Armor(), 4) << "it goes past the armour";

    player->characterIdentity = PlayableCharacters::Robot;
    // One point of health costs him two of armour. From 4 he pays and keeps 2; a second payment
    // would leave 0, so the check then refuses.
    const ShrineCost forRobots{.costType = CostType::HEALTH, .cost = 1, .AllowsArmorConversionForRobot = true};
    ASSERT_TRUE(forRobots.CheckCost(player));
    forRobots.ApplyCost(player);
    EXPECT_EQ(Health().Armor(), 2);
    EXPECT_FALSE(forRobots.CheckCost(player));
}

TEST_F(ShrineTest, GivesWhatHelps) {
    const int blanks = player->Blanks();
    // The same benefit has two outcomes. At full health it turns into a blank; after a wound it
    // heals and the number of blanks stays where it was.
    const ShrineBenefit healing{.benefitType = BenefitType::HEALTH, .amount = 1};
    healing.ApplyBenefit(player);
    EXPECT_EQ(player->Blanks(), blanks + 1) << "nothing to heal";
    ShrineCost::Hurt(*player, 1);
    healing.ApplyBenefit(player);
    EXPECT_EQ(Health().GetCurrentHealthPercentage(), 1);
    EXPECT_EQ(player->Blanks(), blanks + 1);

    const float damage = player->stats->GetStatValue(PlayerStatsStatType::Damage);
    const ShrineBenefit rage{.benefitType = BenefitType::STATS,
                             .statMods = {StatModifier::Create(PlayerStatsStatType::Damage, Method::ADDITIVE, 0.5f)}};
    // Applied twice to show that the modifiers add up: 0.5 and 0.5 make 1 more than before.
    rage.ApplyBenefit(player);
    rage.ApplyBenefit(player);
    EXPECT_FLOAT_EQ(player->stats->GetStatValue(PlayerStatsStatType::Damage), damage + 1);
}

TEST_F(ShrineTest, SellsDearerEachTimeAndNothingToThePoor) {
    TalkingShrine* shrine = Place("ShrineOfInk");
    Purse().SetCurrency(60);
    Use(shrine);
    EXPECT_EQ(Purse().Currency(), 60) << "his gun never runs dry";
    Hold(1002);
    // A full gun is refused, so some ammunition has to go before each purchase that should
    // succeed.
    const auto shoot = [&] { player->CurrentGun()->LoseAmmo(5); };
    shoot();
    Use(shrine, 1);
    EXPECT_EQ(Purse().Currency(), 60) << "he declined";
    Use(shrine);
    // The first refill costs 20 and the next 30, so the purse goes from 60 to 40 to 10. Neither
    // the refusal nor the full gun in between raises the price. After that 10 coins are too few.
    EXPECT_EQ(Purse().Currency(), 40);
    Use(shrine);
    EXPECT_EQ(Purse().Currency(), 40) << "it is full";
    shoot();
    Use(shrine);
    EXPECT_EQ(Purse().Currency(), 10);
    shoot();
    Use(shrine);
    EXPECT_EQ(Purse().Currency(), 10);
    EXPECT_FALSE(player->IsInputOverridden());

    // Left without an answer on purpose: the shrine goes to sleep in the middle of the talk. The
    // hero must get his controls back all the same, and no text box may hang there when the shrine
    // wakes.
    shrine->Interact(player);
    shrine->gameObject()->SetActive(false);
    Answer(0);
    EXPECT_FALSE(player->IsInputOverridden()) << "his partner has taken him far away, where the shrine sleeps";
    shrine->gameObject()->SetActive(true);
    EXPECT_FALSE(TextBoxManager::HasTextBox(shrine->talkPoint));
    // Enough for one more refill. What it costs is left open; it matters that the broken-off talk
    // hasn't locked the shrine.
    Purse().SetCurrency(60);
    Use(shrine);
    EXPECT_LT(Purse().Currency(), 60);
}

TEST_F(ShrineTest, WashesCursesAwayForMoney) {
    TalkingShrine* shrine = Place("ShrineOfWater");
    Purse().SetCurrency(50);
    Use(shrine);
    EXPECT_EQ(Purse().Currency(), 50) << "he isn't cursed";
    ShrineBenefit::GiveStats(*player, {StatModifier::Create(PlayerStatsStatType::Curse, Method::ADDITIVE, 4)});
    // Read back instead of taken as 4, because the price follows the total. At 5 coins a point a
    // total of 4 costs 20 and leaves 30 of the 50.
    const int curse = PlayerStats::GetTotalCurse();
    Use(shrine);
    EXPECT_EQ(PlayerStats::GetTotalCurse(), 0);
    EXPECT_EQ(Purse().Currency(), 50 - 5 * curse);
}

TEST_F(ShrineTest, TakesOnlyGunsThatCanBeGiven) {
    TalkingShrine* shrine = Place("ShrineOfHands");
    const float armor = Health().Armor();
    // He holds nothing but the gun he began with, so the shrine must take nothing and give no
    // armour.
    Use(shrine);
    EXPECT_EQ(Health().Armor(), armor) << "nobody gives his first gun away";
    Hold(1002);
    Use(shrine);
    EXPECT_EQ(Health().Armor(), armor + 2);
    EXPECT_FALSE(player->inventory->ContainsGun(1002));
    Hold(1002);
    // A fresh 1002 would be a fair gift, so it is the earlier use that must keep the shrine from
    // taking it.
    shrine->Interact(player);
    EXPECT_TRUE(player->inventory->ContainsGun(1002)) << "once is enough";
}

TEST_F(ShrineTest, DiceAlwaysGiveAndNeverKill) {
    TalkingShrine* shrine = Place("ShrineOfDice");
    // One shrine has to serve for forty throws, which it would otherwise refuse after the first.
    static_cast<AdvancedShrineController*>(shrine)->CanBeReused = true;
    for (int seed = 1; seed <= 40; ++seed) {
        // A seed for each throw makes the result repeatable, and the checks print it. The hero
        // isn't reset between throws, so a failure at one seed may need the throws before it as
        // well.
        Random::Seed(seed);
        Use(shrine);
        ASSERT_TRUE(Health().IsAlive()) << seed;
        // Asked after every throw, because later luck could hide a throw that went too far. ASSERT
        // ends the test at the first one.
        ASSERT_GE(Health().GetCurrentHealth(), 1) << seed;
        ASSERT_GE(Purse().Currency(), 0) << seed;
    }
    // Surviving isn't enough: over forty throws at least five lasting changes must have stuck to
    // the hero.
    EXPECT_GE(player->ownerlessStatModifiers.size(), 5u);
}

TEST_F(ShrineTest, AnswersBlanksWithChests) {
    auto* shrine = static_cast<AdvancedShrineController*>(Place("ShrineOfSilence"));
    // Calls the shrine's handler directly, so no blanks are spent. Sixty calls must bring more
    // than five chests but fewer than thirty, which is less than one for every two blanks.
    for (int i = 0; i < 60; ++i) shrine->OnBlank();
    const size_t chests = FindAll<Chest>().size();
    EXPECT_GT(chests, 5u);
    EXPECT_LT(chests, 30u) << "they become rare";
}

// The shrine keeps count in the account's flags. Five guns go in one after the other and are gone
// from the inventory; the sixth gives back the whole set and clears the flags. The sixth isn't
// checked for leaving, since it returns in the same use.
TEST_F(ShrineTest, SixGunsComeBackTogether) {
    constexpr TombrelFlags kFirst = TombrelFlags::SHRINE_ZEZIDURAV_GUN_01;
    constexpr TombrelFlags kLast = TombrelFlags::SHRINE_ZEZIDURAV_GUN_06;
    GameStatsManager& stats = *GameStatsManager::Instance();
    TalkingShrine* shrine = Place("ShrineOfSixGuns");
    for (int gunId : {1001, 1002, 1003, 1006, 1007}) {
        Hold(gunId);
        Use(shrine);
        EXPECT_FALSE(player->inventory->ContainsGun(gunId));
    }
    EXPECT_TRUE(stats.GetFlag(kFirst));
    Hold(1008);
    Use(shrine);
    for (int gunId : {1001, 1002, 1003, 1006, 1007, 1008}) EXPECT_TRUE(player->inventory->ContainsGun(gunId)) << gunId;
    // The hero ends up with the first gun of the set in hand, although 1008 was the last he held.
    EXPECT_EQ(player->inventory->CurrentGun()->PickupObjectId, 1001);
    for (TombrelFlags flag : {kFirst, kLast}) EXPECT_FALSE(stats.GetFlag(flag)) << "the next collection begins";
}

// Starts on the floor "trials" with the hero in the shrine's room and the room empty, so that
// whatever appears there later belongs to the trial. The shrine is looked up in the scene, not
// placed.
class TrialShrineTest : public testing::Test {
protected:
    TrialShrineTest() {
        Scenes::Load("trials");
        WaitForFloor();
        player = GameManager::Instance()->PrimaryPlayer();
        // He stands still for hundreds of frames among the waves and must outlast them.
        player->healthHaver()->PreventAllDamage = true;
        shrine = FindFirst<OneTimeShrine>();
        room = GetAbsoluteRoom(shrine->transform()->Position());
        Enter();
        // Whoever a wall hides would be a fight of its own.
        const auto hidden = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
        // Copied into a list of its own first, so that the loop doesn't run over one that erasing
        // may change.
        for (AIActor* enemy : std::vector<Ref<AIActor>>(hidden.begin(), hidden.end())) enemy->EraseFromExistence(true);
        RunFrames(60);
    }
    // Two units below the shrine. It is called again by the test that leaves the room and comes
    // back.
    void Enter() {
        player->WarpToPoint(XY(shrine->transform()->Position()) + Vector2(0, -2));
        RunFrames(30);
    }
    void Begin() {
        shrine->Interact(player);
        Answer(0);
    }
    // How many it takes to win a chest.
    int BeatWaves(int most) {
        int waves = 0;
        for (; waves < most && FindAll<Chest>(true).empty(); ++waves) {
            RunFrames(120);
            EXPECT_TRUE(room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) << waves;
            // Damage far beyond their health, and of the unstoppable category, so that one blow
            // ends each of them.
            for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
                enemy->healthHaver()->ApplyDamage(10000, {}, "test", CoreDamageTypes::None,
                                                  DamageCategory::Unstoppable);
            RunFrames(120);
        }
        return waves;
    }

    Ref<PlayerController> player;
    Ref<TalkingShrine> shrine;
    Ref<RoomHandler> room;
};

TEST_F(TrialShrineTest, CallsThreeWavesAndGivesAChest) {
    // If he stood elsewhere or enemies were left over, the count of waves below would mean
    // nothing.
    ASSERT_EQ(player->CurrentRoom(), room);
    ASSERT_FALSE(room->HasActiveEnemies(RoomHandler::ActiveEnemyType::All));
    Begin();
    EXPECT_TRUE(room->IsSealed());
    EXPECT_EQ(BeatWaves(9), 3);
    // The room stays sealed for a while after the chest, so it gets time before it has to be open.
    RunFrames(300);
    EXPECT_FALSE(room->IsSealed());
}

TEST_F(TrialShrineTest, WhoeverLeavesATrialMayBeginItAnew) {
    Begin();
    EXPECT_EQ(BeatWaves(1), 1);
    // He has to be out of the room before it is reset, as somebody who walked away in the middle
    // of the trial.
    player->WarpToPoint(GameManager::Instance()->Dungeon()->data->Entrance->Epicenter.ToCenterVector2());
    RunFrames(5);
    room->ResetPredefinedRoomLikeDarkSouls();
    RunFrames(5);
    EXPECT_FALSE(shrine->IsUsedUp());
    Enter();
    Begin();
    // Three again and not two: the wave beaten before he left no longer counts.
    EXPECT_EQ(BeatWaves(9), 3);
}

TEST_F(ShrineTest, EachTakesItsPriceAndKeepsItsWord) {
    // One hero goes from shrine to shrine, and each step starts from what the last one left. A new
    // shrine is placed for each use, so none is refused because it was used before.
    const int coins = Purse().Currency();
    Health().SetArmor(2);
    Health().ForceSetCurrentHealth(1);
    Use(Place("ShrineOfThePawn"));
    EXPECT_EQ(Purse().Currency(), coins) << "nobody pawns his last heart";
    // At 1 the pawn shrine refused; at 3 it takes one, leaves 2 and pays 40 coins. The armour of 2
    // has to come through untouched, because the next step counts on it.
    Health().ForceSetCurrentHealth(3);
    Use(Place("ShrineOfThePawn"));
    EXPECT_EQ(Purse().Currency(), coins + 40);
    EXPECT_EQ(Health().GetCurrentHealth(), 2);
    EXPECT_EQ(Health().Armor(), 2) << "armour is no heart";

    // Costs one armour, from 2 to 1, and leaves two items of id 565.
    Use(Place("ShrineOfGlass"));
    EXPECT_EQ(Health().Armor(), 1);
    EXPECT_EQ(std::ranges::count_if(player->passiveItems, [](auto& item) { return item->PickupObjectId == 565; }), 2);

    // Without item 127 nothing happens. With it the armour goes from 1 back to 2.
    Use(Place("ShrineOfRust"));
    EXPECT_EQ(Health().Armor(), 1) << "there is no junk yet";
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(127)->gameObject(), player);
    RunFrames(2);
    Use(Place("ShrineOfRust"));
    EXPECT_EQ(Health().Armor(), 2);

    Purse().SetDuzEvudirs(2);
    const size_t items = player->passiveItems.size();
    Use(Place("ShrineOfTheLeash"));
    EXPECT_EQ(Purse().DuzEvudirs(), 0);
    EXPECT_EQ(player->passiveItems.size(), items + 1);

    // The first use adds the Bloodthirst component. The second finds it there and must not cost
    // any health.
    Use(Place("ShrineOfTheLeech"));
    EXPECT_TRUE(player->GetComponent<Bloodthirst>());
    const float health = Health().GetCurrentHealth();
    Use(Place("ShrineOfTheLeech"));
    EXPECT_EQ(Health().GetCurrentHealth(), health) << "he is thirsty already";

    Use(Place("ShrineOfScales"));
    EXPECT_TRUE(player->HealthAndArmorSwapped);

    // Gives up the gun for health: from 1 to 3, and 1002 is gone.
    Hold(1002);
    Health().ForceSetCurrentHealth(1);
    Use(Place("ShrineOfTheAnvil"));
    EXPECT_EQ(Health().GetCurrentHealth(), 3);
    EXPECT_FALSE(player->HasPickupID(1002));
}

TEST_F(ShrineTest, SheepLordsBoxStandsWhereItIsAskedFor) {
    // The confirm window belongs to the app's own UI, which the small test level doesn't bring
    // along.
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    GameManager::SetRodIzaActive(true);
    TalkingShrine* shrine = Place("ShrineOfTheHero");
    Use(shrine);
    UIComponent* ui = GameEntry::UI();
    ASSERT_TRUE(ui->IsUIWindowOpened(UIWindowId::CommonConfirm));
    const Transform* window = ui->GetUIWindow(UIWindowId::CommonConfirm)->transform();
    // Accepting at the shrine merely opens the window; the box comes after this button. The path
    // follows the names inside the window, so renaming one of them there breaks the test here.
    window->Find("Panel/Buttons/Confirm")->gameObject()->GetComponent<Button>()->Click();
    // Set through a static call and so not tied to this level. It is put back before the box is
    // looked for, so that those checks can't leave it on.
    GameManager::SetRodIzaActive(false);
    const Chest* box = FindFirst<Chest>();
    ASSERT_TRUE(box);
    EXPECT_TRUE(box->isBeeBeeChest);
    EXPECT_EQ(GetAbsoluteRoom(box->transform()->Position()), player->CurrentRoom());
}
