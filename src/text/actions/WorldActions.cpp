// Actions that change a room: its doors, chests and enemies, and where players stand.
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/Vector3Extensions.h"
#include "core/shown/BossBars.h"
#include "dungeon/Dungeon.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/loot/WeightedGameObjectCollection.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/actions/NpcAction.h"
#include "world/DoraraMuncherController.h"
#include "world/WitchCauldronController.h"
#include "world/elevators/ShortcutElevatorController.h"
#include "world/traps/SimpleTurretController.h"

ENUM(SpawnChestType, RoomReward = 0, Custom = 1);
ENUM(SpawnChestSpawnLocation, BestRoomLocation = 0, OffsetFromTalkDoer = 1);
ENUM(SpawnEnemiesType, Reinforcement = 0);
ENUM(SpawnDoraraMuncherGunSpawnLocation, GiveToPlayer = 0, AtPlayer = 1, AtTalkDoer = 2, OffsetFromPlayer = 3,
     OffsetFromTalkDoer = 4);

// Switches the turrets of the owner's room on or off.
class ToggleAllSimpleTurrets : public NpcAction {
public:
    ScriptBool toggle;

    void OnEnter() override;
};
CLASS(ToggleAllSimpleTurrets, NpcAction, toggle);

void ToggleAllSimpleTurrets::OnEnter() {
    // An empty list of turrets is no special case: the state then simply ends.
    for (SimpleTurretController* turret : NpcRoom()->GetComponentsAbsoluteInRoom<SimpleTurretController>())
        toggle ? turret->ActivateManual() : turret->DeactivateManual();
    Finish();
}

namespace {
// --- What comes into a room ---

class SpawnChest : public NpcAction {
public:
    using Type = SpawnChestType;
    using SpawnLocation = SpawnChestSpawnLocation;

    Type type = Type::RoomReward;
    // Read only when the type is Custom.
    Ref<Chest> CustomChest;
    SpawnLocation spawnLocation = SpawnLocation::BestRoomLocation;
    // Read only with OffsetFromTalkDoer, where it is added to the character's center.
    Vector2 spawnOffset;

    void OnEnter() override {
        WeightedGameObjectCollection custom;
        // The spawning call takes a weighted collection, so the single chest is wrapped in one. As
        // it is the only entry, its weight has no rival.
        if (type == Type::Custom && CustomChest) {
            WeightedGameObject chest;
            chest.SetGameObject(CustomChest->gameObject());
            chest.weight = 1;
            custom.Add(std::move(chest));
        }
        // For a room reward the pointer is null. Otherwise it points to a local collection, which
        // exists only until OnEnter returns.
        NpcRoom()->SpawnRoomRewardChest(type == Type::Custom ? &custom : nullptr, Place());
        Finish();
    }

private:
    // Both ways look for room for 2 by 1 cells. They differ in where the search is centered: on
    // the character plus the offset, or by the style CameraCenter.
    IntVector2 Place() const {
        constexpr IntVector2 kSize(2, 1);
        if (spawnLocation == SpawnLocation::OffsetFromTalkDoer)
            return NpcRoom()->GetBestRewardLocation(kSize, NpcCenter() + spawnOffset, true);
        return NpcRoom()->GetBestRewardLocation(kSize, RoomHandler::RewardLocationStyle::CameraCenter, true);
    }
};
CLASS(SpawnChest, NpcAction, type, CustomChest, spawnLocation, spawnOffset);

// Nobody comes twice, and a room without enemies shall not shut.
void CallEnemies(RoomHandler& room, RoomEventTriggerCondition condition, bool isInstant) {
    // Called before the check below, so that enemies who appear at once already count when it is
    // decided whether the room is sealed.
    room.TriggerReinforcementLayersOnEvent(condition, isInstant);
    if (room.HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) room.SealRoom();
}
// Only the host has them.
const WorldEvent<std::string, int, bool> s_callEnemies("CallEnemies", EventPath::ToHost,
                                                       [](const std::string& netGuid, int condition, bool isInstant) {
                                                           // The room travels as its net ID, because a pointer
                                                           // has no meaning on another machine. An ID without a
                                                           // room is ignored.
                                                           RoomHandler* room = GameManager::GetRoomForNetID(netGuid);
                                                           if (room)
                                                               CallEnemies(*room, RoomEventTriggerCondition(condition),
                                                                           isInstant);
                                                       });

class SpawnEnemies : public NpcAction {
public:
    SpawnEnemiesType type = SpawnEnemiesType::Reinforcement;
    RoomEventTriggerCondition roomEventTrigger = RoomEventTriggerCondition::NPC_TRIGGER_A;
    bool InstantReinforcement = false;

    void OnEnter() override {
        CallEnemies(*NpcRoom(), roomEventTrigger, InstantReinforcement);
        // A vice client has called the enemies for its own copy of the room above; the message
        // makes the host do the same. The condition is sent as an int and cast back there.
        if (GameNetPortal::IsViceClient())
            s_callEnemies.Tell(NpcRoom()->NetGuid, int(roomEventTrigger), InstantReinforcement);
        Finish();
    }
};
CLASS(SpawnEnemies, NpcAction, type, roomEventTrigger, InstantReinforcement);

// Gives back one of the guns that the machine has eaten.
class SpawnDoraraMuncherGun : public NpcAction {
public:
    using SpawnLocation = SpawnDoraraMuncherGunSpawnLocation;

    SpawnLocation spawnLocation = SpawnLocation::GiveToPlayer;
    Vector2 spawnOffset;
    Ref<Gun> firstRecycledGun, secondRecycledGun;

    void OnEnter() override {
        // The first gun has precedence; the second is given only when the first isn't set. With
        // neither, the state just ends.
        if (const Gun* gun = firstRecycledGun ? firstRecycledGun : secondRecycledGun) Deliver(gun->gameObject());
        Finish();
    }

private:
    void Deliver(GameObject* gun) const {
        PlayerController* player = TalkingOrLeadingPlayer();
        // Worked out before the switch because the two places at the player and the fallback at
        // the end all need it. A player is therefore needed even when the gun appears at the
        // character.
        const Vector2 atPlayer = player->specRigidbody()->UnitCenter();
        switch (spawnLocation) {
            case SpawnLocation::GiveToPlayer: LootEngine::TryGivePrefabToPlayer(gun, player); return;
            case SpawnLocation::AtPlayer: LootEngine::SpewLoot(gun, atPlayer); return;
            case SpawnLocation::AtTalkDoer: LootEngine::SpewLoot(gun, NpcCenter()); return;
            case SpawnLocation::OffsetFromPlayer: LootEngine::SpewLoot(gun, atPlayer + spawnOffset); return;
            case SpawnLocation::OffsetFromTalkDoer: LootEngine::SpewLoot(gun, NpcCenter() + spawnOffset); return;
        }
        // Each named location returns above, so this is reached only by a number outside the enum,
        // such as 7. The gun still appears, at the player.
        Log::Error("Tried to give an item to the player but no valid spawn location was selected.");
        LootEngine::SpewLoot(gun, atPlayer);
    }
};
CLASS(SpawnDoraraMuncherGun, NpcAction, spawnLocation, spawnOffset, firstRecycledGun, secondRecycledGun);

class SpawnSimpleInteractable : public NpcAction {
public:
    Ref<GameObject> ThingToSpawn;

    void OnEnter() override {
        // The new object takes the owner's position but is registered in the owner's room by the
        // steps below.
        GameObject* thing = GameObject::Instantiate(ThingToSpawn, Owner()->transform()->Position());
        RoomHandler* room = OwnerRoom();
        // Searches the children too, so an object with several interactables has each of them
        // registered before any part is configured.
        for (auto* interactable : thing->GetComponentsInChildren<IPlayerInteractable>())
            room->RegisterInteractable(interactable);
        for (auto* configurable : thing->GetComponentsInChildren<IPlaceConfigurable>())
            configurable->ConfigureOnPlacement(room);
        Finish();
    }
};
CLASS(SpawnSimpleInteractable, NpcAction, ThingToSpawn);

// --- Doors ---

// Shuts the character's room, or opens it. In the tutorial the knight who begins it keeps only the way on shut, and the
// others the way back.
class Room : public NpcAction {
public:
    // When both are set, seal wins, and unseal isn't looked at.
    ScriptBool seal, unseal;
    // Matters only when unsealing in the tutorial: it lets a later knight open the way back too.
    ScriptBool unsealAllForceTutorial;

    void OnEnter() override {
        using enum RoomHandler::NPCSealState;
        const TalkDoerLite* npc = Npc();
        // The room is looked up by the body's center, so the body has to be initialized first.
        npc->specRigidbody()->Initialize();
        RoomHandler* room =
            GameManager::Instance()->Dungeon()->GetRoomFromPosition(ToIntVector2(npc->specRigidbody()->UnitCenter()));
        const bool isTutorial = GameManager::Instance()->InTutorial;
        const bool isFirstKnight = npc->Name().find("NPC_Tutorial_Knight_001_intro") != std::string::npos;
        if (seal) {
            room->npcSealState = SealAll;
            room->SealRoom();
            // The state is SealAll while SealRoom runs and is narrowed only afterwards, so the
            // first knight's room goes through a full sealing first.
            if (isTutorial && isFirstKnight) room->npcSealState = SealNext;
        } else if (unseal) {
            // SealPrior needs three things at once: the tutorial, a knight other than the first,
            // and no forced unsealing. If one is lacking, the state is SealNone. It is set before
            // UnsealRoom, which therefore runs with the new state.
            room->npcSealState = isTutorial && !isFirstKnight && !unsealAllForceTutorial ? SealPrior : SealNone;
            room->UnsealRoom(false);
        }
        Finish();
    }
};
CLASS(Room, NpcAction, seal, unseal, unsealAllForceTutorial);

// Shuts the doorway next to the middle of the room.
class PhantomDoor : public NpcAction {
public:
    // When this is false the action changes nothing and only ends the state.
    ScriptBool seal;

    void OnEnter() override {
        if (seal) SealNearest();
        Finish();
    }

private:
    void SealNearest() const {
        Npc()->specRigidbody()->Initialize();
        const Vector2 center = NpcRoom()->area->Center();
        DungeonDoorSubsidiaryBlocker* nearest = nullptr;
        // Starts at infinity so that the first blocker at a finite distance is accepted.
        float distance = INFINITY;
        for (auto* blocker : FindAll<DungeonDoorSubsidiaryBlocker>(true)) {
            const float candidate = Vector2::Distance(blocker->transform()->Position(), center);
            // Of two blockers equally far away the earlier one stays: distances of 4, 3 and 3
            // choose the second. No blocker is asked which room it belongs to; only the distance
            // counts.
            if (candidate >= distance) continue;
            nearest = blocker;
            distance = candidate;
        }
        // Null when no blocker was found, and then nothing is sealed.
        if (nearest) nearest->Seal();
    }
};
CLASS(PhantomDoor, NpcAction, seal);

// --- Fights ---

class PreloadBossBar : public ScriptAction {
public:
    void OnEnter() override {
        // The boss's name and the music are fixed here, so this action serves a single fight and
        // has no fields to set.
        BossBars::OnFightNear(StringTableManager::GetEnemiesString("#ZIRIDIR_ENCNAME"));
        GameManager::Instance()->DungeonMusicController()->SwitchToBossMusic("Play_MUS_Boss_Theme_Gull", Owner());
        Finish();
    }
};
CLASS(PreloadBossBar, ScriptAction);

class ActivateBossRushElevator : public ScriptAction {
public:
    void OnEnter() override {
        // A level may lack this elevator; the state then ends without any change.
        if (auto* elevator = FindFirst<ShortcutElevatorController>()) elevator->SetBossRushPaymentValid();
        Finish();
    }
};
CLASS(ActivateBossRushElevator, ScriptAction);

// Puts the enemies that players practise on to sleep, or wakes them.
class TutorialGuns : public NpcAction {
public:
    // The two are independent. With both set, each enemy is woken and then put to sleep, so it
    // ends up asleep.
    ScriptBool enable, disable;

    void OnEnter() override {
        for (AIActor* enemy : NpcRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
            if (enable) Wake(enemy);
            if (disable) PutToSleep(enemy);
        }
        if (disable) {
            // A reference to the shared list and not a copy, so its size may change while the loop
            // runs.
            const auto& projectiles = StaticReferenceManager::AllProjectiles();
            // Goes backwards and tests the index again each time, because a dying projectile may
            // take itself and others off the list. If the list shrinks from 5 to 2 at index 4,
            // indices 3 and 2 are skipped and the loop goes on at 1.
            for (int i = static_cast<int>(projectiles.size()) - 1; i >= 0; --i)
                if (i < static_cast<int>(projectiles.size()) && projectiles[i]) projectiles[i]->DieInAir();
        }
        Finish();
    }

private:
    static void Wake(AIActor* enemy) {
        enemy->SetEnabled(true);
        enemy->specRigidbody()->SetEnabled(true);
        // Enabling the actor and its body doesn't touch this state, so it is set here as well.
        enemy->State = AIActor::ActorState::Normal;
    }
    static void PutToSleep(AIActor* enemy) {
        enemy->SetEnabled(false);
        // Only the actor and its body are switched off, not the animator, which is given this
        // animation to play.
        enemy->aiAnimator()->PlayUntilCancelled("deactivate");
        enemy->specRigidbody()->SetEnabled(false);
    }
};
CLASS(TutorialGuns, NpcAction, enable, disable);

// --- Bodies ---

class SetPixelColliderIsTrigger : public ScriptAction {
public:
    ScriptObject targetObject;  // the owner when there is none
    ScriptInt colliderIndex;
    ScriptBool isTriggerValue;

    void OnEnter() override {
        const GameObject* target = targetObject.Value() ? targetObject.Value().Get() : Owner();
        const auto* body = target->GetComponent<SpeculativeRigidbody>();
        // A missing body counts as one without colliders, so the test below fails for any index
        // and the null pointer isn't used.
        const int count = body ? static_cast<int>(body->PixelColliders.size()) : 0;
        // Valid indices run from 0 to count - 1. Any other, a negative one included, changes
        // nothing.
        if (colliderIndex >= 0 && colliderIndex < count)
            body->PixelColliders[colliderIndex]->IsTrigger = isTriggerValue;
        Finish();
    }
};
CLASS(SetPixelColliderIsTrigger, ScriptAction, targetObject, colliderIndex, isTriggerValue);

// Brings players back who have left a part of the room, given in cells from its corner.
class EnsurePlayersAreInRoomArea : public NpcAction {
public:
    Vector2 lowerLeftRoomTile, upperRightRoomTile;

    void OnEnter() override {
        // Makes room cells into world positions. With a corner at (40, 20), tiles (2, 3) and (12,
        // 9) give an area from (42, 23) to (52, 29).
        const Vector2 corner = NpcRoom()->area->basePosition.ToVector2();
        const Vector2 min = corner + lowerLeftRoomTile, max = corner + upperRightRoomTile;
        const bool isForTwo = GameManager::IsLocalCoop() || GameNetPortal::IsNet_2_Player_Game();
        for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
            const Vector2 place = player->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
            // The borders belong to the area, so a player exactly on one isn't moved.
            if (place.x >= min.x && place.x <= max.x && place.y >= min.y && place.y <= max.y) continue;
            // Two players are set three units apart, so that they don't land on each other; a lone
            // player gets no shift.
            const float side = !isForTwo ? 0 : player->IsPrimaryPlayer() ? -1.5f : 1.5f;
            // The place is near the middle of the lower edge, one unit up. In an area from (42,
            // 23) to (52, 29) a lone player goes to (46.5, 24), and two go to x = 45 and x = 48.
            player->WarpToPoint({(min.x + max.x) / 2 - 0.5f + side, min.y + 1});
        }
        Finish();
    }
};
CLASS(EnsurePlayersAreInRoomArea, NpcAction, lowerLeftRoomTile, upperRightRoomTile);

// --- Those who take guns ---

class MunchCurrentGun : public NpcAction {
public:
    std::string rewardGivenEvent, noRewardEvent;

    void OnEnter() override {
        m_muncher = Owner()->GetComponent<DoraraMuncherController>();
        // Only starts the process. The state isn't finished here, since the result is known later,
        // in OnUpdate.
        m_muncher->TossPlayerEquippedGun(TalkingPlayer());
    }
    void OnUpdate() override {
        // Waits until the muncher is done and only then asks about the reward. The event is what
        // leads out of this state, as Finish isn't called here.
        if (!m_muncher->IsProcessing) SendEvent(m_muncher->ShouldGiveReward ? rewardGivenEvent : noRewardEvent);
    }

private:
    Ref<DoraraMuncherController> m_muncher;
};
CLASS(MunchCurrentGun, NpcAction, rewardGivenEvent, noRewardEvent);

class TossCurrentGunInPot : public NpcAction {
public:
    std::string SuccessEvent;

    void OnEnter() override {
        const Transform* parent = Owner()->transform()->Parent();
        // The cauldron is looked for on the owner's parent, not on the owner. Without a parent or
        // a cauldron there, no gun is tossed and no event is sent.
        auto* cauldron = parent ? parent->gameObject()->GetComponent<WitchCauldronController>() : nullptr;
        // The event is sent only when the cauldron reports that the toss worked; the state ends in
        // either case.
        if (cauldron && cauldron->TossPlayerEquippedGun(TalkingPlayer())) SendEvent(SuccessEvent);
        Finish();
    }
};
CLASS(TossCurrentGunInPot, NpcAction, SuccessEvent);
}  // namespace
