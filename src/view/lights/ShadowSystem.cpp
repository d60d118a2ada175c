/*
 * Gives each floor light a shadow map, drawn from the casters its own camera sees. WhenEnabled
 * either sets up the map or, when shadows are not allowed, switches the lamp off together with its
 * parent. EachFrameLate then decides whether the map is still good, and RenderFullShadowMap paints
 * it: casters into a square texture, their distances into a single row, and the row back into the
 * square map. Lights that stand still share a limit per frame, and the static list of all lights
 * lets a change of settings or a room reach them.
 */
#include "view/lights/ShadowSystem.h"

#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Renderers.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/StaticReferenceManager.h"
#include "view/lights/LightPulser.h"
#include "view/lights/SceneLightManager.h"

CLASS(ShadowSystem, OrvikBehaviour, IsDirty, IsDynamic, lightRadius, ignoreEngineLight, uLightColor, uLightIntensity,
      uLightRange, uLightCookie, uLightCookieAngle, ignoreCustomFloorLight, minLuminance, shadowBias, shadowCamera,
      highQuality, lightDistanceShader, casterShader, shadowMapSize, PersonalCookies);

constexpr int kMaxLightsPerFrame = 3;  // of those that don't move

Color ShadowSystem::ExcludeRedColor(Color32 color) {
    // A strong red turns into a neutral tone of the same brightness in red: (210, 40, 30) becomes
    // (210, 210, 210), while (210, 120, 90) stays.
    if (color.r > 200 && color.g + color.b < 200) color.g = color.b = color.r;
    return color;
}

bool ShadowSystem::MayCastShadows() const {
    return !ignoreCustomFloorLight &&
           GameManager::Options()->m_lightingQuality != GameOptions::GenericHighMedLowOption::LOW;
}

static void PaintShadowsAgain() {
    for (ShadowSystem* light : ShadowSystem::AllLights())
        if (light) light->IsDirty = true;
}

void ShadowSystem::WhenCreated() {
    // A static is initialised once, so the handler is added with the first light and not again
    // with each further one.
    [[maybe_unused]] static const bool isWatched = (Display::OnDrawingAgain.Add<&PaintShadowsAgain>(), true);
    // Hidden until there is a map to show; ReturnFromDead switches it on.
    renderer()->SetEnabled(false);
    m_allLights.emplace_back(this);
}

void ShadowSystem::WhenStarted() {
    if (!ignoreEngineLight) PreprocessAttachedEngineLight();
    IsDynamic = false;
    const SceneLightManager* colors = GetComponent<SceneLightManager>();
    Color tint = Color::White();
    if (colors && !colors->validColors.empty())
        tint = colors->validColors[Random::Range(0, static_cast<int>(colors->validColors.size()))];
    renderer()->OwnMaterial()->SetColor("_TintColor", ExcludeRedColor(tint));
}

void ShadowSystem::WhenEnabled() {
    if (MayCastShadows()) return ReturnFromDead();
    if (ignoreCustomFloorLight) PreprocessAttachedEngineLight();
    CleanupLightsForLowLighting();
}

void ShadowSystem::WhenDestroyed() {
    std::erase(m_allLights, this);
    OrvikBehaviour::WhenDestroyed();
}

void ShadowSystem::PreprocessAttachedEngineLight() {
    Transform* parent = transform()->Parent();
    Light* light = parent ? parent->gameObject()->GetComponentInChildren<Light>() : nullptr;
    if (!light) return;
    uLightColor = ExcludeRedColor(light->color);
    uLightIntensity = light->intensity;
    uLightRange = light->range;
    // The pulser must be turned to this object before the engine's light goes, or it would find
    // nothing left to drive.
    if (LightPulser* pulser = light->GetComponent<LightPulser>()) pulser->AssignShadowSystem(this);
    GameObject::Destroy(light);
}

static int NextPowerOfTwo(int size) {
    // Rounds up: 300 gives 512, 256 stays, and zero or less gives 1.
    return static_cast<int>(std::bit_ceil(static_cast<uint32_t>(std::max(size, 1))));
}

void ShadowSystem::ReturnFromDead() {
    DisabledLightsRequireBoost = false;
    // Both limits are powers of two themselves, so the clamped size is one as well.
    shadowMapSize = Mathf::Clamp(NextPowerOfTwo(shadowMapSize), 8, 2048);
    m_shadowMap = New<RenderTarget>(ModifiedShadowMapSize(), ModifiedShadowMapSize(), 0, TargetFormat::HighRange);
    shadowCamera->rect = {0, 0, 1, 1};
    // The scale follows what the camera sees: size 5 gives 1, size 10 gives 2, with z longer by
    // 1.414.
    transform()->SetLocalScale(Vector3(1, 1, 1.414f) * (shadowCamera->orthographicSize / 5));
    renderer()->OwnMaterial()->SetMainTexture(m_shadowMap);
    // The new texture holds no shadows yet, so it has to be painted even if the light never moves.
    IsDirty = true;
    renderer()->SetEnabled(true);
}

void ShadowSystem::CleanupLightsForLowLighting() {
    DisabledLightsRequireBoost = true;
    // Without a map EachFrameLate passes over its checks and goes to RenderFullShadowMap, which
    // leads back here as long as shadows are not allowed.
    m_shadowMap = nullptr;
    renderer()->SetEnabled(false);
    // This puts the whole lamp to sleep; ForceAllLightsUpdate wakes the parent again once shadows
    // are allowed.
    if (Transform* parent = transform()->Parent()) parent->gameObject()->SetActive(false);
}

void ShadowSystem::ForceAllLightsUpdate() {
    // WhenCreated and WhenDestroyed change m_allLights, so the loop runs over a copy in case
    // waking a parent sets them off.
    for (ShadowSystem* light : std::vector(m_allLights)) {
        if (!light) continue;
        light->IsDirty = true;
        Transform* parent = light->transform()->Parent();
        if (light->MayCastShadows() && parent) parent->gameObject()->SetActive(true);
        light->renderer()->SetEnabled(true);
    }
}

void ShadowSystem::ForceRoomLightsUpdate(RoomHandler* room, float duration) {
    for (ShadowSystem* light : m_allLights)
        if (light && GetAbsoluteRoom(light->transform()->Position()) == room) light->TriggerTemporalUpdate(duration);
}

void ShadowSystem::TriggerTemporalUpdate(float duration) { StartRoutine(UpdateFor(duration)); }

Routine ShadowSystem::UpdateFor(float duration) {
    // Paints directly for the whole duration, past the checks and the limit in EachFrameLate, for
    // when the casters move though the light does not.
    co_await During(duration, [&] { RenderFullShadowMap(); });
}

void ShadowSystem::EachFrameLate() {
    // A visible moving light is painted every frame and does not count towards the limit.
    bool isMoving = IsDynamic && renderer()->IsVisible();
    if (m_shadowMap && !isMoving) {
        const Vector3 position = transform()->Position();
        if (std::exchange(m_lastPosition, position) != position) Renderers::KeepBounds(renderer());
        const bool hasChanged = !m_isInitialized || IsDirty || position != m_cachedPosition;
        // Whoever arrives finds the lamps around him burning.
        const bool isDarkInSight = !m_isInitialized && renderer()->IsVisible();
        // A light that is held back stays dirty, because the flag is cleared only below, and so it
        // gets its turn in a later frame. One that was never painted but is in sight goes ahead
        // even when three are done.
        if (!hasChanged || (m_numberLightsUpdatedThisFrame >= kMaxLightsPerFrame && !isDarkInSight)) return;
        ++m_numberLightsUpdatedThisFrame;
    }
    IsDirty = false;
    RenderFullShadowMap();
}

bool ShadowSystem::RequiresCasterDepthBuffer() const {
    Vector2 position = transform()->Position();
    // A single such object nearer than lightRadius is enough to ask for depth; otherwise the
    // casters are drawn without a depth buffer.
    return std::ranges::any_of(StaticReferenceManager::AllShadowSystemDepthHavers, [&](const Transform* other) {
        return other && Vector2::Distance(other->Position(), position) < lightRadius;
    });
}

// In the hub the players cast shadows too.
Ref<RenderTarget> ShadowSystem::DrawCasters() {
    // Must live until the camera has rendered, since the players' parts count as casters only
    // while they are on this layer.
    TemporaryLayer layer(Layers::PlayerAndProjectiles);
    if (GameManager::Instance()->IsFoyer()) {
        for (PlayerController* player :
             {GameManager::Instance()->PrimaryPlayer(), GameManager::Instance()->SecondaryPlayer()}) {
            if (!player || !player->sprite()) continue;
            // The parts are searched with inactive ones included.
            for (const Transform* part : player->sprite()->gameObject()->GetComponentsInChildren<Transform>(true))
                layer.Add(part->gameObject());
        }
    }
    Ref<RenderTarget> casters = RenderTarget::Take(ModifiedShadowMapSize(), ModifiedShadowMapSize(),
                                                   RequiresCasterDepthBuffer() ? 16 : 0, TargetFormat::HighRange);
    shadowCamera->target = casters;
    casterShader ? shadowCamera->RenderWith(casterShader) : shadowCamera->Render();
    // The texture goes back to the pool later, so the camera must not keep it as its target.
    shadowCamera->target = nullptr;
    return casters;
}

void ShadowSystem::RenderFullShadowMap() {
    if (!MayCastShadows()) {
        if (ignoreCustomFloorLight) PreprocessAttachedEngineLight();
        return CleanupLightsForLowLighting();
    }
    // The personal cookies show only while the casters are drawn and are hidden again at the end.
    for (Renderer* cookie : PersonalCookies) cookie->SetEnabled(true);
    Vector3 position = transform()->Position();
    // Depth is taken from y, not from the old z, so repeated painting does not shift the light
    // further: at y 10 the casters are drawn from z 7.5, and the light then rests at 9.9.
    transform()->SetPosition({position.x, position.y, position.y - 2.5f});
    Ref<RenderTarget> casters = DrawCasters();
    // The shadows lie on the floor: higher up they would cut those who stand there in two.
    transform()->SetPosition({position.x, position.y, position.y - 0.1f});

    // The nearest caster in each direction, which then covers all that is behind it.
    if (!m_distanceMaterial) m_distanceMaterial = New<Material>(lightDistanceShader);
    m_distanceMaterial->SetFloat("_MinLuminance", minLuminance);
    m_distanceMaterial->SetFloat("_ShadowOffset", shadowBias);
    m_distanceMaterial->SetFloat("_Resolution", static_cast<float>(ModifiedShadowMapSize()));
    m_distanceMaterial->SetFloat("_LightRadius", lightRadius);
    // One row is enough, with a pixel for each direction.
    Ref<RenderTarget> distances = RenderTarget::Take(ModifiedShadowMapSize(), 1, 0, TargetFormat::HighRange);
    // The first pass reduces the casters to that row; the second spreads it over the square map,
    // with highQuality choosing the pass.
    Graphics::Copy(casters, distances, m_distanceMaterial, 0);
    Graphics::Copy(distances, m_shadowMap, m_distanceMaterial, highQuality ? 2 : 1);
    RenderTarget::GiveBack(casters);
    RenderTarget::GiveBack(distances);

    m_isInitialized = true;
    // Taken after the light was set to its resting depth. The position from before could differ in
    // z, and EachFrameLate would then see a change where there is none and paint again.
    m_cachedPosition = transform()->Position();
    for (Renderer* cookie : PersonalCookies) cookie->SetEnabled(false);
    renderer()->SetEnabled(true);
    Renderers::KeepBounds(renderer());
}
