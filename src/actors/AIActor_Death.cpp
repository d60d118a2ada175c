/*
 * Takes an enemy from its last blow to what remains of it. PreDeath starts the routines that run
 * beside the death animation, and ForceDeath then pays out, leaves a corpse or smoke, and signs
 * the enemy off from room, pathfinder and partner. EraseFromExistence and Transmogrify reach an
 * end by other ways, without a corpse. In a session, messages let the other side follow, so the
 * handlers must bear hearing of a death they already know.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/GameActorEffect.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Pathfinder.h"
#include "bosses/enemies/CorpseSpawnController.h"
#include "bosses/enemies/SpawnEnemyOnDeath.h"
#include "bosses/last/VadedurodoDeathController.h"
#include "core/OrvikTime.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/net/Network.h"
#include "guikit/qvStringExtensions.h"
#include "items/PassiveItem.h"
#include "items/active/CorpseExplodeActiveItem.h"
#include "net/GameNetPortal.h"
#include "net/MonsterEvent.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/PlatformInterface.h"
#include "run/ResourceCache.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/GlobalSparksDoer.h"

// --- While it dies ---

void AIActor::PreDeath(Vector2 finalDamageDirection) {
    // The death clip has to run at normal pace, because its unscaled length times the shadow
    // below.
    ResetAnimationPace();
    float length = DeathAnimationLength(finalDamageDirection);
    // Without a clip the length is 0 and the shadow is left alone. TakeAwayShadow divides by this
    // length.
    if (shadowDeathType != ShadowDeathType::None && length > 0) StartRoutine(TakeAwayShadow(length));

    PlatformInterface* platform = GameManager::Instance()->platformInterface;
    if (healthHaver()->IsBoss()) {
        if (HasBeenGlittered) platform->AchievementUnlock(Achievement::KILL_BOSS_WITH_GLITTER);
        if (IsBlackPhantom()) platform->AchievementUnlock(Achievement::BEAT_A_JAMMED_BOSS);
    } else if (IsBlackPhantom() && !SuppressBlackPhantomCorpseBurn) {
        StartRoutine(BurnBlackPhantomCorpse());
    }
    auto rides = [](const PlayerController* player) {
        return player->healthHaver()->IsAlive() && player->IsInMinecart();
    };
    // Counts one kill, however many living players ride.
    if (IsNormalEnemy && std::ranges::any_of(GameManager::Instance()->AllPlayers(), rides))
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::ENEMIES_KILLED_WHILE_IN_CARTS, 1);
}

// Null when it has none.
static const spkSpriteAnimationClip* DeathClipOf(const AIActor& enemy, Vector2 finalDamageDirection) {
    std::string name;
    if (enemy.aiAnimator() && enemy.aiAnimator()->HasDirectionalAnimation("death")) {
        // The directional animation is asked for the angle -90, whichever way the blow came. The
        // direction of the damage matters only in the other branch.
        const DirectionalAnimation::Info* info = enemy.aiAnimator()->GetDirectionalAnimation("death")->GetInfo(-90.0f);
        if (info) name = info->name;
    } else {
        name = enemy.healthHaver()->GetDeathClip(ToAngle(finalDamageDirection));
    }
    // A missing name, animator or clip leads to null, which DeathAnimationLength turns into 0.
    return name.empty() || !enemy.spriteAnimator() ? nullptr : enemy.spriteAnimator()->GetClipByName(name);
}

float AIActor::DeathAnimationLength(Vector2 finalDamageDirection) const {
    const spkSpriteAnimationClip* clip = DeathClipOf(*this, finalDamageDirection);
    return clip ? clip->BaseClipLength() : 0;
}

// Fades the shadow along with the animation or shrinks it over time. A quarter of the way through,
// its alpha or its scale is 0.75.
Routine AIActor::TakeAwayShadow(float length) {
    bool isFading = shadowDeathType == ShadowDeathType::Fade;
    // Fading reads the progress from the animator and can't do without one. Shrinking needs only
    // the time.
    if (!ShadowObject || (isFading && !aiAnimator())) co_return;
    for (float elapsed = 0; elapsed < length;) {
        co_await NextFrame();
        // The shadow may have been destroyed during the wait, so it is looked at again after each
        // frame.
        if (!ShadowObject) co_return;
        elapsed += OrvikTime::DeltaTime();
        if (isFading) {
            spkBaseSprite* shadow = ShadowObject->GetComponent<spkBaseSprite>();
            Color color = shadow->color();
            color.a = 1 - aiAnimator()->CurrentClipProgress();
            shadow->SetColor(color);
        } else {
            ShadowObject->transform()->SetLocalScale(Vector3::One() * Mathf::Clamp01(1 - elapsed / length));
        }
    }
}

// A boss begins to die on both sides at once.
void AIActor::PreDeathSyncPoint(Vector2 finalDamageDirection) {
    MonsterStateNbe* state = nullptr;
    // Other enemies need no message this early. ForceDeath reports them when they have died.
    if (!GameNetPortal::IsMultiplayerMode() || !healthHaver()->IsBoss()) return;
    if (!MonsterStateNbe::GetMonsterNbe(NetObjID, state)) return;
    Log::Message("Boss怪物死亡前同步");
    state->SyncMonsetrPreDieServerRpc(Network::LocalClientId(), finalDamageDirection);
}

// --- Death ---

static constexpr float kMoreThanEnough = 10000000;

// The host ends most deaths for both peers. Who freezes, burns out or is swallowed has ended where that happens, and is
// still known to the session.
static const MonsterEvent<> s_hasEnded("HasEnded", [](const AIActor* monster) {
    // The death dealt here sends the same message back. This test ends the exchange, as the first
    // side is already dead.
    if (monster->healthHaver()->IsAlive())
        monster->healthHaver()->ApplyDamage(kMoreThanEnough, {}, "Partner", CoreDamageTypes::None,
                                            DamageCategory::Unstoppable, true);
});

void AIActor::Die(Vector2 finalDamageDirection) { ForceDeath(finalDamageDirection); }

void AIActor::ForceDeath(Vector2 finalDamageDirection, bool allowCorpse, bool) {
    if (encounterTrackable() && GameStatsManager::HasInstance())
        GameStatsManager::Instance()->HandleEncounteredObject(encounterTrackable());
    // Before the enemy is taken off the room's list, so that those who come out of it can be there
    // by then.
    if (auto* spawner = GetComponent<SpawnEnemyOnDeath>()) spawner->ManuallyTrigger(finalDamageDirection);
    HandleRewards();
    if (!StealthDeath) {
        OnCorpseVFX.SpawnAtPosition(CenterPosition(), 0, nullptr, Vector2(), Vector2());
        // Who falls or dies in stealth leaves nothing. The jammed need a CorpseObject too, as
        // their smoke starts in LeaveCorpse.
        if (allowCorpse && CorpseObject && !m_isFalling) LeaveCorpse(finalDamageDirection);
    }
    // A dead mimic counts as a broken chest for every player.
    if (IsMimicEnemy())
        for (PlayerController* player : GameManager::Instance()->AllPlayers()) player->OnChestBroken(player, nullptr);
    if (EndsFloor()) GameManager::Instance()->Dungeon()->FloorCleared();
    if (parentRoom)
        parentRoom->DeregisterEnemy(this, false);
    else if (!CompanionOwner)
        Log::Warning("An enemy who does not have a parent room is dying... this could be a problem.");
    // The tiles are needed to release the path, so the list is emptied only after that.
    if (Pathfinder::HasInstance()) Pathfinder::Instance()->RemoveActorPath(m_upcomingPathTiles);
    m_upcomingPathTiles.clear();
    Rules::EnemyDied(*this);
    // Bosses are told to the partner earlier, by PreDeathSyncPoint.
    if (!healthHaver()->IsBoss()) s_hasEnded.Tell(this);
    if (Network::IsServer() && behaviorSpeculator()) behaviorSpeculator()->Interrupt();
}

// The last boss of its room, but on the last floor only the one with which the run ends.
bool AIActor::EndsFloor() const {
    GameManager* game = GameManager::Instance();
    if (!healthHaver()->IsBoss() || healthHaver()->IsSubboss()) return false;
    if (game->CurrentLevelOverrideState() != GameManager::LevelOverrideState::NONE) return false;
    // An enemy without a room has no other boss to wait for and goes on to the last test.
    if (parentRoom && parentRoom->HasOtherBoss(this)) return false;  // also one who still falls apart
    return !RunFloor::Current().Has(FloorTrait::LastBoss) || GetComponent<VadedurodoDeathController>();
}

// --- The corpse ---

void AIActor::LeaveCorpse(Vector2 finalDamageDirection) {
    // The jammed never leave a body, so nothing below concerns them.
    if (IsBlackPhantom()) return GoUpInSmoke();
    healthHaver()->EndFlashEffects();  // or it would lie there white
    GameObject* corpse = SpawnManager::SpawnDebris(CorpseObject, transform()->Position());
    if (!corpse) return;
    DebrisObject* debris = corpse->GetComponent<DebrisObject>();
    // The component is optional: a corpse without it is still listed and painted, but not thrown
    // or darkened.
    if (debris) {
        debris->IsCorpse = true;
        if (PassiveItem::IsFlagSetAtAll(ClassInfoOf<CorpseExplodeActiveItem>))
            debris->Priority = EphemeralObject::EphemeralPriority::Critical;
    }
    StaticReferenceManager::AllCorpses.emplace_back(corpse);
    // Stays false when a CorpseSpawnController takes over, so such a corpse is darkened below.
    bool isTinted = false;
    if (auto* spawner = corpse->GetComponent<CorpseSpawnController>())
        spawner->Init(this);
    else if (spkBaseSprite* corpseSprite = corpse->GetComponent<spkBaseSprite>())
        isTinted = PaintCorpse(corpseSprite);
    if (!debris) return;
    debris->Trigger(finalDamageDirection.Normalized(), 0.1f);
    // The colour of an effect should remain visible. Other corpses darken towards black at 0.6
    // within a quarter of a second.
    if (!isTinted) debris->FadeToOverrideColor({0, 0, 0, 0.6f}, 0.25f);
    debris->AssignFinalWorldDepth(-1.25f);
}

// Makes it look as the enemy did. Whether an effect has coloured it.
bool AIActor::PaintCorpse(spkBaseSprite* corpse) {
    static const ShaderProperty kOverrideColor = "_OverrideColor";
    // The corpse begins with the very frame that the enemy shows now.
    corpse->SetSprite(sprite()->Collection(), sprite()->spriteId());
    corpse->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_COMPLEX;
    Renderer* corpseRenderer = corpse->GetComponent<Renderer>();
    const Material* own = sprite()->GetComponent<Renderer>()->SharedMaterial();
    // A tint needs both CorpseShadow and an override colour that isn't fully transparent.
    bool isTinted = CorpseShadow && own->GetColor(kOverrideColor).a > 0;
    // In these two cases the corpse takes a copy of the enemy's material, so changes to it don't
    // reach the enemy. This must precede OwnMaterial, which then works from the copy.
    if (isTinted || (!CorpseShadow && m_isPaletteSwapped)) corpseRenderer->sharedMaterials = {own->Copy()};
    Material* material = corpseRenderer->OwnMaterial();
    if (isTinted) {
        TintCorpse(material);
    } else if (CorpseShadow && m_isPaletteSwapped) {
        // The swapped colours come from the palette, so both textures have to be carried over to
        // this shader.
        material->shader = Shader::Find("Orvik/LitSpkCustomFalloffTiltedCutoutFastPixelShadowPalette");
        material->SetMainTexture(own->MainTexture());
        material->SetTexture("_PaletteTex", own->GetTexture("_PaletteTex"));
    } else if (CorpseShadow) {
        material->shader = Shader::Find("Orvik/LitSpkCustomFalloffTiltedCutoutFastPixelShadow");
    }
    // The shadow changes its parent, or it would go when the enemy's object does.
    if (TransferShadowToCorpse && ShadowObject) ShadowObject->transform()->SetParent(corpse->transform());
    corpse->SetIsPerpendicular(false);
    corpse->HeightOffGround = -1;
    corpse->UpdateZDepth();
    return isTinted;
}

// Begins with the current override colour and lets the effects replace it. If several have a death
// tint, the last in the list wins.
void AIActor::TintCorpse(Material* material) {
    Color tint = CurrentOverrideColor();
    for (const GameActorEffect* effect : m_activeEffects) {
        if (!effect->AppliesDeathTint) continue;
        tint = effect->DeathTintColor;
        material->SetFloat("_ValueMaximum", 0.6f);
        material->SetFloat("_ValueMinimum", 0.2f);
        // Replaces the shader only without a palette swap, whose colours would be lost with it.
        if (!m_isPaletteSwapped && material->shader && Contains(material->shader->Name(), "PixelShadow", false))
            material->shader = Shader::Find("Orvik/LitCutoutUber");
    }
    material->SetColor("_OverrideColor", tint);
    // The keywords come in pairs, and each time one is turned off its opposite is turned on.
    material->DisableKeyword("BRIGHTNESS_CLAMP_OFF");
    material->EnableKeyword("BRIGHTNESS_CLAMP_ON");
    material->DisableKeyword("EMISSIVE_ON");
    material->EnableKeyword("EMISSIVE_OFF");
}

// What is left of the jammed.
void AIActor::GoUpInSmoke() {
    constexpr float kMargin = 0.15f;  // of the size
    constexpr float kDensity = 40;
    if (ShowsSmoke()) {
        Vector2 min = sprite()->WorldBottomLeft(), size = sprite()->WorldTopRight() - min;
        // The corner moves in while size is still the full one. For a sprite of 2 by 2 units it
        // moves by 0.3, the box shrinks to 1.4 by 1.4, and 1.96 * 40 gives 79 particles.
        min += size * kMargin;
        size *= 1 - 2 * kMargin;
        GlobalSparksDoer::DoRandomParticleBurst(Mathf::CeilToInt(size.x * size.y * kDensity), min, min + size,
                                                Vector3::Up() * 0.5f, 120, 0.2f, {}, Random::Range(1.0f, 1.65f), {},
                                                GlobalSparksDoer::SparksType::BLACK_PHANTOM_SMOKE);
    }
    // Plays at low quality too, where the smoke is left out.
    PlayEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_BlackPhantomDeath"), {}, false);
}

// --- Other ends ---

// Where it fell first, its fall is over. Here it may still be in it, or stand, as somebody who was about to appear.
static void LieDown(const AIActor& enemy, Vector2 finalDamageDirection) {
    // Puts the enemy straight into the last frame of its death clip, without playing it. With no
    // clip to be found it keeps its present look.
    const spkSpriteAnimationClip* clip = enemy.sprite() ? DeathClipOf(enemy, finalDamageDirection) : nullptr;
    if (!clip || clip->Empty()) return;
    // The animator exists here, because DeathClipOf finds no clip without one.
    const spkSpriteAnimationClip* shown = enemy.spriteAnimator()->currentClip;
    if (shown && shown->name == enemy.OverrideBrindlecrestDeath) return;  // rolled over
    const spkSpriteAnimationFrame& last = clip->frames.back();
    enemy.sprite()->SetSprite(last.spriteCollection, last.spriteId);
}

void AIActor::ClientDie(bool, int assignedCurrencyToDrop, bool canDropCurrency, Vector2 finalDamageDirection) {
    // Only the first call counts, so a repeated message can't change the currency any more.
    if (std::exchange(m_clientDieCalled, true)) return;
    if (healthHaver()->IsBoss())
        healthHaver()->EndBossState(false);
    else
        LieDown(*this, finalDamageDirection);
    AssignedCurrencyToDrop = assignedCurrencyToDrop;
    CanDropCurrency = canDropCurrency;
}

void AIActor::EraseFromExistence(bool suppressDeathSounds, bool) {
    // Must be set before the damage, since ForceDeath reads it to leave out the corpse and its
    // effects.
    StealthDeath = true;
    if (behaviorSpeculator()) behaviorSpeculator()->InterruptAndDisable();
    if (suppressDeathSounds) healthHaver()->SuppressDeathSounds = true;
    healthHaver()->ApplyDamage(kMoreThanEnough, {}, "Erasure", CoreDamageTypes::None, DamageCategory::Unstoppable,
                               true);
    DropHiddenItems();
    MonsterStateNbe* state = nullptr;
    // Tells the other side to remove its copy in the same quiet way. This needs NetObjID and so
    // comes before the object is destroyed.
    if (GameNetPortal::IsMultiplayerMode() && MonsterStateNbe::GetMonsterNbe(NetObjID, state))
        state->SyncMonsetrStealthDieServerRpc(suppressDeathSounds, Network::LocalClientId());
    gameObject()->Destroy();
}

void AIActor::EraseFromExistenceWithRewards(bool suppressDeathSounds) {
    // Comes first, as the enemy's object is destroyed by the next call.
    HandleRewards();
    EraseFromExistence(suppressDeathSounds);
}

// In a session only the host makes enemies.
static const MonsterEvent<std::string> s_transmogrify("Transmogrify", [](AIActor* monster, const std::string& guid) {
    // A guest who gets this message, or a guid that isn't found, gives null and changes nothing.
    AIActor* successor = GameNetPortal::IsHostClient() ? EnemyDatabase::GetOrLoadByGuid(guid) : nullptr;
    if (successor) monster->Transmogrify(successor, nullptr);
});

// Replaces the enemy with another kind at the same place. The host spawns the successor and erases
// the old one, while a guest only pays out the rewards and asks the host by guid.
void AIActor::Transmogrify(AIActor* enemyPrefab, GameObject* effectVFX) {
    const bool isGuests = GameNetPortal::IsViceClient();
    // Stops a change into the same kind: always for a guest, and on the host once the enemy has
    // been changed before.
    if ((IsTransmogrified || isGuests) && ActorName == enemyPrefab->ActorName) return;
    if (IsMimicEnemy() || !healthHaver() || healthHaver()->IsBoss() || !healthHaver()->IsVulnerable() || !parentRoom)
        return;
    if (effectVFX) SpawnManager::SpawnVFX(effectVFX, CenterPosition());
    if (isGuests) {
        HandleRewards();
        return s_transmogrify.Tell(this, enemyPrefab->EnemyGuid);
    }
    // The successor is made before the old enemy is erased, so the room doesn't run empty in
    // between.
    AIActor* successor = Spawn(enemyPrefab, ToIntVector2(CenterPosition()), parentRoom, true);
    if (successor) successor->IsTransmogrified = true;
    Audio::Post("Play_ENM_wizardred_appear_01", gameObject());
    EraseFromExistenceWithRewards();
}
