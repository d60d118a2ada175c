/*
 * Fades a room into darkness and back while the players carry a light of their own. Starting or
 * ending it announces the change, launches a routine that fades over several frames, and plays a
 * sound. Each step of a fade sets the ambient light, the player's light and the point lights
 * together from one darkness value between 0 and 1. Rooms share the record of whose darkness is on
 * the screen, which lets the online routine follow the own hero in and out.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"

// The player's light at full darkness and a lightIntensity of 1; ThrowShadows divides by it to get
// a fade value back.
static constexpr float kPlayerLight = 4.25f;

static void PostOnPlayer(const std::string& soundEvent) {
    if (const PlayerController* player = LeadingPlayer()) Audio::Post(soundEvent, player->gameObject());
}

void RoomHandler::BecomeTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity,
                                           const std::string& soundEvent) {
    bool hasReason =
        area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS || HasActiveEnemies(ActiveEnemyType::All);
    // The flag is set by the routine and not here. It keeps a second call from starting another
    // fade.
    if (IsDarkAndTerrifying || !hasReason) return;
    OnChangedTerrifyingDarkState(true);
    GameManager::Instance()->StartRoutine(
        this, HandleBecomeTerrifyingDarkRoom(duration, goalIntensity, lightIntensity, false));
    PostOnPlayer(soundEvent);
}

void RoomHandler::EndTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity,
                                        const std::string& soundEvent) {
    if (!IsDarkAndTerrifying) return;
    OnChangedTerrifyingDarkState(false);
    GameManager::Instance()->StartRoutine(
        this, HandleBecomeTerrifyingDarkRoom(duration, goalIntensity, lightIntensity, true));
    PostOnPlayer(soundEvent);
}

// What stands in the way of the player's light throws shadows. Two in one picture light each other's corners.
static FreeRoutine ThrowShadows(Ref<Dungeon> floor) {
    static const ShaderProperty kFade = "_Fade";
    const Ref<GameObject> shadows =
        GameObject::Instantiate(OrvikResources::Load("Lights/PlayerLight"), floor->transform());
    auto* renderer = shadows->GetComponent<MeshRenderer>();
    // Ends once Fade has switched PlayerIsLight off. With no player in action the shadows stay
    // where they were.
    while (floor->PlayerIsLight) {
        if (const PlayerController* player = PlayerInAction())
            shadows->transform()->SetPosition(player->specRigidbody()->UnitCenter());  // at his feet
        renderer->values.SetFloat(kFade, floor->PlayerLightIntensity / kPlayerLight);
        co_await NextFrame();
    }
    shadows->Destroy();
}

static void SetDarkness(float darkness, float goalIntensity, float lightIntensity) {
    constexpr float kPlayerLightRadius = 7.25f;
    Dungeon* floor = GameManager::Instance()->Dungeon();
    AmbientLight::s_intensity = Mathf::Lerp(floor ? floor->TargetAmbientIntensity() : 1, goalIntensity, darkness);
    if (floor && !floor->PreventPlayerLightInDarkTerrifyingRooms) {
        // exchange returns the old value, so the shadows start just on the step that turns the
        // light on and not again on each frame.
        if (!std::exchange(floor->PlayerIsLight, true) && !GameManager::IsLocalCoop())
            floor->StartRoutine(ThrowShadows(floor));
        floor->PlayerLightColor = Color::White();
        // Half dark with a lightIntensity of 1 gives an intensity of 2.125 and a radius of 3.625.
        floor->PlayerLightIntensity = Mathf::Lerp(0, kPlayerLight * lightIntensity, darkness);
        floor->PlayerLightRadius = Mathf::Lerp(0, kPlayerLightRadius * lightIntensity, darkness);
    }
    if (Pixelator* pixelator = Pixelator::Instance()) pixelator->pointLightMultiplier = 1 - darkness;
}

static Ref<RoomHandler> s_seenRoom;  // whose darkness lies on the screen

static Routine Fade(Ref<RoomHandler> room, float duration, float goalIntensity, float lightIntensity, bool reverse) {
    // Set before the first step, so the record already names the new state while the fade is still
    // running.
    s_seenRoom = reverse ? nullptr : room;
    float elapsed = 0;
    do {
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        // A duration of 0 jumps to the end in a single pass without waiting. Otherwise the last
        // step may overshoot, 0.6 of 0.5 seconds for example, and is clamped to 1.
        float t = duration == 0 ? 1 : Mathf::Clamp01(elapsed / duration);
        SetDarkness(reverse ? 1 - t : t, goalIntensity, lightIntensity);
        if (duration != 0) co_await NextFrame();
    } while (elapsed < duration);
    Dungeon* floor = GameManager::Instance()->Dungeon();
    // Has to follow the loop, because SetDarkness turns the light on again at each step.
    if (reverse && floor && !floor->PreventPlayerLightInDarkTerrifyingRooms) floor->PlayerIsLight = false;
}

static bool IsOwnHeroIn(const RoomHandler* room) {
    const PlayerController* hero = OwnPlayer();
    return !GameNetPortal::IsMultiplayerMode() || !hero || hero->CurrentRoom() == room;
}

// The game runs it, so the room may be gone with its floor before it ends. Online, a fight in the dark may go on behind
// somebody who has leapt out of it: he sees again, until he comes back.
Routine RoomHandler::HandleBecomeTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity,
                                                    bool reverse) {
    // Holds the room for as long as the routine runs; the floor is remembered so that the loop
    // below can tell when it has been replaced.
    const Ref<RoomHandler> heldRoom = this;
    const Ref<Dungeon> floor = GameManager::Instance()->Dungeon();
    IsDarkAndTerrifying = !reverse;
    // Fades out just if this room's darkness is the one on the screen, and fades in just if the
    // own hero is here to see it.
    if (reverse ? s_seenRoom == this : IsOwnHeroIn(this))
        co_await Fade(heldRoom, duration, goalIntensity, lightIntensity, reverse);
    while (IsDarkAndTerrifying && GameNetPortal::IsMultiplayerMode() && floor == GameManager::Instance()->Dungeon()) {
        const bool isSeen = s_seenRoom == this;
        // If the hero has left, isSeen is true and serves as reverse, so the light returns. If he
        // has come back it is false and the room darkens again.
        if (isSeen != IsOwnHeroIn(this)) co_await Fade(heldRoom, duration, goalIntensity, lightIntensity, isSeen);
        co_await NextFrame();
    }
}
