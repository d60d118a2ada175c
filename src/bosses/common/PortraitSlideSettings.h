#pragma once
#include "core/IntVector2.h"

class Texture;

// A boss card: keys of the enemies' string table, a portrait, and by how many pixels things are moved.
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
