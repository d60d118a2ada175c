/*
 * Plays the death of a player as one coroutine and ends either in game over or in his rescue. Run
 * darkens the scene, looks for a companion that will die for him, moves the camera in, flies in a
 * clock that spins back and fires, and then calls EndRun or SaveThePlayer. Whether m_rescuer is
 * set decides the branches all the way through, so it has to be settled before the camera moves.
 * The phases run on invariant time and advance the animators by hand, and without a rescuer a
 * press cuts them short.
 */
#include "player/PlayerDeathSequence.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/shown/Book.h"
#include "core/shown/PlayerSignals.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "items/allies/CompanionItem.h"
#include "items/allies/SackKnightController.h"
#include "items/synergies/GunFormeSynergyProcessor.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/HeroLife.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerRevival.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/explosions/Exploder.h"
#include "world/pasts/ClockhairController.h"

// The rescuer's speed in units a second just after the shot, from which it slows to a stop.
static constexpr float kPigSpeed = 6;

static CameraController* TheCamera() { return GameManager::Instance()->MainCameraController(); }

// The size is cast before one is taken off, so an empty clip gives -1 and counts as finished
// instead of wrapping round. Without a clip the answer is no.
static bool ShowsLastFrame(const spkSpriteAnimator* animator) {
    return animator->currentClip &&
           animator->CurrentFrame() >= static_cast<int>(animator->currentClip->frames.size()) - 1;
}

PlayerDeathSequence::PlayerDeathSequence(PlayerController* player) : m_player(player) {}
// Rumble is switched off here as well, in case the sequence is destroyed before Run gets that far.
PlayerDeathSequence::~PlayerDeathSequence() { OrvikInput::AllowPausedRumble = false; }

Routine PlayerDeathSequence::Run() {
    Log::Message("HandleDeath_CR 0");
    co_await NextFrame();
    Log::Message("HandleDeath_CR 1");
    Begin();
    co_await NextFrame();
    Darken();
    FindRescuer();
    if (!m_rescuer) {
        // This happens before the long part of the sequence, so the saved run is already gone
        // while the animation plays.
        GameManager::Instance()->DeleteMidGameData();  // the run is over
        WearDeathLook();
    }
    co_await MoveCamera();
    co_await FlyIn();
    co_await SpinBack();
    if (m_rescuer) co_await RunIn();
    co_await Fire();
    OrvikInput::AllowPausedRumble = false;
    if (!m_rescuer) {
        EndRun();
        co_return;
    }
    // Leaves the rescue on screen for another second before the player gets up.
    co_await m_player->m_own->death.InvariantWait(1);
    SaveThePlayer();
}

// Time stands still for the animators; the sequence moves on those that it shows.
void PlayerDeathSequence::Update(spkSpriteAnimator* animator) const {
    if (animator) animator->UpdateAnimation(InvariantTime());
}

void PlayerDeathSequence::Begin() {
    // Remembered now, because SaveThePlayer needs it much later to decide on a respawn from the
    // pit.
    m_wasFalling = m_player->m_isFalling;
    m_player->isDeathAni = true;
    // A partner has fallen on his own peer.
    if (m_player->IsRemotePlayer()) m_player->spriteAnimator()->Play(m_player->healthHaver()->GetDeathClip(0));
    // Goes with the Unfaded layer that Darken gives the player: together they keep him visible
    // while the rest fades.
    if (Pixelator::HasInstance()) Pixelator::Instance()->DoFinalNonFadedLayer = true;
    if (Gun* gun = m_player->CurrentGun()) gun->CeaseAttack();
    InputManagerEx::AniHideTouchControl();
    m_player->m_own->commands.isHelpless.AddOverride(PlayerDeath::kDying);
    if (CameraController* camera = TheCamera()) {
        camera->SetManualControl(GameManager::Instance(), true, false);  // who stands still, and gives it back
        // Holds the camera where it is, and MoveCamera later starts from this value.
        camera->OverridePosition = camera->transform()->Position();
    }
    // The reason has to match the one in GiveBackControl, which brings hands and gun back.
    m_player->m_own->hands.ToggleWithGun(false, "death");
    m_player->ToggleAttachedRenderers(false);
    if (Gun* gun = m_player->CurrentGun()) gun->DespawnVFX();
    m_player->m_own->death.HandleDeathPhotography();
}

void PlayerDeathSequence::Darken() {
    m_player->ToggleHandRenderers(false, "death");
    if (Gun* gun = m_player->CurrentGun()) gun->DespawnVFX();
    SetLayerRecursively(m_player->gameObject(), Layers::Unfaded);
    PlayerSignals::OnLastPicture(m_player);

    GameObject* spotlight =
        GameObject::Instantiate(OrvikResources::Load("DeathShadow"), m_player->specRigidbody()->UnitCenter());
    // The spotlight's alpha is raised by MoveCamera along with the camera's movement.
    m_spotlight = spotlight->GetComponent<spkBaseSprite>();
    DarkenPicture();
    // Lets the controller rumble although the game stands still. Run takes this back after the
    // shot.
    OrvikInput::AllowPausedRumble = true;
    m_player->DoVibration(Vibration::Time::Normal, Vibration::Strength::Hard);
}

void PlayerDeathSequence::DarkenPicture() {
    Pixelator* picture = Pixelator::Instance();
    if (!picture) return;
    picture->CustomFade(0.6f, 0, Color::White(), Color::Black(), 0.1f, 0.5f);
    picture->LerpToLetterbox(0.35f, 0.8f);
}

// Goes through all passive items without stopping, so the last one that qualifies wins, and its
// effect, clips and item are set together. DiesForHero is asked before the knight's form. If
// nothing qualifies or the effect fails to load, m_rescuer stays null and the death takes its
// course.
void PlayerDeathSequence::FindRescuer() {
    const char* effect = nullptr;
    for (PassiveItem* item : m_player->passiveItems) {
        auto* companionItem = As<CompanionItem>(item);
        if (!companionItem) continue;
        GameObject* object = companionItem->ExtantCompanion();
        auto* companion = object ? object->GetComponent<CompanionController>() : nullptr;
        const auto* knight = As<SackKnightController>(companion);
        if (companionItem->DiesForHero) {
            effect = "Global VFX/VFX_HeroPig";
            m_moveClip = "pig_move_right";
            m_saveClip = "pig_jump_right";
        } else if (knight && knight->CurrentForm == SackKnightController::SackKnightPhase::HOLY_KNIGHT) {
            effect = "Global VFX/VFX_HeroJunk";
            m_moveClip = "junk_shspcg_move_right";
            m_saveClip = "junk_shspcg_sacrifice_right";
        } else {
            continue;
        }
        m_rescuerItem = companionItem;
    }
    if (const GameObject* prefab = effect ? OrvikResources::Load(effect) : nullptr)
        m_rescuer = GameObject::Instantiate(prefab, m_player->CenterPosition() - Vector2(18, 0))
                        ->GetComponent<spkSpriteAnimator>();
}

// Without the armour that the player wore.
void PlayerDeathSequence::WearDeathLook() {
    if (!m_player->OverrideAnimationLibrary) return;
    m_player->OverrideAnimationLibrary = nullptr;
    m_player->ResetOverrideAnimationLibrary();
    m_player->BlankVFXPrefab = OrvikResources::Load("Global VFX/VFX_BulletArmor_Death");
    m_player->PlayEffectOnActor(m_player->BlankVFXPrefab, {});
}

Routine PlayerDeathSequence::MoveCamera() {
    constexpr float kDuration = 0.8f;
    constexpr float kStillness = 0.4f;
    CameraController* camera = TheCamera();
    // Without a camera the start is a plain zero that goes unused, and the picture still darkens
    // in the same time.
    const Vector3 start = camera ? camera->OverridePosition : Vector3(), end = m_player->CenterPosition();
    const FrameClock clock = [this] { return FrameTimeUntilSkipped(); };
    co_await Over(kDuration, clock, [&](float part) {
        if (camera) camera->OverridePosition = Vector3::Lerp(start, end, part);
        Update(m_player->spriteAnimator());
        if (m_spotlight) m_spotlight->SetColor({1, 1, 1, part});
        // The colour drains as the camera closes in: at a quarter of the way the saturation is
        // 0.75. SaveThePlayer restores it to 1.
        if (Pixelator::HasInstance()) Pixelator::Instance()->saturation = 1 - part;
    });
    co_await Over(kStillness, clock, [this] { Update(m_player->spriteAnimator()); });
}

// Any press leads to the page of the book at once, unless somebody comes to the rescue. What is pressed before the blow
// was seen still belongs to the fight.
float PlayerDeathSequence::FrameTimeUntilSkipped() {
    constexpr float kBlow = 0.3f;
    const float frame = PlayerDeath::InvariantFrameTime();
    m_seenFor += frame;
    if (m_seenFor > kBlow && Presses::OfAll(OverlayPlace::Menu).HasAnyButton()) m_wasSkipped = !m_rescuer;
    return m_wasSkipped ? Mathf::Infinity : frame;
}

// --- The clock ---

std::array<spkSpriteAnimator*, 3> PlayerDeathSequence::Hands() const {
    return {m_clock->hourAnimator, m_clock->minuteAnimator, m_clock->secondAnimator};
}

void PlayerDeathSequence::UpdateClock(bool showsHands) {
    m_clockAnimator->renderer()->SetEnabled(true);
    Update(m_clockAnimator);
    for (spkSpriteAnimator* hand : Hands()) {
        if (!hand || !showsHands) continue;
        hand->renderer()->SetEnabled(true);
        Update(hand);
    }
}

// Brings the clock from 20 units left of and 5 above the player to his centre. It must run before
// SpinBack and Fire, which use the clock created here.
Routine PlayerDeathSequence::FlyIn() {
    const Vector3 target = m_player->CenterPosition(), start = target + Vector3(-20, 5, 0);
    m_clock = GameObject::Instantiate(OrvikResources::Load("Clockhair"), start)->GetComponent<ClockhairController>();
    m_clockAnimator = m_clock->GetComponent<spkSpriteAnimator>();
    m_clockAnimator->Play("clockhair_intro");
    // Clock and hands stay hidden until UpdateClock shows them, and their intros don't advance
    // before that either.
    m_clockAnimator->renderer()->SetEnabled(false);
    const char* const kIntros[] = {"hour_hand_intro", "minute_hand_intro", "second_hand_intro"};
    for (int i = 0; i < 3; ++i) {
        spkSpriteAnimator* hand = Hands()[i];
        if (!hand) continue;
        hand->Play(kIntros[i]);
        hand->renderer()->SetEnabled(false);
    }
    // Told only when no rescue is coming and nobody else is left alive.
    if (!m_rescuer && m_player->m_own->death.IsLastAlive()) m_player->OnRealPlayerDeath(m_player);

    if (!m_wasSkipped) Audio::Post("Play_ENV_clock_flight_01", m_player->gameObject());
    const float duration = m_clock->ClockhairInDuration;
    bool isWobbling = false;
    co_await Over(
        duration, [this] { return FrameTimeUntilSkipped(); },
        [&](float part) {
            Vector3 place = PlayerHands::Swing(start, target, Mathf::SmoothStep(0, 1, part));
            m_clock->transform()->SetPosition({place.x, place.y, 0});
            // The clock appears at half the time, the hands at three quarters. The place is eased
            // while these marks are not: at 0.75 of the time, about 0.84 of the eased way is done.
            if (part > 0.5f) UpdateClock(part > 0.75f);
            if (!isWobbling && ShowsLastFrame(m_clockAnimator)) {
                isWobbling = true;
                m_clockAnimator->Play("clockhair_wobble");
            }
            m_clockAnimator->sprite()->UpdateZDepth();
            Update(m_player->spriteAnimator());
        });
    // Catches a flight that ended or was skipped before the intro reached its last frame.
    if (!isWobbling) m_clockAnimator->Play("clockhair_wobble");
}

Routine PlayerDeathSequence::SpinBack() {
    m_clock->SpinToSessionStart(m_clock->ClockhairSpinDuration);
    if (!m_wasSkipped) Audio::Post("Play_ENV_clock_spin_01", m_player->gameObject());
    // The wait includes the pause after the spin, so the shot doesn't follow at once.
    const float duration = m_clock->ClockhairSpinDuration + m_clock->ClockhairPauseBeforeShot;
    co_await Over(duration, [this] { return FrameTimeUntilSkipped(); }, [&] { UpdateClock(true); });
}

Routine PlayerDeathSequence::RunIn() {
    constexpr float kDuration = 2, kJump = 0.1f;
    Log::Message("小猪复活");
    Transform* runner = m_rescuer->transform();
    spkBaseSprite* picture = m_rescuer->sprite();
    const Vector2 target = m_player->CenterPosition(), start = target - Vector2(18, 0);
    // The path is laid for the picture's centre, which may lie away from the transform.
    // Subtracting the difference makes the picture, not its origin, reach the player.
    const Vector2 offset = picture->WorldCenter() - Vector2(runner->Position());
    m_rescuer->Play(m_moveClip);
    // Uses the plain invariant clock, so a press can't shorten the run.
    co_await Over(kDuration, &PlayerDeath::InvariantFrameTime, [&](float part, float elapsed) {
        runner->SetPosition(Vector2::Lerp(start, target, part) - offset);
        picture->UpdateZDepth();
        // The jump begins in the last tenth, from 1.9 seconds on. Asking whether it already plays
        // keeps the clip from starting over in each frame.
        if (elapsed > kDuration - kJump && !m_rescuer->IsPlaying(m_saveClip)) m_rescuer->Play(m_saveClip);
        Update(m_rescuer);
    });
}

// The shot takes 0.1 seconds and the settling another second. Without a rescuer the player plays
// his death clip from the start. With one, his animator waits until the shot is over.
Routine PlayerDeathSequence::Fire() {
    constexpr float kShot = 0.1f, kSettling = 1;
    Audio::Post("Play_ENV_clock_shot_01", m_player->gameObject());
    m_clockAnimator->Play("clockhair_fire");
    for (spkSpriteAnimator* hand : Hands())
        if (hand) hand->renderer()->SetEnabled(false);
    m_player->DoVibration(Vibration::Time::Normal, Vibration::Strength::Hard);
    if (!m_rescuer) m_player->spriteAnimator()->Play(m_player->ArmorClip("death_shot"));

    co_await Over(
        kShot + kSettling, [this] { return FrameTimeUntilSkipped(); },
        [&](float part, float elapsed) {
            bool isSettling = elapsed > kShot;
            // Once its clip has run out, the clock is hidden rather than left standing on the last
            // frame.
            if (isSettling && ShowsLastFrame(m_clockAnimator))
                m_clockAnimator->renderer()->SetEnabled(false);
            else
                Update(m_clockAnimator);
            if (!m_rescuer || isSettling) Update(m_player->spriteAnimator());
            if (!m_rescuer) return true;
            Update(m_rescuer);  // thrown on, ever more slowly
            // At 0.1 seconds the speed is 6, at 0.6 it is 3, and at 1.1 it is 0, which carries the
            // rescuer about 3 units onward.
            float speed = Mathf::Lerp(kPigSpeed, 0, (elapsed - kShot) / kSettling);
            m_rescuer->transform()->SetPosition(m_rescuer->transform()->Position() +
                                                Vector3(speed * InvariantTime(), 0, 0));
            return true;
        });
}

// --- The end, and another beginning ---

void PlayerDeathSequence::EndRun() {
    GameStatsManager* statistics = GameStatsManager::HasInstance() ? GameStatsManager::Instance() : nullptr;
    if (statistics && statistics->GetPlayerStatValue(TrackedStats::TIMES_REACHED_MINES) < 1)
        statistics->isChump = false;
    InputManagerEx::AniShowTouchControl();
    EndRunOf(m_player);
    m_player->isDeathAni = m_player->IsRemotePlayer();  // he would stand there as a ghost
}

// The death count and the killed player are recorded before DoGameOver is called.
void PlayerDeathSequence::EndRunOf(PlayerController* player) {
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::NUMBER_DEATHS, 1);
    Book::LastKilledPlayerPrimary = player->IsPrimaryPlayer();
    GameManager::Instance()->DoGameOver(player->healthHaver()->lastIncurredDamageSource);
}

// Undoes the darkening, revives the player and uses up the rescuer. Needs both m_rescuer and
// m_rescuerItem, so it may be called only on the rescued branch.
void PlayerDeathSequence::SaveThePlayer() {
    if (Pixelator* picture = Pixelator::Instance()) {
        picture->saturation = 1;
        picture->FadeToColor(0.25f, picture->FadeColor(), true);
        picture->LerpToLetterbox(0.5f, 0.25f);
        picture->DoFinalNonFadedLayer = false;
    }
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_HERO_PIG, true);
    constexpr float kFarewell = 0.5f;
    // The unfaded layer has just been given up, so the rescuer moves to another one for its last
    // half second.
    SetLayerRecursively(m_rescuer->gameObject(), Layers::FG_Critical);
    m_rescuer->gameObject()->Destroy(kFarewell);  // no sooner: for two online, time goes on all the while
    if (m_spotlight) m_spotlight->gameObject()->Destroy();

    HealthHaver* health = m_player->healthHaver();
    HeroLife::GiveBack(*m_player);
    m_player->ClearDeadFlags();
    // The synergy and the gun's data are read from the item, so this has to come before the item
    // is removed.
    if (m_rescuerItem->HasGunTransformationSacrificeSynergy &&
        m_player->HasActiveBonusSynergy(m_rescuerItem->GunTransformationSacrificeSynergy))
        GunFormeSynergyProcessor::AssignTemporaryOverrideGun(m_player, m_rescuerItem->SacrificeGunID,
                                                             m_rescuerItem->SacrificeGunDuration);
    m_player->RemovePassiveItem(m_rescuerItem);
    GiveBackControl();

    Exploder::DoRadialKnockback(m_player->CenterPosition(), 50, 5);
    // Someone who died while falling is brought back from the pit instead of being left over it.
    if (m_wasFalling) m_player->StartRoutine(m_player->m_own->pits.PitRespawn());
    health->ReturnToLife();
    // Follows the return to life, so that the player isn't hit again straight away.
    health->TriggerInvulnerabilityPeriod();
    InputManagerEx::AniShowTouchControl();
    m_player->specRigidbody()->SetEnabled(true);
    TellRevival();
    // Cleared last, so the player counts as dying until everything above is restored.
    m_player->isDeathAni = false;
}

// Reverses what Begin and Darken did to the player's looks, then starts the floor's music afresh
// and sets time going again.
void PlayerDeathSequence::GiveBackControl() {
    m_player->SetIsVisible(true);
    m_player->m_own->hands.ToggleWithGun(true, "death");
    m_player->ToggleAttachedRenderers(true);
    SetLayerRecursively(m_player->gameObject(), Layers::FG_Reflection);
    GameManager* manager = GameManager::Instance();
    if (DungeonFloorMusicController* music = manager->DungeonMusicController()) {
        // The music is reset for the floor first and only then told of the room, so that the
        // room's state isn't lost to the reset.
        music->ResetForNewFloor(manager->Dungeon());
        if (m_player->CurrentRoom()) music->NotifyEnteredNewRoom(m_player->CurrentRoom());
    }
    manager->ForceUnpause();
    GamePause::Allow(manager);
    OrvikTime::ClearMultiplier(manager->gameObject());
}

// A single player's progress is saved at this point. In multiplayer no save is made here, and the
// revival is told through PlayerRevival instead.
void PlayerDeathSequence::TellRevival() {
    if (!GameNetPortal::IsMultiplayerMode()) return GameManager::Instance()->SaveMidGameData();
    Log::Message("[使用垃圾宝宝复活]联机同步");
    PlayerRevival::Tell(m_player);
}
