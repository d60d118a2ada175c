/*
 * Declares the renderer that measures text and sprite tokens for a qvFont and then draws them into
 * render data.
 */
#pragma once
#include "guikit/qvFontRendererBase.h"

class qvFont;
struct qvAtlasItemInfo;

// Sets texts in fonts that are made of pictures.
class qvBitmappedFontRenderer : public qvFontRendererBase {
public:
    explicit qvBitmappedFontRenderer(qvFont* font);

    std::vector<float> GetCharacterWidths(const std::string& text) override;

protected:
    void MeasureToken(qvMarkupToken& token) const override;
    float LineAdvance() const override;
    void RenderText(const qvMarkupToken& token, Color32 color, Vector3 pen, qvRenderData* destination) const override;
    void RenderSprite(const qvMarkupToken& token, Color32 color, Vector3 pen, qvRenderData* destination) const override;

private:
    int WidthOf(std::string_view text) const;
    // Looks in the font's atlas first, then in SpriteAtlas; the result can be null.
    const qvAtlasItemInfo* FindSprite(const qvMarkupToken& token, bool* isFromFont = nullptr) const;

    // The same font as the base's Font, kept under its own type to reach glyphs and kerning.
    const qvFont* m_font;
};
