#pragma once
#include "bosses/common/SpecificIntroDoer.h"
#include "view/ScreenShakeSettings.h"

// The last boss's second form rises out of a pit, and fills one side of its room for the whole fight.
class DerovodoIntroDoer : public SpecificIntroDoer {
public:
    Ref<GameObject> head;
    ScreenShakeSettings screenShake;

    void WhenStarted() override;
    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void StartIntro(Animators& animators) override;
    bool IsIntroFinished() override { return m_isFinished; }
    std::optional<Vector2> OverrideOutroPosition() override;
    void EndIntro() override;
    void WhenDestroyed() override;

    void ModifyCamera(bool value);
    void BlockPitTiles(bool value) const;

private:
    Routine DoIntro();

    bool m_isFinished = false;
    bool m_isCameraModified = false;
};
