/*
 * Lights goop within a radius of 1 around a thrown cigarette when it bounces and when it lands.
 * WhenStarted needs a DebrisObject on the same object and hooks its two events; landing reuses the
 * bounce handler, then stops smoke and animation and may destroy the object.
 */
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// A cigarette that was thrown away, still lit.
class CigaretteItem : public Component {
public:
    Ref<GameObject> inAirVFX;  // puffs for as long as it lies there
    Ref<GameObject> smokeSystem;
    bool DestroyOnGrounded = false;

    void WhenStarted() override {
        Audio::Post("Play_OBJ_cigarette_throw_01", gameObject());
        auto* cigarette = GetComponent<DebrisObject>();
        // It keeps travelling after a bounce, so the next one can light another place.
        cigarette->killTranslationOnBounce = false;
        cigarette->OnBounced.Add<&CigaretteItem::OnBounced>(this);
        cigarette->OnGrounded.Add<&CigaretteItem::OnHitGround>(this);
        if (inAirVFX) StartRoutine(SpawnVFX());
    }

private:
    Routine SpawnVFX() {
        while (m_inAir) {
            SpawnManager::SpawnVFX(inAirVFX, transform()->Position());
            co_await Seconds(0.33f);
        }
    }
    void OnBounced(DebrisObject*) { DeadlyDeadlyGoopManager::IgniteGoopsCircle(transform()->Position(), 1); }
    void OnHitGround(DebrisObject* obj) {
        // The goop is lit first, since the object itself may be destroyed below.
        OnBounced(obj);
        if (smokeSystem) smokeSystem->GetComponent<ParticleSystem>()->Stop();
        if (auto* animator = GetComponent<spkSpriteAnimator>()) animator->Stop();
        if (DestroyOnGrounded) gameObject()->Destroy();
    }

    bool m_inAir = true;
};
CLASS(CigaretteItem, Component, inAirVFX, smokeSystem, DestroyOnGrounded);
