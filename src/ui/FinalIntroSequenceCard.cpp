/*
 * Shows one story picture: SetVisibility writes a fade factor into its materials, ToggleLighting
 * fades its lamps, and a gun picture burns away with sparks along the burning line. WhenStarted
 * has to run before any light fade, because it records the full brightness that ToggleLightingCR
 * later scales. The first visibility above one half also starts the clock hands and the burn; each
 * has a flag of its own, so repeated calls during a fade do not restart them. The lights follow
 * their own routine and do not depend on the visibility.
 */
#include "ui/FinalIntroSequenceCard.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "render/SimpleSpriteRotator.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteDefinition.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "view/lights/AdditionalOrvikLight.h"

CLASS(FinalIntroSequenceCard, Component, StartCameraTransform, EndCameraTransform, BGRenderer, SpriteRenderers,
      GunRenderer, StartHoldTime, PanTime, EndHoldTime, GunFadeDelay, GunFadeTime, CustomTextFadeInTime,
      CustomTextFadeOutTime, AssociatedKeys, AssociatedKeyTimes, additionalOrvikLights, LightingFadeInDuration,
      LightingFadeOutDuration, LightingReturnToNeutralGray, clockhand1, clockhand2);

static const ShaderProperty kVisibility = "_AlphaMod", kRadialFade = "_RadialFade", kEmission = "_Emission";

void FinalIntroSequenceCard::WhenStarted() {
    // Both lists share their index with additionalOrvikLights, so that list must not grow or be
    // reordered afterwards.
    for (const AdditionalOrvikLight* light : additionalOrvikLights) {
        blIntensities.push_back(light->LightIntensity);
        blRadii.push_back(light->LightRadius);
    }
    constexpr Vector3 kOffset(CameraController::PLATFORM_CAMERA_OFFSET.x, CameraController::PLATFORM_CAMERA_OFFSET.y);
    for (Renderer* picture : SpriteRenderers)
        picture->transform()->SetLocalPosition(picture->transform()->LocalPosition() + kOffset);
}

// The result has one slot for each key, so a line keeps its index whether or not it is due. With
// times 1 and 4, a call at exactly 4 fills only the first slot, since the comparison is strict. A
// key without a time stays empty, and surplus times are ignored.
std::vector<std::string> FinalIntroSequenceCard::GetTargetKeys(float cardElapsed) const {
    std::vector<std::string> keys(AssociatedKeys.size());
    for (size_t i = 0; i < keys.size() && i < AssociatedKeyTimes.size(); ++i)
        if (cardElapsed > AssociatedKeyTimes[i]) keys[i] = AssociatedKeys[i];
    return keys;
}

void FinalIntroSequenceCard::SetVisibility(float v) {
    if (BGRenderer && BGRenderer->OwnMaterial()->HasProperty(kVisibility))
        BGRenderer->OwnMaterial()->SetFloat(kVisibility, v);
    for (Renderer* picture : SpriteRenderers) {
        if (auto* sprite = picture->GetComponent<spkBaseSprite>()) sprite->SetUsesOverrideMaterial(true);
        picture->OwnMaterial()->SetFloat(kVisibility, v);
    }
    // Exactly 0.5 does not start anything yet, and going back below it stops nothing that has
    // started.
    if (v <= 0.5f) return;
    InitializeClockhands();
    StartRoutine(HandleGunBurn());
}

void FinalIntroSequenceCard::InitializeClockhands() {
    // With only one hand set, neither is touched. Otherwise they start half a turn apart, at 135
    // and 315 degrees.
    if (m_clockhandsInitialized || !clockhand1 || !clockhand2) return;
    m_clockhandsInitialized = true;
    clockhand1->GetComponent<SimpleSpriteRotator>()->SetEnabled(true);
    clockhand2->GetComponent<SimpleSpriteRotator>()->SetEnabled(true);
    clockhand1->SetLocalRotation(Quaternion::Euler(0, 0, 135));
    clockhand2->SetLocalRotation(Quaternion::Euler(0, 0, 315));
}

// --- Lights ---

Routine FinalIntroSequenceCard::ToggleLightingCR(bool togglon) {
    constexpr Color kAmber(0.9f, 0.7f, 0.2f);
    constexpr Vector3 kRise(0, 8.5f, 0);
    const bool risesAndTurnsAmber = LightingReturnToNeutralGray && !togglon && m_hasLightingBeenEnabled;
    const float duration = togglon ? LightingFadeInDuration : LightingFadeOutDuration;
    if (togglon)
        m_hasLightingBeenEnabled = true;
    else
        co_await Seconds(1);
    // Read after the one second wait, so that amber and rise start from what the lights show when
    // the fade itself begins.
    std::vector<Color> colors;
    std::vector<Vector3> positions;
    for (const AdditionalOrvikLight* light : additionalOrvikLights) {
        colors.push_back(light->LightColor);
        positions.push_back(light->transform()->LocalPosition());
    }
    co_await Over(duration, InvariantTime, [&](float part) {
        // The share of full light: it climbs when switching on and falls when switching off. A
        // quarter into an amber fade-out t is 0.75, so the colour is a quarter of the way to
        // amber, the light has risen 2.125 and its intensity is 75% of the recorded one.
        const float t = Mathf::Clamp01(togglon ? part : 1 - part);
        for (size_t i = 0; i < additionalOrvikLights.size(); ++i) {
            AdditionalOrvikLight* light = additionalOrvikLights[i];
            if (risesAndTurnsAmber) {
                light->LightColor = Color::Lerp(colors[i], kAmber, 1 - t);
                light->transform()->SetLocalPosition(positions[i] + kRise * (1 - t));
            }
            light->LightIntensity = Mathf::Lerp(0, blIntensities[i], t);
            light->LightRadius = Mathf::Lerp(0, blRadii[i], t);
        }
    });
}

// --- The gun ---

Routine FinalIntroSequenceCard::HandleGunBurn() {
    constexpr float kSparksPerSecond = 30, kGlowTime = 4, kFirstGlow = 10, kLastGlow = 4;
    if (m_gunBurn || !GunRenderer) co_return;
    // Set before the first wait, so a call to SetVisibility in the next frame finds the burn under
    // way.
    m_gunBurn = true;
    Material* gun = GunRenderer->OwnMaterial();
    gun->SetFloat(kRadialFade, 2);
    const std::vector<Vector2>& corners = GunRenderer->GetComponent<spkBaseSprite>()->CurrentSprite()->uvs;
    gun->SetVector("_UVMinMax", {corners[0].x, corners[0].y, corners[3].x, corners[3].y});
    auto* sparks = GunRenderer->gameObject()->GetComponentInChildren<ParticleSystem>(true);
    if (sparks) sparks->gameObject()->SetActive(true);
    co_await Seconds(GunFadeDelay);

    // Sparks owed but not yet emitted; the fraction is carried over. At 60 frames per second each
    // frame adds 0.5, so one spark comes every second frame instead of none at all.
    float credit = 0;
    co_await Over(GunFadeTime, [&](float part) {
        credit += OrvikTime::DeltaTime() * kSparksPerSecond;
        const float t = part, radius = 2 - 2 * t;
        gun->SetFloat(kRadialFade, radius);
        gun->SetFloat(kEmission, Mathf::Lerp(kFirstGlow, kLastGlow, t));
        if (sparks && credit > 1) {
            EmitSparks(sparks, static_cast<int>(credit), radius);
            // Also spent when EmitSparks refuses the radius, otherwise a burst would follow once
            // the line comes into range.
            credit -= std::floor(credit);
        }
    });
    co_await Over(kGlowTime, [&](float part) { gun->SetFloat(kEmission, Mathf::Lerp(kLastGlow, 0, part)); });
}

// Along the line where it burns, which goes from the top right corner to the bottom left one.
void FinalIntroSequenceCard::EmitSparks(ParticleSystem* sparks, int count, float radius) const {
    constexpr float kFirstRadius = 1.55f, kLastRadius = 0.35f, kMiddle = (kFirstRadius + kLastRadius) / 2;
    // Near either corner the line is too short for sparks. With the radius falling from 2 to 0,
    // they fly from 22.5% to 82.5% of the burn.
    if (radius <= kLastRadius || radius >= kFirstRadius) return;
    const auto* sprite = GunRenderer->GetComponent<spkBaseSprite>();
    const Vector2 across = (sprite->WorldTopLeft() - sprite->WorldBottomRight()).Normalized();
    const float burnt = Mathf::InverseLerp(kFirstRadius, kLastRadius, radius);
    const Vector2 middle =
        Vector2::Lerp(sprite->WorldTopRight(), sprite->WorldBottomLeft(), burnt) + Vector2(0, 0.0625f);
    // Half the length of the line, widest in the middle of the picture: 0.875 at radius 0.95,
    // 0.4375 at 1.25 and 0 at both limits.
    const float spread = (1 - std::abs(kMiddle - radius) / (kFirstRadius - kMiddle)) * 0.875f;
    for (int i = 0; i < count; ++i) {
        const Vector2 place = middle + across * (Random::Range(-1.0f, 1.0f) * spread);
        Particle spark = sparks->NewParticle();
        spark.position = Vector3(place.x, place.y, sparks->transform()->Position().z);
        spark.velocity = sparks->transform()->Forward() * sparks->startSpeed.min;
        sparks->Emit(spark);
    }
}
