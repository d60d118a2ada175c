/*
 * Wraps one named member of an object and finds changes by polling: HasChanged compares the
 * present value with m_lastValue, which construction, SetValue and ClearChangedFlag renew.
 */
#include "guikit/qvObservableProperty.h"

CLASS(qvObservableProperty, Object);

qvObservableProperty::qvObservableProperty(Object* target, const std::string& memberName)
    : m_target(target), m_member(DataMember::Find(target->GetClass(), memberName)) {
    if (!m_member) throw std::invalid_argument("Invalid property or field name: " + memberName);
    m_lastValue = Value();
    Write(m_lastValue);
}

void qvObservableProperty::Write(const AnyValue& value) {
    if (!m_member.Set(m_target, value)) throw std::invalid_argument(Format("\"{0}\" doesn't fit", value.ToText()));
}

void qvObservableProperty::SetValue(const AnyValue& value) {
    m_lastValue = value;
    Write(value);
    m_hasChanged = false;
}

bool qvObservableProperty::HasChanged() {
    // Once set, the flag skips the comparison, so 1 to 2 and back to 1 still counts if polled at
    // 2.
    if (!m_hasChanged) m_hasChanged = !(Value() == m_lastValue);
    return m_hasChanged;
}

void qvObservableProperty::ClearChangedFlag() {
    m_hasChanged = false;
    m_lastValue = Value();
}
