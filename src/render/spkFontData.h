#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class Material;
class Texture;
class spkSpriteCollectionData;

// A character: corners relative to the pen (upper left, lower right), their places in the texture, and how far the pen
// moves on.
struct spkFontChar {
    Vector3 p0, p1;
    Vector3 uv0, uv1;
    bool flipped = false;
    std::vector<Vector2> gradientUv;
    float advance = 0;
    int channel = 0;  // of packed fonts: 0 blue, 1 green, 2 red, 3 alpha
};

struct spkFontKerning {
    int c0 = 0, c1 = 0;
    float amount = 0;
};

// A font drawn as a picture.
class spkFontData : public Asset {
public:
    float lineHeight = 0;
    std::vector<int> charDictKeys;  // the character of each glyph; without any, that is its place
    std::vector<spkFontChar> chars;
    std::vector<spkFontKerning> kerning;
    float largestWidth = 0;
    Vector2 texelSize;  // in units
    Ref<Material> material;
    Ref<spkSpriteCollectionData> spriteCollection;
    bool isPacked = false;
    bool premultipliedAlpha = false;
    bool textureGradients = false;
    Ref<Texture> gradientTexture;
    int gradientCount = 0;
};
