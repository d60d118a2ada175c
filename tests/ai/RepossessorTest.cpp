/*
 * Plays the fight with the hand that carries players off, on a floor loaded with a fixed seed. The
 * constructor brings the hero into its room and keeps hero, room and hand for the tests, which
 * then run frames and look at where the hero is or whether the hand is still about.
 */
#include <gtest/gtest.h>

#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "player/PlayerController.h"
#include "world/shrines/GraspMasterController.h"

namespace {
class RepossessorTest : public testing::Test {
protected:
    RepossessorTest() {
        GameManager::Instance()->SetCurrentRunSeed(1);  // on other floors somebody else has his place
        Scenes::Load("repossession");
        WaitForFloor();
        RunFrames(90);
        hero = GameManager::Instance()->PrimaryPlayer();
        hero->healthHaver()->SetHealthMaximum(100);  // nobody grabs the invulnerable
        hero->healthHaver()->FullHeal();
        room = hero->CurrentRoom();
        hand = FindFirst<GraspMasterController>()->aiActor();
    }
    void KillOthers() {
        // Iterates over a copy, as deaths can change the room's own list meanwhile.
        for (const Ref<AIActor>& enemy : std::vector(room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)))
            if (enemy && enemy != hand) enemy->healthHaver()->ApplyDamage(100000, Vector2::Zero(), "test");
    }

    Ref<PlayerController> hero;
    Ref<RoomHandler> room;
    Ref<AIActor> hand;
};
}  // namespace

TEST_F(RepossessorTest, CarriesPlayersBack) {
    EXPECT_TRUE(hand->IsGone);
    // Waits for up to 40 * 30 = 1200 frames.
    for (int i = 0; i < 40 && hero->CurrentRoom() == room; ++i) RunFrames(30);
    EXPECT_NE(hero->CurrentRoom(), room.Get());
}

TEST_F(RepossessorTest, LeavesOrRagesWhenNobodyIsLeft) {
    for (int wave = 0; wave < 12; ++wave) {
        // Killing again every 60 frames also catches enemies that arrive later.
        KillOthers();
        RunFrames(60);
    }
    RunFrames(180);
    // The reference is empty once the hand has been destroyed, which is one of the two good
    // endings.
    if (hand) EXPECT_FALSE(hand->IsGone);
}

TEST_F(RepossessorTest, GoesThoughItIsStunnedInEachAttack) {
    for (int frame = 0; frame < 1200; ++frame) {
        // The first kill comes at frame 420, so until then its attacks are interrupted while
        // others may live.
        if (frame > 400 && frame % 60 == 0) KillOthers();
        if (hand && hand->aiAnimator()->IsPlaying("tell")) hand->behaviorSpeculator()->Interrupt();
        RunFrames();
    }
    if (hand) EXPECT_FALSE(hand->IsGone);
}
