#pragma once
#include <functional>

#include "engine/scene/Component.h"

// Advances the game by frames.
class FrameLoop {
public:
    // One frame, from the clocks to the end of what was destroyed.
    static void RunFrame();
    // Called where the cameras draw.
    static void SetDrawing(void (*draw)()) { s_draw = draw; }

    // Runs the call on the main thread before the next frame's callbacks. From any thread.
    static void Post(std::function<void()> call);
    // The same, but at once when this is the main thread already.
    static void RunOnMainThread(std::function<void()> call);

    // Objects of the class keep their data as long as anybody refers to them, not just for some seconds after their
    // end.
    static bool KeepWhole(const ClassInfo& classInfo);

    // Ends every object and forgets all that was to happen; for tests, and when the program ends.
    static void Reset();
    // Raised by Reset, for those who keep something of the world for themselves.
    static Event<void()> OnReset;

private:
    friend class Component;
    friend class GameObject;
    friend class Pack;

    static void Enqueue(Component* component);
    static void AddCallbacks(Component* component);
    static void RemoveCallbacks(Component* component);
    static void StartNew();
    static void RunPosted();
    static void DestroyAtFrameEnd(Object* object, float delay);
    static void DestroyPending();
    // Keeps an ended object readable while something still refers to it.
    static void Bury(Ref<Object> object);
    static void EmptyOldGraves();

    static void (*s_draw)();
};

// One line beside CLASS; derived classes inherit it.
#define OUTLIVED_BY_REFERENCES(Type) static const bool s_isKeptWhole = FrameLoop::KeepWhole(ClassInfoOf<Type>)
