/*
 * Takes a player from a hit to what comes of it: a harmless knock, a last chance, life as a ghost
 * or the end of the run. Damaged judges a hit by the health and armor left and lets EscapeDeath
 * try his rescues before it makes him helpless. Die tells the other peer, then DieLogic chooses
 * between DieLast, when nobody else is left, and HandleCoopDeath, which drops his things and makes
 * him a ghost. These routines share a passage number, raised by BeginPassage, by which one that
 * has waited sees that it was overtaken. LostThings remembers what he dropped.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "actors/StatModifier.h"
#include "bosses/common/GenericIntroDoer.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/MimicGunController.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/shown/FloorMap.h"
#include "core/shown/HeroNotice.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "input/AimDevice.h"
#include "items/BasicStatPickup.h"
#include "items/FlagItems.h"
#include "items/loot/Chest.h"
#include "items/passive/ExtraLifeItem.h"
#include "items/passive/RationItem.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/HeroLife.h"
#include "player/LostThings.h"
#include "player/PlayerController.h"
#include "player/PlayerDeathSequence.h"
#include "player/PlayerParts.h"
#include "player/PlayerRevival.h"
#include "player/PlayerScreen.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterface.h"
#include "view/Pixelator.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/explosions/Exploder.h"

// --- Hits ---

bool PlayerController::ReceivesTouchDamage() const {
    auto has = [this](const ClassInfo& item) { return PassiveItem::IsFlagSetForCharacter(this, item); };
    // A single one of these items is enough to rule contact damage out. The field can forbid it as
    // well, but setting it to true does not outweigh an item.
    return m_own->death.additionalReceivesTouchDamage && !has(ClassInfoOf<LiveAmmoItem>) &&
           !has(ClassInfoOf<SpikedArmorItem>) && !has(ClassInfoOf<HelmetItem>);
}

bool PlayerController::CanBeGrabbed() const {
    return healthHaver()->IsVulnerable() && !IsFalling() && !IsGhost && !IsEthereal.Value();
}

void PlayerController::HealthChanged(float, float) { PlayerSignals::OnHealthChanged(this); }

// Where time goes on for a partner, a menu may lie over a fight.
static void LeaveMenuWhenHit(const PlayerController& player) {
    GameManager* game = GameManager::Instance();
    // A hit on the partner's copy leaves this peer's menu open.
    if (!player.IsRemotePlayer() && game->IsPaused() && !GamePause::HoldsTime()) game->LeaveMenus();
}

// resultValue is read as the health left after the hit. The hit is fatal only if that is zero or
// less and no armor is left: 0 health with 1 armor ends in TakeHarmlessHit.
void PlayerController::Damaged(float resultValue, float, CoreDamageTypes, DamageCategory damageCategory,
                               Vector2 damageDirection) {
    DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
    LeaveMenuWhenHit(*this);
    HasTakenDamageThisRun = HasTakenDamageThisFloor = true;
    if (m_currentRoom) m_currentRoom->PlayerHasTakenDamageInThisRoom = true;
    const bool isAlone = !GameManager::IsLocalCoop();
    // The two flags pick whose side of the picture is marked. Alone, or with a partner on another
    // machine, both are true; in local coop the primary player gives true and false, the second
    // one false and true.
    if (Pixelator::HasInstance())
        Pixelator::Instance()->HandleDamagedVignette(damageDirection, isAlone || IsPrimaryPlayer(),
                                                     isAlone || !IsPrimaryPlayer());
    Exploder::DoRadialKnockback(CenterPosition(), 50, 3);

    bool isFatal = resultValue <= 0 && healthHaver()->Armor() <= 0;
    // Asked only once the hit is known to be fatal, because asking has its price: it may start the
    // revenge or use up a ration.
    if (isFatal) isFatal = !m_own->death.EscapeDeath(resultValue);
    if (!isFatal) return m_own->death.TakeHarmlessHit();  // and his charge goes on, as his finger does
    Gun* gun = CurrentGun();
    // Stands ahead of the tutorial's return, so that a charge ends there too.
    if (gun && gun->IsCharging()) gun->CeaseAttack();
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (damageCategory != DamageCategory::DamageOverTime && camera)
        camera->DoScreenShake({0.25f, 7, 0.1f, 0.3f}, CenterPosition());
    // Leaves before the helplessness and the animation flag are set, so the tutorial has nothing
    // of that kind to take back.
    if (GameManager::Instance()->InTutorial) return m_own->death.RepeatTutorialRoom();
    if (gun) gun->CeaseAttack();
    // This override and the flag below last until ClearDeadFlags takes both away.
    m_own->commands.isHelpless.AddOverride(PlayerDeath::kDying);
    m_handlingQueuedAnimation = true;
    HandleDarkSoulsHollowTransition(false);
}

// By what the player carries for this case.
bool PlayerDeath::EscapeDeath(float health) {
    // While the routine runs, another fatal hit cannot start a second one and has to be met by a
    // ration.
    const bool isRevenging = revenge && !revenge->IsDone();
    if (!isRevenging && PassiveItem::IsFlagSetForCharacter(m_player, ClassInfoOf<PoweredByRevengeItem>)) {
        revenge = StartRoutine(HandleFueledByRevenge());
        // Heals just what is missing to half a point: 0.5 for a health of 0, 1.5 for a health of
        // -1.
        healthHaver()->ApplyHealing(0.5f - health);
        if (m_player->ForceZeroHealthState) healthHaver()->SetArmor(HeroLife::kLastArmor);
        return true;
    }
    auto* ration = As<RationItem>(m_player->CurrentItem());
    if (!ration || ration->IsOnCooldown() || !ration->CanBeUsed(m_player)) return false;  // one was eaten just before
    // Read before the use, so that nothing is asked of the ration afterwards.
    float healing = ration->healingAmount;
    m_own.items.Use(ration);  // which costs him nothing
    // With a healing of 1, a health of -0.5 comes to 0.5 and he lives, while -1 comes to 0 and the
    // death goes on. The ration is used in either case.
    return health + healing > 0;
}

// Also reached by a fatal hit that EscapeDeath has turned away, so the buff is lost then too.
void PlayerDeath::TakeHarmlessHit() {
    m_player->OnReceivedDamage(m_player);
    size_t removed =
        std::erase_if(m_player->ownerlessStatModifiers, [](const auto& modifier) { return modifier->isMeatBunBuff; });
    // The stats are worked out again only if a modifier has really gone.
    if (removed == 0 || !m_player->stats) return;
    Log::Message("Did remove meatbun buff!");
    m_player->stats->RecalculateStats(m_player);
}

// Stands in for death in the tutorial: he goes back a room, without the speed he had when he was
// hit, and with his guns refilled for the next try.
void PlayerDeath::RepeatTutorialRoom() {
    m_player->RespawnInPreviousRoom(true, EscapeSealedRoomStyle::DEATH_SEQUENCE, true);
    specRigidbody()->Velocity = {};
    knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
    for (Gun* gun : m_player->inventory->AllGuns()) gun->ammo = gun->AdjustedMaxAmmo();
}

// The receiving peer passes false for needSync; with true it would send the news back again.
static const PlayerEvent<> s_lostArmor({1485216793, 2588626319},
                                       [](PlayerController* player) { player->OnLostArmor(false); });

void PlayerController::OnLostArmor(bool needSync) {
    ForceBlank();
    // The shards belong to the last piece of armor alone. Losing one of several still blanks and
    // still calls LostArmor.
    if (healthHaver()->Armor() <= 0 && lostAllArmorVFX) {
        GameObject* shards = SpawnManager::SpawnDebris(lostAllArmorVFX, sprite()->WorldTopCenter());
        if (auto* debris = shards ? shards->GetComponent<DebrisObject>() : nullptr) debris->Trigger({}, 0.5f);
    }
    LostArmor();
    if (needSync) s_lostArmor.Tell(this);
}

// --- The last chance: a kill in time ---

void PlayerController::RevengeRevive(PlayerController*) { HeroLife::GiveBack(*this); }

// What holds meanwhile, and no longer, also when a new floor cuts it short.
class PlayerDeath::LastChance {
    // Of flames, poison and blasts nobody knows whose they are, so every enemy who dies in time has died of him.
    class Revenge : public Object {
    public:
        explicit Revenge(PlayerController* player) : m_player(player) {
            // The event now points at this object, so End has to be called before it goes; the
            // destructor of LastChance does that.
            player->OnAnyEnemyReceivedDamage.Add<&Revenge::HandleDamage>(this);
        }
        void End() {
            if (m_player) m_player->OnAnyEnemyReceivedDamage.Remove<&Revenge::HandleDamage>(this);
        }
        bool IsTaken() const { return m_isTaken; }

    private:
        void HandleDamage(float, bool fatal, HealthHaver* target) {
            const AIActor* enemy = target ? target->aiActor() : nullptr;
            if (!fatal || !enemy || enemy->CompanionOwner || Time::FrameCount() == m_begin) return;
            // One revival for one chance: if a blast fells three enemies, the first takes it and
            // the other two return here. The flag is set before the revival, so a kill caused by
            // the revival itself is turned away as well.
            if (std::exchange(m_isTaken, true)) return;
            m_player->RevengeRevive(m_player);
        }

        Ref<PlayerController> m_player;
        const int m_begin = Time::FrameCount();  // whoever has felled him by running into him may die of that himself
        bool m_isTaken = false;
    };

public:
    explicit LastChance(PlayerController* player) : m_player(player), m_revenge(New<Revenge>(player)) {
        player->healthHaver()->SetIsVulnerable(false, kReason);
    }
    // A copy would have a destructor of its own and would end the protection while the first one
    // still counts on it.
    LastChance(const LastChance&) = delete;
    // As a local of the routine, this object is also destroyed when the routine's frame is thrown
    // away in the middle of a wait. The player may be gone by then, hence the test.
    ~LastChance() {
        Show(Color::Black(), 1, 1);
        m_revenge->End();
        if (m_player) m_player->healthHaver()->SetIsVulnerable(true, kReason);
    }
    bool IsTaken() const { return m_revenge->IsTaken(); }
    // The edge closes in and the colours fade as time runs out. Part 0 gives power 0.5 and
    // saturation 1, part 0.25 gives 1 and 0.5, part 1 gives 2.5 and 0; the root makes the colours
    // go fastest at the start.
    void Show(float part) const { Show(m_player->ColorRED, Mathf::Lerp(0.5f, 2.5f, part), 1 - std::sqrt(part)); }

private:
    static constexpr const char* kReason = "revenge";
    static void Show(Color edge, float power, float saturation) {
        if (!Pixelator::HasInstance()) return;
        Pixelator* picture = Pixelator::Instance();
        // Set ahead of the material's test, so the colours come back even where there is no
        // material to draw the edge.
        picture->saturation = saturation;
        if (!picture->FadeMaterial()) return;
        picture->FadeMaterial()->SetColor("_VignetteColor", edge);
        picture->FadeMaterial()->SetFloat("_VignettePower", power);
    }

    Ref<PlayerController> m_player;
    Ref<Revenge> m_revenge;
};

Routine PlayerDeath::HandleFueledByRevenge() {
    constexpr float kDuration = 3;
    {
        // The braces matter: the chance has to be destroyed, and its invulnerability with it,
        // before the damage below is dealt.
        const LastChance chance(m_player);
        co_await Over(kDuration, [&](float part) {
            if (!chance.IsTaken()) chance.Show(part);
            return !chance.IsTaken();
        });
        if (chance.IsTaken()) co_return;
    }
    // Lifts what other causes may have laid on him in the meantime, which would otherwise keep the
    // final blow off.
    healthHaver()->EndAllInvulnerability();
    // Passes the last source on, so that Die still names whoever felled him first. If the blow
    // gets to Damaged from within this call, the routine is not done yet, and EscapeDeath
    // therefore grants no second revenge.
    healthHaver()->ApplyDamage(100, {}, healthHaver()->lastIncurredDamageSource, CoreDamageTypes::None,
                               DamageCategory::Unstoppable, true);
}

// --- Death ---

static const PlayerEvent<> s_die({4145849365, 4272840838}, [](PlayerController* player) {
    player->DieLogic(true, true);
    player->IsGhost = true;
    // Health and armor are set outright, so that the copy agrees with its owner whatever hits it
    // has or has not seen here.
    player->healthHaver()->SetArmor(0);
    player->healthHaver()->ForceSetCurrentHealth(0);
});

// On the last page, the partner reads it as well.
static const PlayerEvent<std::string> s_felledBy("PlayerStateNbe.FelledBy", [](PlayerController* player,
                                                                               const std::string& name) {
    constexpr size_t kLongest = 64;
    // The length counts bytes, not letters: at three bytes each in UTF-8, 21 Chinese characters
    // make 63 and pass, 22 make 66 and do not. A name that is turned down leaves the former source
    // standing.
    const bool isPlain = name.size() <= kLongest && name.find('[') == std::string::npos;
    if (isPlain) player->healthHaver()->lastIncurredDamageSource = name;
});

void PlayerController::Die(Vector2) {
    bool isSession = GameNetPortal::IsMultiplayerMode();
    if (isSession && IsRemotePlayer()) return;  // its own peer tells
    // Goes out before the death itself, so that the name is there when the partner's peer comes to
    // its last page.
    s_felledBy.Tell(this, healthHaver()->lastIncurredDamageSource);
    s_die.Tell(this);
    // In a session ignoreCorpse is true here as it is on the other peer, so a corpse is left only
    // in local coop.
    DieLogic(false, isSession);
}

void PlayerDeath::StopBody() {
    m_player->ImpartedVelocity = {};
    specRigidbody()->Velocity = {};
    specRigidbody()->SetEnabled(false);
}

void PlayerController::DieLogic(bool isFromNet, bool ignoreCorpse) {
    GameManager* manager = GameManager::Instance();
    // Counted ahead of the branches below, so a death that is undone counts as well.
    ++DeathsThisRun;
    if (manager->CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST &&
        manager->platformInterface)
        manager->platformInterface->AchievementUnlock(Achievement::DIE_IN_PAST);
    PlayerSignals::OnDying(this);
    // This character's first death is undone. For the others the test stops at the identity and
    // leaves the flag alone; for him it is set in the same step, so his next death goes on below.
    if (characterIdentity == PlayableCharacters::RodIza && !std::exchange(s_isRodIzaLordRevive, true)) {
        m_own->death.StopBody();
        // The passage begins now, as the capture is made, and not when the animation ends. If
        // another one has begun by then, this revival is dropped.
        StartRoutine(PlayAniToOver("start_ani", [this, passage = m_own->death.BeginPassage()] {
            if (!m_own->death.IsPassageOver(passage))
                StartRoutine(CoopResurrectInternal(transform()->Position(), nullptr, true, true, 2));
        }));
        return;
    }
    if (m_own->death.IsLastAlive())
        m_own->death.DieLast(isFromNet, ignoreCorpse);
    else
        m_own->death.HandleCoopDeath(m_isFalling || ignoreCorpse, isFromNet);
}

// His own death may still be going on, and ends later on the partner's peer.
static FreeRoutine BringBack(Ref<PlayerController> hollow) {
    constexpr float kLongestWay = 0.5f;
    // Asked before the loop, since afterwards he is a ghost in any case. Only one who was still
    // dying needs the extra half second; one who was a ghost already is brought back at once.
    const bool isDying = !hollow->IsGhost;
    while (hollow && !hollow->IsGhost) co_await NextFrame();
    if (isDying) co_await Seconds(kLongestWay);
    if (hollow) hollow->ContinueDarkSoulResetCoop();
}

// Nobody is left, unless one of them still has a way back. A partner's own peer leads him there.
void PlayerDeath::DieLast(bool isFromNet, bool ignoreCorpse) {
    PlayerController* other = GameManager::Instance()->GetOtherPlayer(m_player);
    // A waiting clone goes before all else, the partner's before his own, and the run goes on with
    // it.
    if (other && other->m_own->death.cloneWaitingForCoopDeath) return other->m_own->death.DoCloneEffect();
    if (cloneWaitingForCoopDeath) return DoCloneEffect();
    const bool haveFallenTogether = m_player->IsRemotePlayer() && m_player->IsDarkSoulsHollow;
    // With a hollow partner, or when the dying one is a hollow from the other peer, the end of the
    // run is passed by and he dies as if beside a living partner.
    if (other && (other->IsDarkSoulsHollow || haveFallenTogether)) {
        if (other->IsDarkSoulsHollow && !other->IsRemotePlayer())
            GameManager::Instance()->StartRoutine(BringBack(other));
        return HandleCoopDeath(m_player->m_isFalling || ignoreCorpse, isFromNet);
    }
    GameManager* manager = GameManager::Instance();
    GenericIntroDoer::EndForTheDead();
    manager->PauseRaw(true);
    // Scaled time stands still from here on. Whatever has to go on during the death must count as
    // InvariantWait does.
    OrvikTime::RegisterTimeScaleMultiplier(0, manager->gameObject());
    // Has to come before the two sounds below, which it would otherwise silence.
    Audio::Post("Stop_SND_All", gameObject());
    StopBody();
    StartRoutine(HandleDeath_CR());
    Audio::Post("Play_UI_gameover_start_01", gameObject());
    Audio::Post("Play_MUS_Death_Theme_01", manager->gameObject());
}

Routine PlayerDeath::HandleDeath_CR() {
    // Lives in this routine's frame, and so for as long as Run is awaited.
    PlayerDeathSequence sequence(m_player);
    co_await sequence.Run();
}

// Takes back what Damaged and HandleCoopDeath_CR have both set; with one of the two left over he
// would be only half alive.
void PlayerController::ClearDeadFlags() {
    m_own->commands.isHelpless.RemoveOverride(PlayerDeath::kDying);
    m_handlingQueuedAnimation = false;
}

void PlayerController::HandleDeathPhotographyPublic() { m_own->death.HandleDeathPhotography(); }

void PlayerDeath::HandleDeathPhotography() {
    // Listeners are told first, and also where there is no Pixelator to keep the picture.
    PlayerSignals::OnLastPicture(m_player);
    if (!Pixelator::HasInstance()) return;
    Pixelator::Instance()->SetCacheCurrentFrameToBuffer(true);
    Pixelator::Instance()->CacheScreenSpacePositionsForDeathFrame(m_player->CenterPosition(), {});
}

float PlayerDeath::InvariantFrameTime() {
    constexpr float kStandstill = 0.05f;  // so that nothing waits for ever
    return GameManager::INVARIANT_DELTA_TIME == 0 ? kStandstill : GameManager::INVARIANT_DELTA_TIME;
}

Routine PlayerDeath::InvariantWait(float delay) {
    // The step is added before the wait, so a delay of 0 returns at once. If the invariant time is
    // 0, a delay of 1 takes about 20 frames of 0.05.
    for (float elapsed = 0; elapsed < delay; co_await NextFrame()) {
        elapsed += InvariantFrameTime();
        // Gets the true frame time and not the substitute, so at a standstill the animation rests
        // while the wait goes on.
        spriteAnimator()->UpdateAnimation(GameManager::INVARIANT_DELTA_TIME);
    }
}

// Name and callback are taken by value, because the routine outlives the call that started it.
Routine PlayerController::PlayAniToOver(std::string aniName, std::function<void()> over) {
    const HelplessWhile plays(this, aniName);
    specRigidbody()->Velocity = {};
    isRodIzaLordReviveAni = true;
    ToggleGunRenderers(false, "ReviveAni");
    co_await Seconds(0.06f);
    spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(aniName);
    // If neither clip exists, nothing is played, but the callback still runs.
    if (!clip) clip = spriteAnimator()->GetClipByName("pitfall_return");
    if (clip) {
        spriteAnimator()->PlayAndForceTime(clip, clip->BaseClipLength());
        while (spriteAnimator()->IsPlaying(clip)) co_await NextFrame();
    }
    // Called while the guns are still hidden and the flag still stands, so what it starts begins
    // under both.
    if (over) over();
    ToggleGunRenderers(true, "ReviveAni");
    isRodIzaLordReviveAni = false;
}

// --- Death beside a partner who plays on ---

int PlayerDeath::BeginPassage() {
    // A routine that was overtaken returns without tidying up, so its flags are cleared here. One
    // that holds 3 learns from a count of 4 that it is no longer the current one.
    isBecomingGhost = m_player->IsCurrentlyCoopReviving = false;
    m_player->ClearInputOverride(kRevivalPause);
    return ++passage;
}

void PlayerDeath::HandleCoopDeath(bool ignoreCorpse, bool isFromNet) {
    StartRoutine(HandleCoopDeath_CR(ignoreCorpse, isFromNet));
}

// The partner reads it beside the ghost's name, and a ghost where his guns were, but fingers have their buttons there.
static void TellOfRevival(const PlayerController& ghost) {
    if (GameManager::IsLocalCoop() || ghost.IsRemotePlayer() || !AimDevice::UsesFingers()) return;
    // The notice outlasts this call, so it holds a Ref and goes away once the ghost is gone or no
    // longer awaits revival.
    HeroNotice::Announce("#T_GHOST_TITLE", "#T_GHOST", ghost,
                         [ghost = Ref(&ghost)] { return !ghost || !PlayerRevival::IsAwaited(*ghost); });
}

// Turns the dead player into a ghost in steps. Each wait is followed by a look at the passage
// number, so that a revival or a new death in the meantime does not get the rest of this one on
// top.
Routine PlayerDeath::HandleCoopDeath_CR(bool ignoreCorpse, bool isFromNet) {
    Log::Message("[主角死亡 HandleCoopDeath]ignoreCorpse:{0}  isFromNet:{1}", ignoreCorpse, isFromNet);
    const int number = BeginPassage();
    // Must follow BeginPassage, which clears it.
    isBecomingGhost = true;
    co_await NextFrame();
    if (IsPassageOver(number)) co_return;
    m_player->ResetOverrideAnimationLibrary();
    m_player->m_handlingQueuedAnimation = true;
    m_own.commands.isHelpless.AddOverride(kDying);
    if (!isFromNet && !m_player->HasGroundAt(transform()->Position())) {  // into which his things would be lost
        constexpr float kTimeToFollow = 0.5f;
        m_own.pits.GoToSafePosition();
        specRigidbody()->Reinitialize();
        if (GameNetPortal::IsMultiplayerMode()) co_await Seconds(kTimeToFollow);  // his copy drops them where it is
        if (IsPassageOver(number)) co_return;
    }
    // The other peer's player loses its things there.
    if (!m_player->IsDarkSoulsHollow) {
        Log::Message("死亡掉落物品！");
        if (!isFromNet) HandleCoopDeathItemDropping();
    }
    if (!GameManager::PVP_ENABLED) {
        Log::Message("恢复出厂设置！");
        // Has to come after the dropping, which needs the things still in his possession. In PvP
        // he keeps what was not dropped.
        if (!isFromNet) m_player->ResetToFactorySettings();
    }
    m_own.looks.ForgetTurboModifiers();
    LeavePlay();
    if (!ignoreCorpse) {
        co_await m_own.poses.PlayToEnd("death_coop");
        if (IsPassageOver(number)) co_return;
        LeaveCorpse();
    }
    BecomeGhost();
    // With nobody left alive, as when two hollows fall together, there is no one to wait for and
    // no notice.
    const bool isHopeLeft = GameManager::Instance()->NumberOfLivingPlayers() > 0 && !GameManager::IsCoopPast;
    if (isHopeLeft) TellOfRevival(*m_player);
}

// Runs before the animation of death, which therefore plays without hands or gun and with the body
// out of the physics.
void PlayerDeath::LeavePlay() {
    PlayerSignals::OnGhost(m_player);
    if (FloorMap::HasInstance())
        FloorMap::Instance()->UpdatePlayerPositionExact(transform()->Position(), m_player, true);
    Chest::ToggleCoopChests(true);
    if (CameraController* camera = PlayerScreen(*m_player).Camera()) camera->SetIsLerping(true);
    specRigidbody()->Velocity = {};
    specRigidbody()->SetEnabled(false);
    m_player->SetIsOnFire(false);
    m_player->PitOut();
    m_player->ToggleHandRenderers(false);
    m_player->ToggleGunRenderers(false);
    ReloadBar::OnBroken(m_player);
}

void PlayerDeath::LeaveCorpse() {
    GameObject* corpse =
        SpawnManager::SpawnDebris(OrvikResources::Load("Global Prefabs/PlayerCorpse"), transform()->Position());
    auto* picture = corpse ? corpse->GetComponent<spkBaseSprite>() : nullptr;
    if (!picture) return;
    // Copies the picture he shows at this moment, so it has to run after the animation has ended
    // and before he looks like a ghost.
    picture->SetSprite(sprite()->Collection(), sprite()->spriteId());
    picture->SetScale(sprite()->scale());
    // The debris was put at the body's position, but the picture hangs on a transform of its own
    // and would jump without this.
    corpse->transform()->SetPosition(sprite()->transform()->Position());
    picture->HeightOffGround = -1;  // below all who stand, but not below the floor
    picture->UpdateZDepth();
}

// All of it, a gun first, in any order.
void PlayerDeath::HandleCoopDeathItemDropping() {
    // Done before the guns are gathered, since the list below keeps bare pointers to them.
    MimicGunController::FreeGunsOf(*m_player);

    auto isLost = [this](const PickupObject* pickup) {
        return pickup && pickup->CanActuallyBeDropped(m_player) && !pickup->PersistsOnDeath;
    };
    // Both starting lists count, whichever of them he began with.
    auto isOwn = [this](const Gun* gun) {
        return std::ranges::count(m_player->startingGunIds, gun->PickupObjectId) > 0 ||
               std::ranges::count(m_player->startingAlternateGunIds, gun->PickupObjectId) > 0;
    };
    // A list apart, because dropping takes things out of the very lists that are walked here. Guns
    // go in first, so that they fill the places from 0 to gunCount - 1.
    std::vector<PickupObject*> pickups;
    for (Gun* gun : m_player->inventory->AllGuns())
        if (isLost(gun) && !isOwn(gun)) pickups.push_back(gun);
    const int gunCount = static_cast<int>(pickups.size());
    for (PassiveItem* item : m_player->passiveItems)
        if (isLost(item) && !As<ExtraLifeItem>(item) &&
            std::ranges::count(m_player->startingPassiveItemIds, item->PickupObjectId) == 0)
            pickups.push_back(item);
    // Unlike guns and passive items, active ones are not spared for having been there at the
    // start.
    for (PlayerItem* item : m_player->activeItems)
        if (isLost(item)) pickups.push_back(item);

    m_own.items.DropKeys();

    // With 2 guns and 3 other things, the first draw is among places 0 and 1 and so yields a gun;
    // then candidates is 0 and becomes 4, the whole rest. Without guns the first draw is among
    // everything.
    for (int candidates = gunCount; !pickups.empty(); candidates = 0) {
        if (candidates == 0) candidates = static_cast<int>(pickups.size());
        auto chosen = pickups.begin() + Random::Range(0, candidates);
        DropOnDeath(*chosen);
        pickups.erase(chosen);
    }
}

static std::vector<Ref<PickupObject>> s_lostThings;
WORLD_STATIC(s_lostThings);

void LostThings::Note(PickupObject* thing) {
    // The flag doubles as the sign that the thing still lies there, as picking it up clears it.
    thing->IgnoredByRat = thing->ClearIgnoredByRatFlagOnPickup = true;
    s_lostThings.emplace_back(thing);
}

std::vector<int> LostThings::Ids() {
    // Things picked up or destroyed are struck off at each question, so the list needs no word
    // from whoever takes them.
    std::erase_if(s_lostThings, [](const Ref<PickupObject>& thing) { return !thing || !thing->IgnoredByRat; });
    std::vector<int> ids;
    for (const PickupObject* thing : s_lostThings) ids.push_back(thing->PickupObjectId);
    return ids;
}

bool LostThings::LieOnFloor() { return !Ids().empty(); }

void PlayerDeath::DropOnDeath(PickupObject* pickup) {
    DebrisObject* debris = nullptr;
    if (auto* gun = As<Gun>(pickup)) {
        debris = m_player->ForceDropGun(gun);
    } else if (auto* passive = As<PassiveItem>(pickup)) {
        debris = m_player->DropPassiveItem(passive);
    } else if (auto* active = As<PlayerItem>(pickup)) {
        debris = m_player->DropActiveItem(active, 4, true);
    }
    // A gun hangs below what carries it.
    auto* dropped = debris ? debris->gameObject()->GetComponentInChildren<PickupObject>() : nullptr;
    // Notes the pickup found on the debris, not the one passed in, as that is the one lying there.
    // Without debris nothing is noted.
    if (dropped) LostThings::Note(dropped);
}

// --- Dead from the beginning ---

void PlayerController::DieOnMidgameLoad() { StartRoutine(m_own->death.FrameDelayedInitialDeath(true)); }

void PlayerController::Instance_OnNewLevelFullyLoaded() {
    // Signs off first, so that later floors do not kill him again.
    GameManager::OnNetLevelFullyLoaded.Remove<&PlayerController::Instance_OnNewLevelFullyLoaded>(this);
    StartRoutine(m_own->death.FrameDelayedInitialDeath(false));
}

// For a player who enters already dead. With true it waits until the dungeon is built and one
// frame more; with false the floor is loaded already, and he is only marked as falling.
Routine PlayerDeath::FrameDelayedInitialDeath(bool delayTilPostGeneration) {
    co_await NextFrame();
    if (delayTilPostGeneration) {
        while (Dungeon::IsGenerating) co_await NextFrame();
        co_await NextFrame();
    } else {
        m_player->m_isFalling = true;
    }
    healthHaver()->ForceSetCurrentHealth(0);
    // Called directly and not through DieLogic, which would count a death in this run. No corpse
    // is left.
    HandleCoopDeath(true, false);
}

// --- What others ask ---

void PlayerController::SetReceivesTouchDamage(bool value) { m_own->death.additionalReceivesTouchDamage = value; }
