// Actions that change what a character is and where it walks.
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/GenericIntroDoer.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/actions/KnownActions.h"
#include "text/actions/WalkingAction.h"
#include "world/carts/PathMover.h"
#include "world/pasts/InfiniteRunnerController.h"

ENUM(WalkToPlayerTargetPathType, PLAYER = 0, PLAYER_ROOM_CENTER = 1);

CLASS(BecomeHostile, NpcAction, enemyGuid, alternativeTarget);

// Puts a body where the other one is.
static void MoveOnto(OrvikBehaviour* moved, const OrvikBehaviour* target) {
    // Measured between the lower left corners of the two bodies, since a transform needn't sit at
    // the same place in each. With corners at (7, 3) and (10, 4) the transform moves by (3, 1).
    const Vector2 offset = target->specRigidbody()->UnitBottomLeft() - moved->specRigidbody()->UnitBottomLeft();
    moved->transform()->SetPosition(moved->transform()->Position() + Vector3(offset));
    moved->specRigidbody()->Reinitialize();
}

// Only the host has enemies.
static AIActor* TurnIntoEnemy(TalkDoerLite* npc, const std::string& enemyGuid) {
    // The character is hidden and not destroyed, because CalmDown shows the same one again.
    SetNpcVisibility::SetVisible(npc, false);
    AIActor* enemy = AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(enemyGuid),
                                    ToIntVector2(npc->specRigidbody()->UnitCenter()), npc->GetAbsoluteParentRoom());
    if (enemy) {
        // MoveOnto reads this body's corner, so the body has to be initialized first. The spawn
        // took a whole cell; the move then lines the two up exactly.
        enemy->specRigidbody()->Initialize();
        MoveOnto(enemy, npc);
        enemy->SetHasBeenEngaged(true);
    }
    // CalmDown and EndHositlity find the enemy here. It is null when nothing was spawned.
    npc->HostileObject = enemy;
    return enemy;
}

// Of two players who meet online, each has the character to himself, but both fight what it becomes.
static TalkDoerLite* FindPartnersNpc(const std::string& netGuid, const std::string& name) {
    const RoomHandler* room = GameManager::GetRoomForNetID(netGuid);
    const std::vector<TalkDoerLite*> all = FindAll<TalkDoerLite>(true);
    // Name and room together pick the character out. If several in the room share the name, the
    // first one found is taken.
    const auto found = std::ranges::find_if(
        all, [&](TalkDoerLite* npc) { return npc->Name() == name && npc->GetAbsoluteParentRoom() == room; });
    // The room is tested as well, because with an unknown one the search could match a character
    // that has no room.
    return room && found != all.end() ? *found : nullptr;
}
static const WorldEvent<std::string, std::string, std::string> s_turnsHostile(
    "TurnsHostile", EventPath::ToOthers,
    [](const std::string& netGuid, const std::string& name, const std::string& enemyGuid) {
        TalkDoerLite* npc = FindPartnersNpc(netGuid, name);
        if (!npc) return;
        RoomHandler* room = npc->GetAbsoluteParentRoom();
        const PlayerController* player = OwnPlayer();
        const bool isInIt = player && player->CurrentRoom() == room;
        // TurnIntoEnemy stands first so that it runs in either case. The room is sealed if an
        // enemy appeared here or if this side's player is in the room.
        if (TurnIntoEnemy(npc, enemyGuid) || isInIt) room->SealRoom();
    });
// He is there once, also when nobody has beaten the enemy that he had become.
static void CalmDown(TalkDoerLite* npc) {
    SetNpcVisibility::SetVisible(npc, true);
    AIActor* enemy = npc->HostileObject;
    // An enemy that is already dead is left alone.
    if (enemy && enemy->healthHaver()->IsAlive()) enemy->EraseFromExistence(true);
}
// Does nothing when no character of that name is found in the room.
static void CalmPartnersNpc(const std::string& netGuid, const std::string& name) {
    if (TalkDoerLite* npc = FindPartnersNpc(netGuid, name)) CalmDown(npc);
}
static const WorldEvent<std::string, std::string> s_calmsDown("CalmsDown", EventPath::ToOthers, &CalmPartnersNpc);

void BecomeHostile::OnEnter() {
    TalkDoerLite* npc = alternativeTarget ? alternativeTarget.Get() : Npc();
    const AIActor* enemy = TurnIntoEnemy(npc, enemyGuid.Value());
    // The intro plays only when the owner itself turned. An alternative target becomes an enemy
    // without one, and so does an enemy that has no intro component.
    auto* intro = enemy && !alternativeTarget ? enemy->GetComponent<GenericIntroDoer>() : nullptr;
    if (intro) intro->TriggerSequence(npc->TalkingPlayer(), false);
    // Sent whether or not an enemy was spawned here, so that a side which can spawn one still
    // learns which it should be.
    s_turnsHostile.Tell(npc->GetAbsoluteParentRoom()->NetGuid, npc->Name(), enemyGuid.Value());
    Finish();
}

namespace {
// --- What it is ---

class BecomeGhost : public NpcAction {
public:
    void OnEnter() override {
        // Without a character the action still finishes, so the script isn't held up.
        if (TalkDoerLite* npc = Npc()) npc->ConvertToGhost();
        Finish();
    }
};
CLASS(BecomeGhost, NpcAction);

// The character stands where the enemy was that it had become.
class EndHositlity : public NpcAction {
public:
    ScriptBool DontMoveNPC;

    void OnEnter() override {
        TalkDoerLite* npc = Npc();
        const AIActor* enemy = npc->HostileObject;
        // Position and facing are taken from the enemy before CalmDown erases it.
        if (enemy && !DontMoveNPC) MoveOnto(npc, enemy);
        if (enemy && npc->aiAnimator()) {
            npc->aiAnimator()->SetFacingDirection(enemy->aiAnimator()->FacingDirection());
            // Keeps the facing taken over from the enemy.
            npc->aiAnimator()->LockFacingDirection = true;
        }
        CalmDown(npc);
        // Neither position nor facing is sent: the other side shows its character again where it
        // already stands.
        s_calmsDown.Tell(npc->GetAbsoluteParentRoom()->NetGuid, npc->Name());
        Finish();
    }
};
CLASS(EndHositlity, NpcAction, DontMoveNPC);

// --- Along the path of its room ---

class PathMovingAction : public ScriptAction {
public:
    ScriptObject gameObject;  // the owner when there is none

    std::string ErrorCheck() override {
        return Target()->GetComponent<PathMover>() ? "" : "Must have a PathMover component.\n";
    }

protected:
    // Collisions are set opposite to movement: a moving body stops colliding with others, a halted
    // one collides again. When changesCollisions is false the body keeps the setting it had. A
    // missing mover or body is passed over, and the action finishes within the same call.
    void SetMoving(bool moves, bool changesCollisions) {
        if (auto* mover = Target()->GetComponent<PathMover>()) mover->Paused = !moves;
        auto* body = Target()->GetComponent<SpeculativeRigidbody>();
        if (body && changesCollisions) body->CollideWithOthers = !moves;
        Finish();
    }

private:
    const GameObject* Target() const { return gameObject.Value() ? gameObject.Value().Get() : Owner(); }
};
CLASS(PathMovingAction, ScriptAction, gameObject);

// Sets the owner or the given object going along its path, and on request lets it pass through
// others on the way.
class StartPathMoving : public PathMovingAction {
public:
    ScriptBool DisableCollideWithOthers;

    void OnEnter() override { SetMoving(true, DisableCollideWithOthers); }
};
CLASS(StartPathMoving, PathMovingAction, DisableCollideWithOthers);

// Counterpart of StartPathMoving. If that one turned collisions off, they stay off unless
// ReenableCollideWithOthers is set here.
class StopPathMoving : public PathMovingAction {
public:
    ScriptBool ReenableCollideWithOthers;

    void OnEnter() override { SetMoving(false, ReenableCollideWithOthers); }
};
CLASS(StopPathMoving, PathMovingAction, ReenableCollideWithOthers);

// --- On its own ---

class WalkToPlayer : public WalkingAction {
public:
    using TargetPathType = WalkToPlayerTargetPathType;

    TargetPathType pathDestinationType = TargetPathType::PLAYER;

    void OnEnter() override {
        BeginWalk();
        const PlayerController* player = GameManager::Instance()->BestActivePlayer();
        // The destination is fixed on entry, so a player who walks on isn't followed. Without an
        // active player no path is requested here.
        if (player) Npc()->PathfindToPosition(Destination(*player));
    }
    void OnUpdate() override {
        Walk();
        // Tested after the step, so a path that ends during it finishes the action in the same
        // update. Having no path at all ends it too.
        if (!Npc()->CurrentPath) Finish();
    }

private:
    Vector2 Destination(const PlayerController& player) const {
        // A player who is in no room is walked to directly, even when the room's center was asked
        // for.
        if (pathDestinationType == TargetPathType::PLAYER || !player.CurrentRoom()) return player.CenterPosition();
        return player.CurrentRoom()->GetCenterCell().ToCenterVector2();
    }
};
CLASS(WalkToPlayer, WalkingAction, pathDestinationType);

// Runs ahead to where its quest leads.
class InfiniteRunnerHandleQuest : public WalkingAction {
public:
    void OnEnter() override {
        BeginWalk();
        Owner()->GetComponent<InfiniteRunnerController>()->StartQuest();
    }
    void OnUpdate() override {
        constexpr float kStartDelay = 0.75f;
        m_elapsed += OrvikTime::DeltaTime();
        // Until the delay is over the path is neither looked at nor walked, so one that isn't
        // there yet doesn't count as having arrived. With steps of 0.25 seconds the third update
        // reaches 0.75 and goes on.
        if (m_elapsed < kStartDelay) return;
        if (!Npc()->CurrentPath) return Finish();
        Walk();
    }

private:
    float m_elapsed = 0;  // counts on in later visits, which begin at once
};
CLASS(InfiniteRunnerHandleQuest, WalkingAction);
}  // namespace
