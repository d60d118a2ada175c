#include "core/OrvikBehaviour.h"
#include "engine/gfx/ParticleSystem.h"
#include "run/GameManager.h"

// Small components that content puts on templates of effects.

// Brings another template along as a child.
class NestedPrefab : public OrvikBehaviour {
public:
    Vector3 localPosition;  // of no effect: it stands in the middle
    Vector3 localRotation;  // unless it is zero, which leaves it upright in the world
    Vector3 localScale{1, 1, 1};
    Ref<GameObject> prefab;

    void WhenCreated() override {
        Transform* child = GameObject::Instantiate(prefab, transform()->Position(), {}, transform())->transform();
        if (localRotation != Vector3::Zero()) child->SetLocalEulerAngles(localRotation);
        child->SetLocalScale(localScale);
    }
};
CLASS(NestedPrefab, OrvikBehaviour, localPosition, localRotation, localScale, prefab);

// Keeps particles going while a boss is introduced and the game's time stands still.
class PlayParticleSystemDuringBossIntro : public Component {
public:
    void WhenStarted() override { m_particleSystem = GetComponent<ParticleSystem>(); }
    void EachFrame() override {
        if (GameManager::IsBossIntro)
            m_particleSystem->Simulate(GameManager::INVARIANT_DELTA_TIME);
        else if (m_isSimulating)
            m_particleSystem->Play();
        m_isSimulating = GameManager::IsBossIntro;
    }

private:
    bool m_isSimulating = false;
    Ref<ParticleSystem> m_particleSystem;
};
CLASS(PlayParticleSystemDuringBossIntro, Component);
