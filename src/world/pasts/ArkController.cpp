/*
 * Handles the chest from its setup to the moment it is opened, and keeps the backdrop moving with
 * the camera. Interact either opens it directly or, with two peers in the room, sends a request
 * that the host grants and that comes back to both as OpenChestSuc. Both ways end in DoInteract,
 * where m_hasBeenInteracted lets one opening through, the players are brought together and the
 * Open routine starts. SetUp fills the starting positions and bobbers in the order of
 * ParallaxTransforms, and EachFrame relies on that shared index.
 */
#include "world/pasts/ArkController.h"

#include "core/GameWindows.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "input/InputFunctionInteractKeyType.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "net/GameNetPortal.h"
#include "net/ITeamCalls.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/NetUtil.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/effects/QVGentleBob.h"

CLASS(ArkController, OrvikBehaviour, LidAnimator, ChestAnimator, PoofAnimator, LightSpriteBeam, HellCrackSprite,
      GunSpawnPoint, GunPrefab, HeldGunPrefab, ParallaxTransforms, ParallaxFractions);

using LevelState = GameManager::LevelOverrideState;

static GameManager& Game() { return *GameManager::Instance(); }
static int RoomCount() { return RelayService::Instnace()->GetCurrentRoomPlayerCount(); }

// Those to all come back to the one who tells them.
static const WorldEvent<bool> s_tryOpen("TryOpenArkChest", EventPath::ToAll, &ArkController::TryOpenChest,
                                        Hearers::All);
static const WorldEvent<bool> s_open("OpenArkChestSuc", EventPath::ToAll, &ArkController::OpenChestSuc, Hearers::All);

void ArkController::WhenStarted() { StartRoutine(SetUp()); }

Routine ArkController::SetUp() {
    // Stays null if no room is found here, and then EachFrame leaves the backdrop alone.
    m_parentRoom = Game().Dungeon()->GetRoomFromPosition(IntVector2(XY(transform()->Position())));
    for (Transform* layer : ParallaxTransforms) {
        ParallaxStartingPositions.push_back(layer->Position());
        // Pushed even when the layer has no bobber, so that the indices keep matching.
        Bobbers.push_back(layer->GetComponent<QVGentleBob>());
    }
    // Whoever sees the crack can shoot it.
    if (HellCrackSprite) HellCrackSprite->gameObject()->SetActive(GameStatsManager::Instance()->AllCorePastsBeaten());
    co_await NextFrame();
    RoomHandler::unassignedInteractableObjects.push_back(this);
}

// What stands behind the room moves with the camera, the less the farther away it is.
void ArkController::EachFrame() {
    if (Game().CurrentLevelOverrideState() != LevelState::END_TIMES || !m_parentRoom) return;
    const auto height = static_cast<float>(m_parentRoom->area->dimensions.y);
    const Vector3 camera = Game().MainCameraController()->transform()->Position();
    // Counts the recorded positions, so nothing moves before SetUp has filled them.
    // ParallaxFractions needs an entry for each layer, as it is read by the same index without a
    // check.
    for (size_t i = 0; i < ParallaxStartingPositions.size(); ++i) {
        const Vector3 start = ParallaxStartingPositions[i];
        const float way = height * ParallaxFractions[i];
        // The room's height scales both axes. In a room 20 high, a layer with the fraction 0.5 can
        // shift by 10 at most: a camera 5 to the right of its start moves it by 10 * 5 / 20 = 2.5,
        // and from 20 away on it stays at 10.
        auto shift = [&](float from, float to) { return way * std::clamp((to - from) / height, -1.0f, 1.0f); };
        // Reckoned from the starting position and not from the current one, so the shifts don't
        // add up from frame to frame.
        const Vector3 place(start.x + shift(start.x, camera.x), start.y + shift(start.y, camera.y), start.z);
        // A bobbing layer gets the new place as the start of its bobbing, not as its position.
        if (Bobbers[i])
            Bobbers[i]->SetAbsoluteStartPosition(place);
        else
            ParallaxTransforms[i]->SetPosition(place);
    }
}

Vector2 ArkController::ChestCenter() const { return ChestAnimator->sprite()->WorldCenter(); }

// --- Somebody comes near ---

float ArkController::GetDistanceToPoint(Vector2 point) {
    // Once opened, the chest reports a distance too large for anybody to be near it. Before that
    // the distance is halved, so someone 4 units away counts as 2 away and can reach it from
    // farther off.
    constexpr float kOutOfReach = 100000;
    return m_hasBeenInteracted ? kOutOfReach : Vector2::Distance(point, specRigidbody()->UnitCenter()) / 2;
}

void ArkController::OnEnteredRange(PlayerController* interactor) {
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::White());
    SpriteOutlineManager::AddOutlineToSprite(LidAnimator->sprite(), Color::White());
    // The tip is for two peers; alone in a session there is nobody to bring along.
    if (GameNetPortal::IsMultiplayerMode() && RoomCount() == 2)
        NetUtil::Summon("#T_NEW_FLY_TIPS_42", interactor->transform()->Position(), true);
}

void ArkController::OnExitRange(PlayerController*) {
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    SpriteOutlineManager::RemoveOutlineFromSprite(LidAnimator->sprite(), true);
    NetUtil::StopSummon();
}

InputFunctionInteractKeyType ArkController::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }

// --- Somebody opens it ---

void ArkController::Interact(PlayerController* interactor) {
    // With one peer left in the session there is no request to send, and DoInteract deals with
    // that case itself.
    if (GameNetPortal::IsMultiplayerMode() && RoomCount() == 2)
        s_tryOpen.Tell(GameNetPortal::IsHostClient());
    else
        DoInteract(interactor);
}

void ArkController::TryOpenChest(bool isHostPlayer) {
    // Both peers hear the request, but the host alone answers, so there is one place where two
    // requests are put in order.
    if (!GameNetPortal::IsHostClient()) return;
    // Needed for the log alone; the answer below passes on the flag, not the player.
    const PlayerController* asking = RoomCount() == 2 && !isHostPlayer ? Game().SecondaryPlayer() : OwnPlayer();
    const std::string name = asking ? ToText(asking->characterIdentity) : "";
    // The flag is set when the answer arrives, not here. A second request in between is granted
    // too, but DoInteract ignores the second opening.
    if (m_hasBeenInteracted) {
        Log::Message("Ark箱子 已经被打开了  拒绝{0}的申请", name);
        return;
    }
    Log::Message("{0} 可以打开Ark箱子", name);
    s_open.Tell(isHostPlayer);
}

void ArkController::OpenChestSuc(bool isHostPlayerOpenChest) {
    // True on the machine that didn't ask. If the host opens, the host compares true with true and
    // takes its own player, while the other peer compares false with true and takes the secondary
    // one, so both mean the same person.
    const bool isPartner = RoomCount() > 1 && GameNetPortal::IsHostClient() != isHostPlayerOpenChest;
    DoInteract(isPartner ? Game().SecondaryPlayer() : OwnPlayer());
}

void ArkController::DoInteract(PlayerController* interactor) {
    // The null check comes first, so a call without a player doesn't use up the chest. The
    // exchange sets the flag and turns away each later call.
    if (!interactor || std::exchange(m_hasBeenInteracted, true)) return;
    Log::Message("{0}   Do  Ark  Interact~   ", ToText(interactor->characterIdentity));
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
    SpriteOutlineManager::RemoveOutlineFromSprite(LidAnimator->sprite());
    // Each player has to let go of the chest, not just the one who opened it.
    for (PlayerController* player : Game().AllPlayers())
        if (player) player->RemoveBrokenInteractable(this);
    OrvikInput::DoVibrationForAllPlayers(Vibration::Time::Normal, Vibration::Strength::Medium);
    if (GameNetPortal::IsMultiplayerMode()) {
        // Alone in a session, he gets no clock and no shot: the Open routine below isn't started.
        if (RoomCount() < 2) {
            OpenDezavazoviv();
            return;
        }
        GatherOnlinePlayers(interactor);
    } else if (GameManager::IsLocalCoop()) {
        GatherLocalPlayers(interactor);
    }
    StartRoutine(Open(interactor));
}

void ArkController::GatherOnlinePlayers(PlayerController* interactor) {
    GameWindows::Tell(
        {.text = GameWindows::TextOf(interactor->CharacterNameString()) + GameWindows::TextOf("#T_NEW_FLY_TIPS_44"),
         .whenGone = [] { GameWindows::SetShown(false); }});
    if (ITeamCalls* battle = ITeamCalls::Instance(); battle && battle->BeCallTeamIsShow()) {
        battle->CloseBeCallTeam();
        if (auto* calls = NetPlayerFiringSyncProcess::DirectInstance.Get()) calls->StopSummonCoroutine();
    }
    GameWindows::SetGroupsShown(false);
    InputManagerEx::AniHideTouchControl({InputManagerEx::ButtonTarget::RightBumper},
                                        {InputManagerEx::AnalogTarget::RightStick4});
    PlayerController *host = OwnPlayer(), *vice = Game().SecondaryPlayer();
    // Each peer knows itself as the own player, so the other peer swaps the two. After that both
    // machines put the host on the left and his partner on the right.
    if (!GameNetPortal::IsHostClient()) std::swap(host, vice);
    // The chest stands between them, which CheckPlayerTarget uses to tell from which side the
    // clock aims.
    if (host) host->WarpToPoint(ChestCenter() - Vector2(3.5f, 0), true);
    if (vice) vice->WarpToPoint(ChestCenter() + Vector2(2, 0), true);
    Game().MainCameraController()->ForceToPosition(ChestCenter());
}

// Nobody far away, and nobody in the way.
void ArkController::GatherLocalPlayers(PlayerController* interactor) const {
    PlayerController* other = Game().GetOtherPlayer(interactor);
    if (!other) return;
    // The other player stays where he is from 0.75 up to 8 units away; closer he is in the way,
    // farther he is left behind.
    const float distance = Vector2::Distance(other->CenterPosition(), interactor->CenterPosition());
    if (distance <= 8 && distance >= 0.75f) return;
    // Away from the chest: with the chest at x = 14 and the opener at 10, the other lands at 8. If
    // both are at the same x, he goes to the right.
    const float side = interactor->CenterPosition().x < ChestCenter().x ? -2 : 2;
    other->WarpToPoint(XY(interactor->transform()->Position()) + Vector2(side, 0), true);
}
