/*
 * Keeps marked enemies, and what they hold, through a saved floor. Collect writes down the living
 * ones, and PutBack spawns one of them from its record. The component has no data of its own: its
 * presence is the mark, and the items are in the enemy's AdditionalSafeItemDrops.
 */
#include "items/loot/LooseMimic.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "items/PickupObject.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGameFloorData.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"

CLASS(LooseMimic, Component);

bool LooseMimic::Is(const AIActor& enemy) { return enemy.GetComponent<LooseMimic>(); }

static void Add(const AIActor& enemy, MidGameFloorData& floor) {
    MidGameMimicData mimic{enemy.EnemyGuid, enemy.specRigidbody()->UnitCenter()};
    // Only ids are saved, so PutBack has to look the items up in the database again.
    for (const PickupObject* item : enemy.AdditionalSafeItemDrops) mimic.items.push_back(item->PickupObjectId);
    floor.looseMimics.push_back(std::move(mimic));
}

void LooseMimic::Collect(MidGameFloorData& floor) {
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies) {
        if (!enemy || enemy->healthHaver()->IsDead() || !Is(*enemy)) continue;
        if (!GameNetPortal::IsMultiplayerMode())
            Add(*enemy, floor);
        else if (!GameStatsManager::Instance()->IsRainbowRun())  // his partner has the enemy, but not what is in it
            for (const PickupObject* item : enemy->AdditionalSafeItemDrops) floor.AddNew(item);
    }
}

void LooseMimic::PutBack(const MidGameMimicData& saved) {
    RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(ToIntVector2(saved.place));
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(saved.guid);
    // Without a room at the saved place, or an enemy of that guid, nobody is spawned and his items
    // don't come back.
    AIActor* enemy = room && original ? AIActor::Spawn(original, saved.place, room) : nullptr;
    if (!enemy) return;
    // Marks him again, or the next Collect would pass him over.
    enemy->gameObject()->AddComponent<LooseMimic>();
    enemy->HasDonePlayerEnterCheck = true;
    // Ids that the database doesn't know are left out.
    for (int id : saved.items)
        if (PickupObject* item = PickupObjectDatabase::GetById(id)) enemy->AdditionalSafeItemDrops.emplace_back(item);
}
