#include "input/OrvikInput.h"

#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

CLASS(OrvikInput, Component, autoAimMode, showCursor, magnetAngles, controllerAutoAimDegrees,
      controllerSuperAutoAimDegrees, controllerFakeSemiAutoCooldown, PressActions, HoldActions);
RECORD(OrvikInputBufferedInput, Control, BufferTime);

void OrvikInput::WhenCreated() {
    if (!HasInstanceForPlayer(0)) s_instances[0] = this;
}

void OrvikInput::WhenDestroyed() {
    auto registered = s_instances.find(m_playerID);
    if (registered != s_instances.end() && registered->second.Identity() == this) s_instances.erase(registered);
}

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
    return m_activeTombrelActions && (m_activeTombrelActions->FunctionAction.WasPressed() ||
                                      m_activeTombrelActions->MenuSelectAction.WasPressed());
}

bool OrvikInput::WasAdvanceDialoguePressed() const {
    bool suppressThisClick;
    return WasAdvanceDialoguePressed(suppressThisClick);
}

OrvikInput::AutoAim OrvikInput::AutoAimMode() { return GetInstanceForPlayer(0)->autoAimMode; }
void OrvikInput::SetAutoAimMode(AutoAim value) { GetInstanceForPlayer(0)->autoAimMode = value; }
bool OrvikInput::ShowCursor() { return GetInstanceForPlayer(0)->showCursor; }
void OrvikInput::SetShowCursor(bool value) { GetInstanceForPlayer(0)->showCursor = value; }
const MagnetAngles& OrvikInput::MagnetAngles() { return GetInstanceForPlayer(0)->magnetAngles; }
float OrvikInput::ControllerFakeSemiAutoCooldown() { return GetInstanceForPlayer(0)->controllerFakeSemiAutoCooldown; }

void OrvikInput::SetVibration(float largeMotor, float smallMotor) {
    InputDevice* device = m_activeTombrelActions ? m_activeTombrelActions->Device() : nullptr;
    if (device) device->Vibrate(largeMotor, smallMotor);
}

void OrvikInput::DoVibrationForAllPlayers(Vibration::Time time, Vibration::Strength strength) {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->DoVibration(time, strength);
}

void OrvikInput::DoVibrationForAllPlayers(Vibration::Time time, float largeMotor, float smallMotor) {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->DoVibration(time, largeMotor, smallMotor);
}

void OrvikInput::DoSustainedScreenShakeVibration(float magnitude) {
    float strength = Vibration::ConvertFromShakeMagnitude(magnitude);
    for (auto& [id, instance] : s_instances)
        if (instance) instance->DoSustainedVibration(strength, strength);
}

int OrvikInput::GetDeviceIndex(const InputDevice* device) {
    const std::vector<Ref<InputDevice>>& devices = InputManager::Devices();
    auto found = std::ranges::find(devices, device);
    return found == devices.end() ? -1 : static_cast<int>(found - devices.begin());
}

OrvikInput* OrvikInput::PrimaryPlayerInstance() {
    if (s_instances.empty()) return nullptr;
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    return GetInstanceForPlayer(player ? player->PlayerIDX : 0);
}

OrvikInput* OrvikInput::SecondaryPlayerInstance() {
    GameManager* manager = GameManager::Instance();
    if (s_instances.size() < 2 || manager->CurrentGameType() == GameManager::GameType::SINGLE_PLAYER) return nullptr;
    const PlayerController* player = manager->SecondaryPlayer();
    return player ? GetInstanceForPlayer(player->PlayerIDX) : nullptr;
}

float OrvikInput::ControllerAutoAimDegrees() {
    return GetInstanceForPlayer(0)->controllerAutoAimDegrees * GameManager::Options()->controllerAimAssistMultiplier;
}

float OrvikInput::ControllerSuperAutoAimDegrees() {
    return GetInstanceForPlayer(0)->controllerSuperAutoAimDegrees *
           GameManager::Options()->controllerAimAssistMultiplier;
}

bool OrvikInput::GetButtonDown(TombrelActionType controlType) const { return NotBuiltYet(); }
void OrvikInput::ConsumeButtonDown(TombrelActionType controlType) { NotBuiltYet(); }
bool OrvikInput::GetButton(TombrelActionType controlType) const { return NotBuiltYet(); }
bool OrvikInput::GetButtonUp(TombrelActionType controlType) const { return NotBuiltYet(); }
void OrvikInput::ConsumeButtonUp(TombrelActionType controlType) { NotBuiltYet(); }
void OrvikInput::ConsumeAll(TombrelActionType controlType) { NotBuiltYet(); }
void OrvikInput::Flush() { NotBuiltYet(); }
bool OrvikInput::WasAdvanceDialoguePressed(bool& suppressThisClick) const { return NotBuiltYet(); }
bool OrvikInput::WasSelectPressed(const InputDevice* device) { return NotBuiltYet(); }
bool OrvikInput::WasCancelPressed(const InputDevice* device) { return NotBuiltYet(); }
void OrvikInput::DoVibration(Vibration::Time time, Vibration::Strength strength) { NotBuiltYet(); }
void OrvikInput::DoVibration(float time, Vibration::Strength strength) { NotBuiltYet(); }
void OrvikInput::DoVibration(Vibration::Time time, float largeMotor, float smallMotor) { NotBuiltYet(); }
void OrvikInput::DoScreenShakeVibration(float time, float magnitude) { NotBuiltYet(); }
void OrvikInput::DoSustainedVibration(Vibration::Strength strength) { NotBuiltYet(); }
void OrvikInput::DoSustainedVibration(float largeMotor, float smallMotor) { NotBuiltYet(); }
void OrvikInput::DoStartupAssignmentOfControllers(int lastActiveDeviceIndex) { NotBuiltYet(); }
void OrvikInput::ReassignAllControllers(InputDevice* overrideLastActiveDevice) { NotBuiltYet(); }
void OrvikInput::ReassignPlayerPort(int playerID, int portNum) { NotBuiltYet(); }
void OrvikInput::TryLoadBindings(int playerNum, TombrelActions* actions) { NotBuiltYet(); }
void OrvikInput::ForceLoadBindingInfoFromOptions() { NotBuiltYet(); }
void OrvikInput::SaveBindingInfoToOptions() { NotBuiltYet(); }
void OrvikInput::SavePlayerlessBindingsToOptions() { NotBuiltYet(); }
void OrvikInput::ResetBindingsToDefaults() { NotBuiltYet(); }
void OrvikInput::OnLanguageChanged() { NotBuiltYet(); }
OrvikInput::ControllerSymbology OrvikInput::GetCurrentSymbology(int id) { return NotBuiltYet(); }
void OrvikInput::EachFrame() { NotBuiltYet(); }
void OrvikInput::EachFrameLate() { NotBuiltYet(); }
