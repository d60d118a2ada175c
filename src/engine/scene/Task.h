#pragma once
#include "engine/core/Routine.h"

template <class T = void>
class Task;

// A task's function, frozen where it waits. Keeps the object readable whose method it is; once even the fields of that
// object are gone, it ends instead of going on.
class TaskFrame {
public:
    void GoOn();
    void Drop() { m_handle.destroy(); }

protected:
    template <class... Arguments>
    explicit TaskFrame(std::coroutine_handle<> handle, const Arguments&... arguments)
        : m_handle(handle), m_self(SelfIn(arguments...)) {}

private:
    static const Object* SelfIn() { return nullptr; }
    template <class First, class... Rest>
    static const Object* SelfIn(const First& first, const Rest&...) {
        if constexpr (std::is_base_of_v<Object, First>)
            return &first;
        else
            return nullptr;
    }

    std::coroutine_handle<> m_handle;
    Ref<const Object> m_self;
};

// What a task shares with those who complete it and those who wait for it.
class TaskState : public std::enable_shared_from_this<TaskState> {
public:
    TaskState() = default;
    ~TaskState();  // logs an error that nobody has seen
    TaskState(const TaskState&) = delete;

    bool IsCompleted() const { return m_isCompleted; }
    void ThrowError();
    void AddWaiting(TaskFrame* frame) { m_waiting.push_back(frame); }
    void Complete(std::exception_ptr error);
    // Nobody is left who could complete it, so those who wait for it end.
    void Abandon();

private:
    std::vector<TaskFrame*> m_waiting;
    std::exception_ptr m_error;
    bool m_isCompleted = false;
    bool m_isErrorSeen = false;
};

template <class T>
struct TaskResult : TaskState {
    T value{};
};
template <>
struct TaskResult<void> : TaskState {};

// Completes a task by hand, once; for services that answer through callbacks, which keep copies of it:
//     TaskSource<bool> answer;
//     service->AskFriend(id, [answer](bool isFriend) { answer.SetResult(isFriend); });
//     return answer.GetTask();
// May be completed on any thread. Those who wait go on inside the call when that is the main thread, else at the start
// of the next frame. When the last copy goes before, they end.
template <class T = void>
class TaskSource {
public:
    TaskSource() {
        auto state = std::make_shared<TaskResult<T>>();
        m_state = std::shared_ptr<TaskResult<T>>(state.get(), [state](void*) { state->Abandon(); });
    }
    Task<T> GetTask() const;

    template <class Value>
    void SetResult(Value&& value) const {
        m_state->value = std::forward<Value>(value);
        m_state->Complete(nullptr);
    }
    void SetResult() const
        requires std::is_void_v<T>
    {
        m_state->Complete(nullptr);
    }
    void SetError(std::exception_ptr error) const { m_state->Complete(std::move(error)); }

private:
    std::shared_ptr<TaskResult<T>> m_state;
};

// A function that waits for services, loads, routines and other tasks, and belongs to no component:
//
//     Task<std::string> ChatService::Checked(std::string text) {
//         co_await Scenes::Load("Chat");                  // any Operation
//         co_await FadeIn();                              // a Routine; also Seconds(s), NextFrame() and the like
//         Answer answer = co_await AskServer(text);       // another task, whose error comes out here
//         co_return answer.text;
//     }
//
// It runs to the first wait inside the call, whether or not anybody awaits it, and goes on inside the call that
// completes what it waits for. Unlike a routine it outlives the object that it works on, so it asks whether that is
// still alive after every wait. Arguments are taken as for routines. Routines may await tasks. An error that nobody
// awaits is logged; one that ends an awaited routine is logged too, and the task goes on.
template <class T>
class Task {
public:
    struct promise_type;

    // Completed with a default value.
    Task() = default;

    bool IsCompleted() const { return !m_state || m_state->IsCompleted(); }
    // Of a completed task; throws its error.
    T Result() const {
        if (m_state) m_state->ThrowError();
        if constexpr (!std::is_void_v<T>) return m_state ? m_state->value : T{};
    }

    // How a task waits for another one, and how a routine does.
    struct Awaiter;
    struct RoutineAwaiter;
    RoutineAwaiter InRoutine() const;

private:
    friend class TaskSource<T>;
    explicit Task(std::shared_ptr<TaskResult<T>> state) : m_state(std::move(state)) {}

    std::shared_ptr<TaskResult<T>> m_state;
};

template <class T>
Task<T> AsTask(Task<T> task) {
    return task;
}
Task<> AsTask(Routine routine);
Task<> AsTask(WaitFor wait);
Task<> AsTask(Operation* operation);

template <class T>
Task<T> TaskSource<T>::GetTask() const {
    return Task<T>(std::static_pointer_cast<TaskResult<T>>(m_state->shared_from_this()));
}

template <class T>
struct Task<T>::Awaiter {
    Task task;
    bool await_ready() const { return task.IsCompleted(); }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> frame) const {
        task.m_state->AddWaiting(&frame.promise());
    }
    T await_resume() const { return task.Result(); }
};

// What the function returned, until it has left its scope and the task completes.
template <class T>
struct TaskReturn {
    T value{};
    void return_value(T result) { value = std::move(result); }
    void HandTo(const TaskSource<T>& source) { source.SetResult(std::move(value)); }
};
template <>
struct TaskReturn<void> {
    void return_void() {}
    void HandTo(const TaskSource<>& source) { source.SetResult(); }
};

template <class T>
struct Task<T>::promise_type : TaskFrame, TaskReturn<T> {
    TaskSource<T> source;
    std::exception_ptr error;

    template <class... Arguments>
    explicit promise_type(const Arguments&... arguments)
        : TaskFrame(std::coroutine_handle<promise_type>::from_promise(*this), arguments...) {}

    Task get_return_object() const { return source.GetTask(); }
    std::suspend_never initial_suspend() const noexcept { return {}; }
    std::suspend_never final_suspend() noexcept {
        if (error)
            source.SetError(std::move(error));
        else
            this->HandTo(source);
        return {};
    }
    void unhandled_exception() { error = std::current_exception(); }

    template <class Awaited>
    auto await_transform(Awaited&& awaited) {
        return AwaiterOf(AsTask(std::forward<Awaited>(awaited)));
    }

private:
    template <class Result>
    static typename Task<Result>::Awaiter AwaiterOf(Task<Result> task) {
        return {std::move(task)};
    }
};

template <class T>
struct Task<T>::RoutineAwaiter {
    Routine::promise_type::Nested wait;
    Task task;
    bool await_ready() const { return task.IsCompleted(); }
    void await_suspend(Routine::Handle routine) { wait.await_suspend(routine); }
    T await_resume() const { return task.Result(); }
};

// Ends once the task has completed.
template <class T>
Routine Until(Task<T> task) {
    while (!task.IsCompleted()) co_await NextFrame();
}

template <class T>
typename Task<T>::RoutineAwaiter Task<T>::InRoutine() const {
    return {{Until(*this)}, *this};
}
