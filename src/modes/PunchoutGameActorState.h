#pragma once
#include "engine/Core.h"

class PunchoutAIActor;
class PunchoutGameActor;
class PunchoutPlayerController;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// What a boxer does at the moment: one punch, one dodge, a fall. Each object is used once.
class PunchoutGameActorState : public Object {
public:
    explicit PunchoutGameActorState(bool isLeft = false) : IsLeft(isLeft) {}

    Ref<PunchoutGameActor> Actor;  // set when it begins
    PunchoutPlayerController* ActorPlayer() const;
    PunchoutAIActor* ActorEnemy() const;

    bool IsLeft = false;      // the side of the punch or the dodge
    bool IsDone = false;      // its boxer takes another one
    bool WasBlocked = false;  // by the other boxer

    virtual std::string AnimName() const { return {}; }  // empty: it plays none by itself
    virtual float PunishTime() const { return 0; }       // how long the rat stays open after it

    virtual void Start();
    virtual void Update();
    virtual void Stop();
    virtual void OnFrame(int currentFrame) {}  // once for each frame of the animation, also for those skipped
    virtual void OnAnimationCompleted() {}

    virtual void OnHit(bool& preventDamage, bool isLeft, int starsUsed) {}
    virtual bool CanBeHit(bool isLeft) { return true; }  // a punch asks; some blows are answered at once
    virtual bool IsFarAway() const { return false; }
    virtual bool ShouldInstantKO(int starsUsed) const { return false; }

protected:
    // The pad of the one who boxes.
    static void VibrateLightly();
    static void VibrateLightly(float time);

private:
    void AnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);

    int m_lastReportedFrame = -1;
};
