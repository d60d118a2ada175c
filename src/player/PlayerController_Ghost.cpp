/*
 * Turns a dead co-op player into a ghost, gives that ghost its weak blank, and brings him back by
 * a chest, a boss kill or the word of another peer. The ways back meet in CoopResurrectInternal,
 * which leaves the ghost state, moves the player, may play a clip and ends in FinishRevival. Since
 * it runs over many frames, BeginPassage gives it a number, and after its waits it asks
 * IsPassageOver with that number and stops if it has been overtaken. The events pass deaths and
 * revivals between peers, and MatchCopy mends a copy that has stayed different. The rest keeps
 * partners together: fetching one into a sealed room, unsealing a lost fight, and pointing an
 * arrow.
 */
#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Overlays.h"
#include "core/Vector2Extensions.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/input/InputDevice.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "input/CommonHelper.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "items/active/SilencerInstance.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/HeroLife.h"
#include "player/OwedHealth.h"
#include "player/PlayerController.h"
#include "player/PlayerDeathSequence.h"
#include "player/PlayerParts.h"
#include "player/PlayerRevival.h"
#include "player/PlayerScreen.h"
#include "player/PlayerStats.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "view/lights/AdditionalOrvikLight.h"
#include "world/debris/DebrisObject.h"

// BecomeGhost lets the body ignore both layers, and LeaveGhostState sets the mask back to 0. The
// two must stay a pair, or a revived player would go on passing through enemies.
static constexpr int kEnemyLayers =
    CollisionMask::LayerToMask(CollisionLayer::EnemyHitBox, CollisionLayer::EnemyCollider);

static void LetCameraGlide(const PlayerController& player) {
    if (CameraController* camera = PlayerScreen(player).Camera()) camera->SetIsLerping(true);
}

// --- What a ghost does ---

void PlayerController::PublicBecomeGhost() {
    m_own->death.BecomeGhost();
    Chest::ToggleCoopChests(true);  // he may have left as one, and comes back
}

// On blue floors he would else be lost.
static void SetShines(PlayerController& ghost, bool shines) {
    auto* light = ghost.GetComponent<AdditionalOrvikLight>();
    // Switching off destroys the component, and switching on takes an existing one before it adds
    // another. So a ghost has at most one light, however often this is called.
    if (!shines) {
        if (light) GameObject::Destroy(light);
        return;
    }
    if (!light) light = ghost.gameObject()->AddComponent<AdditionalOrvikLight>();
    light->LightColor = {0.7f, 0.85f, 1, 1};
    light->LightRadius = 3;
    light->LightIntensity = 3;
}

// Reached through PublicBecomeGhost and, for a copy that has fallen behind, through MatchCopy.
// IsGhost is set before isBecomingGhost is cleared, and since IsToBeRevived accepts either, there
// is no moment in which the player counts as neither.
void PlayerDeath::BecomeGhost() {
    m_player->IsGhost = true;
    isBecomingGhost = false;
    SetShines(*m_player, true);
    m_own.interaction.LetGo();
    LetCameraGlide(*m_player);
    m_player->ChangeSpecialShaderFlag(0, 1);
    m_player->ChangeFlatColorOverride({0.2f, 0.3f, 1, 1});

    // The body is switched on and told which layers to ignore before it is reinitialized. The
    // exceptions come last, as they concern whatever it overlaps at the place where it now stands.
    SpeculativeRigidbody* body = specRigidbody();
    body->SetEnabled(true);
    m_own.pits.SetCollides(true);
    body->IgnoreLayers(m_player, kEnemyLayers);
    body->Reinitialize();
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);

    m_player->ToggleShadowVisiblity(false);
    // LeaveGhostState doesn't bring gun and hands back. FinishRevival does, by clearing the
    // overrides of both, so they stay out of sight while the recovery clip plays.
    m_own.hands.ToggleWithGun(false, PlayerDeath::kGhost);
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
    m_player->ClearDeadFlags();
}

static bool IsAnyButtonPressed(const PlayerController& player, const TombrelActions& actions) {
    // Of fingers, only those on buttons count: one walks with a thumb.
    if (CommonHelper::Fingers().empty() && !Presses::Of(player).Clicks().empty()) return true;
    // The device may be missing, so it is tested for each button. These four count whatever they
    // are bound to, while the actions below follow the player's own bindings.
    const InputDevice* device = actions.Device();
    for (InputControlType button :
         {InputControlType::Action1, InputControlType::Action2, InputControlType::Action3, InputControlType::Action4})
        if (device && device->Control(button).WasPressed()) return true;
    return actions.MenuSelectAction.WasPressed() || actions.ShootAction.WasPressed() ||
           actions.UseItemAction.WasPressed() || actions.BlankAction.WasPressed();
}

void PlayerDeath::HandleGhostAction() {
    // The cooldown is the one that DoGhostBlank starts below, so a held or repeated press can't
    // set off a second blank before it has run out.
    if (Time::TimeScale() == 0 || m_own.blanks.blankCooldownTimer > 0 || !Overlays::Hears(OverlayPlace::Speech)) return;
    if (m_own.blanks.PressesSticksForBlank() || IsAnyButtonPressed(*m_player, *m_player->m_activeActions))
        m_player->DoGhostBlank();
}

static const PlayerEvent<> s_ghostBlank({1884343649, 245373940}, &PlayerController::RemotePlayerGhostUseBlank);

// The other peers are told first, and there RemotePlayerGhostUseBlank answers instead of this
// method, so the word isn't sent round again from here.
void PlayerController::DoGhostBlank() {
    GameObject* effect = OrvikResources::Load("Global VFX/BlankVFX_Ghost");
    s_ghostBlank.Tell(this);
    Audio::Post("Play_OBJ_silenceblank_small_01", gameObject());
    GameObject::Create("silencer")
        ->AddComponent<SilencerInstance>()
        ->TriggerSilencer(CenterPosition(), 20, 3, effect, 0, 3, 50, 4, 30, 3, 0.25f, this, false);
    QueueSpecificAnimation("ghost_sneeze_right");
    // Set here and not in HandleGhostAction, so that whoever calls DoGhostBlank starts the wait.
    // LeaveGhostState puts it back to 0.
    m_own->blanks.blankCooldownTimer = PlayerBlanks::kCoopGhostBlankCooldown;
    DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
}

// --- Back to life ---

Ref<spkSpriteAnimationClip> PlayerDeath::RevivalClip() const {
    // Only the plain name is looked up to choose between the two, and ArmorClip then picks the
    // form that is played. An empty result is allowed for: CoopResurrectInternal plays and waits
    // only if it was given a clip.
    bool hasOwn = spriteAnimator()->GetClipByName("chest_recover");
    return spriteAnimator()->GetClipByName(m_player->ArmorClip(hasOwn ? "chest_recover" : "pitfall_return"));
}

void PlayerController::ResurrectFromBossKill() {
    gameObject()->SetActive(true);
    Chest::ToggleCoopChests(false);
    Vector2 target = transform()->Position();
    const DungeonData* cells = DungeonData::Current();
    // Flooring finds the cell on both sides of zero: 12.7 lies in cell 12, and -0.3 in cell -1,
    // where cutting off the fraction would give 0. Outside the map the cell may be null, which
    // counts as no floor below.
    const CellData* cell =
        cells ? cells->GetCellSafe(Mathf::FloorToInt(target.x), Mathf::FloorToInt(target.y)) : nullptr;
    bool isFloor = cell && cell->type == CellType::FLOOR && !cell->IsPlayerInaccessible;
    GameManager* manager = GameManager::Instance();
    const PlayerController* partner = manager->GetOtherPlayer(this);
    const RoomHandler* room = partner ? partner->CurrentRoom() : CurrentRoom();
    // He comes back where he is if that is floor he can stand on. Otherwise he is moved to a free
    // spot in the partner's room, or in his own if there is no partner. Without a room the old
    // place has to do.
    if (!isFloor && room)
        target = room->GetBestRewardLocation(IntVector2::One(), RoomHandler::RewardLocationStyle::PlayerCenter, true)
                     .ToVector2();
    // The third argument says that no chest is involved, so the routine pauses before he rises,
    // and the last one makes it tell the other peers.
    StartRoutine(CoopResurrectInternal(target, m_own->death.RevivalClip(), false, true));
}

static void ThrowConfetti(Vector2 place) {
    const char* const kPaths[] = {"Global VFX/Confetti_Blue_001", "Global VFX/Confetti_Yellow_001",
                                  "Global VFX/Confetti_Green_001"};
    for (int i = 0; i < 8; ++i) {
        // The upper end of the range is left out, so the index is 0, 1 or 2. A piece that can't be
        // loaded or has no DebrisObject is skipped, and the others still fly.
        const GameObject* piece = OrvikResources::Load(kPaths[Random::Range(0, 3)]);
        auto* debris = piece ? GameObject::Instantiate(piece)->GetComponent<DebrisObject>() : nullptr;
        if (!debris) continue;
        debris->sprite()->PlaceAtPositionByAnchor(place, spkBaseSprite::Anchor::MiddleCenter);
        Vector2 way = Random::InsideUnitCircle();
        // The y part is turned so that it never points up, and the factor scales all three parts
        // together. A direction of (0.6, 0.8) with a factor of 1.5 gives (0.9, -1.2, 2.25).
        debris->Trigger(Vector3(way.x, -std::abs(way.y), 1.5f) * Random::Range(0.5f, 2.0f), 0.5f);
    }
}

// Someone still on his way to becoming a ghost counts too, so word of a revival that arrives early
// isn't lost. The second half keeps a revival from starting again during its own pause.
bool PlayerDeath::IsToBeRevived() const {
    return (m_player->IsGhost || isBecomingGhost) && !m_player->IsCurrentlyCoopReviving;
}

// Whoever sees the revival tells it; a peer whose player is on his way back already is done.
void PlayerDeath::Revive(PlayerController* player) {
    if (!player->m_own->death.IsToBeRevived()) return;
    // He rises where he stands. With isChest set there is no pause, without a clip nothing is
    // waited for, and with needNetSync off the news isn't told again, which would send it back and
    // forth between the peers. A forceHp of 0 stands for OwedHealth::kAll.
    player->StartRoutine(player,
                         player->CoopResurrectInternal(player->transform()->Position(), nullptr, true, false, 0));
    // Cleared here as well as in the routine, so that a second word which arrives right after
    // finds no ghost.
    player->IsGhost = false;
    Chest::ToggleCoopChests(false);
}
// Never back to the one who tells: he may have died again before his own word reached him.
static const PlayerEvent<> s_revival({459762703, 3269020870}, &PlayerDeath::Revive);
// Used when the revived player belongs to another peer: the word goes to the owner, and anybody
// may send it, since the one who saw the revival isn't the owner.
static const PlayerEvent<> s_ownRevival({1667015376, 4161673797}, &PlayerDeath::Revive, EventPath::ToOwner,
                                        Whom::Everybody, CallRight::Anybody);
// Narrower than IsToBeRevived: a player who is only just becoming a ghost isn't awaited yet, and
// in a co-op past nobody is.
bool PlayerRevival::IsAwaited(const PlayerController& player) {
    return player.IsGhost && !player.IsCurrentlyCoopReviving && !GameManager::IsCoopPast;
}

void PlayerRevival::Tell(const PlayerController* player) {
    (player->IsRemotePlayer() ? s_ownRevival : s_revival).Tell(player);
}

void PlayerRevival::MatchCopy(PlayerController* copy, bool isAlive) { PlayerDeath::MatchCopy(copy, isAlive); }
bool& PlayerRevival::WaitsForClone(PlayerController& player) { return PlayerDeath::WaitsForClone(player); }

// Brings a copy into line with what is known of its player. mismatchedSince holds the last time at
// which both agreed or nothing could be judged, and only when that lies two seconds back is the
// copy changed. Agreement at 10.0 means that nothing happens at 11.5, but at 12.0 the copy is
// revived or made a ghost. Unscaled time lets this go on while the game stands still.
void PlayerDeath::MatchCopy(PlayerController* copy, bool isAlive) {
    constexpr float kPatience = 2;  // for the death or the revival that is just being shown here
    PlayerDeath& death = copy->m_own->death;
    const GameManager* game = GameManager::Instance();
    const bool isShown = copy->isDeathAni || copy->IsCurrentlyCoopReviving || copy->isRodIzaLordReviveAni;
    const bool isKnown = death.mismatchedSince != 0 && !game->IsGameOver && !game->IsLoadingLevel();
    const float now = Time::UnscaledTime();
    // Alive and no ghost gives true != false, and dead and a ghost gives false != true, so unequal
    // means that they agree. A clock still at 0 hasn't started, and the first call starts it.
    if (isAlive != copy->IsGhost || isShown || !isKnown) death.mismatchedSince = now;
    if (now - death.mismatchedSince < kPatience) return;
    Log::Message("The partner is {0}, and becomes so here", isAlive ? "alive" : "a ghost");
    if (isAlive) return Revive(copy);
    // A new passage begins first, so that a revival still under way finds its own number over and
    // can't finish on top of this death.
    death.BeginPassage();
    copy->healthHaver()->SetArmor(0);
    copy->healthHaver()->ForceSetCurrentHealth(0);
    death.LeavePlay();
    death.BecomeGhost();
}

// He may just be dying, or on the way to the next floor.
static FreeRoutine ReviveAlone() {
    GameManager* game = GameManager::Instance();
    auto isDying = [](const PlayerController* player) { return player->healthHaver()->IsDead() && !player->IsGhost; };
    while (!game->IsGameOver && OwnPlayer() && (game->IsLoadingLevel() || isDying(OwnPlayer()))) co_await NextFrame();
    // Asked anew after the wait, during which the player may have gone or been replaced. If a
    // second player has joined by then, there is again somebody to revive him, and nothing is
    // done.
    PlayerController* player = OwnPlayer();
    if (player && player->IsGhost && !game->IsGameOver && !game->SecondaryPlayer()) player->ResurrectFromBossKill();
}

// Settles what becomes of the one who stays when his partner leaves. If he is alive, the co-op
// chests turn back. If he is dead but the partner wasn't, or if he isn't a ghost yet, he is
// revived as soon as that can be done. If both were dead, the run ends.
void PlayerRevival::GoOnAlone(bool wasPartnerDead) {
    GameManager* game = GameManager::Instance();
    PlayerController* player = OwnPlayer();
    if (!player || game->IsFoyer() || game->IsGameOver) return;
    if (player->healthHaver()->IsAlive()) return Chest::ToggleCoopChests(false);
    if (!wasPartnerDead || !player->IsGhost) {
        game->StartRoutine(ReviveAlone());
        return;
    }
    InputManagerEx::AniShowTouchControl();  // his death went on, and nobody is left to see its end
    PlayerDeathSequence::EndRunOf(player);
}

static Chest* NearestChest(const RoomHandler* room, Vector2 place) {
    Chest* nearest = nullptr;
    float distance = 0;
    for (Chest* chest : FindAll<Chest>(true)) {
        const Vector2 its = chest->sprite()->WorldBottomCenter();
        // Only chests whose bottom centre lies in the given room count, so a nearer one behind the
        // wall isn't taken. The result is null if the room has none.
        if (GameManager::Instance()->Dungeon()->GetRoomFromPosition(ToIntVector2(its)) != room) continue;
        const float itsDistance = Vector2::Distance(its, place);
        if (!nearest || itsDistance < distance) nearest = chest, distance = itsDistance;
    }
    return nearest;
}

// Only on the ghost's own peer: the chest that gives it back there may have to be made first.
static const PlayerEvent<Vector2> s_chestRevival(
    {313896995, 647249911},
    [](PlayerController* player, Vector2 chestBottomCenter) {
        GameManager* game = GameManager::Instance();
        if (player != OwnPlayer() || PlaysOn(player) || !game->Dungeon()) return;
        const IntVector2 cell = ToIntVector2(chestBottomCenter);
        RoomHandler* room = game->Dungeon()->GetRoomFromPosition(cell);
        Ref<Chest> chest = NearestChest(room, chestBottomCenter);
        if (chest && !chest->IsUsedUp()) chest->Open(game->SecondaryPlayer(), true);
        // The player here is this peer's own, so ResurrectFromChest doesn't send this event once
        // more. Its routine still tells the revival itself.
        player->ResurrectFromChest(chestBottomCenter);
        CameraController* camera = game->MainCameraController();
        if (camera && !camera->PointIsVisible(chestBottomCenter)) camera->ForceToPlayerPosition(player);
        // If a chest was found, it has been dealt with above, and without a room there is nowhere
        // to put one. Otherwise one is made in the told cell and opened once it has become a co-op
        // chest. The lambda holds its own Ref to the chest until then.
        if (chest || !room) return;
        chest = room->SpawnRoomRewardChest(nullptr, cell);
        chest->BecomeCoopChest([chest] {
            chest->SetCachedLockedState(false);
            chest->IsMirrorChest = true;
            chest->Open(GameManager::Instance()->SecondaryPlayer(), true);
        });
    },
    EventPath::ToOwner, Whom::Everybody, CallRight::Anybody);

void PlayerController::ResurrectFromChest(Vector2 chestBottomCenter) {
    Chest::ToggleCoopChests(false);
    // Both places are reckoned from the bottom centre. For a chest at (10, 5) the confetti starts
    // at (9.75, 5.25), and the player is put at (9.25, 4.75).
    ThrowConfetti(chestBottomCenter + Vector2(-0.25f, 0.25f));
    if (IsRemotePlayer()) s_chestRevival.Tell(this, chestBottomCenter);
    StartRoutine(
        CoopResurrectInternal(chestBottomCenter - Vector2(0.75f, 0.25f), m_own->death.RevivalClip(), true, true));
}

Routine PlayerController::CoopResurrectInternal(Vector3 targetPosition, Ref<spkSpriteAnimationClip> clipToWaitFor,
                                                bool isChest, bool needNetSync, float forceHp) {
    // Held in an optional so that reset() can end it before GiveBack below. If the routine returns
    // early instead, it ends with the routine.
    std::optional<OwedHealth> owed(std::in_place, this, forceHp != 0 ? forceHp : OwedHealth::kAll);
    const int passage = m_own->death.BeginPassage();
    if (needNetSync) PlayerRevival::Tell(this);
    LetCameraGlide(*this);
    m_own->death.cloneWaitingForCoopDeath = false;
    ForceBlank(5, 0.5f, true, false, Vector2(targetPosition), false);
    if (!isChest) co_await m_own->death.PauseBeforeRevival(passage);
    // The pause may have been overtaken by another death or revival. Going on would then change
    // the state that the newer passage has set up.
    if (m_own->death.IsPassageOver(passage)) co_return;

    const HelplessWhile comesBack(this, "revival");
    // The ghost state goes first, then the position, and the body is reinitialized only when it
    // stands at the new place with its collisions on.
    m_own->death.LeaveGhostState();
    transform()->SetPosition(targetPosition);
    m_own->pits.SetCollides(true);
    specRigidbody()->Reinitialize();
    owed.reset();
    HeroLife::GiveBack(*this, HeroLife::kArmor, forceHp != 0 ? std::optional(forceHp) : std::nullopt);
    DoVibration(Vibration::Time::Normal, Vibration::Strength::Medium);
    m_handlingQueuedAnimation = true;
    if (clipToWaitFor) {
        spriteAnimator()->Play(clipToWaitFor);
        while (spriteAnimator()->IsPlaying(clipToWaitFor)) co_await NextFrame();
    }
    // Asked again because he may have died while the clip played. Without a clip there was no
    // wait, and it is merely asked twice.
    if (!m_own->death.IsPassageOver(passage)) m_own->death.FinishRevival();
}

Routine PlayerDeath::PauseBeforeRevival(int number) {
    // While this is set, IsToBeRevived refuses, so a second revival can't start during the pause.
    // The input stays blocked under kRevivalPause for the same three quarters of a second.
    m_player->IsCurrentlyCoopReviving = true;
    m_player->SetInputOverride(kRevivalPause);
    m_player->PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_GhostRevive"), {}, true, true);
    co_await Seconds(0.75f);
    if (IsPassageOver(number)) co_return;
    m_player->ClearInputOverride(kRevivalPause);
    m_player->IsCurrentlyCoopReviving = false;
    if (CameraController* camera = PlayerScreen(*m_player).Camera()) camera->OverrideRecoverySpeed = 7.5f;
    LetCameraGlide(*m_player);
}

void PlayerDeath::LeaveGhostState() {
    m_player->ChangeSpecialShaderFlag(0, 0);
    // Cleared before OnRevived is raised and before the stats are reckoned, so that both see a
    // living player.
    m_player->IsGhost = false;
    SetShines(*m_player, false);
    specRigidbody()->IgnoreLayers(m_player, 0);
    m_own.blanks.blankCooldownTimer = 0;
    PlayerSignals::OnRevived(m_player);
    m_own.aim.cachedAimDirection = {0, -1, 0};
    m_player->stats->RecalculateStats(m_player);
}

// The last step of each revival, and it assumes nothing about how he died: whatever a death, a
// fall or the ghost state may have left behind is put back, even if it wasn't set.
void PlayerDeath::FinishRevival() {
    m_player->ClearDeadFlags();
    m_player->SetIsVisible(true);
    if (!SpriteOutlineManager::HasOutline(sprite())) m_own.setUp.AddOutline();
    // Clears the overrides of every reason, kGhost among them, so a reason that was set during the
    // death and never lifted can't keep him unseen.
    for (OverridableBool* reasons :
         {&m_own.looks.hideRenderers, &m_own.hands.hideGunRenderers, &m_own.hands.hideHandRenderers})
        reasons->ClearOverrides();
    m_player->ToggleShadowVisiblity(true);
    for (const char* reason : {"", "isVisible"}) {
        m_player->ToggleRenderer(true, reason);
        m_own.hands.ToggleWithGun(true, reason);
    }
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    m_player->m_isFalling = false;  // into a pit beside his chest
    m_own.commands.isHelpless.RemoveOverride(PlayerPits::kFall);
    m_own.pits.SetCollides(true);
    m_player->ClearBrindlecrestState();
    m_player->previousMineCart = nullptr;
    m_own.pits.interruptingPitRespawn = false;
    if (PlayerController* other = GameManager::Instance()->GetOtherPlayer(m_player))
        other->stats->RecalculateStats(other);
    specRigidbody()->SetEnabled(true);
    // Comes last, when his looks, his collisions and the pit state are in order again.
    healthHaver()->ReturnToLife();
}

// --- Together with the partner ---

// Who stays out of the room in which the other one is locked up is brought there.
void PlayerDeath::HandleCoopSpecificTimers() {
    GameManager* manager = GameManager::Instance();
    PlayerController* partner = manager->GetOtherPlayer(m_player);
    const bool isThere = partner && partner->healthHaver()->IsAlive() && !partner->IsFalling();
    const RoomHandler* room = isThere ? partner->CurrentRoom() : nullptr;
    // If there is no partner, or he is dead or falling, the room is null and the timer starts
    // over. It also starts over as soon as both share the room, so only an unbroken second apart
    // counts.
    if (!room || !room->IsSealed() || room == m_player->m_currentRoom) {
        coopRoomTimer = 0;
        return;
    }
    coopRoomTimer += OrvikTime::DeltaTime();
    if (coopRoomTimer <= 1) return;
    coopRoomTimer = partner->m_own->death.coopRoomTimer = 0;  // who is fetched to one fight fetches nobody to another
    manager->LeaveMenus();                                    // he may have been asked something meanwhile
    LootEngine::DoDefaultPurplePoof(m_player->CenterPosition());
    m_player->WarpToPoint(partner->FindPlaceBeside(partner->CurrentRoom()));
    LootEngine::DoDefaultPurplePoof(m_player->CenterPosition());
    healthHaver()->TriggerInvulnerabilityPeriod();
}

// The partner may be elsewhere, on one device if he hadn't been fetched yet. He must get in, or the ghost out, where
// nobody is left to fight.
void PlayerDeath::OpenLostFight() {
    constexpr float kPatience = 2;  // he may be stepping through the door just now
    const Ref<RoomHandler> room = m_player->m_currentRoom;
    auto isFighting = [&](const PlayerController* player) {
        return player && player->healthHaver()->IsAlive() && player->CurrentRoom() == room;
    };
    const bool isLost =
        room && room->IsSealed() && std::ranges::none_of(GameManager::Instance()->AllPlayers(), isFighting);
    // Adds up only while the fight is lost, and a single frame with a living player in the room
    // sets it back to 0. A ghost in there doesn't count as fighting.
    lostFightTime = isLost ? lostFightTime + OrvikTime::DeltaTime() : 0;
    if (lostFightTime <= kPatience) return;
    lostFightTime = 0;
    room->UnsealRoom(true);
}

void PlayerController::DoCoopArrow() {
    // One arrow at a time: the flag is set here and cleared at the end of HandleCoopArrow.
    if (healthHaver()->IsDead() || !gameObject()->IsActive() || m_own->death.isCoopArrowing) return;
    m_own->death.isCoopArrowing = true;
    StartRoutine(m_own->death.HandleCoopArrow());
}

// Rounds to steps of five degrees: 47 becomes 45, and 48 becomes 50. So the arrow moves in small
// jumps instead of trembling with each step.
float PlayerDeath::ArrowAngle(Vector2 direction) { return std::round(ToAngle(direction) / 5) * 5; }

void PlayerDeath::PlaceArrow(spkBaseSprite* arrow, Vector2 position, float angle) {
    arrow->transform()->SetPosition(OrvikUtility::QuantizeVector(position));
    arrow->transform()->SetRotation(Quaternion::Euler(0, 0, angle));
    arrow->UpdateZDepth();
}

bool PlayerDeath::IsBlank(const spkBaseSprite* arrow) {
    return arrow->CurrentSprite() && arrow->CurrentSprite()->name == "blankframe";
}

Routine PlayerDeath::HandleCoopArrow() {
    constexpr float kNear = 3, kDistance = 2;
    GameManager* manager = GameManager::Instance();
    Ref<GameObject> arrow =
        GameObject::Instantiate(OrvikResources::Load("Global VFX/Coop_Arrow"), sprite()->transform());
    auto* picture = arrow->GetComponent<spkBaseSprite>();
    auto* animator = arrow->GetComponent<spkSpriteAnimator>();
    // The first round runs even if the animator hasn't started yet. The arrow itself is asked each
    // time, since it may be destroyed during the wait.
    for (bool isFirst = true; arrow && (isFirst || animator->Playing()); isFirst = false) {
        const PlayerController* target = manager->GetOtherPlayer(m_player);
        if (!IsBlank(picture)) {
            // Without a partner the way is zero, which is less than kNear, so the arrow ends there
            // just as it does when both stand close together.
            Vector2 way = target ? target->CenterPosition() - m_player->CenterPosition() : Vector2();
            if (way.Magnitude() < kNear) break;
            float angle = ArrowAngle(way);
            PlaceArrow(picture, m_player->CenterPosition() + OrvikMathCollege::DegreesToVector(angle, kDistance),
                       angle);
        }
        co_await NextFrame();
    }
    if (arrow) arrow->Destroy();
    isCoopArrowing = false;
}
