#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Whole pixels of four bytes, from the top row to the bottom one.
struct Picture {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;

    Picture() = default;
    Picture(int width, int height) : width(width), height(height), pixels(static_cast<size_t>(width) * height) {}
    // Throws DataError, whose text names the file.
    static Picture FromPng(std::string_view bytes, std::string_view fileName);
    std::string ToPng() const;

    uint32_t& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
    uint32_t At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }
};
