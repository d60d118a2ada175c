#pragma once
#include "bulletscript/Bullet.h"
#include "bulletscript/BulletScriptSelector.h"
#include "core/IntVector2.h"
#include "modes/ChallengeModifier.h"

class ChainLightningModifier;
class Projectile;

// Fires a pattern near the players time and again. Lightning links its bullets.
class CircleBurstChallengeModifier : public ChallengeModifier {
public:
    BulletScriptSelector BulletScript;
    Ref<GameObject> tellVFX;
    Ref<GameObject> ChainLightningVFX;
    float NearRadius = 5;  // the least and the greatest distance from every player
    float FarRadius = 9;
    float StartDelay = 3;
    float TimeBetweenWaves = 10;

    bool IsValid(RoomHandler* room) const override;
    bool BelongsToFight() const override { return true; }
    // A cell at such distances from every player, if there is one.
    static std::optional<IntVector2> GetAppropriateSpawnPointForChallengeBurst(RoomHandler* room, float tooCloseRadius,
                                                                               float tooFarRadius);
    bool Preprocessed = false;  // its pace goes with that of the shockwaves
    void SpawnBulletScriptForNet(Vector3 targetPos);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    Routine PairWithShockwaves();
    Routine LaunchWave(Vector2 position);
    void LinkBullet(Orvik::BulletScript::Bullet* bullet, Projectile* projectile);
    static void Link(ChainLightningModifier* from, ChainLightningModifier* to);
    void Cleanup();

    Ref<RoomHandler> m_room;
    float m_waveTimer = 5;
    std::vector<Ref<ChainLightningModifier>> m_clms;  // of the bullets, each linked to the one before
};
