/*
 * Finds methods, properties, events and fields by name at run time, and calls or accesses them on
 * an object. The tables of a member kind form one linked list, which a lookup walks once for each
 * class from the given one up through its bases, so the nearest match wins. Calls go through Bind,
 * which keeps its first answer for a class and name.
 */
#include "engine/scene/Members.h"

#include <stdexcept>

CLASS(EventListener, Component);

namespace {
template <class Member, class Accept>
const Member* FindIn(const ClassInfo& info, std::string_view name, Accept accept) {
    for (const ClassInfo* at = &info; at; at = at->base)
        for (const auto* table = MemberTable<Member>::s_first; table; table = table->next)
            if (&table->classInfo == at)
                for (const Member& member : table->members)
                    if (member.name == name && accept(member)) return &member;
    return nullptr;
}

template <class Member>
const Member* FindIn(const ClassInfo& info, std::string_view name) {
    return FindIn<Member>(info, name, [](const Member&) { return true; });
}

struct Binding {
    std::string name;
    const MethodMember* method;
};

// By the number of the class.
std::vector<std::vector<Binding>>& Bindings() {
    static std::vector<std::vector<Binding>> bindings;
    return bindings;
}
}  // namespace

const MethodMember* Members::FindMethod(const ClassInfo& info, std::string_view name) {
    return FindIn<MethodMember>(info, name);
}

const PropertyMember* Members::FindProperty(const ClassInfo& info, std::string_view name) {
    return FindIn<PropertyMember>(info, name);
}

const EventMember* Members::FindEvent(const ClassInfo& info, std::string_view name) {
    return FindIn<EventMember>(info, name);
}

std::vector<const EventMember*> Members::EventsOf(const ClassInfo& info) {
    std::vector<const EventMember*> events;
    if (info.base) events = EventsOf(*info.base);
    // Each table puts itself at the head of the list, so within a class the table built last comes
    // first; the entries of one table keep their order.
    for (const auto* table = MemberTable<EventMember>::s_first; table; table = table->next)
        if (&table->classInfo == &info)
            for (const EventMember& event : table->members) events.push_back(&event);
    return events;
}

bool Members::Has(const ClassInfo& info, std::string_view name) {
    return DataMember::Find(info, name) || FindMethod(info, name) || FindEvent(info, name);
}

const MethodMember* Members::Bind(const ClassInfo& info, std::string_view name, std::span<const AnyValue> arguments) {
    std::vector<std::vector<Binding>>& all = Bindings();
    if (all.size() <= info.Index()) all.resize(info.Index() + 1);
    std::vector<Binding>& bindings = all[info.Index()];
    for (const Binding& binding : bindings)
        if (binding.name == name) return binding.method;

    // A method that doesn't fit is passed over for one in a base class: with two parameters in the
    // derived class and one in the base, a first call with one fitting argument binds the base's.
    const MethodMember* method =
        FindIn<MethodMember>(info, name, [&](const MethodMember& candidate) { return candidate.accepts(arguments); });
    if (!method) method = FindIn<MethodMember>(info, name, [](const MethodMember& m) { return m.parameterCount == 0; });
    // Null is kept too, so a name that found nothing at first stays without a method for this
    // class.
    bindings.push_back({std::string(name), method});
    return method;
}

bool Members::Call(Object* target, std::string_view name, std::span<const AnyValue> arguments, Routine& returned) {
    const MethodMember* method = Bind(target->GetClass(), name, arguments);
    if (!method) return false;
    if (method->parameterCount == 0) arguments = {};
    // The binding may stem from a call with other arguments, and the thunk converts them without
    // checking.
    if (!method->accepts(arguments))
        throw std::invalid_argument(Format("{0}.{1} takes other arguments", target->GetClass().name, name));
    method->call(target, arguments, returned);
    return true;
}

DataMember DataMember::Find(const ClassInfo& info, std::string_view name) {
    DataMember member;
    member.m_field = info.FindField(name);
    if (!member.m_field) member.m_property = Members::FindProperty(info, name);
    return member;
}

// The member must have been found: without a field, the property is used unchecked.
AnyValue DataMember::Get(Object* target) const {
    return m_field ? AnyValue::Of(*m_field->type, m_field->In(target)) : m_property->get(target);
}

bool DataMember::Set(Object* target, const AnyValue& value) const {
    if (IsReadOnly()) return true;
    return m_field ? value.StoreIn(*m_field->type, m_field->In(target)) : m_property->set(target, value);
}
