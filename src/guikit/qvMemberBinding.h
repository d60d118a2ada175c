#pragma once
#include "guikit/qvComponentMemberInfo.h"

// Keeps a member of one component equal to a member of another, both named in content. When both have changed, the
// source wins.
class qvMemberBinding : public Component, public IDataBindingComponent {
public:
    qvComponentMemberInfo DataSource;
    qvComponentMemberInfo DataTarget;
    bool TwoWay = false;

    bool IsBound() const override { return m_isBound; }
    std::string ToString() const;
    void EachFrame() override;

protected:
    // What the target gets for a value of the source.
    virtual AnyValue FormatValue(const AnyValue& value) { return value; }
    void CopyToTarget();
    void CopyToSource();
    void ReportInvalidMembers() const;

    Ref<qvObservableProperty> m_sourceProperty;
    Ref<qvObservableProperty> m_targetProperty;
    bool m_isBound = false;
};
