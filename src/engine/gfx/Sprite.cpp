/*
 * Works out which pixels of its texture a sprite covers, and from these its place in the texture
 * and its size around the object. UVRect and LocalRect both start from PixelRect.
 */
#include "engine/gfx/Sprite.h"

#include "engine/content/AssetLoader.h"

CLASS(Sprite, Asset, texture, rect, pivot, pixelsPerUnit, border);
ASSET_FILES("sprite.png", Sprite, Sprite::FromImage);

Ref<Sprite> Sprite::FromImage(std::string_view bytes, std::string_view fileName) {
    return New<Sprite>(Texture::FromImage(bytes, fileName));
}

Rect Sprite::PixelRect() const {
    if (rect.width > 0 || !texture) return rect;
    return {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
}

Rect Sprite::UVRect() const {
    if (!texture) return {0, 0, 1, 1};
    Rect pixels = PixelRect();
    auto width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    return {pixels.x / width, pixels.y / height, pixels.width / width, pixels.height / height};
}

// 16 by 32 pixels at 16 per unit and a pivot in the middle give a size of 1 by 2 that starts at
// (-0.5, -1).
Rect Sprite::LocalRect() const {
    Vector2 size = PixelRect().Size() / pixelsPerUnit;
    return {pivot * size * -1, size};
}
