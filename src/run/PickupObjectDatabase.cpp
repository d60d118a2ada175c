/*
 * Keeps a table of pickups indexed by id, filled with sketches from the content ids when the asset
 * is loaded. Lookups by id, name or encounter name end in InternalGetById, which loads the full
 * template at its first use and keeps it. The random choosers filter the sketches through Choose,
 * so only the pickup that is drawn gets loaded. They differ in their tests and in the generator
 * they draw from.
 */
#include "run/PickupObjectDatabase.h"

#include "combat/guns/ContentTeaserGun.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "engine/content/ContentIds.h"
#include "engine/content/Resources.h"
#include "engine/math/Random.h"
#include "engine/text/Utf8.h"
#include "items/MarkerItems.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterTrackable.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/JournalEntry.h"

CLASS(PickupObjectDatabase, Asset);

// A failed load leaves the instance null, so the next call tries again. The same happens after
// Unload.
PickupObjectDatabase* PickupObjectDatabase::Instance() {
    if (!s_instance) s_instance = Resources::Load<PickupObjectDatabase>("PickupObjectDatabase");
    return s_instance;
}

void PickupObjectDatabase::WhenLoaded() {
    for (const ContentId& pickup : FindContentIds("PickupObjectId")) Add(pickup.path);
}

// The id is the index in the table, so it must lie from 0 to kMaxId, and anything else is logged
// and left out. A second pickup with the same id replaces the first one's entry.
void PickupObjectDatabase::Add(std::string path) {
    constexpr int kMaxId = 100000;
    GameObject* object = SketchTemplate(path, {&ClassInfoOf<PrototypeDungeonRoom>});
    auto* sketch = object ? object->GetComponent<PickupObject>() : nullptr;
    if (!sketch || sketch->PickupObjectId < 0 || sketch->PickupObjectId > kMaxId)
        return Log::Error("'{0}' is no pickup with an id", path);
    size_t id = sketch->PickupObjectId;
    // Ids may have gaps. If the table has 3 entries and id 7 comes, it grows to 8, and 3 to 6 stay
    // empty until a pickup takes them.
    if (id >= m_entries.size()) m_entries.resize(id + 1);
    m_entries[id] = {std::move(path), sketch, nullptr};
    std::string name = Utf8::LowerCase(sketch->Name());
    // The first pickup with a name keeps it, so a later one of the same name is found only by its
    // id.
    if (!m_idsByName.Contains(name)) m_idsByName[name] = sketch->PickupObjectId;
}

std::vector<const PickupObject*> PickupObjectDatabase::Sketches() const {
    std::vector<const PickupObject*> sketches;
    // Skips the gaps, so a position in the result is not an id. The order is still by rising id.
    for (const PickupObjectDatabaseEntry& entry : m_entries)
        if (entry.sketch) sketches.push_back(entry.sketch);
    return sketches;
}

// --- One ---

PickupObject* PickupObjectDatabase::GetById(int id) {
    PickupObjectDatabase* database = Instance();
    return database ? database->InternalGetById(id) : nullptr;
}

PickupObject* PickupObjectDatabase::InternalGetById(int id) {
    if (id < 0 || id >= static_cast<int>(m_entries.size())) return nullptr;
    // Gaps have an empty path and give null without a load. A load that fails isn't remembered, so
    // the next call tries it again.
    PickupObjectDatabaseEntry& entry = m_entries[id];
    if (!entry.loaded && !entry.path.empty()) entry.loaded = Resources::Load<PickupObject>(entry.path);
    return entry.loaded;
}

// Compares addresses, so only the template itself has an id here. Another object that carries the
// same number gives -1. The comparison may load the template of that id.
int PickupObjectDatabase::GetId(const PickupObject* object) {
    return object && GetById(object->PickupObjectId) == object ? object->PickupObjectId : -1;
}

PickupObject* PickupObjectDatabase::GetByName(std::string_view name) {
    PickupObjectDatabase* database = Instance();
    const int* id = database ? database->m_idsByName.Find(Utf8::LowerCase(name)) : nullptr;
    return id ? database->InternalGetById(*id) : nullptr;
}

// Goes through the sketches by rising id and compares the journal's display name, so the lowest id
// wins when names are shared. Sketches without a trackable or a journal are passed over.
PickupObject* PickupObjectDatabase::GetByEncounterName(std::string_view name) {
    PickupObjectDatabase* database = Instance();
    if (!database) return nullptr;
    std::string wanted = Utf8::LowerCase(name);
    for (const PickupObject* sketch : database->Sketches()) {
        const EncounterTrackable* trackable = sketch->encounterTrackable();
        JournalEntry* journal = trackable ? trackable->journalData() : nullptr;
        if (journal && Utf8::LowerCase(journal->GetPrimaryDisplayName()) == wanted)
            return database->InternalGetById(sketch->PickupObjectId);
    }
    return nullptr;
}

// --- One by chance ---

namespace {
using Quality = PickupObjectItemQuality;

// Applies to every random choice: an item without an encounter trackable can't be drawn at all.
bool IsUnlocked(const PickupObject& item) {
    return item.quality != Quality::EXCLUDED && item.encounterTrackable() &&
           item.encounterTrackable()->PrerequisitesMet();
}

// Draws once, even when nothing passes the test.
template <class T, class Test, class Draw>
T* Choose(Test test, Draw draw) {
    // Gathers ids instead of sketches, as the caller gets the loaded template, which is another
    // object.
    std::vector<int> ids;
    if (PickupObjectDatabase* database = PickupObjectDatabase::Instance())
        for (const PickupObject* sketch : database->Sketches())
            if (const T* item = As<T>(sketch); item && test(*item) && IsUnlocked(*item))
                ids.push_back(item->PickupObjectId);
    // The draw must give an index below the count it gets. With three candidates it is called with
    // 3, with none it is called with 1 and its result isn't used. So the generator moves on by one
    // draw either way, and later draws don't depend on whether something was found.
    int index = draw(std::max<int>(ids.size(), 1));
    return ids.empty() ? nullptr : As<T>(PickupObjectDatabase::GetById(ids[index]));
}

// Holds the generator by reference, so the caller's own sequence advances and the generator must
// outlive the returned function.
auto DrawFrom(RandomGenerator& random) {
    return [&random](int count) { return random.Next(0, count); };
}

template <class Item>
bool IsIn(const std::vector<Item>& list, const Item& item) {
    return std::ranges::find(list, item) != list.end();
}
}  // namespace

// Draws from the shared Random, unlike the other choosers, so no caller's generator is moved.
Gun* PickupObjectDatabase::GetRandomGun() {
    auto test = [](const Gun& gun) {
        return gun.quality != Quality::SPECIAL && gun.contentSource != ContentSource::EXCLUDED &&
               !Is<ContentTeaserGun>(&gun);
    };
    return Choose<Gun>(test, [](int count) { return Random::Range(0, count); });
}

Gun* PickupObjectDatabase::GetRandomStartingGun(RandomGenerator& usedRandom) {
    auto test = [](const Gun& gun) {
        return gun.PickupObjectId != GlobalItemIds::RodIzaGun && !Is<ContentTeaserGun>(&gun) &&
               gun.StarterGunForAchievement && gun.LocalInfiniteAmmo;
    };
    return Choose<Gun>(test, DrawFrom(usedRandom));
}

Gun* PickupObjectDatabase::GetRandomGunOfQualities(RandomGenerator& usedRandom, const std::vector<int>& excludedIDs,
                                                   const std::vector<PickupObjectItemQuality>& qualities) {
    // Read once before the test runs over all guns. Without a stats manager it is false, and
    // UnfinishedGun stays among the candidates.
    bool isFinished = GameStatsManager::HasInstance() &&
                      GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE);
    auto test = [&](const Gun& gun) {
        int id = gun.PickupObjectId;
        return id != GlobalItemIds::RodIzaGun && gun.quality != Quality::SPECIAL && !Is<ContentTeaserGun>(&gun) &&
               IsIn(qualities, gun.quality) && !IsIn(excludedIDs, id) &&
               !(id == GlobalItemIds::UnfinishedGun && isFinished);
    };
    return Choose<Gun>(test, DrawFrom(usedRandom));
}

PassiveItem* PickupObjectDatabase::GetRandomPassiveOfQualities(RandomGenerator& usedRandom,
                                                               const std::vector<int>& excludedIDs,
                                                               const std::vector<PickupObjectItemQuality>& qualities) {
    static const std::vector<int> kSinglePlayOnly = {69, 279, 625, 1302};
    const DataCenterComponent* dataCenter = DataCenterComponent::Instance();
    // No data center counts as single play, so the ids above are held back only when one reports
    // another mode.
    bool isSinglePlay = !dataCenter || dataCenter->NetGameMode() == NetGameModeEnum::SingleStory;
    auto test = [&](const PassiveItem& item) {
        int id = item.PickupObjectId;
        return item.quality != Quality::SPECIAL && !Is<ContentTeaserItem>(&item) && IsIn(qualities, item.quality) &&
               !IsIn(excludedIDs, id) && (isSinglePlay || !IsIn(kSinglePlayOnly, id)) &&
               id != GlobalItemIds::RodIzaItem;
    };
    return Choose<PassiveItem>(test, DrawFrom(usedRandom));
}
