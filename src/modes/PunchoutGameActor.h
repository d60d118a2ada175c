#pragma once
#include "core/OrvikBehaviour.h"

class PunchoutGameActorState;
class qvControl;
class qvSprite;

// A boxer. The match lets the player's and then the rat act, once a frame.
class PunchoutGameActor : public OrvikBehaviour {
public:
    Ref<qvSprite> HealthBarUI;
    std::vector<Ref<qvControl>> StarsUI;
    Ref<PunchoutGameActor> Opponent;

    float Health = 100;
    int Stars = 0;  // the player spends them on a super punch
    virtual bool IsDead() const = 0;

    PunchoutGameActorState* State() const { return m_state; }  // null when it does nothing
    void SetState(PunchoutGameActorState* value);

    virtual void ManualUpdate();
    // A blow from that side. A super punch uses stars. Some blows leave the boxer no reaction.
    virtual void Hit(bool isLeft, float damage, int starsUsed = 0, bool skipProcessing = false) {}

    // Until the animation ends, to the front or to a side. The other player's game shows it too.
    void Play(const std::string& name);
    void Play(const std::string& name, bool isLeft);
    void PlayAniForNet(const std::string& name, float facingDirection);  // told by the other player's game

private:
    Ref<PunchoutGameActorState> m_state;
};
