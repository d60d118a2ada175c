/*
 * Runs a caged creature that swallows food laid before it and is handed over as an item once it
 * has had enough. While a player is in its room, it looks in each frame for dropped items first
 * and then for a corpse. Either one starts Eat, which shrinks the food, counts it and ends in
 * GoAlong when RequiredItems is reached. m_currentlySellingAnItem holds back a second meal, and
 * m_food holds the food until it is counted, so WhenDisabled can finish a meal that was broken off
 * without counting it twice.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/ItemState.h"
#include "items/PickupObject.h"
#include "items/SwallowedItem.h"
#include "items/UsualInteractable.h"
#include "items/active/TombrelEggItem.h"
#include "items/loot/LootEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "state/IRemembers.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "world/debris/DebrisObject.h"

// A weak young dragon in a cage. It eats what is dropped before it, and goes with whoever has fed it.
class BabyVivodiJailController : public DungeonPlaceableBehaviour, public UsualInteractable, public IRemembers {
public:
    Ref<spkSprite> CagedBabyVivodi;
    Ref<SpeculativeRigidbody> SellRegionRigidbody;
    int RequiredItems = 2;
    // Looked up in PickupObjectDatabase when the creature goes along.
    int ItemID = -1;

    void WhenStarted() override {
        m_isOpen = true;
        m_room = GetAbsoluteRoom(transform()->Position());
        // The room is kept, because WhenDestroyed has to deregister from the same one, and
        // EachFrame compares the players' rooms with it.
        if (m_room) m_room->RegisterInteractable(this);
    }
    void WhenDestroyed() override {
        if (m_room) m_room->DeregisterInteractable(this);
        DungeonPlaceableBehaviour::WhenDestroyed();
    }

    // It was about to go along.
    void GoOnAsRemembered() override {
        // The count is full before GoAlong runs, since Eat still waits for the chewing to end. A
        // state remembered in between is completed here.
        if (m_itemsEaten >= RequiredItems) GoAlong();
    }

    // Its room falls asleep over a meal, which was a meal nevertheless.
    void WhenDisabled() override {
        // The flag is read and cleared in one step, so a meal is settled here once. When Eat
        // itself calls GoAlong the flag is still set, and IsDestroyed then keeps a second reward
        // from being given.
        if (!std::exchange(m_currentlySellingAnItem, false) || IsDestroyed() || Dungeon::IsGenerating) return;
        // Does nothing if the food was already counted. With 2 required and the second item just
        // swallowed, the count stays 2 and the creature goes along without finishing its chewing.
        Swallow();
        if (m_itemsEaten >= RequiredItems) GoAlong();
    }

    void EachFrame() override {
        auto isHere = [&](const PlayerController* player) { return player && player->CurrentRoom() == m_room; };
        // A full count stops the search during the last chewing, before the object is gone.
        if (Dungeon::IsGenerating || m_itemsEaten >= RequiredItems ||
            !std::ranges::any_of(GameManager::Instance()->AllPlayers(), isHere))
            return;
        LookForItems();
        // Eat sets the flag as it begins, so a corpse is left for later when an item has just been
        // taken.
        if (!m_currentlySellingAnItem) LookForRat();
    }

    // --- Who asks ---

    float GetDistanceToPoint(Vector2 point) override {
        constexpr float kFarAway = 100, kReach = 1.5f;
        // Dividing makes it seem nearer and so widens its reach: a distance of 3 is told as 2.
        // Until WhenStarted has run, it is told as far away.
        return m_isOpen ? UsualInteractable::GetDistanceToPoint(point) / kReach : kFarAway;
    }
    void OnExitRange(PlayerController* interactor) override {
        // The outline stands for a player in range; without it there is nothing to take back.
        if (!SpriteOutlineManager::HasOutline(CagedBabyVivodi)) return;
        TextBoxManager::ClearTextBox(interactor->transform());
        UsualInteractable::OnExitRange(interactor);
    }
    void Interact(PlayerController* interactor) override {
        constexpr float kSeconds = 3;
        // Half a unit above the player's head. The bubble hangs on the player's transform, which
        // is how OnExitRange finds it again.
        const Vector2 place = interactor->sprite()->WorldTopCenter() + Vector2(0, 0.5f);
        TextBoxManager::ShowThoughtBubble(
            ToVector3ZisY(place), interactor->transform(), kSeconds,
            StringTableManager::GetString(m_itemsEaten > 0 ? "#BABYVIVODI_FED_ONCE" : "#BABYVIVODI_UNFED"));
    }
    InputFunctionInteractKeyType GetInteractKeyType() override { return InputFunctionInteractKeyType::Talk; }

protected:
    spkBaseSprite* Picture() const override { return CagedBabyVivodi; }

private:
    // --- Food ---

    void LookForItems() {
        for (DebrisObject* debris : StaticReferenceManager::AllDebris) {
            // Only pickups that have come to rest are food, not those still flying.
            if (!debris || !debris->IsPickupObject() || !debris->IsStatic()) continue;
            auto* item = debris->gameObject()->GetComponentInChildren<PickupObject>();
            if (item && !Is<TombrelEggItem>(item)) AttemptSellItem(item);
        }
    }
    void AttemptSellItem(PickupObject* item) {
        // LookForItems offers every item it finds, so this check is what lets only one through at
        // a time.
        if (!m_currentlySellingAnItem && m_itemsEaten < RequiredItems &&
            SwallowedItem::CanBeSwallowed(item, SellRegionRigidbody))
            StartRoutine(HandleSoldItem(item));
    }

    void LookForRat() {
        constexpr float kReach = 3;
        for (TalkDoerLite* somebody : StaticReferenceManager::AllNpcs) {
            // The name is searched for as a part, so an object with something added to its name
            // still counts.
            if (!somebody || !somebody->specRigidbody() ||
                somebody->Name().find("RedudizaruzIvu_Beaten") == std::string::npos ||
                Vector2::Distance(somebody->specRigidbody()->UnitCenter(), CagedBabyVivodi->WorldCenter()) >= kReach)
                continue;
            // Taken off the list first, because EatCorpse destroys the component that the entry
            // refers to.
            std::erase(RoomHandler::unassignedInteractableObjects, InterfaceRef<IPlayerInteractable>(somebody));
            StartRoutine(EatCorpse(somebody));
            // One corpse is enough, and the loop must not go on with an entry that has just been
            // destroyed.
            return;
        }
    }

    void Munch() {
        constexpr float kWholeClip = -1;
        // The idle clip that follows also ends the wait in Eat, which lasts as long as the eating
        // clip plays.
        CagedBabyVivodi->spriteAnimator()->PlayForDuration("baby_vivodi_weak_eat", kWholeClip, "baby_vivodi_weak_idle");
        Audio::Post("Play_NPC_BabyVivodi_Munch_01", gameObject());
    }
    // An offset, not a place: from food at (2, 1) to a centre at (5, 3) it is (3, 2).
    Vector2 WayFrom(const Transform* food) const { return CagedBabyVivodi->WorldCenter() - XY(food->Position()); }

    Routine HandleSoldItem(Ref<PickupObject> item) {
        // This is a plain function that returns the routine of Eat, so the item is marked and
        // withdrawn before the eating begins.
        item->IsBeingSold = true;
        SwallowedItem::Withdraw(item);
        m_leavesPoof = true;
        return Eat(item->transform(), SwallowedItem::WholeOf(item));
    }

    Routine EatCorpse(Ref<TalkDoerLite> corpse) {
        // Found before anything is destroyed. Only the body and the talking component go now; the
        // object with the picture stays, to be shrunk.
        const auto* picture = corpse->gameObject()->GetComponentInChildren<spkBaseSprite>();
        GameObject::Destroy(corpse->specRigidbody());
        GameObject::Destroy(corpse);
        m_leavesPoof = false;
        return Eat(picture->transform(), picture->gameObject());
    }

    // Both references are taken by value, so the routine keeps its own copies while it waits.
    Routine Eat(Ref<Transform> picture, Ref<GameObject> food) {
        m_currentlySellingAnItem = true;
        // Kept in a member, where WhenDisabled can reach it through Swallow.
        m_food = food;
        Munch();
        co_await SwallowedItem::Shrink(picture, WayFrom(picture));
        Swallow();
        if (m_itemsEaten >= RequiredItems) {
            while (CagedBabyVivodi->spriteAnimator()->IsPlaying("baby_vivodi_weak_eat")) co_await NextFrame();
            GoAlong();
        }
        m_currentlySellingAnItem = false;
    }
    // What has vanished on the way doesn't count.
    void Swallow() {
        if (!m_food) return;
        m_food->Destroy();
        // Cleared so that a second call for the same meal finds nothing to count.
        m_food = nullptr;
        ++m_itemsEaten;
    }

    void GoAlong() {
        const PickupObject* reward = PickupObjectDatabase::GetById(ItemID);
        // Who dropped the food is not recorded; BestActivePlayer decides who gets the reward.
        PlayerController* player = GameManager::Instance()->BestActivePlayer();
        // Without a reward or a player nothing is given, but the creature leaves all the same.
        if (reward && player) LootEngine::GivePrefabToPlayer(reward->gameObject(), player);
        if (m_leavesPoof) LootEngine::DoDefaultPurplePoof(CagedBabyVivodi->WorldCenter());
        gameObject()->Destroy();
    }

    bool m_isOpen = false;
    Ref<RoomHandler> m_room;
    int m_itemsEaten = 0;
    Ref<GameObject> m_food;  // on its way into the mouth
    // Set anew by each meal, so the last one decides: true after an item, false after a corpse.
    bool m_leavesPoof = false;
    bool m_currentlySellingAnItem = false;
};
CLASS(BabyVivodiJailController, DungeonPlaceableBehaviour, CagedBabyVivodi, SellRegionRigidbody, RequiredItems, ItemID);
// m_leavesPoof is not remembered, so a newly made cage that goes along from its remembered count
// leaves no poof.
STATE(BabyVivodiJailController, m_itemsEaten);
