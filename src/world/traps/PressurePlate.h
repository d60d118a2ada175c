#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;
struct CollisionData;

// Tells when the first body steps on it, and when the last one has left.
class PressurePlate : public OrvikBehaviour {
public:
    bool PlayersCanTrigger = true;  // and then nobody else
    bool EnemiesCanTrigger = false;
    bool ArbitraryObjectsCanTrigger = false;
    bool CanUnpress = true;
    std::string depressAnimationName;
    std::string unpressAnimationName;
    bool ignoreViceClient = false;  // its player doesn't count

    Event<void(PressurePlate* plate)> OnPressurePlateDepressed;
    Event<void(PressurePlate* plate)> OnPressurePlateUnpressed;

    void WhenStarted() override;
    void EachFrame() override;

private:
    void HandleEntered(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleLeft(SpeculativeRigidbody* body, SpeculativeRigidbody* source);
    bool CountPlayer(PlayerController* player);
    void StepOn(SpeculativeRigidbody* body);
    void Add(GameObject* depressor);

    std::vector<Ref<GameObject>> m_currentDepressors;
    std::vector<Ref<PlayerController>> m_queuedDepressors;  // in the air
    bool m_pressed = false;
};
