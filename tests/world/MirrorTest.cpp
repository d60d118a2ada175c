/*
 * Loads a floor with a haunted mirror and checks its reflections and the two ways to break it. The
 * constructor sets the seed before the scene loads and looks for the hero, mirror and chest only
 * when the floor is ready. Touching the mirror opens the chest behind it and a shot leaves it
 * closed, but both add three to the curse.
 */
#include <gtest/gtest.h>

#include "../dungeon/CastleFloor.h"
#include "combat/shots/Projectile.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "items/IPlayerInteractable.h"
#include "items/loot/Chest.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/OrvikResources.h"
#include "world/MirrorDweller.h"

namespace {
class MirrorTest : public testing::Test {
protected:
    MirrorTest() {
        GameManager::Instance()->SetCurrentRunSeed(1);  // on others the chest is a mimic
        Scenes::Load("mirror");
        WaitForFloor();
        RunFrames(120);
        hero = GameManager::Instance()->PrimaryPlayer();
        mirror = FindObject("HauntedMirror(Clone)");
        chest = FindFirst<Chest>();
        chest->MimicGuid.clear();
    }
    // Before the glass, and so far to its right.
    void Stand(float across) {
        // He stands 2.5 units below the mirror, and the ten frames let the reflection follow him.
        hero->WarpToPoint(Vector2(mirror->transform()->Position()) + Vector2(across, -2.5f));
        RunFrames(10);
    }
    // The part must exist, as the result of Find is used unchecked. For the glass, which has to be
    // gone, the test calls Find itself.
    GameObject* Part(const char* name) const { return mirror->transform()->Find(name)->gameObject(); }

    Ref<PlayerController> hero;
    Ref<GameObject> mirror;
    Ref<Chest> chest;
};
}  // namespace

TEST_F(MirrorTest, OpensItsHiddenChestAndCursesWhoHasLooked) {
    EXPECT_FALSE(chest->renderer()->IsEnabled());
    // The chest in the glass has to look like the real one, which is not drawn.
    EXPECT_EQ(Part("Chest")->GetComponent<spkBaseSprite>()->Collection(), chest->sprite()->Collection());
    EXPECT_FALSE(Part("Coop player")->IsActive());
    Stand(0);
    EXPECT_TRUE(Part("Player")->GetComponent<Renderer>()->IsEnabled());
    Stand(6);
    EXPECT_FALSE(Part("Player")->GetComponent<Renderer>()->IsEnabled());

    chest->IsLocked = true;
    chest->BecomeCoopChest();  // one of two has fallen, and comes back
    RunFrames(60);
    chest->UnbecomeCoopChest();
    RunFrames(60);
    EXPECT_TRUE(chest->IsLocked);
    // Changing back restores the lock but must not make it visible, as the chest is still hidden.
    EXPECT_FALSE(chest->LockAnimator->renderer()->IsEnabled());

    // The curse is compared with its value before, so it needn't start at zero.
    const int curse = PlayerStats::GetTotalCurse();
    mirror->GetComponent<IPlayerInteractable>()->Interact(hero);
    RunFrames(90);
    EXPECT_TRUE(chest->IsOpen);
    EXPECT_EQ(PlayerStats::GetTotalCurse(), curse + 3);
    EXPECT_FALSE(mirror->transform()->Find("Glass"));
    EXPECT_TRUE(Part("Shards")->IsActive());
}

TEST_F(MirrorTest, AShotBreaksItAndLeavesTheChestClosed) {
    const int curse = PlayerStats::GetTotalCurse();
    Stand(1);
    // The shot starts one unit below the mirror, between it and the hero, and flies straight up.
    auto* shot = GameObject::Instantiate(OrvikResources::Load("Projectiles/Shard"),
                                         mirror->transform()->Position() + Vector3(1, -1, 0))
                     ->GetComponent<Projectile>();
    shot->SetOwner(hero);
    shot->SendInDirection({0, 1}, true);
    RunFrames(60);
    EXPECT_FALSE(chest->IsOpen);
    EXPECT_EQ(PlayerStats::GetTotalCurse(), curse + 3);
}
