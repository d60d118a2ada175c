/*
 * Checks a pool that hands out copies of a template, up to a limit. Copies are made ahead,
 * spawned, refused or recycled at the limit, given back, and dropped when a level loads. The steps
 * build on each other, so their order matters.
 */
#include "guikit/qvPoolManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

#include "engine/scene/Messages.h"
#include "guikit/qvPooledObject.h"

namespace {
// Counts how often its copy is taken and given back.
class Piece : public Component {
public:
    int taken = 0, returned = 0;
    void OnObjectSpawned() { ++taken; }
    void OnObjectDespawned() { ++returned; }
};
CLASS(Piece, Component);
METHODS(Piece, OnObjectSpawned, OnObjectDespawned);

GameObject* MakeTemplate() {
    GameObject* original = GameObject::Create("Piece");
    original->AddComponent<Piece>();
    return original;
}
}  // namespace

TEST(qvPoolManagerTest, HandsOutAsManyCopiesAsItMay) {
    auto* manager = GameObject::Create("Pools")->AddComponent<qvPoolManager>();
    manager->AddPool("Pieces", MakeTemplate());
    EXPECT_THROW(manager->AddPool("Pieces", MakeTemplate()), std::invalid_argument);
    EXPECT_THROW((*manager)["Parts"], std::out_of_range);
    qvPoolManager::ObjectPool& pool = (*manager)["Pieces"];
    pool.initialPoolSize = 5;
    pool.maxInstances = 2;
    // The limit wins over the initial size: of 5 wanted copies only 2 are made.
    pool.Preload();
    EXPECT_EQ(manager->transform()->ChildCount(), 2);

    GameObject *first = pool.Spawn(), *second = pool.Spawn({1, 2, 3}, {});
    EXPECT_EQ(first->Name(), "Pieces 1");
    EXPECT_TRUE(first->IsActive());
    EXPECT_EQ(second->transform()->Position(), Vector3(1, 2, 3));
    EXPECT_EQ(pool.Spawn(), nullptr);
    pool.limitType = qvPoolManager::ObjectPool::LimitReachedAction::Error;
    EXPECT_THROW(pool.Spawn(), std::runtime_error);
    pool.limitType = qvPoolManager::ObjectPool::LimitReachedAction::Recycle;
    EXPECT_EQ(pool.Spawn(), first);
    // Preloading does not count as taking: one call comes from the first spawn, one from the
    // recycling.
    EXPECT_EQ(first->GetComponent<Piece>()->taken, 2);

    second->GetComponent<qvPooledObject>()->Despawn();
    // The copy is already back in the pool, so a second return must not send the message again.
    pool.Despawn(second);
    EXPECT_EQ(second->GetComponent<Piece>()->returned, 1);
    EXPECT_FALSE(second->IsActive());
    EXPECT_EQ(pool.Spawn(), second);

    manager->OrvikOnLevelWasLoaded();
    RunFrames();
    EXPECT_EQ(manager->transform()->ChildCount(), 0);
    // The pool itself outlives its copies and makes new ones on demand.
    EXPECT_TRUE(pool.Spawn());
}
