#include "guikit/qvLabel.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvRenderData.h"

CLASS(qvLabel, qvControl, text, atlas, font, backgroundSprite, backgroundColor, padding, autoSize, autoHeight, wordWrap,
      align, vertAlign, textScale, textScaleMode, charSpacing, processMarkup, colorizeSymbols, enableGradient,
      bottomColor, outline, outlineWidth, outlineColor, shadow, shadowColor, shadowOffset, tabSize, tabStops,
      PerCharacterOffset, Glitchy, PreventFontChanges, MaintainJapaneseFont, MaintainKoreanFont, MaintainRussianFont);

void qvLabel::SetText(const std::string& value) { NotBuiltYet(); }
void qvLabel::ModifyLocalizedText(const std::string& value) { NotBuiltYet(); }
void qvLabel::OnTextChanged() { NotBuiltYet(); }
void qvLabel::CheckFontsForLanguage() { NotBuiltYet(); }
float qvLabel::GetAutosizeWidth() { return NotBuiltYet(); }
void qvLabel::SetFont(qvFontBase* value) { NotBuiltYet(); }
void qvLabel::SetAutoSize(bool value) { NotBuiltYet(); }
void qvLabel::SetAutoHeight(bool value) { NotBuiltYet(); }
void qvLabel::SetTextScale(float value) { NotBuiltYet(); }
std::vector<Ref<qvRenderData>> qvLabel::RenderMultiple() { return NotBuiltYet(); }
void qvLabel::UpdateFontInfo() { NotBuiltYet(); }
