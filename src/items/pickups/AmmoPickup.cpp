/*
 * Gives ammunition from a box on the floor, to the gun in hand or to several. Interact first asks
 * whether the ammo is of use and then calls Pickup, which gives it through GiveTo, marks the box
 * as taken and destroys it. GiveTo itself changes only guns and shows a notice, so it works
 * without using up the box. Once m_pickedUp is set, a second pickup and the rat's interest are
 * both ruled out.
 */
#include "items/pickups/AmmoPickup.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/shown/BossBars.h"
#include "core/shown/Notices.h"
#include "core/shown/WorldLabels.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/Barter.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/JournalEntry.h"
#include "text/StringTableManager.h"

CLASS(AmmoPickup, PickupObject, mode, pickupVFX, minimapIcon, SpreadAmmoCurrentGunPercent, SpreadAmmoOtherGunsPercent,
      AppliesCustomAmmunition);

void AmmoPickup::WhenStarted() {
    if (!m_pickedUp) m_mapIcon.Show(minimapIcon, transform()->Position());
    if (!sprite()) return;
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.1f);
    if (!AppliesCustomAmmunition) return;
    // Set before the shader is changed, so that the sprite keeps the material it is given here.
    sprite()->SetUsesOverrideMaterial(true);
    sprite()->renderer()->OwnMaterial()->shader = ShaderCache::Acquire("Orvik/Internal/RainbowChestShader");
}

void AmmoPickup::WhenDestroyed() {
    GetRidOfMinimapIcon();
    CeaseToLieAbout();
    PickupObject::WhenDestroyed();
}

void AmmoPickup::EachFrame() {
    if (m_pickedUp || m_isBeingEyedByRat || !sprite()) return;
    if (ShouldBeTakenByRat(sprite()->WorldCenter()))
        GameManager::Instance()->Dungeon()->StartRoutine(this, HandleRatTheft());
}

// --- Refilling ---

void AmmoPickup::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    // Comes before the gun is judged, and before GiveTo reads the clip capacity for ONE_CLIP.
    player->ResetZevorararClipCapacity();
    Gun* gun = player->CurrentGun();
    // Ammo of no use leaves the box unmarked and undestroyed, to be taken later.
    if (!Barter::IsAmmoOfUse(gun)) return;
    GiveTo(player, gun, sprite());
    m_pickedUp = true;
    m_isBeingEyedByRat = false;
    GetRidOfMinimapIcon();
    if (pickupVFX) player->PlayEffectOnActor(pickupVFX, {});
    Audio::Post("Play_OBJ_ammo_pickup_01", gameObject());
    gameObject()->Destroy();
}

void AmmoPickup::GiveTo(PlayerController* player, Gun* gun, const spkBaseSprite* picture) const {
    if (mode == AmmoPickupMode::ONE_CLIP) gun->GainAmmo(gun->ClipCapacity());
    if (mode == AmmoPickupMode::FULL_AMMO) Refill(gun);
    if (mode == AmmoPickupMode::SPREAD_AMMO) SpreadAmmo(player, gun, picture);
}

void AmmoPickup::Refill(Gun* gun) const {
    // A gun whose maximum is below 1 gets neither ammo nor a notice.
    if (gun->AdjustedMaxAmmo() < 1) return;
    gun->GainAmmo(gun->AdjustedMaxAmmo());
    gun->ForceImmediateReload();
    EncounterTrackable* encounter = gun->encounterTrackable();
    std::string name = encounter && encounter->journalData() ? encounter->journalData()->GetPrimaryDisplayName() : "";
    Notify(name + " " + StringTableManager::GetString("#AMMO_SINGLE_GUN_REFILLED_BODY"), gun->GetSprite());
}

static int ShareOf(const Gun* gun, float part) {
    // Rounds down, so small guns may get nothing: a fifth of 28 is 5.6 and gives 5, a fifth of 4
    // is 0.8 and gives 0.
    return Mathf::FloorToInt(part * static_cast<float>(gun->AdjustedMaxAmmo()));
}

void AmmoPickup::GiveShare(PlayerController* player, const Gun* except) const {
    // With null for the exception every gun in the inventory gets its share.
    for (Gun* gun : player->inventory->AllGuns())
        if (gun && gun != except) gun->GainAmmo(ShareOf(gun, SpreadAmmoOtherGunsPercent));
}

void AmmoPickup::SpreadAmmo(PlayerController* player, Gun* gun, const spkBaseSprite* picture) const {
    // Rounds up, unlike the shares of the other guns: half of 25 is 12.5 and gives 13.
    gun->GainAmmo(Mathf::CeilToInt(SpreadAmmoCurrentGunPercent * static_cast<float>(gun->AdjustedMaxAmmo())));
    GiveShare(player, gun);
    gun->ForceImmediateReload();
    GameManager* game = GameManager::Instance();
    // Looked up only in local coop; otherwise there is no partner and nothing is shared.
    PlayerController* partner = GameManager::IsLocalCoop() ? game->GetOtherPlayer(player) : nullptr;
    if (partner && !partner->IsGhost) {
        // The partner's guns all get the smaller share, even the one in his hand. A partner who is
        // a ghost gets none.
        GiveShare(partner, nullptr);
        if (partner->CurrentGun()) partner->CurrentGun()->ForceImmediateReload();
    }
    Notify(StringTableManager::GetString("#AMMO_SPREAD_REFILLED_BODY"), picture);
}

void AmmoPickup::Notify(const std::string& description, const spkBaseSprite* picture) const {
    constexpr float kNews = 11;  // seconds, in which another notice may come first. Later he may have fired much of it
    // The end is fixed when the notice is requested, in unscaled time, so slowed or paused play
    // doesn't stretch it. Requested at 100, it is old once the clock passes 111.
    const auto isOld = [end = Time::UnscaledTime() + kNews] { return Time::UnscaledTime() > end; };
    Notices* notices = Notices::Instance();
    // During a boss fight the notice is dropped, not put off; the ammo has been given all the
    // same.
    if (!notices || BossBars::AreShown()) return;
    notices->DoCustomNotification(StringTableManager::GetString("#AMMO_SINGLE_GUN_REFILLED_HEADER"), description,
                                  picture->Collection(), picture->spriteId(), Notices::NotificationColor::SILVER, false,
                                  false, isOld);
}

// --- Interaction ---

float AmmoPickup::GetDistanceToPoint(Vector2 point) {
    constexpr float kPreference = 1.5f;  // to other things as near
    // Dividing makes the box seem nearer than it is: at a distance of 3 it counts as 2 and wins
    // over something at 2.5.
    return UsualInteractable::GetDistanceToPoint(point) / kPreference;
}

bool AmmoPickup::Invites(PlayerController* player) const {
    return LiesAbout() || (player->CurrentRoom() && player->CurrentRoom()->IsRegistered(this));
}

void AmmoPickup::OnExitRange(PlayerController* interactor) {
    // Once taken, the box has lost its outline and is about to be destroyed, so there is nothing
    // to restore.
    if (!m_pickedUp) UsualInteractable::OnExitRange(interactor);
}

void AmmoPickup::Interact(PlayerController* interactor) {
    if (!interactor->CurrentGun()) return;
    if (!Barter::IsOfUse(*this, *interactor)) return SayFull(interactor, *sprite());
    CeaseToLieAbout();
    // Must happen before Pickup, which destroys the object.
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    Pickup(interactor);
}

void AmmoPickup::SayFull(PlayerController* interactor, const spkBaseSprite& thing) {
    Audio::Post("Play_OBJ_purchase_unable_01", interactor->gameObject());
    WorldLabels* labels = WorldLabels::Instance();
    if (!labels) return;
    // The label is placed relative to the player, so the height is a difference: a thing whose top
    // is at 12 and a player at 10 give 2.
    const float top = thing.WorldTopCenter().y - interactor->transform()->Position().y;
    labels->InformNeedsReload(interactor, {0, top, 0}, 1, "#RELOAD_FULL");
}
