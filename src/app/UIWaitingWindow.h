#pragma once
#include "app/UIWindowBase.h"

class Button;
class Image;
class Label;
class Sprite;

// The base of windows that cover everything else while something isn't there yet. A mark turns in them.
class UITurningWindow : public UIWindowBase {
public:
    Ref<Transform> m_LoadingTrans;
    float m_TurnSpeed = -1;  // in degrees a frame

    UIGroupId GroupId() const override { return UIGroupId::Cover; }
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;

    void StartTurnRound() { m_IsTurning = true; }
    void StopTurnRound() { m_IsTurning = false; }

protected:
    bool m_IsTurning = false;
};

// Keeps players from everything else while the game waits for a server.
class UIWaitingWindow : public UITurningWindow {
public:
    Ref<Label> reason;  // for those who wait long
    Ref<Button> back;   // for those who needn't

    UIWindowId WindowId() const override { return UIWindowId::Waiting; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;
    OverlayClaims Claims() const override { return {.heroes = IsNeedFocus, .thumbs = OverlayThumbs::Locked}; }

private:
    void OfferWayBack(bool isOffered);

    float m_time = 0;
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
