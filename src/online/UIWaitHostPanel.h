#pragma once
#include "app/UIWindowBase.h"

class Label;

// Keeps players from everything else while they wait for the host, for at most so many seconds as it is opened with.
class UIWaitHostPanel : public UIWindowBase {
public:
    Ref<Transform> m_LoadingTrans;
    Ref<Label> tips, timeShow;
    float m_TurnSpeed = -1;  // in degrees a frame

    UIWindowId WindowId() const override { return UIWindowId::WaitHostPanel; }
    UIGroupId GroupId() const override { return UIGroupId::Cover; }
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;

    // It turns and counts down, or stands still.
    void StartTurnRound() { m_IsTurning = true; }
    void StopTurnRound() { m_IsTurning = false; }

private:
    bool m_IsTurning = false;
    float time = 0;  // that is left
};
