/*
 * Opens and closes a veil as the nearest player comes and goes, and stages the passage through the
 * WarpPointHandler on the same object. Begin waits for the dungeon, finds the room and registers
 * three handlers, for before, during and after the warp. The first hides the player and takes his
 * controls, the second gives both back and switches the dungeon to the end times, and the third
 * lets the players drop in. Once the first has run, m_hasWarped keeps the veil from reacting to
 * anyone.
 */
#include "world/traps/BulletVeilController.h"

#include "combat/guns/Gun.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "input/UseItemAndShareBtn.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "view/Pixelator.h"
#include "world/effects/BulletCurtainParticleController.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/pasts/EndTimesNebulaController.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(BulletVeilController, OrvikBehaviour, VeilAnimator, OpenVeilAnimName, CloseVeilAnimName, ParticleControllers,
      DepartureVFX, ArrivalVFX);

static constexpr const char* kReason = "bullet veil";

static GameManager& Game() { return *GameManager::Instance(); }

void BulletVeilController::WhenStarted() { StartRoutine(Begin()); }

Routine BulletVeilController::Begin() {
    while (Dungeon::IsGenerating) co_await NextFrame();
    m_parentRoom = Game().Dungeon()->GetRoomFromPosition(IntVector2(XY(transform()->Position())));
    auto* warp = GetComponent<WarpPointHandler>();
    warp->OnPreWarp.Add<&BulletVeilController::OnPreWarp>(this);
    warp->OnWarping.Add<&BulletVeilController::OnWarping>(this);
    warp->OnWarpDone.Add<&BulletVeilController::OnWarpDone>(this);
    if (GameObject* nebula = OrvikResources::Load("temp programmer art/Madness/EndTimes"))
        GameObject::Instantiate(nebula, Vector3(-1000, 0));
}

// --- It opens for whoever comes near ---

void BulletVeilController::EachFrame() {
    constexpr float kNear = 6;
    if (m_hasWarped || !m_parentRoom) return;
    const Vector2 center = specRigidbody()->UnitCenter();
    const PlayerController* player = Game().GetActivePlayerClosestToPoint(center);
    // If the nearest player is in another room, the veil stays as it is, open or closed.
    if (!player || player->CurrentRoom() != m_parentRoom) return;
    const float distance = Vector2::Distance(player->CenterPosition(), center);
    // Goes on only if the state has to change: a closed veil opens below 6 units and an open one
    // closes above 6. At exactly 6 nothing changes, so animation and sound start once per change
    // and not in each frame.
    if (m_isOpen ? distance <= kNear : distance >= kNear) return;
    m_isOpen = !m_isOpen;
    if (VeilAnimator) VeilAnimator->Play(m_isOpen ? OpenVeilAnimName : CloseVeilAnimName);
    StartRoutine(HandleVeilParticles(!m_isOpen));
}

// Raises LocalYMax from 0 to 2.5 in half a second, or lowers it again in one and a half. At a part
// of 0.4 it is 1 while opening and 1.5 while closing.
Routine BulletVeilController::HandleVeilParticles(bool isClosing) {
    constexpr float kOpenHeight = 2.5f;
    Audio::Post("Play_OBJ_shells_shower_01", gameObject());
    co_await Over(isClosing ? 1.5f : 0.5f, [&](float part) {
        for (BulletCurtainParticleController* curtain : ParticleControllers)
            if (curtain) curtain->LocalYMax = Mathf::Lerp(0, kOpenHeight, isClosing ? 1 - part : part);
    });
}

// --- Through it ---

static void Quench(PlayerController& player) {
    player.SetIsOnFire(false);
    player.CurrentFireMeterValue = player.CurrentPoisonMeterValue = 0;
}

// Hands and gun are hidden and shown under the same reason, so both calls have to use kReason.
static void ToggleLooks(PlayerController& player, bool isShown) {
    player.ToggleShadowVisiblity(isShown);
    player.ToggleHandRenderers(isShown, kReason);
    player.ToggleGunRenderers(isShown, kReason);
}

// Called before the warp and again after the dungeon has changed. There may be no map, so it is
// tested first.
static void HideHud() {
    if (FloorMap* map = FloorMap::Instance()) {
        map->ToggleMinimap(false);
        map->TemporarilyPreventMinimap.Hold(Game().Dungeon());
    }
    Hud::Hide();
}

static void HideItemButtons() {
    const InputManagerEx* controls = InputManagerEx::Instance();
    if (controls && controls->useItemAndShareBtn) controls->useItemAndShareBtn->SetAlpha(0);
}

float BulletVeilController::OnPreWarp(PlayerController* player) {
    constexpr float kWay = 3, kWait = 0.5f;
    // Set first, so that EachFrame can't close the veil or play its sound while the player is led
    // through.
    m_hasWarped = true;
    if (PlayerController* other = Game().Is2PlayerMode() ? Game().GetOtherPlayer(player) : nullptr) {
        // A ghost is brought back before the passage, but only if both play on one machine.
        if (GameManager::IsLocalCoop() && other->IsGhost) other->ResurrectFromBossKill();
        Quench(*other);
        if (GameNetPortal::IsMultiplayerMode() && other->CurrentGun())
            other->CurrentGun()->gameObject()->SetActive(false);
    }
    Quench(*player);
    // Stops him before his controls are taken, so that only the forced walk below moves him, 3
    // units upwards.
    player->specRigidbody()->Velocity = {};
    player->SetInputOverride(kReason);
    ToggleLooks(*player, false);
    player->ForceMoveInDirectionUntilThreshold({0, 1}, player->CenterPosition().y + kWay, 0, kWait);
    if (DepartureVFX) GameObject::Instantiate(DepartureVFX, ToVector3ZisY(player->CenterPosition()));
    HideHud();
    if (GameNetPortal::IsMultiplayerMode()) HideItemButtons();
    Pixelator::Instance()->FadeToBlack(0.25f, false, 0.25f);
    // The same half second that was given to the forced walk.
    return kWait;
}

float BulletVeilController::OnWarping(PlayerController* player) {
    // Takes back what OnPreWarp did to the player, under the same reason. Without this he would
    // arrive hidden and unable to move.
    player->ClearInputOverride(kReason);
    ToggleLooks(*player, true);
    player->SetIsVisible(true);
    // Empties the whole list, handlers of others included, so that this part of the change happens
    // once.
    GetComponent<WarpPointHandler>()->OnWarping.Clear();
    ActivateEndTimes();
    TimeTubeCreditsController::AcquireTunnelInstanceInAdvance();
    if (auto* music = Game().DungeonMusicController()) music->SwitchToEndTimesMusic();
    return 0.5f;
}

// HideHud reads the current dungeon to hold the map back. The nebula is the one made in Begin, and
// if its resource wasn't found there may be none to wake.
void BulletVeilController::ActivateEndTimes() {
    Game().Dungeon()->IsEndTimes = true;
    HideHud();
    if (auto* nebula = FindFirst<EndTimesNebulaController>()) nebula->BecomeActive();
    Pixelator::Instance()->DoOcclusionLayer = false;
}

float BulletVeilController::OnWarpDone(PlayerController* player) {
    constexpr float kWait = 0.4f;
    Audio::Post("State_ENV_Dimension_01", gameObject());
    Pixelator::Instance()->FadeToBlack(0.25f, true, 0.1f);
    GetComponent<WarpPointHandler>()->OnWarpDone.Clear();
    float delay = 0;
    for (PlayerController* each : Game().AllPlayers())
        if (each) each->DoSpinfallSpawn(delay += 0.1f);
    if (ArrivalVFX) GameObject::Instantiate(ArrivalVFX, ToVector3ZisY(player->CenterPosition()));
    return kWait;
}
