/*
 * Declares a control that shows one text, with its looks held in public fields that have a getter
 * and a setter each way of use needs. The plain setters hand the field and the new value to
 * Change, some of them after raising a negative number to 0, while those for text, font, scale and
 * automatic size are defined out of line. Atlas() and Font() go through a fallback, so code that
 * draws or measures has to ask them and not the fields. The private members keep a font, a text
 * scale, a padding and a language beside the public values, so that a change of language has
 * something to go back to.
 */
#pragma once
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "guikit/IQVMultiRender.h"
#include "guikit/IRendersText.h"
#include "guikit/qvControl.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvTextStyle.h"

// A text. With markup it holds "[color red]...[/color]" and "[sprite "name"]".
class qvLabel : public qvControl, public IQVMultiRender, public IRendersText {
public:
    Event<PropertyChangedEventHandler<const std::string&>> TextChanged;

    std::string text = "Label";
    Ref<qvAtlas> atlas;
    Ref<qvFontBase> font;
    std::string backgroundSprite;
    Color32 backgroundColor{255, 255, 255, 255};
    qvRectOffset padding;
    bool autoSize = false;
    // Counts only while autoSize is off; read it through AutoHeight(), which takes both fields
    // into account.
    bool autoHeight = false;
    bool wordWrap = false;
    TextAlignment align = TextAlignment::Left;
    qvVerticalAlignment vertAlign = qvVerticalAlignment::Top;
    float textScale = 1;
    qvTextScaleMode textScaleMode = qvTextScaleMode::None;
    // SetCharacterSpacing keeps this at 0 or above, but a direct write to the field bypasses that
    // limit.
    int charSpacing = 0;
    bool processMarkup = false;
    bool colorizeSymbols = false;
    bool enableGradient = false;
    Color32 bottomColor{255, 255, 255, 255};
    bool outline = false;
    int outlineWidth = 1;
    Color32 outlineColor{0, 0, 0, 255};
    bool shadow = false;
    Color32 shadowColor{0, 0, 0, 255};
    Vector2 shadowOffset{1, -1};
    int tabSize = 48;
    std::vector<int> tabStops;
    Vector3 PerCharacterOffset;
    bool Glitchy = false;
    // Languages have fonts of their own, unless it is told to keep the one that it was given.
    bool PreventFontChanges = false;
    // These three are separate from PreventFontChanges: each names a single language.
    bool MaintainJapaneseFont = false;
    bool MaintainKoreanFont = false;
    bool MaintainRussianFont = false;

    const std::string& Text() const { return text; }
    // Where the control is localised, the text is a key.
    void SetText(const std::string& value);
    // Shows the text as it is.
    void ModifyLocalizedText(const std::string& value);
    virtual void OnTextChanged();
    void CheckFontsForLanguage();
    qvFontBase* DefaultAssignedFont() const { return m_defaultAssignedFont; }
    // Of the text in one line, with the padding.
    float GetAutosizeWidth();
    // Of the text in its lines, with the padding.
    Vector2 MeasureText();

    // May return an atlas although the field is empty, since AtlasOrDefault decides. Compare with
    // the field itself to learn whether the label was given one.
    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    // As with Atlas(), the result can differ from the field: FontOrDefault picks the font when the
    // label has none of its own. HasText still checks it for null.
    qvFontBase* Font() { return FontOrDefault(font); }
    void SetFont(qvFontBase* value);
    const std::string& BackgroundSprite() const { return backgroundSprite; }
    void SetBackgroundSprite(const std::string& value) { Change(backgroundSprite, value); }
    Color32 BackgroundColor() const { return backgroundColor; }
    void SetBackgroundColor(Color32 value) { Change(backgroundColor, value); }
    qvRectOffset Padding() const { return padding; }
    void SetPadding(qvRectOffset value) { Change(padding, value); }
    bool AutoSize() const { return autoSize; }
    void SetAutoSize(bool value);
    // Automatic size covers the height too, so it wins: with both fields true this returns false.
    // The autoHeight field itself is left as it is.
    bool AutoHeight() const { return autoHeight && !autoSize; }
    void SetAutoHeight(bool value);
    bool WordWrap() const { return wordWrap; }
    void SetWordWrap(bool value) { Change(wordWrap, value); }
    ::TextAlignment TextAlignment() const { return align; }
    // Within the class the getter TextAlignment() hides the type of the same name, so the leading
    // :: is needed to reach the type.
    void SetTextAlignment(::TextAlignment value) { Change(align, value); }
    qvVerticalAlignment VerticalAlignment() const { return vertAlign; }
    void SetVerticalAlignment(qvVerticalAlignment value) { Change(vertAlign, value); }
    float TextScale() const { return textScale; }
    void SetTextScale(float value);
    qvTextScaleMode TextScaleMode() const { return textScaleMode; }
    void SetTextScaleMode(qvTextScaleMode value) { Change(textScaleMode, value); }
    int CharacterSpacing() const { return charSpacing; }
    // Negative spacing is stored as 0: a value of -3 ends up as 0, while 3 stays 3.
    void SetCharacterSpacing(int value) { Change(charSpacing, std::max(value, 0)); }
    bool ProcessMarkup() const { return processMarkup; }
    void SetProcessMarkup(bool value) { Change(processMarkup, value); }
    bool ColorizeSymbols() const { return colorizeSymbols; }
    void SetColorizeSymbols(bool value) { Change(colorizeSymbols, value); }
    bool ShowGradient() const { return enableGradient; }
    void SetShowGradient(bool value) { Change(enableGradient, value); }
    Color32 BottomColor() const { return bottomColor; }
    void SetBottomColor(Color32 value) { Change(bottomColor, value); }
    bool Outline() const { return outline; }
    void SetOutline(bool value) { Change(outline, value); }
    int OutlineSize() const { return outlineWidth; }
    // An outline can have no width but not a negative one; -1 becomes 0. Whether it is shown at
    // all is a separate switch, SetOutline.
    void SetOutlineSize(int value) { Change(outlineWidth, std::max(value, 0)); }
    Color32 OutlineColor() const { return outlineColor; }
    void SetOutlineColor(Color32 value) { Change(outlineColor, value); }
    bool Shadow() const { return shadow; }
    void SetShadow(bool value) { Change(shadow, value); }
    Color32 ShadowColor() const { return shadowColor; }
    void SetShadowColor(Color32 value) { Change(shadowColor, value); }
    Vector2 ShadowOffset() const { return shadowOffset; }
    void SetShadowOffset(Vector2 value) { Change(shadowOffset, value); }
    int TabSize() const { return tabSize; }
    void SetTabSize(int value) { Change(tabSize, std::max(value, 0)); }
    // Hands out the list itself, so edits made through it don't pass through Change as those of
    // the setters do.
    std::vector<int>& TabStops() { return tabStops; }

    std::vector<Ref<qvRenderData>> RenderMultiple() override;
    void UpdateFontInfo() override;
    void Invalidate() override;
    void OnLocalize() override;
    Vector2 CalculateMinimumSize() const override;
    void WhenCreated() override;
    void WhenEnabled() override;

private:
    void FitToText();
    Ref<qvFontRendererBase> obtainRenderer();
    float getTextScaleMultiplier() const;
    // The order matters: the font is checked for null before IsValid is called on it. As Font()
    // includes the fallback, a label without a font of its own can still have text to show.
    bool HasText() { return !text.empty() && Font() && Font()->IsValid(); }
    void ShowText(const std::string& value);

    Ref<qvFontBase> m_defaultAssignedFont;
    // Belongs to m_defaultAssignedFont; the two have to be stored and restored together, or a font
    // would be shown at another font's scale.
    float m_defaultAssignedFontTextScale = 0;
    // Optional, because a padding of zero is a valid one: only the empty state says that nothing
    // has been kept yet.
    std::optional<qvRectOffset> m_cachedPadding;  // before languages changed it
    StringTableManagerTombrelSupportedLanguages m_cachedLanguage{};
    Vector2 m_startSize;
    Ref<qvRenderData> m_textRenderData;
};
