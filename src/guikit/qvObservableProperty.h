#pragma once
#include "engine/scene/Members.h"

struct IObservableValue {
    virtual ~IObservableValue() = default;
    virtual AnyValue Value() const = 0;
    // Stays true until the value is written or the flag cleared.
    virtual bool HasChanged() = 0;
};

// Something that carries values between components once it is bound.
struct IDataBindingComponent {
    virtual ~IDataBindingComponent() = default;
    virtual bool IsBound() const = 0;
    virtual void Bind() = 0;
    virtual void Unbind() = 0;
};

// A field or property of an object that is known by its name.
class qvObservableProperty : public Object, public IObservableValue {
public:
    // Throws when there is none. Writes the value that it has once, so that a property does what follows from it.
    qvObservableProperty(Object* target, const std::string& memberName);

    AnyValue Value() const override { return m_member.Get(m_target); }
    // Throws when the value can't be converted; what is read only stays as it is.
    void SetValue(const AnyValue& value);
    bool HasChanged() override;
    void ClearChangedFlag();
    const FieldType& PropertyType() const { return m_member.Type(); }

private:
    void Write(const AnyValue& value);

    Ref<Object> m_target;
    DataMember m_member;
    AnyValue m_lastValue;
    bool m_hasChanged = false;
};
