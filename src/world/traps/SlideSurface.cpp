/*
 * Turns a collision with a player in the air into a slide. On creation it looks for the table it
 * belongs to and hooks into its body's collisions. Each collision then checks the player's roll
 * and the table's state, and either stays an ordinary collision or is skipped.
 */
#include "world/traps/SlideSurface.h"

#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/SurfaceDecorator.h"

CLASS(SlideSurface, Component);

void SlideSurface::WhenCreated() {
    m_table = GetComponent<FlippableCover>();
    if (!m_table && transform()->Parent()) m_table = transform()->Parent()->GetComponent<FlippableCover>();
    if (m_table) m_surface = m_table->GetComponent<SurfaceDecorator>();
    if (auto* body = GetComponent<SpeculativeRigidbody>())
        body->OnPreRigidbodyCollision.Add<&SlideSurface::OnPreRigidbodyCollision>(this);
}

bool SlideSurface::IsAccessible(const PlayerController*) const {
    // A surface without a table is open at all times.
    return !m_table || (!m_table->IsFlipped() && !m_table->IsBroken());
}

void SlideSurface::OnPreRigidbodyCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherBody,
                                           PixelCollider*) {
    auto* player = otherBody->GetComponent<PlayerController>();
    if (!player || player->CurrentRollState() != PlayerController::RizovOrivState::InAir || !IsAccessible(player))
        return;
    // Counted before the flag is set: the collision can come again during one slide, which must
    // count once.
    if (!player->IsSlidingOverSurface())
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::TIMES_SLID_OVER_TABLE, 1);
    player->SetIsSlidingOverSurface(true);
    PhysicsEngine::SkipCollision = true;
    if (m_surface) m_surface->Destabilize(otherBody->Velocity);
}
