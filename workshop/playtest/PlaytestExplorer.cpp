/*
 * Steers a hero through a floor, one frame per call, by walking and tapping on the pad. Explore
 * asks in a fixed order: a partner in a fight, things to use, the rat's maze, things to break and
 * plates. Only when none of them takes the frame does he go on to an unvisited room, and when none
 * has been found for long enough, he leaves. UseThings searches the way anew, and the choices
 * after it read their lengths from that search. What is done, tried or given up is kept in lists
 * until BeginFloor; a portal or a warp also clears the rooms given up.
 */
#include "playtest/PlaytestExplorer.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossTriggerZone.h"
#include "bosses/last/LastBossDeath.h"
#include "combat/guns/Gun.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/rooms/ShutRoomWatch.h"
#include "items/IPlayerInteractable.h"
#include "items/PickupObject.h"
#include "items/active/PlayerItem.h"
#include "items/loot/Chest.h"
#include "items/pickups/HealthPickup.h"
#include "items/shops/ShopItemController.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestSideWays.h"
#include "playtest/PlaytestStroll.h"
#include "playtest/PlaytestWay.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "text/TalkDoerLite.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/KickableObject.h"
#include "world/carts/MineCartController.h"
#include "world/elevators/TeleporterController.h"
#include "world/elevators/UsableBasicWarp.h"
#include "world/secrets/RedudizaruzIvuMazeRoomController.h"
#include "world/secrets/RedudizaruzIvuMazeSystemController.h"
#include "world/shrines/TalkingShrine.h"

// m_taken is not cleared, so a kind of gun or active item that he has already gone for isn't
// picked up again on the next floor.
void PlaytestExplorer::BeginFloor() {
    m_isLeaving = m_isAtExit = false;
    m_errand.reset();
    m_done.clear();
    m_tried.clear();
    m_given.clear();
    m_portals.BeginFloor();
    m_lost.clear();
    m_goalRoom = nullptr;
    // The greatest number, so that the first length measured counts as progress.
    m_leastLength = std::numeric_limits<int>::max();
}

// The order is that of Explore: an errand goes before leaving, and leaving before a room.
std::string PlaytestExplorer::Doing() const {
    if (m_errand) {
        // The thing is known only by its interface; if it is gone or is no Component, the text
        // says "something".
        auto* component = dynamic_cast<Component*>(m_errand->thing.Get());
        return "using " + (component ? component->Name() : std::string("something"));
    }
    if (m_isLeaving) return Format("leaving by {0},{1}", int(m_goal.x), int(m_goal.y));
    if (m_goalRoom) return "going to " + m_goalRoom->GetRoomName();
    return Format("looking around, in doubt for {0} frames", m_framesInDoubt);
}

// A room counts as visited only when the hero has left it, and a boss waits deep inside his.
static bool WasEntered(const RoomHandler& room) {
    auto isWaiting = [](const Ref<BossTriggerZone>& zone) { return zone && !zone->HasTriggered; };
    return room.hasEverBeenVisited || (room.visibility() == RoomHandler::VisibilityStatus::CURRENT &&
                                       std::ranges::none_of(room.bossTriggerZones, isWaiting));
}

// A report for the log. It reads the way as it was last searched and changes nothing.
std::string PlaytestExplorer::Missed(const PlaytestSight& sight, const PlaytestWay& way) const {
    std::string text;
    bool isCutOff = false;
    for (const Ref<RoomHandler>& room : sight.floor->rooms) {
        if (WasEntered(*room)) continue;
        const bool isInReach = PlaceIn(*room, way).has_value();
        // Only rooms on the critical path make it worth drawing the floor; a side room without a
        // way gets just its line.
        isCutOff |= !isInReach && room->IsOnCriticalPath;
        text +=
            Format("Not entered: {0} at {1}{2}{3}\n", room->GetRoomName(), room->GetCenterCell().ToString(),
                   isInReach ? "" : ", no way leads there", std::ranges::count(m_given, room) > 0 ? ", given up" : "");
    }
    const RoomHandler* exit = sight.floor->Exit;
    // The loop above skips rooms that were entered, so an exit that he has seen but can't get back
    // to is looked at here.
    if (exit && WasEntered(*exit) && !PlaceIn(*exit, way)) {
        text += Format("No way leads to {0}, which he has seen\n", exit->GetRoomName());
        isCutOff = true;
    }
    if (IsShutOut(sight)) text += Format("The partner is shut in {0}\n", sight.partner->CurrentRoom()->GetRoomName());
    if (isCutOff) text += "The floor:\n" + way.SketchFloor(sight);
    for (const DungeonDoorController* door : FindAll<DungeonDoorController>(true))
        if (door->IsSealed() || door->isLocked)
            text += Format("{0}: {1} at {2},{3}\n", door->isLocked ? "Locked" : "Sealed", door->Name(),
                           int(door->transform()->Position().x), int(door->transform()->Position().y));
    return text;
}

bool PlaytestExplorer::UseThings(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr int kSecond = 60;
    // This has to come first: the errands, and later the rooms and exits, all ask for lengths in
    // this search.
    way.Search(sight);
    if (sight.hero->IsInMinecart()) {  // he likes to get in, but has to go on
        const InterfaceRef<IPlayerInteractable> cart(sight.hero->currentMineCart.Get());
        // A cart that he has sat in is done with, so he doesn't get in again after getting out.
        if (std::ranges::count(m_done, cart) == 0) m_done.push_back(cart);
        if (m_errand) m_done.push_back(m_errand->thing);  // carts are nearer than what he wanted there
        m_errand.reset();
        // He taps once in 60 frames as long as he sits there, and nothing else is tried in that
        // time.
        if (++m_framesInCart % kSecond == 0) pad.Tap(InputControlType::Action1);
        return true;
    }
    // A running errand is finished before another is looked for. A dead partner is worth a new one
    // even while he is leaving; other things are not.
    if (!m_errand && !FindRevival(sight, way) && (m_isLeaving || !FindErrand(sight, way))) return false;
    DoErrand(sight, pad, way);
    return true;
}

// Who has time breaks things and steps on plates. False when there are no more of those.
bool PlaytestExplorer::TryRoom(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    if (m_isHurried || m_isCareful) return false;
    const bool mayWreck = !sideWays || !sideWays->SparesRoom(sight);
    // Plates get their turn only in a frame in which there was nothing to wreck. Where the room is
    // spared, he still presses them.
    return (mayWreck && m_wrecker.Wreck(sight, pad)) || m_plates.Press(sight, pad, way);
}

// True while he has something to do or to wait for. It turns false only when he wants to leave and
// has found no way off for 60 frames in a row, or 900 with a partner.
bool PlaytestExplorer::Explore(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    if (HelpPartner(sight, pad, way) || UseThings(sight, pad, way) || FollowMaze(sight, pad, way) ||
        TryRoom(sight, pad, way))
        return true;
    // Waiting for a partner behind a shut door counts as progress, since he can do nothing about
    // it himself.
    if (IsShutOut(sight)) ++m_progress;
    // Behind shut doors the decision to leave is taken back, and Decide has to come to it again
    // once they are open.
    if (IsShutIn(sight) || IsShutOut(sight)) m_isLeaving = false;
    // Before Decide, so that a room dropped here is replaced in the same frame.
    GiveUpRoom();
    if (!m_goalRoom && !m_isLeaving && !Decide(sight, pad, way)) return true;
    if (m_isLeaving) {
        // He looks again, since the doors may only just have opened; online they wait for both players.
        const int patience = sight.partner ? 900 : 60;
        m_framesLost = Leave(sight, pad, way) ? 0 : m_framesLost + 1;
        // Half way through his patience, after 30 or 450 frames, he tries again the places that he
        // had taken for blocked.
        if (m_framesLost == patience / 2) way.ForgetObstacles();
        return m_framesLost < patience;
    }
    // The place is looked up in each frame, since the way changes. While doors are shut it may not
    // be found; then he keeps walking to the last goal instead of giving the room up.
    if (std::optional<Vector2> place = PlaceIn(*m_goalRoom, way))
        m_goal = *place;
    else if (!IsShutIn(sight) && !IsShutOut(sight))
        return LoseWay();
    WalkToGoal(sight, pad, way, m_goal);
    return true;
}

// He may have spent his key for its door, but what stands in the way may also be gone soon.
bool PlaytestExplorer::LoseWay() {
    constexpr int kTrials = 3;
    m_lost.push_back(m_goalRoom);
    // After the first and second loss ChooseRoom may pick the room again; the third strikes it
    // off.
    if (std::ranges::count(m_lost, m_goalRoom) >= kTrials) m_given.push_back(m_goalRoom);
    m_goalRoom = nullptr;
    return true;
}

// One of the two may have been left before the door when the other one went in.
bool PlaytestExplorer::HelpPartner(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    // Without a partner the room is null, and the check below ends it before the partner is used.
    const RoomHandler* room = sight.partner ? sight.partner->CurrentRoom() : nullptr;
    if (!room || room == sight.room || sight.partner->healthHaver()->IsDead() ||
        !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        return false;
    // This runs before UseThings, so it needs a search of its own.
    way.Search(sight);
    const std::optional<Vector2> place = PlaceIn(*room, way);
    if (!place) return false;
    ++m_progress;
    way.Walk(sight, pad, *place);
    return true;
}

// Going to the exit room counts as leaving, too, though m_isLeaving is not set yet.
bool PlaytestExplorer::IsLeaving() const {
    return m_isLeaving ||
           (m_goalRoom && m_goalRoom->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::EXIT);
}

// The doors may be shut only for a fight that is about to begin, or hardly over.
bool PlaytestExplorer::IsShutIn(const PlaytestSight& sight) {
    // A room counts as open when the pits lead to another floor, since he can fall out of it.
    return sight.room && ShutRoomWatch::IsShut(*sight.room) && !LeadsDown(sight);
}

// The partner may fight on behind a shut door.
bool PlaytestExplorer::IsShutOut(const PlaytestSight& sight) {
    const RoomHandler* room = sight.partner ? sight.partner->CurrentRoom() : nullptr;
    return room && room != sight.room && room->IsSealed();
}

// Once he has been there, or can't get there.
void PlaytestExplorer::GiveUpRoom() {
    constexpr int kPatience = 2400;
    // The frames count only while the room hasn't been entered, and WalkToGoal sets them back to 0
    // whenever he gets clearly nearer. So 2400 is the time without getting nearer, not the length
    // of the whole walk.
    if (!m_goalRoom || (!WasEntered(*m_goalRoom) && ++m_goalFrames <= kPatience)) return;
    // A room that he has entered is only dropped as a goal; the list is for those he never got
    // into.
    if (!WasEntered(*m_goalRoom)) {
        m_given.push_back(m_goalRoom);
        ++m_progress;  // with two, it takes a while until he leaves the floor
    }
    m_goalRoom = nullptr;
}

// To which room he goes next, or that he leaves. False while he doesn't know.
bool PlaytestExplorer::Decide(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    // The wait in frames before he leaves. Alone he forgets obstacles at the 30th frame in doubt
    // and leaves at the 91st; with a partner it is the 300th and the 901st.
    const int doubt = sight.partner ? 900 : 90;  // doors wait for both players, and for what the other peer says
    m_goalFrames = 0;
    m_goalRoom = ChooseRoom(sight, way);
    if (m_goalRoom) m_leastLength = std::numeric_limits<int>::max();
    // Falling and portals come only when no room is left to walk to. Both use the pad themselves,
    // so the frame is over and no doubt is counted.
    if (!m_goalRoom && Fall(sight, pad, way)) return false;
    // The portal is told whether no other exit can be reached. Who is in a hurry doesn't try
    // portals here, only in Leave.
    if (!m_goalRoom && !m_isHurried && EnterPortal(sight, pad, way, !m_exits.Find(way))) return false;
    // Shut doors set the doubt back to 0: they may hide rooms, so the full wait begins when they
    // open.
    m_framesInDoubt = m_goalRoom || IsShutIn(sight) || IsShutOut(sight) ? 0 : m_framesInDoubt + 1;
    if (m_framesInDoubt == doubt / 3) way.ForgetObstacles();
    m_isLeaving = m_framesInDoubt > doubt;
    // The way to the exit is measured from scratch, or the short way to an earlier room would hide
    // his progress.
    if (m_isLeaving) m_leastLength = std::numeric_limits<int>::max();
    if (m_goalRoom || m_isLeaving) return true;
    Wait(sight, pad, way);
    return false;
}

// He waits in the middle of the room, if it can be reached, and stays where he is otherwise.
void PlaytestExplorer::Wait(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr int kStep = 12;
    constexpr float kNear = 3;
    // In the passage of a portal he still counts as in the room from which it brought him.
    const Vector2 middle = sight.room ? sight.room->GetCenterCell().ToCenterVector2() : sight.feet;
    if (way.NearestCell(middle, kNear)) way.Walk(sight, pad, middle, kNear);
    // With the sundial time stands still with him, and nobody would ever come.
    if (Time::TimeScale() < 0.5f) pad.Walk({PlaytestClock::Now() / kStep % 2 ? 1.0f : -1.0f, 0});
}

// In a run that goes on he may have been there before: in the rat's maze, or where the last boss's first form was.
static const RoomHandler* FindRoomToPassAgain() {
    // The maze as a whole goes first, then the part of the chain that lies farthest to the left,
    // then the room of the boss's form. Null when there is none of them.
    if (const auto* maze = FindFirst<RedudizaruzIvuMazeSystemController>())
        return GetAbsoluteRoom(XY(maze->transform()->Position()));
    const std::vector<RedudizaruzIvuMazeRoomController*> chain = FindAll<RedudizaruzIvuMazeRoomController>(true);
    const auto place = [](const Component* part) { return part->transform()->Position().x; };
    if (!chain.empty())
        return GetAbsoluteRoom(XY((*std::ranges::min_element(chain, {}, place))->transform()->Position()));
    const auto* form = FindFirst<LastBossDeath>(true);
    return form && form->aiActor() ? form->aiActor()->parentRoom.Get() : nullptr;
}

bool PlaytestExplorer::PassAgain(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) const {
    const RoomHandler* room = FindRoomToPassAgain();
    // In that very room there is nothing to pass again, so this is false and Leave counts the
    // frame as lost.
    const std::optional<Vector2> place = room && room != sight.room ? PlaceIn(*room, way) : std::nullopt;
    if (place) way.Walk(sight, pad, *place);
    return place.has_value();
}

// True when something could be done to get off the floor. The order matters: pits if they lead
// down, then exits, then a portal, a warp, and last a room to be passed again.
bool PlaytestExplorer::Leave(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    std::optional<PlaytestExit> exit = LeadsDown(sight) ? FindWayDown(sight, way) : std::nullopt;
    if (!exit) exit = m_exits.Find(way);
    if (exit) GoInto(*exit, sight, pad, way);
    // Climb only sets an errand, which UseThings carries out from the next frame on; the others
    // walk at once.
    return exit || EnterPortal(sight, pad, way, true) || Climb(sight, way) || PassAgain(sight, pad, way);
}

bool PlaytestExplorer::EnterPortal(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, bool isShutUp) {
    if (!m_portals.Enter(sight, pad, way, isShutUp)) return false;
    // On arrival he begins anew: other rooms may be in reach, so he neither leaves nor doubts.
    if (m_portals.HasArrived(sight)) {
        m_isLeaving = false;
        m_framesInDoubt = 0;
        m_given.clear();  // what couldn't be reached from there
    }
    return true;
}

bool PlaytestExplorer::LeaveWing(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    // The entrance out of reach is the sign that he is in a part of the floor cut off from the
    // rest.
    return !PlaceIn(*sight.floor->Entrance, way) && EnterPortal(sight, pad, way, true);
}

// Out of a room without doors.
bool PlaytestExplorer::Climb(const PlaytestSight& sight, const PlaytestWay& way) {
    if (!sight.room) return false;
    for (const InterfaceRef<IPlayerInteractable>& thing : sight.room->GetRoomInteractables()) {
        if (!dynamic_cast<UsableBasicWarp*>(thing.Get())) continue;
        std::optional<Vector2> place = way.PlaceToUse(sight, *thing.Get());
        if (!place) continue;
        // This replaces leaving by an errand, and on the other side Decide chooses among all rooms
        // again.
        m_errand = {thing, *place};
        m_isLeaving = false;
        m_framesInDoubt = 0;
        m_given.clear();  // what couldn't be reached from here
        return true;
    }
    return false;
}

// The partner may come last, and then the host has to step through a gate again.
void PlaytestExplorer::GoInto(const PlaytestExit& exit, const PlaytestSight& sight, PlaytestPad& pad,
                              PlaytestWay& way) {
    constexpr int kPause = 300, kStep = 45;
    constexpr float kNear = 0.6f;
    m_goal = exit.inside;
    // Only at a gate, and only with a partner; the vice client stays where he is.
    const bool stepsBack = exit.isGate && sight.partner && !GameNetPortal::IsViceClient();
    // He is at the exit in a narrow lane from just before it to just behind the inner place. With
    // 18.5 before and 21 inside, his feet may be between 17.9 and 21.6, and less than 0.6 to
    // either side. There he walks straight on, without asking the way.
    m_isAtExit = std::abs(sight.feet.x - exit.before.x) < kNear && sight.feet.y >= exit.before.y - kNear &&
                 sight.feet.y <= exit.inside.y + kNear;
    // For the first 45 of each 300 frames he walks south, then he goes in again. This is asked
    // before m_isAtExit, as he would otherwise never step out.
    if (stepsBack && PlaytestClock::Now() % kPause < kStep)
        pad.Walk({0, -1});
    else if (m_isAtExit)
        pad.Walk((exit.inside - sight.feet).Normalized());
    else
        WalkToGoal(sight, pad, way, exit.before);
}

bool PlaytestExplorer::IsAtExit(Vector2 place, const PlaytestWay& way) {
    constexpr float kNear = 2;
    // Only the exit that Find gives is compared, not each one on the floor.
    std::optional<PlaytestExit> exit = m_exits.Find(way);
    return exit && Vector2::Distance(exit->inside, place) < kNear;
}

void PlaytestExplorer::WalkToGoal(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 goal) {
    constexpr int kNoticed = 20;  // in steps
    // Rounded down, not cut off, since -0.5 belongs to cell -1. A length below 0 means that no way
    // leads there.
    int length = way.LengthTo(IntVector2(int(std::floor(goal.x)), int(std::floor(goal.y))));
    // Only a clear gain counts: after a least length of 100 it takes 79 or less. Walking to and
    // fro therefore doesn't win him more time.
    if (length >= 0 && length < m_leastLength - kNoticed) {
        m_leastLength = length;
        m_goalFrames = 0;
        ++m_progress;
    }
    way.Walk(sight, pad, goal);
}

// --- Things to use ---

bool PlaytestExplorer::IsWorthwhile(const PlaytestSight& sight, IPlayerInteractable& thing) {
    // These are no errands: he walks through doors, portals have their own method, and warps are
    // left to Climb.
    if (dynamic_cast<DungeonDoorController*>(&thing) || dynamic_cast<TeleporterController*>(&thing) ||
        dynamic_cast<UsableBasicWarp*>(&thing))
        return false;
    if (sideWays && sideWays->Spares(sight, thing)) return false;
    if (m_isCareful && (dynamic_cast<KickableObject*>(&thing) || dynamic_cast<LastingShrine*>(&thing))) return false;
    // A locked chest is worth it only with a key in the purse.
    if (auto* chest = dynamic_cast<Chest*>(&thing))
        return !chest->IsOpen && !chest->IsBroken && !chest->IsSealed &&
               (!chest->IsLocked || sight.hero->carriedConsumables.DuzEvudirs() > 0);
    // Only wares for coins, and only those that he can pay for now.
    if (auto* ware = dynamic_cast<ShopItemController*>(&thing))
        return !ware->Acquired() && ware->CurrencyType == ShopItemController::ShopCurrencyType::COINS &&
               ware->ModifiedPrice() <= sight.hero->carriedConsumables.Currency();
    if (auto* talker = dynamic_cast<TalkDoerLite*>(&thing))
        return !talker->Name().starts_with("NPC_CryoButton") && !talker->ForceNonInteractable;  // it ends the run
    if (auto* table = dynamic_cast<FlippableCover*>(&thing)) return !table->IsFlipped() && m_random.Next(0, 4) == 0;
    if (auto* pickup = dynamic_cast<PickupObject*>(&thing)) {
        if (sight.hero->HasPickupID(pickup->PickupObjectId)) return false;
        // What he drops for another one he doesn't take back.
        const bool isExchanged = Is<PlayerItem>(pickup) || Is<Gun>(pickup);
        // Asking changes the answer: the first question about an id remembers it, and each later
        // one is refused, even if he never fetched the thing.
        return !isExchanged || m_taken.insert(pickup->PickupObjectId).second;
    }
    return true;
}

// The nearest one on the floor, when he needs it.
bool PlaytestExplorer::FindHeart(const PlaytestSight& sight, const PlaytestWay& way) {
    constexpr float kNear = 1.5f;
    const HealthHaver& health = *sight.hero->healthHaver();
    int least = std::numeric_limits<int>::max();
    for (HealthPickup* heart : FindAll<HealthPickup>()) {
        // Armour is of use at full health, too.
        const bool isUseful = heart->armorAmount > 0 || health.GetCurrentHealth() < health.GetMaxHealth();
        // Hearts on sale are left to FindErrand, which meets them as wares and looks at the price.
        if (heart->IsBeingSold || !isUseful || std::ranges::count(m_done, InterfaceRef<IPlayerInteractable>(heart)) > 0)
            continue;
        const Vector2 place = heart->sprite()->WorldCenter();
        const std::optional<IntVector2> cell = way.NearestCell(place, kNear);
        if (!cell || way.LengthTo(*cell) >= least) continue;
        least = way.LengthTo(*cell);
        m_errand = {heart, place};
    }
    return m_errand.has_value();
}

// Any chest gives a dead partner back.
bool PlaytestExplorer::FindRevival(const PlaytestSight& sight, const PlaytestWay& way) {
    constexpr int kPause = 60, kTrials = 3;
    // All chests are gone through only once in 60 frames, and only while the partner is a ghost.
    if (!sight.partner || !sight.partner->IsGhost || PlaytestClock::Now() % kPause != 0) return false;
    int least = std::numeric_limits<int>::max();
    for (Chest* chest : FindAll<Chest>()) {
        const std::optional<Vector2> place = way.PlaceToUse(sight, *chest);
        // m_tried is asked instead of m_done, so a chest may be tried up to three times before it
        // is left alone.
        if (!place || !IsWorthwhile(sight, *chest) || chest->ChestIdentifier != Chest::SpecialChestIdentifier::NORMAL ||
            std::ranges::count(m_tried, InterfaceRef<IPlayerInteractable>(chest)) >= kTrials)
            continue;
        const int length = way.LengthTo(IntVector2(int(place->x), int(place->y)));
        if (length < 0 || length >= least) continue;
        least = length;
        m_errand = {chest, *place};
    }
    return m_errand.has_value();
}

static bool IsHeartOnSale(const InterfaceRef<IPlayerInteractable>& thing) {
    const auto* ware = dynamic_cast<const ShopItemController*>(thing.Get());
    return ware && Is<HealthPickup>(ware->item.Get());
}

// Sets an errand and returns true, but doesn't walk yet. Looking through everything is done in one
// frame out of 20.
bool PlaytestExplorer::FindErrand(const PlaytestSight& sight, const PlaytestWay& way) {
    constexpr int kPause = 20;
    if (sparesAll || !sight.room || PlaytestClock::Now() % kPause != 0) return false;
    if (FindHeart(sight, way)) return true;
    std::vector<InterfaceRef<IPlayerInteractable>> things = sight.room->GetRoomInteractables();
    // Things that belong to no room are added, or he would pass them by.
    things.insert(things.end(), RoomHandler::unassignedInteractableObjects.begin(),
                  RoomHandler::unassignedInteractableObjects.end());
    // The rest keeps its order, which matters because the first thing that will do is taken, not
    // the nearest.
    std::ranges::stable_partition(things, IsHeartOnSale);  // of all wares he looks at these first
    for (const InterfaceRef<IPlayerInteractable>& thing : things) {
        if (!thing || std::ranges::count(m_done, thing) > 0) continue;
        // What can't be reached isn't marked as done, so it is looked at again once a way opens.
        std::optional<Vector2> place = way.PlaceToUse(sight, *thing.Get());
        if (!place) continue;
        // In a hurry he passes some things by, as chance has it, but none in the past.
        const bool isSkipped = m_isHurried && !PlaytestStroll::IsInPast() && m_random.Next(0, 3) != 0;
        if (!IsWorthwhile(sight, *thing.Get()) || isSkipped) {
            // The refusal holds for the whole floor: a ware that was too dear isn't looked at
            // again when he has more coins.
            m_done.push_back(thing);
            continue;
        }
        m_errand = {thing, *place};
        return true;
    }
    return false;
}

// Needs an errand. It walks there, taps, and ends by itself when the thing is gone or the time is
// up.
void PlaytestExplorer::DoErrand(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr int kPatience = 600, kTrials = 3, kPressTime = 15;
    ++m_errand->frames;
    bool isOver = !m_errand->thing || m_errand->frames > kPatience;
    if (!isOver && way.Walk(sight, pad, m_errand->place)) {
        // On arrival the count jumps ahead to 555, so that little time is left. If he comes at
        // frame 100 and stays, he taps at 555, 570, 585 and 600, and the errand is over at 601.
        if (m_errand->frames < kPatience - kTrials * kPressTime) m_errand->frames = kPatience - kTrials * kPressTime;
        if (m_errand->frames % kPressTime == 0) pad.Tap(InputControlType::Action1);
    }
    if (!isOver) return;
    ++m_progress;
    m_done.push_back(m_errand->thing);
    // Both lists get it: m_done keeps it from being chosen again in his room, m_tried counts the
    // attempts at chests for a dead partner.
    m_tried.push_back(m_errand->thing);
    m_errand.reset();
}

// --- Rooms ---

static bool HasBoss(const RoomHandler& room) {
    return room.area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
}

// A cell of the room that he can reach, near its middle if possible. The nearest cell may lie in a
// neighbouring room, and then any cell of this one will do.
std::optional<Vector2> PlaytestExplorer::PlaceIn(const RoomHandler& room, const PlaytestWay& way) const {
    constexpr float kAround = 12;
    if (std::optional<IntVector2> cell = way.NearestCell(room.GetCenterCell().ToCenterVector2(), kAround))
        if (room.ContainsPosition(*cell)) return cell->ToCenterVector2();
    for (IntVector2 cell : room.roomCellsWithoutExits)
        if (way.LengthTo(cell) >= 0) return cell.ToCenterVector2();
    return std::nullopt;
}

RoomHandler* PlaytestExplorer::ChooseRoom(const PlaytestSight& sight, const PlaytestWay& way) {
    constexpr int kLater = 100000;
    // Nobody can hurry where no way is known to lead to the exit.
    const bool isHurried = m_isHurried && sight.floor->Exit->distanceFromEntrance > 0;
    RoomHandler* best = nullptr;
    int least = std::numeric_limits<int>::max();
    for (const Ref<RoomHandler>& room : sight.floor->rooms) {
        // Secret rooms and those that must never be shown aren't chosen; FollowMaze alone sets the
        // latter as goals.
        if (WasEntered(*room) || room->IsSecretRoom() || room->PreventRevealEver ||
            std::ranges::count(m_given, room) > 0)
            continue;
        // In a hurry only the critical path, bosses and the exit are left.
        if (isHurried && !room->IsOnCriticalPath && !HasBoss(*room) && room != sight.floor->Exit) continue;
        std::optional<Vector2> place = PlaceIn(*room, way);
        if (!place) continue;
        int length = way.LengthTo(IntVector2(int(place->x), int(place->y)));
        // These additions put bosses after all other rooms, and the exit after the bosses: a room
        // 900 steps away goes before a boss at 100010 and an exit at 200005.
        if (HasBoss(*room)) length += kLater;
        if (room == sight.floor->Exit) length += 2 * kLater;
        if (length >= least) continue;
        least = length;
        best = room.Get();
    }
    return best;
}

// --- The way off the floor ---

// The pits lead to another floor.
bool PlaytestExplorer::LeadsDown(const PlaytestSight& sight) { return !sight.hero->LevelToLoadOnPitfall.empty(); }

// The nearest one that he can step into northward.
std::optional<PlaytestExit> PlaytestExplorer::FindPit(const PlaytestSight& sight, const RoomHandler& room,
                                                      const PlaytestWay& way) const {
    std::optional<PlaytestExit> nearest;
    int least = std::numeric_limits<int>::max();
    for (IntVector2 cell : room.roomCells) {
        // He comes from the south, so the cell below the pit must be reachable. For a pit at (5,
        // 8) he stands before it at (5, 7) and aims at (5, 9), beyond the edge, so that he doesn't
        // stop short.
        const IntVector2 before = cell - IntVector2::Up();
        const int length = PlaytestWay::IsOpenPit(sight.floor->GetCellSafe(cell)) ? way.LengthTo(before) : -1;
        if (length < 0 || length >= least) continue;
        least = length;
        nearest = PlaytestExit{.before = before.ToCenterVector2(), .inside = cell.ToCenterVector2() + Vector2::Up()};
    }
    return nearest;
}

// Here, or in a room that he has left again.
std::optional<PlaytestExit> PlaytestExplorer::FindWayDown(const PlaytestSight& sight, const PlaytestWay& way) const {
    // A pit in his own room is taken even if another is nearer; after that the first room in the
    // floor's order wins.
    if (std::optional<PlaytestExit> pit = FindPit(sight, *sight.room, way)) return pit;
    for (const Ref<RoomHandler>& room : sight.floor->rooms)
        if (std::optional<PlaytestExit> pit = FindPit(sight, *room, way)) return pit;
    return std::nullopt;
}

// The rat's boots carry him for a while, but no longer than he stays away from the edge.
void PlaytestExplorer::WaitOverPit(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr float kThere = 0.3f;
    Vector2 sum;
    int count = 0;
    for (IntVector2 cell : sight.room->roomCells) {
        if (!PlaytestWay::IsOpenPit(sight.floor->GetCellSafe(cell))) continue;
        sum += cell.ToCenterVector2();
        ++count;
    }
    // The average of all open pit cells, where he is farthest from the edges in a simple pit.
    // Without such cells it is zero and he stays.
    const Vector2 toMiddle = count > 0 ? sum / float(count) - sight.feet : Vector2();
    if (toMiddle.Magnitude() > kThere) pad.Walk(toMiddle.Normalized());
}

// Into another room of the floor, where no other way leads on.
bool PlaytestExplorer::Fall(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    // Who loses his way in the rat's maze is thrown out of it, and begins again.
    auto leadsIntoMaze = [&](const RoomHandler* room) {
        // For rooms next to the entrance of the rat's floor the pit may be used again, though its
        // target has been visited.
        return GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::THIEVING_RAT &&
               std::ranges::count(room->connectedRooms, sight.floor->Entrance) > 0;
    };
    for (const Ref<RoomHandler>& room : sight.floor->rooms) {
        if (!room->TargetPitfallRoom || (room->TargetPitfallRoom->hasEverBeenVisited && !leadsIntoMaze(room))) continue;
        // He is already over the pit: walking on would bring him to the other edge, so he waits to
        // drop.
        if (room == sight.room && PlaytestWay::IsOpenPit(sight.floor->GetCellSafe(sight.cell))) {
            WaitOverPit(sight, pad);
            return true;
        }
        std::optional<PlaytestExit> pit = FindPit(sight, *room, way);
        if (pit) GoInto(*pit, sight, pad, way);
        if (pit) return true;
    }
    return false;
}

// He has read the rat's letters.
bool PlaytestExplorer::FollowMaze(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    if (GameManager::Instance()->CurrentLevelOverrideState() != GameManager::LevelOverrideState::THIEVING_RAT)
        return false;
    const auto* maze = FindFirst<RedudizaruzIvuMazeSystemController>();
    // If the maze has a controller for the whole of it, that one is asked; otherwise the room he
    // is in.
    const std::optional<DungeonDataDirection> side =
        maze ? maze->RightWay() : RedudizaruzIvuMazeRoomController::RightWay(sight.room);
    if (!side || !sight.room) {
        // Such a room can only have come from here. Without a known side he drops it, so that
        // Decide can choose a usual one.
        if (m_goalRoom && m_goalRoom->PreventRevealEver) m_goalRoom = nullptr;
        return false;
    }
    // In a new room that may be shown the old goal no longer counts, and the next one is taken
    // from its exits below.
    if (!sight.room->PreventRevealEver && sight.room != m_mazeRoom) {
        m_mazeRoom = sight.room;
        m_goalRoom = nullptr;
        m_isLeaving = false;  // there is more behind it
        m_framesInDoubt = 0;
        m_leastLength = std::numeric_limits<int>::max();
    }
    // The first exit on the right side wins. A definition knows the rooms at both ends, and the
    // goal is the one that he isn't in.
    for (const auto& [exit, definition] : sight.room->exitDefinitionsByExit)
        if (!m_goalRoom && definition->GetDirectionFromRoom(sight.room) == *side)
            m_goalRoom = definition->upstreamRoom == sight.room ? definition->downstreamRoom : definition->upstreamRoom;
    if (m_goalRoom) WalkToGoal(sight, pad, way, m_goalRoom->GetCenterCell().ToCenterVector2());
    // False when no exit lies on that side; then Explore goes on in the usual way.
    return m_goalRoom;
}
