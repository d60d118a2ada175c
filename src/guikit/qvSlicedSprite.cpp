/*
 * Builds the mesh of a sprite cut into nine parts, so that stretching it leaves the borders at
 * their own size. LinesOf finds four lines along each axis with their texture coordinates, Cut
 * shortens one axis for a partial fill, and renderSprite joins the lines into a grid of 16
 * vertices. Places run down from the top, which is why y is negated when the vertices are made. A
 * sprite without borders is left to the base class.
 */
#include "guikit/qvSlicedSprite.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Mathf.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvSlicedSprite, qvSprite);

void qvSlicedSprite::OnRebuildRenderData() {
    const qvAtlasItemInfo* sprite = SpriteInfo();
    if (!Atlas() || !sprite) return;
    if (sprite->border.horizontal() == 0 && sprite->border.vertical() == 0) {
        qvSprite::OnRebuildRenderData();
        return;
    }
    m_renderData->Material = Atlas()->Material();
    renderSprite(m_renderData, OptionsFor(sprite));
}

namespace {
// The lines along one axis between which the nine parts lie, and where they are in the texture.
struct Lines {
    std::array<float, 4> places, uvs;
};

Lines LinesOf(float length, int startBorder, int endBorder, float uvStart, float uvEnd, float uvPerPixel,
              bool isFlipped) {
    std::array<float, 4> uvs = {uvStart, uvStart + startBorder * uvPerPixel, uvEnd - endBorder * uvPerPixel, uvEnd};
    // A flip mirrors the texture, so the borders change ends with it: a length of 100 with borders
    // of 10 and 20 has lines at 0, 10, 80 and 100, and flipped at 0, 20, 90 and 100.
    if (isFlipped) {
        std::ranges::reverse(uvs);
        std::swap(startBorder, endBorder);
    }
    return {{0, static_cast<float>(startBorder), length - endBorder, length}, uvs};
}

// Cuts off the hidden end: lines beyond the cut fall onto it, and show what the texture has there.
void Cut(Lines& lines, float fillAmount, bool fromEnd) {
    // These are copies, because the loop overwrites lines while later rounds still need the old
    // places.
    auto [places, uvs] = lines;
    auto at = [&](int i) { return fromEnd ? 3 - i : i; };
    float cut = Mathf::Lerp(places[at(0)], places[at(3)], fillAmount);
    float direction = fromEnd ? -1 : 1, uvAtCut = uvs[at(0)];
    for (int i = 1; i < 4; ++i) {
        float from = places[at(i - 1)], to = places[at(i)];
        if ((to - cut) * direction <= 0) continue;
        // For lines at 0, 10, 80 and 100 and a fill of 0.5 the cut is at 50, 4/7 of the way from
        // 10 to 80. The last two lines both move there with the same coordinate, which leaves the
        // final strip empty.
        if ((from - cut) * direction < 0) uvAtCut = Mathf::Lerp(uvs[at(i - 1)], uvs[at(i)], (cut - from) / (to - from));
        lines.places[at(i)] = cut;
        lines.uvs[at(i)] = uvAtCut;
    }
}
}  // namespace

void qvSlicedSprite::renderSprite(qvRenderData* renderData, const RenderOptions& options) {
    if (options.fillAmount <= 0) return;
    const qvAtlasItemInfo& sprite = *options.spriteInfo;
    const qvRectOffset& border = sprite.border;
    const Rect& region = sprite.region;
    const Texture* texture = options.atlas->Texture();
    Lines x = LinesOf(std::ceil(options.size.x), border.left, border.right, region.x, region.XMax(),
                      1.0f / texture->Width(), HasFlag(options.flip, qvSpriteFlip::FlipHorizontal));
    Lines y = LinesOf(-std::ceil(-options.size.y), border.top, border.bottom, region.YMax(), region.y,
                      -1.0f / texture->Height(), HasFlag(options.flip, qvSpriteFlip::FlipVertical));
    if (options.fillAmount < 1)
        Cut(options.fillDirection == qvFillDirection::Horizontal ? x : y, options.fillAmount, options.invertFill);

    // The lists may already hold other vertices, so the indices count from here.
    int first = static_cast<int>(renderData->Vertices.size());
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) {
            Vector3 place = Vector3(x.places[column], -y.places[row]) + options.offset;
            renderData->Vertices.push_back(Quantize(place * options.pixelsToUnits, options.pixelsToUnits));
            renderData->UV.push_back({x.uvs[column], y.uvs[row]});
            renderData->Colors.push_back(options.color);
            if (row == 3 || column == 3) continue;
            int corner = first + row * 4 + column;
            // Two triangles for a cell: 1 steps to the next column and 4 to the next row.
            for (int index : {0, 1, 5, 5, 4, 0}) renderData->Triangles.push_back(corner + index);
        }
    }
}
