#pragma once
#include "engine/widgets/Widget.h"

// A texture on a canvas that needn't be content: a picture from the web, what a camera sees, a video.
class RawImage : public Widget {
public:
    Ref<Texture> texture;
    Rect uvRect = {0, 0, 1, 1};  // the part that is shown

    void SetTexture(Texture* value);
    void SetUVRect(const Rect& value) { Change(uvRect, value); }
    // A unit for each pixel.
    void SetNativeSize();

protected:
    void Draw(WidgetMesh& mesh) override { mesh.AddRectangle(LocalRect(), uvRect, color); }
    Texture* TextureToDraw() const override { return texture; }
};
