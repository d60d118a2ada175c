/*
 * Puts the HUD's gun or item box where its touch button is. OnChanged keeps the button's offset on
 * the screen, turns it into parts of the picture and hands these to the box, so the two agree
 * although they count in different units. Enabled links stand in allLinks, which SyncAllPositions
 * goes through; enabling a link also places its box at once.
 */
#include "ui/QVGuiPositionLink.h"

#include "combat/guns/Gun.h"
#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Display.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/math/Mathf.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "run/GameManager.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIItemController.h"
#include "ui/GameUIRoot.h"

CLASS(QVGuiPositionLink, Component, linkGUIType, thisButton);
ANSWER(Hud::PlaceCards, QVGuiPositionLink::SyncAllPositions);

void QVGuiPositionLink::WhenCreated() { lastCorrectScreenSize = {Display::Width(), Display::Height()}; }
void QVGuiPositionLink::WhenEnabled() {
    OnChanged();
    allLinks.push_back(this);
}
void QVGuiPositionLink::WhenDisabled() { std::erase(allLinks, this); }

void QVGuiPositionLink::SyncAllPositions() {
    // The copy keeps the loop valid if a link is enabled or disabled meanwhile. An error in one
    // link is logged, and the others still get their turn.
    for (const Ref<QVGuiPositionLink>& link : std::vector(allLinks)) {
        try {
            link->OnChanged();
        } catch (const std::exception& error) {
            Log::Error("Sync QVGUI Position for {0} failed. {1}", link->Name(), error.what());
        }
    }
}

void QVGuiPositionLink::OnChanged() {
    // The number of shots stands below a gun's box.
    const float marginPart = linkGUIType == Type::WeaponBox ? 0.13f : 0.08f;
    GameUIRoot* hud = GameUIRoot::Instance();
    if (!hud || (GameManager::IsLocalCoop() && !hud->HasRoomForFingers())) return;
    // A screen that isn't wider than high leaves the last wide size in force.
    if (Display::Height() < Display::Width()) lastCorrectScreenSize = {Display::Width(), Display::Height()};
    const Vector2 screen = lastCorrectScreenSize.ToVector2();
    // For fingers the picture hangs from the screen's upper edge. Wherever else it is, the box has its place in it.
    const float height = OrvikCameraUtility::GetRect().height * screen.y, margin = marginPart * screen.y;
    // Here y counts from the lower edge. With 1080 pixels, a camera height of 0.9 and a margin
    // part of 0.08, the button stays between 194.4 and 993.6.
    const Vector2 offset = KeepOnScreen(screen.y - height + margin, screen.y - margin);

    // Where the button is, as parts of the picture from its upper left corner.
    const bool isGun = linkGUIType == Type::WeaponBox;
    // A gun's offset counts from the right edge, so -192 on a width of 1920 gives 0.9.
    const Vector2 part((offset.x + (isGun ? screen.x : 0)) / screen.x, (screen.y - offset.y) / height);
    if (isGun) {
        if (GameUIAmmoController* guns = hud->GetAmmoControllerForPlayerID(0)) PlaceWeaponBox(*guns, part);
    } else if (GameUIItemController* items = hud->itemControllers.empty() ? nullptr : hud->itemControllers[0].Get()) {
        qvControl& box = *items->ItemBoxSprite;
        const Vector2 place = PlaceInPanel(*items, box, part);
        items->PlaceBox({place.x, place.y, box.RelativePosition().z});
    }
}

Vector2 QVGuiPositionLink::KeepOnScreen(float lowest, float highest) const {
    Vector2 offset = thisButton->Offset();
    const float y = Mathf::Clamp(offset.y, lowest, highest);
    // A button already in range isn't touched; only a moved one is switched off and on.
    if (y == offset.y) return offset;
    offset.y = y;
    thisButton->SetOffset(offset);
    thisButton->SetEnabled(false);
    thisButton->SetEnabled(true);
    return offset;
}

// On narrow screens the panel is narrower than the picture.
Vector2 QVGuiPositionLink::PlaceInPanel(const Component& panel, const qvControl& box, Vector2 part) {
    auto* shown = panel.GetComponent<qvPanel>();
    qvGUIManager* manager = shown->GetManager();
    if (!manager) return part * shown->size - box.size / 2;
    // Half the box's size is taken off so that its middle meets the point. Part (0.9, 0.5) of 1920
    // by 1080, a panel at (160, 0) and a box of 100 by 100 give (1518, 490).
    return part * manager->GetScreenSize() - Vector2(shown->RelativePosition()) - box.size / 2;
}

void QVGuiPositionLink::PlaceWeaponBox(GameUIAmmoController& guns, Vector2 part) {
    qvControl& box = *guns.GunBoxSprite;
    const std::array<qvControl*, 3> others = {guns.GunAmmoCountLabel, guns.BtnLeftArrow, guns.BtnRightArrow};
    // Measured once, before the box is first moved here, and used for every later placing, so the
    // distances can't drift.
    if (extraOffsets.empty())
        for (qvControl* other : others) extraOffsets.push_back(other->RelativePosition() - box.RelativePosition());
    const Vector2 corner = PlaceInPanel(guns, box, part);
    const Vector3 place(corner.x, corner.y, box.RelativePosition().z);
    box.SetRelativePosition(place);
    // What stands on the box itself goes with it.
    for (size_t i = 0; i < others.size(); ++i)
        if (others[i]->Parent() != &box) others[i]->SetRelativePosition(place + extraOffsets[i]);
}
