/*
 * Brings loot into the world: items, hearts, coins, notes and the puffs that go with them. An
 * item's template may first be swapped for another, then is copied, given a DebrisObject and
 * launched; guns leave this path early and fly by Gun::DropGun. What happens on landing hangs on
 * two events of the debris: at the first touch of the ground an item can be taken, and when it has
 * come to rest it gets its wiggle. Coins share the launch but not these steps, as SpawnCoin
 * doesn't hook them up.
 */
#include "items/loot/LootEngine.h"

#include "combat/guns/Gun.h"
#include "combat/modifiers/MimicGunController.h"
#include "core/Over.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "items/SquishyBounceWiggler.h"
#include "items/active/BulletThatCanUndoThePast.h"
#include "items/active/PlayerItem.h"
#include "items/loot/OwedItems.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/AmmoPickup.h"
#include "items/pickups/CurrencyPickup.h"
#include "items/pickups/HealthPickup.h"
#include "items/pickups/PickupMover.h"
#include "items/shops/BankBagItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/ResourceCache.h"
#include "run/TombrelFlags.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisFootprint.h"
#include "world/debris/DebrisObject.h"

// --- What is spawned instead ---

static GameObject* TemplateOf(int pickupId) {
    // Null for an unknown id, which is why the spawning functions test the item once more after
    // the swaps.
    PickupObject* pickup = PickupObjectDatabase::GetById(pickupId);
    return pickup ? pickup->gameObject() : nullptr;
}

// The item must not be null. -1 stands for an object that is no pickup, such as an effect.
static int IdOf(const GameObject* item) {
    const auto* pickup = item->GetComponent<PickupObject>();
    return pickup ? pickup->PickupObjectId : -1;
}

// Who has finished the gun finds it finished.
static GameObject* ReplaceUnfinishedGun(GameObject* item) {
    // The id is compared first, so the statistics are asked only for this one gun.
    bool isFinished = IdOf(item) == GlobalItemIds::UnfinishedGun && GameStatsManager::HasInstance() &&
                      GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE);
    return isFinished ? TemplateOf(GlobalItemIds::FinishedGun) : item;
}

GameObject* LootEngine::CheckReplaceRodIzaItem(GameObject* itemPrefab) {
    int id = IdOf(itemPrefab);
    // The gun and the item both turn into a Blank.
    bool isReplaced = id == GlobalItemIds::RodIzaGun || id == GlobalItemIds::RodIzaItem;
    return isReplaced ? TemplateOf(GlobalItemIds::Blank) : itemPrefab;
}

// --- Launching ---

static DebrisObject* ObtainDebris(GameObject* object) {
    // An object that already has one keeps it, so that two of them never move the same thing.
    if (auto* debris = object->GetComponent<DebrisObject>()) return debris;
    auto* debris = object->AddComponent<DebrisObject>();
    debris->RegenerateCache();
    return debris;
}

static void Launch(DebrisObject* debris, Vector3 force, float height) {
    debris->shouldUseSRBMotion = true;
    debris->angularVelocity = 0;
    debris->Priority = EphemeralObject::EphemeralPriority::Critical;
    if (debris->sprite()) debris->sprite()->UpdateZDepth();
    debris->Trigger(force, height);
    debris->canRotate = false;
}

constexpr float kItemHeight = 0.5f;

// As all items fly: a little higher than other things.
static void LaunchItem(DebrisObject* debris, Vector3 force, bool disableHeightBoost = false) {
    // Set before Launch, because the flight begins in there. Without the boost the item also
    // starts from the ground and not from half a unit above it.
    debris->additionalHeightBoost = disableHeightBoost ? 0 : 1.5f;
    Launch(debris, force, disableHeightBoost ? 0 : kItemHeight);
    debris->AssignFinalWorldDepth(-0.5f);
}

static GameObject* PlacePoof(std::string_view effect, Vector3 place, float heightOffGround = 5) {
    GameObject* prefab = ResourceCache::Acquire(effect);
    // A missing effect is no error: there is just no puff, and callers have to expect null.
    if (!prefab) return nullptr;
    GameObject* poof = GameObject::Instantiate(prefab);
    auto* sprite = poof->GetComponent<spkBaseSprite>();
    sprite->PlaceAtPositionByAnchor(place, spkBaseSprite::Anchor::MiddleCenter);
    sprite->HeightOffGround = heightOffGround;
    sprite->UpdateZDepth();
    return poof;
}

constexpr const char* kItemPoof = "Global VFX/VFX_Item_Spawn_Poof";

// Players reach for it as soon as it lies before them, and don't wait until it has stopped rolling.
static void AllowToTake(DebrisObject* item) {
    // Takes itself off the event, as an item can touch the ground more than once while it bounces.
    item->OnTouchedGround.Remove<&AllowToTake>();
    auto& list = RoomHandler::unassignedInteractableObjects;
    for (PickupObject* pickup : item->gameObject()->GetComponents<PickupObject>()) {
        // Other pickups, such as coins, are not entered here.
        bool isInteractable =
            Is<PlayerItem>(pickup) || Is<PassiveItem>(pickup) || Is<AmmoPickup>(pickup) || Is<HealthPickup>(pickup);
        InterfaceRef<IPlayerInteractable> entry(isInteractable ? dynamic_cast<IPlayerInteractable*>(pickup) : nullptr);
        // PostprocessItemSpawn comes here again for the same item, so the search keeps it from
        // being listed twice.
        if (isInteractable && std::ranges::find(list, entry) == list.end()) list.push_back(entry);
    }
}

static void PostprocessOnGround(DebrisObject* debris) {
    debris->OnTouchedGround.Add<&AllowToTake>();
    debris->OnGrounded.Add<&LootEngine::PostprocessItemSpawn>();
}

// Works on an object that exists already and stands in its place: SpawnItem makes a copy for it,
// DropItemWithoutInstantiating hands over the object itself.
DebrisObject* LootEngine::SpawnInternal(GameObject* spawnedItem, Vector3 spawnPosition, Vector2 spawnDirection,
                                        float force, bool invalidUntilGrounded, bool doDefaultItemPoof,
                                        bool disablePostprocessing, bool disableHeightBoost) {
    constexpr float kUpwardForce = 2;
    constexpr float kGunHeight = 2;
    // For a gun neither the direction and force nor the flags matter: it drops from its own height
    // and gets its own treatment.
    if (auto* gun = spawnedItem->GetComponent<Gun>()) {
        PostprocessGunSpawn(gun);
        return gun->DropGun(kGunHeight);
    }
    // LaunchItem lifts the item by kItemHeight, so the ground point lies that much below the
    // picture's centre. A centre at a height of 3 gives 2.5, or 3 when the boost is off.
    if (const auto* sprite = spawnedItem->GetComponent<spkBaseSprite>())
        MoveOverGround(*spawnedItem->transform(),
                       sprite->WorldCenter() - Vector2(0, disableHeightBoost ? 0 : kItemHeight));
    DebrisObject* debris = ObtainDebris(spawnedItem);
    // Hooked up before the launch, so that no landing is missed.
    if (!disablePostprocessing) PostprocessOnGround(debris);
    // Only the way of the direction counts, not its length: (3, 4) with a force of 10 becomes (6,
    // 8), and 2 upwards.
    LaunchItem(debris, ToVector3ZUp(spawnDirection.Normalized() * force, kUpwardForce), disableHeightBoost);
    // Nothing collides with the item while it flies. BecomeViableItem turns this on again at the
    // first touch; an item without a body has nothing to turn off.
    if (invalidUntilGrounded && debris->specRigidbody()) {
        debris->specRigidbody()->CollideWithOthers = false;
        debris->OnTouchedGround.Add<&LootEngine::BecomeViableItem>();
    }
    if (doDefaultItemPoof && debris->sprite()) PlacePoof(kItemPoof, debris->sprite()->WorldCenter() + Vector2(0, 0.5f));
    return debris;
}

DebrisObject* LootEngine::SpawnItem(GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection, float force,
                                    bool invalidUntilGrounded, bool doDefaultItemPoof, bool disableHeightBoost,
                                    bool needReplaceRodIzaItem) {
    item = ReplaceUnfinishedGun(item);
    // Callers who really want to drop one of these two turn the swap off.
    if (needReplaceRodIzaItem) item = CheckReplaceRodIzaItem(item);
    if (!item) return nullptr;
    auto spawn = [&](Vector3 position) {
        return SpawnInternal(GameObject::Instantiate(item, position), position, spawnDirection, force,
                             invalidUntilGrounded, doDefaultItemPoof, false, disableHeightBoost);
    };
    int count = 1;
    // A rule may ask for more than one. With a count of 3, extra copies land 2 units and 1 unit to
    // the right, and then comes the one at the wanted place.
    Rules::ItemSpawned(*item, count);
    for (int i = count - 1; i > 0; --i) spawn(spawnPosition + Vector3::Right() * static_cast<float>(i));
    // Spawned outside the loop, so there is one even if the count has fallen to 0, and this is the
    // one the caller gets back.
    return spawn(spawnPosition);
}

// Drops this very object, for instance one that was carried. Since nothing is copied, the swaps
// and the rule of SpawnItem don't apply.
DebrisObject* LootEngine::DropItemWithoutInstantiating(GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection,
                                                       float force, bool invalidUntilGrounded, bool doDefaultItemPoof,
                                                       bool disablePostprocessing, bool disableHeightBoost) {
    // Destroyed at once, not at the end of the frame: ObtainDebris would otherwise find the old
    // one and launch a component that is about to go.
    if (auto* debris = item->GetComponent<DebrisObject>()) GameObject::DestroyNow(debris);
    if (auto* renderer = item->GetComponent<Renderer>()) renderer->SetEnabled(true);
    item->transform()->SetParent(nullptr);
    item->transform()->SetPosition(spawnPosition);
    item->transform()->SetRotation({});
    return SpawnInternal(item, spawnPosition, spawnDirection, force, invalidUntilGrounded, doDefaultItemPoof,
                         disablePostprocessing, disableHeightBoost);
}

// The arguments of SpawnItem, kept by value, because the routine goes on long after the call that
// started it has returned.
struct DelayedItem {
    Ref<GameObject> item;
    Vector3 position;
    Vector2 direction;
    float force;
    bool invalidUntilGrounded, doDefaultItemPoof, disableHeightBoost;
};
static FreeRoutine SpawnLater(float delay, DelayedItem order) {
    // The item must not be null, as its pickup is read right here. The optional lets the debt end
    // in the middle of the routine.
    std::optional<OwedItems> owed(std::in_place,
                                  std::vector<Ref<PickupObject>>{order.item->GetComponent<PickupObject>()});
    co_await InvariantSeconds(delay);
    // Ends before the item is spawned, or it would count as owed while it is already on its way to
    // the ground.
    owed.reset();
    LootEngine::SpawnItem(order.item, order.position, order.direction, order.force, order.invalidUntilGrounded,
                          order.doDefaultItemPoof, order.disableHeightBoost);
}

void LootEngine::DelayedSpawnItem(float delay, GameObject* item, Vector3 spawnPosition, Vector2 spawnDirection,
                                  float force, bool invalidUntilGrounded, bool doDefaultItemPoof,
                                  bool disableHeightBoost) {
    GameManager::Instance()->StartRoutine(SpawnLater(
        delay,
        {item, spawnPosition, spawnDirection, force, invalidUntilGrounded, doDefaultItemPoof, disableHeightBoost}));
}

// --- Spewing: what falls out of something ---

static DebrisObject* Spew(GameObject* item, Vector3 position, Vector3 force) {
    // Unlike SpawnInternal this doesn't centre the picture, makes no puff and takes the force as
    // it is, with its upward part.
    GameObject* copy = GameObject::Instantiate(item, position);
    if (auto* gun = copy->GetComponent<Gun>()) {
        LootEngine::PostprocessGunSpawn(gun);
        return gun->DropGun(2);
    }
    DebrisObject* debris = ObtainDebris(copy);
    PostprocessOnGround(debris);
    LaunchItem(debris, force);
    return debris;
}

DebrisObject* LootEngine::SpewLoot(GameObject* itemToSpawn, Vector3 spawnPosition) {
    GameObject* item = CheckReplaceRodIzaItem(ReplaceUnfinishedGun(itemToSpawn));
    if (!item) return nullptr;
    // Without any force the item falls where it is; only the height from LaunchItem gives it a
    // small drop.
    DebrisObject* debris = Spew(item, spawnPosition, {});
    debris->FlagAsPickup();
    return debris;
}

std::vector<Ref<DebrisObject>> LootEngine::SpewLoot(const std::vector<Ref<GameObject>>& itemsToSpawn,
                                                    Vector3 spawnPosition, bool canContainRodIzaItem) {
    constexpr float kForce = 2;
    size_t count = itemsToSpawn.size();
    // Eight items are 45 degrees apart. Turned by half of that, none of them flies straight along
    // an axis.
    float firstAngle = count == 8 ? 22.5f : 0;
    std::vector<Ref<DebrisObject>> spewed;
    for (size_t i = 0; i < count; ++i) {
        GameObject* item = canContainRodIzaItem ? itemsToSpawn[i].Get() : CheckReplaceRodIzaItem(itemsToSpawn[i]);
        if (!item) continue;
        // Spread evenly over a circle that begins straight down: four items fly at 0, 90, 180 and
        // 270 degrees. The angle goes by the index, so an entry that is left out leaves a gap.
        Vector2 direction = Rotate({0, -1}, firstAngle + 360.0f / static_cast<float>(count) * static_cast<float>(i));
        spewed.emplace_back(Spew(item, spawnPosition, ToVector3ZUp(direction * kForce, 2)));
    }
    for (DebrisObject* debris : spewed)
        if (debris->sprite()) debris->sprite()->UpdateZDepth();
    return spewed;
}

// --- Hearts and coins ---

void LootEngine::SpawnHealth(Vector2 centerPoint, int halfHearts, std::optional<Vector2> direction,
                             float startingZForce, float startingHeight) {
    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    // As many full hearts as fit, then a half one: 5 half hearts become two full ones and one
    // half.
    while (halfHearts > 0) {
        bool isFull = halfHearts > 1;
        if (PickupObject* heart = isFull ? rewards.FullHeartPrefab() : rewards.HalfHeartPrefab())
            SpawnItem(heart->gameObject(), centerPoint, direction.value_or(Vector2::Up()), startingZForce);
        // Counted down even if the prefab is missing, or the loop would never end.
        halfHearts -= isFull ? 2 : 1;
    }
}

static std::vector<GameObject*> CoinsFor(int amount, bool isMetaCurrency, bool isRandom) {
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    const SharedDungeonSettings* settings = floor ? floor->sharedSettingsPrefab.Get() : nullptr;
    // Without a floor or its settings there are no coins, and the callers' loops have nothing to
    // do.
    return settings ? settings->GetCurrencyToDrop(amount, isMetaCurrency, isRandom) : std::vector<GameObject*>();
}

static DebrisObject* SpawnCoin(GameObject* coin, Vector2 center, Vector3 force, float height) {
    GameObject* copy = SpawnManager::SpawnDebris(coin, ToVector3ZisY(center));
    // The copy comes from SpawnManager and not from Instantiate, so it may be missing, and callers
    // have to check.
    if (!copy) return nullptr;
    DebrisObject* debris = ObtainDebris(copy);
    Launch(debris, force, height);
    return debris;
}

void LootEngine::SpawnCurrency(Vector2 centerPoint, int amountToDrop, bool isMetaCurrency,
                               std::optional<Vector2> direction, std::optional<float> angleVariance,
                               float startingZForce, float startingHeight) {
    // Doubled before the coins are picked, so that they are chosen for the whole sum. Meta
    // currency is never doubled.
    if (!isMetaCurrency && PassiveItem::IsFlagSetAtAll(ClassInfoOf<BankBagItem>)) amountToDrop *= 2;
    std::vector<GameObject*> coins = CoinsFor(amountToDrop, isMetaCurrency, false);
    // Without a variance the coins fill a circle, 6 of them 60 degrees apart. With a variance of
    // 30 and a direction, 4 coins are 15 degrees apart and begin at -30. For no coins at all the
    // step is infinite, but the loop then doesn't use it.
    float step = (angleVariance ? 2 * *angleVariance : 360) / static_cast<float>(coins.size());
    float firstAngle = direction && angleVariance ? -*angleVariance : 0;
    for (size_t i = 0; i < coins.size(); ++i) {
        Vector2 way = Rotate(direction.value_or(Vector2::Up()), firstAngle + step * static_cast<float>(i));
        SpawnCoin(coins[i], centerPoint, ToVector3ZUp(way * 2, startingZForce), startingHeight);
    }
}

static void AllowPickup(DebrisObject* debris) {
    if (auto* coin = debris->GetComponent<CurrencyPickup>()) coin->PreventPickup = false;
    // Empties the whole event, this handler included, so that it runs only for the first landing.
    debris->OnGrounded.Clear();
}

// They flicker before they go.
static FreeRoutine EndCoins(std::vector<Ref<GameObject>> coins) {
    constexpr float kFlickerPeriod = 0.2f, kHiddenPart = 0.15f;
    float lifespan = BankBagItem::cachedCoinLifespan;
    // Three quarters of the time they lie still, the last quarter they flicker: with a lifespan of
    // 20, that is 15 seconds and then 5.
    co_await GameSeconds(0.75f * lifespan);
    co_await During(0.25f * lifespan, [&](float, float elapsed) {
        // Hidden for the first 0.15 of every 0.2 seconds. At 0.5 the remainder is 0.1 and the
        // coins are gone from sight; at 0.58 it is 0.18 and they show.
        const bool isShown = std::fmod(elapsed, kFlickerPeriod) > kHiddenPart;
        for (GameObject* coin : coins)
            if (coin) coin->GetComponent<Renderer>()->SetEnabled(isShown);
    });
    // A coin may have been taken in the meantime; its reference is then null.
    for (GameObject* coin : coins)
        if (coin) coin->Destroy();
}

// Coins that scatter, can't be taken before they have landed, and vanish after a while. Unlike
// SpawnCurrency this doesn't double the amount.
void LootEngine::SpawnCurrencyManual(Vector2 centerPoint, int amountToDrop) {
    std::vector<GameObject*> templates = CoinsFor(amountToDrop, false, true);
    std::vector<Ref<GameObject>> coins;
    for (size_t i = 0; i < templates.size(); ++i) {
        float angle = 360.0f / static_cast<float>(templates.size()) * static_cast<float>(i);
        // The random factor stretches the upward part as well, so a coin that flies farther also
        // flies higher: the sideways force lies between 3 and 4.25.
        Vector3 force = ToVector3ZUp(Rotate(Vector2::Up(), angle) * 2, 2) * Random::Range(1.5f, 2.125f);
        DebrisObject* debris = SpawnCoin(templates[i], centerPoint, force, 0.05f);
        if (!debris) continue;
        // Both go off, as the mover could otherwise draw a coin to a player who may not have it
        // yet. AllowPickup gives back only the pickup.
        if (auto* coin = debris->GetComponent<CurrencyPickup>()) coin->PreventPickup = true;
        if (auto* mover = debris->GetComponent<PickupMover>()) mover->SetEnabled(false);
        debris->OnGrounded.Add<&AllowPickup>();
        coins.emplace_back(debris->gameObject());
    }
    // There is a floor if there are coins, since CoinsFor gives none without one.
    if (!coins.empty()) GameManager::Instance()->Dungeon()->StartRoutine(EndCoins(std::move(coins)));
}

// --- Notes ---

GameObject* LootEngine::SpawnZevoraNote(GameObject* note, Vector2 position, RoomHandler* parentRoom, bool doPoof) {
    if (!note) return nullptr;
    GameObject* copy = GameObject::Instantiate(note, ToVector3ZisY(position));
    // A note can have several parts to interact with, and the room has to know each of them. The
    // room must therefore not be null.
    for (IPlayerInteractable* part : copy->GetComponentsInChildren<IPlayerInteractable>())
        parentRoom->RegisterInteractable(part);
    if (doPoof) DoDefaultItemPoof(position + Vector2(0.5f, 0.75f));
    return copy;
}

// --- After the spawn ---

void LootEngine::PostprocessGunSpawn(Gun* spawnedGun) {
    GameManager* game = GameManager::Instance();
    spawnedGun->gameObject()->SetActive(true);
    // The mimic is possible only once the flag is set, and only on levels without an override
    // state. A chance of 0 never makes one, as the draw must be below it.
    if (GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_HAS_BEEN_PEDESTAL_MIMICKED) &&
        game->CurrentLevelOverrideState() == GameManagerLevelOverrideState::NONE &&
        Random::Value() < game->RewardManager()->GunMimicMimicGunChance)
        spawnedGun->gameObject()->AddComponent<MimicGunMimicModifier>();
}

void LootEngine::PostprocessItemSpawn(DebrisObject* item) {
    // Comes off the event first, so that an item set in motion again later isn't treated twice.
    item->OnGrounded.Remove<&LootEngine::PostprocessItemSpawn>();
    GameObject* object = item->gameObject();
    const spkSpriteAnimator* animator = item->spriteAnimator();
    // Coins, this one bullet and whatever plays its own animation get no wiggle on top.
    const bool liesStill = object->GetComponent<CurrencyPickup>() || object->GetComponent<BulletThatCanUndoThePast>() ||
                           (animator && animator->playAutomatically);
    if (!liesStill && !object->GetComponent<SquishyBounceWiggler>()) object->AddComponent<SquishyBounceWiggler>();
    // Normally done at the first touch already; this makes up for an item that came to rest
    // without that event.
    AllowToTake(item);
}

// The counterpart to invalidUntilGrounded in SpawnInternal.
void LootEngine::BecomeViableItem(DebrisObject* debris) {
    if (debris->specRigidbody()) debris->specRigidbody()->CollideWithOthers = true;
}

// --- Puffs ---

static void DoPoof(std::string_view effect, Vector2 place, bool ignoreTimeScale, bool muteAudio = false,
                   float heightOffGround = 5) {
    GameObject* poof = PlacePoof(effect, place, heightOffGround);
    auto* animator = poof ? poof->GetComponent<spkSpriteAnimator>() : nullptr;
    // Without an animator there is nothing to adjust, but a puff that was placed stays.
    if (!animator) return;
    // Both are needed for a puff during a pause or slow motion that has to run to its end even out
    // of view.
    if (ignoreTimeScale) animator->ignoreTimeScale = animator->alwaysUpdateOffscreen = true;
    if (muteAudio) animator->MuteAudio = true;
}

void LootEngine::DoDefaultItemPoof(Vector2 worldPosition, bool ignoreTimeScale, bool muteAudio, float heightOffGround) {
    DoPoof(kItemPoof, worldPosition, ignoreTimeScale, muteAudio, heightOffGround);
}
void LootEngine::DoPickupSparkles(const spkBaseSprite* picture, float heightOffGround) {
    // Goes to PlacePoof directly, so the time scale and the sound stay as the effect has them.
    if (picture) PlacePoof("Global VFX/VFX_Item_Pickup", picture->WorldCenter(), heightOffGround);
}
void LootEngine::DoDefaultSynergyPoof(Vector2 worldPosition, bool ignoreTimeScale) {
    DoPoof("Global VFX/VFX_Synergy_Poof_001", worldPosition, ignoreTimeScale);
}
void LootEngine::DoDefaultPurplePoof(Vector2 worldPosition, bool ignoreTimeScale) {
    DoPoof("Global VFX/VFX_Purple_Smoke_001", worldPosition, ignoreTimeScale);
}
