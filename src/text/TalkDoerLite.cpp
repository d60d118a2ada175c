/*
 * Drives a talking character whose dialogue lives in state machines. What players do, such as
 * coming near, facing it, entering the room, shooting or walking off, is turned into named events
 * for those machines. Interact checks for refusals, binds the player through SetTalkingPlayer and
 * starts the talk. EachFrame ends talks that could no longer let the player go, then runs timers
 * and the checks that send events. The talking player, the talking state and the lock on the
 * player are shared by nearly all of it, so changes to them go through the setters.
 */
#include "text/TalkDoerLite.h"

#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/InputDevice.h"
#include "input/InputFunctionInteractKeyType.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/ItemState.h"
#include "net/GameNetPortal.h"
#include "physics/CollisionData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/DistanceToSprite.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "text/actions/DialogueBox.h"
#include "text/actions/EndConversation.h"
#include "text/actions/KnownActions.h"

CLASS(TalkDoerLite, DungeonPlaceableBehaviour, npcFlag, firstMark, dialogueShow, DisableOnShortcutRun,
      OptionalMinimapIcon, usesOverrideInteractionRegion, overrideRegionOffset, overrideRegionDimensions,
      overrideInteractionRadius, PreventInteraction, PreventCoopInteraction, IsSilentForTwo, SendsTwoAway,
      ForceNonInteractable, ForcePlayerLookAt, AllowPlayerToPassEventually, playerApproachRadius,
      conversationBreakRadius, speakPoint, SpeaksGleepGlorpenese, audioCharacterSpeechTag, echo1, echo2,
      ReassignTemplateReferences, IsPaletteSwapped, PaletteTexture, shadow, OutlineDepth, OutlineLuminanceCutoff,
      OverheadUIElementDelay, OverheadUIElementOnPreInteract, OptionalCustomNotificationSprite, teleportInSettings,
      teleportOutSettings, itemsToLeaveBehind, MovementSpeed, PathableTiles);
STATE(TalkDoerLite, ForceNonInteractable);
TalkDoerLite* OrvikBehaviour::talkDoer() const { return Sibling(&OrvikCache::talkDoer); }
RECORD(TalkDoerLiteTeleportSettings, anim, animDelay, vfx, vfxDelay, timing, vfxAnchor);

// Each character joins this list in WhenStarted. The erase in WhenDestroyed does no harm if the
// list is already empty.
void TalkDoerLite::ClearPerLevelData() { StaticReferenceManager::AllNpcs.clear(); }

// Kept once found, so a character that wanders later still belongs to the room it was first found
// in. Null until the floor has its data, and callers must allow for that.
RoomHandler* TalkDoerLite::ParentRoom() {
    Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // Those in the hub are there before its floor is built.
    if (!m_parentRoom && dungeon && dungeon->data)
        m_parentRoom = dungeon->GetRoomFromPosition(IntXY(transform()->Position()));
    return m_parentRoom;
}

// --- Its life ---

void TalkDoerLite::WhenCreated() { m_overheadUIElementDelay = OverheadUIElementDelay; }

void TalkDoerLite::WhenStarted() {
    StaticReferenceManager::AllNpcs.emplace_back(this);
    // An actor that is no normal enemy enters itself among the objects waiting for a room. The
    // search keeps it from standing there twice.
    if (aiActor() && !aiActor()->IsNormalEnemy) {
        auto& list = RoomHandler::unassignedInteractableObjects;
        const InterfaceRef<IPlayerInteractable> entry(this);
        if (std::ranges::find(list, entry) == list.end()) list.push_back(entry);
    }
    if (specRigidbody()) specRigidbody()->OnRigidbodyCollision.Add<&TalkDoerLite::OnRigidbodyCollision>(this);
    SetUpLooks();
    // These two subscriptions are undone in WhenDestroyed, and must be, since the room would
    // otherwise call a character that no longer exists.
    if (RoomHandler* room = ParentRoom()) {
        room->Entered.Add<&TalkDoerLite::HandlePlayerEntered>(this);
        room->Exited.Add<&TalkDoerLite::HandlePlayerExited>(this);
        if (OptionalMinimapIcon && FloorMap::HasInstance())
            FloorMap::Instance()->RegisterRoomIcon(room, OptionalMinimapIcon);
    }
    // The object stays in place but cannot be seen or used on such a run.
    if (DisableOnShortcutRun && GameManager::Instance()->CurrentGameMode() == GameManager::GameMode::SHORTCUT) {
        SetIsInteractable(false);
        SetNpcVisibility::SetVisible(this, false);
        SetShowOutlines(false);
    }
    if (spriteAnimator()) spriteAnimator()->AnimationEventTriggered.Add<&TalkDoerLite::HandleAnimationEvent>(this);
    UseReassignedTalkers();
    SetUpFlag();
}

// Whatever the partner does may lead the machine elsewhere, and then nobody would ever let the player go.
static bool IsTalkForgotten(const TalkDoerLite& talker) {
    // Busy means standing in a state that has at least one action left to run it onward.
    const auto isBusy = [](const ScriptrailFsm* machine) {
        return machine->ActiveState() && !machine->ActiveState()->actions.empty();
    };
    // One busy machine is enough to keep the talk. Without any machines nothing counts as
    // forgotten.
    return talker.HasPlayerLocked() && !talker.scriptrailFsms().empty() &&
           std::ranges::none_of(talker.scriptrailFsms(), isBusy);
}

static float Distance(const OrvikBehaviour* a, const OrvikBehaviour* b) {
    // A missing sprite gives 0, which counts as near, so nobody is taken to have walked away by
    // mistake.
    return a->sprite() && b->sprite() ? Vector2::Distance(a->sprite()->WorldCenter(), b->sprite()->WorldCenter()) : 0;
}

// The partner opens a boss's room, or calls, in the middle of a talk, in which nobody can walk away.
static bool IsPlayerCarriedOff(TalkDoerLite& talker) {
    constexpr float kFar = 20;
    PlayerController* player = talker.TalkingPlayer();
    // Needs a partner, a locked player, two different rooms and the distance together. A player 25
    // units off in another room is carried off; at 25 units in the same room, or 15 in another, he
    // is not.
    return player && GameManager::Instance()->GetOtherPlayer(player) && talker.HasPlayerLocked() &&
           player->CurrentRoom() && talker.ParentRoom() && player->CurrentRoom() != talker.ParentRoom() &&
           Distance(player, &talker) > kFar;
}

// What he has promised he still gives, but without a word; all else begins anew. False once he has no more to say.
static bool GoOnAlone(ScriptrailFsm& machine) {
    // Held by a counted reference, because finishing a line may move the machine on while its
    // actions are still being walked through.
    const Ref<ScriptState> state = machine.ActiveState();
    // Nothing is left to do outside a dialogue state, or if the machine accepts the event and so
    // deals with the departure itself.
    if (!state || !state->FindAction<DialogueBox>() || machine.SendEvent("playerWalkedAway")) return false;
    for (ScriptAction* action : state->actions) {
        auto* line = As<DialogueBox>(action);
        if (!line) continue;
        line->Finish();
        // In a sequence a line without answers can be passed over, and the next is looked at. A
        // line with answers needs a player to choose, so the machine is started afresh instead.
        if (state->isSequence && line->responses.empty()) continue;
        machine.SetEnabled(false);
        machine.SetEnabled(true);
        return false;
    }
    // Reached when each line was passed over. The caller then asks again next frame: a sequence of
    // two plain lines finishes both here and goes on from there.
    return true;
}

void TalkDoerLite::EachFrame() {
    // An identity without a living object means a player who was there and is gone. A talker who
    // has had no player has no identity either, and is not caught by this.
    const bool isPlayerGone = m_hasPlayerLocked && m_talkingPlayer.Identity() && !m_talkingPlayer;  // home, by the menu
    // Worked out before the forced end below, which may change the player and the lock that it
    // reads.
    const bool isLeftAlone = isPlayerGone || IsPlayerCarriedOff(*this);
    if ((IsTalking() && GameManager::Instance()->IsLoadingLevel()) || isLeftAlone || IsTalkForgotten(*this))
        EndConversation::ForceEndConversation(this);
    if (isLeftAlone || m_isLeftAlone)
        m_isLeftAlone =
            std::ranges::count_if(scriptrailFsms(), [](ScriptrailFsm* machine) { return GoOnAlone(*machine); }) > 0;
    UpdateReinteractDelay();
    CheckWalkAways();
    // A box left standing after its talk closes itself when its time runs out.
    if (m_hasZombieTextBox) {
        m_zombieBoxTimer -= OrvikTime::DeltaTime();
        if (m_zombieBoxTimer <= 0) CloseTextBox(true);
    }
    UpdateOverheadUI();
    GameManager* game = GameManager::Instance();
    CheckApproach(game->PrimaryPlayer(), m_playerInsideApproachDistance, "playerApproached", "playerUnapproached");
    // The second player has his own flag and event names, so the machines can tell the two apart.
    if (GameManager::IsLocalCoop())
        CheckApproach(game->SecondaryPlayer(), m_coopPlayerInsideApproachDistance, "coopPlayerApproached",
                      "coopPlayerUnapproached");
    CheckFacing();
    UpdateDoorGuards();
}

void TalkDoerLite::WhenDisabled() {
    // Who leaves for good may not have said so; and a partner may take the player along, so that the room sleeps.
    const bool isWithPlayer = m_hasPlayerLocked || (m_talkingPlayer && m_talkingPlayer->TalkPartner == this);
    // The manager may already be gone when the game shuts down.
    if (isWithPlayer && GameManager::HasInstance()) EndConversation::ForceEndConversation(this);
    ClearBoxAtOnce();
    DestroyOverheadUI();
}

void TalkDoerLite::WhenDestroyed() {
    // Reads the field and not ParentRoom(), which could start a new search while things are being
    // torn down.
    if (m_parentRoom) {
        m_parentRoom->Entered.Remove<&TalkDoerLite::HandlePlayerEntered>(this);
        m_parentRoom->Exited.Remove<&TalkDoerLite::HandlePlayerExited>(this);
    }
    std::erase(StaticReferenceManager::AllNpcs, this);
    DungeonPlaceableBehaviour::WhenDestroyed();
}

// --- Talking ---

void TalkDoerLite::SetState(TalkingState state) {
    // Asked before the new state is stored, so it catches only the step from talking to silence. A
    // character that was already not interactable gets no timer, and so is not switched on by its
    // end.
    if (!SuppressReinteractDelay && state == TalkingState::None && IsTalking() && m_isInteractable) {
        m_isInteractable = false;
        m_setInteractableTimer = c_reinteractDelay;
    }
    m_talkingState = state;
    UpdateOutlines();
}

void TalkDoerLite::SetTalkingPlayer(PlayerController* player) {
    // A talk lets go of its own player only: the other one would stand there for good.
    if (m_hasPlayerLocked && m_talkingPlayer && m_talkingPlayer != player) EndConversation::ForceEndConversation(this);
    // Partner and flag are changed together, so a player never has one without the other. Null is
    // allowed and ignored.
    auto mark = [](PlayerController* who, TalkDoerLite* partner) {
        if (!who) return;
        who->TalkPartner = partner;
        who->IsTalking = partner != nullptr;
    };
    // The former player is released before the new one is bound. If both are the same, he simply
    // stays marked.
    if (m_talkingPlayer != player) mark(m_talkingPlayer, nullptr);
    // A new player ends the silent going on alone.
    if (player) m_isLeftAlone = false;
    m_talkingPlayer = player;
    mark(player, this);
}

void TalkDoerLite::UpdateReinteractDelay() {
    // Without this return a character switched off for other reasons would be switched on again
    // every frame.
    if (m_setInteractableTimer <= 0) return;
    m_setInteractableTimer -= OrvikTime::DeltaTime();
    if (m_setInteractableTimer <= 0) SetIsInteractable(true);
}

// --- What players do ---

void TalkDoerLite::CheckWalkAways() {
    // The event is sent in each frame in which the player is too far away during a conversation.
    // The machine decides what comes of it.
    if (AllowWalkAways && m_talkingState == TalkingState::Conversation && m_talkingPlayer &&
        Distance(m_talkingPlayer, this) > conversationBreakRadius)
        SendScriptrailEvent("playerWalkedAway");
    // After a finished talk the player is remembered until he is beyond the radius. The event then
    // goes out once, as the memory is cleared.
    if (!CompletedTalkingPlayer || IsTalking() || Distance(CompletedTalkingPlayer, this) <= conversationBreakRadius)
        return;
    SendScriptrailEvent("playerWalkedAwayPolitely");
    CompletedTalkingPlayer = nullptr;
}

void TalkDoerLite::CheckApproach(PlayerController* player, bool& isNear, const char* approached,
                                 const char* unapproached) {
    // A stealthed player leaves the flag as it was, so hiding close by does not count as leaving.
    if (!player || player->IsStealthed() || !specRigidbody()) return;
    const float distance = Vector2::Distance(player->specRigidbody()->UnitCenter(), specRigidbody()->UnitCenter());
    // Only a change sends an event. With a radius of 5 and a flag not yet set, distances of 6, 4,
    // 4 and 7 send nothing, approached, nothing and unapproached.
    const bool wasNear = std::exchange(isNear, distance < playerApproachRadius);
    if (isNear != wasNear) SendScriptrailEvent(isNear ? approached : unapproached);
}

void TalkDoerLite::CheckFacing() {
    if (!specRigidbody()) return;
    // Compared with the cosine of the angle between aim and way, so about 104 degrees to either
    // side still count. Looking straight sideways gives 0 and passes; looking away gives -1 and
    // does not.
    constexpr float kAside = -0.25f;
    const auto faces = [this](const PlayerController* player) {
        const Vector2 eyes = player->LockedApproximateSpriteCenter();
        const bool isUnarmed = !player->CurrentGun();
        // Without a gun there is no aim to go by, so the last direction walked stands in for it.
        const Vector2 aim = isUnarmed ? player->LastCommandedDirection() : Vector2(player->unadjustedAimPoint) - eyes;
        const Vector2 way = specRigidbody()->UnitCenter() - eyes;
        return ForcePlayerLookAt || Vector2::Dot(aim.Normalized(), way.Normalized()) > kAside;
    };
    std::vector<PlayerController*> players = PlayersHere();
    std::erase_if(players, [this](const auto* player) { return player->CurrentRoom() != ParentRoom(); });
    // With nobody in the room the last answer is kept, and no event tells of an end to the facing.
    if (players.empty()) return;
    // One player who faces it is enough, so the event for stopping waits until the last has turned
    // away.
    const bool isFacing = std::ranges::any_of(players, faces);
    if (std::exchange(m_playerFacingNPC, isFacing) != isFacing)
        SendScriptrailEvent(isFacing ? "playerStartedFacing" : "playerStoppedFacing");
}

// Whoever talks with a player finishes first, though the partner comes and goes. Two who come in together on one device
// are greeted once; online, each is greeted at home.
void TalkDoerLite::HandlePlayerEntered(PlayerController* player) {
    // Reset before any return, so that the next exit is told even if this entry was not.
    m_isPlayerGone = false;
    const PlayerController* partner =
        GameManager::IsLocalCoop() ? GameManager::Instance()->GetOtherPlayer(player) : nullptr;
    const bool isWithPartner = partner && partner->CurrentRoom() == ParentRoom() && !partner->IsStealthed();
    if (m_hasPlayerLocked || isWithPartner) return;
    if (!player->IsStealthed() && !SuppressRoomEnterExitEvents) SendScriptrailEvent("playerEnteredRoom");
}

// The room tells of it in the doorway, and again when it is out of sight.
void TalkDoerLite::HandlePlayerExited() {
    // The lock is tested first, so an exit during a talk does not use up the one telling.
    // Otherwise the exchange lets the first call through and stops the second.
    if (m_hasPlayerLocked || std::exchange(m_isPlayerGone, true)) return;
    const PlayerController* player = LeadingPlayer();
    // With no leading player at all the exit is still told.
    if ((!player || !player->IsStealthed()) && !SuppressRoomEnterExitEvents) SendScriptrailEvent("playerExitedRoom");
}

void TalkDoerLite::OnRigidbodyCollision(CollisionData* collision) {
    SpeculativeRigidbody* other = collision->OtherRigidbody;
    if (!other) return;
    const Projectile* shot = other->projectile();
    // Shots during a talk send nothing, and neither do those of enemies.
    if (!IsTalking() && shot && Is<PlayerController>(shot->Owner())) SendScriptrailEvent("takePlayerDamage");
    if (AllowPlayerToPassEventually && !GameManager::Instance()->IsFoyer() && other->GetComponent<PlayerController>())
        PassPlayer(other);
}

// Who pushes against it for a while gets through.
void TalkDoerLite::PassPlayer(SpeculativeRigidbody* player) {
    constexpr float kPatience = 1, kTimeToPass = 0.25f;
    m_collidedWithPlayerLastFrame = true;
    m_collidedWithPlayerTimer += OrvikTime::DeltaTime();
    // The time must pass 1 second: with contacts of 0.25 seconds each, four make exactly 1 and the
    // fifth opens the way. The exception is short, and each further contact renews it.
    if (m_collidedWithPlayerTimer > kPatience)
        specRigidbody()->RegisterTemporaryCollisionException(player, kTimeToPass);
}

// --- Interaction ---

// As SetNpcVisibility leaves him.
static bool IsHidden(const TalkDoerLite& talker) {
    const SpeculativeRigidbody* body = talker.specRigidbody();
    // Both must be off. A character with only its renderer off can still be talked to, and one
    // without a renderer is not taken as hidden.
    return talker.renderer() && !talker.renderer()->IsEnabled() && (!body || !body->IsEnabled());
}

float TalkDoerLite::GetDistanceToPoint(Vector2 point) {
    GameManager* game = GameManager::Instance();
    // Just after a talk he is deaf, but in the way of what lies at his feet: one more press buys none of it.
    const bool isInteractable = m_isInteractable || m_setInteractableTimer > 0;
    if (IsDestroyed() || !isInteractable || ForceNonInteractable || PreventInteraction || !gameObject()->IsActive() ||
        IsHidden(*this))
        return kOutOfReach;
    if (IsSilentForTwo && GameNetPortal::IsMultiplayerMode() && !game->IsFoyer()) return kOutOfReach;
    const PlayerController* player = game->BestActivePlayer();
    // A talker that is also an actor cannot be reached while the fight is on.
    if (aiActor() && player && player->IsInCombat()) return kOutOfReach;

    if (usesOverrideInteractionRegion)
        return OrvikMathCollege::DistToRectangle(point, Vector2(transform()->Position()) + overrideRegionOffset / 16,
                                                 overrideRegionDimensions / 16);
    // The body's box is used before the sprite. With its corner at (10, 4) and a size of (2, 1), a
    // point at (13, 4.5) is 1 unit away.
    if (const SpeculativeRigidbody* body = specRigidbody())
        return OrvikMathCollege::DistToRectangle(point, body->UnitBottomLeft(), body->UnitDimensions());
    return DistanceToSprite(point, sprite());
}

void TalkDoerLite::Interact(PlayerController* interactor) {
    GameManager* game = GameManager::Instance();
    // All refusals come before anything is changed, so a refused press leaves the earlier player
    // and the count alone.
    if (PreventCoopInteraction && interactor != game->PrimaryPlayer()) return;
    // In the short delay after a talk GetDistanceToPoint still answers, and this is where the
    // press is swallowed.
    if (!m_isInteractable || m_talkingState == TalkingState::Conversation) return;
    if (game->IsFoyer() && IsRefusedInFoyer(interactor)) return;
    if (npcFlag == NPC_FLAG::ChallengesModeDoor && GameNetPortal::IsViceClient()) return;
    if (SendsTwoAway && GameNetPortal::IsMultiplayerMode()) return SendAwayCoopPlayers();
    if (game->IsFoyer())
        game->LastUsedInputDeviceForConversation =
            OrvikInput::GetInstanceForPlayer(interactor->PlayerIDX)->LastUsedPad();
    DestroyOverheadUI();
    // Kept so that the binding can be undone if the talk does not start.
    const Ref<PlayerController> before = m_talkingPlayer;
    SetTalkingPlayer(interactor);
    // Tested before the count goes up, so the encounter is recorded at the first talk with this
    // object only.
    if (m_numTimesSpokenTo == 0 && encounterTrackable())
        GameStatsManager::Instance()->HandleEncounteredObject(encounterTrackable());
    ++m_numTimesSpokenTo;
    if (firstMark) firstMark->SetActive(false);
    // Going back through the setter also clears the marks on the interactor, who would otherwise
    // count as talking.
    if (!StartTalk()) SetTalkingPlayer(before);  // he has no time for it
}
InputFunctionInteractKeyType TalkDoerLite::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }
