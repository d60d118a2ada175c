/*
 * Carries an enemy's extra drops over to another. TakeFrom empties the bearer's lists into this
 * object, while GiveTo and LayDown only read what is held, so calling both would hand out the same
 * items twice. Simple and safe items stay apart all the way.
 */
#include "dungeon/HiddenItems.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "items/active/RobotArmBalloonsItem.h"
#include "items/loot/LootEngine.h"
#include "run/GlobalGuids.h"

static void Move(std::vector<Ref<PickupObject>>& from, std::vector<Ref<PickupObject>>& to) {
    // The bearer's list is emptied before the items are moved, and what was already held stays in
    // front of them.
    for (Ref<PickupObject>& item : std::exchange(from, {})) to.push_back(std::move(item));
}

void HiddenItems::TakeFrom(AIActor& bearer) {
    Move(bearer.AdditionalSimpleItemDrops, m_simple);
    Move(bearer.AdditionalSafeItemDrops, m_safe);
}

void HiddenItems::GiveTo(AIActor& bearer) const {
    for (PickupObject* item : m_simple) {
        bearer.AdditionalSimpleItemDrops.emplace_back(item);
        if (auto* balloon = As<RobotArmBalloonsItem>(item)) balloon->AttachBalloonToGameActor(&bearer);
    }
    for (PickupObject* item : m_safe) bearer.AdditionalSafeItemDrops.emplace_back(item);
}

void HiddenItems::LayDown(Vector3 place) const {
    for (const auto* items : {&m_simple, &m_safe})
        for (PickupObject* item : *items) LootEngine::SpawnItem(item->gameObject(), place, {}, 0);
}

// The null test has to come first, as the others read the enemy.
bool HiddenItems::CanBear(const AIActor* enemy) {
    if (!enemy || !enemy->IsNormalEnemy || enemy->IsHarmlessEnemy || enemy->IgnoreForRoomClear) return false;
    const bool goesWithCaptive = enemy->EnemyGuid == GlobalEnemyGuids::GraspMaster;
    return !goesWithCaptive && !enemy->IsTransmogrified && enemy->healthHaver() && enemy->healthHaver()->IsAlive();
}
