#pragma once
#include "engine/Core.h"
#include "engine/widgets/PointerEvents.h"

class Image;
struct IPlayerInteractable;

// The button that gives the item to the other player when it is held long enough.
class ShareItem : public Component, public IPointerPress {
public:
    Ref<Image> bar;            // fills while it is held
    bool IsNeedShare = false;  // it was, until the next frame

    void OnPointerDown(const PointerEvent& event) override { SetIsDown(true); }
    void OnPointerUp(const PointerEvent& event) override;
    void EachFrame() override;

private:
    void SetIsDown(bool value);

    InterfaceRef<IPlayerInteractable> m_offered;  // what he stood before when he pressed it
    bool isDown = false;
    bool isShare = false;  // once a press
};
