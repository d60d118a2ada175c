/*
 * Copies a member of the object that a data proxy holds into a target member when it binds, and
 * binds again each time the proxy announces other data. Bind fetches both properties anew, and
 * Forget drops them along with the subscription.
 */
#include "guikit/qvProxyPropertyBinding.h"

#include "guikit/qvDataObjectProxy.h"

CLASS(qvProxyPropertyBinding, qvMemberBinding);

void qvProxyPropertyBinding::BindByItself() {
    if (m_isBound) return;
    if (DataSource.Component)
        if (auto* proxy = DataSource.Component->GetComponent<qvDataObjectProxy>()) DataSource.Component = proxy;
    DataTarget.FindOwner();
    if (DataTarget.IsValid()) Bind();
}

void qvProxyPropertyBinding::Bind() {
    if (m_isBound) return;
    if (!DataTarget.IsValid()) {
        ReportInvalidMembers();
        return;
    }
    auto* proxy = As<qvDataObjectProxy>(DataSource.Component);
    // Listening begins even if the proxy has no such property yet, so the binding can try again
    // when other data arrives. The check on m_heardProxy keeps such a retry from subscribing
    // twice.
    if (proxy && !m_heardProxy) {
        proxy->DataChanged.Add<&qvProxyPropertyBinding::HandleDataChanged>(this);
        m_heardProxy = proxy;
    }
    m_sourceProperty = proxy ? proxy->GetProperty(DataSource.MemberName) : nullptr;
    m_targetProperty = DataTarget.GetProperty();
    m_isBound = m_sourceProperty;
    if (m_isBound) CopyToTarget();
}

void qvProxyPropertyBinding::Unbind() {
    if (m_isBound) Forget();
}

// Also while it only waits for an object.
void qvProxyPropertyBinding::WhenDisabled() { Forget(); }

void qvProxyPropertyBinding::Forget() {
    if (m_heardProxy) m_heardProxy->DataChanged.Remove<&qvProxyPropertyBinding::HandleDataChanged>(this);
    m_heardProxy = nullptr;
    m_sourceProperty = m_targetProperty = nullptr;
    m_isBound = false;
}

void qvProxyPropertyBinding::HandleDataChanged(Object*) {
    Unbind();
    Bind();
}
