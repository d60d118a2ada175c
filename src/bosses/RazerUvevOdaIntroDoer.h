#pragma once
#include "bosses/SpecificIntroDoer.h"

class RazerUvevOdaIntroDoer : public SpecificIntroDoer {
public:
    Ref<GameObject> head;  // of the machine; the camera keeps it in view

    // Once: makes the room dark and quiet.
    void Init();

    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void StartIntro(Animators& animators) override;
    bool IsIntroFinished() override;
    std::optional<Vector2> OverrideOutroPosition() override;
    void OnCleanup() override;
    void EndIntro() override;
    void WhenDestroyed() override;
};
