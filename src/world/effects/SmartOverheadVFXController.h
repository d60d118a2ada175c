#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// An effect over a player's head that makes room for others there.
class SmartOverheadVFXController : public OrvikBehaviour {
public:
    Vector2 offset;

    // The offset is the template's own.
    void Initialize(PlayerController* attachTarget, Vector3 unusedOffset);

    void EachFrame() override;
    void OnDespawned() override;

private:
    Ref<PlayerController> m_attachedPlayer;
    Vector3 m_originalOffset;
    bool m_playerInitialized = false;
};
