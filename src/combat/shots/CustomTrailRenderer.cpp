/*
 * Draws a ribbon behind a moving object from a list of points that age and run out. UpdateMesh
 * runs after each physics movement if there is a body, and otherwise once a frame. It drops old
 * points, lays new ones and rebuilds the mesh, in that order. The points are stored oldest first,
 * while PointAt counts from the head. When the list grows past its limit, the spacing is loosened,
 * and Reenable puts the first settings back.
 */
#include "combat/shots/CustomTrailRenderer.h"

#include "core/OrvikTime.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(CustomTrailRenderer, OrvikBehaviour, specRigidbody, material, emit, lifeTime, colors, widths, maxAngle,
      minVertexDistance, maxVertexDistance, optimizeAngleInterval, optimizeDistanceInterval, optimizeCount);

CustomTrailRenderer::Point::Point(const Transform& at)
    : position(at.Position()), rotation(at.Rotation()), timeCreated(OrvikTime::ScaledTimeSinceStartup()) {}
float CustomTrailRenderer::Point::TimeAlive() const { return OrvikTime::ScaledTimeSinceStartup() - timeCreated; }

void CustomTrailRenderer::WhenCreated() {
    // UpdateMesh changes these three as the trail grows; the copies let Reenable restore them.
    m_cachedMaxAngle = maxAngle;
    m_cachedMaxVertexDistance = maxVertexDistance;
    m_cachedOptimizeCount = optimizeCount;
}

void CustomTrailRenderer::WhenStarted() {
    m_renderer = gameObject()->AddComponent<MeshRenderer>();
    m_renderer->mesh = New<Mesh>();
    if (material) m_renderer->sharedMaterials = {material->Copy()};
    // With a body, the update waits until physics has moved it, so the head of the trail isn't a
    // step behind.
    if (specRigidbody && PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Add<&CustomTrailRenderer::UpdateMesh>(this);
}

void CustomTrailRenderer::EachFrame() {
    if (!specRigidbody) UpdateMesh();
}

// Points still held are kept; Clear is what removes them.
void CustomTrailRenderer::Reenable() {
    emit = true;
    m_emittingDone = false;
    if (m_renderer) m_renderer->SetEnabled(true);
    maxAngle = m_cachedMaxAngle;
    maxVertexDistance = m_cachedMaxVertexDistance;
    optimizeCount = m_cachedOptimizeCount;
}

void CustomTrailRenderer::Clear() {
    m_points.clear();
    if (m_renderer) m_renderer->mesh->Clear();
}

// --- Points ---

void CustomTrailRenderer::UpdateMesh() {
    if (!gameObject()->IsActive() || !m_renderer) return;
    if (specRigidbody) transform()->SetRotation({});  // the body may turn
    // Once emit has been false, it is forced back to false at each update until Reenable is
    // called.
    m_emittingDone |= !emit;
    emit = !m_emittingDone;
    RemoveExpiredPoints();
    // Each update over the limit raises it by one and widens the spacing a little, so a long trail
    // gets coarser instead of growing at the same rate.
    if (optimizeCount < static_cast<int>(m_points.size())) {
        ++optimizeCount;
        maxAngle += optimizeAngleInterval;
        maxVertexDistance += optimizeDistanceInterval;
    }
    if (emit) LayPoints();
    // After emission stops, the last mesh stays as it is until its points have run out, and is
    // then hidden here.
    m_renderer->SetEnabled(m_points.size() >= 2);
    if (emit && m_points.size() >= 2) BuildMesh();
}

// One stays as the tail.
void CustomTrailRenderer::RemoveExpiredPoints() {
    auto firstLive = std::ranges::find_if(m_points, [this](const Point& p) { return p.TimeAlive() < lifeTime; });
    // Keeps the youngest expired point, which PositionAt needs to place the tail. With a lifeTime
    // of 1 and ages 1.2, 1.1 and 0.4, only the first goes.
    if (firstLive - m_points.begin() >= 2) m_points.erase(m_points.begin(), firstLive - 1);
}

void CustomTrailRenderer::LayPoints() {
    const Point here(*transform());
    if (m_points.empty()) m_points.push_back(here);
    if (m_points.size() == 1) return m_points.push_back(here);
    // The newest point travels with the object, so distance and turn are measured from the one
    // before it, which is fixed.
    const Point& last = PointAt(1);
    float distance = Vector3::Distance(last.position, here.position);
    // Below the minimum no point is added, above the maximum one always is, and between them the
    // turn decides. With a body the rotation has just been reset, so distance decides.
    if (distance > minVertexDistance &&
        (distance > maxVertexDistance || Quaternion::Angle(here.rotation, last.rotation) > maxAngle))
        m_points.push_back(here);
    else
        m_points.back() = here;
}

// --- The mesh ---

static Color Mix(const Color& a, const Color& b, float t) { return Color::Lerp(a, b, t); }
static float Mix(float a, float b, float t) { return Mathf::Lerp(a, b, t); }

// The value at a place of the list, 0 to 1.
template <class T>
static T Sample(const std::vector<T>& values, float place) {
    // Needs at least two values, which both callers check. With three values, place 0.75 gives
    // 1.5, halfway between the second and the third; place 1 gives the last one.
    const float at = Mathf::Clamp01(place) * static_cast<float>(values.size() - 1);
    const size_t first = std::min(values.size() - 2, static_cast<size_t>(at));
    return Mix(values[first], values[first + 1], at - static_cast<float>(first));
}

static Color ColorAt(const std::vector<Color>& colors, float age) {
    if (colors.size() >= 2) return Sample(colors, age);
    // A single colour fades out with age, and white stands in for an empty list.
    return Color::Lerp(colors.empty() ? Color::White() : colors[0], Color::Clear(), age);
}
static float WidthAt(const std::vector<float>& widths, float age) {
    if (widths.size() >= 2) return Sample(widths, age);
    return widths.empty() ? 1 : widths[0];
}

Vector3 CustomTrailRenderer::TangentAt(int i) const {
    const int last = static_cast<int>(m_points.size()) - 1;
    // Uses the neighbours on both sides, which smooths the bends; at the ends the point itself
    // replaces the missing one.
    return PointAt(std::min(i + 1, last)).position - PointAt(std::max(i - 1, 0)).position;
}

// The tail ends where its time runs out.
Vector3 CustomTrailRenderer::PositionAt(int i) const {
    const Point& point = PointAt(i);
    if (i == 0 || i + 1 < static_cast<int>(m_points.size())) return point.position;
    const Point& before = PointAt(i - 1);
    // With a lifeTime of 1 and ages of 0.9 and 1.1, the tail is drawn halfway between the two
    // points, so it shrinks smoothly instead of jumping from point to point.
    return Vector3::Lerp(before.position, point.position,
                         Mathf::InverseLerp(before.TimeAlive(), point.TimeAlive(), lifeTime));
}

void CustomTrailRenderer::BuildMesh() {
    const int count = static_cast<int>(m_points.size());
    const float headAge = PointAt(0).TimeAlive(), span = PointAt(count - 1).TimeAlive() - headAge;
    const Vector3 here = transform()->Position();
    // Shared by all trails to save allocations, so meshes must be built one after another on a
    // single thread.
    static std::vector<int> s_triangles;
    s_triangles.clear();
    // Sized anew each time, as the buffer is handed on with std::move below.
    m_vertices.resize(2 * count);
    for (int i = 0; i < count; ++i) {
        const float alive = PointAt(i).TimeAlive(), age = lifeTime != 0 ? alive / lifeTime : 0;
        const Vector3 tangent = TangentAt(i).Normalized();
        const Vector3 side = Vector3(-tangent.y, tangent.x, tangent.z) * (0.5f * WidthAt(widths, age));
        const Vector3 position = PositionAt(i) - here;
        Vertex& left = m_vertices[2 * i];
        left = {.position = position + side, .color = ColorAt(colors, age)};
        // The texture runs by age, from 0 at the head to 1 at the tail; points of equal age would
        // divide by zero.
        left.uv = {span != 0 ? (alive - headAge) / span : 0, 0};
        Vertex& right = m_vertices[2 * i + 1] = left;
        right.position = position - side;
        right.uv.y = 1;
        if (i == 0) continue;
        // Joins this pair of corners to the one before with two triangles: for the second point
        // these are 0, 1, 2 and 3, 2, 1.
        for (int corner : {2 * i - 2, 2 * i - 1, 2 * i, 2 * i + 1, 2 * i, 2 * i - 1}) s_triangles.push_back(corner);
    }
    m_renderer->mesh->SetVertices(std::move(m_vertices));
    m_renderer->mesh->SetTriangles(s_triangles);
}
