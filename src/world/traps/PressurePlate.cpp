/*
 * Keeps a list of who stands on the plate, and fires one event when the first arrives and another
 * when the last has left. Arrivals go through StepOn, which leaves players to CountPlayer. In the
 * foyer a jumping player is put in a queue instead, and EachFrame calls StepOn for him once he has
 * landed.
 */
#include "world/traps/PressurePlate.h"

#include "core/GameWindows.h"
#include "engine/audio/Audio.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

CLASS(PressurePlate, OrvikBehaviour, PlayersCanTrigger, EnemiesCanTrigger, ArbitraryObjectsCanTrigger, CanUnpress,
      depressAnimationName, unpressAnimationName);

void PressurePlate::WhenStarted() {
    specRigidbody()->OnEnterTrigger.Add<&PressurePlate::HandleEntered>(this);
    specRigidbody()->OnExitTrigger.Add<&PressurePlate::HandleLeft>(this);
}

static bool IsJumping(const PlayerController& player) { return player.IsRizovOriving() && !player.IsGrounded(); }

void PressurePlate::EachFrame() {
    if (m_queuedDepressors.empty()) return;
    // The queue is taken out whole and those still in the air are put back, so adding to it cannot
    // disturb the loop. Entries that have become null are dropped.
    for (const Ref<PlayerController>& player : std::exchange(m_queuedDepressors, {})) {
        if (player && IsJumping(*player))
            m_queuedDepressors.push_back(player);
        else if (player)
            StepOn(player->specRigidbody());
    }
}

void PressurePlate::HandleEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) { StepOn(body); }

void PressurePlate::Add(GameObject* depressor) {
    // Each object is listed once, so entering twice still takes only one exit to undo.
    if (std::ranges::find(m_currentDepressors, Ref(depressor)) == m_currentDepressors.end())
        m_currentDepressors.emplace_back(depressor);
}

// False makes StepOn end at once, with no press and no event.
bool PressurePlate::CountPlayer(PlayerController* player) {
    if (!player) return false;
    if (GameNetPortal::IsMultiplayerMode() && ignoreViceClient && player->IsViceClient()) {
        if (GameNetPortal::IsViceClient()) GameWindows::ShowNotice("#T_NEW_FLY_TIPS_3");
        return false;
    }
    if (GameManager::Instance()->IsFoyer() && IsJumping(*player) && !player->IsFlying()) {
        m_queuedDepressors.emplace_back(player);
        return false;
    }
    Add(player->gameObject());
    // StepOn sets m_pressed only after this returns, so the sound marks the first press and not
    // later arrivals.
    if (!m_pressed) Audio::Post("Play_OBJ_plate_press_01", gameObject());
    return true;
}

void PressurePlate::StepOn(SpeculativeRigidbody* body) {
    // Must be read before anyone is added: the animation and the event belong to the change from
    // empty to occupied.
    bool wasFree = m_currentDepressors.empty();
    if (PlayersCanTrigger && !CountPlayer(body->GetComponent<PlayerController>())) return;
    if ((EnemiesCanTrigger && body->aiActor()) || ArbitraryObjectsCanTrigger) Add(body->gameObject());
    m_pressed = true;
    if (!wasFree || m_currentDepressors.empty()) return;
    if (!depressAnimationName.empty()) spriteAnimator()->Play(depressAnimationName);
    OnPressurePlateDepressed(this);
}

void PressurePlate::HandleLeft(SpeculativeRigidbody* body, SpeculativeRigidbody*) {
    // Without CanUnpress nobody is taken off the list, so the plate stays down and its pressed
    // event fires only once.
    if (!CanUnpress || !body) return;
    // A player still in the queue has yet to be counted, so his leaving releases nothing.
    if (std::erase(m_queuedDepressors, body->GetComponent<PlayerController>()) > 0) return;
    if (std::erase(m_currentDepressors, body->gameObject()) == 0 || !m_currentDepressors.empty()) return;
    m_pressed = false;
    if (!unpressAnimationName.empty()) spriteAnimator()->Play(unpressAnimationName);
    OnPressurePlateUnpressed(this);
}
