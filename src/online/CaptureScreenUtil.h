#pragma once
#include <string>
#include <vector>

#include "core/IntVector2.h"
#include "engine/core/Object.h"
#include "engine/math/Rect.h"

class Camera;
class Texture;

// Pictures of the screen and QR codes.
struct CaptureScreenUtil {
    // What the camera sees in the rectangle, also written as a PNG file.
    static Ref<Texture> CaptureScreenAndSave(Camera* camera, Rect rect, const std::string& filePath);
    static Ref<Texture> EncodeQRCode(const std::string& code, IntVector2 size);
};

struct PlatformNativeUtil {
    // Lets the phone's gallery find the pictures.
    static void ScanFile(const std::vector<std::string>& paths);
};
