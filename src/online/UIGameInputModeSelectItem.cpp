/*
 * Draws two kinds of touch-setting widgets and tells the window about clicks on them. An option
 * flips between two sides and reports each flip, while SetSelectState only redraws it. A card
 * reports whenever its state really changes, also when code and not a click sets it.
 */
#include "online/UIGameInputModeSelectItem.h"

#include "app/FilmPlayer.h"
#include "app/TextUtility.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

CLASS(UIGameInputModeOptionItem, UIElementBase, m_TextLeft, m_TextRight, m_StateImg);
CLASS(UIGameInputModeSelectItem, UIElementBase, m_ImgBgContent, m_BgActive, m_PointActive, m_PointInactive, m_TextTitle,
      m_VideoPlayer);

// --- A choice of two ---

void UIGameInputModeOptionItem::SetText(const std::string& left, const std::string& right) {
    m_TextLeft->SetText(left);
    m_TextRight->SetText(right);
}

void UIGameInputModeOptionItem::SetSelectState(int state) {
    // State 0 lights up the left text; other values count as the right one. The image is mirrored
    // by an x scale of -1 for the left side, so one picture serves both.
    m_SelectState = state;
    constexpr float kOutline = 2;
    const bool isLeft = state == 0;
    m_TextLeft->outlineWidth = isLeft ? kOutline : 0;
    m_TextRight->outlineWidth = isLeft ? 0 : kOutline;
    m_TextLeft->SetColor(TextUtility::GetColorByHex(isLeft ? "#FCB604" : "#FFEAC9"));
    m_TextRight->SetColor(TextUtility::GetColorByHex(isLeft ? "#FFEAC9" : "#FCB604"));
    m_StateImg->transform()->SetLocalScale({isLeft ? -1.0f : 1.0f, 1, 1});
}

void UIGameInputModeOptionItem::Flip() {
    SetSelectState(m_SelectState == 0 ? 1 : 0);
    OnValueChange(m_Data, m_SelectState);
}

// --- A card ---

void UIGameInputModeSelectItem::SetData(int data, const std::string& title) {
    m_Data = data;
    m_TextTitle->SetText(title);
}

void UIGameInputModeSelectItem::SetIsOn(bool value) {
    // The new state is stored before the event goes out, so a listener that calls SetIsOn again
    // with the same value sets off no second event.
    if (std::exchange(m_IsOn, value) != value) onValueChange(m_Data, value);
    RefreshUI();
}

void UIGameInputModeSelectItem::RefreshUI() {
    m_BgActive->SetActive(m_IsOn);
    m_PointActive->SetActive(m_IsOn);
    m_PointInactive->SetActive(!m_IsOn);
    m_VideoPlayer->SetIsPlaying(m_IsOn);
    m_TextTitle->SetColor(TextUtility::GetColorByHex(m_IsOn ? "#5C4231" : "#F6EFCE"));
    m_ImgBgContent->SetColor(TextUtility::GetColorByHex(m_IsOn ? "#E3D6B6" : "#795D52"));
}
