#pragma once
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Enum.h"
#include "engine/gfx/DeviceObject.h"
#include "engine/math/Color.h"

ENUM(TextureFilter, Point, Linear);
ENUM(TextureWrap, Clamp, Repeat);

// A picture that shaders read. In content the file's ending tells how it is read between and beyond its pixels:
// Noise.png, Noise.repeat.png, Noise.linear.png, Noise.linear.repeat.png. Pixels run from left to right and from the
// bottom row to the top one, alpha not multiplied in.
class Texture : public Asset {
public:
    Texture(int width, int height, Color32 fill = {0, 0, 0, 0});
    Texture(int width, int height, std::vector<Color32> pixels);

    // From the bytes of a PNG or JPEG file. Throws DataError, whose text names the file.
    static Ref<Texture> FromImage(std::string_view bytes, std::string_view fileName);
    std::string ToPng();
    // False, and an error in the log, when the file can't be written.
    bool SavePng(const std::string& path);

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    TextureFilter filter = TextureFilter::Point;
    TextureWrap wrap = TextureWrap::Clamp;

    // The newest pixels; of a render target they are read back, which waits until everything is drawn.
    virtual const std::vector<Color32>& Pixels() { return m_pixels; }
    Color32 Pixel(int x, int y) { return Pixels()[y * m_width + x]; }
    void SetPixels(std::span<const Color32> pixels) { SetPixels(0, 0, m_width, m_height, pixels); }
    void SetPixels(int x, int y, int width, int height, std::span<const Color32> pixels);
    void SetPixel(int x, int y, Color32 color) { SetPixels(x, y, 1, 1, {&color, 1}); }

    static Texture* White();
    static Texture* Black();
    static Texture* Clear();

protected:
    friend class GlesDevice;
    struct Rows {
        int first = 0, end = 0;
    };

    std::vector<Color32> m_pixels;
    std::unique_ptr<DeviceObject> m_device;
    Rows m_changedRows;  // since the device last took them
    int m_width, m_height;
};
