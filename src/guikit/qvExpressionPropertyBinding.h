#pragma once
#include "guikit/qvComponentMemberInfo.h"

// Keeps an expression for a member. Expressions aren't evaluated: it never becomes bound, nor writes its target.
class qvExpressionPropertyBinding : public Component, public IDataBindingComponent {
public:
    Ref<Component> DataSource;
    qvComponentMemberInfo DataTarget;
    std::string expression;

    const std::string& Expression() const { return expression; }
    void SetExpression(const std::string& value) { expression = value; }
    std::string ToString() const;

    bool IsBound() const override { return false; }
    void Bind() override {}
    void Unbind() override {}
};
