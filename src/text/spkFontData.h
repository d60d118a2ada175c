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

// A font for texts in the world.
class spkFontData : public Asset {
public:
    float lineHeight = 0;
    std::vector<int> charDictKeys;  // the character of each glyph; without any, that is its place
    std::vector<spkFontChar> chars;
    std::vector<spkFontKerning> kerning;
    Vector2 texelSize{0.0625f, 0.0625f};  // in units
    Ref<Material> material;
    bool needMaterialInstance = false;              // draws with a copy of it
    Ref<spkSpriteCollectionData> spriteCollection;  // whose material it is, if set
    bool isPacked = false;
    bool premultipliedAlpha = false;
    bool textureGradients = false;
    int gradientCount = 0;

    // Stands for another font on each platform.
    bool hasPlatformData = false;
    std::vector<std::string> fontPlatforms;
    std::vector<std::string> fontPlatformGUIDs;

    // The font to draw with, ready for it: itself, or the one for this platform.
    spkFontData* inst();
    Material* materialInst() const { return m_materialInst; }
    void ResetPlatformData();

    // The character itself, or 0 when the font doesn't have it.
    char32_t FindChar(char32_t character) const { return m_charDict.contains(character) ? character : 0; }
    // That of character 0 for those that are missing.
    const spkFontChar& GetChar(char32_t character) const;
    // Makes sure of the characters of a text, as far as there are any.
    virtual void Request(std::u32string_view text) {}
    // When characters have moved in the texture.
    Event<void()> OnCharactersMoved;

protected:
    void SetChar(char32_t character, const spkFontChar& glyph);
    void SetTexture(Texture* texture);

private:
    void Init();
    void FindMaterial();

    Ref<spkFontData> m_platformSpecificData;
    Ref<Material> m_materialInst;
    std::unordered_map<char32_t, int> m_charDict;  // the place of each character's glyph
    bool m_isInitialized = false;
};
