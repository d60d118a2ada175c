#pragma once
#include "engine/Core.h"

class ParticleSystem;
class PlayerController;

// Keeps the particles beside it around a player, as fans do.
class CrowdOfFansSystemController : public Component {
public:
    Ref<PlayerController> Target;
    int MaxFans = 100;

    void Initialize(PlayerController* p);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override { m_numEmitted = 0; }  // the particles are gone as well

private:
    void EmitFan();
    Vector3 PlaceOf(size_t fan) const;

    Ref<ParticleSystem> m_system;
    std::vector<Vector2> m_offsets;
    bool m_initialized = false;
    int m_numEmitted = 0;
};
