/*
 * Gathers what surrounds a hero at one moment and answers questions about it: whom to shoot at and
 * where, what lies between, what would hurt, and what to write in the log. Look fills everything
 * at once, or returns a sight without a hero when the level or his body isn't ready. Callers must
 * check the hero first, since Describe, Obstacles, IsClear and WeakPoint use hero, floor or room
 * unasked. The enemies are filtered only in Look, so the list is as old as the sight.
 */
#include "playtest/PlaytestSight.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "input/AutoAimTarget.h"
#include "net/GameNetPortal.h"
#include "physics/CollisionData.h"
#include "physics/DynamicTree.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "ui/GameUIRoot.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

static bool CanBeFought(const AIActor* enemy) {
    if (enemy && enemy->IsGone && !enemy->HasBeenEngaged()) return false;  // he only talks as yet
    // PreventAllDamage rules an enemy out, while one that is merely not vulnerable just now stays
    // in the list; NearestEnemy only ranks him lower.
    return enemy && enemy->gameObject()->IsActive() && enemy->healthHaver() && enemy->healthHaver()->IsAlive() &&
           !enemy->CompanionOwner && !enemy->healthHaver()->PreventAllDamage && enemy->specRigidbody() &&
           (enemy->IsNormalEnemy || enemy->healthHaver()->IsBoss());  // shots pass through the others
}

// Frogs that were somebody else keep the doors shut, too.
static bool IsInTheWay(const AIActor& enemy, const RoomHandler& room) {
    // A harmless enemy matters only in a sealed room, and there only if the room can't be cleared
    // without him.
    return !enemy.IsHarmlessEnemy || (room.IsSealed() && !enemy.IgnoreForRoomClear);
}

PlaytestSight PlaytestSight::Look() {
    return Look(GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr);
}

PlaytestSight PlaytestSight::Look(PlayerController* hero) {
    PlaytestSight sight;
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    // While a level loads, the dungeon or its data may not be there, so nothing is filled in
    // before these checks have passed.
    if (!game || game->IsLoadingLevel() || !game->Dungeon() || !game->Dungeon()->data) return sight;
    if (!hero || !hero->specRigidbody() || !hero->specRigidbody()->PrimaryPixelCollider()) return sight;
    sight.hero = hero;
    if (game->Is2PlayerMode()) sight.partner = game->GetOtherPlayer(hero);
    sight.room = hero->CurrentRoom();
    sight.floor = game->Dungeon()->data;
    // The middle of the primary collider, not of the whole body. Distances and the cell below are
    // reckoned from it.
    sight.feet = hero->specRigidbody()->PrimaryPixelCollider()->UnitCenter();
    // Rounded down before the cast, which would cut towards zero: -0.3 belongs to cell -1, not to
    // 0.
    sight.cell = IntVector2(int(std::floor(sight.feet.x)), int(std::floor(sight.feet.y)));
    if (sight.room)
        for (AIActor* enemy : sight.room->ActiveEnemies())
            if (CanBeFought(enemy) && IsInTheWay(*enemy, *sight.room)) sight.enemies.push_back(enemy);
    return sight;
}

bool PlaytestSight::IsClear(Vector2 from, Vector2 to) const {
    constexpr float kStep = 0.5f;
    Vector2 way = to - from;
    // One step more than fits, so that points are less than 0.5 apart: a way of 2 gets 5 steps of
    // 0.4. Both ends are left out, so a target whose own cell is a wall isn't hidden by it. If
    // both places are the same, there is one step and nothing to test. Only walls of the floor
    // count here, not bodies.
    int steps = int(way.Magnitude() / kStep) + 1;
    for (int i = 1; i < steps; ++i) {
        Vector2 point = from + way * (float(i) / steps);
        if (floor->isWall(int(std::floor(point.x)), int(std::floor(point.y)))) return false;
    }
    return true;
}

bool PlaytestSight::IsHarmful(const DungeonData& floor, Vector2 place) {
    const CellData* cell = floor.GetCellSafe(int(std::floor(place.x)), int(std::floor(place.y)));
    // A cell with a trap counts as harmful at any time, whatever the trap is doing.
    if (cell && (cell->doesDamage || cell->containsTrap)) return true;
    // Goop is stored on a grid of its own, so the place is turned into that grid's units before
    // the lookup.
    const Vector2 spot = place / DeadlyDeadlyGoopManager::GOOP_GRID_SIZE;
    const auto* goop = DeadlyDeadlyGoopManager::allGoopPositionMap.Find(ToIntVector2(spot));
    // The map may hold an empty entry, hence the second test. Fire hurts even on goop that does no
    // damage by itself.
    return goop && *goop && ((*goop)->IsPositionOnFire(place) || (*goop)->goopDefinition->damagesPlayers);
}

// Null when the list is empty. What can't be hurt now counts as 10 farther and what is behind a
// wall as 20 farther, so they are chosen only for want of better: an invulnerable enemy at 3
// counts as 13 and loses to a vulnerable one in plain view at 12.
AIActor* PlaytestSight::NearestEnemy() const {
    AIActor* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (AIActor* enemy : enemies) {
        Vector2 place = enemy->specRigidbody()->UnitCenter();
        float distance = Vector2::Distance(place, feet);
        if (!enemy->healthHaver()->IsVulnerable()) distance += 10;
        if (!IsClear(feet, place)) distance += 20;
        if (distance >= least) continue;
        least = distance;
        nearest = enemy;
    }
    return nearest;
}

// The point nearest to his feet on the middle line of a long body. For a box from (0, 0) to (10,
// 2) the edge is 1: feet at (7, 5) give (7, 1), and feet at (20, 5) give (9, 1).
Vector2 PlaytestSight::NearestMiddle(const SpeculativeRigidbody& body) const {
    const auto [min, max] = body.TreeBounds();
    const float edge = Thickness(body) / 2;
    // Across the thin side both limits are the same middle, and rounding could put the upper one
    // below the lower, which std::clamp doesn't allow; std::max prevents that.
    return {std::clamp(feet.x, min.x + edge, std::max(min.x + edge, max.x - edge)),
            std::clamp(feet.y, min.y + edge, std::max(min.y + edge, max.y - edge))};
}

float PlaytestSight::Thickness(const SpeculativeRigidbody& body) {
    const auto [min, max] = body.TreeBounds();
    return std::min(max.x - min.x, max.y - min.y);
}

// The middle of the body if it can be hurt. Otherwise the nearest valid aim target of the room,
// whoever it belongs to, and the middle again if there is none.
Vector2 PlaytestSight::WeakPoint(const AIActor& enemy) const {
    Vector2 point = enemy.specRigidbody()->UnitCenter();
    if (enemy.healthHaver()->IsVulnerable()) return point;
    float least = std::numeric_limits<float>::max();
    for (const auto& target : room->autoAimTargets) {
        const auto* part = dynamic_cast<const AutoAimTarget*>(target.Get());
        // A target of another kind or an invalid one gets the least distance so far, so the next
        // line skips it before the part is used.
        const float distance = part && part->IsValid() ? Vector2::Distance(part->AimCenter(), feet) : least;
        if (distance >= least) continue;
        least = distance;
        point = part->AimCenter();
    }
    return point;
}

// What stops him within a step, or holds him.
std::string PlaytestSight::Obstacles() const {
    constexpr int kStep = 12;  // pixels
    static constexpr std::pair<const char*, IntVector2> kSides[] = {
        {"north", {0, 1}}, {"east", {1, 0}}, {"south", {0, -1}}, {"west", {-1, 0}}};
    SpeculativeRigidbody* body = hero->specRigidbody();
    std::string text;
    for (const auto& [side, way] : kSides) {
        std::unique_ptr<CollisionData> hit;
        if (PhysicsEngine::Instance()->RigidbodyCast(body, way * kStep, hit))
            text += Format("To the {0}: {1}\n", side, hit->OtherRigidbody ? hit->OtherRigidbody->Name() : "a wall");
        // Set anew for each side, so that a ban on one doesn't carry over to the next. The
        // restrictor is asked about a single pixel, while the cast above looks a whole step ahead.
        bool isAllowed = true;
        body->MovementRestrictor(body, {}, way, isAllowed);
        if (!isAllowed) text += Format("He may not go {0}\n", side);
    }
    if (PhysicsEngine::Instance()->OverlapCast(body, nullptr, true, false)) text += "He stands in a wall\n";
    for (const SpeculativeRigidbody* other : PhysicsEngine::Instance()->GetOverlappingRigidbodies(body))
        text += Format("He stands in {0}\n", other->Name());
    return text;
}

// Needs a sight with a hero. Where several states hold at once, only the first is told: a pause
// hides a waiting question, and a cart hides a fall.
std::string PlaytestSight::Describe() const {
    const char* menu = GameManager::Instance()->IsPaused() ? ", the game is paused"
                       : GameUIRoot::HasInstance() && GameUIRoot::Instance()->DisplayingConversationBar()
                           ? ", a question waits"
                           : "";
    const Gun* gun = hero->CurrentGun();
    const char* place = hero->IsInMinecart()     ? ", in a cart"
                        : hero->IsFalling()      ? ", falling"
                        : hero->usingForcedInput ? ", led by somebody"
                                                 : "";
    // The numbers in braces place the parts, so the menu and the place, passed last, come first in
    // the line.
    std::string text =
        Format("The hero{4}{5}: {0}, {1} hearts{2}, {3}\n", ToText(hero->CurrentInputState()),
               hero->healthHaver()->GetCurrentHealth(), hero->IsGunLocked.Value() ? ", may not fire" : "",
               gun ? Format("{0} with {1} shots, {2} in the clip{3}", gun->Name(), gun->CurrentAmmo(),
                            gun->ClipShotsRemaining(), gun->IsReloading() ? ", reloading" : "")
                   : std::string("without a gun"),
               menu, place);
    if (hero->inventory) {
        text += "He has";
        for (const Gun* other : hero->inventory->AllGuns())
            text += Format(" {0} ({1})", other->Name(), other->CurrentAmmo());
        text += hero->inventory->GunLocked.Value() ? ", and can't change them\n" : "\n";
    }
    const Vector2 velocity = hero->specRigidbody()->Velocity;
    text += Format("He stands at {0},{1} and moves by {2},{3}, with a speed of {4}\n", feet.x, feet.y, velocity.x,
                   velocity.y, hero->stats->MovementSpeed());
    text += Obstacles();
    if (partner)
        text += Format("The partner at {0}\n", ToIntVector2(partner->specRigidbody()->UnitCenter()).ToString());
    constexpr float kNear = 6;
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies) {
        // All enemies are gone through, not just those that Look kept, so the log also shows those
        // he doesn't fight. Members of his room appear at any distance, others only within 6.
        const bool isHere = room && std::ranges::count(room->ActiveEnemies(), enemy, &Ref<AIActor>::Get) > 0;
        if (!enemy || (!isHere && Vector2::Distance(enemy->CenterPosition(), feet) > kNear)) continue;
        if (!isHere) text += "In no fight: ";
        // An enemy may have no health at all; he is then listed with 0 of 0.
        const HealthHaver* health = enemy->healthHaver();
        text += Format("{0} at {1}, {2} of {3} health{4}{5}, {6}\n", enemy->Name(), enemy->GridPosition().ToString(),
                       health ? health->GetCurrentHealth() : 0, health ? health->GetMaxHealth() : 0,
                       health && !health->IsVulnerable() ? ", invulnerable" : "",
                       enemy->IgnoreForRoomClear ? ", needn't die" : "", ToText(enemy->State));
        // These lines and the next name states that CanBeFought looks at, and so help to explain
        // why he leaves an enemy alone.
        if (enemy->IsGone || !enemy->HasBeenEngaged())
            text += enemy->IsGone ? "He is gone\n" : "He doesn't fight yet\n";
        if (health && health->PreventAllDamage) text += "Nothing hurts him\n";
    }
    return text;
}
