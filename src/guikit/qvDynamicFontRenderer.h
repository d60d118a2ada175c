/*
 * Declares the renderer that fills in the steps its base class leaves open: measuring a token,
 * advancing a line and drawing letters or sprites.
 */
#pragma once
#include "guikit/qvFontRendererBase.h"

class qvDynamicFont;
struct qvAtlasItemInfo;

// Sets texts in fonts whose letters are drawn at the size of the text.
class qvDynamicFontRenderer : public qvFontRendererBase {
public:
    explicit qvDynamicFontRenderer(qvDynamicFont* font);

    std::vector<float> GetCharacterWidths(const std::string& text) override;

protected:
    void MeasureToken(qvMarkupToken& token) const override;
    float LineAdvance() const override;
    // Nothing is left to scale, since MeasureToken already works with glyphs of the final size.
    float TokenScale() const override { return 1; }
    void RenderText(const qvMarkupToken& token, Color32 color, Vector3 pen, qvRenderData* destination) const override;
    void RenderSprite(const qvMarkupToken& token, Color32 color, Vector3 pen, qvRenderData* destination) const override;

private:
    int WidthOf(char32_t character) const;
    const qvAtlasItemInfo* FindSprite(const qvMarkupToken& token) const;

    // The same font as the base class's Font, kept under its own type for the calls that only a
    // dynamic font has.
    Ref<qvDynamicFont> m_font;
};
