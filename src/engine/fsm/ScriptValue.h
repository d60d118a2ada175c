#pragma once
#include "engine/scene/GameObject.h"

class ScriptrailFsm;

// A named variable of a state machine.
class ScriptVariable : public Object {
public:
    std::string name;

    virtual const FieldType& Type() const = 0;
};

template <class T>
class ScriptVariableOf final : public ScriptVariable {
public:
    T value{};

    const FieldType& Type() const override { return FieldTypeOf<T>; }
};
using StringVariable = ScriptVariableOf<std::string>;
using IntVariable = ScriptVariableOf<int>;
using FloatVariable = ScriptVariableOf<float>;
using BoolVariable = ScriptVariableOf<bool>;
using ObjectVariable = ScriptVariableOf<Ref<GameObject>>;
using VectorVariable = ScriptVariableOf<Vector2>;

class ScriptParameter {
public:
    // A parameter that is bound follows a variable of the machine; the others are constants.
    bool IsBound() const { return !m_variableName.empty(); }
    const std::string& VariableName() const { return m_variableName; }
    // Binds all parameters in the fields of an action. Reports those whose variable is missing or of another type.
    static void BindAll(const ScriptrailFsm& fsm, Object* action);

protected:
    friend struct ScriptParameterOperations;
    static void Bind(const ScriptrailFsm& fsm, const FieldType& type, void* field);

    std::string m_variableName;
    Ref<ScriptVariable> m_variable;
};

// A parameter of an action. In content it is a plain value, or `{variable: name}`.
//     ScriptFloat time;            if (m_timer >= time) Finish();
template <class T>
class ScriptValue : public ScriptParameter {
public:
    ScriptValue() = default;
    ScriptValue(T value) : m_constant(std::move(value)) {}
    ScriptValue& operator=(T value) {
        (m_variable ? static_cast<ScriptVariableOf<T>&>(*m_variable).value : m_constant) = std::move(value);
        return *this;
    }
    const T& Value() const {
        return m_variable ? static_cast<const ScriptVariableOf<T>&>(*m_variable).value : m_constant;
    }
    operator const T&() const { return Value(); }

private:
    T m_constant{};
};
using ScriptString = ScriptValue<std::string>;
using ScriptInt = ScriptValue<int>;
using ScriptFloat = ScriptValue<float>;
using ScriptBool = ScriptValue<bool>;
using ScriptObject = ScriptValue<Ref<GameObject>>;
using ScriptVector = ScriptValue<Vector2>;

struct ScriptParameterOperations {
    static void Read(const FieldType& type, void* field, const Value& value, FieldReader& reader);
    static Value Write(const FieldType& type, const void* field);
    static void Copy(const FieldType& type, void* to, const void* from);
    static bool Equals(const FieldType& type, const void* a, const void* b);
};
template <class T>
inline constexpr FieldType FieldTypeOf<ScriptValue<T>> = [] {
    static_assert(alignof(T) <= alignof(ScriptParameter), "The constant stands right behind the common part");
    FieldType type = FieldTypeWith<ScriptParameterOperations>(sizeof(ScriptValue<T>), false);
    type.element = &FieldTypeOf<T>;
    return type;
}();
