/*
 * Puts a dying boss's effects, sounds and debris into the world. Both ways to explode end in
 * ShowOnBoss, which ties the effect's sprite to the boss's own; the random one only chooses effect
 * and place first. The victory tune is a held sound that HoldVictoryTune begins and SoundLastBlast
 * ends, so whoever holds it must reach one of the functions that let it go.
 */
#include "bosses/common/BossExplosions.h"

#include "actors/HealthHaver.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikBehaviour.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"
#include "world/explosions/Exploder.h"

void ShowOnBoss(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place, float height) {
    // A null effect is allowed. One without a sprite is still spawned, but it isn't layered with
    // the boss.
    GameObject* explosion = vfx ? SpawnManager::SpawnVFX(vfx, Vector2Extensions::ToVector3ZUp(place)) : nullptr;
    auto* picture = explosion ? explosion->GetComponent<spkBaseSprite>() : nullptr;
    if (!picture) return;
    picture->HeightOffGround = height;
    boss.sprite()->AttachRenderer(picture);
    boss.sprite()->UpdateZDepth();
}

void ExplodeOnBoss(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place, float untilLastBlast, float height) {
    constexpr float kHush = 0.67f;  // in which the burst before dies away, too
    // With 1 second left the burst sounds; with 0.5, or exactly 0.67, the stop event is posted
    // instead. The picture is shown either way.
    Audio::Post(untilLastBlast > kHush ? "Play_BOSS_burst_01" : "Stop_BOSS_burst_01", boss.gameObject());
    ShowOnBoss(boss, vfx, place, height);
}

void SoundLastBlast(const OrvikBehaviour& boss) {
    Audio::Post("Play_BOSS_last_blast_01", boss.gameObject());
    if (boss.healthHaver()) LetVictoryTuneBegin(*boss.healthHaver());
}

// Begin and End must get the same boss and the same name, or the hold isn't found again.
static constexpr const char* kDying = "State_BOSS_Dying_on";
void HoldVictoryTune(HealthHaver& boss) { HeldSound::Begin(&boss, kDying); }
void LetVictoryTuneBegin(HealthHaver& boss) { HeldSound::End(&boss, kDying); }

void ShakeByLastBlast(const OrvikBehaviour& boss) {
    static const ScreenShakeSettings kShake{1.2f, 8, 0.4f, 0.5f};
    const Vector2 center = boss.specRigidbody()->HitboxPixelCollider()->UnitCenter();
    SoundLastBlast(boss);
    Exploder::DoDistortionWave(center, 0.6f, 0.15f, 12, 0.6f);
    GameManager::Instance()->MainCameraController()->DoScreenShake(kShake, center);
}

void ExplodeSomewhereOnBoss(const OrvikBehaviour& boss, const std::vector<Ref<GameObject>>& effects, float margin,
                            float untilLastBlast, float height) {
    // RandomElement needs at least one effect to choose from.
    if (effects.empty()) return;
    GameObject* vfx = OrvikUtility::RandomElement(effects);
    const PixelCollider& body = *boss.specRigidbody()->HitboxPixelCollider();
    ExplodeOnBoss(boss, vfx, OrvikUtility::RandomVector2(body.UnitBottomLeft(), body.UnitTopRight(), {margin, margin}),
                  untilLastBlast, height);
}

DebrisObject* BreakOffBoss(const OrvikBehaviour& boss, const std::vector<Ref<GameObject>>& pieces, Vector2 place) {
    GameObject* piece = pieces.empty() ? nullptr
                                       : SpawnManager::SpawnVFX(OrvikUtility::RandomElement(pieces),
                                                                Vector2Extensions::ToVector3ZUp(place));
    // Null stands for an empty list as well as for a spawn that gave nothing, so callers have to
    // check.
    if (!piece) return nullptr;
    piece->transform()->SetParent(SpawnManager::Instance()->VFX);
    if (auto* picture = piece->GetComponent<spkBaseSprite>(); picture && boss.sprite())
        boss.sprite()->AttachRenderer(picture);
    if (auto* breakable = piece->GetComponent<MinorBreakable>()) breakable->SetEnabled(true);
    // A piece that already carries debris settings keeps them, but for the three set here.
    auto* debris = GetOrAddComponent<DebrisObject>(piece);
    debris->decayOnBounce = 0.5f;
    debris->bounceCount = 1;
    debris->canRotate = true;
    return debris;
}
