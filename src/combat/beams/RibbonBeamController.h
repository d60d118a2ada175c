#pragma once
#include "combat/beams/BeamController.h"

class spkSpriteAnimationClip;
class spkTiledSprite;
struct spkSpriteDefinition;

// Where a beam looks for its targets: on the whole screen, or in the room of the barrel.
ENUM(RibbonBeamControllerTargetType, Screen = 10, Room = 20);

// A beam that finds its targets by itself and reaches them in curves, as a ribbon.
class RibbonBeamController : public BeamController {
public:
    using TargetType = RibbonBeamControllerTargetType;

    std::string beamAnimation;
    bool usesStartAnimation = false;
    std::string startAnimation;  // of the first tile at the barrel
    Ref<spkBaseSprite> ImpactRenderer;
    std::string EnemyImpactAnimation;
    std::string BossImpactAnimation;
    std::string OtherImpactAnimation;
    TargetType targetType = TargetType::Screen;
    bool FlipUvsY = false;

    float RampHeightOffset = 0;

    bool ShouldUseAmmo() const override { return true; }
    void LateUpdatePosition(Vector3 origin) override {}
    void CeaseAttack() override { DestroyBeam(); }
    void DestroyBeam() override { gameObject()->Destroy(); }
    void AdjustPlayerBeamTint(Color targetTintColor, int priority, float lerpTime = 0) override {}

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;

protected:
    struct Bone {
        Vector2 pos;
        Vector2 normal;  // across the ribbon
    };

    // Chooses targets and draws the curves to them.
    virtual void HandleBeamFrame(Vector2 barrelPosition, Vector2 direction) = 0;
    virtual bool IsHarmful() const { return true; }

    static bool IsTarget(const AIActor* enemy);
    std::vector<AIActor*> EnemiesInRoom(Vector2 barrelPosition) const;
    static void SortByDistance(std::vector<AIActor*>& enemies, Vector2 position);
    static Vector2 CenterOf(const AIActor* target);
    // The first thing ahead, or a point far away.
    Vector2 FindObstacle(Vector2 barrelPosition, Vector2 direction);
    // Adds bones along a curve, of which only the last part may be there yet.
    void DrawBezierCurve(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, float percentComplete = 1);
    void FinishBones(Vector2 end);

    std::vector<Ref<AIActor>> m_targets;  // in their order from the gun
    std::vector<Bone> m_bones;            // from the barrel outwards

private:
    void UpdateSound();
    void DamageTargets();
    float DamagePerSecond() const;
    void DamageObstacle(float damage);
    void BuildRibbon(std::span<Vector3> positions, std::span<Vector2> uvs, Vector3& boundsCenter,
                     Vector3& boundsExtents) const;
    const spkSpriteDefinition& PictureOf(const spkSpriteAnimationClip& clip) const;

    Ref<spkTiledSprite> m_sprite;
    Ref<spkSpriteAnimationClip> m_startAnimationClip, m_animationClip;
    Ref<SpeculativeRigidbody> m_hitRigidbody;  // the obstacle, while there is no target
    bool m_isDirty = false;
    int m_spriteSubtileWidth = 1;  // quads in a tile of the texture
    Vector2 m_minBonePosition, m_maxBonePosition;
    float m_globalTimer = 0;
    float m_projectileScale = 1;
};
