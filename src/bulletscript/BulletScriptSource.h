#pragma once
#include "bulletscript/Bullet.h"
#include "bulletscript/BulletScriptSelector.h"
#include "core/OrvikBehaviour.h"

// Runs one pattern from where its object stands.
class BulletScriptSource : public OrvikBehaviour {
public:
    using Bullet = Orvik::BulletScript::Bullet;

    BulletScriptSelector BulletScript;
    Ref<Bullet> RootBullet;
    Ref<AIBulletBank> BulletManager;
    // The pattern no longer follows its object.
    bool FreezeTopPosition = false;

    // Runs a pattern from an object, in place of the last one there.
    static BulletScriptSource* Run(GameObject* place, AIBulletBank* bank, const BulletScriptSelector& script);

    // Starts the pattern anew; bullets that are already flying go on.
    void Initialize();
    void ForceStop();
    // For those who stop it at once: a frame may be too short for a tick.
    void FinishFirstTick();
    bool IsEnded() const { return !RootBullet || RootBullet->IsEnded(); }

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    Vector2 Muzzle() const;

    int m_lastUpdatedFrame = -1;
    bool m_hasBegun = false;
};
