/*
 * Turns a text into lines and quads. FormatText puts in line breaks, GetMeshDimensionsForString
 * measures a text, and SetTextMeshGeom walks it with a pen and writes four vertices for each drawn
 * character. Style commands take no width in any of them. A line's width is known only at its end,
 * so its quads are laid out from 0 and shifted afterwards. The quads must already have room for
 * maxChars characters.
 */
#include "text/spkTextGeomGen.h"

#include "core/OrvikUtility.h"
#include "engine/fonts/TextLayout.h"
#include "engine/text/Utf8.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/ResourceCache.h"

namespace {
constexpr std::u32string_view kSpriteMark = U"[sprite \"", kSpriteMarkEnd = U"\"]";
constexpr Color32 kErrorColor(255, 0, 255), kBlack(0, 0, 0), kTransparent;
// Of packed fonts.
constexpr Color32 kChannelColors[] = {{0, 0, 255, 0}, {0, 255, 0, 0}, {255, 0, 0, 0}, {0, 0, 0, 255}};

// -1 for what is none.
int HexDigit(char32_t digit) {
    if (digit >= '0' && digit <= '9') return static_cast<int>(digit - '0');
    if (digit >= 'a' && digit <= 'f') return static_cast<int>(digit - 'a') + 10;
    return digit >= 'A' && digit <= 'F' ? static_cast<int>(digit - 'A') + 10 : -1;
}

// Four digits, or eight in the full form.
std::optional<Color32> ReadColor(std::u32string_view digits, bool isFull) {
    // The caller makes sure that there are enough digits. In the short form one digit serves as
    // both halves: 'F' gives 15 * 16 + 15 = 255, '8' gives 136.
    uint8_t channels[4];
    for (int i = 0; i < 4; ++i) {
        int high = HexDigit(digits[isFull ? i * 2 : i]), low = HexDigit(digits[isFull ? i * 2 + 1 : i]);
        if (high < 0 || low < 0) return std::nullopt;
        channels[i] = static_cast<uint8_t>(high * 16 + low);
    }
    return Color32(channels[0], channels[1], channels[2], channels[3]);
}

// By the letter behind the caret, which counts.
size_t StyleCommandLength(char32_t command) {
    // The letter and its digits: 1 + 4 for 'c', 1 + 8 for 'C' and 'g', 1 + 16 for 'G'.
    switch (command) {
        case 'c': return 5;
        case 'C':
        case 'g': return 9;
        case 'G': return 17;
        default: return 0;
    }
}

Color32 RainbowColor() { return OrvikUtility::GetRainzevOrap(Time::GameTime() * 3); }

// Goes down for negative values too: -0.40625 in steps of 0.0625 becomes -0.4375.
float SnapDown(float value, float step) { return step > 0 ? std::floor(value / step) * step : value; }
}  // namespace

void spkTextGeomGen::Quads::Resize(size_t characterCount) {
    positions.resize(characterCount * 4);
    uvs.resize(characterCount * 4);
    uv2s.resize(characterCount * 4);
    colors.resize(characterCount * 4);
}

// --- What stands in a text ---

size_t spkTextGeomGen::FindInlineSpriteEnd(std::u32string_view text, size_t start) {
    if (text[start] != '[' || !text.substr(start).starts_with(kSpriteMark)) return 0;
    size_t end = text.find(kSpriteMarkEnd, start + kSpriteMark.size());
    // A mark that is never closed is no picture, and its characters are drawn as they stand.
    return end == std::u32string_view::npos ? 0 : end + kSpriteMarkEnd.size();
}

std::string spkTextGeomGen::InlineSpriteName(std::u32string_view text, size_t start) {
    std::string name;
    size_t end = FindInlineSpriteEnd(text, start);
    // Without a mark the end is 0, so the loop doesn't run and the name stays empty.
    for (size_t i = start + kSpriteMark.size(); i + kSpriteMarkEnd.size() < end; ++i) Utf8::Append(name, text[i]);
    return name;
}

spkFontChar spkTextGeomGen::InlineSpriteGlyph(const std::string& name) {
    constexpr float kSize = 0.6875f;
    spkFontChar glyph{.p0 = {0, kSize}, .p1 = {kSize, 0}, .advance = 0.8125f};
    const GameObject* buttons = ResourceCache::Acquire("ControllerButtonSprite");
    const auto* sprite = buttons ? buttons->GetComponent<spkBaseSprite>() : nullptr;
    const spkSpriteDefinition* button =
        sprite && sprite->Collection() ? sprite->Collection()->GetSpriteDefinition(name) : nullptr;
    // The named button changes the advance alone. The corners keep their fixed size, and it is the
    // right one that FormatText holds against the limit.
    if (button) glyph.advance = std::abs(button->position1.x - button->position0.x);
    return glyph;
}

bool spkTextGeomGen::IsDoubledCaret(std::u32string_view text, size_t start) const {
    return m_settings.inlineStyling && text.substr(start).starts_with(U"^^");
}

size_t spkTextGeomGen::FindStyleCommand(std::u32string_view text, size_t start) const {
    bool isCommand =
        m_settings.inlineStyling && text[start] == '^' && start + 1 < text.size() && text[start + 1] != '^';
    // An unknown letter has length 0, so its caret alone is the command: of "^x" the x is still
    // drawn.
    return isCommand ? 1 + StyleCommandLength(text[start + 1]) : 0;
}

// The command starts behind the caret and may be followed by the rest of the text. The length
// returned leaves out the caret, unlike that of FindStyleCommand.
size_t spkTextGeomGen::ReadStyleCommand(std::u32string_view command, Style& style) const {
    if (command.empty()) return 0;
    if (command[0] >= '0' && command[0] <= '9') {
        // Digit 3 of 4 gradients gives 0.75.
        style.gradientU = static_cast<float>(command[0] - '0') / static_cast<float>(std::max(m_font.gradientCount, 1));
        return 1;
    }
    size_t length = StyleCommandLength(command[0]);
    if (length == 0) return 0;
    bool isFull = command[0] == 'C' || command[0] == 'G', hasTwo = command[0] == 'g' || command[0] == 'G';
    // Stays in place when the text ends too early or a digit is wrong, which makes the mistake
    // visible. The full length is returned even then. It may reach past the end of the text, which
    // ends the caller's loop.
    style.top = style.bottom = kErrorColor;
    if (command.size() < length) return length;
    std::optional<Color32> top = ReadColor(command.substr(1), isFull);
    // The second colour follows the letter and the first one: at 1 + 4 or 1 + 8.
    std::optional<Color32> bottom = hasTwo ? ReadColor(command.substr(isFull ? 9 : 5), isFull) : top;
    if (!top || !bottom) return length;
    style.top = *top;
    style.bottom = *bottom;
    return length;
}

float spkTextGeomGen::Kerning(char32_t character, char32_t next) const {
    if (!m_settings.kerning) return 0;
    // The first matching pair counts.
    for (const spkFontKerning& pair : m_font.kerning)
        if (pair.c0 == static_cast<int>(character) && pair.c1 == static_cast<int>(next))
            return pair.amount * m_settings.scale.x;
    return 0;
}

// --- Lines ---

std::u32string spkTextGeomGen::FormatText(std::u32string_view source,
                                          const std::function<void(int place)>& onLineBreak) const {
    if (!m_settings.formatting || m_settings.wordWrapWidth == 0 || m_font.texelSize.SqrMagnitude() < 1e-10f)
        return std::u32string(source);
    // The limit is in texels of the font and isn't scaled, while the glyphs are: 160 texels of
    // 0.0625 make 10 units.
    float limit = m_font.texelSize.x * static_cast<float>(m_settings.wordWrapWidth), width = 0;
    struct Space {
        size_t inSource, inTarget;
    };
    std::optional<Space> space;  // the last one on the line
    std::u32string target;
    auto beginLine = [&] {
        target += '\n';
        width = 0;
        space.reset();
    };
    auto breakLine = [&] {
        // Called before the break is added, so the place is that of the new '\n'. Breaks from the
        // source don't pass through here.
        if (onLineBreak) onLineBreak(static_cast<int>(target.size()));
        beginLine();
    };
    for (size_t i = 0; i < source.size(); ++i) {
        if (source[i] == '\n') {
            beginLine();
            continue;
        }
        if (size_t command = FindStyleCommand(source, i)) {
            // Copied whole and without width, so a command is never torn apart by a line break.
            target += source.substr(i, command);
            i += command - 1;
            continue;
        }
        size_t pictureEnd = FindInlineSpriteEnd(source, i);
        size_t length = pictureEnd ? pictureEnd - i : IsDoubledCaret(source, i) ? 2 : 1;
        spkFontChar glyph = pictureEnd ? InlineSpriteGlyph(InlineSpriteName(source, i)) : m_font.GetChar(source[i]);
        if (source[i] == ' ') {
            // Noted before the space is added, so inTarget is the place of the space itself. A
            // space never starts a new line, even beyond the limit.
            space = {i, target.size()};
        } else if (width + glyph.p1.x * m_settings.scale.x > limit && (space || MayBeginLine(source[i]))) {
            // The glyph's right edge is tested, not its advance, so the spacing behind the last
            // character may stick out. A text without spaces breaks where MayBeginLine allows it.
            if (space) {  // the word begins again on the next line
                // The space stays at the end of the line and the loop goes on behind it. If "ab
                // cd" gets too wide at d, the target "ab c" is cut to "ab ", gets its break, and c
                // is read again. Commands within the word are dropped and copied again with it.
                target.resize(space->inTarget + 1);
                i = space->inSource;
                breakLine();
                continue;
            }
            breakLine();
        }
        width += Advance(glyph);
        target += source.substr(i, length);
        i += length - 1;
    }
    return target;
}

Vector2 spkTextGeomGen::GetMeshDimensionsForString(std::u32string_view text) const {
    float widest = 0, width = 0, y = 0;
    int count = 0;
    for (size_t i = 0; i < text.size() && count < m_settings.maxChars; ++i) {
        if (text[i] == '\n') {
            widest = std::max(widest, width);
            width = 0;
            y -= LineStep();
            continue;
        }
        if (size_t command = FindStyleCommand(text, i)) {
            i += command - 1;
            continue;
        }
        // Steps to the second caret, the one that is measured.
        i += IsDoubledCaret(text, i);
        width += Advance(m_font.GetChar(text[i]));
        if (i + 1 < text.size()) width += Kerning(text[i], text[i + 1]);
        ++count;
    }
    // The last line has no '\n' behind it, so its width and height are added here. Two lines with
    // a step of 1 give -2, and an empty text still has the height of one line.
    return {std::max(widest, width), y - LineStep()};
}

float spkTextGeomGen::GetXAnchorForWidth(float width) const {
    // The remainder is the column of the anchor: the text begins at it, is centred on it or ends
    // at it. Centred lines are moved to whole texels.
    switch (static_cast<int>(m_settings.anchor) % 3) {
        case 0: return 0;
        case 1: return SnapDown(-width / 2, m_font.texelSize.x * m_settings.scale.x);
        default: return -width;
    }
}

float spkTextGeomGen::GetYAnchorForHeight(float height) const {
    // The quotient is the row: the text hangs below the anchor, is centred on it or stands on it.
    // With a step of 1 and two lines, so a height of -2, the first line's pen is at -1, 0 or 1.
    switch (static_cast<int>(m_settings.anchor) / 3) {
        case 0: return -LineStep();
        case 1: return SnapDown(-height / 2 - LineStep(), m_font.texelSize.y * m_settings.scale.y);
        default: return -height - LineStep();
    }
}

// --- Quads ---

int spkTextGeomGen::SetTextMeshGeom(std::u32string_view text, int visibleCharacters, const Movement& movement,
                                    Quads& quads) {
    m_inlineSpriteOffsets.clear();
    Style style;
    style.gradientU =
        static_cast<float>(m_settings.textureGradient) / static_cast<float>(std::max(m_font.gradientCount, 1));
    // One rainbow character is enough to turn all the visible others black, unless the font is
    // packed.
    bool hasRainbow = std::ranges::any_of(movement.areRainbow, [](uint8_t isRainbow) { return isRainbow; });
    Vector2 pen(0, GetYAnchorForHeight(GetMeshDimensionsForString(text).y));
    int count = 0, lineStart = 0, skipped = 0;
    size_t firstSprite = 0;
    for (size_t i = 0; i < text.size() && count < m_settings.maxChars; ++i) {
        size_t spriteEnd = FindInlineSpriteEnd(text, i);
        spkFontChar glyph;
        if (spriteEnd) {
            glyph = InlineSpriteGlyph(InlineSpriteName(text, i));
            // Leaves one character of the mark in the count: [sprite "ps4_cross"] has 20, so 19
            // are skipped. i then stands on the last one.
            skipped += static_cast<int>(spriteEnd - 1 - i);
            i = spriteEnd - 1;
        } else if (m_settings.inlineStyling && text[i] == '^') {
            if (i + 1 >= text.size() || text[i + 1] != '^') {
                i += ReadStyleCommand(text.substr(i + 1), style);
                continue;
            }
            // Of a doubled caret the second one is drawn.
            ++i;
        }
        if (text[i] == '\n') {
            // Must come before the pen and the two starts are set anew, as they tell which quads
            // and pictures belong to the line.
            PostAlignTextData(quads, lineStart, count, firstSprite, pen.x);
            pen = {0, pen.y - LineStep()};
            lineStart = count;
            firstSprite = m_inlineSpriteOffsets.size();
            continue;
        }
        if (!spriteEnd) glyph = m_font.GetChar(text[i]);

        Vector2 offset =
            i < movement.offsets.size() ? OrvikUtility::QuantizeVector(movement.offsets[i], 32) : Vector2();
        AddQuad(glyph, pen + offset, style.gradientU, quads, count);
        // Corner 2 is the lower left one. It isn't aligned yet; PostAlignTextData moves it
        // together with the quads.
        if (spriteEnd) m_inlineSpriteOffsets.push_back(quads.positions[count * 4 + 2]);
        std::optional<Color32> color;  // in place of the style's
        // The order matters: hidden characters stay hidden in packed fonts too, and those need
        // their channel's colour, so neither the rainbow nor a style can replace it.
        if (static_cast<int>(i) - skipped > visibleCharacters)
            color = kTransparent;
        else if (m_font.isPacked)
            color = kChannelColors[glyph.channel & 3];
        else if (hasRainbow)
            color = i < movement.areRainbow.size() && movement.areRainbow[i] ? RainbowColor() : kBlack;
        for (int corner = 0; corner < 4; ++corner)
            quads.colors[count * 4 + corner] = color.value_or(corner < 2 ? style.top : style.bottom);

        pen.x += Advance(glyph);
        if (i + 1 < text.size()) pen.x += Kerning(text[i], text[i + 1]);
        ++count;
    }
    // The last line has no '\n' to align it.
    PostAlignTextData(quads, lineStart, count, firstSprite, pen.x);
    // The triangles cover all quads, so those left over from a longer text are shrunk to a point
    // and vanish.
    for (size_t i = static_cast<size_t>(count) * 4; i < quads.positions.size(); ++i) {
        quads.positions[i] = {};
        quads.uvs[i] = quads.uv2s[i] = {};
        quads.colors[i] = m_font.isPacked ? kTransparent : i % 4 < 2 ? style.top : style.bottom;
    }
    return count;
}

void spkTextGeomGen::AddQuad(const spkFontChar& glyph, Vector2 pen, float gradientU, Quads& quads, int number) const {
    Vector3 scale = m_settings.scale, uv0 = glyph.uv0, uv1 = glyph.uv1;
    float left = pen.x + glyph.p0.x * scale.x, right = pen.x + glyph.p1.x * scale.x;
    float top = pen.y + glyph.p0.y * scale.y, bottom = pen.y + glyph.p1.y * scale.y;
    const Vector3 positions[] = {{left, top}, {right, top}, {left, bottom}, {right, bottom}};
    const Vector2 upright[] = {{uv0.x, uv0.y}, {uv1.x, uv0.y}, {uv0.x, uv1.y}, {uv1.x, uv1.y}};
    // For glyphs that lie turned in the texture: along the upper edge v changes in place of u.
    const Vector2 turned[] = {{uv1.x, uv1.y}, {uv1.x, uv0.y}, {uv0.x, uv1.y}, {uv0.x, uv0.y}};
    for (int corner = 0; corner < 4; ++corner) {
        size_t vertex = static_cast<size_t>(number) * 4 + corner;
        quads.positions[vertex] = positions[corner];
        quads.uvs[vertex] = (glyph.flipped ? turned : upright)[corner];
        if (m_font.textureGradients && glyph.gradientUv.size() == 4)
            quads.uv2s[vertex] = glyph.gradientUv[corner] + Vector2(gradientU, 0);
    }
}

void spkTextGeomGen::PostAlignTextData(Quads& quads, int first, int end, size_t firstSprite, float width) {
    // An empty line has no quads to move.
    if (first == end) return;
    float x = GetXAnchorForWidth(width);
    for (int i = first * 4; i < end * 4; ++i) quads.positions[i].x += x;
    // Pictures are added in order, so all from firstSprite on belong to this line.
    for (size_t i = firstSprite; i < m_inlineSpriteOffsets.size(); ++i) m_inlineSpriteOffsets[i].x += x;
}
