#pragma once
#include "engine/Core.h"

// Shows a picture of the web on the image of its object.
class UINetworkIcon : public Component {
public:
    // Without an address, the default icon.
    void LoadImageByWeb(const std::string& url);
};
