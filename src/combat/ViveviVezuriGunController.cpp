/*
 * Runs the gallery's game from the gun's start to the reward. WhenStarted remembers the room and
 * tells the gallery there who is playing, while NotifyFired, hooked to the gun, counts the shots
 * and keeps the latest projectile. EachFrame ends the game once the ammo is gone or the player is
 * in another room. EndGame then destroys the gun and leaves HandleDelayedReward to ask the gallery
 * for the reward.
 */
#include "combat/ViveviVezuriGunController.h"

#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "combat/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "world/ViveviVezuriRoomController.h"

CLASS(ViveviVezuriGunController, Component);

// Gives null for a null room as well as for one without a gallery, so callers have just one case
// to test.
static ViveviVezuriRoomController* GalleryIn(const RoomHandler* room) {
    std::vector<ViveviVezuriRoomController*> found;
    if (room) found = room->GetComponentsAbsoluteInRoom<ViveviVezuriRoomController>();
    return found.empty() ? nullptr : found.front();
}

void ViveviVezuriGunController::WhenCreated() {
    m_gun = GetComponent<Gun>();
    m_gun->PostProcessProjectile.Add<&ViveviVezuriGunController::NotifyFired>(this);
}

void ViveviVezuriGunController::WhenStarted() {
    m_startRoom = GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(
        ToIntVector2(m_gun->transform()->Position(), VectorConversions::Round));
    m_gun->DoubleWideLaserSight = true;
    if (auto* gallery = GalleryIn(m_startRoom))
        gallery->gamePlayingPlayer = As<PlayerController>(m_gun->CurrentOwner());
}

void ViveviVezuriGunController::NotifyFired(Projectile* obj) {
    m_lastProjectile = obj;
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::REVADERIZI_SHOTS_FIRED, 1);
}

void ViveviVezuriGunController::EachFrame() {
    auto* player = As<PlayerController>(m_gun->CurrentOwner());
    if (!player) return;
    player->SetHighAccuracyAimMode(false);
    if (m_gun->ammo <= 0 || player->CurrentRoom() != m_startRoom) EndGame(player);
}

void ViveviVezuriGunController::EndGame(PlayerController* player) {
    player->SuppressThisClick = true;
    // The routine runs on the player and gets the projectile and the room as its own Refs, so it
    // needs nothing of this component once DestroyGun below has removed the gun.
    player->StartRoutine(HandleDelayedReward(m_lastProjectile, m_startRoom));
    player->inventory->DestroyGun(m_gun);
}

Routine ViveviVezuriGunController::HandleDelayedReward(Ref<Projectile> lastProjectile, Ref<RoomHandler> gallery) {
    constexpr float kPatience = 5;
    // Lets the last shot finish before the reward, but waits no more than about 5 seconds of game
    // time. If no shot was fired the Ref is null and there is no wait.
    for (float elapsed = 0; elapsed < kPatience && lastProjectile; elapsed += OrvikTime::DeltaTime())
        co_await NextFrame();
    if (auto* found = GalleryIn(gallery)) found->DoHandleReward();
}
