/*
 * Lays out a text and turns it into quads. SetText splits it into tokens, measures them and breaks
 * them into lines; MeasureString and Render both start there, so a text measured first isn't laid
 * out twice. Render walks the lines downwards, leaves glyphs and sprites to RenderText and
 * RenderSprite, and clips the new quads of lines that exceed MaxSize. Token widths are unscaled:
 * TokenScale turns them into pixels, and PixelRatio turns pixels into units.
 */
#include "guikit/qvFontRendererBase.h"

#include <charconv>

#include "engine/gfx/Display.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"
#include "guikit/qvMarkupStyle.h"
#include "guikit/qvMarkupTokenizer.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvFontRendererBase, Object);

using enum qvMarkupTokenType;

// Lines of these languages may break anywhere.
static bool BreaksAnywhere() {
    using enum StringTableManagerTombrelSupportedLanguages;
    auto language = qvGame::CurrentLanguage();
    return language == JAPANESE || language == CHINESE;
}

// --- The place ---

void qvFontRendererBase::PlaceIn(const qvControl* control, const std::string& text, const qvRectOffset& padding,
                                 qvVerticalAlignment alignment) {
    PixelRatio = control->PixelsToUnits();
    Vector3 corner = TransformToUpperLeft(control->pivot, control->size) + Vector3(padding.left, -padding.top);
    VectorOffset = Quantize(corner * PixelRatio, PixelRatio);
    if (alignment == qvVerticalAlignment::Top) return;
    float free = control->size.y - static_cast<float>(padding.vertical()) - MeasureString(text).y;
    // With 20 pixels free, middle text goes down by 10 and bottom text by 20; a text too high for
    // the control stays at the top.
    if (free > 0) VectorOffset.y -= PixelRatio * free * (alignment == qvVerticalAlignment::Bottom ? 1 : 0.5f);
}

// A page of the book is as high as the screen, as the HUD is, but has more room.
static bool IsOnPage(const qvGUIManager* manager) { return manager && manager->fixedHeight > 1000; }

// Texts that are smaller than usual stay so beside the others.
static float GrowthInHand(const qvGUIManager* manager, float textScale) {
    constexpr float kCapitals = 9, kLargest = 1.3f, kLargestOnPage = 1.6f;
    const float screen = manager ? static_cast<float>(manager->fixedHeight) : 810;
    // Height of capitals in pixels of the display. With the larger scale at 2, a fixedHeight of
    // 810 and a display 405 high this is 9; if 12 are wanted, 12 / 9 = 1.33 is cut to 1.3 off the
    // page.
    const float shown = kCapitals * std::max(textScale, qvFontRendererBase::kUsualScale) *
                        static_cast<float>(Display::Height()) / screen;
    const float largest = IsOnPage(manager) ? kLargestOnPage : kLargest;
    return shown > 0 ? std::clamp(qvGame::SmallestCapitals() / shown, 1.0f, largest) : 1;
}

float qvFontRendererBase::ScaleOf(const qvControl* control, qvTextScaleMode mode, float firstHeight, float textScale) {
    qvGUIManager* manager = control->GetManager();
    // A screen 1620 high with a fixedHeight of 810 gives 2. Without a manager the scale stays 1.
    if (mode == qvTextScaleMode::ScreenResolution && manager)
        return manager->GetScreenSize().y / static_cast<float>(manager->fixedHeight);
    if (mode == qvTextScaleMode::InHand) return GrowthInHand(manager, textScale);
    return mode == qvTextScaleMode::ControlSize && firstHeight > 0 ? control->size.y / firstHeight : 1;
}

void qvFontRendererBase::KeepMiddle(const qvControl* control, float usualScale) {
    usualScale = std::max(usualScale, kUsualScale);  // also of texts that are written smaller to fit
    if (!IsOnPage(control->GetManager()) || TextScale <= usualScale) return;
    // The part of the line height that growth added: at 1.5 times the usual scale a line of 30 has
    // grown by 10, so the text moves up 5 and its middle stays in place.
    const float grown = TokenScale() * LineAdvance() * (1 - usualScale / TextScale);
    VectorOffset.y += PixelRatio * std::round(grown / 2);
}

// --- Lines ---

void qvFontRendererBase::SetText(const std::string& text) {
    // The layout is kept for the same text. Scale, MaxSize and wrapping aren't compared, so they
    // have to be set before the first call.
    if (!m_tokens.empty() && m_text == text) return;
    m_text = text;
    Font->RequestCharacters(text, TextScale);
    m_tokens = BreaksAnywhere() ? qvJapaneseMarkupTokenizer::Tokenize(m_text)
               : ProcessMarkup  ? qvMarkupTokenizer::Tokenize(m_text)
                                : qvPlainTextTokenizer::Tokenize(m_text);
    for (qvMarkupToken& token : m_tokens) MeasureToken(token);
    BreakLines();
}

void qvFontRendererBase::AddLine(int start, int end) {
    int width = 0;
    for (int i = start; i < end; ++i) width += m_tokens[i].Width;
    m_lines.push_back({start, end, width});
}

void qvFontRendererBase::BreakLines() {
    m_lines.clear();
    bool breaksAnywhere = BreaksAnywhere();
    int count = static_cast<int>(m_tokens.size());
    int start = 0, breakPoint = 0, i = 0;
    float width = 0;
    auto beginLine = [&](int first, int next) {
        start = first;
        i = breakPoint = next;
        width = 0;
    };
    while (i < count && static_cast<float>(m_lines.size()) * TokenScale() * LineAdvance() < MaxSize.y) {
        const qvMarkupToken& token = m_tokens[i];
        if (token.TokenType == Newline) {
            // The line keeps its newline token, so consecutive newlines give lines of their own.
            AddLine(start, i + 1);
            beginLine(i + 1, i + 1);
            continue;
        }
        float tokenWidth = std::ceil(TokenScale() * token.Width);
        bool canBreak = token.TokenType == Text || token.IsTag(StartTag, "sprite");
        // For MaxSize.x 100 and a word of 40, a blank of 10 and a word of 60, the second word
        // would reach 110, so the line ends before the blank and the next begins after it. A word
        // with no blank before it in its line stays whole and is clipped.
        if (WordWrap && breakPoint > start && canBreak && width + tokenWidth >= MaxSize.x) {
            AddLine(start, breakPoint);
            // Without blanks, the character at the break opens the next line.
            beginLine(breaksAnywhere ? breakPoint : breakPoint + 1, breakPoint + 1);
            continue;
        }
        if (token.TokenType == Whitespace || (breaksAnywhere && token.TokenType == Text)) breakPoint = i;
        width += tokenWidth;
        ++i;
    }
    // What is left becomes one last line, also when the loop stopped because the height was used
    // up; Render then clips it. An empty text gets no line.
    if (start < count) AddLine(start, count);
}

Vector2 qvFontRendererBase::SizeOfLines() const {
    int width = 0;
    for (const Line& line : m_lines) width = std::max(width, line.width);
    return {static_cast<float>(width), static_cast<float>(LineCount()) * LineAdvance()};
}

Vector2 qvFontRendererBase::MeasureString(const std::string& text) {
    SetText(text);
    return SizeOfLines() * TokenScale();
}

// --- Drawing ---

void qvFontRendererBase::Render(const std::string& text, qvRenderData* destination) {
    SetText(text);
    destination->Material = Font->Material();
    // White at the bottom of the stack leaves DefaultColor as it is. It is never popped, so back()
    // always finds a colour.
    m_textColors = {Color32(255, 255, 255)};
    const float scale = TokenScale(), advance = LineAdvance();
    float y = VectorOffset.y, height = 0;
    for (const Line& line : m_lines) {
        // Counts taken before the line is drawn, so that clipping touches only the quads which
        // this line adds. Sprites may go to a buffer of their own, which needs the same.
        std::pair<qvRenderData*, size_t> buffers[] = {{destination, destination->Vertices.size()},
                                                      {SpriteBuffer, SpriteBuffer ? SpriteBuffer->Vertices.size() : 0}};
        RenderLine(line, {VectorOffset.x, y, VectorOffset.z}, destination);
        height += advance;
        for (auto& [buffer, firstVertex] : buffers) {
            if (!buffer) continue;
            if (static_cast<float>(line.width) * scale > MaxSize.x) ClipRight(buffer, firstVertex);
            if (height * scale > MaxSize.y) ClipBottom(buffer, firstVertex);
        }
        y -= scale * PixelRatio * advance;
    }
    RenderedSize = Vector2::Min(MaxSize, SizeOfLines()) * TextScale;
}

int qvFontRendererBase::AlignmentOffset(const Line& line) const {
    if (line.width == 0 || TextAlign == TextAlignment::Left) return 0;
    float space = MaxSize.x / TokenScale() - line.width;
    // Unscaled: 200 pixels at scale 2 hold 100, so a line of 61 leaves 39 and starts at 19 when
    // centred. A line that is too wide starts at the left edge.
    return std::max(0, Mathf::FloorToInt(TextAlign == TextAlignment::Center ? space * 0.5f : space));
}

void qvFontRendererBase::RenderLine(const Line& line, Vector3 pen, qvRenderData* destination) {
    const float pixel = TokenScale() * PixelRatio;
    pen.x += pixel * AlignmentOffset(line);
    for (int i = line.start; i < line.end; ++i) {
        const qvMarkupToken& token = m_tokens[i];
        if (token.IsTag(EndTag, "color") && m_textColors.size() > 1) m_textColors.pop_back();
        if (token.IsTag(StartTag, "color")) m_textColors.push_back(ParseColor(token));
        if (token.IsTag(StartTag, "sprite")) RenderSprite(token, m_textColors.back(), pen, destination);
        if (token.TokenType == Text) {
            RenderText(token, m_textColors.back(), pen, destination);
            pen += PerCharacterAccumulatedOffset * static_cast<float>(Utf8::ToCharacters(token.Value).size());
        }
        pen.x += pixel * token.Width;
    }
}

// Markup colours multiply the default one; without BottomColor both ends are equal and there is no
// gradient.
std::pair<Color32, Color32> qvFontRendererBase::ColorsOf(Color32 markup) const {
    auto tinted = [&](Color32 color) { return ApplyOpacity(Color(markup) * Color(color)); };
    const Color32 top = tinted(DefaultColor);
    return {top, BottomColor ? tinted(*BottomColor) : top};
}

// Clockwise from the upper left. ClipRight and ClipBottom rely on this order: 1 and 2 are the
// right corners, 2 and 3 the lower ones.
std::array<Vector2, 4> qvFontRendererBase::CornersOf(float left, float top, float right, float bottom) {
    return {Vector2(left, top), Vector2(right, top), Vector2(right, bottom), Vector2(left, bottom)};
}
std::array<Vector3, 4> qvFontRendererBase::Moved(const std::array<Vector2, 4>& corners, Vector2 offset) {
    return {corners[0] + offset, corners[1] + offset, corners[2] + offset, corners[3] + offset};
}

void qvFontRendererBase::RenderEdges(const std::array<Vector2, 4>& corners, const std::array<Vector2, 4>& uvs,
                                     float pixel, qvRenderData* destination) const {
    if (Shadow) {
        Color32 shade = ApplyOpacity(ShadowColor);
        destination->AddQuad(Moved(corners, ShadowOffset * pixel), uvs, shade, shade);
    }
    if (!Outline) return;
    Color32 edge = ApplyOpacity(OutlineColor);
    for (Vector2 direction : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, -1), Vector2(1, 1)})
        destination->AddQuad(Moved(corners, direction * (OutlineSize * pixel)), uvs, edge, edge);
}

Color32 qvFontRendererBase::ApplyOpacity(Color32 color) const {
    // Replaces the alpha a colour came with. Opacity must lie between 0 and 1 to fit the byte; 0.5
    // gives 127.
    color.a = static_cast<uint8_t>(Opacity * 255);
    return color;
}

Color32 qvFontRendererBase::ParseColor(const qvMarkupToken& token) const {
    if (token.Attributes.size() != 1) return ApplyOpacity(Color32(255, 255, 255));
    std::string value(token.Attributes[0].Value.Value);
    if (value.size() != 7 || value[0] != '#') return ApplyOpacity(qvMarkupStyle::ParseColor(value, DefaultColor));
    std::erase(value, ' ');  // blanks around the digits
    uint32_t number = 0;
    const char* end = value.data() + value.size();
    auto [stop, error] = std::from_chars(value.data() + 1, end, number, 16);
    // Digits that can't be read to the end give black. For #ff8000 the shifts below give 255, 128
    // and 0.
    if (error != std::errc() || stop != end) number = 0;
    return ApplyOpacity(
        Color32(static_cast<uint8_t>(number >> 16), static_cast<uint8_t>(number >> 8), static_cast<uint8_t>(number)));
}

// --- What reaches beyond the text's area is cut off ---

void qvFontRendererBase::ClipRight(qvRenderData* data, size_t firstVertex) const {
    float limit = VectorOffset.x + MaxSize.x * PixelRatio;
    for (size_t i = firstVertex; i + 3 < data->Vertices.size(); i += 4) {
        Vector3* corner = &data->Vertices[i];
        Vector2* uv = &data->UV[i];
        if (corner[1].x <= limit) continue;
        // Share of the width beyond the limit: a quad from 0 to 10 with the limit at 6 has 0.4
        // hidden, so its right texture edge moves back by 0.4. It must be computed before the
        // corners are moved.
        float hidden = 1 - (limit - corner[0].x) / (corner[1].x - corner[0].x);
        for (int k = 0; k < 4; ++k) corner[k].x = std::min(corner[k].x, limit);
        uv[1].x = uv[2].x = Mathf::Lerp(uv[1].x, uv[0].x, hidden);
    }
}

void qvFontRendererBase::ClipBottom(qvRenderData* data, size_t firstVertex) const {
    float limit = VectorOffset.y - MaxSize.y * PixelRatio;
    for (size_t i = firstVertex; i + 3 < data->Vertices.size(); i += 4) {
        Vector3* corner = &data->Vertices[i];
        Vector2* uv = &data->UV[i];
        Color32* color = &data->Colors[i];
        if (corner[3].y > limit) continue;
        float hidden = 1 - std::abs(corner[0].y - limit) / (corner[0].y - corner[3].y);
        for (int k = 0; k < 4; ++k) corner[k].y = std::max(corner[k].y, limit);
        uv[2].y = uv[3].y = Mathf::Lerp(uv[3].y, uv[0].y, hidden);
        // The lower colours are blended by the same share, so a gradient is cut off and not
        // squeezed into the remaining height.
        color[2] = color[3] = Color::Lerp(color[3], color[0], hidden);
    }
}
