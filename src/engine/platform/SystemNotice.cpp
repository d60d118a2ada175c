/*
 * Writes a notice to the log and, on a desktop, shows it in a plain window that needs neither GL
 * nor the game's packs. The text becomes a list of rectangles, pixel by pixel from a font's glyphs
 * or, without that font, from the quads of stb_easy_font; ShowWindow scales them, fits a window
 * around them and waits there until the player answers. Show starts SDL's video for this and gives
 * it back afterwards.
 */
#include "engine/platform/SystemNotice.h"

#include <SDL2/SDL.h>
#include <stb/stb_easy_font.h>

#include "engine/fonts/TextLayout.h"
#include "engine/platform/SystemInfo.h"

namespace {
constexpr int kWidth = 1000;  // that a line may have; those with paths can be long

// What the letters of a text cover, in pixels.
using Strokes = std::vector<SDL_Rect>;

// The game's own letters, which need none of its packs. Null where they are what is missing.
Ref<Font> FindLetters() {
    Ref<Font> letters = New<Font>();
    letters->files = {{.file = "NotoSansCJK-Regular.ttc", .face = 2}};
    // AddGlyph takes a pixel with the least alpha as a full one, so soft edges would thicken the
    // letters.
    letters->hasHardEdges = true;
    return letters->FindLack().empty() ? letters : nullptr;
}

// Rows count upwards from the glyph's lower edge while a window's y grows downwards: with a
// baseline of 20 and a minY of 0, row 0 lands at y 19, just above the baseline.
void AddGlyph(Strokes& strokes, const Glyph& glyph, Texture& letters, int x, int baseline) {
    const auto left = static_cast<int>(glyph.uv.x * static_cast<float>(letters.Width()));
    const auto bottom = static_cast<int>(glyph.uv.y * static_cast<float>(letters.Height()));
    for (int row = 0; row < static_cast<int>(glyph.Height()); ++row)
        for (int column = 0; column < static_cast<int>(glyph.Width()); ++column)
            if (letters.Pixel(left + column, bottom + row).a > 0)
                strokes.push_back({x + static_cast<int>(glyph.minX) + column,
                                   baseline - static_cast<int>(glyph.minY) - row - 1, 1, 1});
}

Strokes Write(const std::string& text, Font& letters) {
    constexpr int kSize = 20;
    Strokes strokes;
    const TextLayout layout(text, {.font = &letters, .size = kSize, .width = kWidth, .hasTags = false});
    for (const TextLine& line : layout.Lines())
        for (size_t i = line.first; i < line.end; ++i) {
            const TextCharacter& character = layout.Characters()[i];
            if (const Glyph* glyph = letters.FindGlyph(character.character, kSize))
                AddGlyph(strokes, *glyph, *letters.GetTexture(), static_cast<int>(character.x),
                         -static_cast<int>(line.baseline));
        }
    return strokes;
}

// With letters that the program itself has: English ones.
Strokes WritePlainly(const std::string& text) {
    constexpr int kScale = 2, kMostStrokes = 16;  // of a letter
    // Laid out as stb_easy_font writes a vertex, in 16 bytes; another layout would misread its
    // output.
    struct Corner {
        float x, y, z;
        uint8_t color[4];
    };
    std::string lines;
    for (char letter : text) {
        // Works on bytes, so a letter of two bytes in UTF-8, such as an accented one, turns into
        // two question marks.
        if (letter != '\n' && (letter < ' ' || letter > '~')) letter = '?';
        lines += letter;
        // The break goes in front of the letter that made the line too wide, at more than 500 of
        // the font's units, even inside a word.
        if (stb_easy_font_width(lines.data()) * kScale > kWidth) lines.insert(lines.size() - 1, 1, '\n');
    }
    std::vector<std::array<Corner, 4>> boxes(lines.size() * kMostStrokes);
    boxes.resize(stb_easy_font_print(0, 0, lines.data(), nullptr, boxes.data(),
                                     static_cast<int>(boxes.size() * sizeof(boxes[0]))));
    Strokes strokes;
    for (const auto& [from, right, to, left] : boxes)
        strokes.push_back({static_cast<int>(from.x) * kScale, static_cast<int>(from.y) * kScale,
                           static_cast<int>(to.x - from.x) * kScale, static_cast<int>(to.y - from.y) * kScale});
    return strokes;
}

// Return may still be held from the command that has started the game.
bool IsAnswer(const SDL_Event& event) {
    return event.type == SDL_QUIT || event.type == SDL_MOUSEBUTTONUP ||
           (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_ESCAPE);
}

void Draw(SDL_Window* window, const Strokes& strokes) {
    SDL_Surface* picture = SDL_GetWindowSurface(window);
    if (!picture) return;
    SDL_FillRect(picture, nullptr, SDL_MapRGB(picture->format, 30, 28, 36));
    SDL_FillRects(picture, strokes.data(), static_cast<int>(strokes.size()),
                  SDL_MapRGB(picture->format, 235, 230, 220));
    SDL_UpdateWindowSurface(window);
}

// Where there is none, SDL opens windows that nobody could see or close.
bool IsDesktop(std::string_view driver) { return driver == "x11" || driver == "wayland"; }

void ShowWindow(Strokes strokes) {
    constexpr int kMargin = 24, kUsualHeight = 1080;
    SDL_DisplayMode screen{};
    SDL_GetDesktopDisplayMode(0, &screen);
    // A height of 2160 gives 2, one of 1440 gives 1, and so does a failed query, which leaves 0.
    const int scale = std::max(screen.h / kUsualHeight, 1);
    int width = 0, height = 0;
    for (SDL_Rect& stroke : strokes) {
        stroke = {(kMargin + stroke.x) * scale, (kMargin + stroke.y) * scale, stroke.w * scale, stroke.h * scale};
        width = std::max(width, stroke.x + stroke.w + kMargin * scale);
        height = std::max(height, stroke.y + stroke.h + kMargin * scale);
    }
    SDL_Window* window = SDL_CreateWindow(SystemInfo::ApplicationName().c_str(), SDL_WINDOWPOS_CENTERED,
                                          SDL_WINDOWPOS_CENTERED, width, height, 0);
    // Without a window the loop is skipped. Showing and uncovering it bring window events, and so
    // the first drawing as well as later ones.
    for (SDL_Event event; window && SDL_WaitEvent(&event) && !IsAnswer(event);)
        if (event.type == SDL_WINDOWEVENT) Draw(window, strokes);
    SDL_DestroyWindow(window);
}
}  // namespace

void SystemNotice::Show(bool hasScreen) const {
    const SystemLanguage language = SystemInfo::Language();
    const bool isChinese =
        language == SystemLanguage::ChineseSimplified || language == SystemLanguage::ChineseTraditional;
    const std::string& text = isChinese ? chinese : english;
    // Comes before the window, which blocks until it is answered, and so also where none can be
    // opened.
    Log::Write(level, text);
    if (!hasScreen || SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return;
    if (IsDesktop(SDL_GetCurrentVideoDriver())) {
        const Ref<Font> letters = FindLetters();
        // The plain letters have no Chinese, so the English text is taken whatever the language.
        ShowWindow(letters ? Write(text, *letters) : WritePlainly(english));
    }
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
