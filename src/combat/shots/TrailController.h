#pragma once
#include <list>

#include "core/OrvikBehaviour.h"

class ParticleSystem;
class spkSpriteAnimationClip;
class spkTiledSprite;
struct CollisionData;
struct IntVector2;
struct spkSpriteDefinition;

// A ribbon along the way of the body above it. Its tiles vanish one after the other, the oldest first.
class TrailController : public OrvikBehaviour {
public:
    bool usesStartAnimation = false;  // of the oldest tile
    std::string startAnimation;
    bool usesAnimation = false;  // at whose end a tile vanishes
    std::string animation;
    // When that begins: so long after it did for the tile before,
    bool usesCascadeTimer = false;
    float cascadeTimer = 0;
    // so far behind the body,
    bool usesSoftMaxLength = false;
    float softMaxLength = 0;
    // or for all at a time.
    bool usesGlobalTimer = false;
    float globalTimer = 0;
    bool destroyOnEmpty = true;
    bool FlipUvsY = false;
    // It begins high and comes down.
    bool rampHeight = false;
    float rampStartHeight = 2;
    float rampTime = 1;
    Vector2 boneSpawnOffset;
    bool UsesDispersalParticles = false;
    float DispersalDensity = 3;  // particles a unit
    float DispersalMinCoherency = 0.2f;
    float DispersalMaxCoherency = 1;
    Ref<GameObject> DispersalParticleSystemPrefab;

    // Stays where it is and fades.
    void DisconnectFromSpecRigidbody();

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override { UpdateIfDirty(); }
    void WhenDestroyed() override;

private:
    // A joint of the ribbon, at most a quarter of a unit from the one before it.
    struct Bone {
        Vector2 pos;
        float posX = 0;  // along the way
        float HeightOffset = 0;
        Vector2 normal;  // to the left
        bool IsAnimating = false;
        float AnimationTimer = 0;
        bool Hide = false;  // what begins here isn't drawn
    };
    using Bones = std::list<Bone>;

    // --- Growth ---

    void UpdateOnCollision(CollisionData* collision);
    void PostRigidbodyMovement(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta);
    void HandleExtension(Vector2 specRigidbodyPosition);
    void ExtendBonesTo(Vector2 newPos);
    void AddBones(Vector2 from, Vector2 to);
    void AddFirstBones();
    float CurrentHeight() const;

    // --- End ---

    void AnimateTiles();
    // Whether its clip has ended.
    bool Animate(Bone& bone);
    bool MustBegin(const Bone& bone, float timer) const;
    void Begin(Bones::iterator bone, int subtilesPerTile);
    void DoDispersalParticles(Bones::iterator bone, int subtilesPerTile) const;
    bool IsStart(const Bone& bone) const { return usesStartAnimation && &bone == &m_bones.front(); }
    const spkSpriteAnimationClip& ClipOf(const Bone& bone) const;
    static int SubtilesOf(const spkSpriteDefinition& picture);

    // --- Picture ---

    void UpdateIfDirty();
    int CountQuads() const { return std::max(static_cast<int>(m_bones.size()) - 1, 0); }
    void MakeStrip(std::span<Vector3> positions, std::span<Vector2> uvs, const spkSpriteDefinition& shown) const;
    const spkSpriteDefinition& PictureOf(const Bone& first, const spkSpriteDefinition& shown) const;

    Ref<SpeculativeRigidbody> m_body;  // that it follows
    Ref<spkTiledSprite> m_sprite;
    Ref<spkSpriteAnimationClip> m_startAnimationClip;
    Ref<spkSpriteAnimationClip> m_animationClip;
    float m_projectileScale = 1;
    Bones m_bones;  // the oldest first
    Ref<ParticleSystem> m_dispersalParticles;
    Vector2 m_minBonePosition, m_maxBonePosition;
    bool m_isDirty = false;
    float m_globalTimer = 0;  // since it began
    float m_maxPosX = 0;      // of the newest bone
};
