#pragma once
#include "engine/Core.h"

// Whoever provides the publisher's services. What a platform lacks does nothing.
class SDKBase : public Object {
public:
    virtual void OpenSupportPage() {}
};
