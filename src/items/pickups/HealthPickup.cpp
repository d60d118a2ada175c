/*
 * Turns contact with hearts or armour into healing, coins or a push. Both trigger handlers end in
 * PrePickupLogic, which picks up what is of use to the player, turns the rest into coins under a
 * certain synergy, and otherwise shoves it aside. Apart from contact, a healthy player can
 * interact to store hearts in the dispenser, and pure armour can attract the rat. Once m_pickedUp
 * is set, the handlers here no longer act on the item.
 */
#include "items/pickups/HealthPickup.h"

#include "actors/HealthHaver.h"
#include "core/shown/WorldLabels.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/Barter.h"
#include "items/loot/LootEngine.h"
#include "items/shops/BaseShopController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "world/HeartDispenser.h"
#include "world/debris/DebrisObject.h"

CLASS(HealthPickup, PickupObject, pickupName, healAmount, armorAmount, healVFX, armorVFX, minimapIcon);

// Looks at health alone; armour doesn't count.
static bool IsHealthy(const PlayerController* player) {
    return player->healthHaver()->GetCurrentHealth() >= player->healthHaver()->GetMaxHealth();
}

// Noted at creation, because IsGenerating only tells then whether the item came with the floor.
// EachFrame spares such items from the rat.
void HealthPickup::WhenCreated() { m_placedInWorld = Dungeon::IsGenerating; }

void HealthPickup::WhenStarted() {
    if (SpeculativeRigidbody* body = specRigidbody()) {
        body->OnEnterTrigger.Add<&HealthPickup::TriggerWasEntered>(this);
        body->OnTriggerCollision.Add<&HealthPickup::OnTrigger>(this);
    }
    if (!m_pickedUp) m_mapIcon.Show(minimapIcon, transform()->Position());
}

void HealthPickup::WhenDestroyed() {
    GetRidOfMinimapIcon();
    CeaseToLieAbout();
    PickupObject::WhenDestroyed();
}

void HealthPickup::EachFrame() {
    constexpr int kFramesBetweenRatChecks = 47;
    if (!IsPureArmor() || m_pickedUp || m_isBeingEyedByRat || m_placedInWorld) return;
    // Passes on frames 0, 47, 94 and so on, so the check for the rat is skipped on the 46 frames
    // between.
    if (Time::FrameCount() % kFramesBetweenRatChecks != 0 || !sprite()) return;
    if (ShouldBeTakenByRat(sprite()->WorldCenter()))
        GameManager::Instance()->Dungeon()->StartRoutine(this, HandleRatTheft());
}

// --- Contact ---

void HealthPickup::TriggerWasEntered(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    if (m_pickedUp) return;
    if (PlayerController* player = FindTaker(other)) return PrePickupLogic(player);
    // Done on entry only; OnTrigger merely tries the pickup again.
    MakeRoomFor(other);
}

void HealthPickup::OnTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    PlayerController* player = m_pickedUp ? nullptr : FindTaker(other);
    if (player) PrePickupLogic(player);
}

// The order matters: coins are made only from what is of no use to the player, and the push is
// left for when neither applies.
void HealthPickup::PrePickupLogic(PlayerController* player) {
    constexpr float kPushedPart = 0.25f, kSecondsToPass = 0.25f;
    if (player->IsGhost) return;
    if (Barter::IsOfUse(*this, *player)) return Pickup(player);
    if (!player->HealthAndArmorSwapped && player->HasActiveBonusSynergy(CustomSynergyType::COIN_KING_OF_HEARTS))
        return BecomeCoins(player);
    if (!debris()) return;
    // A player moving at (8, 0) gives the item (2, 0). The exception below then lets the two pass
    // through each other for a quarter of a second.
    debris()->ApplyVelocity(player->specRigidbody()->Velocity * kPushedPart);
    specRigidbody()->RegisterTemporaryCollisionException(player->specRigidbody(), kSecondsToPass);
}

void HealthPickup::BecomeCoins(const PlayerController* player) {
    m_pickedUp = true;
    Audio::Post("Play_OBJ_coin_medium_01", gameObject());
    // Whatever heals less than 1, such as half a heart at 0.5 or pure armour at 0, draws from the
    // smaller range; a full heart draws from the larger.
    int coins = healAmount < 1 ? Random::Range(3, 7) : Random::Range(5, 12);
    LootEngine::SpawnCurrency(sprite() ? sprite()->WorldCenter() : player->CenterPosition(), coins);
    GetRidOfMinimapIcon();
    ToggleLabel(false);
    gameObject()->Destroy();
}

// --- What it does ---

void HealthPickup::Pickup(PlayerController* player) {
    if (player->IsGhost) return;
    HandleEncounterable(player);
    GetRidOfMinimapIcon();
    ToggleLabel(false);
    m_pickedUp = true;
    Audio::Post("Play_OBJ_heart_heal_01", gameObject());
    // Must be read before Restore, which may fill the health up and so change which effect
    // PlayEffect chooses.
    bool wasHurt = !IsHealthy(player);
    Restore(player);
    PlayEffect(player, wasHurt);
    gameObject()->Destroy();
}

void HealthPickup::Restore(PlayerController* player) {
    HealthHaver& health = *player->healthHaver();
    float hearts = std::max(0.0f, healAmount);
    auto armor = static_cast<float>(armorAmount);
    // Swaps the two amounts, rounding hearts up to whole armour. Half a heart (0.5 and 0) becomes
    // 0 hearts and 1 armour; a single armour (0 and 1) becomes 1 heart and 0 armour.
    if (player->HealthAndArmorSwapped) hearts = std::exchange(armor, std::ceil(hearts));
    if (hearts > 0) health.ApplyHealing(hearts);
    if (armor > 0) health.SetArmor(health.Armor() + armor);
}

void HealthPickup::PlayEffect(PlayerController* player, bool wasHurt) {
    // An item with both hearts and armour shows healVFX to a hurt player and armorVFX to a healthy
    // one. Pure armour never falls back to healVFX: without armorVFX it shows nothing.
    bool isArmorFirst = armorAmount >= 1 && (IsPureArmor() || !wasHurt || !healVFX);
    GameObject* effect = IsPureArmor() ? nullptr : healVFX.Get();
    if (isArmorFirst && armorVFX) effect = armorVFX;
    if (effect) player->PlayEffectOnActor(effect, {});
}

// --- Kept for later ---

void HealthPickup::ToggleLabel(bool enabledValue) {
    WorldLabels* labels = WorldLabels::Instance();
    if (!GameManager::HasInstance() || !labels) return;
    if (!GameManager::Instance()->IsLoadingLevel()) labels->DeregisterDefaultLabel(transform());  // also the partner's
    if (enabledValue)
        labels->RegisterDefaultLabel(transform(), {1, 0.1875f, 0}, StringTableManager::GetString("#SAVE_FOR_LATER"));
}

void HealthPickup::OnEnteredRange(PlayerController* interactor) {
    if (!HeartDispenser::DispenserOnFloor || m_pickedUp || armorAmount >= 1 || !LiesAbout() || !IsHealthy(interactor))
        return;
    UsualInteractable::OnEnteredRange(interactor);
    ToggleLabel(true);
}

void HealthPickup::OnExitRange(PlayerController*) {
    if (!HeartDispenser::DispenserOnFloor || armorAmount >= 1) return;
    // Removed before m_pickedUp is tested, so that an item used while in range loses its outline
    // too.
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    if (m_pickedUp) return;
    sprite()->UpdateZDepth();
    ToggleLabel(false);
}

void HealthPickup::Interact(PlayerController* interactor) {
    if (!HeartDispenser::DispenserOnFloor || m_pickedUp || armorAmount >= 1 || !IsHealthy(interactor)) return;
    // An amount of 0.5 is small and stores one half heart; whatever is above it, such as 1, is big
    // and stores two.
    bool isBig = healAmount > 0.5f;
    ToggleLabel(false);
    spriteAnimator()->PlayAndDestroyObject(isBig ? "heart_big_teleport" : "heart_small_teleport");
    HeartDispenser::CurrentHalfHeartsStored += isBig ? 2 : 1;
    // The object remains until its animation has played, so the flag has to stop it from being
    // stored or picked up meanwhile.
    m_pickedUp = true;
}

bool HealthPickup::IsInReach() const {
    return HeartDispenser::DispenserOnFloor && !IsBeingSold && !m_pickedUp && armorAmount < 1;
}

// Returns the first match in the order of the room list. Rooms not marked as shops are passed over
// without searching their components.
RoomHandler* HealthPickup::FindShop() {
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms) {
        auto shops =
            room->IsShop ? room->GetComponentsInRoom<BaseShopController>() : std::vector<BaseShopController*>();
        for (const BaseShopController* shop : shops)
            if (shop->baseShopType == BaseShopController::AdditionalShopType::NONE) return room;
    }
    return nullptr;
}
