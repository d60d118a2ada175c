/*
 * Keeps the active, passive and puzzle items of a player and carries out taking, choosing, using,
 * dropping and removing them. selectedItemIndex points into activeItems, so removals go through
 * TakeOut, which moves the index along, and CurrentItem brings a stray index back to 0. A use runs
 * from HandleItemUseAction through UseItem to Use, which tells the other side which item is
 * selected and then that it is used. An item that is used up with a delay stays in the list as
 * spentItem and blocks switching until EndSpentItem. Stats must be recalculated after changes to
 * what is carried, since carried items alter them and the number of slots depends on them.
 */
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/guns/GunInventory.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Rules.h"
#include "core/shown/PlayerSignals.h"
#include "engine/audio/Audio.h"
#include "engine/content/Preferences.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/InputDevice.h"
#include "engine/scene/Routines.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/TouchButtonExtend.h"
#include "items/Barter.h"
#include "items/PassiveItem.h"
#include "items/SquishyBounceWiggler.h"
#include "items/active/ItemEvent.h"
#include "items/active/TeleporterPrototypeItem.h"
#include "items/loot/ChestTeleporterItem.h"
#include "items/loot/CoinBloop.h"
#include "items/pickups/NPCCellKeyItem.h"
#include "items/pickups/SharedPickups.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/Lessons.h"
#include "run/PickupObjectDatabase.h"
#include "run/WhoPlays.h"
#include "world/debris/DebrisObject.h"

// --- What is carried ---

template <class Item>
static int IndexOf(const std::vector<Ref<Item>>& items, int pickupId) {
    // Finds the first item with this id; -1 stands for none.
    auto found = std::ranges::find_if(items, [&](const auto& item) { return item->PickupObjectId == pickupId; });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

// Repairs the index although the method is const: with two items left and index 2 it goes to 0.
// With nothing carried the result is null, so callers must check it.
PlayerItem* PlayerController::CurrentItem() const {
    if (m_own->items.selectedItemIndex < 0 || m_own->items.selectedItemIndex >= std::ssize(activeItems))
        m_own->items.selectedItemIndex = 0;
    return activeItems.empty() ? nullptr : activeItems[m_own->items.selectedItemIndex].Get();
}

bool PlayerController::HasActiveItem(int pickupId) const { return IndexOf(activeItems, pickupId) >= 0; }
bool PlayerController::HasPassiveItem(int pickupId) const { return IndexOf(passiveItems, pickupId) >= 0; }
// Looks at guns, active and passive items; puzzle items in additionalItems don't count.
bool PlayerController::HasPickupID(int pickupId) const {
    return HasGun(pickupId) || HasActiveItem(pickupId) || HasPassiveItem(pickupId);
}

// At the gun's place, unseen.
void PlayerItems::Carry(PickupObject* item) {
    item->transform()->SetParent(m_player->GunPivot());
    item->transform()->SetLocalPosition({});
}

// --- Active items: taking them ---

template <class T>
static bool Carries(const PlayerController& player) {
    return std::ranges::any_of(player.activeItems, [](const auto& carried) { return As<T>(carried.Get()); });
}

// The room that an item not yet carried would bring with it. ItemCapacity can't know of it before
// the item is in the list, so MakeRoomFor adds the two together.
static float CapacityOf(const PlayerController& player, const PlayerItem& item) {
    float capacity = 0;
    for (const StatModifier* modifier : item.passiveStatModifiers)
        if (modifier->statToBoost == PlayerStatsStatType::AdditionalItemCapacity)
            capacity += std::round(modifier->amount);
    // One teleporter makes room for the other.
    bool isPair = (As<TeleporterPrototypeItem>(&item) && Carries<ChestTeleporterItem>(player)) ||
                  (As<ChestTeleporterItem>(&item) && Carries<TeleporterPrototypeItem>(player));
    return capacity + (isPair ? 1 : 0);
}

int PlayerItems::ItemCapacity() const {
    int additional = m_player->stats
                         ? static_cast<int>(m_player->stats->GetStatValue(PlayerStatsStatType::AdditionalItemCapacity))
                         : 0;
    // Counts the pair once both are carried; CapacityOf grants the same slot while the second one
    // is still being taken.
    const bool hasPair = Carries<ChestTeleporterItem>(*m_player) && Carries<TeleporterPrototypeItem>(*m_player);
    return m_player->MAX_ITEMS_HELD + additional + (hasPair ? 1 : 0);
}

void PlayerController::UpdateInventoryMaxItems() {
    // The items at the end of the list go first: with three carried and room for two, the third is
    // dropped. The lower bound of 0 keeps a negative limit from asking an empty list for its last
    // item.
    maxActiveItemsHeld = m_own->items.ItemCapacity();
    while (std::ssize(activeItems) > std::max(0, maxActiveItemsHeld)) DropActiveItem(activeItems.back());
}

void PlayerController::GetEquippedWith(PlayerItem* item, bool switchTo) {
    // A spent item still waiting for its end would take up a slot. The routine is stopped first,
    // while its handle is still set, so that it doesn't end the item a second time.
    if (m_own->items.preventItemSwitching) {
        StopRoutine(m_own->items.currentActiveItemDestruction);
        m_own->items.EndSpentItem();
    }
    m_own->items.Carry(item);
    bool isSelected = switchTo && !m_own->items.suppressItemSwitchTo;
    int index = IndexOf(activeItems, item->PickupObjectId);
    if (index < 0) {
        // The one that he gives for it was in his hand, and so is this one.
        const bool replaces = m_own->items.MakeRoomFor(*item) && !m_own->items.suppressItemSwitchTo;
        // Read after MakeRoomFor, since each drop shortens the list and shifts the place of the
        // new item.
        index = static_cast<int>(activeItems.size());
        activeItems.push_back(item);
        m_own->items.TeachItemSwitching();
        if (isSelected || replaces) m_own->items.selectedItemIndex = index;
    } else {
        // He has one of this kind already, so no second entry is made. If it stacks, the uses are
        // added up, 2 and 3 giving 5; otherwise the new one brings nothing. Either way its object
        // is destroyed.
        if (item->canStack) {
            activeItems[index]->numberOfUses += item->numberOfUses;
            if (isSelected) m_own->items.selectedItemIndex = index;
        }
        item->gameObject()->Destroy();
    }
    stats->RecalculateStats(this);
}

// Drops the selected item until one slot is free, and returns whether anything was dropped, which
// GetEquippedWith takes as a reason to select the new item.
bool PlayerItems::MakeRoomFor(const PlayerItem& item) {
    constexpr int kMostDrops = 100;
    // Worked out anew on each pass, because the dropped item may itself have given a slot or been
    // half of the teleporter pair.
    auto capacity = [&] { return static_cast<int>(CapacityOf(*m_player, item)) + ItemCapacity(); };
    Log::Message("当前持有的主动道具最大数量：{0}", capacity());
    int drops = 0;
    // With room for two and two carried, one is dropped so that the new one fits. The limit of 100
    // ends the loop even if a drop leaves the list as it was.
    for (; drops < kMostDrops && m_player->CurrentItem() && std::ssize(m_player->activeItems) >= capacity(); ++drops) {
        m_player->DropActiveItem(m_player->CurrentItem());
        // ItemCapacity reads the stats, so they must be up to date before the next comparison.
        m_player->stats->RecalculateStats(m_player);
    }
    return drops > 0;
}

void PlayerItems::TeachItemSwitching() const {
    constexpr const char* kTutorialKey = "Wir_Tut_5";
    // The lesson is shown once, to the player on this machine, when he first has something to
    // switch between. If it can't be shown now, the mark isn't set, and a later item tries again.
    if (m_player->activeItems.size() < 2 || m_player->IsRemotePlayer() || Preferences::GetInt(kTutorialKey) != 0 ||
        !GameWindows::AreThere() || IsFightingWithPartner(*m_player))
        return;
    GameWindows::Open(UIWindowId::Tutorial, {true, 9});
    Preferences::SetInt(kTutorialKey, 1);
    Preferences::Save();
}

// --- Choosing one ---

// What goes on with it may end so.
static const ItemEvent<PlayerItem> s_putAway("PlayerItems.PutAway", &PlayerItem::OnItemSwitched);

void PlayerController::ChangeItem(int change) {
    // A spent item is waiting for its removal; until then the choice stays as it is.
    if (m_own->items.preventItemSwitching) return;
    int count = static_cast<int>(activeItems.size());
    if (count > 1) {
        // Both calls must come before the index moves, since CurrentItem still has to mean the
        // item that is put away.
        CurrentItem()->OnItemSwitched(this);
        s_putAway.Tell(*CurrentItem(), this);
        // Adding count keeps the remainder from going negative: one step back from 0 with three
        // items gives (0 - 1 + 3) % 3 = 2.
        m_own->items.selectedItemIndex = (m_own->items.selectedItemIndex + change + count) % count;
        Audio::Post("Play_OBJ_item_change_01", gameObject());
    } else {
        m_own->items.selectedItemIndex = 0;
    }
    if (!EncounterTrackable::SuppressNextNotification) PlayerSignals::OnItemNamed(this);
}

bool PlayerItems::HandleItemChangeAction() {
    // Stays set after a drop until the drop button is let go, so the same hold doesn't switch
    // items as well.
    if (itemWasDropped) return false;
    const InputDevice* device = m_player->m_activeActions->Device();
    if (OrvikInput::IsPadAttached() && device && device->Control(InputControlType::DPadUp).WasPressed()) {
        m_player->ChangeItem(-1);
        return true;
    }
    if (m_player->m_activeActions->ItemUpAction.WasPressed()) {  // by a key, also where a pad is at hand
        m_player->ChangeItem(1);
        return true;
    }
    // On touch the swipe decides when the finger is lifted. A swipe of 0 changes nothing, and the
    // direction is turned round before it is used as a step.
    const InputManagerEx* touch = InputManagerEx::UsedBy(*m_player);
    const int swipe = touch && touch->SwapItem ? touch->SwapItem->SwipeDirection() : 0;
    if (GameManager::IsBossIntro || !m_player->m_activeActions->SwapItemTriggerAction.WasReleased() || swipe == 0)
        return false;
    m_player->ChangeItem(-swipe);
    return true;
}

// --- Using it ---

// Keys and pads mean it at once, unless they have just ended a talk. A finger may still slide off the button, or rest
// there until it means nothing.
bool PlayerItems::IsUseMeant(const OrvikInput& input) {
    constexpr float kRest = 1;
    const PlayerAction& action = m_player->m_activeActions->UseItemAction;
    // The press that moved the talk on must not use an item too.
    if (m_player->WasTalkingThisFrame() && input.WasAdvanceDialoguePressed()) return false;
    if (!InputManagerEx::UsedBy(*m_player)) return action.WasPressed();
    // Noted while the finger is down and judged when it lifts: after 0.4 seconds the item is used,
    // after 1.2 it is not.
    if (action.IsPressed()) useItemHoldTime = action.PressedDuration();
    return action.WasReleased() && useItemHoldTime < kRest;
}

// Whoever presses in a roll uses it as soon as he stands.
void PlayerItems::HandleItemUseAction(const OrvikInput& input, bool changedThisFrame) {
    // Keeps the wish until a point in time instead of acting at once, so a press that can't be
    // carried out yet is tried again in later calls.
    if (IsUseMeant(input) || m_player->UseItemButtonClicked) itemWantedUntil = m_own.roll.RememberUntil();
    // A change of item cancels the wish, which was meant for the item before.
    if (changedThisFrame) itemWantedUntil = 0;
    // While IsRizovOriving holds, only an item with usableDuringBrindlecrest may be used.
    // Otherwise the wish waits and lapses when its time is up.
    bool isPossible =
        !m_player->IsRizovOriving() || (m_player->CurrentItem() && m_player->CurrentItem()->usableDuringBrindlecrest);
    if (Time::UnscaledTime() >= itemWantedUntil || !isPossible) return;
    // Cleared before the use, so one press leads to one use.
    itemWantedUntil = 0;
    if (!m_player->CurrentItem()) m_own.poses.Refuse();
    m_player->UseItem();
}

// If the item isn't carried here, the selection stays as it was.
void PlayerItems::SelectFor(PlayerController* player, int pickupId) {
    const int index = IndexOf(player->activeItems, pickupId);
    if (index >= 0) player->m_own->items.selectedItemIndex = index;
}

// What he has in his hands there, and then that he uses it.
static const PlayerEvent<int> s_selectItem("PlayerStateNbe.SyncPlayerSelectItem", &PlayerItems::SelectFor);
static const PlayerEvent<> s_useItem({3699878114, 4200353277}, &PlayerController::RemotePlayerUseItem);

void PlayerController::UseItem(PlayerItem* useItem) {
    const Ref<PlayerItem> item = useItem ? useItem : CurrentItem();
    // A spent item is still in the list until its delay ends, but must not be used a second time.
    if (item && item == m_own->items.spentItem) return;
    // Asked before the use, which may itself start the cooldown or make the item active. Whether
    // it came to nothing can only be asked afterwards.
    const bool hasEffect = item && !item->IsOnCooldown() && !item->IsActive() && item->MayBeUsed(this);
    m_own->items.Use(item);
    // Last, since the price of a use might take the life that the item saves.
    if (hasEffect && !item->CameToNothing()) Rules::ItemUsed(*this);
}

// Without an item only the use is told. An item that may be used but doesn't answer the press
// brings the refusing pose and still goes on to its Use; one that may not be used ends here, with
// nothing told.
void PlayerItems::Use(PlayerItem* item) {
    if (item) {
        if (item->MayBeUsed(m_player) && item->AnswersPress())
            Audio::Post("Play_OBJ_item_use_01", gameObject());
        else
            m_own.poses.Refuse();
        if (!item->MayBeUsed(m_player)) return;
        s_selectItem.Tell(m_player, item->PickupObjectId);
        // Taken before Use, since a cooldown started by it would make the item look unready.
        const bool isReady = !item->IsOnCooldown();
        // Use may fill this in. A used-up item goes at once if it is still negative; from 0
        // upwards it is removed by the routine.
        float destroyTime = -1;
        const bool isUsedUp = item->Use(m_player, destroyTime);
        // What costs nothing gives nothing either.
        if (isReady && !item->CameToNothing()) m_player->OnUsedPlayerItem(m_player, item);
        if (isUsedUp) {
            if (destroyTime >= 0)
                currentActiveItemDestruction = StartRoutine(TimedRemoveActiveItem(item, destroyTime));
            else
                m_player->RemoveActiveItem(item);
        }
        m_player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
    }
    s_useItem.Tell(m_player);
}

Routine PlayerItems::TimedRemoveActiveItem(Ref<PlayerItem> item, float delay) {
    // Blocks ChangeItem and the drop by hand while the item runs out. GetEquippedWith doesn't wait
    // for it but ends the item early.
    preventItemSwitching = true;
    spentItem = item;
    co_await Seconds(delay);
    EndSpentItem();
}

// It may have gone another way meanwhile, or be in the way of a new one.
void PlayerItems::EndSpentItem() {
    currentActiveItemDestruction = nullptr;
    preventItemSwitching = false;
    // spentItem is emptied before the removal. If the item has left the list already,
    // RemoveActiveItem finds nothing and does nothing.
    m_player->RemoveActiveItem(std::exchange(spentItem, nullptr));
}

// --- Dropping it ---

void PlayerItems::HandleItemDropAction() {
    constexpr float kHoldTime = 0.5f;
    // Letting go starts everything afresh: the next hold counts from 0 and may drop again.
    if (!m_player->m_activeActions->DropItemAction.IsPressed()) {
        itemWasDropped = false;
        dropItemTimer = 0;
        return;
    }
    PlayerItem* item = m_player->CurrentItem();
    if (!item || itemWasDropped || preventItemSwitching) return;
    dropItemTimer += OrvikTime::DeltaTime();
    if (dropItemTimer <= kHoldTime) return;
    dropItemTimer = 0;
    // Set before the question whether it may be dropped, so a refusal also happens once for each
    // hold and not again every half second.
    itemWasDropped = true;
    if (!Barter::MayDrop(*item, *m_player)) return m_own.poses.Refuse();
    m_player->DropActiveItem(item);
    m_player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
}

DebrisObject* PlayerController::DropActiveItem(PlayerItem* item, float overrideForce, bool isDeathDrop) {
    // On death, a starting item stays with him if its database entry says that it can't be
    // dropped. Null then tells the caller that nothing fell.
    if (isDeathDrop && std::ranges::count(startingActiveItemIds, item->PickupObjectId) > 0) {
        const PickupObject* starting = PickupObjectDatabase::GetById(item->PickupObjectId);
        if (starting && !starting->CanActuallyBeDropped(this)) return nullptr;
    }
    auto found = std::find(activeItems.begin(), activeItems.end(), item);
    if (found == activeItems.end()) {
        Log::Error("Failed to drop item because the player doesn't have it? {0}", item->DisplayName());
        return nullptr;
    }
    if (!GameManager::Instance()->IsFoyer()) SharedPickups::TellDropped(item, this);
    // The item leaves the list before Drop runs, so whatever Drop sets off no longer finds it
    // among the carried ones.
    m_own->items.TakeOut(static_cast<int>(found - activeItems.begin()));
    DebrisObject* debris = item->Drop(this, overrideForce, true);
    Audio::Post("Play_OBJ_item_drop_01", gameObject());
    // The carried object ends here; the caller goes on with the debris that Drop returned.
    item->gameObject()->Destroy();
    return debris;
}

// What he has in hand stays there, unless it is that.
void PlayerItems::TakeOut(int index) {
    // With A, B and C carried and C selected at 2, taking out A moves the index to 1, which is
    // still C. Taking out C itself leaves 2 beyond the end and so selects A. Taking out a selected
    // B selects C, which moves into its place.
    std::vector<Ref<PlayerItem>>& items = m_player->activeItems;
    items.erase(items.begin() + index);
    if (index < selectedItemIndex) --selectedItemIndex;
    if (selectedItemIndex >= std::ssize(items)) selectedItemIndex = 0;
}

void PlayerController::RemoveActiveItemAt(int index) {
    if (index < 0 || index >= std::ssize(activeItems)) return;
    // Must come before TakeOut, after which this index means another item or none.
    activeItems[index]->gameObject()->Destroy();
    m_own->items.TakeOut(index);
    DeferredStatRecalculationRequired = true;  // what it did for him by being carried ends with it
}

void PlayerController::RemoveActiveItem(int pickupId) {
    int index = IndexOf(activeItems, pickupId);
    if (index < 0)
        Log::Error("Failed to remove active item because the player doesn't have it? pickupId = {0}", pickupId);
    else
        RemoveActiveItemAt(index);
}

void PlayerController::RemoveActiveItem(const PlayerItem* item) {
    // For an item that isn't carried, find gives the end, and the index equals the size, which
    // RemoveActiveItemAt turns away. Unlike the search by id, this logs no error.
    RemoveActiveItemAt(static_cast<int>(std::ranges::find(activeItems, item) - activeItems.begin()));
}

void PlayerController::RemoveAllActiveItems() {
    while (!activeItems.empty()) RemoveActiveItemAt(static_cast<int>(activeItems.size()) - 1);
}

// --- Passive items ---

void PlayerController::AcquirePassiveItem(PassiveItem* item) {
    Audio::Post("Play_OBJ_passive_get_01", gameObject());
    passiveItems.push_back(item);
    m_own->items.Carry(item);
    if (item->renderer()) item->renderer()->SetEnabled(false);
    // Destroys only these components, not the item, which is carried from now on and no longer
    // lies about.
    if (auto* debris = item->GetComponent<DebrisObject>()) GameObject::Destroy(debris);
    if (auto* wiggler = item->GetComponent<SquishyBounceWiggler>()) GameObject::Destroy(wiggler);
    if (!IsRemotePlayer()) PlayerSignals::OnPassiveTaken(item, this);
    stats->RecalculateStats(this);
}

// Works on a copy, so the prefab stays as it is. The notice and the effect must be turned off
// before Pickup, which would otherwise be free to show them.
void PlayerController::AcquirePassiveItemPrefabDirectly(PassiveItem* item) {
    auto* copy = GameObject::Instantiate(item->gameObject())->GetComponent<PassiveItem>();
    if (EncounterTrackable* encounter = copy->encounterTrackable()) encounter->SetDoNotificationOnEncounter(false);
    copy->suppressPickupVFX = true;
    copy->Pickup(this);
}

DebrisObject* PlayerController::DropPassiveItem(PassiveItem* item) {
    bool isOwn = std::ranges::count(startingPassiveItemIds, item->PickupObjectId) > 0;
    // What he started with can't be dropped, except by Zodov.
    if (isOwn && characterIdentity != PlayableCharacters::Zodov) return nullptr;
    auto found = std::find(passiveItems.begin(), passiveItems.end(), item);
    if (found == passiveItems.end()) {
        Log::Error("Failed to drop item because the player doesn't have it? {0}", item->DisplayName());
        return nullptr;
    }
    // Taken out first, so that the signal, Drop and the recalculated stats find him without it.
    passiveItems.erase(found);
    if (!IsRemotePlayer()) PlayerSignals::OnPassiveLost(item);
    DebrisObject* debris = item->Drop(this);
    Audio::Post("Play_OBJ_item_drop_01", gameObject());
    stats->RecalculateStats(this);
    if (debris) m_own->levels.DontDontDestroyOnLoad(debris->gameObject());
    SharedPickups::TellDropped(item, this);
    return debris;
}

void PlayerController::RemovePassiveItemAt(int index) {
    if (index < 0 || index >= std::ssize(passiveItems)) return;
    // Copied before the erase, since the item is still needed after its place in the list is gone.
    Ref<PassiveItem> item = passiveItems[index];
    passiveItems.erase(passiveItems.begin() + index);
    PlayerSignals::OnPassiveLost(item);
    // The item must let go of its holder while its object still exists.
    item->LeaveHolder();
    item->gameObject()->Destroy();
    stats->RecalculateStats(this);
}

void PlayerController::RemovePassiveItem(int pickupId) {
    int index = IndexOf(passiveItems, pickupId);
    if (index < 0)
        Log::Error("Failed to remove passive item because the player doesn't have it? pickupId = {0}", pickupId);
    else
        RemovePassiveItemAt(index);
}

void PlayerController::RemovePassiveItem(const PassiveItem* item) {
    // An item that isn't carried gives an index equal to the size, and RemovePassiveItemAt ignores
    // it.
    RemovePassiveItemAt(static_cast<int>(std::ranges::find(passiveItems, item) - passiveItems.begin()));
}

void PlayerController::RemoveAllPassiveItems() {
    while (!passiveItems.empty()) RemovePassiveItemAt(static_cast<int>(passiveItems.size()) - 1);
}

// --- Puzzle items ---

void PlayerController::AcquirePuzzleItem(PickupObject* item) {
    m_own->items.Carry(item);
    SpriteOutlineManager::RemoveOutlineFromSprite(item->sprite(), true);
    additionalItems.push_back(item);
}

void PlayerController::UsePuzzleItem(PickupObject* item) {
    // Destroys the item only if it was really among the carried ones, so a second call for it does
    // nothing.
    if (std::erase(additionalItems, item) > 0) item->gameObject()->Destroy();
}

PickupObject* PlayerController::DropPuzzleItem(PickupObject* item) {
    auto* carried = As<CarriedPickup>(item);
    // The kind is checked first: an item that isn't a CarriedPickup stays in the list, and null is
    // returned.
    if (!carried || std::erase(additionalItems, item) == 0) return nullptr;
    // Freed from the gun pivot before it drops, or it would go on moving with the player.
    carried->transform()->SetParent(nullptr);
    carried->DropLogic();
    carriedConsumables.ForceUpdateUI();
    return carried;
}

// Whoever falls keeps the rest, but the partner needs the key.
void PlayerItems::DropKeys() {
    // Runs over a copy, because DropPuzzleItem erases from additionalItems during the loop.
    for (const Ref<PickupObject>& item : std::vector(m_player->additionalItems))
        if (Is<NPCCellKeyItem>(item.Get())) m_player->DropPuzzleItem(item);
}

// --- The pose of a find ---

void PlayerController::TriggerItemAcquisition() {
    // Starts the state that PutFindAway ends. RememberPress reads this flag too and counts presses
    // while it is set. The helplessness and the hidden gun share the key kFind, by which they are
    // taken back later.
    m_own->items.holdsUpFind = true;
    m_handlingQueuedAnimation = true;
    m_own->commands.isHelpless.AddOverride(PlayerItems::kFind);
    specRigidbody()->Velocity = {};
    m_own->hands.ToggleWithGun(false, PlayerItems::kFind);
    spriteAnimator()->Play(ArmorClip("item_get"));
    // He can't be hurt for the length of the clip now playing; without a clip there is no such
    // time.
    if (const spkSpriteAnimationClip* pose = spriteAnimator()->currentClip)
        healthHaver()->TriggerInvulnerabilityPeriod(pose->BaseClipLength());
}

void PlayerItems::PutFindAway() {
    // The flag is read and cleared in one step, so a second call takes nothing back twice.
    if (!std::exchange(holdsUpFind, false)) return;
    m_own.commands.isHelpless.RemoveOverride(kFind);
    m_own.hands.ToggleWithGun(true, kFind);
}

// Another clip may cut it short, as when he opens a chest while he slides over a table.
void PlayerItems::EndBrokenPose() {
    if (!holdsUpFind) return;
    const spkSpriteAnimationClip* clip = spriteAnimator()->currentClip;
    // Searches within the name instead of comparing all of it, since ArmorClip may have given a
    // variant of the clip.
    const bool isPosing = spriteAnimator()->Playing() && clip && clip->name.find("item_get") != std::string::npos;
    if (!isPosing) PutFindAway();
}

void PlayerController::BloopItemAboveHead(spkBaseSprite* sprite, const std::string& overrideSprite, Color tintColor,
                                          bool addOutline) {
    // Without a blooper nothing is shown.
    if (m_own->setUp.blooper) m_own->setUp.blooper->DoBloop(sprite, overrideSprite, tintColor, addOutline);
}

// --- What others ask ---

int PlayerController::CurrentSelectedItemIndex() const { return m_own->items.selectedItemIndex; }
