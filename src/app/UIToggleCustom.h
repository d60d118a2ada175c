#pragma once
#include "app/UIElementBase.h"
#include "engine/widgets/PointerEvents.h"

class Label;

// A switch, alone or as one of a group of which one is on. It stands for a number.
class UIToggleCustom : public UIElementBase, public IPointerClick {
public:
    Ref<GameObject> m_InavctiveGo;
    Ref<GameObject> m_ActiveGo;
    Ref<Label> m_TextInactive;
    Ref<Label> m_TextActive;
    bool m_IsInGroup = false;
    int m_Data = 0;
    Event<void(int data, bool isOn)> onValueChange;

    bool IsOn() const { return m_isOn; }
    void SetIsOn(bool value);
    void SetText(const std::string& text);
    void RefreshUI();
    void OnPointerClick(const PointerEvent& event) override;

private:
    bool m_isOn = false;
};
