/*
 * Reads, writes, copies and compares the parameters of actions, and ties them to the variables of
 * a machine. Content sets either a variable's name or the constant; BindAll then looks the names
 * up. It must run after reading and once the variables exist, since until then a parameter yields
 * its constant.
 */
#include "engine/fsm/ScriptValue.h"

#include "engine/fsm/ScriptrailFsm.h"

CLASS(ScriptVariable, Object, name);
CLASS(StringVariable, ScriptVariable, value);
CLASS(IntVariable, ScriptVariable, value);
CLASS(FloatVariable, ScriptVariable, value);
CLASS(BoolVariable, ScriptVariable, value);
CLASS(ObjectVariable, ScriptVariable, value);
CLASS(VectorVariable, ScriptVariable, value);

namespace {
ScriptParameter& ParameterIn(void* field) { return *static_cast<ScriptParameter*>(field); }
const ScriptParameter& ParameterIn(const void* field) { return *static_cast<const ScriptParameter*>(field); }
// Relies on ScriptValue having its constant directly behind the ScriptParameter part. A member put
// between them would make all the operations here miss it.
void* ConstantIn(void* field) { return static_cast<char*>(field) + sizeof(ScriptParameter); }
const void* ConstantIn(const void* field) { return static_cast<const char*>(field) + sizeof(ScriptParameter); }
}  // namespace

void ScriptParameterOperations::Read(const FieldType& type, void* field, const Value& value, FieldReader& reader) {
    const Value* variable = value.Find("variable");
    // A plain value clears the name, which unbinds the parameter; a variable leaves the constant
    // as it was.
    ParameterIn(field).m_variableName = variable ? variable->AsText() : "";
    if (!variable) type.element->Read(ConstantIn(field), value, reader);
}

Value ScriptParameterOperations::Write(const FieldType& type, const void* field) {
    if (!ParameterIn(field).IsBound()) return type.element->Write(ConstantIn(field));
    Value value = Value::NewMap();
    value.Set("variable", ParameterIn(field).m_variableName);
    return value;
}

// The variable found by Bind isn't copied, so the copy has to be bound to its own machine.
void ScriptParameterOperations::Copy(const FieldType& type, void* to, const void* from) {
    ParameterIn(to).m_variableName = ParameterIn(from).m_variableName;
    type.element->Copy(ConstantIn(to), ConstantIn(from));
}

bool ScriptParameterOperations::Equals(const FieldType& type, const void* a, const void* b) {
    return ParameterIn(a).m_variableName == ParameterIn(b).m_variableName &&
           type.element->Equals(ConstantIn(a), ConstantIn(b));
}

void ScriptParameter::BindAll(const ScriptrailFsm& fsm, Object* action) {
    for (const Field& field : action->GetClass().Fields()) Bind(fsm, *field.type, field.In(action));
}

void ScriptParameter::Bind(const ScriptrailFsm& fsm, const FieldType& type, void* field) {
    // The address of Read marks a parameter, whatever the type of its constant. Lists and records
    // are searched for parameters inside them, to any depth.
    if (type.read == &ScriptParameterOperations::Read) {
        ScriptParameter& parameter = ParameterIn(field);
        parameter.m_variable = fsm.FindVariable(parameter.m_variableName, *type.element);
        if (parameter.IsBound() && !parameter.m_variable)
            Log::Error("{0}: there is no variable '{1}' of the right type", fsm.Name(), parameter.m_variableName);
    } else if (type.list) {
        char* element = static_cast<char*>(type.list->data(field));
        // Elements lie one behind another, so the step is the size of the element's type.
        for (size_t i = type.list->size(field); i > 0; --i, element += type.element->size)
            Bind(fsm, *type.element, element);
    } else if (type.record) {
        for (const Field& inner : type.record->Fields()) Bind(fsm, *inner.type, inner.In(field));
    }
}
