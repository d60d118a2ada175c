/*
 * Runs an item effect that lasts for a time: DoEffect starts a routine on the user, which calls
 * BeginState once, KeepState each frame and, through Finish, EndState. EndStateNow cuts it short.
 */
#include "items/TimedStateItem.h"

#include "core/OrvikTime.h"
#include "engine/scene/Routines.h"
#include "player/PlayerController.h"

CLASS(TimedStateItem, PlayerItem);

float TimedStateItem::FrameTime() const { return OrvikTime::DeltaTime(); }

void TimedStateItem::DoEffect(PlayerController* user) {
    // Set before the routine starts, because the routine reads it.
    m_stateUser = user;
    m_stateRoutine = user->StartRoutine(HandleDuration(this));
}

FreeRoutine TimedStateItem::HandleDuration(Ref<TimedStateItem> item) {
    item->m_activeElapsed = 0;
    // Time and length are set before the item becomes active, so whatever reacts to that finds
    // them ready.
    item->m_activeDuration = item->StateLength();
    item->SetIsCurrentlyActive(true);
    item->BeginState(item->m_stateUser);
    for (float elapsed = 0; elapsed < item->m_activeDuration && item->m_isCurrentlyActive;) {
        // Time is added before KeepState. With a length of 1 and frames of 0.4 it runs at 0.4, 0.8
        // and 1.2, so the elapsed time can pass the length.
        elapsed += item->FrameTime();
        item->m_activeElapsed = elapsed;
        item->KeepState(item->m_stateUser);
        co_await NextFrame();
    }
    item->Finish();
}

void TimedStateItem::Finish() {
    // The item is already inactive when EndState runs.
    SetIsCurrentlyActive(false);
    if (m_stateUser) EndState(m_stateUser);
    m_stateUser = nullptr;
    m_stateRoutine = nullptr;
}

void TimedStateItem::EndStateNow() {
    if (!m_stateRoutine) return;
    // Stopped first, or the routine would wake up in the next frame and call Finish again.
    if (m_stateUser) m_stateUser->StopRoutine(m_stateRoutine);
    Finish();
}
