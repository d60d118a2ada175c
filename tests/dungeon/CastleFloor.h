#pragma once
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "run/GameManager.h"

// After the scene "castle" was loaded, or another floor: until the hero stands on it.
inline void WaitForFloor() {
    constexpr int kMaxFrames = 1000;
    auto isReady = [] {
        Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
        return floor && floor->FrameDungeonGenerationFinished >= 0 && !GameManager::Instance()->IsLoadingLevel();
    };
    for (int i = 0; i < kMaxFrames && !isReady(); ++i) RunFrames();
    ASSERT_TRUE(isReady());
    RunFrames(60);  // the hero falls in
}
