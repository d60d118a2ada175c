#pragma once
#include "engine/Core.h"

class PlayerController;

// The face over the head of somebody in a rage.
class RageFace {
public:
    void Show(PlayerController* player, GameObject* face);
    void PlayOut();

private:
    Ref<GameObject> m_face;
};

// A player hits harder for a while. A new cause makes it last longer, but no stronger.
class Rage : public Object {
public:
    float Duration = 5;
    float DamageMultiplier = 2;
    Color FlatColor;
    Ref<GameObject> OverheadVFX;

    // The duration is multiplied for this time alone. The rage goes on without whoever caused it.
    void Begin(PlayerController* player, float durationFactor = 1);

    // The tint fades over the last second.
    static void Tint(PlayerController* player, Color color, float secondsLeft);

private:
    static FreeRoutine Run(Ref<Rage> rage, Ref<PlayerController> player);

    float m_secondsLeft = 0;
    RageFace m_face;
};
