/*
 * Builds the mesh of a sprite, or of a plain rectangle where there is none, in the way that mode
 * asks for. The drawing methods pair areas of the widget's rectangle with parts of the sprite's UV
 * rectangle, so what is cut from one is cut from the other. IsHit looks a point up in that same
 * mesh, and so tests the pixel that is seen there.
 */
#include "engine/widgets/Image.h"

#include "engine/gfx/Sprite.h"
#include "engine/math/Mathf.h"

CLASS(Image, Widget, sprite, mode, keepsShape, borderScale, fill, fillAmount, fillStart, alphaHitThreshold);

void Image::SetSprite(Sprite* value) { Change(sprite, value); }

void Image::SetNativeSize() {
    if (sprite) SetSize(sprite->PixelRect().Size());
}

Texture* Image::TextureToDraw() const { return sprite ? sprite->texture.Get() : nullptr; }

Rect Image::ShownRect() const {
    Rect rect = LocalRect();
    Vector2 picture = sprite ? sprite->PixelRect().Size() : Vector2();
    if (!keepsShape || picture.x <= 0 || picture.y <= 0) return rect;
    // The smaller ratio fits both ways: a picture of 50 by 50 in 200 by 100 is scaled by 2 and
    // centred as 100 by 100.
    Vector2 shown = picture * std::min(rect.width / picture.x, rect.height / picture.y);
    return {rect.Center() - shown / 2, shown};
}

void Image::Draw(WidgetMesh& mesh) {
    Rect uv = sprite ? sprite->UVRect() : Rect(0, 0, 1, 1);
    // Sliced and tiled images without a sprite fall through to the plain rectangle below; a filled
    // one works without a sprite too.
    if (mode == ImageMode::Sliced && sprite) return DrawSliced(mesh);
    if (mode == ImageMode::Tiled && sprite) return DrawTiled(mesh);
    if (mode == ImageMode::Filled) return DrawFilled(mesh);
    mesh.AddRectangle(ShownRect(), uv, color);
}

void Image::DrawSliced(WidgetMesh& mesh) const {
    struct Slice {
        float at, end, uv, uvEnd;
    };
    using Slices = std::array<Slice, 3>;
    // Borders that don't find room are made smaller.
    auto cut = [](float at, float length, float uv, float uvLength, float pixels, float first, float last,
                  float scale) {
        // Two borders of 30 in a length of 40 get the part 2/3: both shrink to 20 and the middle
        // slice is empty. Their UVs stay whole, so borders are squeezed, not cut.
        float room = (first + last) * scale, part = room > length && room > 0 ? length / room : 1;
        float a = at + first * scale * part, b = at + length - last * scale * part;
        float uvA = uv + uvLength * first / pixels, uvB = uv + uvLength * (1 - last / pixels);
        return Slices{Slice{at, a, uv, uvA}, Slice{a, b, uvA, uvB}, Slice{b, at + length, uvB, uv + uvLength}};
    };
    Rect rect = LocalRect(), uv = sprite->UVRect(), pixels = sprite->PixelRect();
    const Vector4& border = sprite->border;
    // The border holds left, bottom, right and top in x, y, z and w.
    Slices columns = cut(rect.x, rect.width, uv.x, uv.width, pixels.width, border.x, border.z, borderScale);
    Slices rows = cut(rect.y, rect.height, uv.y, uv.height, pixels.height, border.y, border.w, borderScale);
    for (const Slice& row : rows)
        for (const Slice& column : columns)
            if (column.end > column.at && row.end > row.at)
                mesh.AddRectangle(Rect::FromMinMax({column.at, row.at}, {column.end, row.end}),
                                  Rect::FromMinMax({column.uv, row.uv}, {column.uvEnd, row.uvEnd}), color);
}

void Image::DrawTiled(WidgetMesh& mesh) const {
    constexpr float kMostTiles = 10000;
    Rect rect = LocalRect(), uv = sprite->UVRect();
    // borderScale sets the size of tiles as well, in units a pixel.
    Vector2 tile = sprite->PixelRect().Size() * borderScale;
    if (tile.x <= 0 || tile.y <= 0) return;
    // Keeps a tiny tile from filling the mesh: 1000 by 1000 units in tiles of 5 would take 40000,
    // so the sprite is stretched once instead.
    if (std::ceil(rect.width / tile.x) * std::ceil(rect.height / tile.y) > kMostTiles) {
        Log::Warning("The image '{0}' would need too many tiles", Name());
        return mesh.AddRectangle(rect, uv, color);
    }
    for (float y = 0; y < rect.height; y += tile.y) {
        for (float x = 0; x < rect.width; x += tile.x) {
            // Tiles at the right and upper edges are cut: in a width of 250, the third tile of 100
            // shows 50 units and half of its UVs.
            Vector2 shown(std::min(tile.x, rect.width - x), std::min(tile.y, rect.height - y));
            mesh.AddRectangle({rect.Min() + Vector2(x, y), shown},
                              {uv.Min(), uv.Size() * Vector2(shown.x / tile.x, shown.y / tile.y)}, color);
        }
    }
}

void Image::DrawFilled(WidgetMesh& mesh) const {
    float amount = Mathf::Clamp01(fillAmount);
    if (amount == 0) return;
    // Relies on the two round fills standing last in ImageFill.
    if (fill >= ImageFill::Clockwise) return DrawRoundFill(mesh, amount);
    Rect part(0, 0, 1, 1);
    switch (fill) {
        case ImageFill::Right: part = {0, 0, amount, 1}; break;
        case ImageFill::Left: part = {1 - amount, 0, amount, 1}; break;
        case ImageFill::Up: part = {0, 0, 1, amount}; break;
        // Down: the part hangs from the upper edge.
        default: part = {0, 1 - amount, 1, amount}; break;
    }
    // Applied to the area and the UVs alike, so the picture is uncovered rather than squeezed.
    auto within = [&part](const Rect& whole) {
        return Rect(whole.Min() + whole.Size() * part.Min(), whole.Size() * part.Size());
    };
    mesh.AddRectangle(within(ShownRect()), within(sprite ? sprite->UVRect() : Rect(0, 0, 1, 1)), color);
}

// A slice around the middle: from there to the edge, along it over the corners, and back.
void Image::DrawRoundFill(WidgetMesh& mesh, float amount) const {
    Rect rect = ShownRect(), uv = sprite ? sprite->UVRect() : Rect(0, 0, 1, 1);
    std::vector<WidgetVertex> corners;
    auto add = [&](Vector2 point) {  // -1 to 1 from the middle
        Vector2 part = (point + Vector2::One()) / 2;
        corners.push_back({rect.Min() + rect.Size() * part, uv.Min() + uv.Size() * part, color});
    };
    auto addAt = [&](float degrees) {
        Vector2 direction(Mathf::Sin(degrees * Mathf::Deg2Rad), Mathf::Cos(degrees * Mathf::Deg2Rad));
        // Stretches the direction until it meets the edge of the square: 45 degrees gives the
        // corner (1, 1), 90 the middle of the right side.
        add(direction / std::max(std::abs(direction.x), std::abs(direction.y)));
    };
    float from = fillStart, to = fillStart + 360 * amount;
    // The angles still rise from one to the other, so the corners keep the same order round the
    // polygon.
    if (fill == ImageFill::CounterClockwise) from = fillStart - 360 * amount, to = fillStart;
    add({});
    addAt(from);
    // Starts at the first corner past from: 0 gives 45, and 45 gives 135, as addAt(from) has added
    // that corner already. Up to 270 from 0, it adds 45, 135 and 225.
    for (float corner = std::floor((from - 45) / 90) * 90 + 135; corner < to; corner += 90) addAt(corner);
    addAt(to);
    mesh.AddPolygon(corners);
}

bool Image::IsHit(Vector2 point) {
    if (alphaHitThreshold <= 0 || !sprite || !sprite->texture) return true;
    const WidgetMesh& mesh = CurrentMesh();
    std::optional<Vector2> uv = mesh.FindUV(point);
    // What isn't drawn, such as the empty part of a filled image, takes no pointers.
    if (!uv) return false;
    Texture& texture = *sprite->texture;
    auto pixel = [](float part, int size) {
        // A UV of exactly 1 would be one pixel too far: in a width of 64 it gives 64, which
        // becomes 63.
        return std::clamp(static_cast<int>(part * static_cast<float>(size)), 0, size - 1);
    };
    Color32 hit = texture.Pixel(pixel(uv->x, texture.Width()), pixel(uv->y, texture.Height()));
    return static_cast<float>(hit.a) / 255 >= alphaHitThreshold;
}
