/*
 * Decides which of two connected players boxes and keeps both games agreed on it. Turn is static
 * and outlives a match: 0 stands for the host and 1 for the vice client. HandOver picks the next
 * boxer and sends the rat's health and phase along, so that the fight goes on where it stood. The
 * handlers store the turn first and then change the boxer's look through ChangePlayerForNet, if
 * there is a match to change.
 */
#include "core/CoroutineComponent.h"
#include "core/OrvikTime.h"
#include "engine/anim/EngineAnimation.h"
#include "guikit/qvSprite.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutAIActorReactions.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerStates.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// --- Whose turn it is, with two players ---

static int OwnTurn() { return GameNetPortal::IsViceClient() ? 1 : 0; }

// With one player left in a net game nobody else could take the turn, so it comes back to this
// one. The comparison keeps the swap from running again on later calls.
void PunchoutController::WatchTurn() {
    if (GameNetPortal::IsNet_1_Player_Game() && Turn != OwnTurn()) {
        Turn = OwnTurn();
        ChangePlayerForNet(Turn, false);
    }
}

// Also before the other peer has its match.
static const PlayerEvent<int> s_turn({699649005, 2379953532}, [](int turn) {
    PunchoutController::Turn = turn;
    if (PunchoutController* match = PunchoutController::Instance()) match->ChangePlayerForNet(turn, false);
});

static FreeRoutine GiveTurnBack(float healthOfRat, int roundOfRat);
static const PlayerEvent<int, float, int> s_handOver(
    {760395182, 2131437292},
    [](int turn, float healthOfRat, int roundOfRat) {
        PunchoutController::Turn = turn;
        PunchoutController* match = PunchoutController::Instance();
        // There is no match here to run the routine, so GameManager runs it.
        if (!match && GameNetPortal::IsViceClient() && turn == OwnTurn())
            GameManager::Instance()->StartRoutine(GiveTurnBack(healthOfRat, roundOfRat));
        if (!match) return;
        PunchoutPlayerController* boxer = match->Player.Get();
        // Read before the boxer is put into his next state; it decides whether the change of faces
        // is animated.
        const bool hasPortrait = boxer && boxer->waitPlayerFaceBase && boxer->waitPlayerFaceBase->IsVisible();
        if (boxer) {
            if (Transform* effect = boxer->transform()->Find("vfx")) effect->gameObject()->SetActive(false);
            boxer->DelayRecoverHP();
            boxer->SetState(New<PunchoutPlayerControllerFakeDeathState>().Get());
            OrvikTime::ClearAllMultipliers();
        }
        match->ChangePlayerForNet(turn, hasPortrait);
        if (PunchoutAIActor* rat = match->Opponent.Get()) {
            rat->Health = healthOfRat;
            // Phase stays within 0 to 2, whatever number arrives: 5 becomes 2.
            rat->Phase = std::clamp(roundOfRat, 0, 2);
            rat->UpdateUI();
            rat->SetState(New<PunchoutAIActorWaitState>().Get());
        }
    },
    EventPath::ToAll, Whom::Everybody);

// Who has come back to the session during the match has no ring, and his partner would wait for him for good. At its
// beginning the ring may only be late.
static FreeRoutine GiveTurnBack(float healthOfRat, int roundOfRat) {
    constexpr float kPatience = 10;
    co_await Seconds(kPatience);
    // Both are checked again after the wait, since the ring may have opened or the turn moved on
    // in those ten seconds.
    if (PunchoutController::Instance() || PunchoutController::Turn != OwnTurn()) co_return;
    PunchoutController::Turn = 0;
    // The rat's health and phase go back just as they came, so the host resumes the same fight.
    s_handOver.Tell(PunchoutController::Turn, healthOfRat, roundOfRat);
}

static bool IsCultist(const PlayerController* player) {
    return player && player->characterIdentity == PlayableCharacters::CoopCultist;
}

// A local cultist passes the turn on at once, before boxing at all.
void PunchoutController::AnnounceTurn() {
    s_turn.Tell(Turn);
    if (IsCultist(GameManager::Instance()->PrimaryPlayer()) && GameNetPortal::IsNet_2_Player_Game())
        HandOver(*Opponent);
}

// The cultist never boxes while somebody else can.
void PunchoutController::HandOver(const PunchoutAIActor& rat) {
    // The plain swap comes first, and the cultist rules may then overrule it. On the host own is
    // 0: a cultist as primary player gives 1, a cultist as partner gives 0, even if the host has
    // just boxed.
    Turn = Turn == 0 ? 1 : 0;
    if (GameNetPortal::IsNet_2_Player_Game()) {
        const int own = OwnTurn();
        if (IsCultist(GameManager::Instance()->PrimaryPlayer())) Turn = 1 - own;
        if (IsCultist(GameManager::Instance()->SecondaryPlayer())) Turn = own;
    }
    s_handOver.Tell(Turn, rat.Health, rat.Phase);
}

// 2 ends with the bomb and 1 with a win. Any other number only resets the turn.
static const PlayerEvent<int> s_end({2521323823, 1603751942}, [](int how) {
    PunchoutController::Turn = 0;
    PunchoutController* match = PunchoutController::Instance();
    if (match && how == 2) match->DoBombFade();
    if (match && how == 1) match->DoWinFade(false);
});

void PunchoutController::TellEnd(int how) {
    s_end.Tell(how);
    // Back to 0 so that the next match does not begin with the turn of this one.
    Turn = 0;
}

bool PunchoutController::CheackHaveHeretic() const {
    for (const PlayerController* player :
         {GameManager::Instance()->PrimaryPlayer(), GameManager::Instance()->SecondaryPlayer()})
        if (player && player->characterIdentity == PlayableCharacters::CoopCultist) return true;
    return false;
}

// With the animation the swap is put off: the flag waits in RecordPlayerFlag until
// FaceChangeAniOver uses it.
void PunchoutController::ChangePlayerForNet(int playerFlag, bool needAni) {
    if (!needAni) {
        CoroutineComponent::Instance()->Run(ToChangePlayer(this, playerFlag));
        return;
    }
    Player->SetWaitFaceText(false);
    RecordPlayerFlag = playerFlag;
    animation->Play("FaceChangeAni");
}

void PunchoutController::FaceChangeAniOver() {
    Player->SetWaitFaceText(true);
    CoroutineComponent::Instance()->Run(ToChangePlayer(this, RecordPlayerFlag));
}

// Run by CoroutineComponent and not by the match, so it takes the match as a parameter and checks
// it before use.
FreeRoutine PunchoutController::ToChangePlayer(Ref<PunchoutController> match, int playerFlag) {
    GameManager* game = GameManager::Instance();
    const bool isHost = GameNetPortal::IsMultiplayerMode() && !GameNetPortal::IsViceClient();
    // Each net game has its own player as primary. For turn 1 the vice client therefore takes its
    // primary player and the host its secondary one, which is the same person.
    const PlayerController* boxing = playerFlag == (isHost ? 0 : 1) ? game->PrimaryPlayer() : game->SecondaryPlayer();
    if (match && boxing) match->Player->SwapPlayer(PunchoutPlayerController::LookOf(boxing->characterIdentity), false);
    co_await NextFrame();
}
