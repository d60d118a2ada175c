#pragma once
#include "guikit/qvControl.h"

class qvLabel : public qvControl {
public:
    std::string text;

    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
};
