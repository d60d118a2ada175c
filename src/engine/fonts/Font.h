#pragma once
#include <unordered_map>

#include "engine/core/Asset.h"
#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Rect.h"

ENUM(FontStyle, Normal = 0, Bold = 1, Italic = 2, BoldAndItalic = 3);

// A font file among those that the game ships in data/Fonts.
struct FontFile {
    std::string file;
    int face = 0;  // in a file that holds several
};

// A character's picture in pixels, relative to the pen on the baseline; y grows upwards.
struct Glyph {
    float minX = 0, maxX = 0, minY = 0, maxY = 0;
    float advance = 0;  // of the pen, to the next character
    Rect uv;            // in the font's texture, 0 to 1

    float Width() const { return maxX - minX; }
    float Height() const { return maxY - minY; }
};

// Draws characters of any size into its texture when they are asked for. The texture is white; its alpha tells how much
// of a pixel a character covers.
//     font->RequestCharacters("Hello", 32);
//     if (const Glyph* glyph = font->FindGlyph('H', 32)) ...
class Font : public Asset {
public:
    std::vector<FontFile> files;  // the later ones serve for what the earlier ones lack
    bool hasHardEdges = false;    // pixels are covered or not, as in pixel art

    // The game's usual one, "Fonts/Text".
    static Font* Default();

    // The path of a file that is missing or damaged; empty when all can be read.
    std::string FindLack();

    void RequestCharacters(std::string_view text, int size, FontStyle style = FontStyle::Normal);
    // Null for a character that no file has or that wasn't requested. Good until the texture is rebuilt.
    const Glyph* FindGlyph(char32_t character, int size, FontStyle style = FontStyle::Normal) const;
    Texture* GetTexture() const { return m_texture; }
    // Raised when characters have moved in the texture, or into another one; some may have gone. What shows them asks
    // for them again.
    Event<void()> OnTextureRebuilt;

    // From the baseline up to the highest characters, down to the lowest, and to the next line; in pixels.
    float Ascent(int size);
    float Descent(int size);
    float LineHeight(int size);

    Font();
    ~Font() override;

private:
    class Face;
    struct Shelf {
        int y, height, usedWidth;
    };
    struct Entry {
        Glyph glyph;
        int x = 0, y = 0;  // in the texture
        bool isMissing = false;
    };

    Ref<Texture> NewTexture(int width, int height) const;
    static uint64_t KeyOf(char32_t character, int size, FontStyle style);
    const std::vector<std::unique_ptr<Face>>& Faces();
    // Both are false when the texture is full.
    bool AddCharacters(std::string_view text, int size, FontStyle style);
    bool AddCharacter(char32_t character, int size, FontStyle style);
    Shelf* FindRoom(int width, int height);
    bool Grow();
    void Empty();
    void UpdateUV(Entry& entry) const;

    std::vector<std::unique_ptr<Face>> m_faces;
    Ref<Texture> m_texture;
    std::vector<Shelf> m_shelves;
    std::unordered_map<uint64_t, Entry> m_entries;
};
