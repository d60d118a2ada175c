#include "text/TextBoxManager.h"

CLASS(TextBoxManager, Component, boxSprite, textMesh, continueTextMesh, additionalPaddingLeft, additionalPaddingRight,
      additionalPaddingTop, additionalPaddingBottom, continuePaddingRight, continuePaddingBottom, fitToScreen,
      textColor);

void TextBoxManager::ShowTextBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                 const std::string& audioTag, bool instant, BoxSlideOrientation slideOrientation,
                                 bool showContinueText, bool useAlienLanguage) {
    NotBuiltYet();
}
void TextBoxManager::ShowThoughtBubble(Vector3 worldPosition, Transform* parent, float duration,
                                       const std::string& text, bool instant, bool showContinueText,
                                       const std::string& overrideAudioTag) {
    NotBuiltYet();
}
void TextBoxManager::ShowInfoBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                 bool instant, bool showContinueText) {
    NotBuiltYet();
}
void TextBoxManager::ShowLetterBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                   bool instant, bool showContinueText) {
    NotBuiltYet();
}
void TextBoxManager::ShowStoneTablet(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                     bool instant, bool showContinueText) {
    NotBuiltYet();
}
void TextBoxManager::ShowWoodPanel(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                   bool instant, bool showContinueText) {
    NotBuiltYet();
}
void TextBoxManager::ShowNote(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                              bool instant, bool showContinueText) {
    NotBuiltYet();
}
bool TextBoxManager::HasTextBox(Transform* parent) { return NotBuiltYet(); }
void TextBoxManager::ClearTextBox(Transform* parent) { NotBuiltYet(); }
void TextBoxManager::ClearTextBoxImmediate(Transform* parent) { NotBuiltYet(); }
bool TextBoxManager::TextBoxCanBeAdvanced(Transform* parent) { return NotBuiltYet(); }
void TextBoxManager::AdvanceTextBox(Transform* parent) { NotBuiltYet(); }
int TextBoxManager::ExtantTextBoxCount() { return NotBuiltYet(); }
bool TextBoxManager::ExtantTextBoxVisible() { return NotBuiltYet(); }
void TextBoxManager::ClearPerLevelData() { NotBuiltYet(); }
float TextBoxManager::GetEstimatedReadingTime(const std::string& text) { return NotBuiltYet(); }
float TextBoxManager::ZombieBoxMultiplier() {
    NotBuiltYet();
    return 1;
}
