/*
 * Declares a button that shows a background and a text for each of its states and can take part in
 * a group. The public lower-case fields hold the settings, and the setters beside them are the way
 * to change these while the button is in use. Many setters go through Change, while those for
 * text, font, scale, automatic size and state have their own code because they have more to
 * update. Drawing gives two buffers, one for the background and one for the text.
 */
#pragma once
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "guikit/IQVMultiRender.h"
#include "guikit/IRendersText.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvInteractiveBase.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvTextStyle.h"

// The numbers are used as an index into the sprite names in getBackgroundSprite, so a new order or
// value needs a change there too.
ENUM(qvButtonButtonState, Default = 0, Focus = 1, Hover = 2, Pressed = 3, Disabled = 4);

// A button with a text. Of those that share a group, one is chosen.
class qvButton : public qvInteractiveBase, public IQVMultiRender, public IRendersText {
public:
    using ButtonState = qvButtonButtonState;

    // Raised after the state is stored, so a handler that calls State() sees the new one.
    Event<PropertyChangedEventHandler<ButtonState>> ButtonStateChanged;

    // What is shown now, after translation; the key is held in m_localizationKey.
    std::string text;
    // May be null; Font() then falls back to a default.
    Ref<qvFontBase> font;
    std::string pressedSprite;
    ButtonState state = ButtonState::Default;
    // Serves as the mark of the group: buttons belong together when they point to the same
    // control.
    Ref<qvControl> group;
    // How far the text stands higher in each state.
    int textPixelOffset = 0;
    int hoverTextPixelOffset = 0;
    // Used for Disabled as well as Pressed.
    int downTextPixelOffset = 0;
    TextAlignment textAlign = TextAlignment::Center;
    qvVerticalAlignment vertAlign = qvVerticalAlignment::Middle;
    Color32 normalColor{255, 255, 255, 255};
    Color32 hoverColor{255, 255, 255, 255};
    Color32 pressedColor{255, 255, 255, 255};
    Color32 focusColor{255, 255, 255, 255};
    Color32 textColor{255, 255, 255, 255};
    Color32 hoverText{255, 255, 255, 255};
    Color32 pressedText{255, 255, 255, 255};
    Color32 focusText{255, 255, 255, 255};
    Color32 disabledText{255, 255, 255, 255};
    // SetTextScale keeps this at 0.1 or more. It is multiplied by the factor from textScaleMode
    // before drawing.
    float textScale = 1;
    qvTextScaleMode textScaleMode = qvTextScaleMode::None;
    // Also decides whether the text may have several lines.
    bool wordWrap = false;
    // Taken off the size to find the room for the text, or added to the text's size under
    // autoSize.
    qvRectOffset padding;
    bool textShadow = false;
    Color32 shadowColor{0, 0, 0, 255};
    Vector2 shadowOffset{1, -1};
    // The size then follows the text, which is set to the left and without a limit on its room.
    bool autoSize = false;
    bool clickWhenSpacePressed = true;
    // Applied in OnLocalize, so a text set afterwards keeps its own case until the next one.
    bool forceUpperCase = false;
    bool manualStateControl = false;  // only ForceState changes the state

    ButtonState State() const { return state; }
    void SetState(ButtonState value);
    // Works under manualStateControl too, but a disabled button still gets Disabled.
    void ForceState(ButtonState newState);
    qvControl* ButtonGroup() const { return group; }
    void SetButtonGroup(qvControl* value) { Change(group, value); }
    // As if clicked with the left button.
    void SimulateClick();

    const std::string& Text() const { return text; }
    // Where the control is localised, the text is a key.
    void SetText(const std::string& value);
    // Shows the text as it is.
    void ModifyLocalizedText(const std::string& value);
    // Does its work once for each new language and skips an empty text without noting the
    // language, so the check is made up for when there is a text.
    void CheckFontsForLanguage();
    // Of the text in one line, with the padding.
    float GetAutosizeWidth();

    qvFontBase* Font() { return FontOrDefault(font); }
    void SetFont(qvFontBase* value);
    const std::string& PressedSprite() const { return pressedSprite; }
    void SetPressedSprite(const std::string& value) { Change(pressedSprite, value); }
    ::TextAlignment TextAlignment() const { return textAlign; }
    // The leading :: is needed, because inside the class the method TextAlignment hides the type
    // of the same name.
    void SetTextAlignment(::TextAlignment value) { Change(textAlign, value); }
    qvVerticalAlignment VerticalAlignment() const { return vertAlign; }
    void SetVerticalAlignment(qvVerticalAlignment value) { Change(vertAlign, value); }
    Color32 NormalBackgroundColor() const { return normalColor; }
    void SetNormalBackgroundColor(Color32 value) { Change(normalColor, value); }
    Color32 HoverBackgroundColor() const { return hoverColor; }
    void SetHoverBackgroundColor(Color32 value) { Change(hoverColor, value); }
    Color32 PressedBackgroundColor() const { return pressedColor; }
    void SetPressedBackgroundColor(Color32 value) { Change(pressedColor, value); }
    Color32 FocusBackgroundColor() const { return focusColor; }
    void SetFocusBackgroundColor(Color32 value) { Change(focusColor, value); }
    Color32 TextColor() const { return textColor; }
    void SetTextColor(Color32 value) { Change(textColor, value); }
    Color32 HoverTextColor() const { return hoverText; }
    void SetHoverTextColor(Color32 value) { Change(hoverText, value); }
    Color32 PressedTextColor() const { return pressedText; }
    void SetPressedTextColor(Color32 value) { Change(pressedText, value); }
    Color32 FocusTextColor() const { return focusText; }
    void SetFocusTextColor(Color32 value) { Change(focusText, value); }
    Color32 DisabledTextColor() const { return disabledText; }
    void SetDisabledTextColor(Color32 value) { Change(disabledText, value); }
    float TextScale() const { return textScale; }
    void SetTextScale(float value);
    qvTextScaleMode TextScaleMode() const { return textScaleMode; }
    void SetTextScaleMode(qvTextScaleMode value) { Change(textScaleMode, value); }
    bool WordWrap() const { return wordWrap; }
    void SetWordWrap(bool value) { Change(wordWrap, value); }
    qvRectOffset Padding() const { return padding; }
    // The padding is constrained before the comparison, so the stored value is the constrained
    // one.
    void SetPadding(qvRectOffset value) { Change(padding, value.Constrained()); }
    bool Shadow() const { return textShadow; }
    void SetShadow(bool value) { Change(textShadow, value); }
    Color32 ShadowColor() const { return shadowColor; }
    void SetShadowColor(Color32 value) { Change(shadowColor, value); }
    Vector2 ShadowOffset() const { return shadowOffset; }
    void SetShadowOffset(Vector2 value) { Change(shadowOffset, value); }
    bool AutoSize() const { return autoSize; }
    void SetAutoSize(bool value);

    // Returns the background's buffer first and the text's second; both are kept and refilled
    // between calls.
    std::vector<Ref<qvRenderData>> RenderMultiple() override;
    void UpdateFontInfo() override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseUp(qvMouseEventArgs* args) override;
    void OnMouseLeave(qvMouseEventArgs* args) override;
    void OnClick(qvMouseEventArgs* args) override;
    void OnKeyPress(qvKeyEventArgs* args) override;
    void OnEnterFocus(qvFocusEventArgs* args) override;
    void OnLeaveFocus(qvFocusEventArgs* args) override;
    void OnIsEnabledChanged() override;
    void OnLocalize() override;
    void Invalidate() override;
    void WhenCreated() override;
    void WhenEnabled() override;

protected:
    // The shown setters and handlers write the state only here, so an override must call this one
    // for the state to change.
    virtual void OnButtonStateChanged(ButtonState value);
    Color32 getActiveColor() const override;
    const qvAtlasItemInfo* getBackgroundSprite() const override;

private:
    // Of the state, where the control can be used.
    Color32 getTextColorForState() const;
    int getTextPixelOffset() const;
    float getTextScaleMultiplier() const;
    // Guards the calls to obtainTextRenderer, which uses Font() without a test of its own.
    bool HasText() { return !text.empty() && Font() && Font()->IsValid(); }
    // Call it only when HasText() is true. The renderer comes fully set up for the present state,
    // size and opacity.
    Ref<qvFontRendererBase> obtainTextRenderer();

    // The font from before the first change for a language; null until CheckFontsForLanguage has
    // stored it.
    Ref<qvFontBase> m_defaultAssignedFont;
    float m_defaultAssignedFontTextScale = 0;
    // The language the font was last chosen for. Invalidate compares it with the current one.
    StringTableManagerTombrelSupportedLanguages m_cachedLanguage{};
    // The size at creation, whose height is the reference for scaling the text.
    Vector2 m_startSize;
    // Holds the text apart from m_renderData, which carries the material of the button's atlas.
    Ref<qvRenderData> m_textRenderData;
};
