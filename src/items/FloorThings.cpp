/*
 * Notes what on a floor can come to an end or remembers something, and later tells what has
 * changed. Note() fills m_things through Add(), which gives each thing an id and keeps its first
 * memory. Take() compares the entries with the present and writes down only differences. Restore()
 * finds the entries again by id and kind on a floor laid out anew and brings them to the saved
 * state; states that match nothing wait in m_notDug until NoteDugRooms() has added their rooms.
 * Note() must therefore run before Restore().
 */
#include "items/FloorThings.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/ItemState.h"
#include "items/LyingItems.h"
#include "items/PickupObject.h"
#include "items/ThingMemory.h"
#include "items/loot/LooseMimic.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "state/IRemembers.h"
#include "state/IUsableOnce.h"
#include "world/debris/DebrisObject.h"

// Who comes anew bears only what he hasn't left yet.
STATE(AIActor, AssignedCurrencyToDrop, AdditionalSimpleItemDrops, AdditionalSafeItemDrops);

using End = FloorThings::End;

// Empty while the dungeon has no data, so that Note() then finds no enemies. The Dungeon itself
// must exist.
static std::span<const Ref<RoomHandler>> Rooms() {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    return data ? std::span<const Ref<RoomHandler>>(data->rooms) : std::span<const Ref<RoomHandler>>();
}

// --- What is there ---

void FloorThings::Add(Component& thing, End end) {
    const PlacedThing* placed = PlacedThing::Of(thing);
    if (!placed) {
        if (!GameManager::Instance()->IsFoyer())
            Log::Error("{0} has no name by which a saved run could find its {1}: nobody has placed it", thing.Name(),
                       thing.GetClass().name);
        return;
    }
    Thing each{&thing, placed->Id(), thing.GetClass().name, end};
    // Things with the same room, number and kind are told apart by the order in which they are
    // added: the first gets part 0, the second 1, the third 2. If that order differs when the
    // floor is laid out again, a saved state goes to the wrong one.
    each.id.part = static_cast<int>(std::ranges::count_if(m_things, [&](const Thing& other) {
        return other.id.room == each.id.room && other.id.number == each.id.number && other.kind == each.kind;
    }));
    each.remembers = ThingMemory::HasAny(thing);
    each.isShared = ItemState::IsShared(thing);
    // Must be taken before anything changes the thing, as Take() leaves out a memory that equals
    // this one.
    if (each.remembers) each.atFirst = ThingMemory::Take(thing);
    each.room = placed->room;
    each.place = XY(thing.transform()->Position());
    m_things.push_back(std::move(each));
}

// Whoever follows a hero comes along to each floor, with all that he remembers.
static bool FollowsHero(const Component& thing) {
    // Looks up through the parents, so what a companion carries is left out as well.
    const auto* companion = thing.gameObject()->GetComponentInParent<AIActor>();
    return companion && companion->CompanionOwner;
}

// In these rooms, or in all.
void FloorThings::AddOf(std::span<RoomHandler* const> rooms) {
    const auto isMeant = [rooms](const Component& thing) {
        // An empty list means the whole floor and lets things without a PlacedThing through as
        // well; Add() turns those away, with an error unless this is the foyer.
        const PlacedThing* placed = rooms.empty() ? nullptr : PlacedThing::Of(thing);
        return rooms.empty() || (placed && std::ranges::find(rooms, placed->room.Get()) != rooms.end());
    };
    for (Component* thing : FindAll<Component>(true)) {
        const auto* usable = dynamic_cast<const IUsableOnce*>(thing);
        const bool canBeUsed = usable && !usable->IsUsedUp();
        // What is used up already is kept only for its memory, with End::None. Enemies that merely
        // remember are left to Note(), which enters them with End::Beaten.
        const bool isKept = canBeUsed || (ThingMemory::HasAny(*thing) && !Is<AIActor>(thing));
        if (isKept && isMeant(*thing) && !FollowsHero(*thing)) Add(*thing, canBeUsed ? End::UsedUp : End::None);
    }
}

// The order of these passes decides the part numbers in Add(), so it belongs to what saved states
// rely on.
void FloorThings::Note() {
    AddOf({});
    // A coin may have fallen from something already, and isn't the floor's.
    for (const Ref<DebrisObject>& debris : StaticReferenceManager::AllDebris)
        if (LyingItems::IsThere(debris) && PlacedThing::Of(*debris)) Add(*debris, End::Taken);
    for (PickupObject* pickup : FindAll<PickupObject>(true))
        if (LyingItems::LiesByItself(pickup)) Add(*pickup, End::Taken);
    for (const RoomHandler* room : Rooms())
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy) Add(*enemy, End::Beaten);
}

void FloorThings::NoteDugRooms(std::span<RoomHandler* const> rooms) {
    AddOf(rooms);
    // Emptied before Restore() runs, because Restore() appends to m_notDug whatever it still can't
    // find. Passing the vector itself would make it grow while it is being read.
    Restore({std::exchange(m_notDug, {})});
}

void FloorThings::NoteEnemiesAgain(const RoomHandler& room) {
    for (AIActor* enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        const PlacedThing* placed = enemy ? PlacedThing::Of(*enemy) : nullptr;
        // Only the pointer changes. The entry keeps its id and first memory, so the enemy who has
        // come back counts as the first one, and IsOver() asks about him.
        if (Thing* first = placed ? Find({placed->Id(), enemy->GetClass().name}) : nullptr) first->thing = enemy;
    }
}

bool FloorThings::Has(const Component* thing) const {
    return std::ranges::any_of(m_things, [thing](const Thing& each) { return each.thing == thing; });
}

// The pointer holds only until the next Add(), which may move the vector's entries.
FloorThings::Thing* FloorThings::Find(const ThingState& state) {
    const auto found = std::ranges::find_if(
        m_things, [&](const Thing& each) { return each.id == state.id && each.kind == state.kind; });
    return found != m_things.end() ? &*found : nullptr;
}

// --- What has changed ---

static bool IsOver(const Component* thing, End end) {
    switch (end) {
        // The cast needs no check of its own: AddOf() gives this end only to things that are
        // IUsableOnce.
        case End::UsedUp: return !thing || dynamic_cast<const IUsableOnce*>(thing)->IsUsedUp();
        case End::Taken: return !LyingItems::IsThere(thing);
        case End::Beaten: return !thing || As<AIActor>(thing)->healthHaver()->IsDead();
        default: return false;
    }
}

bool FloorThings::HasOnlyMimics(const RoomHandler& room) {
    return std::ranges::none_of(room.GetActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear),
                                [](const AIActor* enemy) { return enemy && !LooseMimic::Is(*enemy); });
}

// Where the fight has begun anew, or only others are left, who have come since, it begins with the first ones.
bool FloorThings::IsReplaced(const RoomHandler* room) const {
    // With nobody left but mimics the room is won, and its first enemies stay beaten.
    if (!room || HasOnlyMimics(*room)) return false;
    // With three enemies noted, one dead and two alive in a room that isn't reobscured, this is
    // false. Once all three are dead and a newcomer who counts for clearing the room still stands,
    // it is true.
    return room->visibility() == RoomHandler::VisibilityStatus::REOBSCURED ||
           std::ranges::none_of(m_things, [room](const Thing& each) {
               return each.end == End::Beaten && each.room == room && !IsOver(each.thing, each.end);
           });
}

static bool IsMeant(const FloorThings::Thing& thing, FloorThings::Whose whose) {
    // An enemy is neither Own nor Shared, so only Alls takes him.
    return whose == FloorThings::Whose::Alls ||
           (thing.end != End::Beaten && thing.isShared == (whose == FloorThings::Whose::Shared));
}

FloorState FloorThings::Take(Whose whose) const {
    // Starts with the states that still wait for their rooms, whatever whose is, so that saving
    // before those rooms are dug again doesn't lose them.
    FloorState state{m_notDug};
    for (const Thing& each : m_things) {
        if (!IsMeant(each, whose)) continue;
        ThingState now{each.id, each.kind};
        // A dead enemy in a room whose fight starts over is saved as present, so that he stands
        // there again when the floor is restored.
        const bool comesAgain = each.end == End::Beaten && IsOver(each.thing, each.end) && IsReplaced(each.room);
        now.isUsedUp = IsOver(each.thing, each.end) && !comesAgain;
        // Covers things that have vanished without being used up, such as one with End::None that
        // was destroyed.
        now.isGone = each.remembers && !each.thing && each.end != End::Beaten;
        if (each.remembers && each.thing && !now.isUsedUp) now.memory = ThingMemory::Take(*each.thing);
        // These values must match the fields of AIActor's STATE line above in number and order:
        // the currency, then the two lists of drops.
        if (comesAgain) now.memory = {0, "", ""};  // he has left all that he bore
        // An unchanged memory is dropped, and an entry with nothing else to tell isn't written at
        // all. Restore() then leaves that thing as it was laid out.
        if (now.memory == each.atFirst) now.memory.clear();
        if (now.isUsedUp || now.isGone || !now.memory.empty()) state.things.push_back(std::move(now));
    }
    return state;
}

// --- As it was left ---

static void SendAway(AIActor& enemy, RoomHandler& room) {
    // He leaves the room's list before he may be destroyed, so the room doesn't keep him.
    room.DeregisterEnemy(&enemy, true);
    if (auto* leadsOn = enemy.GetComponent<IRemembers>())
        leadsOn->GoOnAsRemembered();
    else
        enemy.gameObject()->Destroy();
}

static void Finish(Component& thing, End end, RoomHandler* room) {
    if (end == End::UsedUp) {
        // UseUp() is skipped for what is used up already, so its effects don't come twice.
        if (auto* usable = dynamic_cast<IUsableOnce*>(&thing); !usable->IsUsedUp()) usable->UseUp();
    } else if (end == End::Beaten) {
        // A beaten enemy must have a room, as it is dereferenced here; the other ends don't look
        // at it.
        SendAway(*As<AIActor>(&thing), *room);
    } else if (end == End::Taken) {
        thing.gameObject()->Destroy();
    }
}

// First all that is used up, then what things remember, which may dig further rooms.
void FloorThings::Restore(const FloorState& state) {
    std::vector<ThingState> here;
    // The split comes before anything is given back: a memory may dig rooms, and NoteDugRooms()
    // must then find their states in m_notDug. Entries are never removed from m_things, so Find()
    // succeeds later for all that is in here.
    for (const ThingState& each : state.things) (Find(each) ? here : m_notDug).push_back(each);
    for (const End end : {End::Beaten, End::UsedUp, End::Taken})
        for (const ThingState& each : here)
            if (const Thing found = *Find(each); each.isUsedUp && found.end == end && found.thing)
                Finish(*found.thing, end, found.room);
    for (const ThingState& each : here) {
        // Looked up anew each time, since giving back a memory can dig rooms and so add to
        // m_things. The Ref is a copy, which stays valid when the entries move.
        const Ref<Component> thing = Find(each)->thing;
        if (thing && each.isGone)
            thing->gameObject()->Destroy();
        else if (thing && !each.memory.empty())
            ThingMemory::GiveBack(*thing, each.memory);
    }
}

void FloorThings::ClearWonRooms() {
    // Goes through a copy, so the loop holds even if sending an enemy away leads to new entries.
    for (const Thing& each : std::vector(m_things))
        if (each.end == End::Beaten && !IsOver(each.thing, each.end) && each.room->isReconnectAndvisited &&
            !As<AIActor>(each.thing.Get())->IgnoreForRoomClear)
            SendAway(*As<AIActor>(each.thing.Get()), *each.room);
}
