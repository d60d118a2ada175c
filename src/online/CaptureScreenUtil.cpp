/*
 * Renders a camera into a picture that is saved as PNG, and draws QR codes into textures. Both
 * give null on failure: when the file can't be written, or when the text can't be encoded or
 * doesn't fit the size.
 */
#include "online/CaptureScreenUtil.h"

#include <qrencode.h>

#include "engine/core/Log.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/RenderTarget.h"

// Only phones keep an index of their pictures; elsewhere the player is told where to look.
void PlatformNativeUtil::ScanFile(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) Log::Message("{0}", path);
}

Ref<Texture> CaptureScreenUtil::CaptureScreenAndSave(Camera* camera, Rect rect, const std::string& filePath) {
    const int width = static_cast<int>(rect.width), height = static_cast<int>(rect.height);
    Ref<RenderTarget> target = RenderTarget::Take(width, height);
    // The camera gets its usual target back right after this one picture.
    Ref<RenderTarget> usual = std::exchange(camera->target, target);
    camera->Render();
    camera->target = usual;
    // Read before the target is given back, as others may draw into it afterwards.
    std::vector<Color32> pixels = target->Pixels();
    RenderTarget::GiveBack(target);
    // Makes the picture opaque, whatever alpha the rendering left.
    for (Color32& pixel : pixels) pixel.a = 255;
    Ref<Texture> picture = New<Texture>(width, height, std::move(pixels));
    return picture->SavePng(filePath) ? picture : nullptr;
}

// The modules are as large as whole pixels allow, in the middle.
Ref<Texture> CaptureScreenUtil::EncodeQRCode(const std::string& code, IntVector2 size) {
    constexpr int kQuietZone = 4;  // modules around the code
    std::unique_ptr<QRcode, decltype(&QRcode_free)> matrix(
        QRcode_encodeString(code.c_str(), 0, QR_ECLEVEL_L, QR_MODE_8, 1), QRcode_free);
    if (!matrix) return nullptr;
    // Whole pixels for each module, quiet zone included: 21 modules in 256 x 256 give 256 / 29 =
    // 8, so the code is 168 wide and starts at 44.
    const int count = matrix->width, scale = std::min(size.x, size.y) / (count + 2 * kQuietZone);
    if (scale < 1) return nullptr;
    const int left = (size.x - count * scale) / 2, bottom = (size.y - count * scale) / 2;
    Ref<Texture> picture = New<Texture>(size.x, size.y, Color32{255, 255, 255, 255});
    std::vector<Color32> pixels = picture->Pixels();
    // The code's data begins with its top row but the pixels with the bottom one, hence count - 1
    // - row / scale. The lowest bit of a module says that it is dark.
    for (int row = 0; row < count * scale; ++row)
        for (int column = 0; column < count * scale; ++column)
            if (matrix->data[(count - 1 - row / scale) * count + column / scale] & 1)
                pixels[(bottom + row) * size.x + left + column] = {0, 0, 0, 255};
    picture->SetPixels(pixels);
    return picture;
}
