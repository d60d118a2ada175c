#pragma once
#include "core/OrvikBehaviour.h"

class FadingPicture;
class PlayerController;
class Shader;

// Leaves fading pictures of its sprite behind.
class AfterImageTrailController : public OrvikBehaviour {
public:
    bool spawnShadows = true;
    float shadowTimeDelay = 0.1f;
    float shadowLifetime = 0.6f;
    float minTranslation = 0.2f;
    float maxEmission = 800;
    float minEmission = 100;
    float targetHeight = -2;
    Color dashColor{1, 0, 1, 1};
    Ref<Shader> OptionalImageShader;
    bool UseTargetLayer = false;
    std::string TargetLayer;

    Ref<Shader> OverrideImageShader;  // the one in use

    // Dense ones without a glow, for a player who rolls; off for now.
    static AfterImageTrailController* AddTo(PlayerController* player, Color dashColor);
    static FreeRoutine ShowRoll(Ref<AfterImageTrailController> trail, Ref<PlayerController> player);

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    void SpawnNewShadow();

    std::vector<Ref<FadingPicture>> m_shadows;
    float m_spawnTimer = 0;
    Vector2 m_lastSpawnPosition;
    bool m_previousFrameSpawnShadows = false;
};
