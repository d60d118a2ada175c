/*
 * Fills the spawn manager beyond its limits and checks which objects give way: the lowest in
 * priority first, and among equals the oldest. Separate limits are tried for all clutter, for
 * decals at one spot and for marks in a room. Removal is gradual, so counts are read at chosen
 * frames and survivors are checked through Refs.
 */
#include "world/debris/EphemeralObject.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/TimeInvariantBehaviour.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/SpawnManager.h"
#include "world/debris/DecalObject.h"

namespace {
using Priority = EphemeralObject::EphemeralPriority;

struct EphemeralObjectTest : testing::Test {
    EphemeralObjectTest() {
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        manager = GameObject::Create("_SpawnManager")->AddComponent<SpawnManager>();
        manager->Decals = GameObject::Create("Decals")->transform();
    }

    static Ref<EphemeralObject> Place(Priority priority = Priority::Middling) {
        auto* clutter = GameObject::Create("Clutter")->AddComponent<EphemeralObject>();
        clutter->Priority = priority;
        return clutter;
    }

    SpawnManager* manager;
};
}  // namespace

TEST_F(EphemeralObjectTest, TheOldestFadeWhenThereAreTooMany) {
    manager->MaxObjects = 10;
    Ref<EphemeralObject> important = Place(Priority::Critical), important2 = Place(Priority::Critical);
    std::vector<Ref<EphemeralObject>> clutter;
    for (int i = 0; i < 70; ++i) clutter.push_back(Place(Priority::Ephemeral));
    RunFrames();
    // One frame after the start the lowest priority has become Minor, while Critical is left as it
    // was.
    EXPECT_EQ(clutter[0]->Priority, Priority::Minor);
    EXPECT_EQ(important->Priority, Priority::Critical);
    RunFrames();
    // Of 2 + 70 = 72 objects, 12 go at once, down to 50 above the limit of 10. After that one goes
    // in each frame: 60 - 25 = 35.
    EXPECT_EQ(manager->CurrentObjects(), 60);  // the rest goes one by one
    RunFrames(25);
    EXPECT_EQ(manager->CurrentObjects(), 35);
    RunFrames(150);
    EXPECT_EQ(manager->CurrentObjects(), 10);
    // Ten places are left: two for the critical objects and eight for the newest clutter, numbers
    // 62 to 69.
    EXPECT_TRUE(important && important2 && clutter[69] && clutter[62]);
    EXPECT_FALSE(clutter[61]);

    GameObject* inactive = clutter[69]->gameObject();
    // An inactive object has to go within a frame too, although it cannot fade by itself.
    inactive->SetActive(false);
    clutter[69]->TriggerDestruction();
    RunFrames();
    EXPECT_FALSE(clutter[69]);
}

TEST_F(EphemeralObjectTest, DecalsMakeRoomForNewOnes) {
    GameObject* stain = GameObject::Create("Stain");
    stain->AddComponent<DecalObject>()->Priority = Priority::Minor;
    stain->SetActive(false);
    auto spawn = [&] {
        GameObject* decal = SpawnManager::SpawnDecal(stain, Vector3(5, 5, 0), {}, true);
        // No decal comes back when there is no room and nothing may be displaced; an empty Ref
        // reports that.
        if (!decal) return Ref<DecalObject>();
        decal->SetActive(true);
        RunFrames();
        return Ref<DecalObject>(decal->GetComponent<DecalObject>());
    };
    std::vector<Ref<DecalObject>> decals;
    for (int i = 0; i < 6; ++i) decals.push_back(spawn());
    // The sixth decal at the same spot pushes out the first, which takes some frames to disappear.
    EXPECT_EQ(manager->CurrentObjects(), 5);
    RunFrames(70);
    EXPECT_FALSE(decals[0]);
    EXPECT_TRUE(decals[1] && decals[5]);

    for (const Ref<DecalObject>& decal : decals)
        if (decal) decal->Priority = Priority::Critical;
    // With the remaining decals critical, none may be displaced, so the new one is refused.
    EXPECT_FALSE(spawn());
}

TEST_F(EphemeralObjectTest, TheOldestMarkOfARoomGoesAlsoWhenMarksAreUsedAgain) {
    GameObject* mark = GameObject::Create("Mark");
    mark->SetActive(false);
    auto* limited = mark->AddComponent<DecalObject>();
    limited->IsRoomLimited = true;
    limited->MaxNumberInRoom = 2;
    auto spawn = [&] {
        Ref<GameObject> decal = SpawnManager::SpawnVFX(mark);
        RunFrames();
        return decal;
    };
    Ref<GameObject> first = spawn(), second = spawn();
    SpawnManager::Despawn(first);
    Ref<GameObject> again = spawn();
    // The rest has meaning only if the same object was used again. Its age must then count from
    // the second use, which makes the other mark the oldest of three when two are allowed.
    ASSERT_EQ(again, first);
    Ref<GameObject> last = spawn();
    RunFrames(60);
    EXPECT_FALSE(second);
    EXPECT_TRUE(again && last);
}
