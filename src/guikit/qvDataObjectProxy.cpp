/*
 * Keeps an object and the name of its class in step: a new object brings its name along, a new
 * name drops the object, and listeners hear when the object changes.
 */
#include "guikit/qvDataObjectProxy.h"

CLASS(qvDataObjectProxy, Component, typeName);
EVENTS(qvDataObjectProxy, DataChanged);

void qvDataObjectProxy::WhenStarted() {
    if (!DataType()) Log::Error("Unable to retrieve System.Type reference for type: {0}", typeName);
}

void qvDataObjectProxy::SetData(Object* value) {
    if (value == m_data) return;
    m_data = value;
    // Null leaves the last name in place, so that member types can still be looked up without an
    // object.
    if (value) typeName = value->GetClass().name;
    DataChanged(value);
}

void qvDataObjectProxy::SetTypeName(const std::string& value) {
    if (value == typeName) return;
    typeName = value;
    SetData(nullptr);
}

const ClassInfo* qvDataObjectProxy::DataType() const { return Classes::Find(typeName); }

const FieldType* qvDataObjectProxy::GetPropertyType(const std::string& name) const {
    const ClassInfo* type = DataType();
    DataMember member = type ? DataMember::Find(*type, name) : DataMember();
    return member ? &member.Type() : nullptr;
}

Ref<qvObservableProperty> qvDataObjectProxy::GetProperty(const std::string& name) const {
    return m_data ? New<qvObservableProperty>(m_data, name) : nullptr;
}
