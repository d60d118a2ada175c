#pragma once
#include "app/UIWindowBase.h"

class CanvasGroup;
class Label;

// A line that tells players what to do, hidden while the game is paused. Opened with the key of its text, without "#".
class UIShowTips : public UIWindowBase {
public:
    Ref<CanvasGroup> canvas;
    Ref<Label> m_TextTip;

    UIWindowId WindowId() const override { return UIWindowId::ShowTipsPanel; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
};
