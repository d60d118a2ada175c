#pragma once
#include "guikit/qvMemberBinding.h"

class qvDataObjectProxy;

// Its source is a member of the object that a qvDataObjectProxy holds.
class qvProxyPropertyBinding : public qvMemberBinding {
public:
    void Bind() override;
    void Unbind() override;

    void WhenEnabled() override { BindByItself(); }
    void WhenStarted() override { BindByItself(); }
    void WhenDisabled() override;
    void WhenDestroyed() override { WhenDisabled(); }

private:
    void BindByItself();
    void HandleDataChanged(Object* data);
    void Forget();

    Ref<qvDataObjectProxy> m_heardProxy;
};
