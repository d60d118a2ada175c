/*
 * Applies the last record received for a remote character. SyncPlayerStateInfo only stores the
 * character and its record; Update applies them again in each frame until a newer record replaces
 * them, so movement goes on between two messages. Until the first record there is no character,
 * and Update does nothing.
 */
#include "net/NetPlayerStateSyncProcess.h"

#include "actors/HealthHaver.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

// Two distances and a rate per second. A frame of 0.02 s closes 0.02 * 10 = 0.2 of the gap; from
// 0.1 s on, the clamp makes it the whole gap, so a slow frame can't overshoot.
static constexpr float kFarthest = 7, kNearest = 0.02f, kPull = 10;

void NetPlayerStateSyncProcess::SyncPlayerStateInfo(PlayerController* player, const PlayerNetInfo& playerNetInfo) {
    remotePlayer = player;
    m_target = playerNetInfo;
}

void NetPlayerStateSyncProcess::Update() {
    PlayerController* player = remotePlayer.Get();
    if (!player || !player->specRigidbody() || !PhysicsEngine::HasInstance()) return;
    // Has to come before ToggleRenderer: it detects a reappearing character by a renderer that is
    // still off while the record wants it on. After the toggle he would glide into place instead
    // of jumping.
    Approach();
    player->HandleGunRotation(m_target.aimPoint);
    player->HandleGunAttachPoint();
    player->HandleFlippingV2(m_target.gunAngle);
    player->HandleAnimationsV2(m_target.lastNoZeroLastCommandedDirection, m_target.lastCommandedDirection,
                               m_target.gunAngle);
    player->unadjustedAimPoint = m_target.unadjustedAimPoint;
    if (player->IsOnFire() != m_target.isOnFire) player->SetIsOnFire(m_target.isOnFire);
    if (player->healthHaver()) player->healthHaver()->NextShotKills = m_target.nextShotKills;
    player->ToggleRenderer(m_target.renderShow, "");
    if (player->sprite()) player->sprite()->UpdateZDepth();
}

// Far off, it jumps there, and also where he comes into sight, as out of a pit; else it closes a part of the gap in
// each frame. A mine cart moves its rider itself.
void NetPlayerStateSyncProcess::Approach() const {
    Vector2 position = remotePlayer->transform()->Position();
    const Vector2 gap = m_target.pos - position;
    const bool isRiding = remotePlayer->IsInMinecart();
    const bool appears = m_target.renderShow && !remotePlayer->SelfRenderer()->IsEnabled();
    if (gap.Magnitude() > kFarthest)
        remotePlayer->WarpToPoint(m_target.pos, false, false, !isRiding);
    else if (gap.Magnitude() >= kNearest && !isRiding)
        remotePlayer->WarpToPoint(position + gap * (appears ? 1 : std::clamp(Time::DeltaTime() * kPull, 0.0f, 1.0f)));
}
