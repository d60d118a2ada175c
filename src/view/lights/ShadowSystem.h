#pragma once
#include "core/OrvikBehaviour.h"

class Camera;
class Material;
class RenderTarget;
class RoomHandler;
class Shader;
class Texture;

// A light that casts the shadows of what stands around it: a picture of them, which its renderer shows. It is drawn
// again when something has changed. Its object has a parent of its own, which is switched off while there are no
// shadows; what the light is like counts all the same.
class ShadowSystem : public OrvikBehaviour {
public:
    bool IsDirty = false;
    bool IsDynamic = false;  // drawn again in every frame
    float lightRadius = 10;
    bool ignoreEngineLight = false;
    Color uLightColor;
    float uLightIntensity = 0;
    float uLightRange = 0;
    Ref<Texture> uLightCookie;
    float uLightCookieAngle = 0;
    bool ignoreCustomFloorLight = false;  // never has shadows
    float minLuminance = 0.01f;
    float shadowBias = 0.001f;
    Ref<Camera> shadowCamera;
    bool highQuality = false;
    Ref<Shader> lightDistanceShader;
    Ref<Shader> casterShader;
    int shadowMapSize = 512;
    std::vector<Ref<Renderer>> PersonalCookies;  // seen in this light's shadows alone

    static const std::vector<Ref<ShadowSystem>>& AllLights() { return m_allLights; }
    // Also brings back the shadows of all lights when the options ask for them again.
    static void ForceAllLightsUpdate();
    static void ForceRoomLightsUpdate(RoomHandler* room, float duration);
    // Every frame for a time.
    void TriggerTemporalUpdate(float duration);
    static void ClearPerLevelData() { m_allLights.clear(); }
    // While lights have no shadows, they are the brighter.
    static inline bool DisabledLightsRequireBoost = false;

    // Strong red becomes grey.
    static Color ExcludeRedColor(Color32 color);

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenEnabled() override;
    void EachFrame() override { m_numberLightsUpdatedThisFrame = 0; }
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    bool MayCastShadows() const;
    void PreprocessAttachedEngineLight();
    void ReturnFromDead();
    void CleanupLightsForLowLighting();
    Routine UpdateFor(float duration);
    void RenderFullShadowMap();
    Ref<RenderTarget> DrawCasters();
    bool RequiresCasterDepthBuffer() const;
    int ModifiedShadowMapSize() const { return shadowMapSize / 2; }

    static inline std::vector<Ref<ShadowSystem>> m_allLights;
    static inline int m_numberLightsUpdatedThisFrame = 0;

    Ref<RenderTarget> m_shadowMap;
    Ref<Material> m_distanceMaterial;
    bool m_isInitialized = false;
    Vector3 m_lastPosition;    // in the last frame
    Vector3 m_cachedPosition;  // at the last drawing
};
