#pragma once
#include "app/UIWindowBase.h"

class Image;
class Sprite;

// Keeps players from everything else while the game waits for a server.
class UIWaitingWindow : public UIWindowBase {
public:
    Ref<Transform> m_LoadingTrans;
    float m_TurnSpeed = -1;  // in degrees a frame

    UIWindowId WindowId() const override { return UIWindowId::Waiting; }
    UIGroupId GroupId() const override { return UIGroupId::Cover; }
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;

    void StartTurnRound() { m_IsTurning = true; }
    void StopTurnRound() { m_IsTurning = false; }

private:
    bool m_IsTurning = false;
};

// The dog that is walked meanwhile.
class UIWaitingWalkingDogAnimation : public Component {
public:
    std::vector<Ref<Sprite>> dogSprites;
    Ref<Image> dogImage;
    float timePerFrame = 0.1f;

    void WhenEnabled() override;
    void EachFrame() override;

private:
    void Show(int newIndex);

    int index = 0;
    float timer = 0;
};
