/*
 * Checks how coroutine tasks resume, by letting them append words to s_steps and comparing that
 * string after results and frames. Window::Show() awaits Ask(), which awaits a TaskSource, so one
 * SetResult() has to travel through both before the text is complete. Further coroutines await
 * routines, waits, scene loads and failing tasks. The tests share s_steps, so TakeSteps() empties
 * it whenever it reads it.
 */
#include "engine/scene/Task.h"

#include <gtest/gtest.h>

#include <thread>

#include "../TestMain.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scene.h"

namespace {
std::string s_steps;

struct Window : Component {
    std::string title = "window";

    Task<int> Ask(TaskSource<int> service) {
        int answer = co_await service.GetTask();
        s_steps += title + " ";
        co_return answer + 1;
    }
    Task<> Show(TaskSource<int> service) {
        s_steps += "asks ";
        s_steps += std::to_string(co_await Ask(service)) + " ";
    }
    Routine ShowByRoutine(TaskSource<int> service) {
        int answer = co_await Ask(service);
        s_steps += "routine " + std::to_string(answer) + " ";
    }
};
CLASS(Window, Component);

// With 0 it throws without waiting for a frame, with 1 it lets one pass first.
Routine Fail(int frames) {
    for (; frames > 0; --frames) co_await NextFrame();
    throw std::runtime_error("the routine failed");
}

Task<> AwaitEverything() {
    co_await NextFrame();
    s_steps += Format("frame {0} ", Time::FrameCount());
    co_await Seconds(0.05f);
    s_steps += Format("frame {0} ", Time::FrameCount());
    co_await Fail(0);
    co_await Fail(1);
    s_steps += Format("frame {0} ", Time::FrameCount());
}

Task<std::string> FailingService() {
    co_await NextFrame();
    throw std::runtime_error("no connection");
}
Task<> CatchError() {
    try {
        s_steps += co_await FailingService();
    } catch (const std::runtime_error& error) {
        s_steps += error.what();
    }
}

Task<> AwaitScene() {
    Ref<SceneLoad> load = Scenes::Load("Hall");
    co_await load;
    s_steps += load->IsDone() ? "loaded" : "early";
}

std::string TakeSteps() { return std::exchange(s_steps, {}); }
Window* NewWindow() { return GameObject::Create("Window")->AddComponent<Window>(); }
}  // namespace

TEST(TaskTest, GoesOnInsideTheCompletingCall) {
    Window* window = NewWindow();
    TaskSource<int> service;
    Task<> task = window->Show(service);
    EXPECT_EQ(TakeSteps(), "asks ");
    service.SetResult(6);
    EXPECT_EQ(TakeSteps(), "window 7 ");
    EXPECT_TRUE(task.IsCompleted());
    // The task is already completed, so a second result changes nothing.
    service.SetResult(8);
    EXPECT_EQ(TakeSteps(), "");
}

TEST(TaskTest, CompletedOnAnotherThreadGoesOnInTheNextFrame) {
    TaskSource<int> service;
    NewWindow()->Show(service);
    // The lambda's copy of the source completes the same task. After join() the result is
    // certainly set, so the steps still missing show that the coroutine waits for a frame.
    std::thread([service] { service.SetResult(1); }).join();
    EXPECT_EQ(TakeSteps(), "asks ");
    RunFrames();
    EXPECT_EQ(TakeSteps(), "window 2 ");
}

TEST(TaskTest, AwaitsRoutinesAndWaits) {
    ExpectError("the routine failed");
    ExpectError("the routine failed");
    // Both errors of Fail() go to the log, not to the awaiting task, which carries on. At 60
    // frames a second 0.05 s take 3 frames, from 1 to 4; Fail(0) adds none and Fail(1) adds one.
    AwaitEverything();
    RunFrames(8);
    EXPECT_EQ(TakeSteps(), "frame 1 frame 4 frame 5 ");
}

TEST(TaskTest, IsAwaitedByRoutines) {
    TaskSource<int> service;
    Window* window = NewWindow();
    window->StartRoutine(window, window->ShowByRoutine(service));
    RunFrames(2);
    EXPECT_EQ(TakeSteps(), "");
    service.SetResult(1);
    RunFrames();
    EXPECT_EQ(TakeSteps(), "window routine 2 ");
}

TEST(TaskTest, AwaitsLoads) {
    // Stands in for the reading of scenes and is put back at the end, because Scenes::Read
    // outlives the test.
    auto read = std::exchange(Scenes::Read, [](const std::string&, std::vector<GameObject*>&) { return true; });
    AwaitScene();
    RunFrames();
    EXPECT_EQ(TakeSteps(), "");
    RunFrames();
    EXPECT_EQ(TakeSteps(), "loaded");
    Scenes::Read = read;
}

TEST(TaskTest, ErrorsReachWhoeverAwaitsOrTheLog) {
    CatchError();
    RunFrames();
    EXPECT_EQ(TakeSteps(), "no connection");
    ExpectError("no connection");
    FailingService();
    RunFrames();
}

TEST(TaskTest, OutlivesItsObjectOnlyWhileThatCanBeRead) {
    TaskSource<int> quick, slow;
    Window* window = NewWindow();
    window->Show(quick);
    window->Show(slow);
    TakeSteps();
    window->gameObject()->Destroy();
    RunFrames();
    quick.SetResult(1);
    EXPECT_EQ(TakeSteps(), "window 2 ");
    // Ask() reads the window's title when it resumes. That still works shortly after Destroy(),
    // but 700 frames later the coroutine must not go on.
    RunFrames(700);
    slow.SetResult(1);
    EXPECT_EQ(TakeSteps(), "");
}

TEST(TaskTest, WithoutAnybodyToCompleteItEnds) {
    auto witness = std::make_shared<int>();
    auto wait = [](std::shared_ptr<int> held, Task<> forever) -> Task<> { co_await forever; };
    {
        TaskSource<> source;
        wait(witness, source.GetTask());
        // One count is the witness, the other the copy in the waiting coroutine. When the last
        // source goes, the coroutine is destroyed and its copy with it.
        EXPECT_EQ(witness.use_count(), 2);
    }
    EXPECT_EQ(witness.use_count(), 1);
}
