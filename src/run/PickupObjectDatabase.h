#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class Gun;
class PassiveItem;
class PickupObject;
class RandomGenerator;
enum class PickupObjectItemQuality : int;

// The templates of all pickups. A pickup's id is its place in the list; some places are empty.
class PickupObjectDatabase : public Asset {
public:
    std::vector<Ref<PickupObject>> Objects;

    // Loaded at the first use.
    static PickupObjectDatabase* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void Unload() { s_instance = nullptr; }

    // Null, or -1, when there is none.
    static PickupObject* GetById(int id);
    static int GetId(const PickupObject* object);
    static PickupObject* GetByName(std::string_view name);
    static PickupObject* GetByEncounterName(std::string_view name);
    PickupObject* InternalGetById(int id) const;

    // Only what is unlocked.
    static Gun* GetRandomGun();
    static Gun* GetRandomStartingGun(RandomGenerator& usedRandom);
    static Gun* GetRandomGunOfQualities(RandomGenerator& usedRandom, const std::vector<int>& excludedIDs,
                                        const std::vector<PickupObjectItemQuality>& qualities);
    static PassiveItem* GetRandomPassiveOfQualities(RandomGenerator& usedRandom, const std::vector<int>& excludedIDs,
                                                    const std::vector<PickupObjectItemQuality>& qualities);

private:
    static inline Ref<PickupObjectDatabase> s_instance;
};
