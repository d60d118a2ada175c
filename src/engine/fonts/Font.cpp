/*
 * Draws characters with FreeType when they are first requested and packs them into one texture per
 * font, from which texts take their glyphs. RequestCharacters must come before FindGlyph, which
 * only looks up. Glyphs stand side by side on shelves; when none has room, the texture grows up to
 * a limit, and after that it is emptied and filled anew. Both change the texture and the UVs, so
 * OnTextureRebuilt is raised for whoever has kept them.
 */
#include "engine/fonts/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_SYNTHESIS_H

#include "engine/content/Files.h"
#include "engine/content/Resources.h"
#include "engine/text/Utf8.h"

RECORD(FontFile, file, face);
CLASS(Font, Asset, files, hasHardEdges);

namespace {
// Grow doubles one side at a time: 512x512, 1024x512, 1024x1024, 2048x1024, 2048x2048.
constexpr int kFirstSize = 512, kLastSize = 2048;
constexpr int kGap = 1;  // keeps neighbours apart when the texture is read between its pixels
constexpr int kMaxPixels = 400;
// White even where nothing is drawn, so that linear filtering at an edge blends only the alpha and
// brings in no dark fringe.
constexpr Color32 kUncovered(255, 255, 255, 0);

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) Fatal("FreeType can't be started");
        return made;
    }();
    return library;
}

// FreeType measures in 64ths of a pixel: 832 is 13 pixels.
float FromFixed(FT_Pos value) { return static_cast<float>(value) / 64; }

uint8_t CoverageAt(const FT_Bitmap& bitmap, int x, int y) {
    const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
    // A monochrome bitmap packs eight pixels into a byte, the leftmost in the highest bit: x = 10
    // is in byte 1, shifted right by 5.
    if (bitmap.pixel_mode != FT_PIXEL_MODE_MONO) return row[x];
    return row[x / 8] >> (7 - x % 8) & 1 ? 255 : 0;
}
}  // namespace

class Font::Face {
public:
    explicit Face(const FontFile& file) : m_face(Open(PathOf(file), file.face)) {}
    Face(const Face&) = delete;

    static std::string PathOf(const FontFile& file) { return Files::ShippedFolder() + "/Fonts/" + file.file; }
    bool IsReadable() const { return m_face; }
    bool Has(char32_t character) const { return m_face && FT_Get_Char_Index(m_face, character) != 0; }

    // Null when the file can't be read.
    const FT_Size_Metrics* Metrics(int size) {
        if (!m_face) return nullptr;
        // Other fonts may share this FT_Face and have set another size, so the size is checked at
        // each call.
        if (m_face->size->metrics.y_ppem != size) FT_Set_Pixel_Sizes(m_face, 0, size);
        return &m_face->size->metrics;
    }

    // Null when the character can't be drawn.
    FT_GlyphSlot Draw(char32_t character, int size, FontStyle style, bool hasHardEdges) {
        if (!Metrics(size)) return nullptr;
        // Letters without soft edges need stems of whole pixels; Chinese characters have too many for that.
        constexpr char32_t kFirstChinese = 0x2e80;
        const bool hasWholeStems = hasHardEdges && character < kFirstChinese;
        const FT_Int32 hints = hasWholeStems ? FT_LOAD_TARGET_MONO | FT_LOAD_FORCE_AUTOHINT : FT_LOAD_TARGET_LIGHT;
        // Embedded bitmaps are left out because emboldening and slanting work here on outlines.
        if (FT_Load_Char(m_face, character, FT_LOAD_NO_BITMAP | hints)) return nullptr;
        // The slot belongs to the face and is overwritten by the next character loaded, so the
        // caller must copy the pixels before it draws again.
        FT_GlyphSlot slot = m_face->glyph;
        if (static_cast<int>(style) & static_cast<int>(FontStyle::Bold)) FT_GlyphSlot_Embolden(slot);
        if (static_cast<int>(style) & static_cast<int>(FontStyle::Italic)) FT_GlyphSlot_Oblique(slot);
        return FT_Render_Glyph(slot, hasHardEdges ? FT_RENDER_MODE_MONO : FT_RENDER_MODE_NORMAL) ? nullptr : slot;
    }

private:
    // It stays open for all fonts that use it. Null when it can't be read.
    static FT_Face Open(const std::string& path, int number) {
        static std::map<std::pair<std::string, int>, FT_Face> s_open;
        FT_Face& face = s_open[{path, number}];
        // A failed face stays null in the map, so the next Font that asks for it tries again and
        // logs again.
        if (!face && FT_New_Face(Library(), path.c_str(), number, &face)) {
            face = nullptr;
            Log::Error("The font file '{0}' can't be read (face {1})", path, number);
        }
        return face;
    }

    FT_Face m_face;
};

// Defined here, where Face is complete, since the unique_ptrs in m_faces need that to delete it.
Font::Font() = default;
Font::~Font() = default;

Font* Font::Default() { return Resources::Load<Font>("Fonts/Text"); }

std::string Font::FindLack() {
    const auto damaged = std::ranges::find_if_not(Faces(), &Face::IsReadable);
    // m_faces has the order of `files`, so the position of a face also finds its file. An empty
    // result means that all could be read.
    return damaged == m_faces.end() ? "" : Face::PathOf(files[damaged - m_faces.begin()]);
}

Ref<Texture> Font::NewTexture(int width, int height) const {
    Ref<Texture> texture = New<Texture>(width, height, kUncovered);
    texture->filter = hasHardEdges ? TextureFilter::Point : TextureFilter::Linear;
    return texture;
}

uint64_t Font::KeyOf(char32_t character, int size, FontStyle style) {
    // The style takes the two lowest bits and must stay below 4. Size 16 with style 1 gives 16 * 4
    // + 1 = 65 in the lower half, and the character fills the upper half.
    return static_cast<uint64_t>(character) << 32 | static_cast<uint64_t>(size) << 2 | static_cast<uint64_t>(style);
}

const std::vector<std::unique_ptr<Font::Face>>& Font::Faces() {
    // Opened at first use. The order of `files` is also the order of preference when a character
    // is looked for.
    if (m_faces.empty())
        for (const FontFile& file : files) m_faces.push_back(std::make_unique<Face>(file));
    return m_faces;
}

const Glyph* Font::FindGlyph(char32_t character, int size, FontStyle style) const {
    // The size is clamped as in RequestCharacters, or a request for 500, stored as 400, would
    // never be found.
    auto found = m_entries.find(KeyOf(character, std::clamp(size, 1, kMaxPixels), style));
    return found == m_entries.end() || found->second.isMissing ? nullptr : &found->second.glyph;
}

void Font::RequestCharacters(std::string_view text, int size, FontStyle style) {
    size = std::clamp(size, 1, kMaxPixels);
    if (!m_texture) m_texture = NewTexture(kFirstSize, kFirstSize);
    bool hasMoved = false, wasEmptied = false;
    // Each turn starts the text from its beginning; characters that are already in are skipped.
    // Emptying happens once at most: if the text still doesn't fit into an empty texture of full
    // size, another try would end the same way.
    while (!AddCharacters(text, size, style)) {
        hasMoved = true;
        if (Grow()) continue;
        if (wasEmptied) {
            Log::Warning("A text has more characters than the texture of the font '{0}' can hold", Name());
            break;
        }
        Empty();
        wasEmptied = true;
    }
    // Raised once after all changes, also when the text didn't fit completely, since the old UVs
    // are no longer right in either case.
    if (hasMoved) OnTextureRebuilt();
}

bool Font::AddCharacters(std::string_view text, int size, FontStyle style) {
    for (size_t at = 0; at < text.size();) {
        char32_t character = Utf8::Next(text, at);
        // Control characters such as line breaks get no glyph.
        if (character >= ' ' && !AddCharacter(character, size, style)) return false;
    }
    return true;
}

bool Font::AddCharacter(char32_t character, int size, FontStyle style) {
    auto [found, isNew] = m_entries.try_emplace(KeyOf(character, size, style));
    if (!isNew) return true;
    Entry& entry = found->second;
    auto face = std::ranges::find_if(Faces(), [character](const auto& one) { return one->Has(character); });
    FT_GlyphSlot slot = face == m_faces.end() ? nullptr : (*face)->Draw(character, size, style, hasHardEdges);
    // A character that can't be drawn keeps its entry, so it isn't looked for again at each
    // request. It counts as added, because more room wouldn't help.
    entry.isMissing = !slot;
    if (!slot) return true;

    auto width = static_cast<int>(slot->bitmap.width), height = static_cast<int>(slot->bitmap.rows);
    Shelf* shelf = FindRoom(width + kGap, height + kGap);
    if (!shelf) {
        // Without this the next try would find the entry and take the character for drawn.
        m_entries.erase(found);
        return false;
    }
    entry.x = shelf->usedWidth;
    entry.y = shelf->y;
    shelf->usedWidth += width + kGap;
    std::vector<Color32> pixels;
    pixels.reserve(static_cast<size_t>(width) * height);
    // FreeType's first row is the top one, while the texture gets the bottom row first.
    for (int row = height - 1; row >= 0; --row)
        for (int x = 0; x < width; ++x) pixels.push_back({255, 255, 255, CoverageAt(slot->bitmap, x, row)});
    // A space has no pixels, but still needs its entry for the advance.
    if (!pixels.empty()) m_texture->SetPixels(entry.x, entry.y, width, height, pixels);

    Glyph& glyph = entry.glyph;
    glyph.minX = static_cast<float>(slot->bitmap_left);
    glyph.maxY = static_cast<float>(slot->bitmap_top);
    glyph.maxX = glyph.minX + static_cast<float>(width);
    // Measured from the baseline: a top of 12 and a height of 15 give -3, so the glyph reaches 3
    // pixels below it.
    glyph.minY = glyph.maxY - static_cast<float>(height);
    // Whole pixels, so that 9.5 becomes 10 and the next letter doesn't start between two pixels.
    glyph.advance = std::round(FromFixed(slot->advance.x));
    UpdateUV(entry);
    return true;
}

// Characters of about the same height share a shelf.
Font::Shelf* Font::FindRoom(int width, int height) {
    // A height of 20 accepts shelves from 20 to 34 (20 * 3 / 2 + 4), which limits the space wasted
    // above low characters.
    for (Shelf& shelf : m_shelves)
        if (height <= shelf.height && shelf.height <= height * 3 / 2 + 4 &&
            shelf.usedWidth + width <= m_texture->Width())
            return &shelf;
    // Shelves are stacked without holes, so a new one starts where the last one ends.
    int top = m_shelves.empty() ? 0 : m_shelves.back().y + m_shelves.back().height;
    if (top + height > m_texture->Height() || width > m_texture->Width()) return nullptr;
    m_shelves.push_back({top, height, 0});
    return &m_shelves.back();
}

bool Font::Grow() {
    int width = m_texture->Width(), height = m_texture->Height();
    if (height >= kLastSize) return false;
    Ref<Texture> larger = width > height ? NewTexture(width, height * 2) : NewTexture(width * 2, height);
    // The old pixels keep their place, so the entries' x and y and the shelves stay valid; only
    // the UVs, being fractions of the size, must be worked out again.
    larger->SetPixels(0, 0, width, height, m_texture->Pixels());
    m_texture = larger;
    for (auto& [key, entry] : m_entries) UpdateUV(entry);
    return true;
}

void Font::Empty() {
    m_texture = NewTexture(m_texture->Width(), m_texture->Height());
    // Shelves and entries must go together with the pixels, or FindGlyph would give places that
    // are now blank.
    m_shelves.clear();
    m_entries.clear();
}

void Font::UpdateUV(Entry& entry) const {
    auto width = static_cast<float>(m_texture->Width()), height = static_cast<float>(m_texture->Height());
    // An x of 128 is 0.25 in a texture 512 wide and 0.125 once it is 1024 wide.
    entry.glyph.uv = {static_cast<float>(entry.x) / width, static_cast<float>(entry.y) / height,
                      entry.glyph.Width() / width, entry.glyph.Height() / height};
}

float Font::Ascent(int size) {
    // The first file alone sets the line's measures, even where another one supplies the
    // characters. Without it the size itself serves as ascent.
    const FT_Size_Metrics* metrics = Faces().empty() ? nullptr : Faces()[0]->Metrics(size);
    return metrics ? std::round(FromFixed(metrics->ascender)) : static_cast<float>(size);
}

float Font::Descent(int size) {
    const FT_Size_Metrics* metrics = Faces().empty() ? nullptr : Faces()[0]->Metrics(size);
    // FreeType's descender is negative below the baseline; the sign is turned, so -320 gives 5
    // pixels.
    return metrics ? std::round(FromFixed(-metrics->descender)) : 0;
}

float Font::LineHeight(int size) { return Ascent(size) + Descent(size); }
