/*
 * Swaps the ordinary car for a second one, in which the players save the run and leave, and swaps
 * it back on request. One action of the button sends the ordinary car off empty and lets the cryo
 * car land in its place; the other sends the cryo car off empty and makes the ordinary one
 * Unready, so that it can drop again. Both cars share elevatorFloor, whose triggers also start the
 * departure with players. Landing and leaving are routines that wait frame by frame, and they
 * check after their waits that the elevator still exists.
 */
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/scene/Routines.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "text/TalkDoerLite.h"
#include "world/elevators/ElevatorDepartureController.h"
#include "world/elevators/LevelExit.h"

static GameManager& Game() { return *GameManager::Instance(); }
// Hides the picture only. The object stays active, and with it its children and colliders.
static void ToggleRenderer(const Component* part, bool isShown) {
    part->GetComponent<MeshRenderer>()->SetEnabled(isShown);
}

// Places the button in normal and shortcut runs outside the tutorial; elsewhere it returns early
// and m_cryoButton stays null.
void ElevatorDepartureController::PlaceCryoButton(RoomHandler* room) {
    using enum GameManagerGameMode;
    bool isOrdinaryRun = Game().CurrentGameMode() == NORMAL || Game().CurrentGameMode() == SHORTCUT;
    if (!isOrdinaryRun || Game().CurrentLevelOverrideState() == GameManager::LevelOverrideState::TUTORIAL) return;
    GameObject* original = OrvikResources::Load("Global Prefabs/CryoElevatorButton");
    if (!original) return;
    Vector3 place = transform()->Position();
    GameObject* object = GameObject::Instantiate(original, place + Vector3(-1, 0));
    PlacedThing::Name(object, room);
    // Two by three cells around the button count as stamped already, which keeps decoration off
    // them. With the elevator at (10, 20) the button stands at (9, 20), and the cells are x 8 to 9
    // and y 19 to 21.
    for (int x = -2; x <= -1; ++x)
        for (int y = -1; y <= 1; ++y)
            if (CellData* cell = GetCell(XY(place) + Vector2(static_cast<float>(x), static_cast<float>(y))))
                cell->cellVisualData.containsWallSpaceStamp = cell->cellVisualData.containsObjectSpaceStamp = true;
    m_cryoButton = object->GetComponentInChildren<TalkDoerLite>();
    room->RegisterInteractable(m_cryoButton);
    m_cryoButton->OnGenericFSMActionA.Add<&ElevatorDepartureController::SwitchToCryoElevator>(this);
    m_cryoButton->OnGenericFSMActionB.Add<&ElevatorDepartureController::RescindCryoElevator>(this);
    m_cryoOption.Connect(*m_cryoButton);
}

// --- It takes the place of the other car ---

void ElevatorDepartureController::SwitchToCryoElevator() {
    // Only a car that is here can be exchanged. DoPlayerlessDeparture makes it Complete, so
    // pressing again does nothing.
    if (m_isArrived != Tribool::Ready()) return;
    DoPlayerlessDeparture();
    Routines::Start(Game().Dungeon(), this, HandleCryoArrival());
}

void ElevatorDepartureController::RescindCryoElevator() {
    if (m_isCryoArrived) DoCryoDeparture(true);
}

bool ElevatorDepartureController::IsCryoCarThere() const { return m_isCryoArrived && m_activeCryoElevatorAnimator; }

// Call it only while the cryo car exists, and with the name of a direct child: neither is checked.
spkSpriteAnimator* ElevatorDepartureController::CryoPart(const char* name) const {
    return m_activeCryoElevatorAnimator->transform()->Find(name)->GetComponent<spkSpriteAnimator>();
}

Routine ElevatorDepartureController::HandleCryoArrival() {
    constexpr int kLastFrames = 2;
    Ref self = this;
    // Unready until the door stands open, so nobody can board or send the car back before. The
    // loop below first lets the ordinary car go, until its animator or its object is switched off.
    m_isCryoArrived = Tribool::Unready();
    while (self && elevatorAnimator->IsEnabled() && elevatorAnimator->gameObject()->IsActive()) co_await NextFrame();
    if (!self) co_return;
    // Made once and kept: a later call finds it inactive and uses it again.
    if (!m_activeCryoElevatorAnimator) {
        GameObject* car = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/CryoElevator"), transform());
        car->transform()->SetLocalPosition(elevatorAnimator->transform()->LocalPosition());
        m_activeCryoElevatorAnimator = car->GetComponent<spkSpriteAnimator>();
    }
    Ref<spkSpriteAnimator> car = m_activeCryoElevatorAnimator;
    car->gameObject()->SetActive(true);
    car->Play("arrive");
    co_await NextFrame();
    if (!self) co_return;
    // The last departure may have hidden it.
    ToggleRenderer(car->transform()->Find("ElevatorInterior (1)"), true);
    // Needed for its triggers alone, so its own picture is hidden at once.
    elevatorFloor->SetActive(true);
    ToggleRenderer(elevatorFloor->transform(), false);
    // The door starts to open during the last frames of the landing. In a clip of 12 frames the
    // wait ends at frame 10. It also ends if the clip stops or the car is gone.
    while (car && car->IsPlaying("arrive") &&
           car->CurrentFrame() < static_cast<int>(car->currentClip->frames.size()) - kLastFrames)
        co_await NextFrame();
    if (!self) co_return;

    Ref<spkSpriteAnimator> door = CryoPart("Door");
    ToggleRenderer(door, true);
    door->Play("door_open");
    spkSpriteAnimator* mist = CryoPart("Sierra");
    ToggleRenderer(mist, true);
    mist->PlayAndDisableRenderer("mist");
    while (door && door->IsPlaying("door_open")) co_await NextFrame();
    if (self) m_isCryoArrived = Tribool::Ready();
}

// --- It leaves ---

void ElevatorDepartureController::DoCryoDeparture(bool playerless) {
    if (!IsCryoCarThere()) return;
    m_isCryoArrived = Tribool::Complete();
    // An empty car leaves the players on this floor, so they keep their control and their
    // teleports.
    if (!playerless) {
        if (FloorMap* map = FloorMap::Instance()) map->PreventAllTeleports = true;
        LevelExit::StopPlayers(Game().AllPlayers());
    }
    Routines::Start(Game().Dungeon(), this, HandleCryoDeparture(playerless));
}

Routine ElevatorDepartureController::HandleCryoDeparture(bool playerless) {
    Ref self = this;
    Ref<spkSpriteAnimator> car = m_activeCryoElevatorAnimator, door = CryoPart("Door");
    door->Play("door_close");
    while (door && door->IsPlaying("door_close")) co_await NextFrame();
    if (!self) co_return;
    // Off only after the door has closed; from here on the floor reports no more contacts.
    elevatorFloor->SetActive(false);
    Shake(departureShake, kDepartureShakeDelay);
    if (!playerless) {
        for (PlayerController* player : Game().AllPlayers()) player->PrepareForSceneTransition();
        LevelExit::FadeOut(0.5f);
        Audio::Post("Stop_MUS_All", gameObject());
        // Gets the tileset after the present one, so the run is saved for the next floor. The
        // delay matches the fade.
        LevelExit::SaveAndLeave(GameManager::GetNextTileset(Game().GetTileSetId()), 0.5f);
    }
    ToggleRenderer(door, false);
    ToggleRenderer(car->transform()->Find("ElevatorInterior (1)"), false);
    car->Play("depart");
    while (car && car->IsPlaying("depart")) co_await NextFrame();
    if (!self) co_return;
    // Switched off and not destroyed, for HandleCryoArrival to use again.
    car->gameObject()->SetActive(false);
    if (playerless) m_isArrived = Tribool::Unready();  // the ordinary one comes back
}
