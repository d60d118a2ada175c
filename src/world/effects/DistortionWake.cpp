/*
 * Distorts the screen along a straight line from a body's centre to a place it passed earlier. A
 * material carries the line's two ends to an extra render pass of the Pixelator, registered at the
 * start and removed on destruction. Each late update records the centre, drops the places too far
 * back and writes both ends anew, each with its own radius and intensity.
 */
#include "core/OrvikBehaviour.h"
#include "core/Vector3Extensions.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/ShaderCache.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

namespace {
// The air shimmers along the way that a body has come.
class DistortionWake : public OrvikBehaviour {
public:
    float maxLength = 3;
    // At the body, and at the end of a wake of full length.
    float initialIntensity = 0;
    float maxIntensity = 1;
    float initialRadius = 0;
    float maxRadius = 0.5f;
    float initialOffset = 0;
    float offsetVariance = 0;
    float offsetVarianceSpeed = 1;

    void WhenStarted() override {
        m_material = New<Material>(ShaderCache::Acquire("Orvik/Internal/DistortionLine"));
        const Vector2 place = specRigidbody()->UnitCenter();
        // Both ends coincide at first, so the material has valid points before the pass is
        // registered.
        Show(place, place);
        m_material->SetFloat("_DistortProgress", initialOffset);
        if (Pixelator::HasInstance()) Pixelator::Instance()->RegisterAdditionalRenderPass(m_material);
    }

    void EachFrameLate() override {
        m_positions.push_back(specRigidbody()->UnitCenter());
        if (m_positions.size() < 2) return;
        const Vector2 newest = m_positions.back();
        // Tests the second oldest place, so the one just beyond maxLength stays as the end: at
        // distances 3.4, 3.1 and 2.9 with a maxLength of 3, only 3.4 goes.
        while (m_positions.size() > 2 && Vector2::Distance(newest, m_positions[1]) > maxLength)
            m_positions.erase(m_positions.begin());
        Show(newest, m_positions.front());
        float progress = initialOffset;
        if (offsetVariance > 0) progress += Mathf::Sin(Time::UnscaledTime() * offsetVarianceSpeed) * offsetVariance;
        m_material->SetFloat("_DistortProgress", progress);
    }

    void WhenDestroyed() override {
        if (m_material && Pixelator::HasInstance()) Pixelator::Instance()->DeregisterAdditionalRenderPass(m_material);
        OrvikBehaviour::WhenDestroyed();
    }

private:
    void Show(Vector2 newest, Vector2 oldest) {
        m_material->SetVector("_WavePoint1", CalculateSettings(newest, 0));
        // A wake of 1.5 with a maxLength of 3 gives 0.5, so by the defaults radius 0.25 and
        // intensity 0.5 at the far end.
        m_material->SetVector("_WavePoint2", CalculateSettings(oldest, Vector2::Distance(newest, oldest) / maxLength));
    }

    // Place on the screen, radius and intensity.
    Vector4 CalculateSettings(Vector2 worldPoint, float t) const {
        const CameraController* controller = GameManager::Instance()->MainCameraController();
        const Vector3 point = controller ? controller->Camera()->WorldToViewport(ToVector3ZUp(worldPoint)) : Vector3();
        return {point.x, point.y, Mathf::Lerp(initialRadius, maxRadius, t),
                Mathf::Lerp(initialIntensity, maxIntensity, t)};
    }

    Ref<Material> m_material;
    std::vector<Vector2> m_positions;  // the oldest first
};
CLASS(DistortionWake, OrvikBehaviour, maxLength, initialIntensity, maxIntensity, initialRadius, maxRadius,
      initialOffset, offsetVariance, offsetVarianceSpeed);
}  // namespace
