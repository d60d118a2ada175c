#pragma once
#include <string>
#include <string_view>

#include "engine/core/Object.h"

// What the time of a frame goes to. The name beside it is a class, a camera, a file or a template.
enum class FrameWork : uint8_t { Engine, Callbacks, Routines, Camera, Loading, Copying };

// A clock for frames, for whoever looks for what makes them slow. It stands still until it is begun.
class FrameTimes {
public:
    static void Begin();
    static bool IsOn() { return s_isOn; }

    // Around all that is done for one frame; what passes between two frames belongs to none.
    static void BeginFrame();
    static void EndFrame();

    // What the last frame's time went to, the dearest first, in one line.
    static std::string OfLastFrame();
    // How long frames took, which were the slowest, and what took most in all of them.
    static std::string Summary();

private:
    friend class TimedWork;

    static void Enter(FrameWork work, const char* name);
    static void GoOnWith(const char* name);
    static void Leave();
    // The same text for each equal name.
    static const char* Keep(std::string_view name);

    static inline bool s_isOn = false;
};

// What happens while it stands is this work, except for other timed work within.
class TimedWork {
public:
    TimedWork(FrameWork work, const Object* whose) : m_isTimed(FrameTimes::IsOn()) {
        if (m_isTimed) FrameTimes::Enter(work, NameOf(whose));
    }
    TimedWork(FrameWork work, std::string_view name) : m_isTimed(FrameTimes::IsOn()) {
        if (m_isTimed) FrameTimes::Enter(work, FrameTimes::Keep(name));
    }
    ~TimedWork() {
        if (m_isTimed) FrameTimes::Leave();
    }
    TimedWork(const TimedWork&) = delete;

    // From now on it is that of another one, for which the clock is only asked if he is of another class.
    void GoOnWith(const Object* whose) {
        if (m_isTimed) FrameTimes::GoOnWith(NameOf(whose));
    }

private:
    // Services needn't be known by name.
    static const char* NameOf(const Object* whose) {
        if (!whose) return "nobody";
        return whose->GetClass().IsRegistered() ? whose->GetClass().name : "a service";
    }

    bool m_isTimed;
};
