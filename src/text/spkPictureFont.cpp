/*
 * Builds a font from a picture once it is loaded: characters take the cells from the upper left
 * on, and Cut turns a cell into a glyph as wide as its rightmost visible pixel. Characters beyond
 * the last cell get no glyph.
 */
#include "text/spkPictureFont.h"

#include "engine/gfx/Texture.h"
#include "engine/text/Utf8.h"

CLASS(spkPictureFont, spkFontData, picture, cell, characters, spaceWidth, gap);

void spkPictureFont::WhenLoaded() {
    if (!picture || cell.x <= 0 || cell.y <= 0) return;
    if (lineHeight == 0) lineHeight = static_cast<float>(cell.y + gap) * texelSize.y;
    SetTexture(picture);
    int columns = picture->Width() / cell.x, rows = picture->Height() / cell.y, number = 0;
    // With 8 columns, number 9 is cut from column 1 of row 1.
    for (size_t at = 0; at < characters.size() && number < columns * rows; ++number) {
        char32_t character = Utf8::Next(characters, at);
        spkFontChar glyph = Cut(number % columns, number / columns);
        SetChar(character, glyph);
        if (number == 0) SetChar(0, glyph);
    }
    SetChar('\n', {});
    // Set after the loop, so it replaces a space cut from the picture.
    SetChar(' ', {.advance = static_cast<float>(spaceWidth + gap) * texelSize.x});
}

spkFontChar spkPictureFont::Cut(int column, int row) const {
    // Rows count from the top but pixels from the bottom: at height 30 with cells of 10, row 0
    // begins at 20.
    int left = column * cell.x, bottom = picture->Height() - (row + 1) * cell.y, width = 0;
    // An empty cell keeps width 0 and advances by the gap alone.
    for (int y = 0; y < cell.y; ++y)
        for (int x = width; x < cell.x; ++x)
            if (picture->Pixel(left + x, bottom + y).a > 0) width = x + 1;
    Vector2 size(static_cast<float>(width), static_cast<float>(cell.y));
    Vector2 pixel(1 / static_cast<float>(picture->Width()), 1 / static_cast<float>(picture->Height()));
    Vector2 corner = IntVector2(left, bottom).ToVector2() * pixel, end = corner + size * pixel;
    // Cells touch: on some screens the very edge would show the next one.
    const Vector2 inset = pixel * 0.02f;
    corner += inset;
    end -= inset;
    return {.p0 = {0, size.y * texelSize.y},
            .p1 = {size.x * texelSize.x, 0},
            .uv0 = {corner.x, end.y},
            .uv1 = {end.x, corner.y},
            .advance = (size.x + static_cast<float>(gap)) * texelSize.x};
}
