#include "core/OrvikBehaviour.h"
#include "engine/audio/Audio.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

// Makes a hero's steps heard, by the way that he has walked, so that they keep time with any pace.
class Footsteps : public OrvikBehaviour {
public:
    void EachFrameLate() override {
        constexpr float kStep = 1.7f, kJump = 3;
        const auto* player = GetComponent<PlayerController>();
        const Vector2 place = specRigidbody()->UnitBottomCenter();
        const float way = Vector2::Distance(place, m_lastStep);
        const bool walks = !player->IsRizovOriving() && !player->IsFlying() && !player->IsInMinecart() &&
                           !player->IsFalling() && player->IsVisible();
        if (walks && way < kStep) return;
        m_lastStep = place;
        if (walks && way < kJump) Audio::Post("Play_CHR_footstep_01", gameObject());
    }

private:
    Vector2 m_lastStep;
};
CLASS(Footsteps, OrvikBehaviour);
