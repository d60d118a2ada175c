/*
 * Saves and restores what a thing remembers as a plain list of values. Take writes the item state
 * and then the variables of a talker's state machine; GiveBack reads them by position, not by
 * name, so the order of fields and variables must stay the same in between. PlainVariables does
 * the conversion for bool, int, float and text.
 */
#include "items/ThingMemory.h"

#include "engine/fsm/ScriptrailFsm.h"
#include "items/ItemState.h"
#include "items/PickupObject.h"
#include "state/IRemembers.h"
#include "text/TalkDoerLite.h"

namespace {
// Those that refer to objects aren't kept.
template <class... Types>
struct VariablesOf {
    // Compares the variable with each type in turn. If none fits, the value stays empty but still
    // takes its place in the list, so that the later ones keep their positions.
    static Value Take(const ScriptVariable& variable) {
        Value value;
        ((&variable.Type() == &FieldTypeOf<Types> ? void(value = ToValue(Of<Types>(variable))) : void()), ...);
        return value;
    }
    static void GiveBack(ScriptVariable& variable, const Value& value) {
        ((&variable.Type() == &FieldTypeOf<Types> ? Set(const_cast<Types&>(Of<Types>(variable)), value) : void()), ...);
    }

private:
    template <class T>
    static const T& Of(const ScriptVariable& variable) {
        // The cast is valid only because both callers have compared the type first.
        return static_cast<const ScriptVariableOf<T>&>(variable).value;
    }
    // Floats are widened to double; the other types go through the overload below.
    static Value ToValue(float number) { return static_cast<double>(number); }
    static Value ToValue(const auto& plain) { return plain; }
    // The present value is passed along as the one to fall back on.
    static void Set(bool& field, const Value& value) { field = value.AsBool(field); }
    static void Set(int& field, const Value& value) { field = static_cast<int>(value.AsInt(field)); }
    static void Set(float& field, const Value& value) { field = static_cast<float>(value.AsFloat(field)); }
    static void Set(std::string& field, const Value& value) { field = value.AsText(field); }
};
using PlainVariables = VariablesOf<bool, int, float, std::string>;

const ScriptrailFsm* MachineOf(const Component& thing) {
    const auto* machine = As<ScriptrailFsm>(&thing);
    // Only a state machine with variables, on an object that also has a TalkDoerLite, counts.
    return machine && !machine->variables.empty() && thing.GetComponent<TalkDoerLite>() ? machine : nullptr;
}
}  // namespace

bool ThingMemory::HasAny(const Component& thing) {
    // Pickups are left out here even if they have item state; a machine counts in any case.
    return (ItemState::HasAny(thing) && !Is<PickupObject>(&thing)) || MachineOf(thing);
}

std::vector<Value> ThingMemory::Take(const Component& thing) {
    std::vector<Value> memory;
    ItemState::Write(thing, memory);
    if (const ScriptrailFsm* machine = MachineOf(thing))
        for (const ScriptVariable* variable : machine->variables) memory.push_back(PlainVariables::Take(*variable));
    return memory;
}

void ThingMemory::GiveBack(Component& thing, const std::vector<Value>& memory) {
    ItemState::Read(thing, memory);
    // Reading starts at index 0, so for a machine ItemState::Write must put nothing before the
    // variables. If the lengths differ, the shorter one decides: three values for five variables
    // leave the last two as they are.
    if (const ScriptrailFsm* machine = MachineOf(thing))
        for (size_t i = 0; i < std::min(memory.size(), machine->variables.size()); ++i)
            PlainVariables::GiveBack(*machine->variables[i], memory[i]);
    // Comes last, so that the thing goes on with all its values in place.
    if (auto* remembering = dynamic_cast<IRemembers*>(&thing)) remembering->GoOnAsRemembered();
}
