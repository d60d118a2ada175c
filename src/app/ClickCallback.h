#pragma once
#include "engine/Core.h"
#include "engine/widgets/PointerEvents.h"

// Tells of presses, and of clicks during which the finger stayed where it was.
class ClickCallback : public Component, public IPointerPress, public IPointerClick {
public:
    std::function<void()> PointDownCallback;
    std::function<void()> PointClickCallback;

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    Vector2 m_startPos;
    bool m_isClick = false;
};
