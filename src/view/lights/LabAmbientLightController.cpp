/*
 * Colours the dungeon's ambient light from a gradient and moves a set of hallway lights along x,
 * both timed by the time since the level was loaded. FindLights first waits a frame, then notes
 * the intensity and position of each light that has a ShadowSystem; until that is done EachFrame
 * does nothing. Each frame is worked out from these noted values, so no error adds up.
 */
#include "view/lights/LabAmbientLightController.h"

#include "dungeon/Dungeon.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "run/GameManager.h"
#include "view/lights/ShadowSystem.h"

CLASS(LabAmbientLightController, Component, colorGradient, period, HallwayLights, HallwayXTranslation, HallwayPeriod);

Routine LabAmbientLightController::FindLights() {
    co_await NextFrame();
    for (Transform* at : HallwayLights)
        if (ShadowSystem* light = at->gameObject()->GetComponentInChildren<ShadowSystem>())
            m_lights.push_back({at, light, light->uLightIntensity, at->Position()});
    m_isReady = true;
}

void LabAmbientLightController::EachFrame() {
    if (!m_isReady) return;
    Dungeon* dungeon = GameManager::Instance()->Dungeon();
    dungeon->OverrideAmbientLight = true;
    dungeon->OverrideAmbientColor = colorGradient.Evaluate(std::fmod(Time::TimeSinceLevelLoad(), period) / period);

    float phase = std::fmod(Time::TimeSinceLevelLoad(), HallwayPeriod) / HallwayPeriod;
    // Rises and falls once per sweep: phase 0.25 gives 0.5, phase 0.5 gives 1, phase 0.75 gives
    // 0.5 again. It is zero at both ends, which hides the jump back to the start.
    float strength = 2 * Mathf::PingPong(phase, 0.5f);
    for (const HallwayLight& hallway : m_lights) {
        hallway.light->uLightIntensity = strength * hallway.intensity;
        Material* material = hallway.light->renderer()->OwnMaterial();
        Color tint = material->GetColor("_TintColor");
        tint.a = strength;
        material->SetColor("_TintColor", tint);
        hallway.transform->SetPosition(hallway.start + Vector3(phase * HallwayXTranslation, 0, 0));
    }
}
