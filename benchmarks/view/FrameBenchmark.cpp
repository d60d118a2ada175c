#include <benchmark/benchmark.h>

#include <chrono>

#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Display.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scene.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

namespace {
void LoadFloor(const char* scene) {
    Scenes::Load(scene);
    auto isReady = [] {
        const Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
        return floor && floor->FrameDungeonGenerationFinished >= 0 && !GameManager::Instance()->IsLoadingLevel();
    };
    while (!isReady()) FrameLoop::RunFrame();
    for (int i = 0; i < 100; ++i) FrameLoop::RunFrame();  // the hero falls in
}

// Into the room with the most enemies, who can't hurt him.
void BeginFight() {
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    hero->healthHaver()->SetIsVulnerable(false, "benchmark");
    auto countEnemies = [](RoomHandler* room) {
        return room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All);
    };
    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    RoomHandler* room =
        *std::ranges::max_element(rooms, {}, [&](const Ref<RoomHandler>& r) { return countEnemies(r); });
    hero->WarpToPoint(room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
    for (int i = 0; i < 240; ++i) FrameLoop::RunFrame();
}
}  // namespace

// Frames of a fight as players see them, without a graphics card: all that the game's cameras draw, and the game
// itself. With 8 cores a frame must take less than 12 ms at 1280 by 720 and 16 ms at 1920 by 1080. On a busy machine
// the median and the least time say more than the average.
static void BM_FrameOfAFight(benchmark::State& state, const char* scene) {
    using Clock = std::chrono::steady_clock;
    FrameLoop::Reset();
    Random::Seed(1);
    const int height = static_cast<int>(state.range(0));
    Display::Open({.kind = DisplayKind::Offscreen, .width = height * 16 / 9, .height = height});
    Display::SetDrawing(false);
    LoadFloor(scene);
    Display::SetDrawing(true);  // shaders are compiled and shadows painted when they are needed first
    BeginFight();
    std::vector<double> times;
    for (auto _ : state) {
        const Clock::time_point start = Clock::now();
        FrameLoop::RunFrame();
        times.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
    }
    std::ranges::sort(times);
    state.counters["median"] = times[times.size() / 2];
    state.counters["least"] = times.front();
    FrameLoop::Reset();
    Display::Close();
}
#define FIGHT(scene)                                   \
    BENCHMARK_CAPTURE(BM_FrameOfAFight, scene, #scene) \
        ->Arg(720)                                     \
        ->Arg(1080)                                    \
        ->Iterations(200)                              \
        ->Unit(benchmark::kMillisecond)                \
        ->MeasureProcessCPUTime()                      \
        ->UseRealTime()
FIGHT(castle);
FIGHT(forge);
FIGHT(abyss);
