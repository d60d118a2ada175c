#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"

// What the creature's shadow does meanwhile.
ENUM(TeleportBehaviorShadowSupport, None = 0, Fade = 1, Animate = 2);

// Vanishes, and appears elsewhere.
class TeleportBehavior : public BasicAttackBehavior {
public:
    using ShadowSupport = TeleportBehaviorShadowSupport;

    bool AttackableDuringAnimation = false;
    bool AvoidWalls = false;
    bool StayOnScreen = true;
    float MinDistanceFromPlayer = 4;  // none when not above 0
    float MaxDistanceFromPlayer = -1;
    float GoneTime = 1;
    bool OnlyTeleportIfPlayerUnreachable = false;
    BulletScriptSelector teleportOutBulletScript;
    BulletScriptSelector teleportInBulletScript;
    Ref<AttackBehaviorBase> goneAttackBehavior;  // runs while it is away
    bool AllowCrossRoomTeleportation = false;
    std::string teleportOutAnim = "teleport_out";
    std::string teleportInAnim = "teleport_in";
    bool teleportRequiresTransparency = false;
    bool hasOutlinesDuringAnim = true;
    ShadowSupport shadowSupport = ShadowSupport::None;
    std::string shadowOutAnim;
    std::string shadowInAnim;
    bool ManuallyDefineRoom = false;
    Vector2 roomMin;
    Vector2 roomMax;

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void SetDeltaTime(float deltaTime) override;
    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool UpdateEveryFrame() const override;
    bool IsReady() override;
};
