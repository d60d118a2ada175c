#pragma once
#include "core/OrvikBehaviour.h"

class BulletCurtainParticleController;
class PlayerController;
class RoomHandler;

// A curtain of falling shells before a way out of time. Whoever steps through its `WarpPointHandler` stands at the end
// of time, where there is neither map nor fight.
class BulletVeilController : public OrvikBehaviour {
public:
    Ref<spkSpriteAnimator> VeilAnimator;
    std::string OpenVeilAnimName;
    std::string CloseVeilAnimName;
    std::vector<Ref<BulletCurtainParticleController>> ParticleControllers;
    Ref<GameObject> DepartureVFX;
    Ref<GameObject> ArrivalVFX;

    void WhenStarted() override;
    void EachFrame() override;

private:
    Routine Begin();
    Routine HandleVeilParticles(bool isClosing);
    // Each says how long the way waits for it.
    float OnPreWarp(PlayerController* player);
    float OnWarping(PlayerController* player);
    float OnWarpDone(PlayerController* player);
    static void ActivateEndTimes();

    bool m_isOpen = false;
    bool m_hasWarped = false;
    Ref<RoomHandler> m_parentRoom;
};
