#pragma once
#include "engine/Core.h"

// Names a field, property, method or event of a component.
struct qvComponentMemberInfo {
    Ref<::Component> Component;
    std::string MemberName;
};
