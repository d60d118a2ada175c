/*
 * Puts the face of the current interaction on the touch button. All changes go through UpdateView,
 * which sets the type, the sprite and the colour together; RecordAndUpdateView and
 * UpdateToRecordView lay another face over it for a while.
 */
#include "input/InputFunctionInteractKeyController.h"

#include "engine/gfx/SpriteRenderer.h"
#include "engine/input/TouchButtonControl.h"
#include "input/InputManagerEx.h"
#include "net/PlayerService.h"

CLASS(InputFunctionInteractKeyController, Component, DefaultGo, TalkGo, Pickup, BuyGo, OpenLock, ReloadButtonControl,
      TouchButtonControl);

void InputFunctionInteractKeyController::RecordAndUpdateView(InputFunctionInteractKeyType type) {
    m_isRecord = true;
    // Must come before UpdateView, which overwrites the current type. Only one face is remembered.
    m_recordKeyType = m_currentKeyType;
    UpdateView(type);
}

void InputFunctionInteractKeyController::UpdateToRecordView() {
    UpdateView(m_recordKeyType);
    m_isRecord = false;
}

void InputFunctionInteractKeyController::UpdateView(InputFunctionInteractKeyType type) {
    m_currentKeyType = type;
    // In the order of the enum's values, which serve as the index: Do is 2 and takes Pickup.
    const Ref<GameObject> faces[] = {DefaultGo, TalkGo, Pickup, BuyGo, OpenLock};
    Sprite* sprite = faces[static_cast<int>(type)]->GetComponent<SpriteRenderer>()->sprite;
    TouchButtonControl->button.SetIdleSprite(sprite);
    TouchButtonControl->button.SetBusySprite(sprite);
    // It lights up as if touched.
    Color color = ReloadButtonControl->button.idleColor;
    // Worked out from the reload button's idle colour each time, so it doesn't add up over several
    // calls.
    if (type != InputFunctionInteractKeyType::Default) color.a = InputManagerEx::GetBusyTransparent(color.a);
    TouchButtonControl->button.SetIdleColor(color);
}

void InputFunctionInteractKeyController::OnNewLevelLoaded() {
    if (PlayerService::SelfPlayerObjectId().empty()) return;
    UpdateDefault();
    InputManagerEx::Instance()->SetShareItemButtonActive(false);
}
