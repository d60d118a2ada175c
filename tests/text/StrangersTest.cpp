/*
 * Plays through meetings with characters in a loaded scene and checks what each leaves behind:
 * locks, coins, flags, or the state a character ends in. The fixture loads the scene and shields
 * the hero from damage; a test then brings him to someone with Visit, talks or interacts, and lets
 * frames run before it looks at the result. Those waits belong to the scenario, since walks,
 * fights and departures need time to happen. Progress lives in the GameStatsManager singleton
 * rather than in the fixture, so tests whose outcome hangs on a flag or a counter set it first.
 */
#include <gtest/gtest.h>

#include "../dungeon/CastleFloor.h"
#include "Conversation.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/IPlayerInteractable.h"
#include "items/loot/Chest.h"
#include "player/PlayerController.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/SecondPlayer.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"

// Those whom one meets in rooms that nobody has told of.
namespace {
using enum TombrelFlags;

class StrangersTest : public testing::Test {
protected:
    // A new fixture is built for each test, so the scene is loaded again each time. The floor has
    // to be ready before the primary player is asked for, and he can't be hurt because several
    // tests leave him among enemies for hundreds of frames.
    StrangersTest() {
        Scenes::Load("strangers");
        WaitForFloor();
        RunFrames(120);
        hero = GameManager::Instance()->PrimaryPlayer();
        hero->healthHaver()->SetIsVulnerable(false, "test");
        for (Chest* chest : FindAll<Chest>(true)) chest->MimicGuid.clear();
    }
    static GameStatsManager& stats() { return *GameStatsManager::Instance(); }

    // Stands beside him afterwards.
    TalkDoerLite* Visit(const char* name) {
        // Puts the hero 1.5 units below the person and waits 60 frames, so whoever calls this
        // finds a person who has already had time to react to him. The failure is recorded with
        // EXPECT because ASSERT works only in functions that return void; the null return then
        // tells the caller.
        GameObject* found = FindHidden(name);
        EXPECT_TRUE(found) << name;
        if (!found) return nullptr;
        hero->WarpToPoint(Vector2(found->transform()->Position()) - Vector2(0, 1.5f));
        RunFrames(60);
        return found->GetComponent<TalkDoerLite>();
    }
    // Instantiated objects carry "(Clone)" after their name, so callers pass the bare name. Null
    // means that nobody of that name is left, which is how a test sees that someone has gone.
    static GameObject* FindHidden(const std::string& name) {
        for (TalkDoerLite* person : FindAll<TalkDoerLite>(true))
            if (person->Name() == name + "(Clone)") return person->gameObject();
        return nullptr;
    }
    // Needs the grille to be in the scene, as the found object is used without a check.
    static bool BridgeIsShut() {
        return FindObject("LooseGrille(Clone)")->GetComponent<DungeonDoorSubsidiaryBlocker>()->isSealed;
    }
    // The 240 frames let the camp react, since callers look at flags, seals and enemies right
    // afterwards.
    void KickHelmet() {
        FindObject("GoblinHelmet(Clone)")->GetComponent<IPlayerInteractable>()->Interact(hero);
        RunFrames(240);
    }
    void ClearRoom() {
        // The room is the one where the hero stands now, so he has to be in the camp before this
        // is called.
        RoomHandler* room = hero->CurrentRoom();
        EXPECT_TRUE(room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear));
        // Enemies may arrive in waves, so it kills, waits 90 frames and looks again, at most ten
        // times. Running out of tries records nothing here; the flag that the caller checks next
        // shows it.
        for (int wave = 0; wave < 10 && room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear); ++wave) {
            // Works on a copy because deaths may change the room's own list during the loop. The
            // references are tested one by one, as an enemy can be gone before its turn.
            for (const Ref<AIActor>& enemy : std::vector(room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)))
                if (enemy) enemy->healthHaver()->ApplyDamage(100000, Vector2::Zero(), "test");
            RunFrames(90);
        }
        // What follows a won fight, such as the goblin's flags, needs time after the last death.
        RunFrames(240);
    }

    Ref<PlayerController> hero;
};
}  // namespace

TEST_F(StrangersTest, TheChestOfTruthOpensForWhoDoesntLie) {
    auto* chest = FindObject("TruthChest(Clone)")->GetComponent<Chest>();
    EXPECT_TRUE(chest->IsLocked);
    // One death on record is the only preparation here; the test below differs in this number and
    // expects the opposite end.
    stats().SetStat(TrackedStats::NUMBER_DEATHS, 1);
    Converse(Visit("TruthKeeper"), hero);
    RunFrames(60);
    EXPECT_FALSE(chest->IsLocked || chest->IsSealed);
}

TEST_F(StrangersTest, TheKeeperOfTheTruthLeavesLiars) {
    // Writes the negated total, for example -7 where the total reads 7, so the count and not the
    // talk decides that he leaves.
    stats().SetStat(TrackedStats::NUMBER_DEATHS, -stats().GetPlayerStatValue(TrackedStats::NUMBER_DEATHS));
    Converse(Visit("TruthKeeper"), hero);
    RunFrames(300);
    // He must be gone altogether, not merely silent, and the chest has to stay locked behind him.
    EXPECT_FALSE(FindHidden("TruthKeeper"));
    EXPECT_TRUE(FindObject("TruthChest(Clone)")->GetComponent<Chest>()->IsLocked);
}

// Once in each of three runs.
TEST_F(StrangersTest, TheGoblinIsAFriendAfterThreeKicks) {
    // A flag left over from earlier would let the checks below pass without a fight, so the three
    // rounds start from none.
    for (TombrelFlags flag : {BRINKGOBLIN_COMPLETED_FIRST_DUNGEON, BRINKGOBLIN_COMPLETED_SECOND_DUNGEON,
                              BRINKGOBLIN_COMPLETED_THIRD_DUNGEON})
        stats().SetFlag(flag, false);
    TalkDoerLite* goblin = Visit("Goblin");
    Converse(goblin, hero);
    KickHelmet();
    EXPECT_TRUE(stats().GetFlag(BRINKGOBLIN_TRIGGERED_FIRST_DUNGEON));
    ClearRoom();
    EXPECT_TRUE(stats().GetFlag(BRINKGOBLIN_COMPLETED_FIRST_DUNGEON));

    // The later rounds begin with the event instead of the helmet, so one scene can stand for
    // three runs. The 240 frames pass before his hostile double is looked for.
    goblin->SendScriptrailEvent("modeAnnoyed");
    RunFrames(240);
    EXPECT_TRUE(goblin->HostileObject);
    ClearRoom();
    EXPECT_TRUE(stats().GetFlag(BRINKGOBLIN_COMPLETED_SECOND_DUNGEON));

    goblin->SendScriptrailEvent("modeAnnoyed");
    RunFrames(240);
    ClearRoom();
    EXPECT_TRUE(stats().GetFlag(BRINKGOBLIN_COMPLETED_THIRD_DUNGEON));
    // With three rounds won, talking to him has to end in Idle and not in another fight.
    Converse(goblin, hero);
    EXPECT_EQ(StateOf(goblin), "Idle");
}

TEST_F(StrangersTest, TheGoblinsCampOpensForWhoIsTakenOutOfIt) {
    // With the first round won and the others open, the kick starts the second one.
    stats().SetFlag(BRINKGOBLIN_COMPLETED_FIRST_DUNGEON, true);
    for (TombrelFlags flag : {BRINKGOBLIN_COMPLETED_SECOND_DUNGEON, BRINKGOBLIN_COMPLETED_THIRD_DUNGEON})
        stats().SetFlag(flag, false);
    Visit("Goblin");
    KickHelmet();
    // Kept before the escape, because afterwards the hero's current room is another one.
    const RoomHandler* camp = hero->CurrentRoom();
    // If the camp weren't sealed, finding it open after the escape would prove nothing.
    ASSERT_TRUE(camp->IsSealed());
    hero->EscapeRoom(PlayerController::EscapeSealedRoomStyle::ESCAPE_SPIN, true);
    RunFrames(400);
    EXPECT_NE(hero->CurrentRoom(), camp);
    EXPECT_FALSE(camp->IsSealed());

    // The interrupted round can be played again: goblin and helmet are both back, and a win now
    // still counts as the second round.
    ASSERT_TRUE(Visit("Goblin"));
    ASSERT_TRUE(FindObject("GoblinHelmet(Clone)"));
    KickHelmet();
    ClearRoom();
    EXPECT_TRUE(stats().GetFlag(BRINKGOBLIN_COMPLETED_SECOND_DUNGEON));
}

// Nobody can reach whom he has called, or himself.
TEST_F(StrangersTest, TheGoblinGivesUpWhenHisCampOpensByItself) {
    for (TombrelFlags flag : {BRINKGOBLIN_COMPLETED_FIRST_DUNGEON, BRINKGOBLIN_COMPLETED_SECOND_DUNGEON,
                              BRINKGOBLIN_COMPLETED_THIRD_DUNGEON})
        stats().SetFlag(flag, false);
    TalkDoerLite* goblin = Visit("Goblin");
    const RoomHandler* camp = hero->CurrentRoom();
    for (const TombrelFlags won : {BRINKGOBLIN_COMPLETED_FIRST_DUNGEON, BRINKGOBLIN_COMPLETED_SECOND_DUNGEON}) {
        goblin->SendScriptrailEvent("modeAnnoyed");
        RunFrames(240);
        ASSERT_TRUE(camp->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear));
        // Switched off and not killed, so no death ends the fight and the goblin has to notice by
        // himself that it can't go on.
        for (AIActor* enemy : camp->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            enemy->gameObject()->SetActive(false);
        // 100 * 60 frames are 100 seconds at 60 frames a second, long enough for him to give up.
        RunFrames(100 * 60);
        EXPECT_FALSE(camp->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear));
        // The first pass expects the first flag and the second pass the second, so giving up moves
        // him on by exactly the round that was played.
        EXPECT_TRUE(stats().GetFlag(won));
        EXPECT_EQ(StateOf(goblin), "Idle");
        EXPECT_FALSE(goblin->HostileObject) << "he is there once";
    }
}

TEST_F(StrangersTest, TheGoblinGivesWhatHeOwesThoughNobodyListens) {
    stats().SetFlag(BRINKGOBLIN_COMPLETED_FIRST_DUNGEON, false);
    const TalkDoerLite* goblin = Visit("Goblin");
    RoomHandler* camp = hero->CurrentRoom();
    // The middle of the entrance room, a place outside the camp to which players are sent away.
    const Vector2 home = GameManager::Instance()->Dungeon()->data->Entrance->GetCenterCell().ToCenterVector2();
    // One of two players is still elsewhere.
    GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    // The second player joins at the hero's place, inside the camp, before the hero is sent home.
    // From here on one player is in the camp and one is not.
    const Ref<PlayerController> second = SecondPlayer::Become("PlayerCoopCultist", hero->transform()->Position());
    second->healthHaver()->SetIsVulnerable(false, "test");
    hero->WarpToPoint(home);
    RunFrames(30);
    FindObject("GoblinHelmet(Clone)")->GetComponent<IPlayerInteractable>()->Interact(second);
    // Checked without a frame in between: the kick itself changes his state, even when it comes
    // from the second player.
    EXPECT_EQ(StateOf(goblin), "Annoyed");
    RunFrames(240);

    // Counted before the fight ends, so that what he hands over shows as growth. The exact number
    // doesn't matter.
    const size_t things = StaticReferenceManager::AllDebris.size();
    // Goes on frame by frame, for at most 600 frames, to stop as soon as he sulks. A longer step
    // could run past that state, and both players have to leave during it.
    for (int i = 0; i < 600 && StateOf(goblin) != "Sulk"; ++i) {
        for (const Ref<AIActor>& enemy : std::vector(camp->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)))
            if (enemy) enemy->healthHaver()->ApplyDamage(100000, Vector2::Zero(), "test");
        RunFrames();
    }
    ASSERT_EQ(StateOf(goblin), "Sulk");
    for (PlayerController* player : {hero.Get(), second.Get()}) player->WarpToPoint(home);
    RunFrames(400);
    // He gets back to Idle with nobody near, and there is more debris than before, so the reward
    // didn't wait for a listener.
    EXPECT_EQ(StateOf(goblin), "Idle");
    EXPECT_GT(StaticReferenceManager::AllDebris.size(), things);

    // Somebody else talks with the first one, whom the second one takes along.
    Visit("Goblin");
    auto* pistol = GameObject::Instantiate(OrvikResources::Load("Props/AncientPistol"), hero->transform()->Position())
                       ->GetComponent<TalkDoerLite>();
    // Set before the first frame runs, so that the state machine begins there and not in its usual
    // start state.
    pistol->scriptrailFsm()->startState = "Arrived";
    RunFrames(120);
    pistol->Interact(hero);
    RunFrames(30);
    // The hero has to be held by the talk first, or his release below would mean nothing.
    ASSERT_TRUE(pistol->HasPlayerLocked());
    hero->WarpToPoint(home);
    RunFrames(30);
    // Being taken away in the middle of a talk must free him, and the pistol must not wait for an
    // answer that can't come.
    EXPECT_FALSE(pistol->HasPlayerLocked());
    EXPECT_EQ(StateOf(pistol), "Gone");
}

TEST_F(StrangersTest, TheRunnerPaysWhoIsFaster) {
    TalkDoerLite* runner = Visit("Runner");
    Converse(runner, hero);
    EXPECT_EQ(StateOf(runner), "Run");
    RoomHandler* goal = nullptr;
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms)
        if (room->GetRoomName() == "RaceEnd") goal = room;
    ASSERT_TRUE(goal);
    // The hero gets to the goal at once, so he is there before the runner.
    hero->WarpToPoint(goal->GetCenterCell().ToCenterVector2() + Vector2(3, 0));
    // At most 60 times 60 frames, one minute at 60 frames a second, and it stops early once the
    // runner is no longer running.
    for (int i = 0; i < 60 && StateOf(runner) == "Run"; ++i) RunFrames(60);
    EXPECT_EQ(StateOf(runner), "Beaten");
    // He has to belong to the goal room now, not to the one where the race began.
    EXPECT_EQ(runner->GetAbsoluteParentRoom(), goal);
    // Counted just before the talk that pays, so exactly one more chest is the prize.
    const size_t chests = FindAll<Chest>(true).size();
    hero->WarpToPoint(Vector2(runner->transform()->Position()) - Vector2(0, 1.5f));
    RunFrames(30);
    Converse(runner, hero);
    EXPECT_EQ(FindAll<Chest>(true).size(), chests + 1);
    EXPECT_TRUE(stats().GetFlag(RUNNER_ACTIVE_IN_FOYER));
}

// Whoever goes on with a run finds him where he stood at first.
TEST_F(StrangersTest, TheRunnerRemembersHisBet) {
    TalkDoerLite* runner = Visit("Runner");
    Converse(runner, hero);
    ASSERT_EQ(StateOf(runner), "Run");
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms)
        if (room->GetRoomName() == "RaceEnd") hero->WarpToPoint(room->GetCenterCell().ToCenterVector2());
    RunFrames(30);
    // Turning the state machine off and on stands for going on with a run. It comes after the hero
    // has reached the goal, so the race is already decided and only the memory of it is tested.
    for (bool isThere : {false, true}) runner->scriptrailFsm()->SetEnabled(isThere);
    RunFrames(2);
    const size_t chests = FindAll<Chest>(true).size();
    // His position is read after the restart, because he may stand somewhere else than where he
    // ran to.
    hero->WarpToPoint(Vector2(runner->transform()->Position()) - Vector2(0, 1.5f));
    RunFrames(30);
    Converse(runner, hero);
    EXPECT_EQ(FindAll<Chest>(true).size(), chests + 1);
}

TEST_F(StrangersTest, TheSurgeonMendsHeartsForMoney) {
    TalkDoerLite* surgeon = Visit("Surgeon");
    GameManager::Instance()->GetLastLoadedLevelDefinition()->priceMultiplier = 2;
    // Ends switched on after being reactivated twice. A price that took the multiplier again at
    // each return would have grown by then.
    for (bool isInSight : {false, true, false, true}) surgeon->gameObject()->SetActive(isInSight);
    RunFrames(2);  // and it costs what it did
    hero->carriedConsumables.SetCurrency(100);
    hero->healthHaver()->ForceSetCurrentHealth(1);
    Converse(surgeon, hero);
    EXPECT_EQ(hero->healthHaver()->GetCurrentHealth(), 2);
    // 100 coins less 15 leave 85, and the health goes from 1 to 2.
    EXPECT_EQ(hero->carriedConsumables.Currency(), 85);
    // With full health the same talk must take nothing, so the 85 stay.
    hero->healthHaver()->FullHeal();
    Converse(surgeon, hero);
    EXPECT_EQ(hero->carriedConsumables.Currency(), 85);
}

// Also whoever is pushed away before it has thanked him.
TEST_F(StrangersTest, TheVisitorPaysForItsKeyAndFliesHome) {
    // Held by a Ref, which turns false once the visitor is destroyed; the last check relies on
    // that.
    Ref<TalkDoerLite> visitor = Visit("Visitor");
    hero->carriedConsumables.SetDuzEvudirs(1);
    const int blanks = hero->Blanks();
    visitor->Interact(hero);
    // Drives the talk by hand to stop the moment the visitor departs. Even rounds press Return and
    // odd ones let it go, as a key held down would count as one press.
    for (int i = 0; i < 60 && StateOf(visitor) != "Depart"; ++i) {
        if (GameUIRoot::Instance()->DisplayingConversationBar()) {
            GameUIRoot::Instance()->SetConversationResponse(0);
            RunFrames(20);  // a press that comes too early chooses nothing
        }
        InputFeed::Key(KeyCode::Return, i % 2 == 0);
        RunFrames(10);
    }
    EXPECT_EQ(hero->carriedConsumables.DuzEvudirs(), 0);
    // Sends the hero 6 units to the left, out of reach, while the visitor is leaving. The two
    // blanks and the armour have to come all the same.
    hero->WarpToPoint(Vector2(visitor->transform()->Position()) - Vector2(6, 1));
    RunFrames(180);
    EXPECT_EQ(hero->Blanks(), blanks + 2);
    EXPECT_EQ(hero->healthHaver()->Armor(), 1);
    EXPECT_FALSE(visitor);
}

TEST_F(StrangersTest, TheLamplighterComesAndGoes) {
    Ref<TalkDoerLite> lamplighter = Visit("Lamplighter");
    // He takes time to arrive, so only now must he be idle and have outlines.
    RunFrames(120);
    EXPECT_EQ(StateOf(lamplighter), "Idle");
    EXPECT_TRUE(lamplighter->ShowOutlines());
    Converse(lamplighter, hero);
    RunFrames(180);
    EXPECT_FALSE(lamplighter) << "for good";
    EXPECT_FALSE(BridgeIsShut());
}

TEST_F(StrangersTest, WhoeverWantsItDarkHasNoBridge) {
    TalkDoerLite* lamplighter = Visit("Lamplighter");
    RunFrames(120);
    // The 1 picks the other answer; up to here this follows the test above, where the grille ends
    // up open.
    Converse(lamplighter, hero, 1);
    RunFrames(120);
    EXPECT_TRUE(BridgeIsShut());
}

TEST_F(StrangersTest, ThePostmanStopsForHisLetter) {
    TalkDoerLite* postman = Visit("Postman");
    // Taken after the 60 frames of Visit, so the change 30 frames later shows that he walks even
    // with the hero beside him.
    const Vector3 place = postman->transform()->Position();
    RunFrames(30);
    EXPECT_NE(postman->transform()->Position(), place);
    const int coins = hero->carriedConsumables.Currency();
    Converse(postman, hero);
    EXPECT_EQ(hero->carriedConsumables.Currency(), coins + 12);
    // The talk only interrupts his way: he pays 12 coins and goes on.
    EXPECT_EQ(StateOf(postman), "Walk on");
}
