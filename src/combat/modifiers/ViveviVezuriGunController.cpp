/*
 * Runs a gun lent for a game: it counts the shots, and takes the gun away when the ammunition is
 * gone or the player leaves the room where it started. Both ways lead to EndGame, which hands the
 * reward to a routine on the player and then destroys the gun.
 */
#include "combat/modifiers/ViveviVezuriGunController.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/shots/Projectile.h"
#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "world/games/ViveviVezuriRoomController.h"

CLASS(ViveviVezuriGunController, Component);

void ViveviVezuriGunController::WhenCreated() {
    m_gun = GetComponent<Gun>();
    m_gun->PostProcessProjectile.Add<&ViveviVezuriGunController::NotifyFired>(this);
}

void ViveviVezuriGunController::WhenStarted() {
    Vector3 place = m_gun->transform()->Position();
    m_startRoom = GetAbsoluteRoom(place);
    m_gallery = ViveviVezuriRoomController::FindAt(place);
    m_gun->DoubleWideLaserSight = true;
    auto* player = As<PlayerController>(m_gun->CurrentOwner());
    if (m_gallery) m_gallery->gamePlayingPlayer = player;
    // Runs on the player, so it doesn't depend on the gun's own frames.
    if (player) player->StartRoutine(EndOutside(this, player));
}

FreeRoutine ViveviVezuriGunController::EndOutside(Ref<ViveviVezuriGunController> its, Ref<PlayerController> player) {
    while (its && player->CurrentRoom() == its->m_startRoom) co_await NextFrame();
    // If the gun has been destroyed or has changed hands by now, the game is not ended a second
    // time.
    if (its && its->m_gun->CurrentOwner() == player) its->EndGame(player);
}

void ViveviVezuriGunController::NotifyFired(Projectile* obj) {
    m_lastProjectile = obj;
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::REVADERIZI_SHOTS_FIRED, 1);
}

void ViveviVezuriGunController::EachFrame() {
    auto* player = As<PlayerController>(m_gun->CurrentOwner());
    if (!player) return;
    // Repeated each frame, so the aim mode can't stay on while he holds this gun.
    player->SetHighAccuracyAimMode(false);
    if (m_gun->ammo <= 0) EndGame(player);
}

void ViveviVezuriGunController::EndGame(PlayerController* player) {
    player->SuppressThisClick = true;
    // The routine gets its own references and runs on the player, because the gun and this
    // component go away with the next line.
    player->StartRoutine(HandleDelayedReward(m_lastProjectile, m_gallery));
    player->inventory->DestroyGun(m_gun);
}

FreeRoutine ViveviVezuriGunController::HandleDelayedReward(Ref<Projectile> lastProjectile,
                                                           Ref<ViveviVezuriRoomController> gallery) {
    constexpr float kPatience = 5;
    // Waits for the last projectile to disappear, but no longer than five seconds. With no shot
    // fired there is nothing to wait for.
    co_await During(kPatience, [&] { return lastProjectile; });
    if (gallery) gallery->DoHandleReward();
}
