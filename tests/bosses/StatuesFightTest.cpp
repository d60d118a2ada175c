/*
 * Plays one whole boss fight in its real scene, from loading to the reward. The order matters: the
 * player is made immune to damage before the warp that brings on the intro, and the group is
 * watched for 600 frames before the first statue dies. The statues are then killed one after
 * another, and what is checked at the end, the flag, the unsealed room and the pedestal, comes
 * from the death of the last.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bosses/statues/BossStatuesController.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/AudioRecord.h"
#include "engine/scene/Scene.h"
#include "items/active/SilencerInstance.h"
#include "items/loot/RewardPedestal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"

using StatuesFightTest = BossFight;

// Each that dies makes the others stronger; the last one takes the group along.
TEST_F(StatuesFightTest, StatuesFightAsOne) {
    Scenes::Load("statues");
    RunUntil([] {
        // HasInstance comes first, because the calls after it go through the instance and the
        // chain stops at the first false.
        return GameManager::HasInstance() && GameManager::Instance()->Dungeon() && FindFirst<BossStatuesController>() &&
               !GameManager::Instance()->IsLoadingLevel();
    });
    RunFrames(60);
    Ref group = FindFirst<BossStatuesController>();
    player = GameManager::Instance()->PrimaryPlayer();
    player->healthHaver()->PreventAllDamage = true;
    room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(ToIntVector2(group->PatternCenter()));
    player->WarpToPoint(group->PatternCenter() - Vector2(8, 0));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    EXPECT_TRUE(room->IsSealed());
    const GameObject* shot = group->bulletBank()->CreateProjectileFromBank(group->PatternCenter(), 0, "defaultPulse");
    EXPECT_EQ(shot->GetComponent<Projectile>()->OwnerName, "The Paperweights") << "the last page names the killer";
    // A copy, so that the indexes below stay put whatever the group does with its own list.
    const std::vector<Ref<BossStatueController>> statues = group->allStatues;
    int shots = 0, airborne = 0, warnings = 0;
    for (int i = 0; i < 600; ++i) {
        RunFrames();
        // The peak of any single frame, not a sum: a bullet that flies for many frames would be
        // counted again and again.
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        airborne += !statues[0]->IsGrounded;
        // Adds at most one per frame, and a posted event without a clip doesn't count as a
        // warning.
        warnings += std::ranges::any_of(AudioRecord::LastFrame(), [](const PostedSound& sound) {
            return sound.event.starts_with("Play_BOSS_tell") && !sound.clip.empty();
        });
    }
    EXPECT_GE(warnings, 1);
    EXPECT_GT(shots, 20);
    EXPECT_GT(airborne, 100);

    for (size_t i = 0; i < statues.size(); ++i) {
        // Read before the kill, so it runs 4, 3, 2, 1.
        EXPECT_EQ(group->NumLivingStatues, 4 - static_cast<int>(i));
        Kill(statues[i]->aiActor());
        if (i == 0) {
            // Clears the field first, so that old bullets don't help to reach the 30 expected of
            // the answer.
            SilencerInstance::DestroyBulletsInRange(group->PatternCenter(), 100, true, false);
            size_t answers = 0;
            for (int frame = 0; frame < 85; ++frame) {
                RunFrames();
                answers = std::max(answers, StaticReferenceManager::AllProjectiles().size());
            }
            EXPECT_GE(answers, 30u) << "the others answer before they line up";
        }
        RunFrames(400);
        if (i == 2) EXPECT_TRUE(statues[3]->IsDuvo());
    }
    // The reference turns false once the group is destroyed.
    RunUntil([&] { return !group; });
    RunFrames(200);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_STATUES));
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}
