#pragma once
#include "core/DungeonDataDirection.h"
#include "core/OrvikBehaviour.h"

class PlayerController;
struct IntVector2;

// What is special in the intro of one boss. It sits beside the GenericIntroDoer, which calls it in the course of the
// intro. The game's time stands still then: sprites play only while their animators are in the given list.
class SpecificIntroDoer : public OrvikBehaviour {
public:
    using Animators = std::vector<Ref<spkSpriteAnimator>>;

    // The cell from which the players walk in.
    virtual IntVector2 OverrideExitBasePosition(DungeonDataDirection directionToWalk, IntVector2 exitBaseCenter);
    // Where the camera goes at the beginning and at the end.
    virtual std::optional<Vector2> OverrideIntroPosition() { return {}; }
    virtual std::optional<Vector2> OverrideOutroPosition() { return {}; }
    virtual std::string OverrideBossMusicEvent() { return {}; }

    virtual void PlayerWalkedIn(PlayerController* player, Animators& animators) {}
    virtual void OnCameraIntro() {}
    virtual void StartIntro(Animators& animators) {}
    virtual bool IsIntroFinished() { return true; }
    virtual void OnBossCard() {}
    virtual void OnCameraOutro() {}
    virtual void OnCleanup() {}
    // Ends it at once, whatever goes on. May come twice.
    virtual void EndIntro() {}

protected:
    static Routine TimeInvariantWait(float duration);
};
