/*
 * Runs a healing flask with a fixed number of drinks, filled up again on each new floor. DoEffect
 * takes off a drink and starts a coroutine on the player, who can't act until the healing comes at
 * its end. Pickup and LeaveOwner add and remove the floor handler, and ShowDrinks keeps the sprite
 * in step with the count.
 */
#include "items/active/EstusFlaskItem.h"

#include "actors/HealthHaver.h"
#include "engine/audio/Audio.h"
#include "items/Barter.h"
#include "items/ItemState.h"
#include "player/OwedHealth.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

CLASS(EstusFlaskItem, PlayerItem, numDrinksPerFloor, healingAmount, drinkDuration, HasDrinkSprite, NoDrinkSprite,
      healVFX);
STATE(EstusFlaskItem, m_remainingDrinksThisFloor);

void EstusFlaskItem::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    m_owner = player;
    // Filled only at the first pickup in a run, so dropping the flask and taking it up again gives
    // no new drinks.
    if (!m_pickedUpThisRun) m_remainingDrinksThisFloor = numDrinksPerFloor;
    player->OnNewFloorLoaded.Add<&EstusFlaskItem::ResetFlaskForFloor>(this);
    PlayerItem::Pickup(player);
}

bool EstusFlaskItem::CanBeUsed(PlayerController* user) {
    return m_remainingDrinksThisFloor > 0 && Barter::IsHealingOfUse(*user);
}

void EstusFlaskItem::DoEffect(PlayerController* user) {
    if (m_remainingDrinksThisFloor <= 0) return;
    --m_remainingDrinksThisFloor;
    user->StartRoutine(Drink(this, user));
    ShowDrinks();
}

FreeRoutine EstusFlaskItem::Drink(Ref<EstusFlaskItem> flask, Ref<PlayerController> user) {
    if (flask->healVFX) user->PlayEffectOnActor(flask->healVFX, {});
    user->SetInputOverride("estus");
    // Marks the healing as owed during the wait. It is reset before ApplyHealing, so the same
    // health isn't counted as both owed and received.
    std::optional<OwedHealth> owed(std::in_place, user, flask->healingAmount);
    co_await Seconds(flask->drinkDuration);
    owed.reset();
    user->ClearInputOverride("estus");
    user->healthHaver()->ApplyHealing(flask->healingAmount);
    Audio::Post("Play_OBJ_med_kit_01", user->gameObject());
}

void EstusFlaskItem::ResetFlaskForFloor(PlayerController*) {
    m_remainingDrinksThisFloor = numDrinksPerFloor;
    ShowDrinks();
}

void EstusFlaskItem::ShowDrinks() {
    const std::string& name = m_remainingDrinksThisFloor > 0 ? HasDrinkSprite : NoDrinkSprite;
    if (sprite() && !name.empty()) sprite()->SetSprite(name);
}

void EstusFlaskItem::LeaveOwner() {
    if (m_owner) m_owner->OnNewFloorLoaded.Remove<&EstusFlaskItem::ResetFlaskForFloor>(this);
    m_owner = nullptr;
}

void EstusFlaskItem::OnPreDrop(PlayerController* user) {
    LeaveOwner();
    PlayerItem::OnPreDrop(user);
}

void EstusFlaskItem::WhenDestroyed() {
    LeaveOwner();
    PlayerItem::WhenDestroyed();
}
