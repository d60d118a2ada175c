#pragma once
#include "bosses/common/SpecificIntroDoer.h"

class AIActor;
class Texture;

// In the marksman's past the last boss's first form brings another one of itself, made of the night.
class DizeIntroDoer : public SpecificIntroDoer {
public:
    static inline bool DoubleDize = false;  // since the last walk-in
    Ref<Texture> CosmicTex;

    std::string OverrideBossMusicEvent() override;
    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void StartIntro(Animators& animators) override;
    void OnCameraOutro() override;
    void EndIntro() override;

private:
    void SpawnOther(Animators& animators);
    void Dress() const;
    Routine DressAgain();

    Ref<AIActor> m_otherDize;
};
