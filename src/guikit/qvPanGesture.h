/*
 * Declares a pan gesture whose mouse and touch handlers share one distance threshold and one path
 * for movement.
 */
#pragma once
#include "guikit/qvGestureBase.h"

// A pull with one finger or several.
class qvPanGesture : public qvGestureBase {
public:
    Event<qvGestureEventHandler<qvPanGesture>> PanGestureStart, PanGestureMove, PanGestureEnd;

    // Reaching exactly this distance from StartPosition already starts the pan.
    float minDistance = 25;

    float MinimumDistance() const { return minDistance; }
    void SetMinimumDistance(float value) { minDistance = value; }
    // Since it was told of last.
    Vector2 Delta() const { return m_delta; }

    void OnMouseDown(qvControl* source, qvMouseEventArgs* args);
    void OnMouseMove(qvControl* source, qvMouseEventArgs* args);
    void OnMouseUp(qvControl* source, qvMouseEventArgs* args);
    void OnMultiTouch(qvControl* source, qvTouchEventArgs* args);
    void OnMultiTouchEnd();

private:
    void MoveTo(Vector2 position);
    void endPanGesture();

    Vector2 m_delta;
    // True from the first multi-touch event until OnMultiTouchEnd; it tells a new center to start
    // from apart from one to follow.
    bool m_multiTouchMode = false;
};
