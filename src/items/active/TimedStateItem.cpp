/*
 * Runs a state on the user for a limited time. DoEffect starts HandleDuration on the user, which
 * calls BeginState once, KeepState each frame and at last Finish, which calls EndState. Dropping
 * or destroying the item cuts this short through EndStateNow, unless it is consumable.
 */
#include "items/active/TimedStateItem.h"

#include "core/OrvikTime.h"
#include "engine/scene/Routines.h"
#include "player/PlayerController.h"
#include "world/effects/GlobalSparksDoer.h"

CLASS(TimedStateItem, PlayerItem);

float TimedStateItem::FrameTime() const { return OrvikTime::DeltaTime(); }

void TimedStateItem::DoEffect(PlayerController* user) {
    m_stateUser = user;
    m_stateRoutine = user->StartRoutine(HandleDuration(this));
}

FreeRoutine TimedStateItem::HandleDuration(Ref<TimedStateItem> item) {
    item->m_activeElapsed = 0;
    item->m_activeDuration = item->StateLength();
    item->SetIsCurrentlyActive(true);
    item->BeginState(item->m_stateUser);
    // Also ends when something else clears the active flag. With a duration of 1 and frames of
    // 0.25, KeepState runs four times, the first right after BeginState.
    for (float elapsed = 0; elapsed < item->m_activeDuration && item->m_isCurrentlyActive;) {
        elapsed += item->FrameTime();
        item->m_activeElapsed = elapsed;
        item->KeepState(item->m_stateUser);
        co_await NextFrame();
    }
    item->Finish();
}

void TimedStateItem::GiveOffSparks(const PlayerController* user) const {
    constexpr float kPause = 0.05f, kSize = 0.125f, kLifetime = 0.7f;
    // True about once per pause: with frames of 0.02, an elapsed 0.06 leaves 0.01 and sparks, 0.08
    // leaves 0.03 and does not.
    if (std::fmod(m_activeElapsed, kPause) >= FrameTime()) return;
    const Vector3 middle = user->CenterPosition();
    GlobalSparksDoer::DoRandomParticleBurst(1, middle - Vector3(0.6f, 0.8f), middle + Vector3(0.6f, 0.4f),
                                            Vector3(0, 1.5f), 10, 0.3f, kSize, kLifetime, Color(1, 0.85f, 0.45f),
                                            GlobalSparksDoer::SparksType::SOLID_SPARKLES);
}

void TimedStateItem::Finish() {
    SetIsCurrentlyActive(false);
    if (m_stateUser) EndState(m_stateUser);
    // Clearing both marks the state as ended, so a later EndStateNow returns early.
    m_stateUser = nullptr;
    m_stateRoutine = nullptr;
}

void TimedStateItem::OnPreDrop(PlayerController* user) {
    if (!consumable) EndStateNow();
    PlayerItem::OnPreDrop(user);
}

void TimedStateItem::WhenDestroyed() {
    if (!consumable) EndStateNow();
    PlayerItem::WhenDestroyed();
}

void TimedStateItem::EndStateNow() {
    if (!m_stateRoutine) return;
    // The stopped routine never reaches its own Finish, so it is called here.
    if (m_stateUser) m_stateUser->StopRoutine(m_stateRoutine);
    Finish();
}
