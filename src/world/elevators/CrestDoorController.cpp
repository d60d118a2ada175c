/*
 * Runs a talk at an altar that, for a player with the crest, lowers a sarcophagus and so opens a
 * passage to a secret floor. Interact starts the talk, and accepting starts Open here and
 * announces it through s_open. From then on m_isOpen refuses further talks and lets the trigger
 * handler count how long a player stands in the passage, until GoToCathedral leaves the floor. A
 * button found near the altar decides whether leaving saves and ends the run there or loads the
 * next floor directly.
 */
#include "world/elevators/CrestDoorController.h"

#include "actors/HealthHaver.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/shown/Answers.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/ItemState.h"
#include "items/passive/CathedralCrestItem.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/elevators/FloorWarp.h"
#include "world/elevators/LevelExit.h"

CLASS(CrestDoorController, OrvikBehaviour, AltarRigidbody, SarcoRigidbody, SlideShake, displayTextKey, acceptOptionKey,
      declineOptionKey, CrestSprite, talkPoint, cryoAnimator, cryoArriveAnimation, cyroDepartAnimation);
SHARED_STATE(CrestDoorController, m_isOpen);

static GameManager& Game() { return *GameManager::Instance(); }

void CrestDoorController::WhenStarted() {
    specRigidbody()->OnTriggerCollision.Add<&CrestDoorController::HandleGoToCathedral>(this);
    Routines::Start(Game().Dungeon(), this, PrepareCryoButton());
}

// --- The button for another way out ---

Routine CrestDoorController::PrepareCryoButton() {
    // The button is searched for under the parent of the room the altar stands in, and what is
    // found counts only if its name contains CryoButton.
    const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    TalkDoerLite* button = nullptr;
    if (room && room->hierarchyParent)
        button = room->hierarchyParent->gameObject()->GetComponentInChildren<TalkDoerLite>();
    if (!button || button->Name().find("CryoButton") == std::string::npos) co_return;
    // Held as a Ref because the button may be gone after the waiting below, which is why it is
    // tested again before use.
    const Ref<TalkDoerLite> cryoButton = button;
    button->OnGenericFSMActionA.Add<&CrestDoorController::SwitchToCryoElevator>(this);
    button->OnGenericFSMActionB.Add<&CrestDoorController::RescindCryoElevator>(this);
    m_cryoOption.Connect(*button);
    // Until the button is used, the normal way is the open one.
    m_cryoOption.Show(false, true);

    while (Game().Dungeon()->IsGenerating) co_await NextFrame();
    for (int i = 0; i < 4; ++i) co_await NextFrame();
    const bool hasCrest = std::ranges::any_of(
        Game().AllPlayers(), [](const PlayerController* player) { return player->healthHaver()->HasCrest; });
    // One player with the crest is enough to keep the button. The check is made once, so the
    // button does not come back for a crest found later.
    if (hasCrest || !cryoButton) co_return;
    CryoOption::Remove(*cryoButton);
    if (Transform* parent = cryoButton->transform()->Parent()) parent->gameObject()->SetActive(false);
}

// This only records the choice and plays a clip. GoToCathedral reads it when a player really
// leaves.
void CrestDoorController::SwitchToCryoElevator() { m_cryoOption.Choose(true, cryoAnimator, cryoArriveAnimation); }
void CrestDoorController::RescindCryoElevator() { m_cryoOption.Choose(false, cryoAnimator, cyroDepartAnimation); }

// --- The altar ---

spkBaseSprite* CrestDoorController::Picture() const { return AltarRigidbody->sprite(); }
void CrestDoorController::OnExitRange(PlayerController* interactor) {
    if (!m_isOpen) UsualInteractable::OnExitRange(interactor);
}
InputFunctionInteractKeyType CrestDoorController::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }

void CrestDoorController::Interact(PlayerController* interactor) {
    // The conversation puts its tablet at talkPoint and clears it at the end, so a text box there
    // means that a talk is already going on.
    if (m_isOpen || TextBoxManager::HasTextBox(talkPoint)) return;
    SpriteOutlineManager::RemoveOutlineFromSprite(AltarRigidbody->sprite());
    Routines::Start(Game().Dungeon(), this, HandleShrineConversation(interactor));
}

// Handles the opening told at the end of the conversation. A door that is already open is left
// alone, so the slide does not start twice.
static const PlayerEvent<> s_open({1858090467, 2894284553}, [] {
    auto* door = FindFirst<CrestDoorController>(true);
    if (door && !door->IsOpen()) Game().Dungeon()->StartRoutine(door, door->Open());
});

Routine CrestDoorController::HandleShrineConversation(Ref<PlayerController> interactor) {
    constexpr const char* kTalking = "shrineConversation";
    const auto text = [](const std::string& key) { return StringTableManager::GetString(key); };
    const Ref self = this;
    TextBoxManager::ShowStoneTablet(talkPoint->Position(), talkPoint, -1, text(displayTextKey));
    interactor->SetInputOverride(kTalking);
    co_await NextFrame();
    const bool canUse = interactor->healthHaver()->HasCrest;
    std::vector<std::string> answers;
    if (canUse) answers.push_back(text(acceptOptionKey));
    answers.push_back(text(declineOptionKey));
    while (!Answers::Instance()->DisplayPlayerConversationOptions(interactor, answers)) co_await NextFrame();
    int answer = 0;
    while (!Answers::Instance()->GetPlayerConversationResponse(answer)) co_await NextFrame();
    // Released before the altar is checked, so that the player gets control back even if the altar
    // vanished during the talk.
    interactor->ClearInputOverride(kTalking);
    if (!self) co_return;
    TextBoxManager::ClearTextBox(talkPoint);
    // Without the crest the refusal is the only answer and has index 0, the index that otherwise
    // means acceptance. The answer therefore counts only together with canUse.
    if (!canUse || answer != 0) co_return;
    Routines::Start(Game().Dungeon(), this, Open());
    s_open.Tell(interactor);
}

// --- The way down ---

constexpr float kWayOfSarcophagus = 2;

// Puts an altar that was opened earlier straight into its final state, without shake, dust or
// sliding. It lowers the sarcophagus from where it stands, so it must run just once and on one
// that has not moved yet.
void CrestDoorController::GoOnAsRemembered() {
    if (!m_isOpen) return;
    CrestSprite->renderer()->SetEnabled(true);
    SarcoRigidbody->transform()->SetPosition(SarcoRigidbody->transform()->Position() - Vector3(0, kWayOfSarcophagus));
    SarcoRigidbody->Reinitialize();
}

static void TakeCrest(PlayerController& player) {
    // Returning right after the removal keeps the loop from going on over a list that has just
    // changed.
    for (const PassiveItem* item : player.passiveItems)
        if (Is<CathedralCrestItem>(item)) return player.RemovePassiveItem(item->PickupObjectId);
}

Routine CrestDoorController::Open() {
    constexpr float kSeconds = 4;
    const Ref self = this;
    // Set before the first wait, so that an interaction or a told opening during the slide finds
    // the door already open.
    m_isOpen = true;
    CrestSprite->renderer()->SetEnabled(true);
    // The crest is taken from all players, not just from the one who accepted.
    for (PlayerController* player : Game().AllPlayers()) TakeCrest(*player);
    CameraController* camera = Game().MainCameraController();
    camera->DoContinuousScreenShake(SlideShake, this);
    if (auto* dust = SarcoRigidbody->gameObject()->GetComponentInChildren<spkSpriteAnimator>()) {
        dust->renderer()->SetEnabled(true);
        dust->PlayAndDisableObject();
    }
    const Vector3 start = SarcoRigidbody->transform()->Position();
    co_await Over(kSeconds, [&](float part) {
        // The altar may be destroyed during the slide, so this is asked in each step before its
        // members are touched.
        if (!self) return false;
        // Measured from the start and not from the last step: at a part of 0.25 the sarcophagus is
        // 0.5 below its start, at 1 it is 2 below.
        SarcoRigidbody->transform()->SetPosition(start - Vector3(0, kWayOfSarcophagus * part));
        SarcoRigidbody->Reinitialize();
        // Nobody holds it up by standing before it, nor is held by it.
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(SarcoRigidbody);
        return true;
    });
    if (!self) co_return;
    camera->StopContinuousScreenShake(this);
}

void CrestDoorController::HandleGoToCathedral(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    constexpr float kPatience = 0.5f, kLonePatience = 1.5f;
    auto* player = body->GetComponent<PlayerController>();
    if (Game().IsLoadingLevel() || !m_isOpen || !FloorWarp::MayLead(player) || m_isLeaving) return;
    if (player->IsRizovOriving()) {
        // The wait begins anew, so time gathered before this state does not count.
        m_transitionTime = 0;
        return;
    }
    // Keeps the total from before this call, by which the notice below can tell the one call that
    // crosses its limit.
    const float before = std::exchange(m_transitionTime, m_transitionTime + OrvikTime::DeltaTime());
    if (m_transitionTime <= kPatience) return;
    // Outside a session any player who gets this far may leave. In a session it takes the primary
    // player on the host, and GetRemotePlayerDistance has to agree.
    const bool mayLeave =
        !GameNetPortal::IsMultiplayerMode() ||
        (GameNetPortal::IsHostClient() && player->IsPrimaryPlayer() && Game().GetRemotePlayerDistance());
    if (mayLeave) return GoToCathedral(*player);
    // True for a single call: going from 1.49 to 1.51 shows the notice, going from 1.51 to 1.53
    // does not.
    const bool isKeptWaiting = before <= kLonePatience && m_transitionTime > kLonePatience;
    if (isKeptWaiting && player->IsPrimaryPlayer()) GameWindows::ShowNotice("#T_NEW_FLY_TIPS_13");
}

// Nobody stood there in this frame.
void CrestDoorController::EachFrameLate() {
    // The trigger handler adds to the total while somebody stands there, so a total of 0.3 that is
    // still 0.3 a frame later falls to 0. The half second must be spent without a break.
    if (m_transitionTime == m_previousTransitionTime) m_transitionTime = 0;
    m_previousTransitionTime = m_transitionTime;
}

void CrestDoorController::GoToCathedral(PlayerController& player) {
    const RunFloor* cathedral = RunFloor::Current().SecretBelow();
    // Without a secret floor below, nothing has been changed yet and the player simply stays.
    if (!cathedral) return;
    // The trigger can go on firing during the fade, and this flag keeps it from starting a second
    // departure.
    m_isLeaving = true;
    if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(0.5f);
    HoldUntilNextFloor(player);
    player.specRigidbody()->Velocity.x = 0;
    if (m_cryoOption.IsChosen()) {
        Hud::Hide();
        Audio::Post("Stop_MUS_All", gameObject());
        LevelExit::SaveAndLeave(cathedral->tileset, 0.6f);
    } else {
        GameManager::DoMidgameSave(cathedral->tileset);
        // The delay equals the length of the fade, so the load starts when the picture has gone
        // black.
        Game().DelayedLoadCustomLevel(0.5f, cathedral->dungeonSceneName);
    }
}
