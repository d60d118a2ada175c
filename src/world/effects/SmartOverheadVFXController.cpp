#include "world/effects/SmartOverheadVFXController.h"

#include "actors/HealthHaver.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"
#include "world/SpawnManager.h"

CLASS(SmartOverheadVFXController, OrvikBehaviour, offset);

void SmartOverheadVFXController::Initialize(PlayerController* attachTarget, Vector3 unusedOffset) {
    m_attachedPlayer = attachTarget;
    m_playerInitialized = true;
    m_originalOffset = QuantizeFloor(transform()->LocalPosition(), 0.0625f);
}

static bool ShowsStatusBar(PlayerController* player) {
    GameUIReloadBarController* bar =
        GameUIRoot::HasInstance() ? GameUIRoot::Instance()->GetReloadBarForPlayer(player) : nullptr;
    return bar && bar->AnyStatusBarVisible();
}

void SmartOverheadVFXController::EachFrame() {
    if (!m_playerInitialized || !m_attachedPlayer) return;
    if (m_attachedPlayer->healthHaver()->IsDead()) {
        SpawnManager::Despawn(gameObject());
        return;
    }
    constexpr Vector3 kAboveBars(0, 1.25f, 0);
    transform()->SetLocalPosition(m_originalOffset + offset +
                                  (ShowsStatusBar(m_attachedPlayer) ? kAboveBars : Vector3()));
}

void SmartOverheadVFXController::OnDespawned() {
    m_attachedPlayer = nullptr;
    m_playerInitialized = false;
    m_originalOffset = {};
}
