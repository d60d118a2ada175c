#pragma once
#include "actors/CoreDamageTypes.h"
#include "dungeon/IPlaceConfigurable.h"
#include "physics/PixelBox.h"
#include "world/traps/TrapController.h"

class SpriteAnimatorKiller;
struct CollisionData;

// A player's body on the trap's collider, a player on its footprint, time, or only a call.
ENUM(BasicTrapControllerTriggerMethod, SpecRigidbody = 0, PlaceableFootprint = 1, Timer = 2, Script = 3);
// Those who touch its collider or stand on its footprint while it is active, or whoever set it off.
ENUM(BasicTrapControllerDamageMethod, SpecRigidbody = 0, PlaceableFootprint = 1, OnTrigger = 2);
enum class BasicTrapControllerState : int { Ready = 0, Triggered = 1, Active = 2, Resetting = 3 };

// How many pixels of the footprint don't count at each side.
struct PlaceableFootprintBuffer {
    int left = 0;
    int bottom = 0;
    int right = 0;
    int top = 0;
};

// A trap on the floor: set off, it warns for a while, hurts for a while, and gets ready again.
class BasicTrapController : public TrapController, public IPlaceConfigurable {
public:
    using TriggerMethod = BasicTrapControllerTriggerMethod;
    using DamageMethod = BasicTrapControllerDamageMethod;
    using State = BasicTrapControllerState;

    TriggerMethod triggerMethod = TriggerMethod::SpecRigidbody;
    float triggerTimerDelay = 1;  // in turns, unless 0
    float triggerTimerDelay1 = 0;
    float triggerTimerOffset = 0;  // before the first time
    PlaceableFootprintBuffer footprintBuffer;
    bool damagesFlyingPlayers = false;
    bool triggerOnBlank = false;
    bool triggerOnExplosion = false;
    bool animateChildren = false;  // instead of itself
    std::string triggerAnimName;
    float triggerDelay = 0;
    std::string activeAnimName;
    std::vector<Ref<SpriteAnimatorKiller>> activeVfx;
    float activeTime = 0;
    std::string resetAnimName;
    float resetDelay = 0;
    DamageMethod damageMethod = DamageMethod::SpecRigidbody;
    float damage = 0;
    CoreDamageTypes damageTypes = CoreDamageTypes::None;
    bool IgnitesGoop = false;
    float LocalTimeScale = 1;

    void Trigger() { TriggerTrap(nullptr); }
    // At least for so many seconds.
    void TemporarilyDisableTrap(float disableTime);
    Vector2 CenterPoint() const;
    State state() const { return m_state; }

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    // Ready and not disabled.
    bool CanBeTriggered() const { return m_disabledTimer <= 0 && m_state == State::Ready; }
    // With the body that set it off, or null.
    virtual void TriggerTrap(SpeculativeRigidbody* target);
    virtual void BeginState(State newState);
    virtual void PlayAnimation(const std::string& animationName);
    virtual void Damage(SpeculativeRigidbody* target);

    IntVector2 m_cachedPosition;  // the cell of its lower left corner

private:
    void SetState(State newState);
    void UpdateState();
    void HandleTriggerCollision(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    std::vector<SpeculativeRigidbody*> PlayersInFootprint() const;
    void FindFootprint();
    void PrepareTimer();
    void PostStateSound(const char* eventName) const;

    Ref<RoomHandler> m_parentRoom;
    State m_state = State::Ready;
    float m_stateTimer = 0;
    float m_triggerTimer = 0;
    float m_disabledTimer = 0;
    PixelBox m_footprint;
    std::vector<Ref<spkSpriteAnimator>> m_childrenAnimators;
    std::vector<float> m_triggerTimerDelays;  // in turns
    size_t m_triggerTimerDelayIndex = 0;
};
