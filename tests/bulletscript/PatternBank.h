/*
 * Drives one pattern at a time from a test. Start makes the pattern and becomes its manager, and
 * has to come before RunTicks, which uses the pattern directly. Whatever is fired returns through
 * BulletSpawnedHandler into one list, where destroyed bullets stay as well, so its size counts all
 * that were fired since Start.
 */
#pragma once
#include "bulletscript/Bullet.h"
#include "engine/core/Class.h"

// Keeps the bullets that a pattern fires, and runs them beside it without projectiles.
//     auto* bank = GameObject::Create()->AddComponent<PatternBank>();
//     bank->Start("ZivudaZivaSlam1");
//     bank->RunTicks(30);
class PatternBank : public Component, public Orvik::BulletScript::IBulletManager {
public:
    using Bullet = Orvik::BulletScript::Bullet;

    std::vector<Ref<Bullet>> fired;
    Ref<Bullet> pattern;
    Vector2 player = {0, -10}, playerVelocity;

    void Start(const std::string& name, float direction = 0) {
        Stop();
        // The name must be that of a Bullet type, as the result is used at once.
        pattern = As<Bullet>(NewByName(name));
        pattern->Direction = direction;
        pattern->BulletManager = this;
        pattern->Initialize();
    }
    // What a pattern waits for may refer back to it.
    void Stop() {
        // Ending it by force breaks such a cycle of Refs, which could otherwise keep both alive.
        if (pattern) pattern->ForceEnd();
        fired.clear();
    }
    void WhenDestroyed() override { Stop(); }
    void RunTicks(int count) {
        for (int i = 0; i < count; ++i) {
            pattern->DoTick();
            // Goes over a copy, since a bullet may fire during its tick and so grow the list; what
            // it fires gets its first tick in the next round.
            for (const Ref<Bullet>& bullet : std::vector(fired))
                if (!bullet->Destroyed) bullet->DoTick();
        }
    }
    std::vector<Bullet*> Flying(const std::string& bankName = {}) const {
        std::vector<Bullet*> flying;
        for (Bullet* bullet : fired)
            if (!bullet->Destroyed && (bankName.empty() || bullet->BankName == bankName)) flying.push_back(bullet);
        return flying;
    }

    Vector2 PlayerPosition() const override { return player; }
    Vector2 PlayerVelocity() const override { return playerVelocity; }
    float TimeScale() const override { return 1; }
    void SetTimeScale(float) override {}
    void BulletSpawnedHandler(Bullet* bullet) override {
        fired.push_back(bullet);
        bullet->Initialize();
    }
    void RemoveBullet(Bullet*) override {}
    void DestroyBullet(Bullet* bullet, bool) override {
        bullet->HandleBulletDestruction(Orvik::BulletScript::DestroyType::DieInAir, nullptr, true);
    }
    Vector2 TransformOffset(Vector2 parent, const std::string&) const override { return parent; }
    float GetTransformRotation(const std::string&) const override { return 0; }
    EngineAnimation* GetVantornAnimation() const override { return nullptr; }
};
