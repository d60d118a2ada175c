#pragma once
#include "guikit/qvGestureBase.h"

// Two fingers that part or close.
class qvResizeGesture : public qvGestureBase {
public:
    Event<qvGestureEventHandler<qvResizeGesture>> ResizeGestureStart, ResizeGestureUpdate, ResizeGestureEnd;

    // How much farther apart they are since it was told of last.
    float SizeDelta() const { return m_sizeDelta; }

    void OnMultiTouch(qvControl* sender, qvTouchEventArgs* args);
    void OnMultiTouchEnd() { endGesture(); }

private:
    void endGesture();
    static bool isResizeMovement(const std::vector<qvTouchInfo>& touches);

    float m_sizeDelta = 0;
    float m_lastDistance = 0;
};
