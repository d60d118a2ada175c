#pragma once
#include "actors/DamageSource.h"

class LineRenderer;

// A piece of a ring of lightning that grows from a point, and hurts players whom it crosses. Angles are degrees.
class BulletArcLightningController : public Component {
public:
    void Initialize(Vector2 centerPoint, float velocity, const DamageSource& source, float startAngle, float endAngle,
                    float startRadius);
    void UpdateCenter(Vector2 newCenter) { m_center = newCenter; }
    // Where it has got to, and how each of these places moves.
    std::vector<std::pair<Vector2, Vector2>> PlacesAndVelocities() const;

    // Whether an arc crosses a box, or the line between two points.
    static bool ArcSliceIntersectsAABB(Vector2 centerPoint, float startAngle, float endAngle, float startRadius,
                                       float endRadius, Vector2 aabbBottomLeft, Vector2 aabbTopRight);
    static bool ArcIntersectsLine(Vector2 circleCenter, float radius, float startAngle, float endAngle, Vector2 point1,
                                  Vector2 point2);
    static bool IsBetweenAngles(Vector2 circleCenter, Vector2 point, float startAngle, float endAngle);

    void EachFrame() override;
    void OnDespawned() override;

private:
    static constexpr int kPoints = 16;

    Vector2 m_center;
    float m_velocity = 0;  // of the radius
    float m_startAngle = 0, m_endAngle = 0;
    float m_currentRadius = 0;
    DamageSource m_source;
    Ref<LineRenderer> m_line;
};
