/*
 * Moves a group of lights from their present brightness and tint to new ones over a span of time.
 * Begin notes where each light starts and which tint it is heading for, Step has to be called once
 * a frame until IsDone, and End jumps to the goal at any point.
 */
#include "text/actions/LightFader.h"

#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "view/lights/SceneLightManager.h"
#include "view/lights/ShadowSystem.h"

static const ShaderProperty kTint = "_TintColor";

static void SetTint(const ShadowSystem& light, Color tint) {
    if (light.renderer()) light.renderer()->OwnMaterial()->SetColor(kTint, tint);
}

// Picks anew at random on each call, so lights of one group may end in different tints.
static Color DrawTint(const ShadowSystem& light) {
    const auto* manager = light.GetComponent<SceneLightManager>();
    return manager && !manager->validColors.empty() ? OrvikUtility::RandomElement(manager->validColors)
                                                    : Color::White();
}

void LightFader::Begin(std::vector<Ref<ShadowSystem>> lights, float intensity, float seconds) {
    constexpr Color kOut(0.5f, 0.5f, 0.5f, 1);
    m_lights.clear();
    m_intensity = intensity;
    m_seconds = seconds;
    m_timer = 0;
    for (ShadowSystem* light : lights) {
        const bool goesOut = seconds > 0 && intensity <= 0;
        const Color startTint = light->renderer() ? light->renderer()->OwnMaterial()->GetColor(kTint) : Color::White();
        m_lights.push_back({light, light->uLightIntensity, startTint, goesOut ? kOut : DrawTint(*light)});
    }
    // Ending here also keeps Step from dividing by a duration of zero.
    m_isDone = m_lights.empty() || seconds <= 0;
    if (m_isDone) End();
}

void LightFader::Step() {
    if (m_isDone) return;
    m_timer += OrvikTime::DeltaTime();
    // Measured from the start values, not from the last frame: half a second into a fade of two
    // seconds gives 0.25, and a light going from 1 to 0 stands at 0.75. The clamp makes a late
    // last frame land on the goal.
    const float share = Mathf::Clamp01(m_timer / m_seconds);
    for (const Light& light : m_lights) {
        if (!light.system) continue;
        light.system->uLightIntensity = Mathf::Lerp(light.startIntensity, m_intensity, share);
        SetTint(*light.system, Color::Lerp(light.startTint, light.endTint, share));
    }
    m_isDone = m_timer >= m_seconds;
}

// The list is kept, so calling this again sets the same goal once more.
void LightFader::End() {
    for (const Light& light : m_lights) {
        if (!light.system) continue;
        light.system->uLightIntensity = m_intensity;
        SetTint(*light.system, light.endTint);
    }
    m_isDone = true;
}

float LightFader::IntensityOf(const std::vector<Ref<ShadowSystem>>& lights) {
    return lights.empty() ? 0 : lights.front()->uLightIntensity;
}
