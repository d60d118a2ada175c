#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "input/CtrlwiseInputAdapter.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

// --- Action sets ---

// Without players, that of the menus counts as the primary player's.
bool OrvikInput::IsPrimaryPlayers() const {
    if (!GameManager::HasInstance()) return true;
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    return player ? player->PlayerIDX == m_playerID : m_playerID == 0;
}

void OrvikInput::CheckForActionInitialization() {
    if (m_activeTombrelActions) return;
    m_activeTombrelActions = New<TombrelActions>();
    AssignActionsDevice();
    m_activeTombrelActions->InitializeDefaults();
    TryLoadBindings(IsPrimaryPlayers() ? 0 : 1, m_activeTombrelActions);
    ShareDevices();
    AssignActionsDevice();
}

void OrvikInput::AssignActionsDevice() {
    auto deviceOf = [](int playerID) -> InputDevice* {
        const int* index = GameManager::Options()->PlayerIDtoDeviceIndexMap.Find(playerID);
        const auto& devices = InputManager::Devices();
        return index && *index >= 0 && *index < std::ssize(devices) ? devices[*index].Get() : nullptr;
    };
    // Without one of its own, a set listens to the device that is active.
    InputDevice* device = GameManager::IsLocalCoop() ? deviceOf(m_playerID) : nullptr;
    m_activeTombrelActions->SetDevice(device);
    m_activeTombrelActions->SetForceDisabled(device && m_playerID != 0 && device == deviceOf(0));
}

void OrvikInput::ShareDevices() {
    if (!GameManager::IsLocalCoop()) return;
    OrvikInput* second = SecondaryPlayerInstance();
    if (m_playerID == 0 && second) second->CheckForActionInitialization();
    if (!m_activeTombrelActions->Device()) {
        m_activeTombrelActions->IgnoreBindingsOfType(BindingSourceType::DeviceBindingSource);
    } else if (!IsPrimaryPlayers() || !second || !second->m_activeTombrelActions->Device()) {
        m_activeTombrelActions->IgnoreBindingsOfType(BindingSourceType::KeyBindingSource);
        m_activeTombrelActions->IgnoreBindingsOfType(BindingSourceType::MouseBindingSource);
    }
}

// The next frame makes them anew.
void OrvikInput::DestroyAllActions() {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->m_activeTombrelActions = nullptr;
}

// --- Devices ---

int OrvikInput::GetDeviceIndex(const InputDevice* device) {
    const std::vector<Ref<InputDevice>>& devices = InputManager::Devices();
    auto found = std::ranges::find(devices, device);
    return found == devices.end() ? -1 : static_cast<int>(found - devices.begin());
}

void OrvikInput::DoStartupAssignmentOfControllers(int lastActiveDeviceIndex) {
    Dictionary<int, int>& devices = GameManager::Options()->PlayerIDtoDeviceIndexMap;
    if (!GameManager::IsLocalCoop()) {
        if (!GameManager::HasInstance() || !GameManager::IsLocalCoop()) devices.Clear();
        return;
    }
    int count = static_cast<int>(InputManager::Devices().size());
    int second = 1;
    bool waitsForSecond = count > 2 && lastActiveDeviceIndex > 0;
    if (count == 1 && lastActiveDeviceIndex != 0)
        second = 0, lastActiveDeviceIndex = 1;
    else if (count == 2 && lastActiveDeviceIndex >= 1)
        second = 0;
    else if (waitsForSecond)
        second = -1;
    else
        lastActiveDeviceIndex = 0;
    devices.Clear();
    devices[0] = lastActiveDeviceIndex;
    devices[1] = second;
    if (waitsForSecond) GameManager::Instance()->StartRoutine(AssignPlayerTwoToNextActiveDevice());
}

FreeRoutine OrvikInput::AssignPlayerTwoToNextActiveDevice() {
    while (true) {
        int index = GetDeviceIndex(InputManager::ActiveDevice());
        const Dictionary<int, int>& devices = GameManager::Options()->PlayerIDtoDeviceIndexMap;
        const int* first = devices.Find(0);
        if (first && devices.Contains(1) && index != *first) {
            ReassignPlayerPort(1, index);
            co_return;
        }
        co_await NextFrame();
    }
}

void OrvikInput::ReassignPlayerPort(int playerID, int portNum) {
    GameManager::Options()->PlayerIDtoDeviceIndexMap[playerID] = portNum;
    DestroyAllActions();
    CtrlwiseInputAdapter::SetSkipInputForRestOfFrame(true);
}

void OrvikInput::ReassignAllControllers(InputDevice* overrideLastActiveDevice) {
    Log::Warning("Reassigning all controllers.");
    InputDevice* last = overrideLastActiveDevice ? overrideLastActiveDevice : InputManager::ActiveDevice();
    DestroyAllActions();
    DoStartupAssignmentOfControllers(GetDeviceIndex(last));
    for (auto& [id, instance] : s_instances)
        if (instance) instance->CheckForActionInitialization();
}

// --- Bindings ---

void OrvikInput::TryLoadBindings(int playerNum, TombrelActions* actions) {
    if (playerNum != 0 && playerNum != 1) return;
    const GameOptions* options = GameManager::Options();
    const std::string& text = playerNum == 0 ? options->playerOneBindingDataVTap3 : options->playerTwoBindingDataVTap3;
    const std::string& oldText = playerNum == 0 ? options->playerOneBindingData : options->playerTwoBindingData;
    const std::string& stored = text.empty() ? oldText : text;
    if (!stored.empty() && !actions->Load(stored))
        Log::Warning("The stored bindings of player {0} can't be read; the default ones hold.", playerNum + 1);
    actions->PostProcessAdditionalBlankControls(playerNum);
}

void OrvikInput::ForceLoadBindingInfoFromOptions() {
    bool hasPlayer = GameManager::HasInstance() && GameManager::Instance()->PrimaryPlayer();
    for (auto& [id, instance] : s_instances) {
        if (!instance || !instance->m_activeTombrelActions || (!hasPlayer && id != 0)) continue;
        TryLoadBindings(instance->IsPrimaryPlayers() ? 0 : 1, instance->m_activeTombrelActions);
    }
}

void OrvikInput::SaveBindingInfoToOptions() {
    if (!GameManager::HasInstance() || !GameManager::Instance()->PrimaryPlayer())
        return SavePlayerlessBindingsToOptions();
    Log::Message("Saving Binding Info To Options");
    GameOptions* options = GameManager::Options();
    for (auto& [id, instance] : s_instances) {
        if (!instance || !instance->m_activeTombrelActions) continue;
        (instance->IsPrimaryPlayers() ? options->playerOneBindingDataVTap3 : options->playerTwoBindingDataVTap3) =
            instance->m_activeTombrelActions->Save();
    }
}

void OrvikInput::SavePlayerlessBindingsToOptions() {
    const OrvikInput* instance = PlayerlessInstance();
    if ((GameManager::HasInstance() && GameManager::Instance()->PrimaryPlayer()) || !instance) return;
    if (instance->m_activeTombrelActions)
        GameManager::Options()->playerOneBindingDataVTap3 = instance->m_activeTombrelActions->Save();
}

void OrvikInput::ResetBindingsToDefaults() {
    GameOptions* options = GameManager::Options();
    for (std::string* text :
         {&options->playerOneBindingData, &options->playerTwoBindingData, &options->playerOneBindingDataV2,
          &options->playerTwoBindingDataV2, &options->playerOneBindingDataVTap3, &options->playerTwoBindingDataVTap3})
        text->clear();
    DestroyAllActions();
    DoStartupAssignmentOfControllers();
    for (auto& [id, instance] : s_instances)
        if (instance) instance->CheckForActionInitialization();
    SaveBindingInfoToOptions();
}

void OrvikInput::OnLanguageChanged() {
    for (auto& [id, instance] : s_instances)
        if (instance && instance->m_activeTombrelActions) instance->m_activeTombrelActions->ReinitializeMenuDefaults();
}

OrvikInput::ControllerSymbology OrvikInput::GetCurrentSymbology(int id) {
    const GameOptions* options = GameManager::Options();
    ControllerSymbology preferred =
        id == 0 ? options->m_playerOnePreferredSymbology : options->m_playerTwoPreferredSymbology;
    return preferred == ControllerSymbology::AutoDetect ? ControllerSymbology::Xbox : preferred;
}
