/*
 * Keeps particle systems at the third eye of whichever picture of the dragon is active, and lets
 * them emit only while that point is active.
 */
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/ParticleSystemRenderer.h"
#include "run/GameManager.h"

// What rises from the dragon's third eye, wherever that is drawn just now.
class VivOdiThirdEyeController : public Component {
public:
    Ref<GameObject> IntroDummy;
    Ref<GameObject> IntroAttachPoint;
    Ref<GameObject> RoarDummy;
    Ref<GameObject> RoarAttachPoint;
    Ref<GameObject> AttachPoint;
    std::vector<Ref<ParticleSystem>> particleSystems;

    void EachFrameLate() override {
        // The intro's dummy comes first, then the roar's, and the fight's own point when neither
        // is active.
        GameObject* place = IntroDummy && IntroDummy->IsActive() ? IntroAttachPoint
                            : RoarDummy && RoarDummy->IsActive() ? RoarAttachPoint
                                                                 : AttachPoint;
        const bool isSeen = place && place->IsActive();
        if (isSeen) transform()->SetPosition(place->transform()->Position());
        for (ParticleSystem* particles : particleSystems) {
            particles->GetComponent<ParticleSystemRenderer>()->SetEnabled(true);
            // Only the emission is turned off, so particles that have already risen live out their
            // time.
            particles->emits = isSeen;
            // During the intro the particles are advanced by hand with a step that does not depend
            // on game time; afterwards Play lets them run by themselves again.
            if (GameManager::IsBossIntro)
                particles->Simulate(GameManager::INVARIANT_DELTA_TIME);
            else
                particles->Play();
        }
    }
};
CLASS(VivOdiThirdEyeController, Component, IntroDummy, IntroAttachPoint, RoarDummy, RoarAttachPoint, AttachPoint,
      particleSystems);
