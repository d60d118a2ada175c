#pragma once
#include "engine/gfx/Texture.h"
#include "engine/math/Rect.h"

// A part of a texture with its size in the world. A content file Heart.sprite.png is one as a whole.
class Sprite : public Asset {
public:
    Ref<Texture> texture;
    Rect rect;                     // in pixels from the lower left corner; empty for the whole texture
    Vector2 pivot = {0.5f, 0.5f};  // the point that lies on the object, 0 to 1 within the rectangle
    float pixelsPerUnit = 16;
    Vector4 border;  // left, bottom, right and top: the pixels that keep their size where a widget stretches the rest

    Sprite() = default;
    explicit Sprite(Texture* texture) : texture(texture) {}
    // Like Texture::FromImage.
    static Ref<Sprite> FromImage(std::string_view bytes, std::string_view fileName);

    Rect PixelRect() const;
    // Where it lies in the texture, 0 to 1.
    Rect UVRect() const;
    // Relative to the object.
    Rect LocalRect() const;
};
