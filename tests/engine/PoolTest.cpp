/*
 * Takes copies of an original from a pool, gives them back and takes them again, while components
 * on parent and child note their callbacks in one shared string. A new copy is created, enabled
 * and then told that it has spawned; a reused one skips the creation. Other checks cover what
 * becomes of transforms, parents, scenes and destroyed copies between two lives.
 */
#include "engine/scene/Pool.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/scene/Scene.h"

namespace {
std::string s_calls;

struct Shot : Component {
    std::string letter = "s";
    bool hasPool = false;

    void Note(const char* call) { s_calls += letter + call + " "; }
    void WhenCreated() override { Note("C"); }
    void WhenEnabled() override { Note("E"); }
    void WhenStarted() override { Note("S"); }
    void WhenDisabled() override { Note("D"); }
    void OnSpawned() override {
        Note("+");
        // Asked during the callback itself, so the pool must know its copy before telling it of
        // its life.
        hasPool = Pool::Holding(transform()->Root()->gameObject()) != nullptr;
    }
    void OnDespawned() override { Note("-"); }
};
CLASS(Shot, Component, letter);

std::string TakeCalls() { return std::exchange(s_calls, {}); }

GameObject* MakeShot() {
    s_calls.clear();
    GameObject* original = GameObject::Create("Shot");
    // Made inactive before the components are added, so the original notes no calls of its own.
    original->SetActive(false);
    original->transform()->SetLocalScale({2, 2, 1});
    original->AddComponent<Shot>();
    GameObject::Create("Trail", original->transform())->AddComponent<Shot>()->letter = "t";
    return original;
}
}  // namespace

TEST(PoolTest, CopiesWakeOnceAndAreToldOfEachLife) {
    Pool* pool = Pool::Of(MakeShot());
    GameObject* shot = pool->Take({3, 4}, Quaternion::AroundZ(90));
    // Parent and child are both awake before either hears of the spawning; their start follows
    // with the next frame.
    EXPECT_EQ(TakeCalls(), "sC sE tC tE s+ t+ ");
    EXPECT_TRUE(shot->GetComponent<Shot>()->hasPool);
    EXPECT_EQ(shot->transform()->Position(), Vector3(3, 4));
    RunFrames();
    EXPECT_EQ(TakeCalls(), "sS tS ");

    GameObject* holder = GameObject::Create("Holder");
    holder->transform()->SetLocalScale({3, 3, 3});
    shot->transform()->SetParent(holder->transform());
    pool->GiveBack(shot);
    // Giving back twice counts once, as the single "s- t-" shows.
    pool->GiveBack(shot);
    EXPECT_EQ(TakeCalls(), "s- t- sD tD ");
    EXPECT_TRUE(pool->IsSleeping(shot));
    EXPECT_FALSE(shot->IsActive());
    // The sleeping copy has left its holder, or it would be destroyed here too.
    holder->DestroyNow();

    Transform* parent = GameObject::Create("Parent")->transform();
    parent->SetPosition({10, 0});
    EXPECT_EQ(pool->Take({1, 2}, {}, parent), shot);
    EXPECT_EQ(TakeCalls(), "sE tE s+ t+ ");
    // The place is meant in the world: the parent at (10, 0) doesn't shift it.
    EXPECT_EQ(shot->transform()->Position(), Vector3(1, 2));
    EXPECT_EQ(shot->transform()->LocalScale(), Vector3(2, 2, 1));
    EXPECT_EQ(shot->transform()->Parent(), parent);
    EXPECT_NE(pool->Take(), shot);
    RunFrames();
    // Clears the shared string, so the next test doesn't find these calls.
    TakeCalls();
}

TEST(PoolTest, PoolsOutliveTheirCopies) {
    GameObject* original = MakeShot();
    original->KeepAcrossScenes();
    Pool* pool = Pool::Of(original);
    GameObject* lasting = GameObject::Create("Lasting");
    lasting->KeepAcrossScenes();
    GameObject* first = pool->Take({}, {}, lasting->transform());
    GameObject* second = pool->Take();
    pool->GiveBack(first);
    pool->GiveBack(second);
    // Destroyed while it sleeps, so the pool must skip it and hand out the other one.
    second->DestroyNow();
    EXPECT_EQ(pool->Take(), first);
    EXPECT_EQ(first->GetScene(), Scenes::Active());
    EXPECT_EQ(Pool::Holding(original), nullptr);
    // The original isn't a copy, and giving it back changes nothing.
    pool->GiveBack(original);
    EXPECT_FALSE(pool->IsTaken(original) || pool->IsSleeping(original));
    TakeCalls();
}
