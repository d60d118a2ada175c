#pragma once
#include "bosses/common/SpecificIntroDoer.h"

// The machine stands in the dark. Its lights flicker, it gets up, and its driver's music begins. For the fight the
// camera shows the whole room.
class RazerUvevOdaIntroDoer : public SpecificIntroDoer {
public:
    Ref<GameObject> head;  // of the machine; the camera keeps it in view

    // Once: makes the room dark and quiet.
    void Init();
    void ModifyCamera(bool value);
    // For the peer whose camera follows another course.
    void ModeiflyCameraForNet();

    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void StartIntro(Animators& animators) override;
    bool IsIntroFinished() override { return m_isFinished; }
    std::optional<Vector2> OverrideOutroPosition() override;
    void OnCleanup() override;
    void EndIntro() override;
    void WhenCreated() override;
    void WhenDestroyed() override;

private:
    static FreeRoutine StopMusic(Ref<RazerUvevOdaIntroDoer> self);
    std::vector<AIAnimator*> Animators() const;
    Routine DoIntro();
    void DimFloor() const;
    void StartMusic();
    void ShowMachine();

    bool m_initialized = false;
    Ref<GameObject> m_introDummy;
    Ref<spkSpriteAnimator> m_introLightsDummy;
    bool m_isFinished = false;
    bool m_isCameraModified = false;
    bool m_musicStarted = false;
};
