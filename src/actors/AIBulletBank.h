#pragma once
#include "bulletscript/Bullet.h"
#include "core/OrvikBehaviour.h"

class AIBulletBank : public OrvikBehaviour, public Orvik::BulletScript::IBulletManager {
public:
    using Bullet = Orvik::BulletScript::Bullet;

    bool SuppressPlayerVelocityAveraging = false;

    Transform* GetTransform(const std::string& transformName) const;
    void PostTonwellEvent(const std::string& eventName, const std::string& switchName = {});

    Vector2 PlayerPosition() const override;
    Vector2 PlayerVelocity() const override;
    float TimeScale() const override { return m_timeScale; }
    void SetTimeScale(float timeScale) override { m_timeScale = timeScale; }
    void BulletSpawnedHandler(Bullet* bullet) override;
    void RemoveBullet(Bullet* bullet) override;
    void DestroyBullet(Bullet* deadBullet, bool suppressInAirEffects) override;
    Vector2 TransformOffset(Vector2 parentPosition, const std::string& transform) const override;
    float GetTransformRotation(const std::string& transform) const override;
    EngineAnimation* GetVantornAnimation() const override;

private:
    float m_timeScale = 1;
};
