#pragma once
#include "app/UILevelWindowBase.h"

class CanvasGroup;
class UILobbyRightTopGroup;

// Lies over the hub while players walk there, and hides with the touch controls.
class UILobbyWindow : public UILevelWindowBase {
public:
    Ref<CanvasGroup> thisGroup;
    Ref<UILobbyRightTopGroup> m_RightTopGroup;

    bool IsSeen() const;

    UIWindowId WindowId() const override { return UIWindowId::Lobby; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;

private:
    void OnLocalizationChange(Object* sender, EventBase* event);
};
