/*
 * Changes the texture of a RawImage and fits the widget's size to the shown part.
 */
#include "engine/widgets/RawImage.h"

#include "engine/gfx/Texture.h"

CLASS(RawImage, Widget, texture, uvRect);

void RawImage::SetTexture(Texture* value) { Change(texture, value); }

void RawImage::SetNativeSize() {
    // A texture of 200 by 100 with a uvRect half as wide gives 100 by 100.
    if (texture)
        SetSize(Vector2(static_cast<float>(texture->Width()), static_cast<float>(texture->Height())) * uvRect.Size());
}
