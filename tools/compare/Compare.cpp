/*
 * Both pictures are read and must have the same size before Compare walks them pixel by pixel,
 * filling the third picture while it gathers the numbers that main prints. The process ends with 0
 * however much they differ, with 1 on a DataError and with 2 on a wrong number of arguments.
 */
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sstream>

#include "../packer/Picture.h"
#include "engine/core/Value.h"

// compare BEFORE.png AFTER.png SHOWN.png: says by how much two pictures differ, and shows them side by side, with the
// difference at the right, brightened.
namespace {
// A file that cannot be opened leaves the stream empty, so it reaches FromPng as an empty text.
// The path goes along as the picture's name.
Picture Read(const char* path) {
    std::ifstream file(path, std::ios::binary);
    std::stringstream bytes;
    bytes << file.rdbuf();
    return Picture::FromPng(bytes.str(), path);
}

// Number 0 is the lowest byte: for 0xff102030, number 1 shifts by 8 and gives 0x20.
int Channel(uint32_t pixel, int number) { return static_cast<int>(pixel >> (number * 8) & 255); }

// Compare fills this by position, so the order of the fields matters. The place stays (0, 0) when
// nothing differs.
struct Difference {
    int largest = 0, x = 0, y = 0;
    size_t beyondRounding = 0;  // pixels
    double sum = 0;
};

// The picture shown must already be three times as wide as the others, for the difference is
// written from twice their width on.
Difference Compare(const Picture& before, const Picture& after, Picture& shown) {
    constexpr int kRounding = 2, kBrighter = 8;
    Difference result;
    for (int y = 0; y < before.height; ++y) {
        for (int x = 0; x < before.width; ++x) {
            // The top byte starts full, so the difference is opaque. The loop covers the three
            // lower channels only, and differences in the top byte go uncounted.
            uint32_t difference = 0xff000000;
            int most = 0;
            for (int i = 0; i < 3; ++i) {
                const int apart = std::abs(Channel(before.At(x, y), i) - Channel(after.At(x, y), i));
                // 5 apart shows as 40. 32 apart would be 256 and spill into the next channel,
                // hence the limit of 255.
                difference |= static_cast<uint32_t>(std::min(apart * kBrighter, 255)) << (i * 8);
                most = std::max(most, apart);
            }
            // Only a larger value replaces the old one, so the first such pixel in reading order
            // is named. The two running totals are carried over.
            if (most > result.largest) result = {most, x, y, result.beyondRounding, result.sum};
            // Channels 1 or 2 apart pass as rounding; 3 counts.
            result.beyondRounding += most > kRounding;
            result.sum += most;
            shown.At(x, y) = before.At(x, y);
            shown.At(x + before.width, y) = after.At(x, y);
            shown.At(x + before.width * 2, y) = difference;
        }
    }
    return result;
}
}  // namespace

int main(int argumentCount, char** arguments) {
    if (argumentCount != 4) return std::fputs("compare BEFORE.png AFTER.png SHOWN.png\n", stderr), 2;
    try {
        const Picture before = Read(arguments[1]), after = Read(arguments[2]);
        if (before.width != after.width || before.height != after.height)
            throw DataError{"The pictures have two sizes"};
        Picture shown(before.width * 3, before.height);
        const Difference found = Compare(before, after, shown);
        const double count = static_cast<double>(before.pixels.size());
        std::printf(
            "largest difference %d of 255 at (%d, %d), %.3f on average, beyond rounding in %.2f %% of all pixels\n",
            found.largest, found.x, found.y, found.sum / count,
            100 * static_cast<double>(found.beyondRounding) / count);
        std::ofstream(arguments[3], std::ios::binary) << shown.ToPng();
    } catch (const DataError& error) {
        return std::fprintf(stderr, "%s\n", error.text.c_str()), 1;
    }
}
