/*
 * Links a button's state machine to the choice between saving the run and going on, by looking up
 * two of its variables once and writing them later. In a multiplayer session the button is
 * removed, and the option stays unconnected.
 */
#include "world/elevators/CryoOption.h"

#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "text/TalkDoerLite.h"

// A session keeps its run only while somebody plays on, so nothing could be put on ice there.
void CryoOption::Connect(TalkDoerLite& button) {
    if (GameNetPortal::IsMultiplayerMode()) return Remove(button);
    const ScriptrailFsm* script = button.scriptrailFsm();
    if (!script) return;
    auto find = [&](const char* name) {
        // The lookup asks for a bool variable, which is what the unchecked cast relies on.
        return static_cast<BoolVariable*>(script->FindVariable(name, FieldTypeOf<bool>));
    };
    m_isCryo = find("IS_CRYO");
    m_isNormal = find("IS_NORMAL");
}

void CryoOption::Remove(TalkDoerLite& button) {
    if (RoomHandler* room = GetAbsoluteRoom(button.transform()->Position())) room->DeregisterInteractable(&button);
    // The button may also be listed here, outside its room, so both places are cleared.
    std::erase_if(RoomHandler::unassignedInteractableObjects,
                  [&button](const auto& thing) { return thing.Get() == &button; });
    for (SpeculativeRigidbody* body : button.gameObject()->GetComponentsInChildren<SpeculativeRigidbody>(true))
        body->SetEnabled(false);
    button.gameObject()->SetActive(false);
}

void CryoOption::Show(bool isCryo, bool isNormal) {
    // Without a script, or with either variable not found, there is nothing to write to.
    if (!IsConnected()) return;
    m_isCryo->value = isCryo;
    m_isNormal->value = isNormal;
}

void CryoOption::Choose(bool isCryo, spkSpriteAnimator* animator, const std::string& clip) {
    Show(isCryo, !isCryo);
    if (animator && !clip.empty()) animator->Play(clip);
}
