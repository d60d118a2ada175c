#include "guikit/qvBitmappedFontRenderer.h"

#include <charconv>

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFont.h"
#include "guikit/qvMarkupStyle.h"
#include "guikit/qvMarkupTokenizer.h"
#include "guikit/qvRenderData.h"
#include "text/StringTableManager.h"

CLASS(qvBitmappedFontRenderer, qvFontRendererBase);

using enum qvMarkupTokenType;

namespace {
// Lines of these languages may break anywhere.
bool BreaksAnywhere() {
    using enum StringTableManagerTombrelSupportedLanguages;
    auto language = StringTableManager::CurrentLanguage();
    return language == JAPANESE || language == CHINESE;
}

Color32 Multiply(Color32 a, Color32 b) { return Color(a) * Color(b); }

std::array<Vector2, 4> CornersOf(float left, float top, float right, float bottom) {
    return {Vector2(left, top), Vector2(right, top), Vector2(right, bottom), Vector2(left, bottom)};
}
std::array<Vector3, 4> Moved(const std::array<Vector2, 4>& corners, Vector2 offset) {
    return {corners[0] + offset, corners[1] + offset, corners[2] + offset, corners[3] + offset};
}
}  // namespace

qvBitmappedFontRenderer::qvBitmappedFontRenderer(qvFont* font) : m_font(font) { Font = font; }

// --- Lines ---

void qvBitmappedFontRenderer::SetText(const std::string& text) {
    if (!m_tokens.empty() && m_text == text) return;
    m_text = text;
    Font->RequestCharacters(text, TextScale);
    m_tokens = BreaksAnywhere() ? qvJapaneseMarkupTokenizer::Tokenize(m_text)
               : ProcessMarkup  ? qvMarkupTokenizer::Tokenize(m_text)
                                : qvPlainTextTokenizer::Tokenize(m_text);
    for (qvMarkupToken& token : m_tokens) MeasureToken(token);
    BreakLines();
}

int qvBitmappedFontRenderer::WidthOf(std::string_view text) const {
    int width = 0;
    char32_t previous = 0;
    for (size_t at = 0; at < text.size();) {
        bool isFirst = at == 0;
        char32_t character = Utf8::Next(text, at);
        if (character == '\t') {
            width += TabSize;
        } else if (const qvFont::GlyphDefinition* glyph = m_font->GetGlyph(static_cast<int>(character))) {
            if (!isFirst)
                width += m_font->GetKerning(static_cast<int>(previous), static_cast<int>(character)) + CharacterSpacing;
            width += glyph->xadvance;
        }
        previous = character;
    }
    return width;
}

void qvBitmappedFontRenderer::MeasureToken(qvMarkupToken& token) const {
    token.Height = m_font->LineHeight();
    if (token.TokenType == Text || token.TokenType == Whitespace) token.Width = WidthOf(token.Value);
    if (!token.IsTag(StartTag, "sprite")) return;
    if (token.Attributes.empty()) throw std::invalid_argument("Missing sprite name in markup");
    if (const qvAtlasItemInfo* sprite = FindSprite(token)) {
        float scale = m_font->IsSpriteScaledUIFont() ? 5 : 1;
        token.Width = Mathf::CeilToInt(sprite->sizeInPixels.x * scale);
        token.Height = Mathf::CeilToInt(sprite->sizeInPixels.y * scale);
    }
}

void qvBitmappedFontRenderer::AddLine(int start, int end) {
    int width = 0;
    for (int i = start; i < end; ++i) width += m_tokens[i].Width;
    m_lines.push_back({start, end, width});
}

void qvBitmappedFontRenderer::BreakLines() {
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
    while (i < count && static_cast<float>(m_lines.size()) * TextScale * m_font->LineHeight() < MaxSize.y) {
        const qvMarkupToken& token = m_tokens[i];
        if (token.TokenType == Newline) {
            AddLine(start, i + 1);
            beginLine(i + 1, i + 1);
            continue;
        }
        float tokenWidth = std::ceil(TextScale * token.Width);
        bool canBreak = token.TokenType == Text || token.IsTag(StartTag, "sprite");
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
    if (start < count) AddLine(start, count);
}

Vector2 qvBitmappedFontRenderer::MeasureString(const std::string& text) {
    SetText(text);
    int width = 0;
    for (const Line& line : m_lines) width = std::max(width, line.width);
    return Vector2(width, LineCount() * m_font->LineHeight()) * TextScale;
}

std::vector<float> qvBitmappedFontRenderer::GetCharacterWidths(const std::string& text) {
    Font->RequestCharacters(text, TextScale);
    std::vector<float> widths;
    for (size_t at = 0; at < text.size();) {
        const qvFont::GlyphDefinition* glyph = m_font->GetGlyph(static_cast<int>(Utf8::Next(text, at)));
        if (glyph && !widths.empty()) widths.back() += TextScale * PixelRatio * CharacterSpacing;
        widths.push_back(glyph ? TextScale * PixelRatio * glyph->xadvance : 0);
    }
    return widths;
}

// --- Drawing ---

void qvBitmappedFontRenderer::Render(const std::string& text, qvRenderData* destination) {
    SetText(text);
    destination->Material = m_font->Material();
    m_textColors = {Color32(255, 255, 255)};
    float y = VectorOffset.y, height = 0;
    int largestWidth = 0;
    for (const Line& line : m_lines) {
        std::pair<qvRenderData*, size_t> buffers[] = {{destination, destination->Vertices.size()},
                                                      {SpriteBuffer, SpriteBuffer ? SpriteBuffer->Vertices.size() : 0}};
        RenderLine(line, {VectorOffset.x, y, VectorOffset.z}, destination);
        height += static_cast<float>(m_font->LineHeight());
        for (auto& [buffer, firstVertex] : buffers) {
            if (!buffer) continue;
            if (line.width * TextScale > MaxSize.x) ClipRight(buffer, firstVertex);
            if (height * TextScale > MaxSize.y) ClipBottom(buffer, firstVertex);
        }
        largestWidth = std::max(largestWidth, line.width);
        y -= TextScale * PixelRatio * m_font->LineHeight();
    }
    RenderedSize = Vector2::Min(MaxSize, Vector2(largestWidth, height)) * TextScale;
}

int qvBitmappedFontRenderer::AlignmentOffset(const Line& line) const {
    if (line.width == 0 || TextAlign == TextAlignment::Left) return 0;
    float space = MaxSize.x / TextScale - line.width;
    return std::max(0, Mathf::FloorToInt(TextAlign == TextAlignment::Center ? space * 0.5f : space));
}

void qvBitmappedFontRenderer::RenderLine(const Line& line, Vector3 pen, qvRenderData* destination) {
    float pixel = TextScale * PixelRatio;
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

void qvBitmappedFontRenderer::RenderText(const qvMarkupToken& token, Color32 color, Vector3 pen,
                                         qvRenderData* destination) const {
    Color32 top = ApplyOpacity(Multiply(color, DefaultColor));
    Color32 bottom = BottomColor ? ApplyOpacity(Multiply(color, *BottomColor)) : top;
    float pixel = TextScale * PixelRatio;
    Vector2 sheetSize(m_font->Texture()->Width(), m_font->Texture()->Height());
    Rect sheet = m_font->atlas->Item(m_font->sprite)->region;
    int previous = 0;
    for (size_t at = 0; at < token.Value.size();) {
        int character = static_cast<int>(Utf8::Next(token.Value, at));
        int before = std::exchange(previous, character);
        const qvFont::GlyphDefinition* glyph = character != 0 ? m_font->GetGlyph(character) : nullptr;
        if (!glyph) continue;

        int kerning = m_font->GetKerning(before, character);
        float left = pen.x + pixel * (kerning + glyph->xoffset), upper = pen.y - pixel * glyph->yoffset;
        auto corners = CornersOf(left, upper, left + pixel * glyph->width, upper - pixel * glyph->height);
        Vector2 uv(sheet.x + glyph->x / sheetSize.x, sheet.YMax() - glyph->y / sheetSize.y);
        Vector2 uvSize(glyph->width / sheetSize.x, -glyph->height / sheetSize.y);
        auto uvs = CornersOf(uv.x, uv.y, uv.x + uvSize.x, uv.y + uvSize.y);

        if (Shadow) {
            Color32 shade = ApplyOpacity(ShadowColor);
            destination->AddQuad(Moved(corners, ShadowOffset * pixel), uvs, shade, shade);
        }
        if (Outline) {
            Color32 edge = ApplyOpacity(OutlineColor);
            for (Vector2 direction : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, -1), Vector2(1, 1)})
                destination->AddQuad(Moved(corners, direction * (OutlineSize * pixel)), uvs, edge, edge);
        }
        if (destination->Glitchy) {
            auto shift = [] {  // one draw after the other
                const float part = Random::Range(0.0f, 1.0f);
                return part * Random::Range(2.0f, 3.0f);
            };
            const float x = shift(), y = shift();
            float width = Random::Range(2.0f, 5.0f), height = Random::Range(2.0f, 5.0f);
            Vector2 start = uv - Vector2(x, y) * uvSize;
            uvs = CornersOf(start.x, start.y, start.x + width * uvSize.x, start.y + height * uvSize.y);
        }
        destination->AddQuad(Moved(corners, {}), uvs, top, bottom);
        pen.x += pixel * (glyph->xadvance + kerning + CharacterSpacing) + PerCharacterAccumulatedOffset.x;
        pen.y += PerCharacterAccumulatedOffset.y;
    }
}

const qvAtlasItemInfo* qvBitmappedFontRenderer::FindSprite(const qvMarkupToken& token, bool* isFromFont) const {
    if (token.Attributes.empty()) return nullptr;
    std::string_view name = token.Attributes[0].Value.Value;
    const qvAtlasItemInfo* own = m_font->atlas->Item(name);
    if (isFromFont) *isFromFont = own != nullptr;
    return own || !SpriteAtlas ? own : SpriteAtlas->Item(name);
}

void qvBitmappedFontRenderer::RenderSprite(const qvMarkupToken& token, Color32 color, Vector3 pen,
                                           qvRenderData* destination) const {
    bool isFromFont = false;
    const qvAtlasItemInfo* sprite = FindSprite(token, &isFromFont);
    if (!sprite || (!isFromFont && !SpriteBuffer)) return;
    float pixel = TextScale * PixelRatio;
    if (m_font->IsSpriteScaledUIFont()) pen.y += pixel * token.Height * 0.2f;
    Color32 tint = ApplyOpacity(ColorizeSymbols ? color : DefaultColor);
    const Rect& region = sprite->region;
    auto corners = CornersOf(pen.x, pen.y, pen.x + pixel * token.Width, pen.y - pixel * token.Height);
    (isFromFont ? destination : SpriteBuffer.Get())
        ->AddQuad(Moved(corners, {}), CornersOf(region.x, region.YMax(), region.XMax(), region.y), tint, tint);
}

Color32 qvBitmappedFontRenderer::ApplyOpacity(Color32 color) const {
    color.a = static_cast<uint8_t>(Opacity * 255);
    return color;
}

Color32 qvBitmappedFontRenderer::ParseColor(const qvMarkupToken& token) const {
    if (token.Attributes.size() != 1) return ApplyOpacity(Color32(255, 255, 255));
    std::string value(token.Attributes[0].Value.Value);
    if (value.size() != 7 || value[0] != '#') return ApplyOpacity(qvMarkupStyle::ParseColor(value, DefaultColor));
    std::erase(value, ' ');  // blanks around the digits
    uint32_t number = 0;
    const char* end = value.data() + value.size();
    auto [stop, error] = std::from_chars(value.data() + 1, end, number, 16);
    if (error != std::errc() || stop != end) number = 0;
    return ApplyOpacity(
        Color32(static_cast<uint8_t>(number >> 16), static_cast<uint8_t>(number >> 8), static_cast<uint8_t>(number)));
}

// --- What reaches beyond the text's area is cut off ---

void qvBitmappedFontRenderer::ClipRight(qvRenderData* data, size_t firstVertex) const {
    float limit = VectorOffset.x + MaxSize.x * PixelRatio;
    for (size_t i = firstVertex; i + 3 < data->Vertices.size(); i += 4) {
        Vector3* corner = &data->Vertices[i];
        Vector2* uv = &data->UV[i];
        if (corner[1].x <= limit) continue;
        float hidden = 1 - (limit - corner[0].x) / (corner[1].x - corner[0].x);
        for (int k = 0; k < 4; ++k) corner[k].x = std::min(corner[k].x, limit);
        uv[1].x = uv[2].x = Mathf::Lerp(uv[1].x, uv[0].x, hidden);
    }
}

void qvBitmappedFontRenderer::ClipBottom(qvRenderData* data, size_t firstVertex) const {
    float limit = VectorOffset.y - MaxSize.y * PixelRatio;
    for (size_t i = firstVertex; i + 3 < data->Vertices.size(); i += 4) {
        Vector3* corner = &data->Vertices[i];
        Vector2* uv = &data->UV[i];
        Color32* color = &data->Colors[i];
        if (corner[3].y > limit) continue;
        float hidden = 1 - std::abs(corner[0].y - limit) / (corner[0].y - corner[3].y);
        for (int k = 0; k < 4; ++k) corner[k].y = std::max(corner[k].y, limit);
        uv[2].y = uv[3].y = Mathf::Lerp(uv[3].y, uv[0].y, hidden);
        color[2] = color[3] = Color::Lerp(color[3], color[0], hidden);
    }
}
