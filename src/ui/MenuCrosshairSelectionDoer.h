#pragma once
#include "core/IntVector2.h"
#include "core/TimeInvariantBehaviour.h"

class qvControl;
class qvFocusEventArgs;
class qvMouseEventArgs;

// Frames the control that has the focus between two parts of a crosshair, which glide on to the next one.
class MenuCrosshairSelectionDoer : public TimeInvariantBehaviour {
public:
    Ref<qvControl> controlToPlace;              // a template
    Ref<qvControl> targetControlToEncrosshair;  // in place of the component's own
    IntVector2 leftCrosshairPixelOffset;
    IntVector2 rightCrosshairPixelOffset;

    qvControl* CrosshairControl() const {
        return targetControlToEncrosshair ? targetControlToEncrosshair.Get() : m_control.Get();
    }
    void CreateOwnedControls();
    void ClearExtantControls();

    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDisabled() override;

private:
    void HandleMouseEnter(qvControl* control, qvMouseEventArgs* args);
    void HandleGotFocus(qvControl* control, qvFocusEventArgs* args);
    void HandleLostFocus(qvControl* control, qvFocusEventArgs* args);
    void DifferentControlSelected(qvControl* newControl);
    Routine HandleLerpyDerpy(Ref<MenuCrosshairSelectionDoer> target);
    using Places = std::array<Vector3, 2>;
    // Beside the control; the distance is in units.
    Places PlacesAround(float distance) const;
    void Place();

    std::vector<Ref<qvControl>> m_extantControls;  // the left one and the right one
    Ref<qvControl> m_control;
    bool m_suppressed = false;
};
