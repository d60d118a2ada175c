/*
 * Keeps one input object per player and lets the game read his button presses a little later than
 * they happened. EachFrame first sees to devices and actions, then ages and collects presses and
 * holds in two lists; the game asks with GetButtonDown, GetButton and GetButtonUp and marks what
 * it has used with the Consume methods. Player 0's object is the root: the others are cloned from
 * it, and the shared aiming and cursor settings are read from it. While an overlay keeps speech
 * from hearing, both lists are emptied.
 */
#include "input/OrvikInput.h"

#include "core/Overlays.h"
#include "engine/Core.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "guikit/qvGame.h"
#include "input/AimDevice.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

FRAME_ORDER(OrvikInput, FrameOrder::TimeInvariant);  // players read it in the same frame
CLASS(OrvikInput, Component, autoAimMode, showCursor, magnetAngles, controllerAutoAimDegrees,
      controllerSuperAutoAimDegrees, controllerFakeSemiAutoCooldown, PressActions, HoldActions);
// Once there are actions to judge by, use of the mouse counts as pointing, use of keys only if the
// mouse has moved, and any other source, such as a pad, doesn't. Before that the answer is true.
ANSWER(qvGame::IsPointing, [](bool hasMouseMoved) {
    OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    if (!input || !input->ActiveActions()) return true;
    const BindingSourceType last = input->ActiveActions()->LastInputType();
    return last == BindingSourceType::MouseBindingSource ||
           (last == BindingSourceType::KeyBindingSource && hasMouseMoved);
});
RECORD(OrvikInputBufferedInput, Control, BufferTime);

void OrvikInput::WhenCreated() {
    // A clone made for another player finds place 0 taken and leaves it alone;
    // GetInstanceForPlayer enters it under its own id.
    if (!HasInstanceForPlayer(0)) s_instances[0] = this;
}

void OrvikInput::WhenDestroyed() {
    m_activeTombrelActions = nullptr;
    SetVibration(0, 0);
    auto registered = s_instances.find(m_playerID);
    // Erases only its own entry, so that an object which never got the place doesn't remove the
    // one that holds it.
    if (registered != s_instances.end() && registered->second.Identity() == this) s_instances.erase(registered);
}

// Clones player 0's object when the id has none yet, so a caller who only wants to look should ask
// HasInstanceForPlayer first. Returns null when player 0 has none to clone.
OrvikInput* OrvikInput::GetInstanceForPlayer(int id) {
    if (HasInstanceForPlayer(id)) return s_instances[id];
    if (!HasInstanceForPlayer(0)) {
        Log::Error("Player {0} is attempting to get a OrvikInput instance, and player 0's doesn't exist.", id);
        return nullptr;
    }
    auto* instance = GameObject::Instantiate(s_instances[0]->gameObject())->GetComponent<OrvikInput>();
    instance->m_playerID = id;
    s_instances[id] = instance;
    return instance;
}

bool OrvikInput::HasInstanceForPlayer(int id) {
    auto found = s_instances.find(id);
    return found != s_instances.end() && found->second;
}

OrvikInput* OrvikInput::PlayerlessInstance() { return HasInstanceForPlayer(0) ? s_instances[0].Get() : nullptr; }

BindingSourceType OrvikInput::GetLastInputType() const {
    return m_activeTombrelActions ? m_activeTombrelActions->LastInputType() : BindingSourceType::None;
}

Vector2 OrvikInput::MousePosition() const { return Input::MousePosition(); }

void OrvikInput::ConsumeAllAcrossInstances(TombrelActionType controlType) {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->ConsumeAll(controlType);
}

void OrvikInput::FlushAll() {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->Flush();
}

bool OrvikInput::MenuInteractPressed() const {
    return m_activeTombrelActions && Overlays::Hears(OverlayPlace::Speech) &&
           (m_activeTombrelActions->FunctionAction.WasPressed() ||
            m_activeTombrelActions->MenuSelectAction.WasPressed() ||
            m_activeTombrelActions->InteractAction.WasPressed());
}

bool OrvikInput::WasAdvanceDialoguePressed() const {
    bool suppressThisClick;
    return WasAdvanceDialoguePressed(suppressThisClick);
}

// These settings are read and written on player 0's object whoever plays. It has to exist by then,
// as the pointer is used without a check.
OrvikInput::AutoAim OrvikInput::AutoAimMode() { return GetInstanceForPlayer(0)->autoAimMode; }
void OrvikInput::SetAutoAimMode(AutoAim value) { GetInstanceForPlayer(0)->autoAimMode = value; }
bool OrvikInput::ShowCursor() { return GetInstanceForPlayer(0)->showCursor; }
void OrvikInput::SetShowCursor(bool value) { GetInstanceForPlayer(0)->showCursor = value; }
const MagnetAngles& OrvikInput::MagnetAngles() { return GetInstanceForPlayer(0)->magnetAngles; }
float OrvikInput::ControllerFakeSemiAutoCooldown() { return GetInstanceForPlayer(0)->controllerFakeSemiAutoCooldown; }

OrvikInput* OrvikInput::PrimaryPlayerInstance() {
    if (!HasInstanceForPlayer(0)) return nullptr;  // also while the game ends
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    return GetInstanceForPlayer(player ? player->PlayerIDX : 0);
}

OrvikInput* OrvikInput::SecondaryPlayerInstance() {
    GameManager* manager = GameManager::Instance();
    // With fewer than two objects it stops here, since the request below would clone a missing
    // one.
    if (s_instances.size() < 2 || !GameManager::IsLocalCoop()) return nullptr;
    const PlayerController* player = manager->SecondaryPlayer();
    return player ? GetInstanceForPlayer(player->PlayerIDX) : nullptr;
}

OrvikInput* OrvikInput::InstanceAtScreen() {
    OrvikInput* second = SecondaryPlayerInstance();
    // The second player counts only if he has the keyboard; in every other case, also without
    // co-op, it is the first.
    return second && second->HasKeyboard() ? second : PrimaryPlayerInstance();
}

PlayerController* OrvikInput::PlayerAtScreen() {
    if (!GameManager::HasInstance()) return nullptr;
    GameManager* manager = GameManager::Instance();
    // Co-op is asked first: without it the second instance is null and must not be matched against
    // a missing first one.
    return GameManager::IsLocalCoop() && InstanceAtScreen() == SecondaryPlayerInstance() ? manager->SecondaryPlayer()
                                                                                         : manager->PrimaryPlayer();
}

float OrvikInput::ControllerAutoAimDegrees() {
    return GetInstanceForPlayer(0)->controllerAutoAimDegrees * GameManager::Options()->controllerAimAssistMultiplier;
}

float OrvikInput::ControllerSuperAutoAimDegrees() {
    return GetInstanceForPlayer(0)->controllerSuperAutoAimDegrees *
           GameManager::Options()->controllerAimAssistMultiplier;
}

void OrvikInput::EachFrame() {
    if (!GameManager::HasInstance()) return;
    if (GameManager::Options()->PlayerIDtoDeviceIndexMap.IsEmpty()) DoStartupAssignmentOfControllers();
    // Has to come before the buffers, which use the active actions without a null check.
    CheckForActionInitialization();
    AimDevice::Notice(*this);
    // Alone, the player's pad follows whichever he used last and is null while he plays without
    // one; in co-op m_pad isn't touched here.
    if (!GameManager::IsLocalCoop()) m_pad = AimDevice::IsPad(*this) ? LastUsedPad() : nullptr;
    if (!Overlays::Hears(OverlayPlace::Speech)) return Flush();  // what was pressed there moves no hero afterwards
    BufferPresses();
    BufferHolds();
}

// --- Presses that wait ---

void OrvikInput::BufferPresses() {
    // Ageing and removing come before adding, so that a new press can be read in its first frame
    // even with a buffer time of 0. With a buffer time of 0.1 and frames of 0.04, a press at 0.08
    // reaches 0.12 and is dropped.
    for (PressAction& press : m_pressActions) press.timer += GameManager::INVARIANT_DELTA_TIME;
    std::erase_if(m_pressActions, [](const PressAction& press) { return press.timer >= press.input.BufferTime; });
    for (const BufferedInput& input : PressActions)
        if (m_activeTombrelActions->GetActionFromType(input.Control)->WasPressed()) m_pressActions.push_back({input});
}

void OrvikInput::BufferHolds() {
    for (HoldAction& hold : m_holdActions) {
        if (hold.held)
            hold.held = m_activeTombrelActions->GetActionFromType(hold.input.Control)->IsPressed();
        else
            hold.upTimer += GameManager::INVARIANT_DELTA_TIME;
    }
    // A hold still down is kept. Once up, one that nobody took expires after its buffer time,
    // while one whose down was consumed waits without limit until its up is consumed too. Whoever
    // consumes the down must therefore consume the up, or the old entry stays ahead of the next
    // press in FindHold.
    std::erase_if(m_holdActions, [](const HoldAction& hold) {
        return !hold.held && (hold.consumedDown ? hold.consumedUp : hold.upTimer >= hold.input.BufferTime);
    });
    for (const BufferedInput& input : HoldActions)
        if (m_activeTombrelActions->GetActionFromType(input.Control)->WasPressed()) m_holdActions.push_back({input});
}

bool OrvikInput::IsRegistered(const std::vector<BufferedInput>& inputs, TombrelActionType controlType) const {
    return std::ranges::find(inputs, controlType, &BufferedInput::Control) != inputs.end();
}

static constexpr auto kControlOf = [](const auto& action) { return action.input.Control; };

// Gives the oldest waiting press, as new ones go to the back. The pointer holds only until the
// list changes.
const OrvikInput::PressAction* OrvikInput::FindPress(TombrelActionType controlType) const {
    auto found = std::ranges::find(m_pressActions, controlType, kControlOf);
    return found == m_pressActions.end() ? nullptr : &*found;
}

const OrvikInput::HoldAction* OrvikInput::FindHold(TombrelActionType controlType) const {
    auto found = std::ranges::find(m_holdActions, controlType, kControlOf);
    return found == m_holdActions.end() ? nullptr : &*found;
}

const OrvikInput::HoldAction* OrvikInput::FindRegisteredHold(TombrelActionType controlType,
                                                             std::string_view caller) const {
    if (!IsRegistered(HoldActions, controlType))
        Log::Error("OrvikInput.{0}(): {1} isn't a registered hold action", caller, ToText(controlType));
    return FindHold(controlType);
}

bool OrvikInput::GetButtonDown(TombrelActionType controlType) const {
    if (IsRegistered(PressActions, controlType)) return FindPress(controlType) != nullptr;
    if (IsRegistered(HoldActions, controlType)) {
        const HoldAction* hold = FindHold(controlType);
        return hold && !hold->consumedDown;
    }
    Log::Error("OrvikInput.GetButtonDown(): {0} isn't registered with the OrvikInput object", ToText(controlType));
    return false;
}

// Takes one press at a time: of two quick ones that still wait, the second is reported by the next
// GetButtonDown. A hold is only marked, since GetButton and GetButtonUp need its entry.
void OrvikInput::ConsumeButtonDown(TombrelActionType controlType) {
    bool isPress = IsRegistered(PressActions, controlType);
    if (!isPress && !IsRegistered(HoldActions, controlType)) {
        Log::Error("OrvikInput.ConsumeButtonDown(): {0} isn't registered with the OrvikInput object",
                   ToText(controlType));
    } else if (const PressAction* press = isPress ? FindPress(controlType) : nullptr) {
        m_pressActions.erase(m_pressActions.begin() + (press - m_pressActions.data()));
    } else if (HoldAction* hold = isPress ? nullptr : FindHold(controlType)) {
        hold->consumedDown = true;
    } else {
        Log::Error("OrvikInput.ConsumeButtonDown(): No action for {0} was found", ToText(controlType));
    }
}

bool OrvikInput::GetButton(TombrelActionType controlType) const {
    const HoldAction* hold = FindRegisteredHold(controlType, "GetButton");
    // True only after ConsumeButtonDown, so a caller who skips that step sees neither the hold
    // nor, in GetButtonUp, its release.
    return hold && hold->consumedDown && hold->held;
}

bool OrvikInput::GetButtonUp(TombrelActionType controlType) const {
    const HoldAction* hold = FindRegisteredHold(controlType, "GetButtonUp");
    return hold && !hold->held && hold->consumedDown && !hold->consumedUp;
}

void OrvikInput::ConsumeButtonUp(TombrelActionType controlType) {
    // The entry is only marked here. BufferHolds removes it once the button is up and the down has
    // been consumed as well.
    if (!IsRegistered(HoldActions, controlType))
        Log::Error("OrvikInput.ConsumeButtonUp(): {0} isn't registered with the OrvikInput object",
                   ToText(controlType));
    else if (HoldAction* hold = FindHold(controlType))
        hold->consumedUp = true;
    else
        Log::Error("OrvikInput.ConsumeButtonUp(): No action for {0} was found", ToText(controlType));
}

void OrvikInput::ConsumeAll(TombrelActionType controlType) {
    std::erase_if(m_pressActions, [&](const PressAction& press) { return press.input.Control == controlType; });
    // Holds whose down was consumed stay, so that whoever uses them still gets the release.
    std::erase_if(m_holdActions,
                  [&](const HoldAction& hold) { return hold.input.Control == controlType && !hold.consumedDown; });
}

// Drops holds in use as well: their release is no longer reported, and a button still down counts
// again only after a new press.
void OrvikInput::Flush() {
    m_pressActions.clear();
    m_holdActions.clear();
}

// --- Menus and dialogues ---

// A talk may begin while a thumb is on the stick, so any other finger will do, too.
bool OrvikInput::WasAdvanceDialoguePressed(bool& suppressThisClick) const {
    suppressThisClick = false;
    if (!Overlays::Hears(OverlayPlace::Speech)) return false;
    const Presses own = Presses::Of(*this);
    // A click that comes with a bound menu press counts as that press and isn't suppressed. With a
    // plain click both the result and suppressThisClick are true.
    suppressThisClick = !MenuInteractPressed() && !own.Clicks().empty();
    return suppressThisClick || MenuInteractPressed() || own.Has(KeyCode::Return) || own.Has(KeyCode::Space);
}

// By the device's button, or by what the first player has bound when pads of unknown layout are allowed.
static bool WasMenuButtonPressed(const InputDevice* device, InputControlType control,
                                 PlayerAction TombrelActions::* action) {
    if (!device) device = InputManager::ActiveDevice();
    if (device && device->Control(control).WasPressed()) return true;
    const OrvikInput* input = OrvikInput::PlayerlessInstance();
    const TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    return GameManager::Options()->allowUnknownControllers && actions && (actions->*action).WasPressed();
}

bool OrvikInput::WasSelectPressed(const InputDevice* device) {
    return Overlays::Hears(OverlayPlace::Speech) &&
           WasMenuButtonPressed(device, InputControlType::Action1, &TombrelActions::MenuSelectAction);
}

bool OrvikInput::WasCancelPressed(const InputDevice* device) {
    // Unlike WasSelectPressed, this doesn't ask Overlays, so cancelling is heard even while speech
    // isn't.
    return WasMenuButtonPressed(device, InputControlType::Action2, &TombrelActions::CancelAction);
}

RECORD(MagnetAngles, movementCardinal, movementOrdinal, aimCardinal, aimOrdinal);
