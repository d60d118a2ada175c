#pragma once
#include "app/UIWaitingWindow.h"

class Label;

// Keeps players from everything else while they wait for the host, for at most so many seconds as it is opened with.
class UIWaitHostPanel : public UITurningWindow {
public:
    Ref<Label> tips, timeShow;

    UIWindowId WindowId() const override { return UIWindowId::WaitHostPanel; }
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;

private:
    float time = 0;  // that is left
};
