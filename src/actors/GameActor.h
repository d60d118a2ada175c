/*
 * Gives players, enemies and companions one interface for effects, resistances, override colours,
 * flight, stealth, falling and shadows, and leaves the gun, its pivot and the sprite's flip and
 * size to derived classes. Public fields hold settings and state that effects change directly,
 * such as CheeseAmount and IsCheezen. What needs more than a plain write, such as flight, stealth
 * and colour, is protected and goes through methods that also update the body, the shadow or the
 * sprites. WhenCreated, WhenStarted and EachFrame drive it, so an override that leaves out the
 * base version loses the base colour, the setup of the body or the upkeep in each frame.
 */
#pragma once
#include "actors/ActorEffectResistance.h"
#include "actors/OverrideColors.h"
#include "core/OverridableBool.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "input/IAutoAimTarget.h"

class GameActorEffect;
class GoopDefinition;
class Gun;
class Material;
class MovingPlatform;
class RuntimeGameActorEffectData;
class Shader;
// The underlying type has to agree with the one in the enum's definition.
enum class CellVisualDataCellFloorType : int;
struct Rect;

// The base of every body that fights: players, enemies, companions. Each section has its own source file:
// GameActor_Effects, GameActor_Ground and GameActor_Looks.
class GameActor : public DungeonPlaceableBehaviour, public IAutoAimTarget {
public:
    static constexpr float OUTLINE_DEPTH = 0.1f;
    static constexpr float GUN_DEPTH = 0.075f;
    // Degrees at which an actor shows its back or turns over.
    static constexpr float BACKFACING_ANGLE_MAX = 155;
    static constexpr float BACKFACING_ANGLE_MIN = 25;
    // Like the pair above it, this range is centred on straight up: 60 to 120 lies about 90, as 25
    // to 155 does. The forward range, -120 to -60, lies about -90, which is what FacingDirection
    // gives to one without an animator who is no player.
    static constexpr float BACKWARDS_ANGLE_MAX = 120;
    static constexpr float BACKWARDS_ANGLE_MIN = 60;
    static constexpr float FORWARDS_ANGLE_MAX = -60;
    static constexpr float FORWARDS_ANGLE_MIN = -120;
    // The two thresholds lie 15 degrees to either side of straight up, which leaves a band of 30
    // degrees between them.
    static constexpr float FLIP_LEFT_THRESHOLD_FRONT = 105;
    static constexpr float FLIP_RIGHT_THRESHOLD_FRONT = 75;

    std::string ActorName;
    std::string OverrideDisplayName;
    bool HasShadow = true;
    Ref<GameObject> ShadowPrefab;
    // SetIsFlying moves it only while HasShadow is set, and does without it when there is none.
    Ref<GameObject> ShadowObject;
    float ShadowHeightOffGround = 0;
    Ref<Transform> ShadowParent;
    Vector3 ActorShadowOffset;
    bool DoDustUps = false;
    float DustUpInterval = 0;
    Ref<GameObject> OverrideDustUp;
    // Units of build-up that an encasing effect loses each second: at 20, a CheeseAmount of 50 is
    // gone in 2.5 seconds. At 0 it would never run down by itself.
    float FreezeDispelFactor = 20;
    bool ImmuneToAllEffects = false;
    // An amount of 0 resists nothing and 1 resists fully. Where resistance affects the duration,
    // 0.25 turns 10 seconds into 7.5.
    std::vector<ActorEffectResistance> EffectResistances;
    bool FallingProhibited = false;
    OverridableBool IsCarriedOverPits{false};  // by whatever bears him
    float actorReflectionAdditionalOffset = 0;

    float FreezeAmount = 0;
    // The cheese effect's build-up on this actor, which it raises, lets run down and clears
    // through a reference. The effect counts as finished when this reaches 0.
    float CheeseAmount = 0;
    // Each changes what the actor wants to do and what is done to it, in the order of subscription.
    Event<void(Vector2& voluntaryVelocity, Vector2& involuntaryVelocity)> MovementModifiers;
    bool StealthDeath = false;
    bool IsFrozen = false;
    // Set once the cheese has closed round the actor and cleared when the effect is removed. In
    // between, further applications add nothing.
    bool IsCheezen = false;
    bool IsGone = false;
    // EachFrame then leaves UpdateEffects out, but BeamStatusAmount goes on falling.
    bool SuppressEffectUpdates = false;
    Vector2 ImpartedVelocity;
    // Makes Velocity() report zero to whoever aims, while the body itself moves on.
    bool PreventAutoAimVelocity = false;
    bool IsOverPitAtAll = false;
    // Asked before a fall, with whether only a part of the actor is over the pit; false prevents it.
    Event<bool(bool partialPit)> OnAboutToFall;
    // Colours are still stored while this is set, but not shown. Clearing it changes no sprite
    // until OnOverrideColorsChanged runs again.
    bool OverrideColorOverridden = false;
    // Falls by 0.5 each second in EachFrame and stops at 0.
    float BeamStatusAmount = 0;

    // Whether it can be aimed at, where, and its velocity.
    bool IsValid() const override;
    // Needs a body with a hitbox, which IsValid makes sure of.
    Vector2 AimCenter() const override;
    Vector2 Velocity() const override;
    bool IgnoreForSuperDuperAutoAim() const override { return false; }
    float MinDistForSuperDuperAutoAim() const override { return 0; }
    virtual Gun* CurrentGun() const = 0;
    virtual Transform* GunPivot() const = 0;
    // Falls back on the one pivot for whoever does not override it.
    virtual Transform* SecondaryGunPivot() const { return GunPivot(); }
    virtual bool SpriteFlipped() const = 0;
    virtual Vector3 SpriteDimensions() const = 0;
    // Virtual, so a derived class may fly for causes of its own; SetIsFlying takes that answer
    // when it decides whether the body can be carried.
    virtual bool IsFlying() const { return m_isFlying.Value(); }
    virtual float DustUpMultiplier() const { return 1; }
    virtual void Fall();
    virtual void RecoverFromFall();
    virtual bool QueryGroundedFrame() const;
    virtual void ModifyPitVectors(Rect& rect) {}

    Vector2 CenterPosition() const;
    float FacingDirection() const;
    bool IsStealthed() const { return m_isStealthed.Value(); }
    bool IsFalling() const { return m_isFalling; }
    bool IsGrounded() const;
    const std::vector<Ref<MovingPlatform>>& SupportingPlatforms() const { return m_supportingPlatforms; }
    GoopDefinition* CurrentGoop() const { return m_currentGoop; }

    void ApplyEffect(GameActorEffect* effect, float sourcePartialAmount = 1, Projectile* sourceProjectile = nullptr);
    GameActorEffect* GetEffect(std::string_view effectIdentifier) const;
    GameActorEffect* GetEffect(EffectResistanceType resistanceType) const;
    void RemoveEffect(GameActorEffect* effect);
    void RemoveEffect(std::string_view effectIdentifier);
    void RemoveAllEffects(bool ignoreDeathCheck = false);
    float GetResistanceForEffectType(EffectResistanceType resistType) const;
    void SetResistance(EffectResistanceType resistType, float resistAmount);

    // The colour of the source that was added last is the one that shows.
    void RegisterOverrideColor(Color overrideColor, const std::string& source);
    void DeregisterOverrideColor(const std::string& source);
    Color CurrentOverrideColor() { return m_overrideColors.Current(); }
    // The base colour from WhenCreated does not count, so an actor that has just been created
    // answers false.
    bool HasOverrideColor() const { return !m_overrideColors.HasOnlyBase(); }
    bool HasSourcedOverrideColor(std::string_view source) const { return m_overrideColors.Contains(source); }
    void OnOverrideColorsChanged();

    // The actor flies, or is stealthed, as long as one reason remains.
    void SetIsFlying(bool value, const std::string& reason, bool adjustShadow = true, bool modifyPathing = false);
    void SetIsStealthed(bool value, const std::string& reason);

    Vector2 ApplyMovementModifiers(Vector2 voluntaryVelocity, Vector2 involuntaryVelocity);
    void HandlePitChecks();
    void ForceFall() { Fall(); }
    // Under the whole body, if he stood there.
    bool HasGroundAt(Vector2 position) const;
    bool IsCarriedAt(Vector2 position) const;  // by the ground, or a platform that is there now

    GameObject* PlayEffectOnActor(GameObject* effect, Vector3 offset, bool attached = true,
                                  bool alreadyMiddleCenter = false, bool useHitbox = false);
    GameObject* PlayFairyEffectOnActor(GameObject* effect, Vector3 offset, float duration,
                                       bool alreadyMiddleCenter = false);
    void PlaySmallExplosionsStyleEffect(GameObject* vfxPrefab, int count, float midDelay);
    GameObject* GenerateDefaultBlobShadow(float heightOffset = 0);
    void ToggleShadowVisiblity(bool value);

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

protected:
    // Lives from the first reason for stealth to the last.
    Ref<GameObject> m_stealthVfx;
    Ref<GoopDefinition> m_currentGoop;
    bool m_currentGoopFrozen = false;
    // Holds one colour for each source. A boss's colours go in with their alpha already limited,
    // so CurrentOverrideColor gives the limited one as well.
    OverrideColors m_overrideColors;
    // Taken from the renderer's shared material, along with its shader, whenever the colours are
    // shown.
    Ref<Material> m_colorOverridenMaterial;
    Ref<Shader> m_colorOverridenShader;
    Vector2 m_cachedPosition;
    bool m_isFalling = false;
    // Change it through SetIsFlying, since the body's CanBeCarried has to keep in step with it.
    OverridableBool m_isFlying{false};
    OverridableBool m_isStealthed{false};
    float m_dustUpTimer = 0;
    std::vector<Ref<MovingPlatform>> m_supportingPlatforms;
    std::vector<Ref<GameActorEffect>> m_activeEffects;
    std::vector<Ref<RuntimeGameActorEffectData>> m_activeEffectData;

private:
    // Lets a platform reach members such as m_supportingPlatforms, for which others have only a
    // const view.
    friend class MovingPlatform;

    // What the sections keep to themselves.

    void UpdateEffects();
    void StackEffect(GameActorEffect* effect, int index, float partialAmount, Projectile* sourceProjectile);
    void UpdateOverheadVFX(const GameActorEffect& effect, RuntimeGameActorEffectData* effectData);
    int FindEffect(std::string_view effectIdentifier) const;
    void RemoveEffect(int index, bool ignoreDeathCheck);

    void HandleDustUps();
    void HandleTimedDustUp(Vector3 position, CellVisualDataCellFloorType floorType);
    void DoTableDustUp(Vector3 position);
    void DoDustUp(Vector3 position, CellVisualDataCellFloorType floorType);
    void DoWaterDustUp(Vector3 position, Color tint);
    bool IsDustUpDue();
    bool IsInWebs() const;
    void HandleGoopChecks();
    void RememberSafePosition(const Rect& safetyRect);
    Rect FeetRect() const;
    std::array<Vector2, 5> FeetAt(Vector2 position) const;
    std::array<Vector2, 5> ProbesOf(const Rect& rect) const;

    GameObject* MakeCustomShadow(const SpeculativeRigidbody* body);
    Routine FlyAround(Ref<spkBaseSprite> fairy, Vector3 offset, float duration);
    Routine SpawnExplosions(Ref<GameObject> vfxPrefab, int count, float midDelay);
};
