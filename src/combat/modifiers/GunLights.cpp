// What shines on a gun, or where it aims.
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "render/ShaderCache.h"
#include "render/spkSlicedSprite.h"

namespace {
// Copies of the outline of a reticle rise from it and fade, one after the other.
class ReticleRiserEffect : public Component {
public:
    // Also sets how far apart they start: RiseTime divided by this number.
    int NumRisers = 4;
    float RiserHeight = 1;
    float RiseTime = 1.5f;

    void WhenStarted() override {
        m_sprite = GetComponent<spkSlicedSprite>();
        m_sprite->SetUsesOverrideMaterial(true);
        Shade(m_sprite);
        if (NumRisers > 0) {
            GameObject* first = GameObject::Instantiate(gameObject());
            // The copy has this component too and would make risers of its own when it started.
            // The others are copied from this first one, which is already rid of it.
            GameObject::DestroyNow(first->GetComponent<ReticleRiserEffect>());
            m_risers.emplace_back(first->GetComponent<spkSlicedSprite>());
        }
        while (std::ssize(m_risers) < NumRisers)
            m_risers.emplace_back(
                GameObject::Instantiate(m_risers.front()->gameObject())->GetComponent<spkSlicedSprite>());
        OnSpawned();
    }

    // Sets everything back to the start, for a reticle that is used again, and WhenStarted calls
    // it for the first use. Before that there are no risers, and only the clock is reset.
    void OnSpawned() override {
        m_localElapsed = 0;
        for (spkSlicedSprite* riser : m_risers) {
            riser->transform()->SetParent(transform());
            riser->transform()->SetLocalPosition({});
            riser->transform()->SetLocalRotation({});
            // The reticle may have another size than when the copies were made.
            riser->SetDimensions(m_sprite->dimensions());
            riser->SetUsesOverrideMaterial(true);
            Shade(riser);
            SetLayerRecursively(riser->gameObject(), Layers::FG_Critical);
        }
    }

    void EachFrame() override {
        constexpr float kStrongest = 0.75f;
        m_localElapsed += OrvikTime::DeltaTime();
        Rebuild(m_sprite);
        for (size_t i = 0; i < m_risers.size(); ++i) {
            // With 4 risers and 1.5 seconds they start at 0, 0.375, 0.75 and 1.125. At 1.5 seconds
            // their progress is 0, 0.75, 0.5 and 0.25, so they stay evenly spread. Until its start
            // a riser waits on the reticle at progress 0, which is what the max is for.
            float start = RiseTime / static_cast<float>(NumRisers) * static_cast<float>(i);
            float progress = std::fmod(std::max(0.0f, m_localElapsed - start), RiseTime) / RiseTime;
            spkSlicedSprite* riser = m_risers[i];
            riser->SetColor({1, 1, 1, Mathf::Lerp(kStrongest, 0, progress)});
            // Set in world space, so the copies rise straight up even when the reticle is turned.
            riser->transform()->SetPosition(transform()->Position() + Vector3(0, RiserHeight * progress, 0));
            Rebuild(riser);
        }
    }

private:
    static void Shade(const spkSlicedSprite* picture) {
        static const char* const kShader = "spk/BlendVertexColorUnlitTilted";
        picture->renderer()->OwnMaterial()->shader = ShaderCache::Acquire(kShader);
    }
    // The shader is set again at the end, so it holds whatever the rebuild does to the material.
    static void Rebuild(spkSlicedSprite* picture) {
        picture->ForceRotationRebuild();
        picture->UpdateZDepth();
        Shade(picture);
    }

    Ref<spkSlicedSprite> m_sprite;
    std::vector<Ref<spkSlicedSprite>> m_risers;
    float m_localElapsed = 0;
};
CLASS(ReticleRiserEffect, Component, NumRisers, RiserHeight, RiseTime);

// A light that goes through all colours.
class BundleOfWandsLightController : public Component {
public:
    Color baseColor = Color::White();

    void EachFrame() override {
        constexpr float kTurnsPerSecond = 1.5f, kBrightness = 1.5f;
        // 1.5 turns are 540 degrees per second, so the colours repeat every two thirds of a
        // second.
        Vector3 color =
            ShiftHue({baseColor.r, baseColor.g, baseColor.b}, Time::GameTime() * kTurnsPerSecond * 360, kBrightness);
        GetComponent<Light>()->color = {color.x, color.y, color.z, 1};
    }

private:
    // By so many degrees, in the space of luminance and two chrominances.
    static Vector3 ShiftHue(Vector3 rgb, float degrees, float v) {
        // At 0 degrees u equals v and w is 0, and the factors come down to v times the colour
        // itself. The factors of u and of w add up to about zero in each row, so white and grey
        // have no hue to turn and only get brighter. Nothing is clamped: white at 1.5 gives
        // channels of about 1.5.
        float u = v * Mathf::Cos(degrees * Mathf::Deg2Rad), w = v * Mathf::Sin(degrees * Mathf::Deg2Rad);
        auto mix = [&](Vector3 factors) { return factors.x * rgb.x + factors.y * rgb.y + factors.z * rgb.z; };
        return {mix({0.299f * v + 0.701f * u + 0.168f * w, 0.587f * v - 0.587f * u + 0.330f * w,
                     0.114f * v - 0.114f * u - 0.497f * w}),
                mix({0.299f * v - 0.299f * u - 0.328f * w, 0.587f * v + 0.413f * u + 0.035f * w,
                     0.114f * v - 0.114f * u + 0.292f * w}),
                mix({0.299f * v - 0.300f * u + 1.25f * w, 0.587f * v - 0.588f * u - 1.05f * w,
                     0.114f * v + 0.886f * u - 0.203f * w})};
    }
};
CLASS(BundleOfWandsLightController, Component, baseColor);
}  // namespace
