/*
 * Starts the bullet source among its children anew whenever its pattern has ended and the delay
 * has passed.
 */
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikTime.h"

// Replays a pattern over and over.
class TestBulletScript : public OrvikBehaviour {
public:
    float fireDelay = 1;

    void WhenCreated() override { m_bulletSource = gameObject()->GetComponentInChildren<BulletScriptSource>(); }

    void EachFrame() override {
        // Time counts only after the end, so fireDelay is the pause between two patterns, however
        // long each lasts.
        if (!m_bulletSource->IsEnded()) return;
        m_counter += OrvikTime::DeltaTime();
        if (m_counter <= fireDelay) return;
        m_counter = 0;
        m_bulletSource->Initialize();
    }

private:
    Ref<BulletScriptSource> m_bulletSource;
    float m_counter = 0;
};
CLASS(TestBulletScript, OrvikBehaviour, fireDelay);
