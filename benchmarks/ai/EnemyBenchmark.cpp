/*
 * Times what enemies spend on deciding and on finding their way. The first benchmark plays a fight
 * in the test level and keeps its own clock, so that the rest of the frame is left out. The other
 * two share the room that MakePillars builds, one asking the Pathfinder and one flooding the grid
 * by hand, with the dungeon's data reached through GameManager.
 */
#include <chrono>

#include "../Allocations.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "dungeon/Dungeon.h"
#include "engine/content/Resources.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"

namespace {
// What the behaviours of common enemies take of each frame of a fight in the test level.
void BM_EnemiesDecide(benchmark::State& state) {
    FrameLoop::Reset();
    // A fixed seed puts the enemies in the same cells in every run, without which two results
    // could not be compared.
    Random::Seed(1);
    GameObject::Instantiate(Resources::Load<GameObject>("orvik_resources_001:TestLevel/Level"));
    FrameLoop::RunFrame();
    GameManager* game = GameManager::Instance();
    // The player has to outlast the whole fight, which goes on for more than 1300 frames.
    game->PrimaryPlayer()->healthHaver()->SetIsVulnerable(false, "test");
    std::vector<Ref<BehaviorSpeculator>> minds;
    for (int i = 0; i < state.range(0); ++i) {
        static constexpr const char* kKinds[] = {"Wick", "Blot", "Knocker"};
        auto* kind = Resources::Load<GameObject>(Format("orvik_resources_001:Enemies/{0}", kKinds[i % 3]));
        IntVector2 cell(Random::Range(3, 40), Random::Range(3, 6));
        AIActor* enemy = AIActor::Spawn(kind->GetComponent<AIActor>(), cell, game->Dungeon()->data->Entrance, true);
        enemy->OnEngaged();
        minds.emplace_back(enemy->behaviorSpeculator());
    }
    for (int i = 0; i < 120; ++i) FrameLoop::RunFrame();
    // Once disabled, a mind is no longer called by RunFrame, so it decides once per round and only
    // while the clock runs.
    for (BehaviorSpeculator* mind : minds) mind->SetEnabled(false);  // they are called here

    using Clock = std::chrono::steady_clock;
    double longest = 0;
    for (auto _ : state) {
        Clock::time_point start = Clock::now();
        for (BehaviorSpeculator* mind : minds)
            if (mind) mind->EachFrame();
        std::chrono::duration<double> time = Clock::now() - start;
        // UseManualTime reports only what is handed over here, so the RunFrame below costs nothing
        // in the result.
        state.SetIterationTime(time.count());
        // The average would hide a single slow frame, so the worst is kept as well, in seconds
        // until the end.
        longest = std::max(longest, time.count());
        FrameLoop::RunFrame();
    }
    state.counters["longest ms"] = longest * 1000;
}
// The number of rounds is fixed, so that the fight lasts equally long on fast and slow machines.
BENCHMARK(BM_EnemiesDecide)->Arg(30)->Arg(100)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(1200);

// A room with pillars, in which ways lead around corners.
Pathfinder* MakePillars() {
    FrameLoop::Reset();
    auto* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
    for (int y = 0; y < 40; ++y) {
        room->rows.emplace_back(40, '.');
        // Besides the outer wall, blocks of 4 by 4 cells repeat every 8. In row 9, column 9 is
        // wall, as 9 % 8 = 1 in both directions, and column 12 is open, as 12 % 8 = 4.
        for (int x = 0; x < 40; ++x)
            if (x == 0 || y == 0 || x == 39 || y == 39 || (x % 8 < 4 && y % 8 < 4)) room->rows.back()[x] = '#';
    }
    room->Build();
    return Pathfinder::Instance();
}

void BM_FindPath(benchmark::State& state) {
    Pathfinder* finder = MakePillars();
    IntVector2 goal(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
    // Made after the room, whose allocations would otherwise be counted too.
    Allocations allocations(state);
    for (auto _ : state) {
        Ref<Path> path;
        finder->GetPath({5, 5}, goal, path);
        if (state.range(2)) path->Smooth({5.5f, 5.5f}, {0.3f, 0.2f}, CellTypes::FLOOR, false, IntVector2::One());
        benchmark::DoNotOptimize(path);
    }
}
BENCHMARK(BM_FindPath)
    ->ArgNames({"x", "y", "smooth"})
    ->Args({12, 12, 0})
    ->Args({12, 12, 1})
    ->Args({28, 12, 0})
    ->Args({28, 12, 1})
    ->Args({9, 12, 0});  // in a pillar

// The same ground as a plain flood, which knows neither sizes nor costs.
void BM_FloodCells(benchmark::State& state) {
    MakePillars();
    const DungeonData& grid = *GameManager::Instance()->Dungeon()->data;
    for (auto _ : state) {
        // One number per cell at x + y * 40, so (5, 5) is at 205. A value of -1 marks a cell not
        // yet reached.
        std::vector<int> steps(40 * 40, -1);
        std::vector<IntVector2> open = {{5, 5}};
        // The list is its own queue: it grows at the end while next moves through it, and the
        // flood is over when next catches up.
        for (size_t next = 0; next < open.size(); ++next) {
            // This has to be a copy, since push_back below may move the list in memory.
            IntVector2 cell = open[next];
            for (IntVector2 step : IntVector2::Cardinals()) {
                IntVector2 other = cell + step;
                if (grid.GetCellTypeSafe(other) != CellType::FLOOR || steps[other.x + other.y * 40] >= 0) continue;
                steps[other.x + other.y * 40] = steps[cell.x + cell.y * 40] + 1;
                open.push_back(other);
            }
        }
        benchmark::DoNotOptimize(steps);
    }
}
BENCHMARK(BM_FloodCells);
}  // namespace
