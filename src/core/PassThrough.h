#pragma once
#include "engine/Core.h"

// Calls the handlers of an event about a value that they may replace: each gets, as its second argument, what the one
// before it answered. Without handlers the value stays as it is.
template <class Value, class Source, class... Args>
class PassThroughHandlers : Event<Value(Source, Value, Args...)> {
public:
    using Handled = Event<Value(Source, Value, Args...)>;
    static Value Call(const Handled& event, Source source, Value value, Args... args) {
        using Function = Value (*)(Object*, Source, Value, Args...);
        HandlerList::Walk walk(event.*(&PassThroughHandlers::m_block));
        for (HandlerList::Handler& handler : walk)
            if (handler.CanBeCalled())
                value = reinterpret_cast<Function>(handler.function)(handler.target, source, value, args...);
        return value;
    }
};

template <class Value, class Source, class... Args>
Value PassThrough(const Event<Value(Source, Value, Args...)>& event, std::type_identity_t<Source> source,
                  std::type_identity_t<Value> value, std::type_identity_t<Args>... args) {
    return PassThroughHandlers<Value, Source, Args...>::Call(event, source, value, args...);
}
