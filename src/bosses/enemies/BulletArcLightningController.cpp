/*
 * Grows an arc of lightning outwards from a centre, draws it as a line and damages players whose
 * hitbox it crosses. Initialize has to come first, since EachFrame does nothing until the line
 * exists. Each frame widens the radius, lays the line's points along the arc and then tests every
 * living, vulnerable player against that same radius. The static tests go from box to side to
 * angle, and need no controller.
 */
#include "bosses/enemies/BulletArcLightningController.h"

#include "actors/HealthHaver.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/gfx/Material.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

CLASS(BulletArcLightningController, Component);

void BulletArcLightningController::Initialize(Vector2 centerPoint, float velocity, const DamageSource& source,
                                              float startAngle, float endAngle, float startRadius) {
    m_center = centerPoint;
    m_velocity = velocity;
    m_source = source;
    m_startAngle = startAngle;
    // Full turns are added until the end is no lower than the start: 350 to 20 becomes 350 to 380,
    // so the steps between them run forwards.
    m_endAngle = endAngle;
    while (m_endAngle < m_startAngle) m_endAngle += 360;
    m_currentRadius = startRadius;
    m_line = GetOrAddComponent<LineRenderer>(gameObject());
    m_line->points.assign(kPoints, {});
    m_line->startWidth = m_line->endWidth = 1;
    m_line->sharedMaterials = {OrvikResources::Load<Material>("Global VFX/ArcLightningMaterial")};
}

void BulletArcLightningController::EachFrame() {
    if (!m_line) return;
    m_currentRadius += m_velocity * OrvikTime::DeltaTime();
    for (int i = 0; i < kPoints; ++i) {
        float angle = m_startAngle + static_cast<float>(i) * (m_endAngle - m_startAngle) / kPoints;
        m_line->points[i] = ToVector3ZisY(m_center + OrvikMathCollege::DegreesToVector(angle, m_currentRadius));
    }
    for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
        HealthHaver* health = player && !player->IsGhost ? player->healthHaver() : nullptr;
        if (!health || health->IsDead() || !health->IsVulnerable()) continue;
        const PixelCollider& hitbox = *player->specRigidbody()->HitboxPixelCollider();
        // Only the arc at its present radius counts. A player whose box lies wholly inside it
        // isn't touched.
        if (ArcSliceIntersectsAABB(m_center, m_startAngle, m_endAngle, 0, m_currentRadius, hitbox.UnitBottomLeft(),
                                   hitbox.UnitTopRight()))
            health->ApplyDamage(0.5f, {}, m_source);
    }
}

std::vector<std::pair<Vector2, Vector2>> BulletArcLightningController::PlacesAndVelocities() const {
    std::vector<std::pair<Vector2, Vector2>> places;
    // Both ends are included, which makes seventeen places: from 0 to 160 degrees they lie 10
    // apart.
    for (int i = 0; i <= kPoints; ++i) {
        float angle = m_startAngle + static_cast<float>(i) * (m_endAngle - m_startAngle) / kPoints;
        Vector2 outwards = OrvikMathCollege::DegreesToVector(angle);
        places.emplace_back(m_center + outwards * m_currentRadius, outwards * m_velocity);
    }
    return places;
}

bool BulletArcLightningController::ArcSliceIntersectsAABB(Vector2 centerPoint, float startAngle, float endAngle, float,
                                                          float endRadius, Vector2 aabbBottomLeft,
                                                          Vector2 aabbTopRight) {
    // In order around the box, so that each corner and the next one, wrapping from the last to the
    // first, make a side.
    const std::array corners = {aabbBottomLeft, Vector2(aabbTopRight.x, aabbBottomLeft.y), aabbTopRight,
                                Vector2(aabbBottomLeft.x, aabbTopRight.y)};
    for (size_t i = 0; i < corners.size(); ++i)
        if (ArcIntersectsLine(centerPoint, endRadius, startAngle, endAngle, corners[i], corners[(i + 1) % 4]))
            return true;
    return false;
}

bool BulletArcLightningController::ArcIntersectsLine(Vector2 circleCenter, float radius, float startAngle,
                                                     float endAngle, Vector2 point1, Vector2 point2) {
    // Solves for the share of the way from point1 to point2 at which the distance to the centre
    // equals the radius. With radius 5 around the origin and a line from (3, 0) to (8, 0), a is
    // 25, b is 30 and c is -16; the shares are 0.4 and -1.6, and only 0.4, at (5, 0), lies on the
    // line.
    Vector2 from = point1 - circleCenter, along = point2 - point1;
    float a = Vector2::Dot(along, along), b = 2 * Vector2::Dot(from, along);
    float c = Vector2::Dot(from, from) - radius * radius;
    float discriminant = b * b - 4 * a * c;
    // A line that merely touches the circle counts as a miss. Two equal points end here as well,
    // before the division by a.
    if (discriminant <= 0) return false;
    // The sign follows b so that two nearly equal numbers are never subtracted. It also keeps q
    // from being zero, which c / q relies on.
    float root = std::sqrt(discriminant), q = b >= 0 ? (-b - root) / 2 : (root - b) / 2;
    return std::ranges::any_of(std::array{c / q, q / a}, [&](float share) {
        return share >= 0 && share <= 1 && IsBetweenAngles(circleCenter, point1 + along * share, startAngle, endAngle);
    });
}

bool BulletArcLightningController::IsBetweenAngles(Vector2 circleCenter, Vector2 point, float startAngle,
                                                   float endAngle) {
    float angle = OrvikMathCollege::ClampAngle360(ToAngle(point - circleCenter));
    // The second test is for arcs that run past 360: on one from 350 to 380, a point at 10 degrees
    // is found as 370.
    return (angle >= startAngle && angle <= endAngle) || (angle + 360 >= startAngle && angle + 360 <= endAngle);
}

// Takes away the line and this component but leaves the object, so nothing of the arc stays on it
// if it is used again.
void BulletArcLightningController::OnDespawned() {
    if (m_line) GameObject::Destroy(m_line);
    GameObject::Destroy(this);
}
