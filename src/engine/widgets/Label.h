#pragma once
#include "engine/fonts/TextLayout.h"
#include "engine/widgets/Alignment.h"
#include "engine/widgets/Widget.h"

// A text on a canvas, with the tags of TextSettings.
class Label : public Widget {
public:
    std::string text;
    Ref<Font> font;  // none: the usual one
    int fontSize = 32;
    FontStyle fontStyle = FontStyle::Normal;
    Alignment alignment = Alignment::UpperLeft;
    Margins margins;
    bool wraps = true;
    bool hasTags = true;  // false for what players have written
    float lineSpacing = 1;
    int smallestSize = 0;  // above 0, the text is made smaller until it fits, but no smaller than this
    float outlineWidth = 0;
    Color outlineColor = Color::Black();
    Vector2 shadowOffset;  // 0, 0: without a shadow
    Color shadowColor = {0, 0, 0, 0.5f};
    bool fitsWidth = false;  // its rectangle becomes as wide as the text
    bool fitsHeight = false;

    void SetText(std::string value);
    void SetFont(Font* value);
    void SetFontSize(int value) { ChangeText(fontSize, value); }
    void SetFontStyle(FontStyle value) { ChangeText(fontStyle, value); }
    void SetAlignment(Alignment value) { Change(alignment, value); }
    void SetMargins(const Margins& value) { ChangeText(margins, value); }

    // What the text needs, margins included: on one line for each of its own, and when it is broken at the present
    // width.
    float PreferredWidth();
    float PreferredHeight();

    // For carets, relative to the pivot: the upright line before the character at an offset of the text, and the offset
    // whose line is the nearest to a point.
    Rect CaretAt(size_t offset);
    size_t OffsetAt(Vector2 point);
    // What the characters between two offsets take up, a rectangle for each line.
    std::vector<Rect> AreasOf(size_t from, size_t to);

    void FitContent() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    void Draw(WidgetMesh& mesh) override;
    Texture* TextureToDraw() const override;
    bool IsOnWholePixels() const override { return true; }

private:
    // A text as it is set for this rectangle, in pixels from the pivot.
    struct Setting {
        TextLayout layout;
        float pixelsPerUnit = 1;
        Rect room;
        Vector2 start;  // the upper left corner of a line that fills the room
        float alignment = 0;

        // Where the pen begins a line.
        Vector2 PenOf(const TextLine& line) const {
            return start + Vector2(std::round((room.width - line.width) * alignment), line.baseline);
        }
    };

    template <class T>
    void ChangeText(T& field, const std::type_identity_t<T>& value) {
        if (Change(field, value)) NoteNewSize();
    }
    void NoteNewSize();
    void NoteTextureRebuilt() { MarkChanged(); }
    Font* UsedFont() const { return font ? font.Get() : m_watchedFont ? m_watchedFont.Get() : Font::Default(); }
    float PixelsPerUnit() const;
    TextLayout LayOut(float pixelsPerUnit, int size, float width) const {
        return LayOut(text, pixelsPerUnit, size, width);
    }
    TextLayout LayOut(std::string_view shown, float pixelsPerUnit, int size, float width) const;
    TextLayout LayOutShortened(const TextLayout& whole, float pixelsPerUnit, int size, float width) const;
    TextLayout LayOutToFit(float pixelsPerUnit, Vector2 room) const;
    Setting SetForRect() const;
    void DrawLine(WidgetMesh& mesh, const Setting& setting, const TextLine& line) const;

    Ref<Font> m_watchedFont;  // that tells when its texture is rebuilt
};
