#pragma once
#include "core/OrvikBehaviour.h"

class Material;
class PlayerController;
class Shader;

// A hand that floats at the gun it holds. Enemies' guns have copies of it.
class PlayerHandController : public OrvikBehaviour {
public:
    static constexpr float OUTLINE_DEPTH = 0.1f;

    float handHeightFromGun = 0.05f;

    Ref<Transform> attachPoint;  // without one it rests at its own place, hidden
    bool ForceRenderersOff = false;
    bool IsPlayerPrimary = false;

    void InitializeWithPlayer(PlayerController* player, bool isPrimary);
    void ToggleRenderers(bool value);
    // Gives the material, for the values of that shader.
    Material* SetOverrideShader(Shader* shader);
    void ClearOverrideShader();

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    float Lift() const;

    Ref<PlayerController> m_ownerPlayer;
    Vector3 m_startPosition;
    Ref<Shader> m_cachedShader;
};
