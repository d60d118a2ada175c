/*
 * Connects a member of one component to a member of another and turns values into text where
 * FormatString asks for it. Bind looks both members up, decides on the format and calls
 * CopyToTarget once; Unbind drops both properties again. The static overloads add the binding to
 * an object and bind it at once, while BindByItself waits until both ends can be found.
 */
#include "guikit/qvPropertyBinding.h"

#include <fmt/args.h>
#include <fmt/format.h>

CLASS(qvPropertyBinding, qvMemberBinding, FormatString, AutoBind, AutoUnbind);

void qvPropertyBinding::CheckEnds(GameObject* hostObject, Component* sourceComponent, const std::string& sourceProperty,
                                  Component* targetComponent, const std::string& targetProperty) {
    const std::pair<bool, const char*> needed[] = {{hostObject, "hostObject"},
                                                   {sourceComponent, "sourceComponent"},
                                                   {targetComponent, "targetComponent"},
                                                   {!sourceProperty.empty(), "sourceProperty"},
                                                   {!targetProperty.empty(), "targetProperty"}};
    // The message is just the name of the first missing argument, in the order of the table.
    for (auto [isThere, name] : needed)
        if (!isThere) throw std::invalid_argument(name);
}

qvPropertyBinding* qvPropertyBinding::Bind(Component* sourceComponent, const std::string& sourceProperty,
                                           Component* targetComponent, const std::string& targetProperty) {
    // CheckEnds would come too late here, as the next line already asks the component for its
    // object.
    if (!sourceComponent) throw std::invalid_argument("sourceComponent");
    return Bind(sourceComponent->gameObject(), sourceComponent, sourceProperty, targetComponent, targetProperty);
}

qvPropertyBinding* qvPropertyBinding::Bind(GameObject* hostObject, Component* sourceComponent,
                                           const std::string& sourceProperty, Component* targetComponent,
                                           const std::string& targetProperty) {
    CheckEnds(hostObject, sourceComponent, sourceProperty, targetComponent, targetProperty);
    auto* binding = hostObject->AddComponent<qvPropertyBinding>();
    binding->DataSource = {sourceComponent, sourceProperty};
    binding->DataTarget = {targetComponent, targetProperty};
    // Invalid member names are reported, not thrown, so the binding that comes back may be
    // unbound; ask IsBound.
    binding->Bind();
    return binding;
}

bool qvPropertyBinding::CanSynchronize() const {
    if (!DataSource.Component || !DataTarget.Component) return false;
    if (!DataSource.IsValid() && !DataTarget.IsValid()) return false;
    return &DataSource.GetMemberType() == &DataTarget.GetMemberType();
}

void qvPropertyBinding::BindByItself() {
    if (!AutoBind || IsBound()) return;
    DataSource.FindOwner();
    DataTarget.FindOwner();
    // An end that isn't there yet is no error here, unlike in Bind, so this can be tried again
    // later.
    if (DataSource.IsValid() && DataTarget.IsValid()) Bind();
}

void qvPropertyBinding::WhenDisabled() {
    // Without AutoUnbind the properties and the bound state outlast being disabled.
    if (AutoUnbind) Unbind();
}

bool qvPropertyBinding::FindProperties() {
    if (!DataSource.IsValid() || !DataTarget.IsValid()) {
        ReportInvalidMembers();
        return false;
    }
    m_sourceProperty = DataSource.GetProperty();
    m_targetProperty = DataTarget.GetProperty();
    return true;
}

void qvPropertyBinding::Bind() {
    // The members are looked up before m_isBound is set, so a failure leaves the binding unbound
    // and a later Bind can try again.
    if (m_isBound || !FindProperties()) return;
    m_isBound = true;
    // This must come before the copy, so that the first value already follows the choice of
    // format.
    ChooseFormat();
    CopyToTarget();
}

void qvPropertyBinding::Unbind() {
    m_sourceProperty = m_targetProperty = nullptr;
    m_isBound = false;
}

// --- Texts ---

void qvPropertyBinding::ChooseFormat() {
    // Types are compared by address, which relies on one FieldType object per type.
    const FieldType* text = &FieldTypeOf<std::string>;
    if (&m_targetProperty->PropertyType() == text && &m_sourceProperty->PropertyType() != text)
        m_useFormatString = !FormatString.empty();
}

static std::string FormatAny(const std::string& format, const AnyValue& value) {
    fmt::dynamic_format_arg_store<fmt::format_context> arguments;
    // Numbers stay numbers so that numeric formats work: "{:03}" turns 7 into 007 and "{:.2f}"
    // turns 2.5 into 2.50. Other types arrive as text, for which "{:.2f}" throws.
    if (const int* whole = value.Get<int>())
        arguments.push_back(*whole);
    else if (const float* number = value.Get<float>())
        arguments.push_back(*number);
    else
        arguments.push_back(value.ToText());
    return fmt::vformat(format, arguments);
}

AnyValue qvPropertyBinding::FormatValue(const AnyValue& value) {
    // FormatString is checked again because it may have been emptied since Bind.
    if (!m_useFormatString || FormatString.empty()) return value;
    try {
        return FormatAny(FormatString, value);
    } catch (const fmt::format_error& fault) {
        Log::Error("{0}: \"{1}\": {2}", ToString(), FormatString, fault.what());
        // Disabling keeps a bad format from being logged for value after value. With AutoUnbind
        // this can also unbind, so callers may find both properties null afterwards.
        SetEnabled(false);
        return value;
    }
}
