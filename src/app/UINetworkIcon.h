#pragma once
#include "engine/Core.h"

class Sprite;

// Shows a picture of the web on the image of its object, or on its qvTextureSprite in the book.
class UINetworkIcon : public Component {
public:
    // Without an address, the default icon. What is there stays until the picture has come, and when none comes.
    void LoadImageByWeb(const std::string& url);

private:
    void Show(Sprite* picture);
    static FreeRoutine Load(Ref<UINetworkIcon> icon, std::string url);

    std::string m_url;  // that was asked for last
};
