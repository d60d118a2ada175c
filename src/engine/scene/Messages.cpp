/*
 * Calls component methods by name, at once or after a delay in game time. Both ways end in Call,
 * which starts a returned routine on the target. Delayed calls wait in one shared list until
 * RunDueCalls takes them out.
 */
#include "engine/scene/Messages.h"

#include "engine/scene/Errors.h"
#include "engine/scene/FrameTimes.h"
#include "engine/scene/Transform.h"

namespace {
struct LaterCall {
    Ref<Component> target;
    std::string name;
    float time;

    bool IsTo(const Component* component, std::string_view method) const {
        return target.Identity() == component && (method.empty() || name == method);
    }
};
std::vector<LaterCall> s_laterCalls;
}  // namespace

bool Messages::Call(Component* target, std::string_view name, Arguments arguments) {
    Routine routine;
    if (!Members::Call(target, name, arguments, routine)) return false;
    if (routine) target->StartRoutine(target, std::move(routine));
    return true;
}

bool Messages::Send(GameObject* target, std::string_view name, Arguments arguments) {
    bool isAnswered = false;
    // Handlers may add and remove components.
    for (size_t i = 0; i < target->Components().size(); ++i) {
        Ref<Component> component = target->Components()[i];
        // An answer doesn't end the loop, and components added meanwhile get their turn too.
        if (component && component->IsEnabled() && Call(component, name, arguments)) isAnswered = true;
    }
    return isAnswered;
}

void Messages::CallLater(Component* target, std::string name, float seconds) {
    // The due time is fixed here: at 10 s of game time, a delay of 2.5 is due at 12.5.
    s_laterCalls.push_back({target, std::move(name), Time::GameTime() + seconds});
}

void Messages::CancelCalls(Component* target, std::string_view name) {
    std::erase_if(s_laterCalls, [&](const LaterCall& call) { return call.IsTo(target, name); });
}

bool Messages::IsCallWaiting(const Component* target, std::string_view name) {
    return std::ranges::any_of(s_laterCalls, [&](const LaterCall& call) { return call.IsTo(target, name); });
}

void Messages::RunDueCalls() {
    auto isDue = [](const LaterCall& call) { return call.time <= Time::GameTime(); };
    // A call may cancel those after it.
    for (auto due = std::ranges::find_if(s_laterCalls, isDue); due != s_laterCalls.end();
         due = std::ranges::find_if(s_laterCalls, isDue)) {
        LaterCall call = std::move(*due);
        // Taken out before it runs, so the method can queue itself again without losing the new
        // entry.
        s_laterCalls.erase(due);
        if (!call.target) continue;
        GuardCallback([&] {
            TimedWork time(FrameWork::Callbacks, call.target.Get());
            if (!Call(call.target, call.name))
                Log::Error("{0} has no method {1} to call later", call.target->GetClass().name, call.name);
        });
    }
}

void Messages::Reset() { s_laterCalls.clear(); }
