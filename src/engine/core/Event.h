#pragma once
#include "engine/core/Object.h"

// The handlers of an event, whatever their arguments. A call that is under way finishes on the list that it began
// with; handlers added or removed meanwhile count from the next call on.
class HandlerList {
public:
    HandlerList() = default;
    ~HandlerList() { Clear(); }
    HandlerList(const HandlerList& other);
    HandlerList& operator=(const HandlerList& other);

    bool IsEmpty() const { return !m_block; }
    void Clear();

protected:
    using AnyFunction = void (*)();
    struct Handler {
        Object* target;  // referred to; null for a plain function
        AnyFunction function;
        bool CanBeCalled() const { return !target || !target->IsDestroyed(); }
    };
    struct Block {
        uint32_t users;
        uint32_t count;
        Handler* begin() { return reinterpret_cast<Handler*>(this + 1); }
        Handler* end() { return begin() + count; }
    };
    // Keeps the list as it is now while it is walked.
    class Walk {
    public:
        explicit Walk(Block* block) : m_block(block) {
            if (m_block) ++m_block->users;
        }
        ~Walk() { Release(m_block); }
        Handler* begin() { return m_block ? m_block->begin() : nullptr; }
        Handler* end() { return m_block ? m_block->end() : nullptr; }

    private:
        Block* m_block;
    };

    void Add(Object* target, AnyFunction function);
    void Remove(Object* target, AnyFunction function);
    static Block* NewBlock(uint32_t count);
    static void HoldTargets(Block* block);
    static void Release(Block* block);

    Block* m_block = nullptr;
};

template <class Owner, class Member>
Owner OwnerOfMember(Member Owner::*);
// The class that declares a method.
template <auto Method>
using OwnerOf = decltype(OwnerOfMember(Method));

template <class Signature>
class Event;

// Handlers called in the order in which they were added:
//     gun->OnFired.Add<&MyItem::HandleFired>(this);      gun->OnFired.Remove<&MyItem::HandleFired>(this);
// Removal takes out one of several equal handlers, the latest; removing an absent one is harmless. The handlers of a
// destroyed object are skipped. With a result, a call returns that of the last handler.
template <class Result, class... Args>
class Event<Result(Args...)> : public HandlerList {
public:
    template <auto Method>
    void Add(OwnerOf<Method>* target) {
        HandlerList::Add(target, reinterpret_cast<AnyFunction>(&CallMethod<Method>));
    }
    template <auto Method>
    void Remove(OwnerOf<Method>* target) {
        HandlerList::Remove(target, reinterpret_cast<AnyFunction>(&CallMethod<Method>));
    }
    template <auto Function>
    void Add() {
        HandlerList::Add(nullptr, reinterpret_cast<AnyFunction>(&CallFunction<Function>));
    }
    template <auto Function>
    void Remove() {
        HandlerList::Remove(nullptr, reinterpret_cast<AnyFunction>(&CallFunction<Function>));
    }

    Result operator()(Args... args) const {
        Walk walk(m_block);
        if constexpr (std::is_void_v<Result>) {
            for (Handler& handler : walk)
                if (handler.CanBeCalled()) reinterpret_cast<Call>(handler.function)(handler.target, args...);
        } else {
            Result result{};
            for (Handler& handler : walk)
                if (handler.CanBeCalled()) result = reinterpret_cast<Call>(handler.function)(handler.target, args...);
            return result;
        }
    }

private:
    using Call = Result (*)(Object*, Args...);

    template <auto Method>
    static Result CallMethod(Object* target, Args... args) {
        return (static_cast<OwnerOf<Method>*>(target)->*Method)(static_cast<Args>(args)...);
    }
    template <auto Function>
    static Result CallFunction(Object*, Args... args) {
        return Function(static_cast<Args>(args)...);
    }
};
