#pragma once
#include "text/actions/IModeSetter.h"
#include "text/actions/OrvikFsmStateAction.h"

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
