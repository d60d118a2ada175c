/*
 * Ties a window's life to the level beneath it: while the component is enabled it listens for two
 * events, and either one closes the window through UIWindowBase::Close. Enabling and disabling
 * walk the same list of ids, so every subscription is taken back.
 */
#include "app/UILevelWindowBase.h"

#include "app/GameEntry.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(UILevelWindowBase, UIWindowBase);

// An id added here also closes the window, but the log line in OnCloseUIEvent names everything
// other than LoadNextLevel as BeforeHideUiRoot.
static constexpr int kClosingEvents[] = {LoadNextLevelEvent::EvtId, BeforeHideUiRootEvent::EvtId};

void UILevelWindowBase::WhenEnabled() {
    if (EventComponent* events = GameEntry::Event())
        for (int id : kClosingEvents) events->Subscribe<&UILevelWindowBase::OnCloseUIEvent>(id, this);
}

void UILevelWindowBase::WhenDisabled() {
    if (EventComponent* events = GameEntry::Event())
        for (int id : kClosingEvents) events->Unsubscribe<&UILevelWindowBase::OnCloseUIEvent>(id, this);
}

void UILevelWindowBase::OnCloseUIEvent(Object*, EventBase* event) {
    Log::Message("[执行{0}事件]关闭 {1}",
                 event->Id() == LoadNextLevelEvent::EvtId ? "LoadNextLevel" : "BeforeHideUiRoot", Name());
    Close();
}

bool UILevelWindowBase::GivesWayToSpeech() {
    // With no hero at the screen the answer is false, so the window keeps its place.
    const PlayerController* hero = OrvikInput::PlayerAtScreen();
    return hero && hero->IsTalking && AimDevice::UsesFingers();
}
