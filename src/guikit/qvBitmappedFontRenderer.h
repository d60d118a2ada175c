#pragma once
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvMarkupToken.h"

class qvFont;
struct qvAtlasItemInfo;

// Sets texts in fonts that are made of pictures.
class qvBitmappedFontRenderer : public qvFontRendererBase {
public:
    explicit qvBitmappedFontRenderer(qvFont* font);

    std::vector<float> GetCharacterWidths(const std::string& text) override;
    Vector2 MeasureString(const std::string& text) override;
    void Render(const std::string& text, qvRenderData* destination) override;
    int LineCount() const { return static_cast<int>(m_lines.size()); }

private:
    struct Line {
        int start, end;  // tokens; the end belongs to the next line
        int width;       // in pixels of the font
    };
    void SetText(const std::string& text);
    void MeasureToken(qvMarkupToken& token) const;
    int WidthOf(std::string_view text) const;
    void BreakLines();
    void AddLine(int start, int end);
    int AlignmentOffset(const Line& line) const;
    void RenderLine(const Line& line, Vector3 pen, qvRenderData* destination);
    void RenderText(const qvMarkupToken& token, Color32 color, Vector3 pen, qvRenderData* destination) const;
    void RenderSprite(const qvMarkupToken& token, Color32 color, Vector3 pen, qvRenderData* destination) const;
    const qvAtlasItemInfo* FindSprite(const qvMarkupToken& token, bool* isFromFont = nullptr) const;
    Color32 ParseColor(const qvMarkupToken& token) const;
    Color32 ApplyOpacity(Color32 color) const;
    void ClipRight(qvRenderData* data, size_t firstVertex) const;
    void ClipBottom(qvRenderData* data, size_t firstVertex) const;

    const qvFont* m_font;
    std::string m_text;
    std::vector<qvMarkupToken> m_tokens;
    std::vector<Line> m_lines;
    std::vector<Color32> m_textColors;  // of the tags that are open
};
