/*
 * Holds the conversation between a shrine and a player. Interact starts a routine through
 * Converse, which shows the tablet, waits in AwaitAnswer and finds the reply in m_answer.
 * OneTimeShrine leaves the room's interactables before it talks and returns to them if the player
 * declines, while LastingShrine can be used until IsSpent. ConfigureOnPlacement has to run first,
 * since it stores the room that the icon, the lanterns and the registration need.
 */
#include "world/shrines/TalkingShrine.h"

#include "core/OrvikMathCollege.h"
#include "core/shown/Answers.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Routines.h"
#include "input/InputFunctionInteractKeyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"

CLASS(TalkingShrine, DungeonPlaceableBehaviour, displayTextKey, acceptOptionKey, declineOptionKey, talkPoint,
      onPlayerVFX, playerVFXOffset, AlternativeOutlineTarget);
CLASS(OneTimeShrine, TalkingShrine);
CLASS(LastingShrine, TalkingShrine, spentOptionKey);

// ShowTablet sets the input override under this key and AwaitAnswer clears it, so both must use
// the same one.
constexpr const char* kTalking = "shrineConversation";

// --- Its place ---

void TalkingShrine::ConfigureOnPlacement(RoomHandler* room) { m_parentRoom = room; }

void TalkingShrine::HangLanterns() {
    m_parentRoom->OptionalDoorTopDecorable = ResourceCache::Acquire("Global Prefabs/Shrine_Lantern");
}

void TalkingShrine::RegisterMinimapIcon() {
    if (FloorMap::HasInstance())
        m_instanceMinimapIcon = FloorMap::Instance()->RegisterRoomIcon(
            m_parentRoom, OrvikResources::Load("Global Prefabs/Minimap_Shrine_Icon"));
}
void TalkingShrine::GetRidOfMinimapIcon() {
    // Without an icon this does nothing, so it may be called twice, or where there was no FloorMap
    // to register with.
    if (m_instanceMinimapIcon) FloorMap::Instance()->DeregisterRoomIcon(m_parentRoom, m_instanceMinimapIcon);
    m_instanceMinimapIcon = nullptr;
}
spkBaseSprite* TalkingShrine::MinimapIconSprite() const {
    return m_instanceMinimapIcon ? m_instanceMinimapIcon->GetComponent<spkBaseSprite>() : nullptr;
}

// --- Players near it ---

float TalkingShrine::GetDistanceToPoint(Vector2 point) {
    return sprite() ? SeemingDistance(*specRigidbody(), point) : kNowhere;
}

// Measured from the nearest point of the body and divided by kNearness, so the shrine seems closer
// than it is: 3 units away counts as 2.
float TalkingShrine::SeemingDistance(const SpeculativeRigidbody& body, Vector2 point) {
    constexpr float kNearness = 1.5f;
    return Vector2::Distance(
               point, OrvikMathCollege::ClosestPointOnRectangle(point, body.UnitBottomLeft(), body.UnitDimensions())) /
           kNearness;
}

spkBaseSprite* TalkingShrine::Picture() const {
    return AlternativeOutlineTarget ? AlternativeOutlineTarget.Get() : sprite();
}
InputFunctionInteractKeyType TalkingShrine::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }

// --- The conversation ---

void TalkingShrine::Converse(Routine conversation) {
    Routines::Start(GameManager::Instance()->Dungeon(), this, std::move(conversation));
}

// Overrides the player's input until AwaitAnswer clears it, so each use must be followed by that.
void TalkingShrine::ShowTablet(PlayerController* player, const std::string& text) {
    TextBoxManager::ShowStoneTablet(talkPoint->Position(), talkPoint, -1, text);
    player->SetInputOverride(kTalking);
    m_isAsking = true;
}

Routine TalkingShrine::AwaitAnswer(Ref<PlayerController> player, std::vector<std::string> answers) {
    // The other player may be choosing elsewhere, or begin a fight there. Who is fetched into it declines.
    const Ref<RoomHandler> room = player->CurrentRoom();
    bool isAsked = false;
    // Repeats until the options are shown or the player has left the room. In the second case
    // isAsked stays false and the wait for a reply is skipped.
    while (player->CurrentRoom() == room &&
           !(isAsked = Answers::Instance()->DisplayPlayerConversationOptions(player, answers)))
        co_await NextFrame();
    // Callers put the answer that declines last, and it stands if the player was never asked. With
    // two answers that is 1, with one it is 0.
    m_answer = static_cast<int>(answers.size()) - 1;
    while (isAsked && !Answers::Instance()->GetPlayerConversationResponse(m_answer)) co_await NextFrame();
    player->ClearInputOverride(kTalking);
    TextBoxManager::ClearTextBox(talkPoint);
    m_isAsking = false;
}

void TalkingShrine::PlayEffectOn(PlayerController* player) const {
    if (onPlayerVFX) player->PlayEffectOnActor(onPlayerVFX, playerVFXOffset);
}

// --- Once ---

void OneTimeShrine::UseUp() {
    TalkingShrine::UseUp();
    m_parentRoom->DeregisterInteractable(this);
}

void OneTimeShrine::Interact(PlayerController* interactor) {
    if (m_useCount > 0) return;
    // Comes before the talk begins, so that the other player can't start a second one meanwhile.
    UseUp();
    Converse(HandleShrineConversation(interactor));
}

void OneTimeShrine::BecomeUsableAgain() {
    --m_useCount;
    m_parentRoom->RegisterInteractable(this);
}

Routine OneTimeShrine::HandleShrineConversation(Ref<PlayerController> interactor) {
    ShowTablet(interactor, StringTableManager::GetString(displayTextKey));
    co_await NextFrame();
    // Kept from before the question, because it decides what the reply means: 0 accepts if that
    // was offered, and declines if it wasn't.
    const bool canUse = CanBeUsed(*interactor);
    std::vector<std::string> answers{StringTableManager::GetString(declineOptionKey)};
    if (canUse) answers.insert(answers.begin(), StringTableManager::GetString(acceptOptionKey));
    co_await AwaitAnswer(interactor, answers);
    if (canUse && m_answer == 0)
        DoShrineEffect(interactor);
    else
        BecomeUsableAgain();
}

// --- Again and again ---

void LastingShrine::Interact(PlayerController* interactor) {
    // The tablet of a talk under way stands at this point, so a second talk can't begin on top of
    // it.
    if (TextBoxManager::HasTextBox(talkPoint)) return;
    if (!IsSpent()) {
        ++m_useCount;
        Converse(HandleShrineConversation(interactor));
    } else if (!spentOptionKey.empty()) {
        Converse(HandleSpentText(interactor));
    }
}

Routine LastingShrine::HandleSpentText(Ref<PlayerController> interactor) {
    ShowTablet(interactor, StringTableManager::GetLongString(spentOptionKey));
    // The answer changes nothing here, but the wait is what clears the tablet and frees the
    // player.
    co_await AwaitAnswer(interactor, {StringTableManager::GetString(declineOptionKey)});
}
