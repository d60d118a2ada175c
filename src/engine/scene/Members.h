#pragma once
#include <span>

#include "engine/core/AnyValue.h"
#include "engine/scene/Component.h"

// Members of classes that are known by name at run time. Authored fields are so by the CLASS line; everything else is
// named beside it, where something really asks for it:
//
//     METHODS(qvCheckbox, OnClick, OnKeyPress);
//     PROPERTIES(qvCheckbox, IsChecked, Text);         // IsChecked() and, unless it is read only, SetIsChecked(value)
//     EVENTS(qvCheckbox, CheckChanged);
//
// Derived classes have them too. The members are public, and a class has only one method of a name; one in a derived
// class may take other arguments.

struct MethodMember {
    const char* name = nullptr;
    size_t parameterCount = 0;
    bool (*accepts)(std::span<const AnyValue> arguments) = nullptr;
    // A routine that the method returns is handed on, not begun.
    void (*call)(Object* target, std::span<const AnyValue> arguments, Routine& returned) = nullptr;
};

struct PropertyMember {
    const char* name = nullptr;
    const FieldType* type = nullptr;
    AnyValue (*get)(Object* target) = nullptr;
    // Null when it is read only. False when the value can't be converted.
    bool (*set)(Object* target, const AnyValue& value) = nullptr;
};

// Hears events that it knows only by name.
class EventListener : public Component {
public:
    virtual void HearEvent(std::span<const AnyValue> arguments) = 0;

    template <class... Args>
    void Forward(Args... arguments) {
        const std::array<AnyValue, sizeof...(Args)> values = {arguments...};
        HearEvent(values);
    }
};

struct EventMember {
    const char* name = nullptr;
    uint32_t offset = 0;
    void (*add)(HandlerList& handlers, EventListener* listener) = nullptr;
    void (*remove)(HandlerList& handlers, EventListener* listener) = nullptr;

    HandlerList& In(Object* owner) const {
        return *reinterpret_cast<HandlerList*>(reinterpret_cast<char*>(owner) + offset);
    }
    void Add(Object* owner, EventListener* listener) const { add(In(owner), listener); }
    void Remove(Object* owner, EventListener* listener) const { remove(In(owner), listener); }
};

// A field or a property.
class DataMember {
public:
    DataMember() = default;
    static DataMember Find(const ClassInfo& info, std::string_view name);

    explicit operator bool() const { return m_field || m_property; }
    const FieldType& Type() const { return m_field ? *m_field->type : *m_property->type; }
    bool IsReadOnly() const { return m_property && !m_property->set; }
    AnyValue Get(Object* target) const;
    // False when the value can't be converted. A read-only property is left alone.
    bool Set(Object* target, const AnyValue& value) const;

private:
    const Field* m_field = nullptr;
    const PropertyMember* m_property = nullptr;
};

namespace Members {
// Of the class or its nearest base class that has one; null when there is none.
const MethodMember* FindMethod(const ClassInfo& info, std::string_view name);
const PropertyMember* FindProperty(const ClassInfo& info, std::string_view name);
const EventMember* FindEvent(const ClassInfo& info, std::string_view name);
// Those of the base classes first.
std::vector<const EventMember*> EventsOf(const ClassInfo& info);
bool Has(const ClassInfo& info, std::string_view name);

// The method that calls by this name reach: the one whose parameters take the arguments, else one without parameters,
// else none. The first call decides it for the class and the name.
const MethodMember* Bind(const ClassInfo& info, std::string_view name, std::span<const AnyValue> arguments);
// False when there is no such method; throws when it was bound for arguments of other types. A routine that it returns
// is handed on, not begun.
bool Call(Object* target, std::string_view name, std::span<const AnyValue> arguments, Routine& returned);
}  // namespace Members

template <class P>
bool AcceptsArgument(const AnyValue& argument) {
    using T = std::remove_cvref_t<P>;
    if constexpr (std::is_pointer_v<T>) {
        using Target = std::remove_cv_t<std::remove_pointer_t<T>>;
        return argument.IsNone() || Is<Target>(argument.GetObject());
    } else if constexpr (requires { typename RefTarget<T>::Type; }) {
        return AcceptsArgument<typename RefTarget<T>::Type*>(argument);
    } else if constexpr (std::is_same_v<T, AnyValue>) {
        return true;
    } else if constexpr (std::is_floating_point_v<T>) {
        return argument.Get<T>() || argument.Get<int>() || argument.Get<float>();
    } else {
        return argument.Get<T>();
    }
}

template <class P>
std::remove_cvref_t<P> ToArgument(const AnyValue& argument) {
    using T = std::remove_cvref_t<P>;
    if constexpr (std::is_pointer_v<T>)
        return As<std::remove_cv_t<std::remove_pointer_t<T>>>(argument.GetObject());
    else if constexpr (requires { typename RefTarget<T>::Type; })
        return As<typename RefTarget<T>::Type>(argument.GetObject());
    else if constexpr (std::is_same_v<T, AnyValue>)
        return argument;
    else if constexpr (std::is_floating_point_v<T>)
        return *argument.To<T>();
    else
        return *argument.Get<T>();
}

template <class Owner, class Result, class... Args>
struct MethodThunks {
    template <auto Method>
    static constexpr MethodMember Make(const char* name) {
        return {name, sizeof...(Args), &Accepts, &Call<Method>};
    }
    static bool Accepts(std::span<const AnyValue> arguments) {
        size_t i = 0;
        return arguments.size() == sizeof...(Args) && (AcceptsArgument<Args>(arguments[i++]) && ...);
    }
    template <auto Method>
    static void Call(Object* target, std::span<const AnyValue> arguments, Routine& returned) {
        [&]<size_t... I>(std::index_sequence<I...>) {
            Owner& owner = *static_cast<Owner*>(target);
            if constexpr (std::is_same_v<Result, Routine>)
                returned = (owner.*Method)(ToArgument<Args>(arguments[I])...);
            else
                (owner.*Method)(ToArgument<Args>(arguments[I])...);
        }(std::index_sequence_for<Args...>());
    }
};
template <class Owner, class Result, class... Args>
MethodThunks<Owner, Result, Args...> ThunksOf(Result (Owner::*)(Args...));
template <class Owner, class Result, class... Args>
MethodThunks<const Owner, Result, Args...> ThunksOf(Result (Owner::*)(Args...) const);

template <class T>
struct StoredAs {
    using Type = T;
};
template <class T>
struct StoredAs<T*> {
    using Type = Ref<std::remove_const_t<T>>;
};

template <class Owner, class Getter, class Setter>
struct PropertyThunks {
    using Type = typename StoredAs<std::remove_cvref_t<std::invoke_result_t<Getter, Owner&>>>::Type;
    static constexpr bool kIsWritable = std::is_invocable_v<Setter, Owner&, const Type&>;

    static AnyValue Get(Object* target) { return Type(Getter()(*static_cast<Owner*>(target))); }
    static bool Set(Object* target, const AnyValue& value) {
        if constexpr (kIsWritable) {
            std::optional<Type> converted = value.To<Type>();
            if (converted) Setter()(*static_cast<Owner*>(target), *converted);
            return converted.has_value();
        }
        return false;
    }
};
template <class Owner, class Getter, class Setter>
constexpr PropertyMember MakeProperty(const char* name, Getter, Setter) {
    using Thunks = PropertyThunks<Owner, Getter, Setter>;
    return {name, &FieldTypeOf<typename Thunks::Type>, Thunks::Get, Thunks::kIsWritable ? Thunks::Set : nullptr};
}

template <class E>
struct EventThunks;
template <class Result, class... Args>
struct EventThunks<Event<Result(Args...)>> {
    static void Add(HandlerList& handlers, EventListener* listener) {
        static_cast<Event<Result(Args...)>&>(handlers).template Add<&EventListener::Forward<Args...>>(listener);
    }
    static void Remove(HandlerList& handlers, EventListener* listener) {
        static_cast<Event<Result(Args...)>&>(handlers).template Remove<&EventListener::Forward<Args...>>(listener);
    }
};

// One METHODS, PROPERTIES or EVENTS line.
template <class Member>
struct MemberTable {
    MemberTable(const ClassInfo& owner, std::span<const Member> listed)
        : classInfo(owner), members(listed), next(std::exchange(s_first, this)) {}

    const ClassInfo& classInfo;
    std::span<const Member> members;
    MemberTable* next;
    static inline constinit MemberTable* s_first = nullptr;
};

#define MEMBERS(Kind, Type, ENTRY, ...)                                                       \
    static constexpr Kind JOIN(s_members, __LINE__)[] = {FOR_EACH(ENTRY, Type, __VA_ARGS__)}; \
    static const MemberTable<Kind> JOIN(s_memberTable, __LINE__)(ClassInfoOf<Type>, JOIN(s_members, __LINE__))
#define METHOD_OF(Type, name) decltype(ThunksOf(&Type::name))::Make<&Type::name>(#name),
#define PROPERTY_OF(Type, name)                                            \
    MakeProperty<Type>(                                                    \
        #name, [](Type& owner) -> decltype(auto) { return owner.name(); }, \
        [](auto& owner, const auto& value)                                 \
            requires requires { owner.Set##name(value); }                  \
        { owner.Set##name(value); }),
#define EVENT_OF(Type, name)                                                         \
    EventMember{#name, offsetof(Type, name), EventThunks<decltype(Type::name)>::Add, \
                EventThunks<decltype(Type::name)>::Remove},

#define METHODS(Type, ...) MEMBERS(MethodMember, Type, METHOD_OF, __VA_ARGS__)
#define PROPERTIES(Type, ...) MEMBERS(PropertyMember, Type, PROPERTY_OF, __VA_ARGS__)
#define EVENTS(Type, ...) MEMBERS(EventMember, Type, EVENT_OF, __VA_ARGS__)
