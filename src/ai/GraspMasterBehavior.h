#pragma once
#include "ai/BasicAttackBehavior.h"

class GraspMasterController;
class PlayerController;
class RoomHandler;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

ENUM(GraspMasterBehaviorState, Idle = 0, Tell = 1, Grab = 2, Miss = 3);

// A hand that comes down on a player and carries them some rooms back.
class GraspMasterBehavior : public BasicAttackBehavior {
public:
    using State = GraspMasterBehaviorState;

    float TrackTime = 0;  // in which it glides over its target
    float TellTime = 0;
    int RoomsToSendBackward = 1;
    std::string TellAnim;
    std::string GrabAnim;
    std::string MissAnim;
    std::string ShadowAnim;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;

    // The steps of an attack that the other peer repeats by their names.
    void UseSkill();              // locks on
    void UpdateTargetPosition();  // follows the target
    void UseSkill3();             // begins to come down
    void AniEvent();              // has come down
    void UseSkill4();             // rises

private:
    void AnimationEventTriggered(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void PlaceAt(Vector2 point) const;
    void SetHeight(float height) const;
    bool CanReach(const PlayerController& player) const;
    void BanishPlayer(PlayerController& player);
    std::vector<RoomHandler*> WayBack(RoomHandler* start, int rooms) const;
    static FreeRoutine ForceAnimateCR(Ref<AIActor> hand);

    State m_state = State::Idle;
    Ref<GraspMasterController> m_graspMasterController;
    Vector2 m_posOffset;  // from the middle of its ground collider
    Vector2 m_startPos, m_targetPosition;
    float m_timer = 0;
    bool m_hasHit = false;
    bool m_sentPlayerBack = false;
};
