/*
 * Sets a text in whole pixels and draws its glyphs into the widget's mesh. Drawing, carets and
 * selected areas all go through SetForRect, which lays the text out anew for the present
 * rectangle, so they agree on where a character stands. Layouts count in pixels and what callers
 * get counts in canvas units, hence the division by pixelsPerUnit at the end of these methods. A
 * label with fitsWidth or fitsHeight also asks its canvas for a new layout when its text, font or
 * margins are set, and FitContent then takes the size.
 */
#include "engine/widgets/Label.h"

#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasScaler.h"
#include "engine/widgets/SmallScreens.h"

CLASS(Label, Widget, text, font, fontSize, fontStyle, alignment, margins, wraps, hasTags, lineSpacing, smallestSize,
      outlineWidth, outlineColor, shadowOffset, shadowColor, fitsWidth, fitsHeight);

// In screen pixels and shared by all labels; LayOutToFit converts it to units. At 0 it neither
// enlarges small texts nor lets blank space overlap the room.
static int s_smallestReadable = 0;
WORLD_STATIC(s_smallestReadable);

int ReadableText::SmallestSize() { return s_smallestReadable; }

void ReadableText::SetSmallestSize(int pixels) {
    // The exchange stores the new value and yields the old one, so setting the same value again
    // costs no pass over the labels.
    if (std::exchange(s_smallestReadable, pixels) == pixels) return;
    for (Label* label : FindAll<Label>()) label->WhenEnabled();  // draws them anew
}

// Only a label that takes its size from its text can upset the layouts around it; for others a
// redraw is enough.
void Label::NoteNewSize() {
    if (m_canvas && (fitsWidth || fitsHeight)) m_canvas->MarkLayoutChanged();
}

void Label::SetText(std::string value) { ChangeText(text, value); }

void Label::SetFont(Font* value) {
    ChangeText(font, value);
    // A watched font means that the label is enabled, so the listener has to move from the old
    // font to the new one. A disabled label does this when it is next enabled.
    if (m_watchedFont) WhenEnabled();
}

void Label::WhenEnabled() {
    Widget::WhenEnabled();
    // This also runs while the label is already enabled, from SetFont and SetSmallestSize. Without
    // the removal it would go on listening to a font it no longer uses.
    if (m_watchedFont) m_watchedFont->OnTextureRebuilt.Remove<&Label::NoteTextureRebuilt>(this);
    m_watchedFont = font ? font.Get() : Font::Default();
    if (m_watchedFont) m_watchedFont->OnTextureRebuilt.Add<&Label::NoteTextureRebuilt>(this);
    // Nobody told of what happened to it meanwhile.
    MarkChanged();
}

void Label::WhenDisabled() {
    Widget::WhenDisabled();
    if (m_watchedFont) m_watchedFont->OnTextureRebuilt.Remove<&Label::NoteTextureRebuilt>(this);
    m_watchedFont = nullptr;
}

Texture* Label::TextureToDraw() const {
    Font* used = UsedFont();
    return used ? used->GetTexture() : nullptr;
}

// Multiplies the canvas's own scale by that of the CanvasScalers between the label and the canvas,
// whose own object is left out. With 2 on the canvas and a scaler of 1.5 in between, this gives 3,
// and a font size of 32 is set at 96 pixels. Outside of a canvas it is 1.
float Label::PixelsPerUnit() const {
    const Canvas* canvas = m_canvas ? m_canvas : RootCanvas();
    if (!canvas) return 1;
    float pixels = canvas->PixelsPerUnit();
    for (const Transform* at = transform(); at && at != canvas->transform(); at = at->Parent())
        if (auto* part = at->gameObject()->GetComponent<CanvasScaler>(); part && part->scaleFactor > 0)
            pixels *= part->scaleFactor;
    return pixels;
}

// A width of 0 leaves lines unbroken. The size is rounded to whole pixels and is at least 1. The
// scale for tags follows the chosen size: at 2 pixels per unit, a text of size 32 that is set at
// 16 gets 2 * 16 / 32 = 1.
TextLayout Label::LayOut(std::string_view shown, float pixelsPerUnit, int size, float width) const {
    auto inPixels = [&](int units) {
        return std::max(static_cast<int>(std::round(static_cast<float>(units) * pixelsPerUnit)), 1);
    };
    return TextLayout(
        shown, {.font = UsedFont(),
                .size = inPixels(size),
                .style = fontStyle,
                .color = color,
                .width = width,
                .lineSpacing = lineSpacing,
                .hasTags = hasTags,
                .tagScale = pixelsPerUnit * static_cast<float>(size) / static_cast<float>(std::max(fontSize, 1))});
}

static float HeightOf(const TextLine& line) { return line.top - line.bottom; }

// The largest size at which all of the text finds room. What players have written ends early before it gets too small
// to read; the game's own texts must find room. On small screens, what is blank above and below the letters needs none.
TextLayout Label::LayOutToFit(float pixelsPerUnit, Vector2 room) const {
    constexpr float kBlank = 0.25f;  // of a line's height
    // At least 1 when wrapping, because 0 would turn wrapping off in a rectangle without width.
    const float width = wraps ? std::max(room.x, 1.0f) : 0;
    // Rounded up, so that the size in units never falls below the limit: 25 pixels at 2 pixels per
    // unit make 13 units, which are 26 pixels.
    const int readable = static_cast<int>(std::ceil(static_cast<float>(s_smallestReadable) / pixelsPerUnit));
    // Shortening cuts the string at a character's offset and sets it on one line, which suits
    // neither tags nor wrapped texts.
    const bool mayEndEarly = smallestSize > 0 && !hasTags && !wraps;
    int size = fontSize;
    TextLayout layout = LayOut(pixelsPerUnit, size, width);
    // Judges the current layout and size, both captured by reference, so they must be updated
    // together before it is called. The height has to fit in any case; too great a width is
    // accepted once a text that may end early is down to the readable size.
    const auto fits = [&] {
        const Vector2 needed = layout.Size();
        const float blank = readable > 0 && !layout.Lines().empty() ? kBlank * HeightOf(layout.Lines().front()) : 0;
        return needed.y - blank <= room.y && (needed.x <= room.x || (mayEndEarly && size <= readable));
    };
    const bool isGrowing = readable > fontSize && fits();
    if (isGrowing || (smallestSize > 0 && !fits())) {
        // The search keeps a size to fall back on in smaller and one that is ruled out in larger.
        // When growing, that is readable + 1, so readable itself can be chosen. Between 10 and 32,
        // where 24 is the largest that fits, it tries 21, 26, 23, 24 and 25 and ends with 24. The
        // lower bound itself is not tried when shrinking: it is used even if the text doesn't fit.
        int smaller = isGrowing ? fontSize : smallestSize, larger = isGrowing ? readable + 1 : fontSize;
        while (larger - smaller > 1) {
            size = (smaller + larger) / 2;
            layout = LayOut(pixelsPerUnit, size, width);
            (fits() ? smaller : larger) = size;
        }
        // The last size tried may have been too large, like the 25 above, so the chosen one is
        // laid out again.
        size = smaller;
        layout = LayOut(pixelsPerUnit, size, width);
    }
    return mayEndEarly && layout.Size().x > room.x ? LayOutShortened(layout, pixelsPerUnit, size, room.x) : layout;
}

// A single line, up to the last character after which the dots still find room. Where they would take much of it from
// the characters, these fade out instead.
TextLayout Label::LayOutShortened(const TextLayout& whole, float pixelsPerUnit, int size, float width) const {
    static constexpr std::string_view kDots = "…";
    constexpr float kLargestPart = 0.25f;
    const float dots = LayOut(kDots, pixelsPerUnit, size, 0).Size().x;
    // With dots 24 pixels wide, a width of 200 keeps them, as they stay below 50, and leaves 176
    // for characters. A width of 80 drops them, as they exceed 20, and the characters may use all
    // 80.
    const bool hasDots = dots <= width * kLargestPart;
    const float free = hasDots ? width - dots : width;
    const std::vector<TextCharacter>& characters = whole.Characters();
    const auto last =
        std::ranges::find_if(characters, [free](const TextCharacter& one) { return one.x + one.advance > free; });
    // Where not even the first character finds room, the text stays whole instead of shrinking to
    // lone dots.
    if (last == characters.end() || last == characters.begin()) return whole;
    TextLayout shortened = LayOut(text.substr(0, last->offset).append(hasDots ? kDots : ""), pixelsPerUnit, size, 0);
    if (!hasDots) shortened.FadeEnd();
    return shortened;
}

Label::Setting Label::SetForRect() const {
    Setting setting;
    float scale = setting.pixelsPerUnit = PixelsPerUnit();
    Rect room = margins.Within(LocalRect());
    // Position and size are rounded to pixels before anything is placed, so that lines start on
    // whole pixels.
    setting.room = {std::round(room.x * scale), std::round(room.y * scale), std::round(room.width * scale),
                    std::round(room.height * scale)};
    setting.layout = LayOutToFit(scale, setting.room.Size());
    Vector2 part = PartOf(alignment);
    float free = setting.room.height - setting.layout.Size().y;
    // A part.y of 1 begins at the top edge, 0 ends at the bottom edge. With 30 pixels to spare and
    // 0.5, the text starts 15 below the top. Text that is too high makes the spare height negative
    // and reaches beyond the top instead.
    setting.start = {setting.room.x, setting.room.YMax() - std::round(free * (1 - part.y))};
    setting.alignment = part.x;
    return setting;
}

float Label::PreferredWidth() {
    float scale = PixelsPerUnit();
    // Measured at the full font size on unbroken lines, then rounded up to whole units, so that
    // the rectangle doesn't end up a fraction too narrow.
    return std::ceil(LayOut(scale, fontSize, 0).Size().x / scale) + margins.left + margins.right;
}

float Label::PreferredHeight() {
    float scale = PixelsPerUnit(), width = std::max(margins.Within(LocalRect()).width * scale, 1.0f);
    return std::ceil(LayOut(scale, fontSize, wraps ? width : 0).Size().y / scale) + margins.top + margins.bottom;
}

void Label::FitContent() {
    // Width first: a wrapped text's height is measured at the rectangle's present width.
    if (fitsWidth) SetWidth(PreferredWidth());
    if (fitsHeight) SetHeight(PreferredHeight());
}

Rect Label::CaretAt(size_t offset) {
    Setting setting = SetForRect();
    const std::vector<TextCharacter>& characters = setting.layout.Characters();
    // Characters are ordered by offset. An offset that falls between two of them counts as the
    // later one, and one at the end of the text gives an index past the last character.
    auto index = static_cast<size_t>(std::ranges::lower_bound(characters, offset, {}, &TextCharacter::offset) -
                                     characters.begin());
    const std::vector<TextLine>& lines = setting.layout.Lines();
    // No line reaches beyond the index at the end of the text, so the last line is taken. The
    // caret then stands after its last character, or where the pen begins if the line is empty.
    auto line = std::ranges::find_if(lines, [index](const TextLine& one) { return index < one.end; });
    if (line == lines.end()) --line;
    Vector2 pen = setting.PenOf(*line);
    if (index < line->end)
        pen.x += characters[index].x;
    else if (line->end > line->first)
        pen.x += characters[line->end - 1].x + characters[line->end - 1].advance;
    float scale = setting.pixelsPerUnit;
    return {pen.x / scale, (setting.start.y + line->bottom) / scale, 0, (line->top - line->bottom) / scale};
}

size_t Label::OffsetAt(Vector2 point) {
    Setting setting = SetForRect();
    Vector2 pixel = point * setting.pixelsPerUnit;
    const std::vector<TextLine>& lines = setting.layout.Lines();
    // Lines run from top to bottom, so the first whose bottom lies below the point is the right
    // one. A point above the text lands in the first line, one below it in the last.
    auto line =
        std::ranges::find_if(lines, [&](const TextLine& one) { return pixel.y > setting.start.y + one.bottom; });
    if (line == lines.end()) --line;
    const std::vector<TextCharacter>& characters = setting.layout.Characters();
    float x = pixel.x - setting.PenOf(*line).x;
    // The middle of a character decides. One at 10 with an advance of 8 has its middle at 14: a
    // point at 13 gives the place before it, one at 15 goes on to the next. A line break stops the
    // search, so that a click to the right of a line stays on that line.
    for (size_t i = line->first; i < line->end; ++i)
        if (x < characters[i].x + characters[i].advance / 2 || characters[i].character == '\n')
            return characters[i].offset;
    return line->end < characters.size() ? characters[line->end].offset : text.size();
}

// Covers the characters from the first offset up to, but not including, the second. Both ends of a
// line are trimmed to that range, and lines with nothing left yield no rectangle.
std::vector<Rect> Label::AreasOf(size_t from, size_t to) {
    Setting setting = SetForRect();
    const std::vector<TextCharacter>& characters = setting.layout.Characters();
    std::vector<Rect> areas;
    for (const TextLine& line : setting.layout.Lines()) {
        size_t first = line.first, end = line.end;
        while (first < end && characters[first].offset < from) ++first;
        while (end > first && characters[end - 1].offset >= to) --end;
        if (first == end) continue;
        Vector2 pen = setting.PenOf(line);
        float left = pen.x + characters[first].x, right = pen.x + characters[end - 1].x + characters[end - 1].advance;
        Rect area(left, setting.start.y + line.bottom, right - left, line.top - line.bottom);
        areas.push_back({area.Min() / setting.pixelsPerUnit, area.Size() / setting.pixelsPerUnit});
    }
    return areas;
}

void Label::Draw(WidgetMesh& mesh) {
    if (text.empty() || !UsedFont()) return;
    Setting setting = SetForRect();
    for (const TextLine& line : setting.layout.Lines()) DrawLine(mesh, setting, line);
}

void Label::DrawLine(WidgetMesh& mesh, const Setting& setting, const TextLine& line) const {
    const std::vector<TextCharacter>& characters = setting.layout.Characters();
    // A wanted outline is at least one pixel wide: 0.3 pixels would round to 0 and vanish.
    float scale = setting.pixelsPerUnit,
          outline = std::max(std::round(outlineWidth * scale), outlineWidth > 0 ? 1.0f : 0.0f);
    // Each under the next one, so that no character's edge covers its neighbour.
    auto drawAll = [&](Vector2 offset, std::optional<Color> tint) {
        for (size_t i = line.first; i < line.end; ++i) {
            const TextCharacter& character = characters[i];
            const Glyph* glyph = UsedFont()->FindGlyph(character.character, character.size, character.style);
            if (!glyph || glyph->Width() == 0) continue;
            Vector2 pen = setting.PenOf(line) + Vector2(character.x, 0) + offset;
            Rect area(pen + Vector2(glyph->minX, glyph->minY), {glyph->Width(), glyph->Height()});
            Color32 shown = character.color;
            // The tint replaces the colour but keeps the character's transparency, so shadow and
            // outline fade with it. A shadow of 0.5 under a half transparent character comes out
            // at about 0.25.
            if (tint) shown = Color(tint->r, tint->g, tint->b, tint->a * static_cast<float>(shown.a) / 255);
            mesh.AddRectangle({area.Min() / scale, area.Size() / scale}, glyph->uv, shown);
        }
    };
    if (shadowOffset != Vector2())
        drawAll({std::round(shadowOffset.x * scale), std::round(shadowOffset.y * scale)}, shadowColor);
    if (outline > 0) {
        // One over the square root of 2. It puts the diagonal copies as far from the character as
        // the straight ones.
        constexpr float kDiagonal = 0.70710678f;
        for (Vector2 side : {Vector2(1, 0), Vector2(-1, 0), Vector2(0, 1), Vector2(0, -1)})
            drawAll(side * outline, outlineColor);
        for (Vector2 side : {Vector2(1, 1), Vector2(-1, 1), Vector2(1, -1), Vector2(-1, -1)})
            drawAll(side * outline * kDiagonal, outlineColor);
    }
    drawAll({}, std::nullopt);
}
