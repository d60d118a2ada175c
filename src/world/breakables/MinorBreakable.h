#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "world/breakables/MinorBreakableBreakStyle.h"
#include "world/effects/GlobalSparksDoer.h"

class ExplosionData;
class GoopDefinition;
class MinorBreakableGroupManager;
class OccupiedCells;
class PixelCollider;
class ShardCluster;
class SurfaceDecorator;
class spkSpriteAnimationClip;

// A pot, bottle, barrel or the like, which breaks at the first touch: by bullets, actors, explosions or code.
class MinorBreakable : public OrvikBehaviour, public IPlaceConfigurable {
public:
    using BreakStyle = MinorBreakableBreakStyle;

    // --- What breaks it ---

    bool OnlyBrokenByCode = false;
    bool onlyVulnerableToGunfire = false;
    bool OnlyPlayerProjectilesCanBreak = false;
    bool resistsExplosions = false;
    bool OnlyBreaksOnScreen = false;
    bool isInvulnerableToGameActors = false;  // they walk into it
    bool isImpermeableToGameActors = false;   // they walk through it
    bool stopsBullets = false;
    bool ForceSmallForCollisions = false;
    bool IgnoredForPotShotsModifier = false;

    void Break();
    // The longer the direction, the harder the hit.
    void Break(Vector2 direction);
    void NetSetBroken() { Break(); }
    bool IsBroken() const { return m_isBroken; }
    Event<void()> OnBreak;
    Event<void(MinorBreakable* breakable)> OnBreakContext;
    // No touch breaks it any more.
    void CleanupCallbacks();
    // Wider or taller than half a unit.
    bool IsBig() const;

    // --- How it breaks ---

    BreakStyle breakStyle = BreakStyle::CONE;
    std::vector<Ref<ShardCluster>> shardClusters;
    Vector2 ShardSpawnOffset;
    float AdditionalSpawnedObjectHeight = 0;
    float heightOffGround = 0.1f;
    Ref<GameObject> stainObject;
    Ref<GameObject> AdditionalVFXObject;
    std::string breakAnimName;
    std::string breakAnimFrame;  // without an animation
    std::string breakAudioEventName;
    bool destroyOnBreak = true;
    float ForcedDestroyDelay = 0;
    bool makeParallelOnBreak = true;

    bool hasParticulates = false;
    int MinParticlesOnBurst = 0;
    int MaxParticlesOnBurst = 0;
    float ParticleSize = 0.0625f;
    float ParticleLifespan = 0.25f;
    float ParticleMagnitude = 1;
    float ParticleMagnitudeVariance = 0.5f;
    Color ParticleColor;
    GlobalSparksDoerEmitRegionStyle EmitStyle = GlobalSparksDoerEmitRegionStyle::RADIAL;
    GlobalSparksDoerSparksType ParticleType = GlobalSparksDoerSparksType::SPARKS_ADDITIVE_DEFAULT;

    // --- What comes out ---

    bool canSpawnFairy = false;
    bool dropCoins = false;
    float chanceToRain = 0;  // a coin
    bool explodesOnBreak = false;
    Ref<ExplosionData> explosionData;
    bool goopsOnBreak = false;
    Ref<GoopDefinition> goopType;
    float goopRadius = 3;

    // --- Its place ---

    bool IsDecorativeOnly = false;
    bool CastleReplacedWithWaterDrum = false;
    Ref<SurfaceDecorator> parentSurface;                           // on which it stands
    std::vector<Ref<DebrisObject>> AdditionalDestabilizedObjects;  // they fall with it
    Vector2 CenterPoint() const;
    MinorBreakableGroupManager* GroupManager() const { return m_groupManager; }
    void SetGroupManager(MinorBreakableGroupManager* groupManager);
    void ConfigureOnPlacement(RoomHandler* room) override;

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    // Of all of its body, where it has one.
    Vector2 BodyCenter() const;

    enum class Contact { Breaks, Blocks, Passes };

    // --- What breaks it ---

    void HandlePreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                            SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    Contact ContactWith(const SpeculativeRigidbody& other) const;
    Routine SleepWhenDecorative();
    void WakeAnimator(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);

    // --- Its end ---

    void BreakNow(Vector2 direction, bool isHit);
    void HintInTutorial(bool isHit) const;
    void LeaveRoom(bool isHit);
    bool PlayBreakAnimation();
    Routine CompleteAfter(float seconds);
    void OnBreakAnimationComplete();
    void FinishBreak();

    // --- What comes out ---

    void HandleShardSpawns(Vector2 sourceVelocity);
    void SpawnShards(Vector2 direction, float minAngle, float maxAngle, float verticalSpeed, float minMagnitude,
                     float maxMagnitude);
    void SpawnStain();
    void SpawnLoot();
    void HandleParticulates(Vector2 velocity);
    void HandleSynergies();
    void DestabilizeAttachedObjects();
    void SpawnFairy();

    bool m_isBroken = false;
    bool m_doneAdditionalDestabilize = false;
    Ref<MinorBreakableGroupManager> m_groupManager;
    Ref<OccupiedCells> m_occupiedCells;
};
