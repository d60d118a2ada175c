#pragma once
#include <string_view>

#include "text/actions/OrvikFsmStateAction.h"

// An action that may write a mode into the machine's variable "currentMode", by which a character remembers what comes
// next.
struct IModeSetter {
    virtual ~IModeSetter() = default;
    virtual bool SetsMode(std::string_view mode) const = 0;
};

ENUM(SuccessActionSuccessType, SetMode = 0, SendEvent = 1);

// A test that answers success with a mode, for later, or with an event at once.
class SuccessAction : public OrvikFsmStateAction, public IModeSetter {
public:
    using SuccessType = SuccessActionSuccessType;

    SuccessType successType = SuccessType::SetMode;
    std::string Event;
    ScriptString mode;

    bool Success() const { return m_success; }
    bool SetsMode(std::string_view name) const override {
        return successType == SuccessType::SetMode && mode.Value() == name;
    }
    std::string ErrorCheck() override;

protected:
    void Succeed();

    bool m_success = false;
};
