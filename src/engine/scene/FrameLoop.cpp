/*
 * Runs each frame as a fixed sequence of steps and keeps the lists that these steps work through.
 * An enabled component waits in s_toStart until StartNew calls WhenStarted and enters it in the
 * callback lists; disabling takes it out again. What is destroyed goes from s_toDestroy through
 * DestroyNow into s_dead, and from there into s_graves if somebody still refers to it. Only
 * s_posted has a lock, so other threads may reach the frame through Post and nothing else here.
 */
#include "engine/scene/FrameLoop.h"

#include <algorithm>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "engine/anim/Tween.h"
#include "engine/audio/Audio.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/input/InputManager.h"
#include "engine/net/Step.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameTimes.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Messages.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "engine/scene/StartOf.h"
#include "engine/scene/Time.h"
#include "engine/scene/WorldStatic.h"
#include "engine/widgets/PointerEvents.h"
#include "engine/widgets/Selection.h"

namespace {
// Components with one of the two frame callbacks, by their classes' order and then by the time of their enabling.
class CallbackList {
public:
    // Turns grow with each enabling and entries go to the end, so a group stays sorted by turn.
    // The binary search in Remove depends on it.
    void Add(Component* component, int order, uint32_t turn) { m_groups[order].entries.push_back({component, turn}); }

    void Remove(int order, uint32_t turn) {
        Group& group = m_groups[order];
        auto found = std::ranges::lower_bound(group.entries, turn, {}, &Entry::turn);
        // A component that is disabled within its own first WhenStarted has no entry yet: its turn
        // is still 0, and turns begin at 1.
        if (found == group.entries.end() || found->turn != turn) return;
        // Only blanked, since CallAll may be walking this very group: erasing would shift the
        // entries behind it, and one would be skipped. Tidy takes the holes out before the next
        // walk.
        found->component = nullptr;
        group.hasHoles = true;
    }

    template <class Callback>
    void CallAll(Callback callback) {
        // All groups are tidied before the first callback, not each before its own turn. Otherwise
        // a component enabled by a callback of order 0 would still be called in this walk if its
        // own order were 100.
        for (auto& [order, group] : m_groups) group.Tidy();
        for (auto& [order, group] : m_groups) {
            size_t next = 0;
            // One try block serves the whole rest of a group rather than each call. As next is
            // raised before the call, an error in entry 3 leaves it at 4, and the loop below
            // enters callRest again there.
            auto callRest = [&] {
                // Those enabled meanwhile wait for the next frame.
                while (next < group.tidyCount) {
                    group.FetchAhead(next);
                    if (Component* component = group.entries[next++].component) callback(component);
                }
            };
            while (next < group.tidyCount) GuardCallback(callRest);
        }
    }

    void Clear() { m_groups.clear(); }

private:
    struct Entry {
        Component* component;
        uint32_t turn;
    };
    struct Group {
        std::vector<Entry> entries;
        size_t tidyCount = 0;
        bool hasHoles = false;

        // Components lie scattered in memory, which takes longer to answer than most callbacks to run. So it is asked
        // early for those that come next, and then for their objects.
        void FetchAhead(size_t next) const {
            constexpr size_t kSoon = 4, kLater = 8;
            // With 20 entries the last fetch is made at next = 11, for entry 19. The component at
            // next + 4 was mostly asked for four calls earlier, so reading its object pointer
            // rarely has to wait. It may be a hole, hence the test for null.
            if (next + kLater >= tidyCount) return;
            __builtin_prefetch(entries[next + kLater].component);
            if (const Component* soon = entries[next + kSoon].component) __builtin_prefetch(soon->gameObject());
        }

        void Tidy() {
            if (hasHoles) std::erase_if(entries, [](const Entry& entry) { return !entry.component; });
            hasHoles = false;
            tidyCount = entries.size();
        }
    };
    std::map<int, Group> m_groups;
};

CallbackList s_frameCallbacks, s_lateFrameCallbacks;

template <class Callback>
void CallAll(CallbackList& list, Callback callback) {
    if (!FrameTimes::IsOn()) return list.CallAll(callback);  // without a question for each
    TimedWork time(FrameWork::Callbacks, nullptr);
    list.CallAll([&](Component* component) {
        time.GoOnWith(component);
        callback(component);
    });
}

uint32_t s_lastTurn = 0;
std::vector<Ref<Component>> s_toStart;

struct PendingEnd {
    Ref<Object> object;
    double time;
};
std::vector<PendingEnd> s_toDestroy;

struct Grave {
    Ref<Object> object;
    int frame;
};
std::vector<Ref<Object>> s_dead;  // since the last frame's end
std::deque<Grave> s_graves;       // of those that somebody still refers to
// Ten seconds are enough for whatever was still going on with a destroyed object.
constexpr int kGraveFrames = 600;

const std::thread::id s_mainThread = std::this_thread::get_id();  // the one that starts the program
std::mutex s_postMutex;
std::vector<std::function<void()>> s_posted;
}  // namespace

void (*FrameLoop::s_draw)() = nullptr;
constinit void (*StartOf)(Component& component) = [](Component& component) { component.WhenStarted(); };
Event<void()> FrameLoop::OnReset;

void LogEscapedError() {
    try {
        // Throwing again lets the handlers below tell the error's type. This needs an exception in
        // handling, as in the catch block of GuardCallback; anywhere else a bare throw ends the
        // program.
        throw;
    } catch (const std::exception& error) {
        Log::Error("An error ended a callback: {0}", error.what());
    } catch (const DataError& error) {
        Log::Error("An error ended a callback: {0}", error.text);
    } catch (...) {
        Log::Error("An unknown error ended a callback");
    }
}

static void KeepStep() {
    if (Step::IsOn() && !Step::EndOwnFrame(Time::UnscaledDeltaTime())) Log::Error("The others in step are gone");
}

void FrameLoop::RunFrame() {
    Time::BeginFrame();
    InputFeed::BeginFrame();
    PointerEvents::FindOwnerOfMouse();
    ScreenKeyboard::BeginFrame();  // what it takes presses nothing
    InputManager::BeginFrame();
    RunPosted();
    Scenes::ActivateLoaded();
    StartNew();
    PointerEvents::EachFrame();
    Selection::EachFrame();
    CallAll(s_frameCallbacks, [](Component* component) { component->EachFrame(); });
    Messages::RunDueCalls();
    Tween::StepAll();
    Routines::StepAll();
    // A second time, for components enabled since the first: they get WhenStarted now and
    // EachFrameLate still in this frame, but their first EachFrame only in the next.
    StartNew();
    CallAll(s_lateFrameCallbacks, [](Component* component) { component->EachFrameLate(); });
    Audio::EachFrame();
    if (s_draw) s_draw();
    Routines::StepFrameEnd();
    // After the drawing and the last routine steps, so that objects destroyed during the frame are
    // still there for both. The graves come next and find what has ended just now.
    DestroyPending();
    EmptyOldGraves();
    KeepStep();
}

void FrameLoop::Post(std::function<void()> call) {
    std::lock_guard lock(s_postMutex);
    s_posted.push_back(std::move(call));
}

void FrameLoop::RunOnMainThread(std::function<void()> call) {
    if (std::this_thread::get_id() == s_mainThread)
        call();
    else
        Post(std::move(call));
}

void FrameLoop::RunPosted() {
    std::vector<std::function<void()>> calls;
    {
        std::lock_guard lock(s_postMutex);
        // Taken out under the lock but called without it. A call may therefore Post another
        // without blocking itself, and that one runs in the next frame.
        calls.swap(s_posted);
    }
    for (auto& call : calls) GuardCallback(call);
}

void FrameLoop::Enqueue(Component* component) { s_toStart.push_back(component); }

void FrameLoop::StartNew() {
    // WhenStarted may enable further components, which are added at the end and started in this
    // same pass. The vector may move as it grows, so the loop goes by index and holds a Ref of its
    // own.
    for (size_t i = 0; i < s_toStart.size(); ++i) {
        Ref<Component> component = s_toStart[i];
        // A component that was enabled, disabled and enabled again before its start stands here
        // twice, and m_wasStarted drops the second entry. One that is disabled now is queued anew
        // when it is next enabled.
        if (!component || component->m_wasStarted || !component->m_isRunning) continue;
        component->m_wasStarted = true;
        GuardCallback([&] {
            TimedWork time(FrameWork::Callbacks, component);
            StartOf(*component);
        });
        // WhenStarted may have disabled or destroyed the component, which then must not enter the
        // lists.
        if (component && component->m_isRunning) AddCallbacks(component);
    }
    s_toStart.clear();
}

void FrameLoop::AddCallbacks(Component* component) {
    const ClassInfo& info = component->GetClass();
    // A new turn at each enabling puts a component that comes back behind the others of its order.
    // Remove finds it by this number, so it must not change while the component is listed.
    component->m_turn = ++s_lastTurn;
    if (info.hooks & kHasFrame) s_frameCallbacks.Add(component, info.frameOrder, component->m_turn);
    if (info.hooks & kHasLateFrame) s_lateFrameCallbacks.Add(component, info.lateFrameOrder, component->m_turn);
}

void FrameLoop::RemoveCallbacks(Component* component) {
    const ClassInfo& info = component->GetClass();
    if (info.hooks & kHasFrame) s_frameCallbacks.Remove(info.frameOrder, component->m_turn);
    if (info.hooks & kHasLateFrame) s_lateFrameCallbacks.Remove(info.lateFrameOrder, component->m_turn);
}

void FrameLoop::DestroyAtFrameEnd(Object* object, float delay) {
    // The time 0 stands for no delay and is due at the next DestroyPending. With a delay of 2 at
    // game time 10 the object stays until the clock reaches 12.
    s_toDestroy.push_back({object, delay > 0 ? Time::GameTime() + delay : 0.0});
}

void FrameLoop::DestroyPending() {
    // What is destroyed while others end still goes in this frame.
    size_t kept = 0;
    for (size_t i = 0; i < s_toDestroy.size(); ++i) {
        // Moved out first, because DestroyNow may add entries and so move the vector. Those not
        // yet due are packed to the front; kept can't pass i, so no unread entry is overwritten.
        PendingEnd pending = std::move(s_toDestroy[i]);
        if (!pending.object) continue;
        if (pending.time > Time::GameTime())
            s_toDestroy[kept++] = std::move(pending);
        else if (auto* object = As<GameObject>(pending.object))
            object->DestroyNow();
        else
            GameObject::DestroyNow(As<Component>(pending.object));
    }
    s_toDestroy.resize(kept);
}

void FrameLoop::Bury(Ref<Object> object) { s_dead.push_back(std::move(object)); }

static std::vector<const ClassInfo*>& ClassesKeptWhole() {
    // Made at the first call, as KeepWhole runs while the statics of other files are being set up,
    // in no order to rely on.
    static std::vector<const ClassInfo*> classes;
    return classes;
}

bool FrameLoop::KeepWhole(const ClassInfo& classInfo) {
    ClassesKeptWhole().push_back(&classInfo);
    return true;
}

void FrameLoop::EmptyOldGraves() {
    auto isKeptWhole = [](const Ref<Object>& object) {
        const ClassInfo& info = object.Identity()->GetClass();
        return std::ranges::any_of(ClassesKeptWhole(), [&](const ClassInfo* kept) { return info.Is(*kept); });
    };
    // The one reference left is that of the list itself.
    auto isUnused = [](const Ref<Object>& object) { return ObjectHeader::Of(object.Identity()).references == 1; };
    // Most are referred to by nobody else. Components go before their objects, which were buried first.
    for (size_t i = s_dead.size(); i-- > 0;)
        if (isUnused(s_dead[i])) Ref<Object> last = std::move(s_dead[i]);
    for (Ref<Object>& object : s_dead)
        if (object.Identity()) s_graves.push_back({std::move(object), Time::FrameCount()});
    s_dead.clear();

    // Graves are added at the back with the current frame, so the oldest is in front and the first
    // young one ends the search. One dug in frame 1000 is opened in frame 1600.
    while (!s_graves.empty() && s_graves.front().frame <= Time::FrameCount() - kGraveFrames) {
        Grave grave = std::move(s_graves.front());
        s_graves.pop_front();
        // Here only the grave's own reference goes: an unused object ends with it, while one of a
        // class kept whole lives on with its data for those who hold it.
        if (isUnused(grave.object) || isKeptWhole(grave.object)) continue;
        // An object that a routine still needs gets a new grave and another 600 frames.
        if (Routines::Need(grave.object.Identity()))
            s_graves.push_back({std::move(grave.object), Time::FrameCount()});
        else
            Object::Empty(grave.object.Identity());
    }
}

void FrameLoop::Reset() {
    Scenes::UnloadAll();
    Routines::StopAll();
    Tween::Reset();
    OnReset();
    WorldStatic::RestartAll();
    Audio::Reset();
    DestroyPending();
    // DestroyPending has kept those whose delay isn't over; they are forgotten here.
    s_toDestroy.clear();
    s_toStart.clear();
    Messages::Reset();
    // Both lists are asked in each round, so that what is buried while others are emptied is
    // emptied too. Age, routines and classes kept whole don't count here.
    while (!s_graves.empty() || !s_dead.empty()) {
        for (Ref<Object>& object : std::exchange(s_dead, {})) s_graves.push_back({std::move(object), 0});
        Grave grave = std::move(s_graves.front());
        s_graves.pop_front();
        Object::Empty(grave.object.Identity());
    }
    s_frameCallbacks.Clear();
    s_lateFrameCallbacks.Clear();
    {
        std::lock_guard lock(s_postMutex);
        s_posted.clear();
    }
    InputManager::Reset();
    InputFeed::Reset();
    Time::Reset();
}
