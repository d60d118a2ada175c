#pragma once
#include "guikit/IQVMultiRender.h"
#include "guikit/IRendersText.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvInteractiveBase.h"
#include "guikit/qvTextStyle.h"

class qvFontRendererBase;

// The base of controls with lines of text on a background: list boxes, dropdowns, text boxes.
class qvFieldBase : public qvInteractiveBase, public IQVMultiRender, public IRendersText {
public:
    Ref<qvFontBase> font;
    bool shadow = false;
    Color32 shadowColor{0, 0, 0, 255};
    Vector2 shadowOffset{1, -1};

    qvFontBase* Font() const { return FontOrDefault(font); }
    void SetFont(qvFontBase* value);
    bool Shadow() const { return shadow; }
    void SetShadow(bool value) { Change(shadow, value); }
    Color32 ShadowColor() const { return shadowColor; }
    void SetShadowColor(Color32 value) { Change(shadowColor, value); }
    Vector2 ShadowOffset() const { return shadowOffset; }
    void SetShadowOffset(Vector2 value) { Change(shadowOffset, value); }

    std::vector<Ref<qvRenderData>> RenderMultiple() override;
    void WhenEnabled() override;

protected:
    // Over the background, into m_renderData and m_textRenderData.
    virtual void RenderContent() = 0;
    // For a line within the control, in pixels from its upper left corner.
    Ref<qvFontRendererBase> ObtainRenderer(Vector2 place, Vector2 maxSize, float scale, Color32 color);
    void ChangeTextScale(float& field, float value);

    Ref<qvRenderData> m_textRenderData;
};
