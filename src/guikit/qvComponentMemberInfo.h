#pragma once
#include "engine/Core.h"
#include "guikit/qvObservableProperty.h"

struct FieldType;
struct MethodMember;

// Names a field, property, method or event of a component.
struct qvComponentMemberInfo {
    Ref<::Component> Component;
    std::string MemberName;

    // Content names the object alone: turns to its component that has the member.
    void FindOwner();
    // Whether the component has it.
    bool IsValid() const;
    // Of a field or a property; throws for anything else.
    const FieldType& GetMemberType() const;
    // Null when there is none of that name.
    const MethodMember* GetMethod() const;
    // Throws unless it is a field or a property.
    Ref<qvObservableProperty> GetProperty() const;
    std::string ToString() const;
    // As bindings name their ends.
    std::string ToEndText() const;
};
