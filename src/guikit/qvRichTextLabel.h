/*
 * Declares the settings, events and cached layout of a label that draws marked-up text. The
 * private state is built in three stages, elements parsed from the text, boxes laid out from the
 * elements and buffers filled from the boxes, each made from the one before. Later changes belong
 * in the setters, since writing a public field directly marks none of these stages as outdated.
 */
#pragma once
#include "guikit/IQVMultiRender.h"
#include "guikit/IRendersText.h"
#include "guikit/qvControl.h"
#include "guikit/qvMarkupStyle.h"
#include "guikit/qvTextStyle.h"

class qvDynamicFont;
class qvMarkupBox;
class qvMarkupElement;
class qvMarkupTag;
class qvMarkupTagAnchor;
class qvScrollbar;

// A text with headings, lists, pictures and links, written with tags such as "<h2>" and "<a href='...'>". What is
// longer than the control can be scrolled.
class qvRichTextLabel : public qvControl, public IQVMultiRender, public IRendersText {
public:
    Event<PropertyChangedEventHandler<const std::string&>> TextChanged;
    Event<PropertyChangedEventHandler<Vector2>> ScrollPositionChanged;
    Event<void(qvRichTextLabel* sender, qvMarkupTagAnchor* tag)> LinkClicked;

    Ref<qvAtlas> atlas;
    Ref<qvDynamicFont> font;
    // Holds the text as shown, so already translated; the key it came from is kept apart.
    std::string text = "Rich Text Label";
    int fontSize = 16;
    int lineheight = 16;
    qvTextScaleMode textScaleMode = qvTextScaleMode::None;
    ::FontStyle fontStyle = ::FontStyle::Normal;
    bool preserveWhitespace = false;
    std::string blankTextureSprite;  // behind paragraphs that have a background
    qvMarkupTextAlign align = qvMarkupTextAlign::Left;
    bool allowScrolling = false;
    Ref<qvScrollbar> horzScrollbar;
    Ref<qvScrollbar> vertScrollbar;
    bool useScrollMomentum = false;
    bool autoHeight = false;  // as high as the text

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    qvDynamicFont* Font() const { return font; }
    // Also sets the line height to the size of the new font, or to fontSize if that is larger.
    void SetFont(qvDynamicFont* value);
    const std::string& Text() const { return text; }
    // The value is translated first; if the result is already shown, nothing happens and no event
    // is sent.
    void SetText(const std::string& value);
    int FontSize() const { return fontSize; }
    // Values below 6 become 6, and the line height is set to the same value.
    void SetFontSize(int value);
    int LineHeight() const { return lineheight; }
    // A line is kept at least as high as fontSize: at 16, a value of 12 gives 16.
    void SetLineHeight(int value) { Change(lineheight, std::max(fontSize, value)); }
    qvTextScaleMode TextScaleMode() const { return textScaleMode; }
    void SetTextScaleMode(qvTextScaleMode value) { Change(textScaleMode, value); }
    bool PreserveWhitespace() const { return preserveWhitespace; }
    void SetPreserveWhitespace(bool value) { Change(preserveWhitespace, value); }
    ::FontStyle FontStyle() const { return fontStyle; }
    void SetFontStyle(::FontStyle value) { Change(fontStyle, value); }
    qvMarkupTextAlign TextAlignment() const { return align; }
    void SetTextAlignment(qvMarkupTextAlign value) { Change(align, value); }
    const std::string& BlankTextureSprite() const { return blankTextureSprite; }
    void SetBlankTextureSprite(const std::string& value) { Change(blankTextureSprite, value); }
    bool AutoHeight() const { return autoHeight; }
    void SetAutoHeight(bool value);
    bool AllowScrolling() const { return allowScrolling; }
    void SetAllowScrolling(bool value);
    bool UseScrollMomentum() const { return useScrollMomentum; }
    void SetUseScrollMomentum(bool value);
    qvScrollbar* HorizontalScrollbar() const { return horzScrollbar; }
    void SetHorizontalScrollbar(qvScrollbar* value);
    qvScrollbar* VerticalScrollbar() const { return vertScrollbar; }
    void SetVerticalScrollbar(qvScrollbar* value);

    // How far the text has moved to the left and up.
    Vector2 ScrollPosition() const { return m_scrollPosition; }
    void SetScrollPosition(Vector2 value);
    Vector2 ContentSize() const;
    void ScrollToTop();
    void ScrollToBottom();
    void ScrollToLeft();
    void ScrollToRight();

    // Empty while the label is hidden or has no font; otherwise one buffer for each run of pieces
    // that share a material.
    std::vector<Ref<qvRenderData>> RenderMultiple() override;
    void UpdateFontInfo() override;
    // Makes the text be parsed and laid out again, not only drawn again.
    void Invalidate() override;
    void OnLocalize() override;
    void OnMouseEnter(qvMouseEventArgs* args) override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseUp(qvMouseEventArgs* args) override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseWheel(qvMouseEventArgs* args) override;
    void OnDragEnd(qvDragEventArgs* args) override;
    void OnKeyDown(qvKeyEventArgs* args) override;
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;

private:
    void LayOutText();
    void FitToText();
    void GatherPieces(qvMarkupBox* box);
    void AddPiece(const qvRenderData* piece, Vector2 offset, bool isCut);
    bool IsSeen(const qvMarkupBox* box) const;
    void RequestCharacters(const qvMarkupBox* box);
    // A label as high as its text has nothing to scroll, so autoHeight overrules allowScrolling.
    bool CanScroll() const { return allowScrolling && !autoHeight; }
    void ScrollBy(Vector2 distance) { SetScrollPosition(m_scrollPosition + distance); }
    void UpdateScrollbars();
    void HandleScrollbar(qvControl* bar, float value);
    qvMarkupTag* TagAt(const qvMouseEventArgs* args);

    std::vector<Ref<qvRenderData>> m_buffers;
    // Declared before m_viewportBox and so destroyed after it, as the boxes refer to these
    // elements.
    std::vector<Ref<qvMarkupElement>> m_elements;
    Ref<qvMarkupBox> m_viewportBox;
    // Set by Invalidate and cleared by LayOutText; in between, the boxes may not match the text.
    bool m_isMarkupInvalidated = true;
    // Taken once in WhenCreated. The text scale is worked out from its height, so resizing the
    // label later doesn't alter that input.
    Vector2 m_startSize;
    // Subtracted from a box's offset to place it in the label: at a y of 50, a box 70 down is
    // drawn at 20.
    Vector2 m_scrollPosition;
    Vector2 m_scrollMomentum;  // pixels a frame
    Ref<qvMarkupTag> m_mouseDownTag;
    Vector2 m_mouseDownScrollPosition;
    std::optional<Vector2> m_touchStartPosition;
    bool m_isMouseDown = false;
    bool m_isUpdatingScrollbars = false;
};
