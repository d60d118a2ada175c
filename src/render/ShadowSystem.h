#pragma once
#include "core/OrvikBehaviour.h"

class Camera;
class RoomHandler;
class Shader;
class Texture;

// A light that casts the shadows of what stands around it. They are drawn again when it is dirty, or every frame.
class ShadowSystem : public OrvikBehaviour {
public:
    bool IsDirty = false;
    bool IsDynamic = false;
    float lightRadius = 10;
    bool ignoreEngineLight = false;
    Color uLightColor;
    float uLightIntensity = 0;
    float uLightRange = 0;
    Ref<Texture> uLightCookie;
    float uLightCookieAngle = 0;
    bool ignoreCustomFloorLight = false;
    float minLuminance = 0.01f;
    float shadowBias = 0.001f;
    Ref<Camera> shadowCamera;
    bool highQuality = false;
    Ref<Shader> lightDistanceShader;
    Ref<Shader> casterShader;
    int shadowMapSize = 512;
    std::vector<Ref<Renderer>> PersonalCookies;  // seen in this light's shadows alone

    static const std::vector<Ref<ShadowSystem>>& AllLights() { return m_allLights; }
    static void ForceAllLightsUpdate();
    // Every frame for a time.
    static void ForceRoomLightsUpdate(RoomHandler* room, float duration);
    void TriggerTemporalUpdate(float duration);
    static void ClearPerLevelData() { m_allLights.clear(); }

private:
    static inline std::vector<Ref<ShadowSystem>> m_allLights;
};
