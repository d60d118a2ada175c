/*
 * Runs the touch screen's buttons for the active item and for sharing. Each frame puts the share
 * button in its place, then works out which item a press would use, and shows or hides the item's
 * button to match. Clicks only pass a wish on to the player or the ship. The positions are kept as
 * parts of the parent's size, written by SetUseItemBtnPos and read back by PlaceOfItem. The player
 * is looked up anew at each use and may be null.
 */
#include "input/UseItemAndShareBtn.h"

#include "core/GameWindows.h"
#include "core/OrvikCameraUtility.h"
#include "engine/anim/Tween.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Sprite.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "input/AimDevice.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/ShareItem.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "player/PlayerSpaceshipController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"

CLASS(UseItemAndShareBtn, Component, useItemNode, useItemBtn, changeItemBtn, useItemBtnIcon, shareBtn);

static PlayerController* Player() { return OrvikInput::PlayerAtScreen(); }

void UseItemAndShareBtn::WhenCreated() {
    s_instance = this;
    useItemBtn->OnClick.Add<&UseItemAndShareBtn::OnUseItemBtnClick>(this);
    changeItemBtn->OnClick.Add<&UseItemAndShareBtn::OnChangeItemBtnClick>(this);
    canvasGroup = GetComponent<CanvasGroup>();
    // SetAlpha needs a group to fade the buttons as one, so one is added where the object has
    // none.
    if (!canvasGroup) canvasGroup = gameObject()->AddComponent<CanvasGroup>();
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->JoinItemButtons();  // they may have come first
    gameObject()->SetActive(DataCenterComponent::IsNeedShareBtn);
}

// The item that a press would use now; nothing when there is none, or nobody uses his fingers.
static std::optional<int> UsableItem() {
    constexpr int kRockets = 2021;  // a box of them, for a ship's missiles
    PlayerController* player = AimDevice::UsesFingers() ? Player() : nullptr;
    if (!player || player->IsTalking || GameManager::Instance()->IsFoyer()) return {};
    // Comes before the look at the current item, because a ship's button stands for its missiles
    // and needs no item.
    if (As<PlayerSpaceshipController>(player)) return kRockets;
    PlayerItem* item = player->CurrentItem();
    if (!item || !item->CanBeUsed(player) || !item->AnswersPress()) return {};
    return item->PickupObjectId;
}

void UseItemAndShareBtn::EachFrame() {
    // Has to come before the early return below, as the share button keeps its place even when no
    // item can be used.
    PlaceShareBtn();
    const std::optional<int> item = UsableItem();
    useItemNode->gameObject()->SetActive(item.has_value());
    if (!item) return;
    useItemBtnIcon->SetSprite(GameWindows::IconOf(*item));
    // Player() isn't null here, since UsableItem gives a value only when there is a player. With a
    // single item there is nothing to change to.
    changeItemBtn->gameObject()->SetActive(Player()->activeItems.size() > 1);
}

std::optional<Rect> UseItemAndShareBtn::PlaceOfItem() const {
    if (!useItemNode->gameObject()->IsActive()) return {};
    const Vector2 window = useItemNode->ParentRect()->Size(), size = useItemNode->Size();
    const Vector2 part(size.x / window.x, size.y / window.y);
    // The anchor marks the button's middle, so half its size is taken off to get the corner. In a
    // parent of 1000 by 500, a button of 100 by 100 is 0.1 by 0.2; anchored at 0.8, 0.3 it starts
    // at 0.75, 0.2.
    return Rect(useItemNode->anchorMin - part / 2, part);
}

void UseItemAndShareBtn::SetShareBtnShow(bool isShow) { shareBtn->gameObject()->SetActive(isShow); }

// Among what thumbs press on the touch screen, which doesn't grow with windows.
void UseItemAndShareBtn::PlaceShareBtn() const {
    const InputManagerEx* controls = InputManagerEx::Instance();
    if (!controls || !controls->ShareItem->IsActive()) return;
    // Two steps, because the control is drawn by the touch camera: first to pixels on the screen,
    // then to a part of the game's view, which can serve as an anchor.
    const Vector2 pixel(controls->TouchCamera->WorldToScreen(controls->ShareItem->WorldRect().Center()));
    const Vector2 place = OrvikCameraUtility::ConvertScreenToGameViewport(pixel);
    auto* rect = shareBtn->GetComponent<LayoutRect>();
    rect->SetAnchors(place, place);
    rect->SetAnchoredPosition({});
}

void UseItemAndShareBtn::OnUseItemBtnClick() {
    PlayerController* player = Player();
    if (!player) return;
    // Only sets a flag, and leaves the use itself to the controller. A ship has a flag of its own,
    // so it must be asked for first.
    if (auto* ship = As<PlayerSpaceshipController>(player))
        ship->UseShipItemButtonClicked = true;
    else
        player->UseItemButtonClicked = true;
}

void UseItemAndShareBtn::OnChangeItemBtnClick() {
    if (!Player()) return;
    Player()->ChangeItem(1);
    Transform* icon = useItemBtnIcon->transform();
    Tween::StopAllOf(icon);
    // A tween that was stopped halfway may leave the icon enlarged, and quick presses would then
    // start from the wrong size.
    icon->SetLocalScale(Vector3::One());
    Tween::InTurn({Tween::ScaleTo(icon, Vector3::One() * 1.1f, 0.2f), Tween::ScaleTo(icon, Vector3::One(), 0.2f)})
        ->SetOwner(icon);
}

void UseItemAndShareBtn::SetAlpha(float alpha) {
    if (!canvasGroup) return;
    canvasGroup->SetAlpha(alpha);
    // Buttons that have faded out entirely must not take presses; at any alpha above 0 they still
    // do.
    canvasGroup->SetInteractable(alpha > 0);
}

void UseItemAndShareBtn::SetUseItemBtnPos(float pos_x, float pos_y) {
    // Both anchors share one point, so the button keeps its own size and is only moved. The zero
    // offset below puts it exactly there.
    useItemNode->SetAnchors({pos_x, pos_y}, {pos_x, pos_y});  // the window may have no size yet
    useItemNode->SetAnchoredPosition({});
}
