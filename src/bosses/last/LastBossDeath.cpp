/*
 * Carries the players from one beaten boss form to the next. Once the floor is generated, a
 * routine hooks the death of this form; a subclass answers it and supplies the transition. Descend
 * runs that transition and then hands over: input is released, challenges resume and the next
 * intro is triggered. A form remembered as beaten is switched off instead and waits for someone to
 * enter its room. Held input and suppressed challenges are also given back when the object is
 * destroyed.
 */
#include "bosses/last/LastBossDeath.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/GenericIntroDoer.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeManager.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(LastBossDeath, OrvikBehaviour);

static const std::string kReason = "dize transition";

void LastBossDeath::WhenStarted() { GameManager::Instance()->StartRoutine(Begin(this)); }

FreeRoutine LastBossDeath::Begin(Ref<LastBossDeath> self) {
    while (Dungeon::IsGenerating) co_await NextFrame();
    co_await NextFrame();
    // The wait ran outside this object, which may be gone by now, so nothing of it is touched
    // before this check.
    if (!self || !self->healthHaver()) co_return;
    self->TakeOver();
    self->healthHaver()->ManualDeathHandling = true;
    self->healthHaver()->OnPreDeath.Add<&LastBossDeath::OnBossDeath>(self.Get());
}

void LastBossDeath::WhenDestroyed() {
    ResumeChallenges(false);
    if (GameManager::HasInstance()) ReleasePlayers();  // it is gone, and with it the way on
    OrvikBehaviour::WhenDestroyed();
}

void LastBossDeath::ResetBefore(const OrvikBehaviour* nextForm) const {
    const AIActor* actor = nextForm ? nextForm->aiActor() : nullptr;
    if (actor && actor->parentRoom) actor->parentRoom->AddDarkSoulsRoomResetDependency(aiActor()->parentRoom);
}

// The point is drawn from the hitbox shrunk by 0.2 on each side, so a box of 4 by 3 leaves 3.6 by
// 2.6 for the blasts.
void LastBossDeath::ExplodeAnywhere(GameObject* vfx, float untilLastBlast) const {
    constexpr Vector2 kPadding(0.2f, 0.2f);
    const PixelCollider& body = *specRigidbody()->HitboxPixelCollider();
    ExplodeOnBoss(*this, vfx,
                  OrvikUtility::RandomVector2(body.UnitBottomLeft() + kPadding, body.UnitTopRight() - kPadding),
                  untilLastBlast);
}

// --- Challenges pause until the next form fights ---

void LastBossDeath::EndChallenges() {
    if (ChallengeManager::CHALLENGE_MODE_ACTIVE) ChallengeManager::Instance()->ForceStop();
}

void LastBossDeath::SuppressChallenges() {
    if (!ChallengeManager::CHALLENGE_MODE_ACTIVE) return;
    ChallengeManager::Instance()->SuppressChallengeStart = true;
    m_challengesSuppressed = true;
}

void LastBossDeath::ResumeChallenges(bool isCombat) {
    ChallengeManager* challenges = ChallengeManager::CHALLENGE_MODE_ACTIVE ? ChallengeManager::Instance() : nullptr;
    // The exchange stands first so that the mark is cleared even if the challenge mode has ended
    // meanwhile. A suppression that this object did not set is left alone.
    if (std::exchange(m_challengesSuppressed, false) && challenges) challenges->SuppressChallengeStart = false;
    if (isCombat && challenges) challenges->EnteredCombat();
}

// --- The way to the next one ---

RoomHandler* LastBossDeath::FindRoom(std::string_view name) {
    const std::vector<Ref<RoomHandler>>& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    auto room = std::ranges::find(rooms, name, [](const RoomHandler* each) { return each->GetRoomName(); });
    return room == rooms.end() ? nullptr : room->Get();
}

void LastBossDeath::HoldPlayers() {
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->SetInputOverride(kReason);
}

void LastBossDeath::ReleasePlayers() {
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->ClearInputOverride(kReason);
}

void LastBossDeath::DropPlayers(Vector2 place, float invisibleDelay) {
    GameManager* game = GameManager::Instance();
    PlayerController* first = game->PrimaryPlayer();
    if (!first) return;
    first->WarpToPoint(place);
    first->DoSpinfallSpawn(invisibleDelay);
    PlayerController* second = GameManager::IsLocalCoop() ? game->GetOtherPlayer(first) : nullptr;
    if (!second) return;
    // Comes after the warp, since the second player is brought to wherever the first one is.
    second->ReuniteWithOtherPlayer(first);
    second->DoSpinfallSpawn(invisibleDelay);
}

// If the next form was already beaten, its own Descend takes over, so the chain goes on to a form
// that was not: with the second form remembered as beaten, the death of the first leads to the
// third.
Routine LastBossDeath::Descend() {
    Ref<LastBossDeath> self = this;
    Ref<OrvikBehaviour> next = NextForm();
    if (auto* beaten = As<LastBossDeath>(next.Get()); beaten && beaten->m_isBeaten) {
        co_await beaten->Descend();
        co_return;
    }
    if (next && next->visibilityManager()) next->visibilityManager()->SuppressPlayerEnteredRoom = true;
    co_await Transition();
    // The transition can outlast this object; the local Ref tells whether it is still there.
    if (self) GoOnWith(next);
}

void LastBossDeath::GoOnWith(const OrvikBehaviour* nextForm) {
    ReleasePlayers();
    ResumeChallenges(true);
    if (!nextForm) return;
    nextForm->visibilityManager()->ChangeToVisibility(RoomHandlerVisibilityStatus::CURRENT);
    nextForm->GetComponent<GenericIntroDoer>()->TriggerSequence(LeadingPlayer(), false);
}

// --- In a run that goes on ---

void LastBossDeath::GoOnAsRemembered() {
    // A second call would add both room handlers twice, so it ends here.
    if (std::exchange(m_isBeaten, true)) return;
    GameObject::Destroy(GetComponent<GenericIntroDoer>());
    gameObject()->SetActive(false);
    aiActor()->parentRoom->Entered.Add<&LastBossDeath::HandleEntered>(this);
    aiActor()->parentRoom->OnDarkSoulsReset.Add<&LastBossDeath::GiveWay>(this);
}

// To the same form, which has come back.
void LastBossDeath::GiveWay() { gameObject()->Destroy(); }

void LastBossDeath::HandleEntered(PlayerController*) {
    // Removes itself first, so that coming back into the room does not lead on again.
    aiActor()->parentRoom->Entered.Remove<&LastBossDeath::HandleEntered>(this);
    LeadOn();
}

std::optional<Vector2> LastBossDeath::CenterOf(const OrvikBehaviour* form) {
    const auto* intro = form ? form->GetComponent<GenericIntroDoer>() : nullptr;
    return intro ? std::optional(intro->BossCenter()) : std::nullopt;
}
