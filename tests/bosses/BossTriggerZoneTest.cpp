/*
 * Checks that a trigger zone starts a boss intro only if a boss is set to wait for it. The player
 * crosses the same zone twice, first with no boss on the level and then with one, and the zone's
 * own flag and the global intro flag tell the visits apart.
 */
#include "bosses/common/BossTriggerZone.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "bosses/common/GenericIntroDoer.h"
#include "engine/content/Pack.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

TEST(BossTriggerZoneTest, StartsTheIntroThatWaitsForIt) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(30);
    GameObject* zone = GameObject::Instantiate(LoadTemplate(R"(
name: Zone
components:
  - SpeculativeRigidbody: {PixelColliders: [{CollisionLayer: Pickup, ColliderGenerationMode: Manual, ManualWidth: 32, ManualHeight: 32, IsTrigger: true}]}
  - BossTriggerZone
)"),
                                               {30, 6});
    auto* trigger = zone->GetComponent<BossTriggerZone>();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // Warps to the left of the zone and walks right through it, so each visit is a fresh entry.
    auto visit = [&] {
        player->WarpToPoint({28, 7});
        InputFeed::Key(KeyCode::D, true);
        RunFrames(30);
        InputFeed::Key(KeyCode::D, false);
        RunFrames(3);
    };
    visit();
    // The flag must stay unset, or the zone would be used up before the boss arrives.
    EXPECT_FALSE(trigger->HasTriggered) << "nobody waits for it";

    GameObject* king = GameObject::Instantiate(OrvikResources::Load("Enemies/ZivudaZiva"), {36, 10});
    king->GetComponent<GenericIntroDoer>()->triggerType = GenericIntroDoer::TriggerType::BossTriggerZone;
    RunFrames(3);
    // The boss being there isn't enough; the intro waits for the next visit.
    EXPECT_FALSE(GameManager::IsBossIntro);
    visit();
    EXPECT_TRUE(trigger->HasTriggered);
    EXPECT_TRUE(GameManager::IsBossIntro);
}
