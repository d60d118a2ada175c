#pragma once
#include "engine/scene/Members.h"

// Calls of methods that a METHODS line names, where the caller doesn't know who has them.
namespace Messages {
using Arguments = std::span<const AnyValue>;

// Calls the component's method of this name, if it has one, and starts the routine that it may return on the component.
bool Call(Component* target, std::string_view name, Arguments arguments = {});
// Calls it on all enabled components of the object; whether any has it.
bool Send(GameObject* target, std::string_view name, Arguments arguments = {});

inline bool Call(Component* target, std::string_view name, std::initializer_list<AnyValue> arguments) {
    return Call(target, name, Arguments(arguments.begin(), arguments.size()));
}
inline bool Send(GameObject* target, std::string_view name, std::initializer_list<AnyValue> arguments) {
    return Send(target, name, Arguments(arguments.begin(), arguments.size()));
}

// After so many seconds of game time, between the frame callbacks and the routines; also on a disabled component or an
// inactive object, but not on a destroyed one.
void CallLater(Component* target, std::string name, float seconds);
// Forgets the calls that wait, all or those by one name.
void CancelCalls(Component* target, std::string_view name = {});
bool IsCallWaiting(const Component* target, std::string_view name);

// The engine's.
void RunDueCalls();
void Reset();
}  // namespace Messages
