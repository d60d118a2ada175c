#include "guikit/qvButton.h"

#include "guikit/qvFontBase.h"
#include "guikit/qvRenderData.h"

CLASS(qvButton, qvInteractiveBase, text, font, pressedSprite, state, group, textPixelOffset, hoverTextPixelOffset,
      downTextPixelOffset, textAlign, vertAlign, normalColor, hoverColor, pressedColor, focusColor, textColor,
      hoverText, pressedText, focusText, disabledText, textScale, textScaleMode, wordWrap, padding, textShadow,
      shadowColor, shadowOffset, autoSize, clickWhenSpacePressed, forceUpperCase, manualStateControl);

void qvButton::SimulateClick() {
    OnClick(New<qvMouseEventArgs>(this, qvMouseButtons::Left, 1, Ray(), Vector2(), 0.0f));
}

void qvButton::SetState(ButtonState value) { NotBuiltYet(); }
void qvButton::ForceState(ButtonState newState) { NotBuiltYet(); }
void qvButton::SetText(const std::string& value) { NotBuiltYet(); }
void qvButton::ModifyLocalizedText(const std::string& value) { NotBuiltYet(); }
void qvButton::CheckFontsForLanguage() { NotBuiltYet(); }
float qvButton::GetAutosizeWidth() { return NotBuiltYet(); }
void qvButton::SetFont(qvFontBase* value) { NotBuiltYet(); }
void qvButton::SetTextScale(float value) { NotBuiltYet(); }
void qvButton::SetAutoSize(bool value) { NotBuiltYet(); }
std::vector<Ref<qvRenderData>> qvButton::RenderMultiple() { return NotBuiltYet(); }
void qvButton::UpdateFontInfo() { NotBuiltYet(); }
void qvButton::OnButtonStateChanged(ButtonState value) { NotBuiltYet(); }
