/*
 * Turns an entry into its object: the pickup with pickupId when that is 0 or more and is found,
 * otherwise rawGameObject.
 */
#include "items/loot/WeightedGameObject.h"

#include "items/PickupObject.h"
#include "run/PickupObjectDatabase.h"

RECORD(WeightedGameObject, rawGameObject, pickupId, weight, forceDuplicatesPossible, additionalPrerequisites);

GameObject* WeightedGameObject::gameObject() {
    if (!m_hasCachedGameObject) {
        PickupObject* pickup = pickupId >= 0 ? PickupObjectDatabase::GetById(pickupId) : nullptr;
        SetGameObject(pickup ? pickup->gameObject() : rawGameObject.Get());
    }
    return m_cachedGameObject;
}

void WeightedGameObject::SetGameObject(GameObject* object) {
    m_cachedGameObject = object;
    // A flag of its own lets a null result count as looked up too.
    m_hasCachedGameObject = true;
}
