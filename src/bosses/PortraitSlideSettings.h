#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

class Texture;

// What the card of a boss shows. The texts are keys of the enemies' string table, the offsets GUI pixels.
class PortraitSlideSettings : public Object {
public:
    std::string bossNameString;
    std::string bossSubtitleString;
    std::string bossQuoteString;
    Ref<Texture> bossArtSprite;
    IntVector2 bossSpritePxOffset;
    IntVector2 topLeftTextPxOffset;
    IntVector2 bottomRightTextPxOffset;
    Color bgColor{0, 0, 1, 1};
};
