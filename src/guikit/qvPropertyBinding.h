#pragma once
#include "guikit/qvMemberBinding.h"

// Looks each frame whether its members have changed.
class qvPropertyBinding : public qvMemberBinding {
public:
    std::string FormatString;  // how a text shows the value: "{0} coins"
    bool AutoBind = true;
    bool AutoUnbind = true;

    // Adds a binding to the host, or to the source's object, and binds it.
    static qvPropertyBinding* Bind(Component* sourceComponent, const std::string& sourceProperty,
                                   Component* targetComponent, const std::string& targetProperty);
    static qvPropertyBinding* Bind(GameObject* hostObject, Component* sourceComponent,
                                   const std::string& sourceProperty, Component* targetComponent,
                                   const std::string& targetProperty);

    void Bind() override;
    void Unbind() override;
    // Whether both members are of the same type.
    virtual bool CanSynchronize() const;

    void WhenEnabled() override { BindByItself(); }
    void WhenStarted() override { BindByItself(); }
    void WhenDisabled() override;
    void WhenDestroyed() override { Unbind(); }

protected:
    // Throws for the first that is missing.
    static void CheckEnds(GameObject* hostObject, Component* sourceComponent, const std::string& sourceProperty,
                          Component* targetComponent, const std::string& targetProperty);
    AnyValue FormatValue(const AnyValue& value) override;
    // False, with an error logged, when a member doesn't exist.
    bool FindProperties();
    void ChooseFormat();

private:
    void BindByItself();

    bool m_useFormatString = false;
};
