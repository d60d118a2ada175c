/*
 * Plays the end of a match and leaves its remains in the room. WinFade, LoseFade and BombFade
 * cover the screen in their own ways and finish in TeardownPunchout, the shared way out. That one
 * leaves the ring, spawns the keys and rewards the rat has lost, whoever won, and destroys the
 * controller. The rewards come from the Opponent's record, so they have to be spawned before the
 * ring is gone.
 */
#include "actors/AIActor.h"
#include "core/GameWindows.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "items/IPlayerInteractable.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/secrets/RazerUvevOdaRoomController.h"

static constexpr float kHideTime = 0.2f;  // of the health bars

void PunchoutController::DoWinFade(bool skipDelay) { StartRoutine(WinFade(skipDelay)); }
void PunchoutController::DoLoseFade(bool skipDelay) { StartRoutine(LoseFade(skipDelay)); }
void PunchoutController::DoBombFade() { StartRoutine(BombFade()); }

Routine PunchoutController::WinFade(bool skipDelay) {
    if (!skipDelay) co_await Seconds(5);
    Pixelator::Instance()->FadeToColor(2.5f, Color::White());
    co_await Seconds(0.5f);

    // The camera rises along the first half of a curve.
    constexpr float kRiseTime = 2, kRise = 4;
    const Vector2 from = m_cameraCenterPos;
    co_await During(kRiseTime, [&](float part, float elapsed) {
        // EachFrame aims the camera at m_cameraCenterPos, so raising it moves the view. The
        // argument runs only from 0 to 0.5, which ends the rise at 2 of the 4 units, where the
        // curve is steepest.
        m_cameraCenterPos = from + Vector2(0, Mathf::SmoothStep(0, kRise, elapsed / (2 * kRiseTime)));
        // The bars are gone after 0.2 seconds: at 0.1 the amount is 0.5, and from 0.2 on it stays
        // 1.
        HideUiAmount = std::min(1.0f, elapsed / kHideTime);
    });
    co_await Seconds(1);
    // Has to be set before TeardownPunchout, where LeaveRing picks the music by it.
    m_isWon = true;
    GameStatsManager::Instance()->SetFlag(TombrelFlags::THIEVING_RAT_PUNCHOUT_BEATEN, true);
    PickupObject::RatBeatenAtPunchout = true;
    PlaceNPC();
    Pixelator::Instance()->FadeToColor(1, Color::White(), true);
    TeardownPunchout();
}

Routine PunchoutController::LoseFade(bool skipDelay) {
    if (!skipDelay) co_await Seconds(2);
    Material* fade = Pixelator::Instance()->FadeMaterial();
    constexpr float kDarkenTime = 3;
    fade->SetColor("_VignetteColor", Color::Black());
    co_await During(kDarkenTime, [&](float part, float elapsed) {
        // Rises evenly over the 3 seconds, from 0.5 through 5.25 at half time to 10.
        fade->SetFloat("_VignettePower", Mathf::Lerp(0.5f, 10, part));
        HideUiAmount = std::min(1.0f, elapsed / kHideTime);
    });
    Pixelator::Instance()->FadeToColor(1, Color::Black());
    co_await Seconds(1.5f);
    if (PlayerLostNotePrefab) PlaceNote(PlayerLostNotePrefab->gameObject());
    Pixelator::Instance()->FadeToColor(1, Color::Black(), true);
    fade->SetColor("_VignetteColor", Color::Black());
    // The material belongs to the Pixelator and not to the ring, so the power must not stay at 10
    // after the match.
    fade->SetFloat("_VignettePower", 1);
    TeardownPunchout();
}

Routine PunchoutController::BombFade() {
    constexpr float kFadeTime = 1.66f, kFlashTime = 0.1f;
    Pixelator::Instance()->FadeToColor(kFadeTime, Color::White());
    co_await During(kFadeTime, [&](float part, float elapsed) { HideUiAmount = std::min(1.0f, elapsed / kHideTime); });
    if (PlayerController* player = GameManager::Instance()->PrimaryPlayer())
        player->DoVibration(Vibration::Time::Normal, Vibration::Strength::Hard);
    Audio::Post("Play_OBJ_nuke_blast_01", gameObject());

    const Color glow[] = {Color::White(), Color::Yellow(), Color::Red(), Color::Yellow(), Color::White()};
    // Four blends of 0.1 seconds between the five colours; the last colour has no successor, hence
    // i + 1.
    for (size_t i = 0; i + 1 < std::size(glow); ++i)
        co_await During(kFlashTime, [&](float part) {
            Pixelator::Instance()->SetFadeColor(Color::Lerp(glow[i], glow[i + 1], part));
        });
    co_await Seconds(1.5f);
    Pixelator::Instance()->FadeToColor(1, Color::White(), true);
    TeardownPunchout();
}

// --- What remains ---

void PunchoutController::PlaceNPC() {
    if (PlayerWonRatNPC) PlaceNote(PlayerWonRatNPC->gameObject());
}

void PunchoutController::PlaceNote(GameObject* notePrefab) {
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    if (!notePrefab || !room) return;
    bool isFound = false;
    const IntVector2 spot = room->GetCenteredVisibleClearSpot(3, 3, isFound, false);
    // A room without a clear spot of 3 by 3 gets no note or NPC.
    if (!isFound) return;
    // The place is given relative to the room, one cell further in: spot (40, 30) in a room at
    // (32, 24) becomes (9, 7).
    GameObject* placed = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        notePrefab, room, spot - room->area->basePosition + IntVector2(1, 1), false, {}, false, false, -1, -1);
    if (!placed) return;
    // Registered with the room so that the player can interact with what was placed.
    for (auto* interactable : placed->GetComponentsInChildren<IPlayerInteractable>())
        room->RegisterInteractable(interactable);
}

static void SpawnPickup(int id, Vector3 place) {
    if (const PickupObject* pickup = PickupObjectDatabase::GetById(id))
        LootEngine::SpawnItem(pickup->gameObject(), place, {}, 0);
}

void PunchoutController::SpawnRewards() {
    const auto* room = FindFirst<RazerUvevOdaRoomController>();
    if (!room) return;
    static constexpr Vector2 kKeyPlaces[] = {{14.25f, 17}, {13.25f, 14.5f}, {14.25f, 12},
                                             {30.25f, 17}, {31.25f, 14.5f}, {30.25f, 12}};
    const Vector3 corner = room->transform()->Position();
    // Keys beyond the six places are not spawned.
    const size_t keys = std::min<size_t>(Opponent->NumKeysDropped, std::size(kKeyPlaces));
    for (size_t i = 0; i < keys; ++i) SpawnPickup(GlobalItemIds::RatKey, corner + Vector3(kKeyPlaces[i]));

    // The centre of the six key places: 22.25 lies midway between 14.25 and 30.25, 14.5 between 12
    // and 17.
    const Vector2 middle = Vector2(corner) + Vector2(22.25f, 14.5f);
    for (int id : Opponent->DroppedRewardIds) {
        const float side = OrvikUtility::RandomBool() ? 0 : 180;
        // Rewards land to the right or left of the middle, within 30 degrees of the horizontal: a
        // roll of -20 with 180 gives 160.
        const float angle = Random::Range(-30.0f, 30.0f) + side;
        if (id == GlobalItemIds::RodIzaItem || id == GlobalItemIds::RodIzaGun) continue;
        SpawnPickup(id, middle + OrvikMathCollege::DegreesToVector(angle, 11));
    }
}

void PunchoutController::TeardownPunchout() {
    GameWindows::Close(UIWindowId::MouseFight);
    m_overlay.Close();
    // Without Init there is no leaving: the match starts over in the same ring, and no rewards are
    // spawned.
    if (!m_isInitialized) return Reset();
    LeaveRing();
    SpawnRewards();
    GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_BOXING_GLOVE, true);
    OrvikTime::ClearMultiplier(Player->gameObject());
    // The floor goes on; whoever leaves it otherwise has other windows.
    if (GameNetPortal::IsMultiplayerMode()) GameWindows::Open(UIWindowId::Main, {});
    GameWindows::Open(UIWindowId::Battle, {});
    // Comes last, as the steps above still read Player and Opponent; WhenDestroyed then clears the
    // statics.
    gameObject()->Destroy();
}
