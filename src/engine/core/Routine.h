#pragma once
#include <coroutine>
#include <exception>
#include <vector>

#include "engine/core/Event.h"

// Work that takes time, asked whether it has ended: loads, requests, running routines.
class Operation : public Object {
public:
    virtual bool IsDone() const = 0;

    // Raised once, when the work has ended.
    Event<void(Operation*)> OnCompleted;
};

// What a routine waits for when it hands control back.
struct WaitFor {
    enum Kind : uint8_t { NextStep, Ticks, GameSeconds, RealSeconds, FrameEnd, OperationDone };
    Kind kind = NextStep;
    int ticks = 0;
    float seconds = 0;
    Ref<Operation> operation;
};
inline WaitFor NextFrame() { return {}; }
inline WaitFor Seconds(float seconds) { return {WaitFor::GameSeconds, 0, seconds, {}}; }
inline WaitFor UnscaledSeconds(float seconds) { return {WaitFor::RealSeconds, 0, seconds, {}}; }
inline WaitFor FrameEnd() { return {WaitFor::FrameEnd, 0, 0, {}}; }

// A function that runs over many frames:
//
//     Routine Door::Open(float delay) {
//         co_await Seconds(delay);      // also NextFrame(), UnscaledSeconds(s), FrameEnd(), an Operation, or a number
//         co_await SlideAside();        // another routine; goes on in the step in which that one ends
//     }
//
// It does nothing until it is stepped; StartRoutine of a component does so each frame. Arguments are taken by value and
// objects as Ref, since the caller's locals are gone after the first wait; for the same reason no lambda with captures
// may be a routine. A number is a count of ticks, of which a component's routine has one each frame.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : m_handle(std::exchange(other.m_handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_handle, other.m_handle);
        return *this;
    }
    ~Routine() { Drop(); }

    // False for one that has ended or was never set.
    explicit operator bool() const { return static_cast<bool>(m_handle); }
    // Runs to the next wait. False when the routine has ended; an exception that escapes it ends it and comes out here.
    bool Step();
    // What the routine waits for since its last step.
    const WaitFor& Waiting() const;
    // Whether it, or a routine that it waits for, was called with such an object.
    bool WasGiven(const std::function<bool(const Object*)>& which) const;
    // Steps to the end without waiting for anything.
    void RunToEnd() {
        while (Step()) {
        }
    }

protected:
    explicit Routine(Handle handle) : m_handle(handle) {}

private:
    void Drop();

    Handle m_handle;
};

// A routine that any object may run, since it belongs to none: a static or free function that holds whatever it needs
// as values and as Ref. The compiler refuses plain pointers and references, which may lead nowhere after the first
// wait.
class [[nodiscard]] FreeRoutine : public Routine {
private:
    friend struct Routine::promise_type;
    using Routine::Routine;
};

struct Routine::promise_type {
    // The compiler passes the arguments of the routine.
    template <class... Arguments>
    explicit promise_type(const Arguments&... arguments) {
        if constexpr ((IsRef<Arguments> || ...)) (Remember(arguments), ...);
    }

    template <class T>
    static constexpr bool IsRef = false;
    template <class T>
    static constexpr bool IsRef<Ref<T>> = true;
    template <class T>
    void Remember(const T&) {}
    template <class T>
    void Remember(const Ref<T>& argument) {
        if (argument.Identity()) given.push_back(argument.Identity());
    }

    std::vector<Ref<Object>> given;  // what they refer to
    promise_type* root = this;
    Handle current;  // of the root: the innermost routine
    Handle parent;
    WaitFor waiting;  // of the root
    std::exception_ptr error;
    bool isRunning = false;
    bool isDropped = false;

    struct Made {
        Handle handle;
        operator Routine() const { return Routine(handle); }
        operator FreeRoutine() const { return FreeRoutine(handle); }
    };
    Made get_return_object() { return {current = Handle::from_promise(*this)}; }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    struct Nested {
        Routine routine;
        bool await_ready() const { return !routine.m_handle; }
        void await_suspend(Handle outer) {
            promise_type& inner = routine.m_handle.promise();
            inner.root = outer.promise().root;
            inner.parent = outer;
            inner.root->current = routine.m_handle;
        }
        void await_resume() const {
            if (routine.m_handle && routine.m_handle.promise().error)
                std::rethrow_exception(routine.m_handle.promise().error);
        }
    };
    std::suspend_always await_transform(WaitFor wait) {
        root->waiting = std::move(wait);
        return {};
    }
    std::suspend_always await_transform(int ticks) { return await_transform(WaitFor{WaitFor::Ticks, ticks, 0, {}}); }
    std::suspend_always await_transform(Operation* operation) {
        return await_transform(WaitFor{WaitFor::OperationDone, 0, 0, operation});
    }
    template <class T>
        requires std::is_base_of_v<Operation, T>
    std::suspend_always await_transform(const Ref<T>& operation) {
        return await_transform(static_cast<Operation*>(operation.Get()));
    }
    Nested await_transform(Routine routine) { return {std::move(routine)}; }
    // Other types say how a routine waits for them.
    template <class Awaited>
    auto await_transform(const Awaited& awaited) -> decltype(awaited.InRoutine()) {
        return awaited.InRoutine();
    }
};

template <class... Arguments>
struct std::coroutine_traits<FreeRoutine, Arguments...> {
    static_assert(!(std::is_pointer_v<Arguments> || ...), "a free routine takes objects as Ref");
    static_assert(!(std::is_reference_v<Arguments> || ...), "a free routine takes values, and is no method");
    static_assert(!(std::is_same_v<Arguments, Routine> || ...), "a free routine takes only free ones");
    using promise_type = Routine::promise_type;
};
