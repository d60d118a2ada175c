#pragma once
#include "guikit/qvObservableProperty.h"

using DataObjectChangedHandler = void(Object* data);

// Holds the object that a part of the GUI shows, so that its bindings follow when it is another.
class qvDataObjectProxy : public Component, public IDataBindingComponent {
public:
    Event<DataObjectChangedHandler> DataChanged;

    std::string typeName;  // of the class that the object is expected to have

    Object* Data() const { return m_data; }
    void SetData(Object* value);
    const std::string& TypeName() const { return typeName; }
    // Another one lets go of the object.
    void SetTypeName(const std::string& value);
    // Null when there is no class of that name.
    const ClassInfo* DataType() const;
    const FieldType* GetPropertyType(const std::string& name) const;
    // None without an object; throws when it has no such member.
    Ref<qvObservableProperty> GetProperty(const std::string& name) const;

    bool IsBound() const override { return m_data; }
    // It has nothing to bind: the object comes and goes by SetData.
    void Bind() override {}
    void Unbind() override {}
    void WhenStarted() override;

private:
    Ref<Object> m_data;
};
