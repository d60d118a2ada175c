/*
 * Brings two players through a door together. Online, a contact opens the door when both are near
 * or the partner is already in the room behind it. Meanwhile a routine for the waiting player
 * points the way, calls the partner and opens the door once both stand there. The forced walk that
 * follows is run here and told to the other peer, while local play moves those who are near. The
 * rest brings a returning client up to date on open doors and a running fight, and unseals boss
 * doors that opened on the other peer.
 */
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/net/Network.h"
#include "net/GameNetPortal.h"
#include "net/ITeamCalls.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/NetUtil.h"
#include "net/PlayerEvent.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

// How near both must be to go through together.
static constexpr float kTogether = 1;

static bool IsHostsPlayer(const PlayerController* player) { return player->ClientId == Network::ServerClientId(); }

// He fights in the room behind it already.
static bool IsBehind(const DungeonDoorController& door, const PlayerController* partner) {
    // A second door is judged by the rooms of its parent door.
    const DungeonDoorController& passage = door.parentDoor ? *door.parentDoor : door;
    const PlayerController* player = GameManager::Instance()->GetOtherPlayer(partner);
    const RoomHandler* room = partner->CurrentRoom();
    const CellData* cell =
        GameManager::Instance()->Dungeon()->data->GetCellSafe(ToIntVector2(partner->CenterPosition()));
    // Exit cells don't count: a partner who still stands in the passage is not yet in the room.
    return room && room != player->CurrentRoom() && cell && !cell->isExitCell &&
           (room == passage.upstreamRoom || room == passage.downstreamRoom);
}

// On the host's peer the host's own contact opens the door if the guest is near. On the guest's
// peer the host's contact is merely noted, and the guest's own contact opens the door once that
// note exists. Both players therefore have to reach the door, whichever peer decides.
bool DungeonDoorController::MayOpenWithPartner(PlayerController* player, Contact contact) {
    if (!GameNetPortal::IsMultiplayerMode()) return true;
    PlayerController* partner = GameManager::Instance()->GetOtherPlayer(player);
    if (contact == Contact::EnterTrigger) {
        // A new contact starts the wait afresh, so the partner may be called again.
        timer = 0;
        isSendTag = false;
    }
    // Nobody needs to be waited for when the partner is past the door; waiting would keep this
    // player out of his fight.
    if (partner && player->IsPrimaryPlayer() && IsAway(partner) && IsBehind(*this, partner)) return true;
    if (GameNetPortal::IsHostClient()) {
        if (!IsHostsPlayer(player)) return false;
        m_passPlayerList.push_back(player);
        return !partner || !IsAway(partner);
    }
    auto hasPassed = [&](const PlayerController* other) {
        return std::ranges::find(m_passPlayerList, Ref(const_cast<PlayerController*>(other))) != m_passPlayerList.end();
    };
    if (IsHostsPlayer(player)) {
        // The host is noted once, and not before the guest is near too.
        if (!partner || IsAway(partner) || hasPassed(player)) return false;
        m_passPlayerList.push_back(player);
        Log::Message("添加其他碰撞角色到通过列表：{0} {1}", player->Name(), player->ClientId);
        return false;
    }
    return partner && hasPassed(partner);
}

bool DungeonDoorController::IsAway(const PlayerController* player) const {
    return GetDistanceToPlayer(player->specRigidbody()) >= kTogether;
}

// Where nobody is called, words say now and then what one waits for.
void DungeonDoorController::WaitForPartner() {
    constexpr float kPatience = 1, kPause = 6;
    // This is -1 below 1 second, 0 from 1 second and 1 from 7 seconds. It rises at 1, 7, 13
    // seconds and so on, and each rise is a chance for one notice.
    const auto timesTold = [&] { return std::floor((timer - kPatience) / kPause); };
    const float before = timesTold();
    timer += OrvikTime::DeltaTime();
    const PlayerController* player = OwnPlayer();
    // Tried again each frame until the call succeeds, and then left alone while the tag is set.
    if (timer >= kPatience && !isSendTag && player)
        isSendTag = NetUtil::Summon("#T_NEW_FLY_TIPS_19", player->transform()->Position());
    const ITeamCalls* window = ITeamCalls::Instance();
    const bool isCalling = window && (window->CallTeamIsShow() || window->BeCallTeamIsShow());
    const bool isHeard = !RelayService::Instnace()->IsPartnerSilent();
    // A rise that falls into a call or the partner's silence passes without words; the next chance
    // comes 6 seconds later.
    if (timesTold() > before && !isCalling && isHeard) GameWindows::ShowNotice("#T_NEW_FLY_TIPS_18");
}

// Who stands still touches nothing, but both get in as soon as they are here. The host's peer opens; only for a host
// who stands here without having touched the door, as when he was called, the guest's does so after a moment.
void DungeonDoorController::OpenForBoth(const PlayerController& player, float secondsTogether) {
    constexpr float kMoment = 1;
    if (!GameNetPortal::IsHostClient() && secondsTogether < kMoment) return;
    // The vector runs from the player to the door. A player at y 10 before a door at y 14 gives 4,
    // not flipped; one at y 18 gives -4, flipped.
    LetIn(IsFlipped(GetSRBAveragePosition() - player.specRigidbody()->UnitCenter()));
}

// The partner sees where to go.
Routine DungeonDoorController::DoCoopArrowWhilePlayerIsNear(Ref<PlayerController> nearPlayer) {
    // One routine at a time for each door. A second one ends here, before the clean-up below, and
    // so doesn't stop the call of the first.
    if (std::exchange(m_isCoopArrowing, true)) co_return;
    float secondsTogether = 0;
    while (!isSealed && !IsOpen() && !isLocked && nearPlayer && nearPlayer->specRigidbody() &&
           GetDistanceToPlayer(nearPlayer->specRigidbody()) <= kTogether) {
        GameManager* game = GameManager::Instance();
        PlayerController* partner = game->GetOtherPlayer(nearPlayer);
        if (partner) partner->DoCoopArrow();
        // Local play gets the arrow alone; calling and opening from here are for online play.
        const bool isWaiting = partner && nearPlayer->IsPrimaryPlayer() && GameNetPortal::IsMultiplayerMode();
        if (isWaiting && !IsAway(partner)) {
            secondsTogether += OrvikTime::DeltaTime();
            OpenForBoth(*nearPlayer, secondsTogether);
        } else if (isWaiting) {
            // The moment together must be unbroken, so it starts over when the partner steps away.
            secondsTogether = 0;
            WaitForPartner();
        }
        co_await NextFrame();
    }
    m_isCoopArrowing = false;
    NetUtil::StopSummon();
}

// --- Going through together, before the room is sealed ---

void DungeonDoorController::WalkThrough(PlayerController* player, Vector2 offset, bool startsLater) const {
    std::vector<SpeculativeRigidbody*> barriers;
    auto addBody = [&](const spkBaseSprite* sprite) {
        if (SpeculativeRigidbody* body = sprite ? sprite->specRigidbody() : nullptr) barriers.push_back(body);
    };
    for (const DoorModule& leaf : doorModules) addBody(leaf.sprite);
    for (const spkSpriteAnimator* bars : sealAnimators)
        if (bars) addBody(bars->Sprite());
    // The walk's threshold is one coordinate along the way through. With the bodies' middle at y
    // 40 and an offset of 5.75 northwards, it is y 45.75.
    Vector2 goal = GetSRBAveragePosition() + offset;
    player->ForceMoveInDirectionUntilThreshold(offset, northSouth ? goal.y : goal.x, startsLater ? 0.2f : 0.1f, 1,
                                               barriers);
}

static constexpr float kInputLockTime = 1.1f;

static const PlayerEvent<Vector3, Vector3, bool> s_walkThrough({930653159, 515315730}, [](Vector3 place, Vector3 offset,
                                                                                          bool northSouth) {
    // The door is found by its place and not by an id; with so wide a reach the nearest one
    // answers.
    if (DungeonDoorController* door = DungeonDoorController::Nearest(place, 999))
        door->Net_OpenDoor(offset, northSouth);
});

// So far behind the door, and northwards behind its wall as well.
static Vector2 WayThrough(const DungeonDoorController& door, bool flipped, float depth) {
    constexpr float kWall = 1.5f;
    // With a depth of 4.25 this gives 5.75 northwards, 4.25 eastwards and -4.25 southwards or
    // westwards.
    const float way = flipped ? -depth : door.northSouth ? depth + kWall : depth;
    return door.northSouth ? Vector2(0, way) : Vector2(way, 0);
}

void DungeonDoorController::HandleNetPlayers(bool flipped) {
    constexpr float kDepth = 4.25f;
    const PlayerController* partner = GameManager::Instance()->SecondaryPlayer();
    // A partner who is already in the room behind must not be dragged along by the walk.
    if (!GameNetPortal::IsMultiplayerMode() || (partner && IsBehind(*this, partner))) return;
    const Vector2 offset = WayThrough(*this, flipped, kDepth);
    Net_OpenDoor(offset, northSouth);
    s_walkThrough.Tell(transform()->Position(), offset, northSouth);
}

// Changes nothing about the door itself: it closes menus, locks each player's input for a little
// over a second and starts the walk. It serves both the peer that opens and the one that is told.
void DungeonDoorController::Net_OpenDoor(Vector2 targetVec, bool isNorthSouth) {
    GameManager::Instance()->LeaveMenus();
    // Goes through a copy, so that a change to the list during the loop can't upset it.
    for (PlayerController* player : std::vector(PlayerController::alivePlayerControllers)) {
        if (!player) continue;
        player->lockTimer = kInputLockTime;
        WalkThrough(player, targetVec, isNorthSouth);
    }
}

// Who is elsewhere stays where he is, and is fetched if there is a fight.
void DungeonDoorController::HandleCoopPlayers(bool flipped) {
    constexpr float kDepth = 1.25f;
    GameManager* game = GameManager::Instance();
    if (!GameManager::IsLocalCoop()) return;
    for (PlayerController* player : game->AllPlayers())
        if (!player->IsGhost && !IsAway(player)) WalkThrough(player, WayThrough(*this, flipped, kDepth), northSouth);
}

// --- Coming back to a floor ---

static ThingId IdOf(const DungeonDoorController& door) {
    const PlacedThing* placed = PlacedThing::Of(door);
    return placed ? placed->Id() : ThingId();
}

static const WorldEvent<int, std::vector<ThingId>> s_openDoors(
    "OpenDoors", EventPath::FromHost, [](int sceneId, const std::vector<ThingId>& open) {
        // The message may arrive after this peer has moved on to another floor; its doors are then
        // left alone.
        if (!GameManager::HasInstance() || GameManager::Instance()->GetCurrentSceneId() != sceneId) return;
        for (DungeonDoorController* door : FindAll<DungeonDoorController>(true))
            if (std::ranges::find(open, IdOf(*door)) != open.end()) door->OpenForNet();
    });

static const WorldEvent<std::string> s_fight("HostsFight", EventPath::FromHost, [](const std::string& netGuid) {
    RoomHandler* room = GameManager::GetRoomForNetID(netGuid);
    const PlayerController* player = OwnPlayer();
    // Checked against this peer's own state: a player who has left the room, or finds no enemies
    // left to clear in it, isn't shut in.
    if (room && player && player->CurrentRoom() == room &&
        room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        room->SealRoom();
});

// Whoever has come back beside the host, who fights, is shut in with him, and so gets out with him.
static FreeRoutine TellFight(uint64_t clientId) {
    constexpr float kSeconds = 3;  // until he has heard of the enemies
    co_await UnscaledSeconds(kSeconds);
    const PlayerController* player = OwnPlayer();
    // Looked up after the wait, so a fight that has ended by then isn't told.
    const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    if (room && room->IsSealed()) s_fight.TellOnly(clientId, room->NetGuid);
}

void DungeonDoorController::TellOpenDoors(uint64_t clientId) {
    std::vector<ThingId> open;
    // Doors without leaves count as open by their mode, so the seal has to be asked as well; a
    // boss's door is listed once it is unsealed.
    for (const DungeonDoorController* door : FindAll<DungeonDoorController>(true))
        if (door->IsOpen() && !door->IsSealed()) open.push_back(IdOf(*door));
    s_openDoors.TellOnly(clientId, GameManager::Instance()->GetCurrentSceneId(), open);
    GameManager::Instance()->StartRoutine(TellFight(clientId));
}

// --- Doors of bosses ---

void DungeonDoorController::UnsealForNet(Vector3 pos, bool haveBoss) {
    // The message may come after the door has opened here too.
    if (isSealed) UnsealInternal(false);
    bool isBossHere = (upstreamRoom && upstreamRoom->HaveBoss()) || (downstreamRoom && downstreamRoom->HaveBoss());
    PlayerController* player = OwnPlayer();
    const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    const bool seesIt = room && (room == upstreamRoom || room == downstreamRoom);
    // Unsealing has been done by now. The warp is for a player who is in neither room of this
    // door, and requires a boss both in the message and in one of the rooms here.
    if (!haveBoss || !isBossHere || !player || seesIt) return;
    GameManager::Instance()->MainPlayerWarpBossRoomPoint(pos, haveBoss);
    NetPlayerFiringSyncProcess::ShowWhereHeIs(player);
    GameWindows::ShowNotice("#T_NEW_FLY_TIPS_18");
}
