#pragma once
#include "engine/Core.h"
#include "guikit/qvFontBase.h"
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

    // Sets where the text of a control begins, once all else is set.
    void PlaceIn(const qvControl* control, const std::string& text, const qvRectOffset& padding,
                 qvVerticalAlignment alignment);
    // How much larger the texts of a control are than they were made; its size counts unless it follows the text.
    static float ScaleOf(const qvControl* control, qvTextScaleMode mode, float firstHeight);

    // What came of it.
    Vector2 RenderedSize;

    // World units, one for each character.
    virtual std::vector<float> GetCharacterWidths(const std::string& text) = 0;
    // GUI pixels.
    virtual Vector2 MeasureString(const std::string& text) = 0;
    virtual void Render(const std::string& text, qvRenderData* destination) = 0;
};
