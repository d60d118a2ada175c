#pragma once
#include "engine/Core.h"
#include "engine/input/InputControlType.h"
#include "engine/input/KeyCode.h"
#include "engine/widgets/PointerEvents.h"

class Image;
class Label;
struct IPlayerInteractable;

// The button that gives the item to the other player when it is held long enough.
class ShareItem : public Component, public IPointerPress {
public:
    Ref<Image> bar;               // fills while it is held
    KeyCode key = KeyCode::None;  // does the same, and so does a pad's button
    InputControlType button = InputControlType::None;
    Ref<Label> howTo;          // names it
    bool IsNeedShare = false;  // it was, until the next frame

    void OnPointerDown(const PointerEvent& event) override { SetIsDown(true); }
    void OnPointerUp(const PointerEvent& event) override;
    void EachFrame() override;
    void WhenEnabled() override;
    void WhenDisabled() override { isDown = false; }
    // What is held now was pressed for something else.
    void ForgetPress();

private:
    void SetIsDown(bool value);
    bool IsButtonHeld() const;
    void FollowButton();

    InterfaceRef<IPlayerInteractable> m_offered;  // what he stood before when he pressed it
    bool isDown = false;
    bool isShare = false;  // once a press
    bool m_isButtonHeld = false;
};
