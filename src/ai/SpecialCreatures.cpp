/*
 * Holds the behaviors of three creatures, which do not work together. The first leads a companion
 * to hearts in its owner's room and, after enough of them, gives the owner an item; the second
 * lets a companion find loot when its owner clears a room; the third removes a creature that has
 * been alone long enough and records the sighting. Gifts that come after a wait run as free
 * routines on the game or the dungeon, so they do not depend on the creature.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/OverrideBehaviorBase.h"
#include "ai/Path.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/OwedItems.h"
#include "items/pickups/HealthPickup.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/UsedUpItem.h"
#include "render/OrvikUtility_Sprites.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/ResourceCache.h"
#include "run/TombrelFlags.h"
#include "world/SpawnManager.h"

// What single creatures do that nobody else does.

// Eats the hearts that lie about, until it becomes something else.
class CaterpillarDevourHeartBehavior : public OverrideBehaviorBase {
public:
    int RequiredHearts = 3;
    int SourceCompanionItemId = -1;
    int WingsItemIdToGive = -1;
    Ref<GameObject> TransformVFX;

    void Start() override { m_cachedSpeed = m_aiActor->MovementSpeed; }
    void Upkeep() override { DecrementTimer(m_repathTimer); }

    BehaviorResult Update() override {
        constexpr float kReach = 1.25f, kSpeed = 1, kSearchInterval = 1;
        if (!m_targetHeart) {
            // Undoes the slow approach to the last heart. It comes before the timer check, or the
            // creature would creep along until the next search.
            m_aiActor->MovementSpeed = m_cachedSpeed;
            if (m_repathTimer > 0) return BehaviorResult::Continue;
            m_repathTimer = kSearchInterval;
            return IsHeartInRoom() ? BehaviorResult::SkipAllRemainingBehaviors : BehaviorResult::Continue;
        }
        Vector2 heart = m_targetHeart->sprite()->WorldCenter();
        m_aiActor->PathfindToPosition(heart, heart);
        bool isReachable = m_aiActor->Path() && m_aiActor->Path()->WillReachFinalGoal;
        if (isReachable) m_aiActor->MovementSpeed = kSpeed;
        // A heart out of reach stays the target while the other behaviors go on, and it is still
        // eaten if they bring the creature near enough.
        if (Vector2::Distance(heart, m_aiActor->CenterPosition()) >= kReach)
            return isReachable ? BehaviorResult::SkipAllRemainingBehaviors : BehaviorResult::Continue;
        MunchHeart();
        return BehaviorResult::SkipAllRemainingBehaviors;
    }

private:
    bool IsHeartInRoom() {
        const PlayerController* owner = m_aiActor->CompanionOwner;
        if (!owner || !owner->CurrentRoom() || owner->IsRemotePlayer()) return false;  // these are another's
        std::vector<Ref<HealthPickup>> hearts;
        // Pickups that carry armor are passed over and do not count as hearts.
        for (HealthPickup* pickup : owner->CurrentRoom()->GetComponentsAbsoluteInRoom<HealthPickup>())
            if (pickup->armorAmount == 0) hearts.emplace_back(pickup);
        m_targetHeart = OrvikUtility::GetClosestToPosition(hearts, m_aiActor->CenterPosition());
        return static_cast<bool>(m_targetHeart);
    }

    void MunchHeart() {
        m_targetHeart->gameObject()->Destroy();
        m_targetHeart = nullptr;
        m_aiAnimator->PlayUntilFinished("munch");
        // With >= instead of ==, a creature without an owner at its third heart still changes at a
        // later one.
        if (++m_heartsMunched >= RequiredHearts && m_aiActor->CompanionOwner)
            DoTransformation(m_aiActor->CompanionOwner);
    }

    void DoTransformation(PlayerController* owner) const {
        if (TransformVFX) SpawnManager::SpawnVFX(TransformVFX, m_aiActor->sprite()->WorldBottomCenter());
        // Started on the game and not on the creature, which may go together with the passive item
        // removed below, well before the wings are due.
        GameManager::Instance()->StartRoutine(GiveWings(owner, WingsItemIdToGive));
        // A negative id means that there is no item to use up.
        if (SourceCompanionItemId < 0) return;
        TellUsedUp(owner, SourceCompanionItemId);
        owner->RemovePassiveItem(SourceCompanionItemId);
    }

    static FreeRoutine GiveWings(Ref<PlayerController> player, int itemId) {
        const OwedItems wings({PickupObjectDatabase::GetById(itemId)});
        co_await Seconds(3.375f);
        // Asked after the wait, since the player may have died or gone in the meantime.
        if (player && !player->IsGhost)
            for (const PickupObject* item : wings.Items()) LootEngine::GivePrefabToPlayer(item->gameObject(), player);
    }

    int m_heartsMunched = 0;
    Ref<HealthPickup> m_targetHeart;
    float m_repathTimer = 0.25f;
    float m_cachedSpeed = 0;
};
CLASS(CaterpillarDevourHeartBehavior, OverrideBehaviorBase, RequiredHearts, SourceCompanionItemId, WingsItemIdToGive,
      TransformVFX);

// Sometimes digs out an item when its owner has cleared a room.
class DogItemFindBehavior : public BehaviorBase {
public:
    Ref<GenericLootTable> ItemFindLootTable;
    float ChanceToFindItemOnRoomClear = 0.05f;
    std::string ItemFindAnimName;

    void Start() override {
        if (m_aiActor->CompanionOwner)
            m_aiActor->CompanionOwner->OnRoomClearEvent.Add<&DogItemFindBehavior::HandleRoomCleared>(this);
    }

    void Destroy() override {
        // The owner may outlive this behavior, and its event must not call a handler that is gone.
        if (m_aiActor->CompanionOwner)
            m_aiActor->CompanionOwner->OnRoomClearEvent.Remove<&DogItemFindBehavior::HandleRoomCleared>(this);
    }

    BehaviorResult Update() override {
        if (m_findTimer > 0) {
            DecrementTimer(m_findTimer);
            // Cleared at each update, because Update returns Continue and the other behaviors may
            // set a new path during the find.
            m_aiActor->ClearPath();
        }
        return BehaviorResult::Continue;
    }

private:
    void HandleRoomCleared(PlayerController*) {
        // A chance of 0.05 lets about one cleared room in twenty through.
        if (Random::Value() >= ChanceToFindItemOnRoomClear) return;
        m_findTimer = 4.5f;
        if (!ItemFindAnimName.empty()) m_aiAnimator->PlayUntilFinished(ItemFindAnimName);
        // The dungeon runs the wait and the place is taken now, so the item appears where the
        // creature stood, even if it has moved on or is gone.
        GameManager::Instance()->Dungeon()->StartRoutine(
            SpawnItemLater(ItemFindLootTable, m_aiActor->CenterPosition()));
    }

    static FreeRoutine SpawnItemLater(Ref<GenericLootTable> table, Vector2 place) {
        co_await Seconds(0.5f);
        if (GameObject* item = table ? table->SelectByWeight() : nullptr) LootEngine::SpawnItem(item, place, {0, 1}, 1);
    }

    float m_findTimer = 0;
};
CLASS(DogItemFindBehavior, BehaviorBase, ItemFindLootTable, ChanceToFindItemOnRoomClear, ItemFindAnimName);

// A secret creature: left alone in its room for a while, it goes away, and the player has seen it once more.
class UnlockPlayableBulletManBehavior : public BehaviorBase {
public:
    // The time alone is summed from frame times, so a skipped frame would be missing from it.
    bool UpdateEveryFrame() const override { return true; }
    BehaviorResult Update() override {
        constexpr float kPatience = 3;
        using enum TombrelFlags;
        // A count of 1 is taken to be this creature itself. The time is not set back when others
        // join, so two stretches of 2 seconds are enough to pass a patience of 3.
        if (m_aiActor->parentRoom->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::RoomClear) == 1)
            m_aloneElapsed += OrvikTime::DeltaTime();
        if (m_aloneElapsed <= kPatience) return BehaviorResult::Continue;
        if (GameObject* beam = ResourceCache::Acquire("Global VFX/VFX_Teleport_Beam"))
            GameObject::Instantiate(beam)->GetComponent<spkBaseSprite>()->PlaceAtPositionByAnchor(
                m_aiActor->specRigidbody()->UnitBottomCenter() - Vector2(0, 0.5f), spkBaseSprite::Anchor::LowerCenter);
        Log::Message("Setting a SEEN_SECRET_BULLETMAN flag!");
        GameStatsManager::Instance()->SetNextFlag({SECRET_BULLETMAN_SEEN_01, SECRET_BULLETMAN_SEEN_02,
                                                   SECRET_BULLETMAN_SEEN_03, SECRET_BULLETMAN_SEEN_04,
                                                   SECRET_BULLETMAN_SEEN_05});
        // Has to come before the creature is destroyed, since the creature carries the items.
        m_aiActor->DropHiddenItems();
        m_aiActor->gameObject()->Destroy();
        return BehaviorResult::Continue;
    }

private:
    float m_aloneElapsed = 0;
};
CLASS(UnlockPlayableBulletManBehavior, BehaviorBase);
