#pragma once
#include "core/IntVector2.h"

class GameUIAmmoController;
class TouchButtonControl;
class qvControl;

ENUM(QVGuiPositionLinkType, WeaponBox = 0, ItemBox = 1);

// Keeps the HUD's gun or item box under its touch button, wherever the player has moved that. The button's offset is in
// pixels: that of the gun from the lower right corner, that of the item from the lower left one.
class QVGuiPositionLink : public Component {
public:
    using Type = QVGuiPositionLinkType;

    Type linkGUIType = Type::WeaponBox;
    Ref<TouchButtonControl> thisButton;

    static void SyncAllPositions();
    void OnChanged();

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    Vector2 KeepOnScreen(float lowest, float highest) const;
    void PlaceWeaponBox(GameUIAmmoController& guns, Vector2 part);
    static Vector2 PlaceInPanel(const Component& panel, const qvControl& box, Vector2 part);

    static inline std::vector<Ref<QVGuiPositionLink>> allLinks;
    IntVector2 lastCorrectScreenSize;   // when the phone was last held across
    std::vector<Vector3> extraOffsets;  // of what stands around the gun's box
};
