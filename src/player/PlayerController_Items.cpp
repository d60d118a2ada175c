#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIFocusManager.h"
#include "app/UIWindowId.h"
#include "combat/GunInventory.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/content/Preferences.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/InputDevice.h"
#include "engine/scene/Routines.h"
#include "input/InputManagerEx.h"
#include "input/TombrelActions.h"
#include "input/TouchButtonExtend.h"
#include "items/ChestTeleporterItem.h"
#include "items/CoinBloop.h"
#include "items/NPCCellKeyItem.h"
#include "items/PassiveItem.h"
#include "items/SharedPickups.h"
#include "items/TeleporterPrototypeItem.h"
#include "net/PlayerEvent.h"
#include "online/WeekChallengeService.h"
#include "online/WordChallengeWordType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/SpriteOutlineManager.h"
#include "render/SquishyBounceWiggler.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "ui/GameUIRoot.h"
#include "world/DebrisObject.h"

// --- What is carried ---

template <class Item>
static int IndexOf(const std::vector<Ref<Item>>& items, int pickupId) {
    auto found = std::ranges::find_if(items, [&](const auto& item) { return item->PickupObjectId == pickupId; });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

PlayerItem* PlayerController::CurrentItem() const {
    if (m_own->selectedItemIndex < 0 || m_own->selectedItemIndex >= std::ssize(activeItems))
        m_own->selectedItemIndex = 0;
    return activeItems.empty() ? nullptr : activeItems[m_own->selectedItemIndex].Get();
}

bool PlayerController::HasActiveItem(int pickupId) const { return IndexOf(activeItems, pickupId) >= 0; }
bool PlayerController::HasPassiveItem(int pickupId) const { return IndexOf(passiveItems, pickupId) >= 0; }
bool PlayerController::HasPickupID(int pickupId) const {
    return HasGun(pickupId) || HasActiveItem(pickupId) || HasPassiveItem(pickupId);
}

// At the gun's place, unseen.
void PlayerController::Carry(PickupObject* item) {
    item->transform()->SetParent(GunPivot());
    item->transform()->SetLocalPosition({});
}

// --- Active items: taking them ---

static float CapacityOf(const PlayerController& player, const PlayerItem& item) {
    float capacity = 0;
    for (const StatModifier* modifier : item.passiveStatModifiers)
        if (modifier->statToBoost == PlayerStatsStatType::AdditionalItemCapacity)
            capacity += std::round(modifier->amount);
    // One teleporter makes room for the other.
    auto carries = [&]<class T>(std::type_identity<T>) {
        return std::ranges::any_of(player.activeItems, [](const auto& carried) { return As<T>(carried.Get()); });
    };
    bool isPair = (As<TeleporterPrototypeItem>(&item) && carries(std::type_identity<ChestTeleporterItem>())) ||
                  (As<ChestTeleporterItem>(&item) && carries(std::type_identity<TeleporterPrototypeItem>()));
    return capacity + (isPair ? 1 : 0);
}

int PlayerController::ItemCapacity() const {
    int additional = stats ? static_cast<int>(stats->GetStatValue(PlayerStatsStatType::AdditionalItemCapacity)) : 0;
    return MAX_ITEMS_HELD + additional;
}

void PlayerController::UpdateInventoryMaxItems() {
    maxActiveItemsHeld = ItemCapacity();
    while (std::ssize(activeItems) > std::max(0, maxActiveItemsHeld)) DropActiveItem(activeItems.back());
}

void PlayerController::GetEquippedWith(PlayerItem* item, bool switchTo) {
    if (m_own->preventItemSwitching) {
        RemoveActiveItemAt(m_own->selectedItemIndex);
        StopRoutine(m_own->currentActiveItemDestruction);
        m_own->currentActiveItemDestruction = nullptr;
        m_own->preventItemSwitching = false;
    }
    Carry(item);
    bool isSelected = switchTo && !m_own->suppressItemSwitchTo;
    int index = IndexOf(activeItems, item->PickupObjectId);
    if (index < 0) {
        MakeRoomFor(*item);
        index = static_cast<int>(activeItems.size());
        activeItems.push_back(item);
        TeachItemSwitching();
        if (isSelected) m_own->selectedItemIndex = index;
    } else {
        if (item->canStack) {
            activeItems[index]->numberOfUses += item->numberOfUses;
            if (isSelected) m_own->selectedItemIndex = index;
        }
        item->gameObject()->Destroy();
    }
    stats->RecalculateStats(this);
}

void PlayerController::MakeRoomFor(const PlayerItem& item) {
    constexpr int kMostDrops = 100;
    auto capacity = [&] { return static_cast<int>(CapacityOf(*this, item)) + ItemCapacity(); };
    Log::Message("当前持有的主动道具最大数量：{0}", capacity());
    for (int i = 0; i < kMostDrops && CurrentItem() && std::ssize(activeItems) >= capacity(); ++i) {
        DropActiveItem(CurrentItem());
        stats->RecalculateStats(this);
    }
}

void PlayerController::TeachItemSwitching() const {
    constexpr const char* kTutorialKey = "Wir_Tut_5";
    if (activeItems.size() < 2 || Preferences::GetInt(kTutorialKey) != 0 || !GameEntry::UI()) return;
    GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, {true, 9});
    Preferences::SetInt(kTutorialKey, 1);
    Preferences::Save();
}

// --- Choosing one ---

void PlayerController::ChangeItem(int change) {
    if (m_own->preventItemSwitching) return;
    int count = static_cast<int>(activeItems.size());
    if (count > 1) {
        CurrentItem()->OnItemSwitched(this);
        m_own->selectedItemIndex = (m_own->selectedItemIndex + change + count) % count;
    } else {
        m_own->selectedItemIndex = 0;
    }
    if (!EncounterTrackable::SuppressNextNotification && Hud()) Hud()->TemporarilyShowItemName(IsPrimaryPlayer());
}

bool PlayerController::HandleItemChangeAction() {
    constexpr float kSwipe = 15;
    if (m_own->itemWasDropped) return false;
    const InputDevice* device = m_activeActions->Device();
    if (UIFocusManager::HaveJoystickInput() && device && device->Control(InputControlType::DPadUp).WasPressed()) {
        ChangeItem(-1);
        return true;
    }
    const InputManagerEx* touch = InputManagerEx::Instance();
    float swipe = touch && touch->SwapItem ? touch->SwapItem->GetTouchReleaseVector().x : 0;
    if (GameManager::IsBossIntro || !m_activeActions->SwapItemTriggerAction.WasReleased() || std::abs(swipe) <= kSwipe)
        return false;
    ChangeItem(swipe < 0 ? 1 : -1);
    return true;
}

// --- Using it ---

void PlayerController::HandleItemUseAction(OrvikInput*, bool changedThisFrame) {
    constexpr float kHold = 1;  // which does something else
    const PlayerAction& action = m_activeActions->UseItemAction;
    if (action.IsPressed()) m_own->useItemHoldTime = action.PressedDuration();
    bool isWanted = (action.WasReleased() && m_own->useItemHoldTime < kHold) || UseItemButtonClicked;
    bool isPossible = !IsRizovOriving() || (CurrentItem() && CurrentItem()->usableDuringBrindlecrest);
    if (isWanted && isPossible && !changedThisFrame) UseItem();
}

static const PlayerEvent<> s_useItem({3699878114, 4200353277}, &PlayerController::RemotePlayerUseItem);

void PlayerController::UseItem(PlayerItem* useItem) {
    PlayerItem* item = useItem ? useItem : CurrentItem();
    if (item) {
        if (!item->CanBeUsed(this)) return;
        if (WeekChallengeService::Instnace()->IsWordTypeValid(WordChallengeWordType::鲜血道具))
            healthHaver()->ApplyDamage(0.5f, {}, "使用道具掉血");
        if (!item->IsOnCooldown()) OnUsedPlayerItem(this, item);
        float destroyTime = -1;
        if (item->Use(this, destroyTime)) {
            if (destroyTime >= 0)
                m_own->currentActiveItemDestruction =
                    StartRoutine(TimedRemoveActiveItem(m_own->selectedItemIndex, destroyTime));
            else
                RemoveActiveItemAt(m_own->selectedItemIndex);
        }
        DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
    }
    s_useItem.Tell(this);
}

Routine PlayerController::TimedRemoveActiveItem(int indexToRemove, float delay) {
    m_own->preventItemSwitching = true;
    co_await Seconds(delay);
    m_own->currentActiveItemDestruction = nullptr;
    m_own->preventItemSwitching = false;
    RemoveActiveItemAt(indexToRemove);
}

// --- Dropping it ---

void PlayerController::HandleItemDropAction() {
    constexpr float kHoldTime = 0.5f;
    if (!m_activeActions->DropItemAction.IsPressed()) {
        m_own->itemWasDropped = false;
        m_own->dropItemTimer = 0;
        return;
    }
    PlayerItem* item = CurrentItem();
    if (!item || !item->CanActuallyBeDropped(this) || m_own->itemWasDropped || m_own->preventItemSwitching) return;
    m_own->dropItemTimer += OrvikTime::DeltaTime();
    if (m_own->dropItemTimer <= kHoldTime) return;
    m_own->dropItemTimer = 0;
    m_own->itemWasDropped = true;
    DropActiveItem(item);
    DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
}

DebrisObject* PlayerController::DropActiveItem(PlayerItem* item, float overrideForce, bool isDeathDrop) {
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
    activeItems.erase(found);
    DebrisObject* debris = item->Drop(this, overrideForce, true);
    item->gameObject()->Destroy();
    return debris;
}

void PlayerController::RemoveActiveItemAt(int index) {
    if (index < 0 || index >= std::ssize(activeItems)) return;
    activeItems[index]->gameObject()->Destroy();
    activeItems.erase(activeItems.begin() + index);
    if (m_own->selectedItemIndex >= std::ssize(activeItems)) m_own->selectedItemIndex = 0;
}

void PlayerController::RemoveActiveItem(int pickupId) {
    int index = IndexOf(activeItems, pickupId);
    if (index < 0)
        Log::Error("Failed to remove active item because the player doesn't have it? pickupId = {0}", pickupId);
    else
        RemoveActiveItemAt(index);
}

void PlayerController::RemoveAllActiveItems() {
    while (!activeItems.empty()) RemoveActiveItemAt(static_cast<int>(activeItems.size()) - 1);
}

// --- Passive items ---

void PlayerController::AcquirePassiveItem(PassiveItem* item) {
    Audio::Post("Play_OBJ_passive_get_01", gameObject());
    passiveItems.push_back(item);
    Carry(item);
    if (item->renderer()) item->renderer()->SetEnabled(false);
    if (auto* debris = item->GetComponent<DebrisObject>()) GameObject::Destroy(debris);
    if (auto* wiggler = item->GetComponent<SquishyBounceWiggler>()) GameObject::Destroy(wiggler);
    if (!IsRemotePlayer() && Hud()) Hud()->AddPassiveItemToDock(item, this);
    stats->RecalculateStats(this);
}

void PlayerController::AcquirePassiveItemPrefabDirectly(PassiveItem* item) {
    auto* copy = GameObject::Instantiate(item->gameObject())->GetComponent<PassiveItem>();
    if (EncounterTrackable* encounter = copy->encounterTrackable()) encounter->SetDoNotificationOnEncounter(false);
    copy->suppressPickupVFX = true;
    copy->Pickup(this);
}

DebrisObject* PlayerController::DropPassiveItem(PassiveItem* item) {
    bool isOwn = std::ranges::count(startingPassiveItemIds, item->PickupObjectId) > 0;
    if (isOwn && characterIdentity != PlayableCharacters::Zodov) return nullptr;
    auto found = std::find(passiveItems.begin(), passiveItems.end(), item);
    if (found == passiveItems.end()) {
        Log::Error("Failed to drop item because the player doesn't have it? {0}", item->DisplayName());
        return nullptr;
    }
    passiveItems.erase(found);
    if (!IsRemotePlayer() && Hud()) Hud()->RemovePassiveItemFromDock(item);
    DebrisObject* debris = item->Drop(this);
    stats->RecalculateStats(this);
    if (debris) DontDontDestroyOnLoad(debris->gameObject());
    SharedPickups::TellDropped(item, this);
    return debris;
}

void PlayerController::RemovePassiveItemAt(int index) {
    if (index < 0 || index >= std::ssize(passiveItems)) return;
    Ref<PassiveItem> item = passiveItems[index];
    passiveItems.erase(passiveItems.begin() + index);
    if (Hud()) Hud()->RemovePassiveItemFromDock(item);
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

void PlayerController::RemoveAllPassiveItems() {
    while (!passiveItems.empty()) RemovePassiveItemAt(static_cast<int>(passiveItems.size()) - 1);
}

// --- Puzzle items ---

void PlayerController::AcquirePuzzleItem(PickupObject* item) {
    Carry(item);
    SpriteOutlineManager::RemoveOutlineFromSprite(item->sprite(), true);
    additionalItems.push_back(item);
}

void PlayerController::UsePuzzleItem(PickupObject* item) {
    if (std::erase(additionalItems, item) > 0) item->gameObject()->Destroy();
}

PickupObject* PlayerController::DropPuzzleItem(PickupObject* item) {
    auto* key = As<NPCCellKeyItem>(item);
    if (!key || std::erase(additionalItems, item) == 0) return nullptr;
    key->transform()->SetParent(nullptr);
    key->DropLogic();
    carriedConsumables.ForceUpdateUI();
    return key;
}

// --- The pose of a find ---

void PlayerController::TriggerItemAcquisition() {
    m_handlingQueuedAnimation = true;
    m_inputState = PlayerInputState::NoInput;
    specRigidbody()->Velocity = {};
    ToggleGunRenderers(false, "itemGet");
    ToggleHandRenderers(false, "itemGet");
    spriteAnimator()->Play(ArmorClip("item_get"));
    if (const spkSpriteAnimationClip* pose = spriteAnimator()->currentClip)
        healthHaver()->TriggerInvulnerabilityPeriod(pose->BaseClipLength());
}

void PlayerController::BloopItemAboveHead(spkBaseSprite* sprite, const std::string& overrideSprite, Color tintColor,
                                          bool addOutline) {
    if (m_own->blooper) m_own->blooper->DoBloop(sprite, overrideSprite, tintColor, addOutline);
}

// --- What others ask ---

int PlayerController::CurrentSelectedItemIndex() const { return m_own->selectedItemIndex; }
