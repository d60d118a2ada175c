/*
 * Holds the steps that the boss tests share. Begin must come first: it loads a scene and fills in
 * boss, room and player, which the other steps use. The intro is then started by walking in or by
 * a warp, and ended by waiting or by SkipIntro. After that the fight can be narrowed to one
 * attack, its shots counted, and its enemies hurt by direct damage instead of by shooting.
 */
#include "BossFight.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "modes/ChallengeManager.h"
#include "modes/ChallengeModifier.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

void BossFight::Begin(const char* scene) {
    Scenes::Load(scene);
    // The conditions are checked from left to right, so nothing asks for a floor before there is a
    // manager and a floor to ask.
    RunUntil([] {
        Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
        return floor && floor->FrameDungeonGenerationFinished >= 0 && !GameManager::Instance()->IsLoadingLevel();
    });
    RunFrames(60);  // the hero falls in
    // Where several bosses share a room, the last one in the list is kept; tests with two look up
    // the other themselves.
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy->healthHaver()->IsBoss()) boss = enemy;
    ASSERT_TRUE(boss);
    room = boss->parentRoom;
    player = GameManager::Instance()->PrimaryPlayer();
    // Keeps the hero alive through long waits. BecomeTarget lifts it for tests in which enemies
    // must aim at him.
    player->healthHaver()->PreventAllDamage = true;
}

void BossFight::WalkIn() {
    RoomHandler* entrance = GameManager::Instance()->Dungeon()->data->Entrance;
    player->WarpToPoint(
        entrance->GetCellAdjacentToExit(entrance->connectedDoors.at(0)->exitDefinition).ToVector2(0.25f, 0.1f));
    // The key stays down until the intro begins, so it doesn't matter how long the way is.
    InputFeed::Key(KeyCode::W, true);
    RunUntil([] { return GameManager::IsBossIntro; });
    InputFeed::Key(KeyCode::W, false);
}

void BossFight::SkipIntro() {
    RunFrames(10);
    InputManagerEx::isNeedSkip = true;
    RunUntil([] { return !GameManager::IsBossIntro; });
}

void BossFight::LoseBossInIntro(int frames) {
    player->WarpToPoint(boss->CenterPosition() - Vector2(5, 5));
    RunUntil([] { return GameManager::IsBossIntro; });
    RunFrames(frames);
    // Removes the boss without killing it, so nothing that follows a death can clean up after the
    // intro.
    boss->gameObject()->Destroy();
    RunFrames(30);
    EXPECT_FALSE(GameManager::IsBossIntro || GameManager::Instance()->PreventPausing());
    EXPECT_FALSE(player->IsInputOverridden());
    EXPECT_EQ(Time::TimeScale(), 1);
}

// Only attacks directly inside a top-level group are changed. An unknown name sets each named
// attack there to 0, which is how tests stop the one they let through before.
void BossFight::LeaveAttack(const std::string& nickName) {
    for (AttackBehaviorBase* behavior : boss->behaviorSpeculator()->AttackBehaviors)
        if (auto* group = As<AttackBehaviorGroup>(behavior))
            for (auto& attack : group->AttackBehaviors) attack->Probability = attack->NickName == nickName ? 1 : 0;
}

void BossFight::BecomeTarget() const {
    player->healthHaver()->PreventAllDamage = false;
    // He can be aimed at again but still takes no harm, as vulnerability is switched off in place
    // of the full protection.
    player->healthHaver()->SetIsVulnerable(false, "Test");
}

int BossFight::CountShots(int frames) {
    int shots = 0;
    for (int i = 0; i < frames; ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
    }
    return shots;
}

void BossFight::Hit(AIActor* enemy, float damage) {
    enemy->healthHaver()->ApplyDamage(damage, {}, "Test", {}, {}, true, nullptr, true);
}
// Takes more than half: of 100 health the first call asks for 60, and a second would ask for more
// than the 40 left.
void BossFight::Wound(AIActor* enemy) { Hit(enemy, 0.6f * enemy->healthHaver()->GetMaxHealth()); }
void BossFight::Kill(AIActor* enemy) { Hit(enemy, 10000); }

// Hides the base version and calls it first, because the room must be known before strangers to it
// can be erased. The loop goes over a copy of references, since erasing may change the list, and
// skips those that have gone meanwhile.
void BossChallenge::Begin(const char* scene) {
    BossFight::Begin(scene);
    // Whoever a wall hides on the way would be a fight of its own.
    for (AIActor* enemy : std::vector<Ref<AIActor>>(StaticReferenceManager::AllEnemies.begin(),
                                                    StaticReferenceManager::AllEnemies.end()))
        if (enemy && enemy->parentRoom != room) enemy->EraseFromExistence(true);
    ChallengeManager::SetChallengeModeType(ChallengeModeType::ChallengeMode);
    RunFrames(2);
}

void BossChallenge::ExpectChallenge(const std::string& name) {
    const auto& challenges = ChallengeManager::Instance()->ActiveChallenges();
    ASSERT_EQ(challenges.size(), 1u);
    EXPECT_EQ(challenges[0]->DisplayName, name);
}
