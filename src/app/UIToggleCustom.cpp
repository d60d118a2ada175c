#include "app/UIToggleCustom.h"

#include "engine/widgets/Label.h"

CLASS(UIToggleCustom, UIElementBase, m_InavctiveGo, m_ActiveGo, m_TextInactive, m_TextActive, m_IsInGroup, m_Data);

void UIToggleCustom::SetIsOn(bool value) { NotBuiltYet(); }
void UIToggleCustom::SetText(const std::string& text) { NotBuiltYet(); }
void UIToggleCustom::RefreshUI() { NotBuiltYet(); }
void UIToggleCustom::OnPointerClick(const PointerEvent& event) { NotBuiltYet(); }
