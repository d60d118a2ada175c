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
    bool m_IsOn = false;
    int m_Data = 0;
    Event<void(int data, bool isOn)> onValueChange;

    bool IsOn() const { return m_IsOn; }
    void SetIsOn(bool value);
    void TurnOn() { SetIsOn(true); }
    void SetText(const std::string& text);
    void RefreshUI();
    int Data() const { return m_Data; }
    void SetData(int data) { m_Data = data; }
    void OnAwake() override { RefreshUI(); }
    void OnPointerClick(const PointerEvent& event) override;
};
