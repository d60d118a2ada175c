/*
 * Sends players through a door to its partner door behind a fade. Begin waits for the floor,
 * settles the partner by letter unless SetTarget has named one, and starts listening.
 * HandleTriggerEntered sorts out who may pass and picks a warp for one player, a warp of both
 * peers, or the check for the end of the run; whatever leads to a warp goes through Warp and
 * HandleWarp. The static m_justWarped shuts the triggers of all doors during a trip, but a warp
 * told by the partner starts at Warp and does not ask it.
 */
#include "world/elevators/WarpPointHandler.h"

#include "core/GameWindows.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerEvent.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/RunEvents.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "world/breakables/MajorBreakable.h"
#include "world/elevators/FloorWarp.h"

CLASS(WarpPointHandler, OrvikBehaviour, DISABLED_TEMPORARILY, warpTarget, OnlyReceiver, TakesOnlyWhoWalksUp,
      OptionalCover, AdditionalSpawnOffset, spawnOffset);
WORLD_STATIC(WarpPointHandler::m_justWarped);

void WarpPointHandler::WhenStarted() { StartRoutine(Begin()); }

// The search for a partner looks through the doors that exist, so it has to wait until generation
// has placed them.
Routine WarpPointHandler::Begin() {
    while (Dungeon::IsGenerating) co_await NextFrame();
    if (!ManuallyAssigned) FindPartner();
    auto& event = TakesOnlyWhoWalksUp ? specRigidbody()->OnTriggerCollision : specRigidbody()->OnEnterTrigger;
    event.Add<&WarpPointHandler::HandleTriggerEntered>(this);
}

void WarpPointHandler::FindPartner() {
    for (WarpPointHandler* other : FindAll<WarpPointHandler>()) {
        // Among three or more doors with one letter, the first that FindAll returns is taken.
        if (other == this || other->warpTarget != warpTarget) continue;
        m_targetWarper = other;
        return;
    }
}

void WarpPointHandler::SetTarget(WarpPointHandler* target) {
    m_targetWarper = target;
    // The value -1 equals no letter, so doors that search by letter pass this one by.
    warpTarget = kManual;
    ManuallyAssigned = true;
}

Vector2 WarpPointHandler::GetTargetPoint() const {
    const SpeculativeRigidbody& body = *m_targetWarper->specRigidbody();
    // Needs a target. One assigned by hand is entered at the foot of its body, others at the
    // middle: a bottom centre of (10, 5) gives (9.5, 4.875) before the offsets.
    Vector2 place =
        ManuallyAssigned ? body.UnitBottomCenter() - Vector2(0.5f, 0.125f) : body.UnitCenter() - Vector2(0.5f, 0);
    return place + spawnOffset + m_targetWarper->AdditionalSpawnOffset;
}

// --- Somebody steps into it ---

static bool WalksUp(const PlayerController& player) {
    const Vector2 way = player.PushedDirection();
    // The upward part must exceed half the sideways part: (0.8, 0.5) passes, as 0.5 > 0.4, and
    // (0.9, 0.4) does not, as 0.4 < 0.45. Without a push it is 0 > 0, so standing still never
    // counts.
    return way.y > std::abs(way.x) / 2;
}

void WarpPointHandler::HandleTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    if (m_justWarped || OnlyReceiver || DISABLED_TEMPORARILY) return;
    // Null for a body that is no player. MayLead has to turn that away, because the lines below
    // use the pointer unchecked.
    auto* player = body->GetComponent<PlayerController>();
    if (!FloorWarp::MayLead(player)) return;  // pets that are left behind would lead everybody away again
    if (TakesOnlyWhoWalksUp && !WalksUp(*player)) return;
    if (GameNetPortal::IsMultiplayerMode() && Name() == "ForgeToEndTimesWarpPoint(Clone)") {
        TryEndOfRun();
    } else if (GameNetPortal::IsMultiplayerMode() && TakesBothPlayers()) {
        if (player->IsPrimaryPlayer()) WarpBothPlayers();
    } else if (!player->IsRemotePlayer()) {  // a partner's copy follows him by itself
        Warp(player);
    }
}

bool WarpPointHandler::TakesBothPlayers() const {
    return Name() == "Foyer_Archway_Upper_Right" || Name() == "Foyer_Archway_Upper_Left";
}

// The name is all that travels, so a door must be called the same on both peers. The first match
// ends the search.
static const PlayerEvent<std::string> s_warp({315622067, 912557616}, [](const std::string& name) {
    for (WarpPointHandler* warp : FindAll<WarpPointHandler>(true))
        if (warp->Name() == name) return warp->SyncWarpToForNet();
});

void WarpPointHandler::WarpBothPlayers() {
    s_warp.Tell(Name());
    Warp(OwnPlayer());
}

void WarpPointHandler::SyncWarpToForNet() { Warp(OwnPlayer()); }

// The host decides, when both stand here.
void WarpPointHandler::TryEndOfRun() {
    constexpr float kTogether = 2.3f;
    const auto* players = GameNetPortal::Instance()->NetProcessMgr->GetAllPlayers();
    bool areTwo = players && players->size() == 2;
    // Asked only when there are two players, as the && below stops before it otherwise.
    auto center = [players](int i) { return (*players)[i]->specRigidbody()->UnitCenter(); };
    bool areApart = areTwo && Vector2::Distance(center(0), center(1)) >= kTogether;
    // The vice client gets at most a notice and never starts the warp. On the host the order
    // decides: a room without two peers goes on at once, then a missing partner is reported, then
    // one who stands 2.3 or more away.
    if (GameNetPortal::IsViceClient()) {
        if (areApart) GameWindows::ShowNotice("#T_NEW_FLY_TIPS_18");
    } else if (RelayService::Instnace()->GetCurrentRoomPlayerCount() != 2) {
        Log::Message("触发单人联机回忆！");
        WarpBothPlayers();
    } else if (!areTwo) {
        GameWindows::ShowNotice("#T_NEW_FLY_TIPS_13");
    } else if (areApart) {
        GameWindows::ShowNotice("#T_NEW_FLY_TIPS_18");
    } else {
        Log::Message("触发双人联机回忆！");
        WarpBothPlayers();
    }
}

static const WorldEvent<> s_gameOver("GameOverSync", EventPath::FromHost, &WarpPointHandler::GameOver);

void WarpPointHandler::GameOver() {
    Book::ShowEndOfRun(true);
    GameWindows::SetShown(false);
    RunEvents::EndedWell(GoodEnding::InBook);
}

// --- The way ---

void WarpPointHandler::Warp(PlayerController* player) {
    // Begin may have found nobody, or the partner may be gone by now, so the search is repeated.
    if (!m_targetWarper) FindPartner();
    if (!m_targetWarper || !player) return;
    // The routine runs on something other than this door, so that it can go on and bring the
    // picture back if the door disappears on the way.
    Component* owner = Pixelator::Instance();
    Routines::Start(owner ? owner : GameManager::Instance(), this, HandleWarp(player));
}

// Who comes out of a door and walks on would be back in it before he sees where he is.
static bool WalksOn() {
    return std::ranges::any_of(GameManager::Instance()->AllPlayers(), [](const PlayerController* player) {
        return player && !player->IsRemotePlayer() && player->PushedDirection().y > 0;
    });
}

Routine WarpPointHandler::HandleWarp(Ref<PlayerController> player) {
    Ref self = this;
    // Raised before the first wait, so that a second trigger cannot start another trip.
    m_justWarped = true;
    if (float wait = OnPreWarp(player); wait > 0) co_await Seconds(wait);
    FloorWarp::Fade(false);
    co_await Seconds(FloorWarp::kFadeTime);
    player->SetInputOverride(FloorWarp::kInputOverride);
    if (float wait = self ? OnWarping(player) : 0; wait > 0) co_await Seconds(wait);
    // The door, its target or the player may have gone during the waits. The door is asked first,
    // because m_targetWarper is its member.
    if (self && m_targetWarper && player) {
        for (MajorBreakable* cover : {OptionalCover.Get(), m_targetWarper->OptionalCover.Get()})
            if (cover) cover->Break({0, -1}, true);
        FloorWarp::Move(*player, GetTargetPoint(), player->transform()->Position());
    }
    // A listener's wait makes the fade longer and keeps the player's input blocked for as long: a
    // wait of 1 fades for 1 plus kFadeTime.
    float wait = self && player ? OnWarpDone(player) : 0;
    FloorWarp::Fade(true, wait + FloorWarp::kFadeTime);
    if (wait > 0) co_await Seconds(wait);
    if (player) player->ClearInputOverride(FloorWarp::kInputOverride);
    co_await Seconds(0.05f);
    while (WalksOn()) co_await NextFrame();
    // The flag is static and can be lowered even when this door is gone. Skipping this line would
    // leave the doors shut for good.
    m_justWarped = false;
}
