#pragma once
#include "engine/scene/Component.h"

// A routine that a component runs; done when it has ended or was stopped.
class RunningRoutine final : public Operation {
public:
    RunningRoutine(Component* runner, Ref<Object> whose, Routine routine)
        : m_runner(runner), m_whose(std::move(whose)), m_routine(std::move(routine)) {}
    bool IsDone() const override { return !m_routine; }

private:
    friend class Routines;

    bool MustWait(bool isFrameEnd);
    void Step();
    void End();

    Ref<Component> m_runner;
    Ref<Object> m_whose;  // lives on while the routine may ask for it
    Routine m_routine;
    double m_wakeTime = 0;
    int m_ticksLeft = 0;
    int m_lastFrame = 0;  // in which it was stepped
    bool m_hasEnded = false;
};

// Steps the routines of all components.
class Routines {
public:
    // Without a runner it ends only by itself or by being stopped. It keeps whose method it is.
    static RunningRoutine* Start(Component* runner, FreeRoutine routine) {
        return Start(runner, {}, std::move(routine));
    }
    static RunningRoutine* Start(Component* runner, Ref<Object> whose, Routine routine);
    static void Stop(RunningRoutine* routine);
    static void StopAllOf(Component* runner);
    static void StopAll();
    // One that runs on somebody else may still ask this destroyed component, its object, or what it was called with.
    static bool Need(const Object* destroyed);

    // The engine's: between the frame callbacks and the late ones, and when the frame has been drawn.
    static void StepAll() { Step(false); }
    static void StepFrameEnd() { Step(true); }

private:
    static void Step(bool isFrameEnd);
};
