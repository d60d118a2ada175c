/*
 * Draws one atlas sprite as a quad, whole or partly filled. Creation or a new name may give the
 * control its size; a rebuild then gathers the fields into options, which renderSprite() turns
 * into corners that renderQuad() flips, crops and appends. The static functions keep no state of
 * their own, so other controls can draw with them. renderPart() sets the material itself, while
 * renderSprite() needs it set before.
 */
#include "guikit/qvSprite.h"

#include "engine/gfx/Material.h"
#include "engine/scene/Members.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvSlicedSprite.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvSprite, qvControl, atlas, spriteName, flip, fillDirection, fillAmount, invertFill, OverrideMaterial);
PROPERTIES(qvSprite, SpriteName, FillAmount);
EVENTS(qvSprite, SpriteNameChanged);

// The control's own atlas wins over the manager's default. With neither an atlas nor a manager the
// result is null.
const qvAtlasItemInfo* qvSprite::SpriteInfo() const {
    qvAtlas* from = atlas || !GetManager() ? atlas.Get() : GetManager()->DefaultAtlas();
    return from ? from->Item(spriteName) : nullptr;
}

void qvSprite::WhenCreated() {
    // Comes before the base class, so that it starts with the size already taken.
    TakeSizeOfSprite();
    qvControl::WhenCreated();
}

void qvSprite::TakeSizeOfSprite() {
    if (const qvAtlasItemInfo* sprite = SpriteInfo(); sprite && size == Vector2()) size = sprite->sizeInPixels;
}

void qvSprite::SetSpriteName(const std::string& value) {
    std::string name = getLocalizedValue(value);
    // Compared after localizing, so a key that gives the name already held raises no event.
    if (name == spriteName) return;
    spriteName = name;
    TakeSizeOfSprite();
    Invalidate();
    OnSpriteNameChanged(spriteName);
}

void qvSprite::OnSpriteNameChanged(const std::string& value) {
    Signal("OnSpriteNameChanged", {this, value});
    SpriteNameChanged(this, value);
}

void qvSprite::OnLocalize() {
    qvControl::OnLocalize();
    SetSpriteName(getLocalizedValue(spriteName));
}

// The borders count only when both sums reach a whole pixel: with a minSize of 10 by 10, borders
// of 8 and 24 give 10 by 24, but 0 and 24 leave it at 10 by 10. Without a sprite the result is
// zero, whatever minSize says.
Vector2 qvSprite::CalculateMinimumSize() const {
    const qvAtlasItemInfo* sprite = SpriteInfo();
    if (!sprite) return {};
    Vector2 borders(sprite->border.horizontal(), sprite->border.vertical());
    return borders.x >= 1 && borders.y >= 1 ? Vector2::Max(minSize, borders) : minSize;
}

qvSprite::RenderOptions qvSprite::OptionsFor(const qvAtlasItemInfo* sprite) const {
    return {.atlas = atlas,
            .spriteInfo = sprite,
            .color = ApplyOpacity(IsEnabled() ? color : disabledColor),
            .pixelsToUnits = PixelsToUnits(),
            .size = size,
            .offset = TransformToUpperLeft(pivot, size),
            .flip = flip,
            .fillDirection = fillDirection,
            .fillAmount = fillAmount,
            .invertFill = invertFill};
}

void qvSprite::OnRebuildRenderData() {
    if (!Atlas() || !Atlas()->Material() || !SpriteInfo()) return;
    m_renderData->Material = OverrideMaterial ? OverrideMaterial.Get() : Atlas()->Material();
    renderSprite(m_renderData, OptionsFor(SpriteInfo()));
}

void qvSprite::renderBackground(qvRenderData* renderData, const qvControl* control, qvAtlas* atlas,
                                const qvAtlasItemInfo* sprite, Color32 color) {
    if (atlas && sprite)
        renderPart(renderData, control, atlas, sprite, {.color = color, .size = control->size, .offset = {}});
}

void qvSprite::renderPart(qvRenderData* renderData, const qvControl* control, qvAtlas* atlas,
                          const qvAtlasItemInfo* sprite, RenderOptions options) {
    renderData->Material = atlas->Material();
    options.atlas = atlas;
    options.spriteInfo = sprite;
    options.pixelsToUnits = control->PixelsToUnits();
    // The caller's offset counts from the upper left corner; adding the way there from the pivot
    // gives what renderSprite() expects.
    options.offset += TransformToUpperLeft(control->pivot, control->size);
    bool hasBorder = sprite->border.horizontal() != 0 || sprite->border.vertical() != 0;
    (hasBorder ? qvSlicedSprite::renderSprite : renderSprite)(renderData, options);
}

void qvSprite::renderSprite(qvRenderData* renderData, const RenderOptions& options) {
    if (options.fillAmount <= 0) return;
    float pixel = options.pixelsToUnits;
    // Y grows upwards, so the lower edge is negative. Ceil on the negated height drops its
    // fraction: 10.4 by 10.4 pixels become 11 wide and 10 high.
    float right = std::ceil(options.size.x) * pixel, lower = std::ceil(-options.size.y) * pixel;
    Vector3 offset = RoundToInt(options.offset) * pixel;
    // Clockwise from the upper left. The index pairs in renderQuad() rely on this order.
    std::array<Vector3, 4> corners = {Vector3(), Vector3(right, 0), Vector3(right, lower), Vector3(0, lower)};
    for (Vector3& corner : corners) corner = Quantize(corner + offset, pixel);
    renderQuad(renderData, corners, options.spriteInfo->region, options);
}

void qvSprite::renderQuad(qvRenderData* renderData, std::array<Vector3, 4> corners, const Rect& region,
                          const RenderOptions& options) {
    std::array<Vector2, 4> uvs = {Vector2(region.x, region.YMax()), region.Max(), Vector2(region.XMax(), region.y),
                                  region.Min()};
    // Only the texture corners trade places, and they do so before the fill, so the visible part
    // stays on the same side of the control however it is flipped.
    if (HasFlag(options.flip, qvSpriteFlip::FlipHorizontal)) uvs = {uvs[1], uvs[0], uvs[3], uvs[2]};
    if (HasFlag(options.flip, qvSpriteFlip::FlipVertical)) uvs = {uvs[3], uvs[2], uvs[1], uvs[0]};

    if (options.fillAmount < 1) {
        float hidden = Mathf::Clamp01(1 - options.fillAmount);
        auto move = [&](int from, int to) {
            // Position and texture move by the same share, which crops the picture instead of
            // squeezing it. With a fillAmount of 0.25 and a width of 100, hidden is 0.75 and the
            // right edge goes from 100 to 25.
            corners[from] = Vector3::Lerp(corners[from], corners[to], hidden);
            uvs[from] = Vector2::Lerp(uvs[from], uvs[to], hidden);
        };
        bool isHorizontal = options.fillDirection == qvFillDirection::Horizontal;
        if (isHorizontal && !options.invertFill) move(1, 0), move(2, 3);
        if (isHorizontal && options.invertFill) move(0, 1), move(3, 2);
        // Here the lower edge moves up, so the upper part stays; invertFill keeps the lower part.
        if (!isHorizontal && !options.invertFill) move(3, 0), move(2, 1);
        if (!isHorizontal && options.invertFill) move(0, 3), move(1, 2);
    }
    renderData->AddQuad(corners, uvs, options.color, options.color);
}
