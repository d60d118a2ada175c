#include "run/PickupObjectDatabase.h"

#include "engine/content/Resources.h"
#include "engine/math/Random.h"

#include "items/PassiveItem.h"
#include "items/PickupObject.h"

CLASS(PickupObjectDatabase, Asset, Objects);

PickupObjectDatabase* PickupObjectDatabase::Instance() {
    if (!s_instance) s_instance = Resources::Load<PickupObjectDatabase>("PickupObjectDatabase");
    return s_instance;
}

PickupObject* PickupObjectDatabase::GetById(int id) {
    PickupObjectDatabase* database = Instance();
    return database ? database->InternalGetById(id) : nullptr;
}

PickupObject* PickupObjectDatabase::InternalGetById(int id) const {
    return id >= 0 && id < static_cast<int>(Objects.size()) ? Objects[id].Get() : nullptr;
}

int PickupObjectDatabase::GetId(const PickupObject* object) { return NotBuiltYet(); }
PickupObject* PickupObjectDatabase::GetByName(std::string_view name) { return NotBuiltYet(); }
PickupObject* PickupObjectDatabase::GetByEncounterName(std::string_view name) { return NotBuiltYet(); }
Gun* PickupObjectDatabase::GetRandomGun() { return NotBuiltYet(); }
Gun* PickupObjectDatabase::GetRandomStartingGun(RandomGenerator& usedRandom) { return NotBuiltYet(); }
Gun* PickupObjectDatabase::GetRandomGunOfQualities(RandomGenerator& usedRandom, const std::vector<int>& excludedIDs,
                                                   const std::vector<PickupObjectItemQuality>& qualities) {
    return NotBuiltYet();
}
PassiveItem* PickupObjectDatabase::GetRandomPassiveOfQualities(RandomGenerator& usedRandom,
                                                               const std::vector<int>& excludedIDs,
                                                               const std::vector<PickupObjectItemQuality>& qualities) {
    return NotBuiltYet();
}
