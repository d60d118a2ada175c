/*
 * Runs the talk with a figure that opens a secret room in return for certain items. Initialize
 * registers it with its room and has the required items spread over the floor. Interact starts
 * HandleDialog, which says the intro and then lets AskForItem ask for each missing item that some
 * player carries. What was given is kept as bits in m_supplied, so the items can come over several
 * talks, and the door opens once all bits are set. The secret room must be assigned before a
 * player comes into range.
 */
#include "world/secrets/ComplexSecretRoomTrigger.h"

#include "core/shown/Answers.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Routines.h"
#include "input/AimDevice.h"
#include "input/InputFunctionInteractKeyType.h"
#include "input/OrvikInput.h"
#include "items/ItemState.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "world/secrets/SecretRoomManager.h"

CLASS(ComplexSecretRoomTrigger, OrvikBehaviour, introStringKey, RequiredObjectIds, RequiredItemSupplyKeys, speakPoint);
STATE(ComplexSecretRoomTrigger, m_supplied);

void ComplexSecretRoomTrigger::Initialize(RoomHandler* room) {
    m_parentRoom = room;
    room->RegisterInteractable(this);
    std::vector<Ref<PickupObject>> required;
    for (int id : RequiredObjectIds) required.emplace_back(PickupObjectDatabase::GetById(id));
    GameManager::Instance()->Dungeon()->data->DistributeComplexSecretPuzzleItems(required, room, false, 0);
}

float ComplexSecretRoomTrigger::GetDistanceToPoint(Vector2 point) {
    return Vector2::Distance(point, sprite()->WorldCenter());
}
void ComplexSecretRoomTrigger::OnEnteredRange(PlayerController* interactor) {
    if (!referencedSecretRoom->IsOpen()) UsualInteractable::OnEnteredRange(interactor);
}
InputFunctionInteractKeyType ComplexSecretRoomTrigger::GetInteractKeyType() {
    return InputFunctionInteractKeyType::Talk;
}

void ComplexSecretRoomTrigger::Interact(PlayerController* interactor) {
    // Of the floor, which doesn't fall asleep with the room.
    if (!std::exchange(m_isInteracting, true))
        Routines::Start(GameManager::Instance()->Dungeon(), this, HandleDialog(interactor));
}

// --- The conversation ---

void ComplexSecretRoomTrigger::Say(const std::string& key) const {
    TextBoxManager::ShowTextBox(speakPoint->Position() + Vector3(0, 0, -5), speakPoint, -1,
                                StringTableManager::GetString(key));
}

namespace {
struct Carried {
    PlayerController* carrier = nullptr;
    PickupObject* item = nullptr;
};
}  // namespace

// Whatever has the same name will do, also if a partner has it who may be dead.
static Carried FindCarried(int requiredId) {
    const std::string name = PickupObjectDatabase::GetById(requiredId)->DisplayName();
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        for (PickupObject* item : player->additionalItems)
            if (item->DisplayName() == name) return {player, item};
    return {};
}

namespace {
// With the presses that go on, a player uses nothing and doesn't shoot.
class Listener {
public:
    explicit Listener(PlayerController* player) : m_player(player) { player->IsTalking = true; }
    // The destructor frees the player however the routine ends, also when it is dropped halfway.
    ~Listener() {
        if (m_player) m_player->IsTalking = false;
    }
    // A copy would free the player as soon as it was destroyed, in the middle of the talk.
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

    bool GoesOn() const {
        const OrvikInput& input = *OrvikInput::GetInstanceForPlayer(m_player->PlayerIDX);
        // Without a pad, the click that moves the talk on would also be taken as a shot.
        if (!AimDevice::IsPad(input)) m_player->SuppressThisClick = true;
        return input.WasAdvanceDialoguePressed();
    }

private:
    Ref<PlayerController> m_player;
};
}  // namespace

Routine ComplexSecretRoomTrigger::HandleDialog(Ref<PlayerController> player) {
    const Listener listener(player);
    Say(introStringKey);
    // Waits a frame before the first look, so that the press that began the talk doesn't skip the
    // intro. The player is tested first because GoesOn dereferences it.
    do co_await NextFrame();
    while (player && !listener.GoesOn());
    TextBoxManager::ClearTextBox(speakPoint);

    for (size_t i = 0; i < RequiredObjectIds.size(); ++i) {
        // An item that was given already yields an empty Carried, and is passed over like one that
        // nobody has.
        const auto [carrier, item] = HasGot(i) ? Carried() : FindCarried(RequiredObjectIds[i]);
        if (!item) continue;
        Say(RequiredItemSupplyKeys[i]);
        co_await AskForItem(player, i, carrier, item);
    }
    m_isInteracting = false;
    // With three items the goal is 1 << 3 = 8: all given makes 7 + 1 = 8, while the first and
    // third alone make 5 + 1 = 6 and end the talk here. An empty list gives 1 on both sides and
    // opens at once.
    if (m_supplied + 1 != 1 << RequiredObjectIds.size()) co_return;
    m_parentRoom->DeregisterInteractable(this);
    if (!referencedSecretRoom->IsOpen()) referencedSecretRoom->OpenDoor();
}

Routine ComplexSecretRoomTrigger::AskForItem(Ref<PlayerController> player, size_t index, Ref<PlayerController> carrier,
                                             Ref<PickupObject> item) {
    Answers* answers = Answers::Instance();
    co_await NextFrame();
    // The options may be refused at first, so this tries again each frame until they are shown.
    while (!answers->DisplayPlayerConversationOptions(
        player, {StringTableManager::GetString("#YES"), StringTableManager::GetString("#NO")}))
        co_await NextFrame();
    int answer = 0;
    while (!answers->GetPlayerConversationResponse(answer)) co_await NextFrame();
    TextBoxManager::ClearTextBox(speakPoint);
    // Answer 0 is yes, the first option. The item or its carrier may have gone while the question
    // stood open.
    if (answer != 0 || !item || !carrier) co_return;
    m_supplied |= 1 << index;
    carrier->UsePuzzleItem(item);
}
