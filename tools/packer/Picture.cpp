/*
 * Turns PNG bytes into whole pixels and back, in memory only. The code of both stb libraries is
 * compiled here, so defining their implementation macros in another file too would clash.
 */
#include "Picture.h"

#include <cstring>
#include <memory>

#include "engine/core/Log.h"
#include "engine/core/Value.h"

#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_NO_STDIO
#include <stb/stb_image.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#include <stb/stb_image_write.h>

Picture Picture::FromPng(std::string_view bytes, std::string_view fileName) {
    int width = 0, height = 0;
    // Four channels are asked for whatever the file has, so that each pixel fills one uint32_t.
    std::unique_ptr<stbi_uc, void (*)(void*)> data(
        stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(bytes.data()), static_cast<int>(bytes.size()), &width,
                              &height, nullptr, 4),
        stbi_image_free);
    if (!data) throw DataError{Format("{0}: this is no picture: {1}", fileName, stbi_failure_reason())};
    Picture picture(width, height);
    std::memcpy(picture.pixels.data(), data.get(), picture.pixels.size() * 4);
    return picture;
}

std::string Picture::ToPng() const {
    std::string png;
    // The bytes may come in several pieces, so each is appended.
    auto write = [](void* to, void* data, int size) { static_cast<std::string*>(to)->append((const char*)data, size); };
    stbi_write_png_to_func(write, &png, width, height, 4, pixels.data(), width * 4);
    return png;
}
