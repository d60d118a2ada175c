/*
 * Parses marked-up text into elements, lays these out as boxes and turns the boxes in view into
 * buffers to draw. Invalidate marks the layout as outdated; RenderMultiple redoes it when next
 * called, or EachFrameLate does so earlier when the height follows the text. Scrolling shifts the
 * boxes by m_scrollPosition as they are drawn and leaves their places in the layout alone.
 * UpdateFontInfo asks the font for the characters of visible words.
 */
#include "guikit/qvRichTextLabel.h"

#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvClippingUtil.h"
#include "guikit/qvDynamicFont.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvMarkupBox.h"
#include "guikit/qvMarkupElement.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvScrollbar.h"

CLASS(qvRichTextLabel, qvControl, atlas, font, text, fontSize, lineheight, textScaleMode, fontStyle, preserveWhitespace,
      blankTextureSprite, align, allowScrolling, horzScrollbar, vertScrollbar, useScrollMomentum, autoHeight);
PROPERTIES(qvRichTextLabel, Text);
EVENTS(qvRichTextLabel, TextChanged, ScrollPositionChanged, LinkClicked);

// --- Life ---

void qvRichTextLabel::WhenCreated() {
    // The text as first set is kept as the key, so OnLocalize translates from it and not from an
    // earlier translation.
    m_localizationKey = text;
    qvControl::WhenCreated();
    m_startSize = size;
}

void qvRichTextLabel::WhenEnabled() {
    qvFontManager::Invalidate(font);
    qvControl::WhenEnabled();
    if (size != Vector2()) return;
    size = {320, 200};
    fontSize = lineheight = 16;
}

void qvRichTextLabel::WhenStarted() {
    for (qvScrollbar* bar : {horzScrollbar.Get(), vertScrollbar.Get()})
        if (bar) bar->ValueChanged.Add<&qvRichTextLabel::HandleScrollbar>(this);
    UpdateScrollbars();
}

void qvRichTextLabel::EachFrameLate() {
    qvControl::EachFrameLate();
    if (autoHeight && m_isMarkupInvalidated && font && IsVisible()) FitToText();
}

void qvRichTextLabel::Invalidate() {
    qvControl::Invalidate();
    qvFontManager::Invalidate(font);
    m_isMarkupInvalidated = true;
}

// --- The text ---

void qvRichTextLabel::SetText(const std::string& value) {
    std::string shown = getLocalizedValue(value);
    if (shown == text) return;
    m_localizationKey = value;
    text = std::move(shown);
    m_scrollPosition = {};
    Invalidate();
    Signal("OnTextChanged", {this, text});
    TextChanged(this, text);
}

void qvRichTextLabel::OnLocalize() {
    qvControl::OnLocalize();
    SetText(m_localizationKey);
}

void qvRichTextLabel::SetFont(qvDynamicFont* value) {
    if (font == value) return;
    font = value;
    if (font) SetLineHeight(font->FontSize());
    Invalidate();
}

void qvRichTextLabel::SetFontSize(int value) {
    constexpr int kSmallest = 6;
    value = std::max(kSmallest, value);
    Change(fontSize, value);
    // Must follow the change of fontSize, below which SetLineHeight doesn't go: on the way from 24
    // to 12, the old size would hold the line height at 24.
    SetLineHeight(value);
}

void qvRichTextLabel::SetAutoHeight(bool value) {
    if (autoHeight == value) return;
    m_scrollPosition = {};
    Change(autoHeight, value);
}

void qvRichTextLabel::LayOutText() {
    m_isMarkupInvalidated = false;
    m_mouseDownTag = nullptr;
    m_viewportBox = nullptr;  // before the elements to which its boxes refer
    m_elements = qvMarkupParser::Parse(text);

    const float scale = qvFontRendererBase::ScaleOf(this, textScaleMode, m_startSize.y);
    qvMarkupStyle style{.Host = this, .Atlas = Atlas(), .Font = font};
    // Rounded up to a whole number: a fontSize of 16 at a scale of 1.1 becomes 18.
    style.FontSize = Mathf::CeilToInt(scale * static_cast<float>(fontSize));
    style.FontStyle = fontStyle;
    style.Align = align;
    style.Color = ApplyOpacity(color);
    style.Opacity = CalculateOpacity();
    style.PreserveWhitespace = preserveWhitespace;
    style.lineHeight = Mathf::CeilToInt(scale * static_cast<float>(lineheight));
    m_viewportBox = New<qvMarkupBox>(nullptr, qvMarkupDisplayType::block, style);
    // The elements are laid out in a box of the control's size; FitToText can read the height of
    // the text only after FitToContents.
    m_viewportBox->Size = size;
    for (qvMarkupElement* element : m_elements) element->PerformLayout(m_viewportBox, style);
    m_viewportBox->FitToContents();
}

void qvRichTextLabel::FitToText() {
    LayOutText();
    const int height = m_viewportBox->Height();
    // Only a changed whole height is set, so a label that already fits isn't resized again.
    if (static_cast<int>(size.y) != height) SetHeight(static_cast<float>(height));
}

void qvRichTextLabel::UpdateFontInfo() {
    if (font && m_viewportBox && !text.empty() && qvFontManager::IsDirty(font)) RequestCharacters(m_viewportBox);
}

void qvRichTextLabel::RequestCharacters(const qvMarkupBox* box) {
    // The outermost box has no parent and is let through even when out of view; others out of view
    // are skipped with all they hold.
    if (box->Parent && !IsSeen(box)) return;
    if (auto* word = As<qvMarkupBoxText>(box))
        font->AddCharacterRequest(word->Text(), box->Style.FontSize, box->Style.FontStyle);
    for (const qvMarkupBox* child : box->Children()) RequestCharacters(child);
}

// --- Drawing ---

std::vector<Ref<qvRenderData>> qvRichTextLabel::RenderMultiple() {
    if (!IsVisible() || !font) return {};
    if (m_isControlInvalidated || !m_viewportBox) {
        // Cleared before the work, so an invalidation raised during it lasts until the next call.
        m_isControlInvalidated = false;
        if (m_isMarkupInvalidated || !m_viewportBox) LayOutText();
        UpdateScrollbars();
        m_buffers.clear();
        GatherPieces(m_viewportBox);
    }
    // Renewed on each call, so a label that only moves needs no new buffers.
    for (qvRenderData* buffer : m_buffers) buffer->Transform = transform()->LocalToWorld();
    return m_buffers;
}

bool qvRichTextLabel::IsSeen(const qvMarkupBox* box) const {
    // Here y counts downward. Scrolled by 50, a box at y 20 with height 30 spans -30 to 0 and
    // isn't seen, as touching the edge doesn't count.
    const Vector2 corner = box->GetOffset() - m_scrollPosition, far = corner + box->Size;
    return corner.x < size.x && corner.y < size.y && far.x > 0 && far.y > 0;
}

void qvRichTextLabel::GatherPieces(qvMarkupBox* box) {
    if (!IsSeen(box)) return;
    const Vector2 corner = box->GetOffset() - m_scrollPosition, far = corner + box->Size;
    // A box is added before its children, so they come later in the buffers. Only a piece that
    // crosses an edge of the label is clipped.
    if (const qvRenderData* piece = box->Render())
        AddPiece(piece, corner, corner.x < 0 || corner.y < 0 || far.x > size.x || far.y > size.y);
    for (qvMarkupBox* child : box->Children()) GatherPieces(child);
}

// What is drawn one after the other with one material goes together.
void qvRichTextLabel::AddPiece(const qvRenderData* piece, Vector2 offset, bool isCut) {
    // Only the last buffer is compared, which keeps the order of drawing: materials A, B, A give
    // three buffers.
    if (m_buffers.empty() || m_buffers.back()->Material != piece->Material) {
        m_buffers.push_back(New<qvRenderData>());
        m_buffers.back()->Material = piece->Material;
    }
    const float pixel = PixelsToUnits();
    const Vector3 corner = TransformToUpperLeft(pivot, size);
    auto placed = New<qvRenderData>();
    placed->Merge(piece, false);
    // The offset is rounded to whole pixels, and its y is negated because offsets count downward
    // and vertices upward.
    for (Vector3& vertex : placed->Vertices)
        vertex = (vertex + corner + Vector3(std::round(offset.x), -std::round(offset.y))) * pixel;
    if (!isCut) return m_buffers.back()->Merge(placed);
    const Vector3 upperLeft = corner * pixel, lowerRight = (corner + Vector3(size.x, -size.y)) * pixel;
    // The normals point inward: right from the left edge, left from the right, up from the bottom
    // and down from the top.
    const Plane edges[] = {Plane(Vector3::Right(), upperLeft), Plane(-Vector3::Right(), lowerRight),
                           Plane(Vector3::Up(), lowerRight), Plane(-Vector3::Up(), upperLeft)};
    qvClippingUtil::Clip(edges, placed, m_buffers.back());
}
