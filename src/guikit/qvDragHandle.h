#pragma once
#include "guikit/qvControl.h"

// A strip by which players move the control that holds it.
class qvDragHandle : public qvControl {
public:
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseUp(qvMouseEventArgs* args) override;
    void WhenStarted() override;

private:
    Vector3 m_lastPosition;  // where it is held, in the world
};
