#include "guikit/qvMemberBinding.h"

CLASS(qvMemberBinding, Component, DataSource, DataTarget, TwoWay);

static void Copy(qvObservableProperty& from, qvObservableProperty& to, const AnyValue& value) {
    to.SetValue(value);
    // Turned into another type, the value reads differently, which is no change: "2." stays in a text box while its
    // number is 2.
    if (&from.PropertyType() != &to.PropertyType()) to.ClearChangedFlag();
    from.ClearChangedFlag();
}

// Whether it was there and has been destroyed.
static bool IsGone(const qvComponentMemberInfo& member) { return member.Component.Identity() && !member.Component; }

// Formats and setters may unbind it meanwhile.
void qvMemberBinding::CopyToTarget() {
    if (IsGone(DataSource) || IsGone(DataTarget)) return;
    Ref<qvObservableProperty> source = m_sourceProperty, target = m_targetProperty;
    Copy(*source, *target, FormatValue(source->Value()));
}
void qvMemberBinding::CopyToSource() {
    if (IsGone(DataSource) || IsGone(DataTarget)) return;
    Ref<qvObservableProperty> source = m_sourceProperty, target = m_targetProperty;
    Copy(*target, *source, target->Value());
}

void qvMemberBinding::EachFrame() {
    if (!m_sourceProperty || !m_targetProperty || IsGone(DataSource) || IsGone(DataTarget)) return;
    if (m_sourceProperty->HasChanged())
        CopyToTarget();
    else if (TwoWay && m_targetProperty->HasChanged())
        CopyToSource();
}

void qvMemberBinding::ReportInvalidMembers() const {
    Log::Error("Invalid data binding configuration - Source:{0}, Target:{1}", DataSource.ToString(),
               DataTarget.ToString());
}

std::string qvMemberBinding::ToString() const {
    return Format("Bind {0} -> {1}", DataSource.ToEndText(), DataTarget.ToEndText());
}
