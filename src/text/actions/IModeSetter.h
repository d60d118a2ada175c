#pragma once
#include <string_view>

// An action that may write a mode into the machine's variable "currentMode", by which a character remembers what comes
// next.
struct IModeSetter {
    virtual ~IModeSetter() = default;
    virtual bool SetsMode(std::string_view mode) const = 0;
};
