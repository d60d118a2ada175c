#pragma once
#include "engine/Core.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvMarkupToken.h"
#include "guikit/qvTextStyle.h"

class qvAtlas;
class qvControl;
class qvRenderData;
struct qvRectOffset;

// Measures and draws one text: obtained from the font, set, used and thrown away.
class qvFontRendererBase : public Object {
public:
    Ref<qvFontBase> Font;
    Vector2 MaxSize;       // of the text, in GUI pixels
    float PixelRatio = 0;  // world units in a GUI pixel
    float TextScale = 1;
    Vector3 VectorOffset;  // the upper left corner, in world units
    Vector3 PerCharacterAccumulatedOffset;
    int CharacterSpacing = 0;
    bool ProcessMarkup = false;
    bool WordWrap = false;
    bool MultiLine = false;
    bool OverrideMarkupColors = false;
    bool ColorizeSymbols = false;
    TextAlignment TextAlign = TextAlignment::Left;
    Color32 DefaultColor{255, 255, 255, 255};
    std::optional<Color32> BottomColor;
    float Opacity = 1;
    bool Outline = false;
    int OutlineSize = 0;
    Color32 OutlineColor;
    bool Shadow = false;
    Color32 ShadowColor;
    Vector2 ShadowOffset;
    int TabSize = 0;
    std::vector<int> TabStops;
    // Where the sprites among the text come from when the font has none, and what they are drawn into.
    Ref<qvAtlas> SpriteAtlas;
    Ref<qvRenderData> SpriteBuffer;

    static constexpr Vector2 kEndless{2147483648.0f, 2147483648.0f};
    static constexpr float kUsualScale = 3;  // of texts

    // Sets where the text of a control begins, once all else is set.
    void PlaceIn(const qvControl* control, const std::string& text, const qvRectOffset& padding,
                 qvVerticalAlignment alignment);
    // On a page of the book, lines that have grown stay in the middle of their tapes.
    void KeepMiddle(const qvControl* control, float usualScale);
    // How much larger the texts of a control are than they were made; its size counts unless it follows the text.
    static float ScaleOf(const qvControl* control, qvTextScaleMode mode, float firstHeight,
                         float textScale = kUsualScale);

    // What came of it.
    Vector2 RenderedSize;

    // World units, one for each character.
    virtual std::vector<float> GetCharacterWidths(const std::string& text) = 0;
    // GUI pixels.
    Vector2 MeasureString(const std::string& text);
    void Render(const std::string& text, qvRenderData* destination);
    int LineCount() const { return static_cast<int>(m_lines.size()); }

protected:
    // Fonts measure words and tags in pixels of their own.
    virtual void MeasureToken(qvMarkupToken& token) const = 0;
    virtual float LineAdvance() const = 0;
    // GUI pixels in one of these.
    virtual float TokenScale() const { return TextScale; }
    virtual void RenderText(const qvMarkupToken& token, Color32 color, Vector3 pen,
                            qvRenderData* destination) const = 0;
    virtual void RenderSprite(const qvMarkupToken& token, Color32 color, Vector3 pen,
                              qvRenderData* destination) const = 0;

    Color32 ApplyOpacity(Color32 color) const;
    // Of a letter, above and below.
    std::pair<Color32, Color32> ColorsOf(Color32 markup) const;
    // The shadow and the outline of a letter, where a pixel is so many world units.
    void RenderEdges(const std::array<Vector2, 4>& corners, const std::array<Vector2, 4>& uvs, float pixel,
                     qvRenderData* destination) const;
    static std::array<Vector2, 4> CornersOf(float left, float top, float right, float bottom);
    static std::array<Vector3, 4> Moved(const std::array<Vector2, 4>& corners, Vector2 offset);

private:
    struct Line {
        int start, end;  // tokens; the end belongs to the next line
        int width;
    };
    void SetText(const std::string& text);
    void BreakLines();
    void AddLine(int start, int end);
    Vector2 SizeOfLines() const;
    int AlignmentOffset(const Line& line) const;
    void RenderLine(const Line& line, Vector3 pen, qvRenderData* destination);
    Color32 ParseColor(const qvMarkupToken& token) const;
    void ClipRight(qvRenderData* data, size_t firstVertex) const;
    void ClipBottom(qvRenderData* data, size_t firstVertex) const;

    std::string m_text;
    std::vector<qvMarkupToken> m_tokens;
    std::vector<Line> m_lines;
    std::vector<Color32> m_textColors;  // of the tags that are open
};
