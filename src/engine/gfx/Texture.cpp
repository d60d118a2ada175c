/*
 * Reads pictures into pixels, writes them as PNG and keeps track of the rows that changed.
 * FromImage checks the size first and then either decodes at once or, where there is no display,
 * may keep the packed bytes until Pixels is called. Files hold the top row first and textures the
 * bottom row, so both reading and writing turn the rows around. Code here that needs existing
 * pixels goes through Pixels, because m_pixels may still be empty.
 */
#include "engine/gfx/Texture.h"

#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#include <stb/stb_image.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#include <stb/stb_image_write.h>

#include <fstream>

#include "engine/content/AssetLoader.h"
#include "engine/content/KeptBytes.h"
#include "engine/gfx/Display.h"

CLASS(Texture, Asset);

template <TextureFilter filter, TextureWrap wrap>
static Ref<Texture> Load(std::string_view bytes, std::string_view fileName) {
    Ref<Texture> texture = Texture::FromImage(bytes, fileName);
    texture->filter = filter;
    texture->wrap = wrap;
    return texture;
}
ASSET_FILES("png", Texture, Texture::FromImage);
// The extra parentheses keep the macro from splitting its argument at the comma between the
// template arguments.
ASSET_FILES("repeat.png", Texture, (Load<TextureFilter::Point, TextureWrap::Repeat>));
ASSET_FILES("linear.png", Texture, (Load<TextureFilter::Linear, TextureWrap::Clamp>));
ASSET_FILES("linear.repeat.png", Texture, (Load<TextureFilter::Linear, TextureWrap::Repeat>));

namespace {
// What every device can do.
constexpr int kMaxSize = 2048;

// Asks for four channels whatever the file has, so that the rows can be read as Color32. Throws
// DataError when the data can't be decoded.
std::vector<Color32> Decode(std::string_view bytes, std::string_view fileName) {
    int width = 0, height = 0;
    auto data = reinterpret_cast<const stbi_uc*>(bytes.data());
    // The decoder's memory is freed by its own function, also when an exception leaves this one.
    std::unique_ptr<stbi_uc, void (*)(void*)> rows(
        stbi_load_from_memory(data, static_cast<int>(bytes.size()), &width, &height, nullptr, 4), stbi_image_free);
    if (!rows) throw DataError{Format("{0}: the picture is damaged: {1}", fileName, stbi_failure_reason())};
    std::vector<Color32> pixels;
    pixels.reserve(static_cast<size_t>(width) * height);
    auto source = reinterpret_cast<const Color32*>(rows.get());
    // The last row of the file goes in first: with a height of 3 the order is 2, 1, 0.
    for (int y = height - 1; y >= 0; --y) pixels.insert(pixels.end(), source + y * width, source + (y + 1) * width);
    return pixels;
}
}  // namespace

// Stays as it was in its file until somebody asks for its pixels.
class PackedTexture : public Texture {
public:
    PackedTexture(int width, int height, KeptBytes packed)
        : Texture(width, height, std::vector<Color32>()), m_packed(std::move(packed)) {}

    const std::vector<Color32>& Pixels() override {
        // The exchange empties m_packed, so later calls don't decode again and the bytes are let
        // go afterwards. The value it returns lives until the end of the statement, which keeps
        // the view valid during Decode.
        if (m_packed) m_pixels = Decode(std::exchange(m_packed, {}).View(), Name());
        return m_pixels;
    }

private:
    KeptBytes m_packed;
};
CLASS(PackedTexture, Texture);

Texture::Texture(int width, int height, Color32 fill)
    : Texture(width, height, std::vector<Color32>(static_cast<size_t>(width) * height, fill)) {}

// Members are set up in the order of their declaration: m_pixels is filled before m_changedRows
// looks at it, while m_height isn't set yet, hence the parameter. Without pixels no row counts as
// changed.
Texture::Texture(int width, int height, std::vector<Color32> pixels)
    : m_pixels(std::move(pixels)), m_changedRows{0, m_pixels.empty() ? 0 : height}, m_width(width), m_height(height) {}

Ref<Texture> Texture::FromImage(std::string_view bytes, std::string_view fileName) {
    int width = 0, height = 0;
    auto data = reinterpret_cast<const stbi_uc*>(bytes.data());
    auto length = static_cast<int>(bytes.size());
    // Reads the header alone, so a picture that is too large is refused before memory for its
    // pixels is taken.
    if (!stbi_info_from_memory(data, length, &width, &height, nullptr))
        throw DataError{Format("{0}: this is no picture: {1}", fileName, stbi_failure_reason())};
    if (width > kMaxSize || height > kMaxSize)
        throw DataError{Format("{0}: {1} by {2} pixels are more than {3}", fileName, width, height, kMaxSize)};
    // The same address shows that the bytes were kept in place and not copied. Damage behind the
    // header then shows up at the first call of Pixels, not here.
    if (Display::Kind() == DisplayKind::None)
        if (KeptBytes kept(bytes); kept.View().data() == bytes.data())  // in its pack
            return New<PackedTexture>(width, height, std::move(kept));
    return New<Texture>(width, height, Decode(bytes, fileName));
}

std::string Texture::ToPng() {
    const std::vector<Color32>& pixels = Pixels();
    std::vector<Color32> rows;
    rows.reserve(pixels.size());
    for (int y = m_height - 1; y >= 0; --y)
        rows.insert(rows.end(), pixels.begin() + y * m_width, pixels.begin() + (y + 1) * m_width);
    std::string png;
    auto write = [](void* to, void* data, int size) { static_cast<std::string*>(to)->append((const char*)data, size); };
    stbi_write_png_to_func(write, &png, m_width, m_height, 4, rows.data(), m_width * 4);
    return png;
}

bool Texture::SavePng(const std::string& path) {
    std::string png = ToPng();
    std::ofstream file(path, std::ios::binary);
    file.write(png.data(), static_cast<std::streamsize>(png.size()));
    // Closing writes out what is still buffered; tested earlier, the stream could miss an error
    // that comes up then.
    file.close();
    if (!file) Log::Error("{0}: the picture can't be written", path);
    return static_cast<bool>(file);
}

// Takes the block as a whole or not at all; nothing is cut to fit. The source rows follow each
// other without gaps, the bottom one first.
void Texture::SetPixels(int x, int y, int width, int height, std::span<const Color32> pixels) {
    if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > m_width || y + height > m_height ||
        pixels.size() < static_cast<size_t>(width) * height) {
        Log::Error("The texture '{0}' got pixels that don't fit into it", Name());
        return;
    }
    // A packed texture has to be decoded before a part of it is overwritten, or the pixels around
    // that part would be lost. The resize then makes room if there are still none.
    if (m_pixels.empty()) Pixels();
    m_pixels.resize(static_cast<size_t>(m_width) * m_height);
    for (int row = 0; row < height; ++row)
        std::copy_n(pixels.begin() + row * width, width, m_pixels.begin() + (y + row) * m_width + x);
    // The end is exclusive, and equal ends mean that nothing waits. Rows 2 to 5 waiting and two
    // new rows from 10 on give 2 to 12, with the rows between included. For an empty range the old
    // start is left out, as it would stretch the range for nothing.
    bool isFirst = m_changedRows.first == m_changedRows.end;
    m_changedRows = {isFirst ? y : std::min(m_changedRows.first, y), std::max(m_changedRows.end, y + height)};
}

// Made at the first call and then shared by all callers, so a change to its pixels would show
// everywhere that it is used.
Texture* Texture::White() {
    static const Ref<Texture> texture = New<Texture>(1, 1, Color32{255, 255, 255, 255});
    return texture;
}

Texture* Texture::Black() {
    static const Ref<Texture> texture = New<Texture>(1, 1, Color32{0, 0, 0, 255});
    return texture;
}

Texture* Texture::Clear() {
    static const Ref<Texture> texture = New<Texture>(1, 1, Color32{0, 0, 0, 0});
    return texture;
}
