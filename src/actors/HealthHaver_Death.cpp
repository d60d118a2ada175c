/*
 * Carries a death from the last blow to the removal of the object. Die fires OnPreDeath, lets a
 * handler call the death off, ends a boss's fight and starts the death clip; FinalizeDeath fires
 * OnDeath and destroys what doesn't persist. In between, the death may wait for its clip or, in
 * co-op, for the host, so its direction and origin are kept in members. EndBossState acts once and
 * leaves the end of the whole fight to the room's last boss.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/BossKillCam.h"
#include "core/GameWindows.h"
#include "core/Vector2Extensions.h"
#include "core/shown/BossBars.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/content/Preferences.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/net/Network.h"
#include "net/GameNetPortal.h"
#include "net/MonsterStateNbe.h"
#include "net/NetProcessMgr.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerSpaceshipController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"
#include "world/explosions/Exploder.h"

// FinalizeDeath leaves an object of this name standing, and ManualDestroy removes it. The whole
// name is compared, suffix included.
static bool IsVivOdi(const GameObject* object) { return object->Name() == "VivOdi(Clone)"; }

void HealthHaver::CallOnPreDeath(Vector2 finalDamageDirection) {
    // The flag is set before the handlers run, so one that leads back here doesn't fire the event
    // twice.
    if (!std::exchange(m_isCallPreDeath, true)) OnPreDeath(finalDamageDirection);
}

void HealthHaver::ReturnToLife() {
    // Without this the next death would pass without OnPreDeath, and a deadline from the last one
    // would still be running.
    m_isCallPreDeath = m_isEndAsked = false;
    m_endsBy = std::numeric_limits<float>::infinity();
    EndAllInvulnerability();
}

void HealthHaver::Die(Vector2 finalDamageDirection, bool isMultiplayerSync) {
    m_finalDamageDirection = finalDamageDirection;
    m_isMultiplayerSyncDie = isMultiplayerSync;
    if (isPlayerCharacter) EndFlashEffects();
    // A chance of 1 or more skips the roll; 0.25 passes if the roll is below 0.25.
    bool firesPattern = spawnBulletScript && !IsFallingIntoPit() &&
                        (chanceToSpawnBulletScript >= 1 || Random::Value() < chanceToSpawnBulletScript);
    if (firesPattern) {
        if (noCorpseWhenBulletScriptDeath && aiActor()) aiActor()->CorpseObject = nullptr;
        if (bulletScriptType == BulletScriptType::OnAnimEvent && spriteAnimator())
            spriteAnimator()->AnimationEventTriggered.Add<&HealthHaver::BulletScriptEventTriggered>(this);
    }
    CallOnPreDeath(finalDamageDirection);
    if (firesPattern && bulletScriptType == BulletScriptType::OnPreDeath) DieSpawnBullet();

    // A handler of OnPreDeath may have healed him, which calls the death off. For a player the
    // flag is cleared, so that his next death fires the event again. A death told by the network
    // goes on whatever the health is here.
    if (!isMultiplayerSync && IsAlive()) {
        Log::Message("[HealthHaver]复活? {0}", gameObject()->Name());
        if (isPlayerCharacter) m_isCallPreDeath = false;
        return;
    }
    SetIsVulnerable(false, "death");
    if (deathEffect) SpawnManager::SpawnVFX(deathEffect, transform()->Position());
    // Stands before the return for manual handling, so that the fight ends in that case too.
    if (IsBoss()) EndBossState(true);
    if (ManualDeathHandling) return;
    // If the clip is waited for, DeathAnimationComplete does the rest; otherwise the death goes on
    // in this same call.
    if (spriteAnimator() && PlayDeathAnimation(firesPattern) && WaitForDeathAnimation()) return;
    if (spawnBulletScript && bulletScriptType == BulletScriptType::OnDeath && !IsFallingIntoPit()) DieSpawnBullet();
    FinalizeDeath(!isMultiplayerSync, finalDamageDirection);
}

bool HealthHaver::IsFallingIntoPit() const { return gameActor() && gameActor()->IsFalling(); }

// Whether there is one.
bool HealthHaver::PlayDeathAnimation(bool firesPattern) {
    spkSpriteAnimator* animator = spriteAnimator();
    std::string name =
        firesPattern && !overrideDeathAnimBulletScript.empty() ? overrideDeathAnimBulletScript : overrideDeathAnimation;
    float angle = ToAngle(m_finalDamageDirection);
    if (name.empty() && aiAnimator()) {
        aiAnimator()->SetEnabled(false);
        if (aiAnimator()->HasDirectionalAnimation("death")) {
            // Turns him towards where the blow came from: one that drives him at 0 degrees makes
            // him face 180. A facing that was locked before is kept.
            if (!std::exchange(aiAnimator()->LockFacingDirection, true))
                aiAnimator()->SetFacingDirection(std::fmod(angle + 180, 360.0f));
            name = "death";
        }
    }
    if (!name.empty() && aiAnimator()) {
        aiAnimator()->PlayUntilCancelled(name);
        return animator->currentClip != nullptr;
    }
    if (Is<PlayerSpaceshipController>(gameActor())) {
        Exploder::DoDefaultExplosion(gameActor()->CenterPosition(), {});
        return false;
    }
    // The added 22.5 centres the eight sectors on their directions: 350 degrees becomes 12.5 and
    // shares a sector with 10, which becomes 32.5. GetDeathClip expects an angle shifted like
    // this.
    std::string clip = name.empty() ? GetDeathClip(Mathf::Repeat(angle + 22.5f, 360)) : overrideDeathAnimation;
    if (clip.empty() || !animator->GetClipByName(clip)) return false;
    animator->Play(clip);
    return true;
}

// The end of the clip then ends the death. Players don't wait.
bool HealthHaver::WaitForDeathAnimation() {
    constexpr float kLongerThanAny = 8;
    spkSpriteAnimator* animator = spriteAnimator();
    // A clip that isn't running would not report its end, so waiting for it could leave the death
    // open.
    if (isPlayerCharacter || IsFallingIntoPit() || !animator->Playing() || !animator->IsEnabled()) return false;
    animator->AnimationEventTriggered.Add<&HealthHaver::DeathEventTriggered>(this);
    animator->AnimationCompleted.Add<&HealthHaver::DeathAnimationComplete>(this);
    // Nobody who is dead shields those behind him.
    if (!IsBoss() && !persistsOnDeath && specRigidbody())
        specRigidbody()->AddCollisionLayerIgnoreOverride(CollisionMask::LayerToMask(CollisionLayer::Projectile));
    // Bosses and objects without an AIActor get no deadline here; their death rests on the clip's
    // end.
    if (aiActor() && !IsBoss()) EndDeathBy(kLongerThanAny);
    return true;
}

void HealthHaver::EndDeathBy(float patience) { m_endsBy = Time::GameTime() + patience; }

std::string HealthHaver::GetDeathClip(float damageAngle) const {
    const spkSpriteAnimator* animator = spriteAnimator();
    if (!animator) return "";
    auto ifKnown = [animator](const char* name) { return animator->GetClipByName(name) ? name : ""; };
    if (m_player && m_player->hasArmorlessAnimations && currentArmor == 0) return ifKnown("death_armorless");
    static constexpr std::array<const char*, 8> kClips = {"die_right",     "die_back_right", "die_back",
                                                          "die_back_left", "die_left",       "die_front_left",
                                                          "die_front",     "die_front_right"};
    // An angle of 95 gives sector 2 and die_back; if that clip is missing, die_right, death and
    // die are tried in turn. The clamp keeps the index within the eight names.
    int sector = Mathf::Clamp(Mathf::FloorToInt(Mathf::Repeat(damageAngle, 360) / 45), 0, 7);
    const char* side = sector <= 2 || sector == 7 ? "die_right" : "die_left";
    for (const char* name : {kClips[sector], side, "death", "die"})
        if (animator->GetClipByName(name)) return name;
    return "";
}

void HealthHaver::DeathEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    const std::string& event = clip->GetFrame(frame).eventInfo;
    if (event == "lastBlast" && IsBoss() && !IsAnotherBossAlive()) ShakeByLastBlast(*this);
    if (event != "disableColliders" || !specRigidbody()) return;
    for (PixelCollider* collider : specRigidbody()->PixelColliders) collider->Enabled = false;
}

void HealthHaver::DeathAnimationComplete(spkSpriteAnimator*, spkSpriteAnimationClip*) {
    FinalizeDeath(!m_isMultiplayerSyncDie, m_finalDamageDirection);
}

// In co-op an enemy's death passes here twice: the first call sends the request and returns, the
// second, with needNetSanyc false, ends it. If SendDeSpawnMonster returns false, the first call
// goes on to the end itself.
void HealthHaver::FinalizeDeath(bool needNetSanyc, Vector2 finalDamageDirection) {
    constexpr float kLongestAnswer = 3;
    // The host ends an enemy's death for everybody, once both have it.
    if (needNetSanyc && aiActor() && GameNetPortal::IsMultiplayerMode() &&
        GameNetPortal::Instance()->NetProcessMgr->SendDeSpawnMonster(aiActor()->NetObjID, true, !persistsOnDeath,
                                                                     finalDamageDirection)) {
        m_finalDamageDirection = finalDamageDirection;
        m_isEndAsked = true;
        // A guest waits for the host, or for his heir, however long that takes.
        return EndDeathBy(Network::IsServer() ? kLongestAnswer : std::numeric_limits<float>::infinity());
    }
    // Cleared before the handlers run, so that the deadline can't end the same death again.
    m_endsBy = std::numeric_limits<float>::infinity();
    LetVictoryTuneBegin(*this);
    OnDeath(lastIncurredDamageDirection);
    if (aiActor() && aiActor()->IsFalling() && !aiActor()->HasSplashed) {
        GameManager::Instance()->Dungeon()->tileIndices.DoSplashAtPosition(sprite()->WorldCenter());
        aiActor()->HasSplashed = true;
    }
    if (!isPlayerCharacter && GameManager::HasInstance() && GameManager::Instance()->InTutorial) TellTutorial();
    if (!persistsOnDeath && !IsVivOdi(gameObject())) gameObject()->Destroy();
}

void HealthHaver::TellTutorial() const {
    GameManager::BroadcastRoomTalkDoerFsmEvent("enemyKilled");
    if (!IsBoss() || Preferences::GetInt("Wir_Tut_1") != 0) return;
    GameWindows::Open(UIWindowId::Tutorial, {true, 7});
    Preferences::SetInt("Wir_Tut_1", 1);
    Preferences::Save();
}

void HealthHaver::ManualDestroy() {
    if (IsVivOdi(gameObject())) gameObject()->Destroy();
}

// --- The pattern of a death ---

void HealthHaver::BulletScriptEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    // Acts on each frame so marked: a clip with two of them spawns the pattern twice.
    if (clip->GetFrame(frame).eventInfo == "fire") DieSpawnBullet();
}

void HealthHaver::DieSpawnBullet() {
    SpawnManager::SpawnBulletScript(gameActor(), bulletScript);
    MonsterStateNbe* state = nullptr;
    if (isPlayerCharacter || !aiActor() || !GameNetPortal::IsMultiplayerMode()) return;
    if (GameNetPortal::Instance()->NetProcessMgr->TryGetMonsterNbeViaNetObjId(aiActor()->NetObjID, state))
        state->SyncMonsetrDieSpawnBulletServerRpc(Network::LocalClientId());
}

void HealthHaver::DieSpawnBulletForNet(const BulletScriptSelector& deathBulletScript) {
    // Spawns the pattern directly, because DieSpawnBullet would report it to the server once more.
    bulletScript = deathBulletScript;
    SpawnManager::SpawnBulletScript(gameActor(), bulletScript);
}

// --- Bosses ---

void HealthHaver::EndBossState(bool triggerKillCam) {
    // A later call does nothing, as when Die follows one from elsewhere, so the bar, kill cam and
    // music aren't ended twice.
    if (std::exchange(m_endBossStateCalled, true)) return;
    if (HasHealthBar()) BossBars::OnBossGone(this);
    // With two bosses, the first to fall loses just its bar; saving, sound, kill cam and music
    // wait for the second.
    if (IsAnotherBossAlive()) return;
    if (!GameNetPortal::IsMultiplayerMode() && !GameManager::Instance()->InTutorial)
        if (PlayerController* player = PlayerInAction(); player && player->CurrentRoom())
            player->CurrentRoom()->HandleSaveMidGameData();
    Audio::Post("Play_BOSS_general_death_01", gameObject());
    if (triggerKillCam) BossKillCam::Show(nullptr, specRigidbody());
    if (HasHealthBar()) BossBars::OnFightOver();
    DungeonFloorMusicController* music = GameManager::Instance()->DungeonMusicController();
    // There are three outcomes: without a kill cam the music ends without victory, with one it
    // ends in victory, and if forcePreventVictoryMusic is set then neither call is made.
    if (!triggerKillCam)
        music->EndBossMusicNoVictory();
    else if (!forcePreventVictoryMusic) {
        music->EndBossMusic();
        HoldVictoryTune(*this);
    }
}

bool HealthHaver::IsAnotherBossAlive() const {
    // Without an AIActor or a room no others can be looked up, so this one counts as the last.
    if (!aiActor() || !aiActor()->parentRoom) return false;
    for (const AIActor* enemy : aiActor()->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        const HealthHaver* health = enemy ? enemy->healthHaver() : nullptr;
        // IsBoss holds for sub-bosses and secret bars too, so these also keep the fight going.
        if (health && health != this && health->IsBoss() && health->IsAlive()) return true;
    }
    return false;
}
