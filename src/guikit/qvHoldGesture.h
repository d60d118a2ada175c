#pragma once
#include "guikit/qvGestureBase.h"

// A long press in one place.
class qvHoldGesture : public qvGestureBase {
public:
    Event<qvGestureEventHandler<qvHoldGesture>> HoldGestureStart, HoldGestureEnd;

    float minTime = 0.75f;
    float maxDistance = 25;

    float MinimumTime() const { return minTime; }
    void SetMinimumTime(float value) { minTime = value; }
    float MaximumDistance() const { return maxDistance; }
    void SetMaximumDistance(float value) { maxDistance = value; }
    // 0 unless it is held now.
    float HoldLength() const;

    void OnMouseDown(qvControl* source, qvMouseEventArgs* args);
    void OnMouseMove(qvControl* source, qvMouseEventArgs* args);
    void OnMouseUp(qvControl* source, qvMouseEventArgs* args);
    void OnMultiTouch(qvControl* source, qvTouchEventArgs* args);
    void EachFrame() override;

private:
    // What has begun is over; what hasn't will not come.
    void GiveUp();
};
