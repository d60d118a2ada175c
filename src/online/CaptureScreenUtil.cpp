#include "online/CaptureScreenUtil.h"

#include "engine/gfx/Texture.h"

Ref<Texture> CaptureScreenUtil::CaptureScreenAndSave(Camera* camera, Rect rect, const std::string& filePath) {
    return NotBuiltYet();
}
Ref<Texture> CaptureScreenUtil::EncodeQRCode(const std::string& code, IntVector2 size) { return NotBuiltYet(); }
