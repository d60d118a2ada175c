/*
 * Draws the visible part of the text, with the selection or the cursor. RenderContent leads and
 * its order matters: it measures the characters, lets ScrollToCursor choose the first visible one
 * and the left offset, and only then places the marks and the text, which depend on both. The
 * marks go into m_renderData and the letters into m_textRenderData. Widths are in world units,
 * while sizes and padding are in pixels until multiplied by PixelsToUnits().
 */
#include <numeric>

#include "engine/math/Mathf.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvNumberExtensions.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvTextbox.h"

// The mask gets one character for each one of the text, so cursor and selection need no
// conversion: "abc" with the password string "*#" becomes "***". An empty password string leaves
// the text as it is, which also keeps mask[0] valid.
std::string qvTextbox::ShownText() const {
    if (!displayAsPassword || passwordChar.empty()) return text;
    std::u32string mask = Utf8::ToCharacters(passwordChar);
    return Utf8::FromCharacters(std::u32string(static_cast<size_t>(Length()), mask[0]));
}

float qvTextbox::getTextScaleMultiplier() const {
    return qvFontRendererBase::ScaleOf(this, textScaleMode, m_startSize.y);
}

void qvTextbox::UpdateFontInfo() {
    // Requests the characters that are drawn, thus the mask rather than the hidden text, at the
    // same scale that RenderContent uses.
    if (qvFontManager::IsDirty(Font())) Font()->RequestCharacters(ShownText(), textScale * getTextScaleMultiplier());
}

// An end before the start gives 0 instead of an invalid range. With widths 5, 6 and 7, places 1 to
// 3 give 13 and 3 to 1 give 0. Both places must lie within 0 and the number of widths, which isn't
// checked.
float qvTextbox::WidthBetween(int from, int to) const {
    auto first = m_charWidths.begin();
    return std::accumulate(first + from, first + std::max(from, to), 0.0f);
}

// Chooses the first character that shows, and where it stands.
void qvTextbox::ScrollToCursor(float room) {
    int length = static_cast<int>(m_charWidths.size());
    // The text may have become shorter since the cursor was set; a larger index would run past
    // m_charWidths below.
    m_cursorIndex = std::min(m_cursorIndex, length);
    // A cursor in front of the view pulls the view back to it.
    m_scrollIndex = std::min(m_scrollIndex, m_cursorIndex);
    m_leftOffset = 0;
    // Drops characters at the left until the cursor fits. With widths of 10, room 35 and the
    // cursor at 5, a view from 0 needs 50, from 1 it needs 40, and from 2 it needs 30, so it
    // starts at 2.
    if (textAlign == ::TextAlignment::Left) {
        while (m_scrollIndex < m_cursorIndex && WidthBetween(m_scrollIndex, m_cursorIndex) >= room) ++m_scrollIndex;
        return;
    }
    // Begins at the cursor and walks back. The limit is length - 1 because the loop reads the
    // width at this index, and a cursor at the end has none; an empty text stays at 0.
    m_scrollIndex = std::clamp(m_cursorIndex, 0, std::max(0, length - 1));
    // Keeps 1.25 font sizes of the room free beyond the part walked back. With room 100, font size
    // 16 and a pixel of 1 unit, the walk covers 80: at widths of 10 and the cursor at 12, the view
    // starts at 4.
    float before = room - PixelsToUnits() * 1.25f * static_cast<float>(Font()->FontSize()), sum = 0;
    while (m_scrollIndex > 0 && sum < before) sum += m_charWidths[m_scrollIndex--];
    // Text wider than the room leaves nothing to distribute. Text of 60 in a room of 100 leaves
    // 40: centred it moves by 20, otherwise by 40.
    float free = std::max(0.0f, room - WidthBetween(m_scrollIndex, length));
    m_leftOffset = textAlign == ::TextAlignment::Center ? free / 2 : free;
}

void qvTextbox::RenderContent() {
    float pixel = PixelsToUnits();
    Vector2 area = size - Vector2(padding.horizontal(), padding.vertical());
    Ref<qvFontRendererBase> renderer =
        ObtainRenderer(Vector2(padding.left, padding.top), area, textScale * getTextScaleMultiplier(),
                       IsEnabled() ? textColor : disabledColor);
    // Must be off before measuring, so that typed markup counts and shows as plain characters.
    renderer->ProcessMarkup = false;
    std::string shown = ShownText();
    m_charWidths = renderer->GetCharacterWidths(shown);
    ScrollToCursor(area.x * pixel);
    // Possible only now, since ScrollToCursor has just set the offset. It moves the letters alone;
    // the marks add it themselves.
    renderer->VectorOffset.x += m_leftOffset;
    if (SelectionLength() > 0)
        renderSelection(area.x * pixel);
    else if (m_cursorShown)
        renderCursor();
    // Cut in characters, because the index doesn't count bytes. ScrollToCursor keeps it no larger
    // than the number of widths, and an index equal to the length gives an empty string.
    std::u32string inView = Utf8::ToCharacters(shown).substr(static_cast<size_t>(m_scrollIndex));
    if (!inView.empty()) renderer->Render(Utf8::FromCharacters(inView), m_textRenderData);
}

// From the upper left corner, in world units, y downward.
void qvTextbox::AddMark(float left, float width, float top, float bottom, const Rect& region, Color32 tint) {
    Vector3 corner = TransformToUpperLeft(pivot, size) * PixelsToUnits();
    std::array<Vector3, 4> corners = {corner + Vector3(left, -top), corner + Vector3(left + width, -top),
                                      corner + Vector3(left + width, -bottom), corner + Vector3(left, -bottom)};
    // In the order of the corners: upper left, upper right, lower right, lower left. The top takes
    // YMax because the region counts upward.
    std::array<Vector2, 4> uvs = {Vector2(region.x, region.YMax()), region.Max(), Vector2(region.XMax(), region.y),
                                  region.Min()};
    m_renderData->AddQuad(corners, uvs, ApplyOpacity(tint), ApplyOpacity(tint));
}

void qvTextbox::renderSelection(float room) {
    const qvAtlasItemInfo* sprite = FindSprite(selectionSprite);
    if (!sprite) return;
    // One more than fits, which shows in part.
    int length = static_cast<int>(m_charWidths.size()), lastInView = m_scrollIndex;
    while (lastInView < length && WidthBetween(m_scrollIndex, lastInView) <= room) ++lastInView;
    // Limits the selection to what shows: a selection from 0 to 5 in a view from 2 to 4 becomes 2
    // to 4.
    int first = std::max(m_scrollIndex, m_selectionStart), last = std::min(m_selectionEnd, lastInView);
    if (last <= first) return;
    float pixel = PixelsToUnits(), start = WidthBetween(m_scrollIndex, first);
    // The last character may stick out. With widths of 10 and room 35, four characters count as in
    // view; selecting 1 to 4 starts at 10 and is cut from 30 to 25.
    float width = std::min(WidthBetween(first, last), room - start);
    const qvAtlasItemInfo* background = getBackgroundSprite();
    // Above and below, the mark follows the border of the background if there is one, one pixel
    // further in; sideways it follows the padding.
    const qvRectOffset& edge = background ? background->border : padding;
    // The size of one sprite pixel in the texture. The region is narrowed by it on each side,
    // which keeps the sprite's outermost pixels out of the stretched mark.
    Vector2 texel(sprite->region.width / sprite->sizeInPixels.x, sprite->region.height / sprite->sizeInPixels.y);
    AddMark(start + m_leftOffset + pixel * static_cast<float>(padding.left), width,
            pixel * static_cast<float>(edge.top + 1), pixel * (size.y - static_cast<float>(edge.bottom + 1)),
            {sprite->region.Min() + texel, sprite->region.Size() - texel * 2}, selectionBackground);
}

void qvTextbox::renderCursor() {
    const qvAtlasItemInfo* sprite = FindSprite(selectionSprite);
    if (!sprite) return;
    float pixel = PixelsToUnits();
    // The cursor stands in front of its character: with the view from 2, the cursor at 5 and
    // widths of 10, that is 30 plus offset and padding.
    float left = WidthBetween(m_scrollIndex, m_cursorIndex) + m_leftOffset + pixel * static_cast<float>(padding.left);
    AddMark(Quantize(left, pixel), pixel * static_cast<float>(cursorWidth), pixel * static_cast<float>(padding.top),
            pixel * (size.y - static_cast<float>(padding.bottom)), sprite->region, cursorColor);
}
