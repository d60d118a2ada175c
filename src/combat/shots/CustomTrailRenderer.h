#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/gfx/Mesh.h"

class Material;
class MeshRenderer;

// A ribbon behind a moving object. It grows coarser the longer it is.
class CustomTrailRenderer : public OrvikBehaviour {
public:
    Ref<SpeculativeRigidbody> specRigidbody;  // the ribbon is updated right after this body has moved
    Ref<Material> material;
    bool emit = true;           // stays off until Reenable
    float lifeTime = 1;         // of a point, in seconds
    std::vector<Color> colors;  // from the head to the tail, as the widths
    std::vector<float> widths;
    // A turn or a distance beyond these makes a new point; nearer than minVertexDistance the head just moves.
    float maxAngle = 2;
    float minVertexDistance = 0.1f;
    float maxVertexDistance = 1;
    // What is added to them with each point beyond optimizeCount.
    float optimizeAngleInterval = 0.1f;
    float optimizeDistanceInterval = 0.05f;
    int optimizeCount = 30;

    void Reenable();
    void Clear();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    struct Point {
        Vector3 position;
        Quaternion rotation;
        float timeCreated;

        explicit Point(const Transform& at);
        float TimeAlive() const;
    };

    void UpdateMesh();
    void RemoveExpiredPoints();
    void LayPoints();
    void BuildMesh();
    const Point& PointAt(int i) const { return m_points[m_points.size() - 1 - i]; }  // 0 is the head
    Vector3 TangentAt(int i) const;
    Vector3 PositionAt(int i) const;

    std::vector<Point> m_points;  // the oldest first
    bool m_emittingDone = false;
    Ref<MeshRenderer> m_renderer;
    std::vector<Vertex> m_vertices;  // for the next mesh
    // As authored.
    float m_cachedMaxAngle = 0, m_cachedMaxVertexDistance = 0;
    int m_cachedOptimizeCount = 0;
};
