/*
 * Rides the elevators of a test level: departure for one or two players, the question before
 * leaving, the exchange with a second car, and arrival. The fixture loads the level and keeps the
 * hero far from the shaft, and each test then warps him in front of it or inside. Frames are run
 * between the steps because cars and doors take time. Whether the hero accepts input and whether a
 * level is loading show how far a ride has come.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../modes/week/BeginWeek.h"
#include "actors/HealthHaver.h"
#include "core/GameWindows.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "player/LostThings.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "text/TalkDoerLite.h"
#include "world/debris/DebrisObject.h"
#include "world/elevators/ElevatorArrivalController.h"
#include "world/elevators/ElevatorDepartureController.h"

namespace {
class ElevatorTest : public testing::Test {
protected:
    ElevatorTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        // The player is read only after a few frames, when the level has had time to set him up.
        RunFrames(5);
        hero = GameManager::Instance()->PrimaryPlayer();
        hero->WarpToPoint({2, 3});
    }

    template <class Elevator>
    Elevator* Place(const char* name) {
        auto* elevator = GameObject::Instantiate(OrvikResources::Load(name), kPlace)->GetComponent<Elevator>();
        elevator->ConfigureOnPlacement(Floor().data->Entrance);
        return elevator;
    }
    static const Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }
    static bool IsLeaving() { return GameManager::Instance()->IsLoadingLevel(); }

    static constexpr Vector3 kPlace{30, 12};
    // Both points are 2.5 to the right of the placing point; one is 0.8 below it, the other 4.
    static constexpr Vector2 kInside{32.5f, 11.2f}, kInFront{32.5f, 8};
    PlayerController* hero;
};
}  // namespace

TEST_F(ElevatorTest, ComesToAPlayerAndTakesHimAlong) {
    auto* elevator = Place<ElevatorDepartureController>("Elevators/Departure");
    RunFrames(10);
    const GameObject* car = elevator->elevatorAnimator->gameObject();
    // The hero is still at 2, 3, too far away to call the car.
    EXPECT_FALSE(car->IsActive());
    hero->WarpToPoint(kInFront);
    RunFrames(60);
    EXPECT_TRUE(car->IsActive());
    EXPECT_TRUE(elevator->elevatorFloor->IsActive());
    EXPECT_FALSE(hero->IsFalling());
    EXPECT_FALSE(IsLeaving());

    hero->WarpToPoint(kInside);
    // Control is taken as soon as he is inside, but the level may load only after the doors have
    // closed.
    RunFrames(3);
    EXPECT_FALSE(hero->AcceptingAnyInput());
    EXPECT_FALSE(IsLeaving()) << "the doors close first";
    RunFrames(30);
    EXPECT_TRUE(IsLeaving());
}

TEST_F(ElevatorTest, WaitsForAllWhoLive) {
    GameManager* game = GameManager::Instance();
    game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    auto* partner =
        GameObject::Instantiate(Floor().defaultPlayerPrefab, Vector3(kInFront))->GetComponent<PlayerController>();
    partner->PlayerIDX = 1;
    // The list of players is rebuilt after the partner has his index, so that the elevator counts
    // both.
    game->RefreshAllPlayers();
    Place<ElevatorDepartureController>("Elevators/Departure");
    hero->WarpToPoint(kInFront);
    RunFrames(60);
    hero->WarpToPoint(kInside);
    RunFrames(30);
    EXPECT_FALSE(IsLeaving());
    // One of two is not enough to depart, and the one inside keeps control so that he can walk out
    // again.
    EXPECT_TRUE(hero->AcceptingAnyInput());
    partner->WarpToPoint(kInside);
    RunFrames(30);
    EXPECT_TRUE(IsLeaving());
}

TEST_F(ElevatorTest, AsksOnceWhetherTheWeekGoesOnAlsoWhenThingsLieBehind) {
    static int s_questions;
    s_questions = 0;
    BeginWeek();
    // The way of asking is shared by the whole program, so it is saved here and put back at the
    // end. Otherwise later tests would get this answer too.
    const auto windows = GameWindows::Ask;
    GameWindows::Ask.SetAnswer([](const PlayerQuestion& question) {
        ++s_questions;
        question.confirm();
    });
    // A thing left behind is a second reason to ask. The count of 1 shows that both reasons lead
    // to one question.
    LostThings::Note(GameObject::Create("Lost")->AddComponent<PassiveItem>());
    Place<ElevatorDepartureController>("Elevators/Departure");
    hero->WarpToPoint(kInFront);
    RunFrames(60);
    hero->WarpToPoint(kInside);
    RunFrames(120);
    EXPECT_TRUE(hero->AcceptingAnyInput()) << "he can still turn back";
    RunFrames(90);
    EXPECT_FALSE(hero->AcceptingAnyInput()) << "the doors close";
    EXPECT_EQ(s_questions, 1);
    GameWindows::Ask = windows;
}

// The button beside it calls the other car and sends it away again.
TEST_F(ElevatorTest, GivesItsPlaceToTheCryoElevator) {
    auto* elevator = Place<ElevatorDepartureController>("Elevators/Departure");
    const GameObject* car = elevator->elevatorAnimator->gameObject();
    hero->WarpToPoint(kInFront);
    RunFrames(60);
    // Interact takes control from the hero and the event gives it back. The 200 frames leave time
    // for one car to go and the other to come.
    auto callOther = [this] {
        TalkDoerLite* button = FindAll<TalkDoerLite>().front();
        button->Interact(hero);
        EXPECT_FALSE(hero->AcceptingAnyInput());
        button->SendScriptrailEvent("call");
        EXPECT_TRUE(hero->AcceptingAnyInput());
        RunFrames(200);
    };
    callOther();
    EXPECT_FALSE(car->IsActive());
    EXPECT_FALSE(IsLeaving());
    // A repeated switch must not toggle: the first car stays away until the button is used again.
    elevator->SwitchToCryoElevator();  // it waits already
    EXPECT_FALSE(car->IsActive());
    callOther();
    EXPECT_TRUE(car->IsActive());

    // The third call brings the other car back, and boarding it at the same place leaves the level
    // as well.
    callOther();
    hero->WarpToPoint(kInside);
    RunFrames(5);
    EXPECT_FALSE(hero->AcceptingAnyInput());
    RunFrames(60);
    EXPECT_TRUE(IsLeaving());
}

TEST_F(ElevatorTest, LeavesAnOpenShaftBehind) {
    auto* elevator = Place<ElevatorArrivalController>("Elevators/Arrival");
    hero->WarpToPoint(kInside);
    elevator->DoArrival(hero, 1);
    elevator->DoArrival(hero, 1);  // for a second player; it comes once
    RunFrames(70);
    EXPECT_TRUE(hero->IsInputOverridden());
    RunFrames(60);
    EXPECT_FALSE(hero->IsInputOverridden());
    // The shaft stays closed under the hero and opens only after he has moved away, so he cannot
    // fall in on arrival.
    EXPECT_FALSE(Floor().CellSupportsFalling(kPlace));
    EXPECT_EQ(FindAll<DebrisObject>().size(), 11u) << "the stones around the shaft";

    hero->WarpToPoint({2, 3});
    RunFrames(5);
    EXPECT_TRUE(Floor().CellSupportsFalling(kPlace));
    EXPECT_FALSE(Floor().CellSupportsFalling(kPlace + Vector3(0, -2))) << "the corners in front stay";
    // The car is hidden some time after the shaft has opened, not at once.
    RunFrames(90);
    EXPECT_FALSE(elevator->elevatorAnimator->gameObject()->IsActive());
}
