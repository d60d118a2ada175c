/*
 * Holds an effect at its starting local place above a player, raises it while the reload bar shows
 * an ailment and despawns it when the player is dead.
 */
#include "world/effects/SmartOverheadVFXController.h"

#include "actors/HealthHaver.h"
#include "core/shown/PlayerSignals.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "world/SpawnManager.h"

CLASS(SmartOverheadVFXController, OrvikBehaviour, offset);

void SmartOverheadVFXController::Initialize(PlayerController* attachTarget, Vector3 unusedOffset) {
    m_attachedPlayer = attachTarget;
    m_playerInitialized = true;
    // Rounds down to sixteenths: 0.3 becomes 0.25.
    m_originalOffset = QuantizeFloor(transform()->LocalPosition(), 0.0625f);
}

void SmartOverheadVFXController::EachFrame() {
    if (!m_playerInitialized || !m_attachedPlayer) return;
    if (m_attachedPlayer->healthHaver()->IsDead()) {
        SpawnManager::Despawn(gameObject());
        return;
    }
    constexpr Vector3 kAboveBars(0, 1.25f, 0);
    // Computed from the original each time, so the offset does not add up over frames.
    transform()->SetLocalPosition(m_originalOffset + offset +
                                  (ReloadBar::ShowsAilment(m_attachedPlayer) ? kAboveBars : Vector3()));
}

void SmartOverheadVFXController::OnDespawned() {
    // Until Initialize is called again, EachFrame does nothing.
    m_attachedPlayer = nullptr;
    m_playerInitialized = false;
    m_originalOffset = {};
}
