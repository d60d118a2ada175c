/*
 * Keeps the look and motion of a scarf whose free end is the component's own transform.
 */
#pragma once
#include "engine/Core.h"

class CurveRibbon;
class GameActor;
class Material;
class PlayerController;

// A scarf that trails behind its wearer. Widths are halves.
class ScarfAttachmentDoer : public Component {
public:
    float StartWidth = 0.0625f;
    float EndWidth = 0.125f;
    float AnimationSpeed = 1;
    float ScarfLength = 1.5f;
    float AngleLerpSpeed = 15;
    float ForwardZOffset = 0;
    float BackwardZOffset = -0.2f;
    Vector2 MinOffset;
    Vector2 MaxOffset;
    // At this distance from its goal the free end moves 10 units a second, and 1 when it is there.
    float CatchUpScale = 2;
    Ref<Material> ScarfMaterial;
    float SinSpeed = 1;
    float AmplitudeMod = 0.25f;
    float WavelengthMod = 1;

    Ref<GameActor> AttachTarget;

    void Initialize(GameActor* target);

    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void UpdateLength(const PlayerController& wearer);
    void TurnBehind(Vector2 movement);
    Vector2 OffsetFrom(Vector2 center) const;

    Ref<CurveRibbon> m_ribbon;
    float m_lastVelAngle = 0;  // in which it trails
    // Below the least length that is drawn, so the scarf is hidden until it grows.
    float m_currentLength = 0.05f;
};
