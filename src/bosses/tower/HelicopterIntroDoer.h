#pragma once
#include "bosses/common/SpecificIntroDoer.h"

// The pilot has his say; for the fight the camera shows more of the room, and stays in it.
class HelicopterIntroDoer : public SpecificIntroDoer {
public:
    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void StartIntro(Animators& animators) override;
    bool IsIntroFinished() override { return m_isFinished; }
    std::optional<Vector2> OverrideOutroPosition() override;
    void EndIntro() override;

private:
    static constexpr float kFightZoom = 0.75f;

    Routine DoIntro();

    bool m_isFinished = false;
};
