#pragma once
#include "engine/Core.h"

// Shows a web page over the game; on computers beside it.
class UILumenpane : public Component {
public:
    static inline std::string wikiUrl;

    void ShowH5(const std::string& url);
    void WhenCreated() override;
};
