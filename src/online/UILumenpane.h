#pragma once
#include "engine/Core.h"

// Shows a web page over the game.
class UILumenpane : public Component {
public:
    static inline bool isDisplaying = false;
    static inline std::string wikiUrl;

    void ShowH5(const std::string& url);

    void WhenEnabled() override { isDisplaying = true; }
    void WhenDisabled() override { isDisplaying = false; }
};
