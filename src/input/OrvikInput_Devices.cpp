/*
 * Shares out pads, keyboard, mouse and touch screen between two local players, and loads and saves
 * each player's bindings. PlayerIDtoDeviceIndexMap is the shared state: it holds a place in
 * InputManager::Devices(), KeyboardIndex(), or kNothing. A change to the map takes effect when the
 * action sets are dropped and made again, because a new set reads its device, its disabled state
 * and its ignored bindings from there. Whatever is to be learnt from the old sets, such as the pad
 * used last, has to be read before they are dropped.
 */
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/input/TouchManager.h"
#include "engine/scene/WorldStatic.h"
#include "input/CtrlwiseInputAdapter.h"
#include "input/KeptDevices.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"

// --- Action sets ---

// Without players, that of the menus counts as the primary player's.
bool OrvikInput::IsPrimaryPlayers() const {
    // Without a GameManager this is true of every instance, whatever its number.
    if (!GameManager::HasInstance()) return true;
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    return player ? player->PlayerIDX == m_playerID : m_playerID == 0;
}

// Whether the devices are shared out between two.
static bool s_isForTwo = false;
WORLD_STATIC(s_isForTwo);

// The first instance to notice a change between one and two players drops the sets of all. The
// exchange has then stored the new state, so the next instance doesn't drop the set that was just
// made.
void OrvikInput::CheckForActionInitialization() {
    const bool isForTwo = GameManager::IsLocalCoop();
    if (std::exchange(s_isForTwo, isForTwo) != isForTwo) DestroyAllActions();  // whoever plays alone has all of them
    if (m_activeTombrelActions) return;
    m_activeTombrelActions = New<TombrelActions>();
    AssignActionsDevice();
    m_activeTombrelActions->InitializeDefaults();
    TryLoadBindings(IsPrimaryPlayers() ? 0 : 1, m_activeTombrelActions);
    // Comes after the load, so that the loaded bindings are there when whole types of them are
    // ignored.
    ShareDevices();
    AssignActionsDevice();
}

// --- Two players on one device: who has no pad gets keyboard, mouse and touch screen ---

// Stands for a pad in the list of who has which.
static constexpr int kNothing = -2;  // his pad is gone, and somebody else has the keyboard
// Whose the keys are when each has a pad: he who played with them when his was switched on hasn't taken it up yet.
static int s_atKeyboard = 0;
WORLD_STATIC(s_atKeyboard);
// One past the last device, so PadOf finds no pad there. With two devices it is 2; once a third is
// attached, 2 means that device, so stored numbers have to be written anew when the list changes.
static int KeyboardIndex() { return static_cast<int>(InputManager::Devices().size()); }

// Of wheels, pedals and other devices of unknown layout nothing is known to walk with, unless somebody has bound it.
bool OrvikInput::IsPad(const InputDevice& device) {
    return device.Kind() == InputDeviceKind::Pad ||
           (device.Kind() == InputDeviceKind::UnknownPad && GameManager::Options()->allowUnknownControllers);
}

// Their places in the list of devices.
static std::vector<int> Pads() {
    std::vector<int> pads;
    for (const InputDevice* device : InputManager::Devices())
        if (OrvikInput::IsPad(*device)) pads.push_back(OrvikInput::GetDeviceIndex(device));
    return pads;
}
bool OrvikInput::IsPadAttached() { return !Pads().empty(); }

// Yields -1 for a player without an entry, which differs from kNothing: HasKeyboard refuses the
// keys only for the latter.
static int DeviceIndexOf(int playerID) {
    const int* index = GameManager::Options()->PlayerIDtoDeviceIndexMap.Find(playerID);
    return index ? *index : -1;
}

// Null for both negative values, for KeyboardIndex(), and for a device in the list that doesn't
// count as a pad.
InputDevice* OrvikInput::PadOf(int playerID) {
    const int index = DeviceIndexOf(playerID);
    if (index < 0 || index >= KeyboardIndex()) return nullptr;
    InputDevice* device = InputManager::Devices()[static_cast<size_t>(index)];
    return IsPad(*device) ? device : nullptr;
}

bool OrvikInput::HasKeyboard() const {
    if (!GameManager::IsLocalCoop()) return IsPrimaryPlayers();  // a partner who plays elsewhere has his own
    if (DeviceIndexOf(m_playerID) == kNothing) return false;
    const bool isFirst = m_playerID == 0, hasOtherPad = PadOf(isFirst ? 1 : 0);
    // Who has a pad gets the keys as well only if the other has one too; otherwise the other needs
    // them.
    if (PadOf(m_playerID)) return m_playerID == s_atKeyboard && hasOtherPad;
    // If neither has a pad and neither is marked kNothing, player 0 gets the keys and player 1
    // doesn't, so they never both have them.
    return isFirst || hasOtherPad || DeviceIndexOf(0) == kNothing;
}

void OrvikInput::AssignActionsDevice() {
    InputDevice* device = nullptr;
    bool isForceDisabled = false;
    m_pad = nullptr;
    if (GameManager::IsLocalCoop()) {
        m_pad = device = PadOf(m_playerID);
        // Decided before the touch device takes the place of a missing pad, since afterwards
        // device would no longer tell who has none. The second half silences player 1 when both
        // entries name the same pad.
        isForceDisabled = (!device && !HasKeyboard()) || (device && m_playerID != 0 && device == PadOf(0));
        if (!device && TouchManager::Instance()) device = TouchManager::Instance()->Device();
    }
    m_activeTombrelActions->SetDevice(device, !GameManager::IsLocalCoop());
    m_activeTombrelActions->SetForceDisabled(isForceDisabled);
}

void OrvikInput::ShareDevices() {
    if (!GameManager::IsLocalCoop()) return;
    // With a TouchManager the set of a player without a pad has the touch device, so its device
    // bindings must stay.
    if (!PadOf(m_playerID) && !TouchManager::Instance())
        m_activeTombrelActions->IgnoreBindingsOfType(BindingSourceType::DeviceBindingSource);
    if (HasKeyboard()) return;
    m_activeTombrelActions->IgnoreBindingsOfType(BindingSourceType::KeyBindingSource);
    m_activeTombrelActions->IgnoreBindingsOfType(BindingSourceType::MouseBindingSource);
}

InputDevice* OrvikInput::LastUsedPad() const {
    if (GetLastInputType() != BindingSourceType::DeviceBindingSource) return nullptr;
    InputDevice* device = m_activeTombrelActions->Device();
    // AssignActionsDevice may have set the touch device, which isn't to be taken for a pad.
    return device && IsPad(*device) ? device : nullptr;
}

// m_pad keeps the device after it has left the list, where it is then no longer found. Whoever
// plays alone has no m_pad, so this is false for him.
bool OrvikInput::HasLostPad() const { return m_pad && GetDeviceIndex(m_pad) < 0; }

// The next frame makes them anew.
void OrvikInput::DestroyAllActions() {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->m_activeTombrelActions = nullptr;
}

// --- Devices ---

int OrvikInput::GetDeviceIndex(const InputDevice* device) {
    // Compares the pointers, not the names. KeepControllers and ReassignAllControllers also pass
    // null and count on getting -1.
    const std::vector<Ref<InputDevice>>& devices = InputManager::Devices();
    auto found = std::ranges::find(devices, device);
    return found == devices.end() ? -1 : static_cast<int>(found - devices.begin());
}

// The names of the pads that they had last.
static std::array<std::string, 2> s_ownPads;
WORLD_STATIC(s_ownPads);
// Who has got another one for his own, and may not know it.
static std::array<bool, 2> s_hasSpare{};
WORLD_STATIC(s_hasSpare);

// Both may be off after a rest: whoever is the first to switch his on gets no other one's hero.
static void GiveOwnPadsBack(Dictionary<int, int>& devices) {
    // Also ends here while no name has been noted for either.
    if (s_ownPads[0] == s_ownPads[1]) return;  // nobody can tell them apart
    // The first match fills the entry and the later ones are skipped, so of several pads with the
    // same name the last in the list is taken.
    std::vector<int> lastFirst = Pads();
    std::ranges::reverse(lastFirst);
    for (const int id : {0, 1})
        for (const int pad : lastFirst)
            if (devices[id] < 0 && pad != devices[1 - id] &&
                InputManager::Devices()[static_cast<size_t>(pad)]->Name() == s_ownPads[static_cast<size_t>(id)])
                devices[id] = pad;
}

// With one pad, player 0 gets it if he used it last; otherwise he has the keys and player 1 gets
// the pad. With pads 0 and 1 and 1 used last, player 0 gets 1 and player 1 gets 0.
void OrvikInput::DoStartupAssignmentOfControllers(int lastActiveDeviceIndex) {
    s_ownPads = {};
    s_hasSpare = {};
    s_atKeyboard = 0;
    Dictionary<int, int>& devices = GameManager::Options()->PlayerIDtoDeviceIndexMap;
    if (!GameManager::IsLocalCoop()) return devices.Clear();
    const std::vector<int> pads = Pads();
    const bool wasPad = std::ranges::count(pads, lastActiveDeviceIndex) > 0;
    // With three or more pads, if player 0 used another than the first, nobody can tell which one
    // player 1 will take up. Until he does, he is entered at the keyboard.
    const bool waitsForSecond = pads.size() > 2 && wasPad && lastActiveDeviceIndex != pads[0];
    devices.Clear();
    devices[0] = devices[1] = KeyboardIndex();
    if (pads.empty()) {
        devices[1] = kNothing;
    } else if (pads.size() == 1) {
        devices[wasPad ? 0 : 1] = pads[0];
    } else if (waitsForSecond) {
        devices[0] = lastActiveDeviceIndex;
        GameManager::Instance()->StartRoutine(AssignPlayerTwoToNextActiveDevice());
    } else {
        const bool isSecondPad = wasPad && lastActiveDeviceIndex == pads[1];
        devices[0] = pads[isSecondPad ? 1 : 0];
        devices[1] = pads[isSecondPad ? 0 : 1];
    }
}

FreeRoutine OrvikInput::AssignPlayerTwoToNextActiveDevice() {
    while (true) {
        int index = GetDeviceIndex(InputManager::ActiveDevice());
        // Looked up again in each frame, because the map may be cleared or rewritten during the
        // wait. While an entry is missing, the routine just waits on.
        const Dictionary<int, int>& devices = GameManager::Options()->PlayerIDtoDeviceIndexMap;
        const int* first = devices.Find(0);
        if (index >= 0 && first && devices.Contains(1) && index != *first) {
            ReassignPlayerPort(1, index);
            co_return;
        }
        co_await NextFrame();
    }
}

// portNum is stored as it is, so KeyboardIndex() and kNothing are allowed too. Both sets are
// dropped, not only this player's, because who has the keyboard depends on both entries.
void OrvikInput::ReassignPlayerPort(int playerID, int portNum) {
    GameManager::Options()->PlayerIDtoDeviceIndexMap[playerID] = portNum;
    DestroyAllActions();
    CtrlwiseInputAdapter::SetSkipInputForRestOfFrame(true);
}

void OrvikInput::ReassignAllControllers(InputDevice* overrideLastActiveDevice) {
    Log::Warning("Reassigning all controllers.");
    const OrvikInput* first = PlayerlessInstance();
    // Has to be read before the sets are dropped, since LastUsedPad asks the active set.
    InputDevice* last = overrideLastActiveDevice ? overrideLastActiveDevice : first ? first->LastUsedPad() : nullptr;
    DestroyAllActions();
    DoStartupAssignmentOfControllers(GetDeviceIndex(last));
    MakeMissingActions();
}

void OrvikInput::MakeMissingActions() {
    for (auto& [id, instance] : s_instances)
        if (instance) instance->CheckForActionInitialization();
}

// First notes what each player really uses, then gives known pads back by name, then hands out
// what is left, and only then makes the sets anew. If player 1's pad goes while player 0 is at the
// keys, player 1 becomes kNothing and is returned; when a pad of that name comes back, he gets it
// again.
std::vector<int> OrvikInput::KeepControllers() {
    if (!HasInstanceForPlayer(0)) return {};  // the game ends, and the touch screen goes after the players
    Dictionary<int, int>& devices = GameManager::Options()->PlayerIDtoDeviceIndexMap;
    std::vector<int> bereft;
    int atKeyboard = s_atKeyboard;
    for (const int id : {0, 1}) {
        const OrvikInput& input = *GetInstanceForPlayer(id);
        const bool hasUsedPad = input.LastUsedPad();
        // For player 0 the value of s_atKeyboard proves nothing, since 0 is also what it starts
        // with.
        const bool playsWithKeys = !input.m_pad || (id == s_atKeyboard && id == 1 && !hasUsedPad);
        // A player marked kNothing has no m_pad either, but he isn't at the keys.
        if (playsWithKeys && devices[id] != kNothing) atKeyboard = id;
        // A spare becomes his own once he has used it. Until then it is put back among the free
        // pads, and its name doesn't replace that of his real one.
        const bool isOwn = !playsWithKeys && (hasUsedPad || !s_hasSpare[static_cast<size_t>(id)]);
        const InputDevice* pad = isOwn ? input.m_pad.Get() : nullptr;
        devices[id] = GetDeviceIndex(pad);
        s_hasSpare[static_cast<size_t>(id)] = devices[id] < 0;  // if he gets one now
        if (pad && devices[id] < 0) bereft.push_back(id);
        if (pad) s_ownPads[static_cast<size_t>(id)] = pad->Name();
    }
    GiveOwnPadsBack(devices);
    // A pad that nobody has is for him who has nothing; the keyboard is for who has no pad.
    for (const int id : {1 - atKeyboard, atKeyboard}) {
        // The one away from the keyboard chooses first. Each match overwrites the one before, so
        // the last free pad wins: of 0, 1 and 2, with 2 taken, he gets 1.
        if (devices[id] >= 0) continue;
        for (const int pad : Pads())
            if (pad != devices[1 - id]) devices[id] = pad;
    }
    s_atKeyboard = atKeyboard;
    // Whoever still has nothing shares the keyboard's index only if he is the one at the keys or
    // the other has a pad.
    for (const int id : {0, 1})
        if (devices[id] < 0) devices[id] = id == atKeyboard || PadOf(1 - id) ? KeyboardIndex() : kNothing;
    DestroyAllActions();
    MakeMissingActions();
    return bereft;
}

std::string KeptDevices::Of(int playerId) {
    const int index = DeviceIndexOf(playerId);
    // GiveBack finds him a pad in its second round, if one is left.
    if (index == kNothing) return "pad";  // which is gone just now
    return index >= 0 && index < KeyboardIndex() ? InputManager::Devices()[static_cast<size_t>(index)]->Name() : kKeys;
}

// Changes nothing when it returns false: with equal names nobody could tell whose pad is whose.
bool KeptDevices::GiveBack(const std::array<std::string, 2>& had) {
    if (had[0].empty() || had[0] == had[1]) return false;
    std::vector<int> pads = Pads();
    std::array<int, 2> given{-1, -1};
    const auto give = [&](int id, bool mayBeAnother) {
        const auto pad = std::ranges::find_if(pads, [&](int index) {
            return mayBeAnother || InputManager::Devices()[static_cast<size_t>(index)]->Name() == had[id];
        });
        if (given[id] >= 0 || had[id] == kKeys || pad == pads.end()) return;
        given[id] = *pad;
        pads.erase(pad);
    };
    // Both look for their own names before either takes a strange pad. If they had A and B, and B
    // and C are attached, player 1 gets B first and player 0 then gets C.
    for (const bool mayBeAnother : {false, true})
        for (const int id : {0, 1}) give(id, mayBeAnother);
    const int atKeyboard = had[1] == kKeys ? 1 : 0;
    for (const int id : {0, 1}) {
        const bool isAtKeyboard = id == atKeyboard || given[1 - id] >= 0;
        // If player 0 had a pad, player 1 the keys, and no pad is attached, player 0 becomes
        // kNothing and player 1 gets the keyboard.
        OrvikInput::ReassignPlayerPort(id, given[id] >= 0 ? given[id] : isAtKeyboard ? KeyboardIndex() : kNothing);
    }
    // Lets KeepControllers recognise a pad that is switched on later.
    s_ownPads = had;
    s_atKeyboard = atKeyboard;
    return true;
}

// --- Bindings ---

void OrvikInput::TryLoadBindings(int playerNum, TombrelActions* actions) {
    if (playerNum != 0 && playerNum != 1) return;
    const GameOptions* options = GameManager::Options();
    const std::string& text = playerNum == 0 ? options->playerOneBindingDataVTap3 : options->playerTwoBindingDataVTap3;
    const std::string& oldText = playerNum == 0 ? options->playerOneBindingData : options->playerTwoBindingData;
    // The older text counts only while the newer one is empty. Saving writes just the newer one,
    // which from then on takes precedence.
    const std::string& stored = text.empty() ? oldText : text;
    if (!stored.empty() && !actions->Load(stored))
        Log::Warning("The stored bindings of player {0} can't be read; the default ones hold.", playerNum + 1);
    actions->PostProcessAdditionalBlankControls(playerNum);
}

void OrvikInput::ForceLoadBindingInfoFromOptions() {
    bool hasPlayer = IsAnybodyHere();
    for (auto& [id, instance] : s_instances) {
        if (!instance || !instance->m_activeTombrelActions || (!hasPlayer && id != 0)) continue;
        // The text is chosen by who is the primary player, not by the instance's number, here as
        // in saving.
        TryLoadBindings(instance->IsPrimaryPlayers() ? 0 : 1, instance->m_activeTombrelActions);
    }
}

void OrvikInput::SaveBindingInfoToOptions() {
    if (!IsAnybodyHere()) return SavePlayerlessBindingsToOptions();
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
    if (IsAnybodyHere() || !instance) return;
    if (instance->m_activeTombrelActions)
        GameManager::Options()->playerOneBindingDataVTap3 = instance->m_activeTombrelActions->Save();
}

void OrvikInput::ResetBindingsToDefaults() {
    GameOptions* options = GameManager::Options();
    // The older texts have to go too, or TryLoadBindings would fall back on them. With all of them
    // empty the new sets keep their defaults, which are then saved.
    for (std::string* text :
         {&options->playerOneBindingData, &options->playerTwoBindingData, &options->playerOneBindingDataV2,
          &options->playerTwoBindingDataV2, &options->playerOneBindingDataVTap3, &options->playerTwoBindingDataVTap3})
        text->clear();
    DestroyAllActions();  // each keeps his device
    MakeMissingActions();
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
    // AutoDetect doesn't look at the attached pad.
    return preferred == ControllerSymbology::AutoDetect ? ControllerSymbology::Xbox : preferred;
}
