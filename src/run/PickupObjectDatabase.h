#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"
#include "engine/core/Dictionary.h"

class Gun;
class PassiveItem;
class PickupObject;
class RandomGenerator;
enum class PickupObjectItemQuality : int;

struct PickupObjectDatabaseEntry {
    std::string path;          // of the template; empty where no pickup has the id
    Ref<PickupObject> sketch;  // what is authored, without pictures and the like: enough to choose by
    Ref<PickupObject> loaded;
};

// The templates of all pickups, by the ids that content gives them.
class PickupObjectDatabase : public Asset {
public:
    // Loaded at the first use.
    static PickupObjectDatabase* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void Unload() { s_instance = nullptr; }

    // Null, or -1, when there is none. Capitals don't matter in names.
    static PickupObject* GetById(int id);
    static int GetId(const PickupObject* object);
    static PickupObject* GetByName(std::string_view name);
    static PickupObject* GetByEncounterName(std::string_view name);
    PickupObject* InternalGetById(int id);

    // For whoever looks at all of them: only what is authored.
    std::vector<const PickupObject*> Sketches() const;

    // Only what is unlocked.
    static Gun* GetRandomGun();
    static Gun* GetRandomStartingGun(RandomGenerator& usedRandom);
    static Gun* GetRandomGunOfQualities(RandomGenerator& usedRandom, const std::vector<int>& excludedIDs,
                                        const std::vector<PickupObjectItemQuality>& qualities);
    static PassiveItem* GetRandomPassiveOfQualities(RandomGenerator& usedRandom, const std::vector<int>& excludedIDs,
                                                    const std::vector<PickupObjectItemQuality>& qualities);

    // The pickup's template.
    void Add(std::string path);
    void WhenLoaded() override;

private:
    static inline Ref<PickupObjectDatabase> s_instance;

    std::vector<PickupObjectDatabaseEntry> m_entries;  // by id
    Dictionary<std::string, int> m_idsByName;
};
