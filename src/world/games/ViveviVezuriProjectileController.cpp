/*
 * Tints a bullet by its bounces and, when it is destroyed, settles whether the shot was a hit or a
 * miss. A target sets hitTarget on collision, and the posted callback reads it later to count the
 * hit or have the targets of the room mock the player.
 */
#include "world/games/ViveviVezuriProjectileController.h"

#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikUtility.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/FrameLoop.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "world/games/ViveviVezuriTargetController.h"

CLASS(ViveviVezuriProjectileController, Component);

void ViveviVezuriProjectileController::WhenStarted() {
    m_projectile = GetComponent<Projectile>();
    m_projectile->OnDestruction.Add<&ViveviVezuriProjectileController::HandleDestruction>(this);
    m_bouncer = GetComponent<BounceProjModifier>();
    // Must be read before the first bounce, as the modifier counts down. With 3 at first and 1
    // left, EachFrame gets 2 and picks that rainbow colour.
    if (m_bouncer) m_bouncesAtFirst = m_bouncer->numberOfBounces;
}

void ViveviVezuriProjectileController::EachFrame() {
    const int bounces = m_bouncer ? m_bouncesAtFirst - m_bouncer->numberOfBounces : 0;
    m_projectile->ChangeTintColorShader(0, OrvikUtility::GetRainbowColor(bounces));
}

void ViveviVezuriProjectileController::HandleDestruction(Projectile* projectile) {
    // The target may hear of this hit only after the projectile.
    FrameLoop::Post([self = Ref(this), room = Ref(GetAbsoluteRoom(projectile->transform()->Position()))] {
        if (self->hitTarget)
            return GameStatsManager::Instance()->RegisterStatChange(TrackedStats::REVADERIZI_SHOTS_HIT, 1);
        if (!room) return;
        for (auto* target : room->GetComponentsAbsoluteInRoom<ViveviVezuriTargetController>()) target->Mock();
    });
}
