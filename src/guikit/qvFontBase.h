#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class Material;
class Texture;
class qvFontRendererBase;

// A font of the kit. Sizes are pixels.
class qvFontBase : public Asset {
public:
    virtual ::Material* Material() const = 0;
    virtual void SetMaterial(::Material* value) = 0;
    virtual ::Texture* Texture() const = 0;
    virtual bool IsValid() const = 0;
    virtual int FontSize() const = 0;
    virtual void SetFontSize(int size) = 0;
    virtual int LineHeight() const = 0;
    virtual void SetLineHeight(int height) = 0;
    // Good for one text.
    virtual Ref<qvFontRendererBase> ObtainRenderer() = 0;
    // Makes sure of the characters of a text, in fonts that draw them when they are needed.
    virtual void RequestCharacters(const std::string& text, float scale) {}
    // Sprites among its texts are drawn five times as large.
    bool IsSpriteScaledUIFont() const { return Name() == "04b03_qv40"; }
};
