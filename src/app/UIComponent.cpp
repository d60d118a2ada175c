#include "app/UIComponent.h"

CLASS(UIComponent, Component);

void UIComponent::CloseWindow(UIWindowId) { NotBuiltYet(); }

bool UIComponent::HasPopWindowOpened() const { return NotBuiltYet(); }

Material* UIComponent::GetUIGreyMaterial() const { return NotBuiltYet(); }

Material* UIComponent::GetOtherUIGreyMaterial() const { return NotBuiltYet(); }
