/*
 * Keeps the state of a switch and shows it by swapping two sets of objects. Clicks and TurnOn both
 * go through SetIsOn, which tells listeners only of a real change but refreshes the widgets each
 * time.
 */
#include "app/UIToggleCustom.h"

#include "engine/widgets/Label.h"

CLASS(UIToggleCustom, UIElementBase, m_InavctiveGo, m_ActiveGo, m_TextInactive, m_TextActive, m_IsInGroup, m_IsOn,
      m_Data);

void UIToggleCustom::SetIsOn(bool value) {
    // The new value is stored before listeners run, so IsOn already gives it to them, while the
    // widgets still show the old one.
    if (std::exchange(m_IsOn, value) != value) onValueChange(m_Data, value);
    RefreshUI();
}

void UIToggleCustom::SetText(const std::string& text) {
    for (Label* label : {m_TextInactive.Get(), m_TextActive.Get()})
        if (label) label->SetText(text);
}

void UIToggleCustom::RefreshUI() {
    if (m_ActiveGo) m_ActiveGo->SetActive(m_IsOn);
    if (m_InavctiveGo) m_InavctiveGo->SetActive(!m_IsOn);
    if (m_TextActive) m_TextActive->gameObject()->SetActive(m_IsOn);
    if (m_TextInactive) m_TextInactive->gameObject()->SetActive(!m_IsOn);
}

// In a group a click can only turn on: pressing the one that is on leaves it on and calls no
// listener.
void UIToggleCustom::OnPointerClick(const PointerEvent&) { SetIsOn(m_IsInGroup || !m_IsOn); }
