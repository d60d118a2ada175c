/*
 * Two effects that start over each time they are spawned. One waits and then sends a single
 * distortion wave; the other drives a circle's material and particles from the time since its
 * spawn. Each keeps its own state for this, which a despawn or a spawn resets, so that a reused
 * object plays again from the beginning.
 */
#include "core/OrvikBehaviour.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"
#include "world/explosions/Exploder.h"

// What effects do by themselves each time that they are spawned.

// Bends the picture around its place, once.
class AutoDistortionDoer : public OrvikBehaviour {
public:
    float Intensity = 0.25f;
    float Width = 0.125f;
    float Radius = 5;
    float Duration = 1;
    float DelayTime = 0.25f;

    void WhenStarted() override { Trigger(); }
    void OnSpawned() override { Trigger(); }
    void OnDespawned() override { m_triggered = false; }

private:
    // WhenStarted and OnSpawned can both come for one spawn; the flag lets just the first start
    // the routine, and OnDespawned arms it again.
    void Trigger() {
        if (!std::exchange(m_triggered, true)) StartRoutine(DistortLater());
    }
    Routine DistortLater() {
        // Read before the wait, so the wave starts where the effect was, even if it has moved
        // since.
        Vector2 center = sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position());
        co_await Seconds(DelayTime);
        Exploder::DoDistortionWave(center, Intensity, Width, Radius, Duration);
    }

    bool m_triggered = false;
};
CLASS(AutoDistortionDoer, OrvikBehaviour, Intensity, Width, Radius, Duration, DelayTime);

// A circle on the floor that grows from its middle and then glows brighter and darker.
class MagicCircleHelper : public OrvikBehaviour {
public:
    Ref<ParticleSystem> CircleParticles;
    float CircleStartVal = 0.75f;  // the share of the growing after which they fly
    float EmissiveColorPower = 7;
    float minBrightness = 0.5f;
    float maxBrightness = 1;
    float minEmissivePower = 50;
    float maxEmissivePower = 100;
    float pulsePeriod = 1;
    float fadeInTime = 1;

    void WhenStarted() override {
        if (sprite()) sprite()->SetUsesOverrideMaterial(true);
        m_renderer = GetComponent<MeshRenderer>();
        m_renderer->OwnMaterial()->SetFloat(kEmissivePower, minEmissivePower);
        m_renderer->OwnMaterial()->SetFloat("_EmissiveColorPower", EmissiveColorPower);
    }
    void OnSpawned() override { m_elapsed = 0; }

    void EachFrameLate() override {
        m_elapsed += OrvikTime::DeltaTime();
        float grown = Mathf::Clamp01(m_elapsed / fadeInTime);
        // Rises and falls over two periods: with a period of 1, 1.25 seconds give 0.75.
        float pulse = Mathf::PingPong(m_elapsed, pulsePeriod) / pulsePeriod;
        Material* material = m_renderer->OwnMaterial();
        material->SetVector("_UVMinMax", UVRange());
        material->SetFloat("_RadialFade", 1 - grown);
        // Scaled by grown, so brightness starts at zero and not at its minimum.
        material->SetFloat("_Brightness", Mathf::Lerp(minBrightness, maxBrightness, pulse) * grown);
        material->SetFloat(kEmissivePower, Mathf::Lerp(minEmissivePower, maxEmissivePower, pulse) * grown);
        // At the defaults they fly from 0.75 seconds on.
        if (CircleParticles) OrvikUtility::EnableEmission(CircleParticles, m_elapsed / fadeInTime >= CircleStartVal);
    }

private:
    static inline const ShaderProperty kEmissivePower = "_EmissivePower";

    Vector4 UVRange() const {
        // Starts from the opposite corners of the 0 to 1 range, so that the first vertex already
        // replaces both.
        Vector2 min(1, 1), max;
        for (const Vertex& vertex : m_renderer->mesh->Vertices()) {
            min = Vector2::Min(min, vertex.uv);
            max = Vector2::Max(max, vertex.uv);
        }
        return {min.x, min.y, max.x, max.y};
    }

    Ref<MeshRenderer> m_renderer;
    float m_elapsed = 0;
};
CLASS(MagicCircleHelper, OrvikBehaviour, CircleParticles, CircleStartVal, EmissiveColorPower, minBrightness,
      maxBrightness, minEmissivePower, maxEmissivePower, pulsePeriod, fadeInTime);
