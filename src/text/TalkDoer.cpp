/*
 * Keeps a talking character going around its conversations: it picks the module to begin with,
 * offers itself to players, carries out what a talk leads to and answers being shot. WhenStarted
 * sets defaultModule and listens for collisions. Interact then records the player and hands over
 * to BeginConversation, while EachFrame breaks the talk off by distance. m_isTalking is shared by
 * all of these: while it is set, a new interaction is refused and shots are ignored. Results that
 * need time run as routines, which wait and then act.
 */
#include "text/TalkDoer.h"

#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/DistanceToSprite.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "text/actions/TruthChests.h"
#include "world/WitchCauldronController.h"
#include "world/breakables/MajorBreakable.h"

CLASS(TalkDoer, DungeonPlaceableBehaviour, modules, speakPoint, audioCharacterSpeechTag, echo1, echo2,
      alwaysWaitsForInput, conversationBreakRadius, usesOverrideInteractionRegion, overrideRegionOffset,
      overrideRegionDimensions, OverrideNoninteractable, FirstMeetingEverModule, FirstMeetingSessionModule,
      RepeatMeetingSessionModule, fallbackAnimName, defaultSpeechAnimName, hitAnimName, vanishAnimName,
      usesCustomBetrayalLogic, betrayalSpeechKey, betrayalSpeechSequential, betrayalSpeechIndex, DoesVanish,
      itemsToLeaveBehind);

// The body comes first and the sprite is the fallback, so a character without a body needs a
// sprite. Loot from a talk appears here.
Vector2 TalkDoer::Center() const { return specRigidbody() ? specRigidbody()->UnitCenter() : sprite()->WorldCenter(); }

// Looked up anew from the present position on every call, so it follows a character that has
// moved. Null while there is no floor.
RoomHandler* TalkDoer::Room() const {
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    return floor ? floor->GetRoomFromPosition(IntXY(transform()->Position())) : nullptr;
}

// The first match wins if two modules share an id. An unknown id gives null, and the callers here
// store that in defaultModule as it is.
TalkModule* TalkDoer::GetModuleFromName(const std::string& id) const {
    auto found = std::ranges::find_if(modules, [&id](const TalkModule* module) { return module->moduleID == id; });
    return found == modules.end() ? nullptr : found->Get();
}

// --- Meeting players ---

const std::string& TalkDoer::FirstModuleName() const {
    // Static, because the method returns a reference and a local string would be gone by then.
    static const std::string kStart = "start";
    // Without an encounterTrackable there is no count to ask for, and the character is never taken
    // as new.
    const bool isNew =
        encounterTrackable() && GameStatsManager::Instance()->QueryEncounterable(encounterTrackable()) == 0;
    // The first name that applies and is not empty wins. With "a" for the first meeting ever and
    // "b" for the session, a count of 0 gives "a" and a count of 3 gives "b". The repeat module is
    // reached only when the session one is empty, and "start" only when that is empty too.
    if (isNew && !FirstMeetingEverModule.empty()) return FirstMeetingEverModule;
    if (!FirstMeetingSessionModule.empty()) return FirstMeetingSessionModule;
    return RepeatMeetingSessionModule.empty() ? kStart : RepeatMeetingSessionModule;
}

void TalkDoer::WhenStarted() {
    DungeonPlaceableBehaviour::WhenStarted();
    defaultModule = GetModuleFromName(FirstModuleName());
    if (specRigidbody()) specRigidbody()->OnRigidbodyCollision.Add<&TalkDoer::OnRigidbodyCollision>(this);
    if (sprite()) SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black());
}

void TalkDoer::EachFrame() {
    if (!m_isTalking || !talkingPlayer) return;
    // Measured between the sprites' centres. With a radius of 5 a distance of exactly 5 still
    // holds the talk, and anything above ends it.
    const float distance = Vector2::Distance(talkingPlayer->sprite()->WorldCenter(), sprite()->WorldCenter());
    if (distance > conversationBreakRadius) ForceEndConversation();
}

// The talk would hold the player for ever.
void TalkDoer::WhenDisabled() {
    if (m_isTalking) ForceEndConversation();
}

float TalkDoer::GetDistanceToPoint(Vector2 point) {
    // m_uninteractable passes by itself after a time, while OverrideNoninteractable stays until
    // something clears it, such as another talker's result.
    if (IsDestroyed() || m_uninteractable || OverrideNoninteractable) return kOutOfReach;
    const Vector2 place = XY(transform()->Position());
    // The region is given in pixels from the object's position, 16 to a unit: an offset of 8 moves
    // it by half a unit, and a width of 32 makes it 2 units wide.
    if (usesOverrideInteractionRegion)
        return OrvikMathCollege::DistToRectangle(point, place + overrideRegionOffset / 16,
                                                 overrideRegionDimensions / 16);
    return DistanceToSprite(point, sprite());
}

void TalkDoer::OnExitRange(PlayerController* interactor) {
    // During a talk, stepping out of range is left to the distance check in EachFrame.
    if (!m_isTalking) UsualInteractable::OnExitRange(interactor);
}
InputFunctionInteractKeyType TalkDoer::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }

void TalkDoer::Interact(PlayerController* interactor) {
    // A second press, or a press by another player, must not replace talkingPlayer in the middle
    // of a talk.
    if (m_isTalking) return;
    // Recorded before the conversation begins, as the distance check and the cauldron result both
    // read it.
    talkingPlayer = interactor;
    ShowOutline(Color::Black());
    BeginConversation(interactor);
}

// --- What comes of a conversation ---

void TalkDoer::ProcessResponseAction(const TalkResult& result) {
    constexpr float kDelay = 3;
    // Null if the result names no object or the object is no talker. The cases that use it then do
    // nothing.
    auto* other = result.objectData ? result.objectData->GetComponent<TalkDoer>() : nullptr;
    switch (result.action) {
        case TalkResultAction::CHANGE_DEFAULT_MODULE: defaultModule = GetModuleFromName(result.actionData); return;
        case TalkResultAction::OPEN_TRUTH_CHEST: StartRoutine(DelayedChestOpen(kDelay)); return;
        case TalkResultAction::VANISH: StartRoutine(DelayedVanish(kDelay)); return;
        case TalkResultAction::TOSS_CURRENT_GUN_IN_POT: {
            // Only the direct parent is searched for the cauldron. Without one the gun is kept.
            const Transform* parent = transform()->Parent();
            auto* cauldron = parent ? parent->gameObject()->GetComponent<WitchCauldronController>() : nullptr;
            if (cauldron) cauldron->TossPlayerEquippedGun(talkingPlayer);
            return;
        }
        case TalkResultAction::RENDER_SILENT:
            // The text holds seconds: "2.5" gives 2.5, and text that is no number gives 0.
            StartRoutine(MakeUninteractable(std::strtof(result.actionData.c_str(), nullptr)));
            return;
        case TalkResultAction::CHANGE_DEFAULT_MODULE_OF_OTHER_TALKDOER:
            // The name is sought among the other talker's own modules, not among these.
            if (other) other->defaultModule = other->GetModuleFromName(result.actionData);
            return;
        case TalkResultAction::SPAWN_ITEM: LootEngine::SpewLoot(result.objectData, Center()); return;
        case TalkResultAction::MAKE_TALKDOER_INTERACTABLE:
            if (other) other->OverrideNoninteractable = false;
            return;
        case TalkResultAction::SPAWN_ITEM_FROM_TABLE:
            // The table may yield nothing, and then nothing is dropped.
            if (GameObject* item = result.lootTableData->SelectByWeightWithoutDuplicatesFullPrereqs({}, true, false))
                LootEngine::SpewLoot(item, Center());
            return;
        case TalkResultAction::CUSTOM_ACTION: ProcessCustomAction(result.customActionID); return;
    }
}

void TalkDoer::ProcessCustomAction(const std::string& customActionID) {
    Log::Error("Custom action: {0} is not implemented!", customActionID);
}

Routine TalkDoer::MakeUninteractable(float duration) {
    m_uninteractable = true;
    co_await Seconds(duration);
    m_uninteractable = false;
}

Routine TalkDoer::DelayedVanish(float delay) {
    co_await Seconds(delay);
    Vanish();
}

void TalkDoer::Vanish() {
    // The exit animation may still play for a while, so the room must stop offering the character
    // before it starts.
    if (RoomHandler* room = Room()) room->DeregisterInteractable(this);
    TextBoxManager::ClearTextBox(speakPoint);
    if (specRigidbody()) specRigidbody()->SetEnabled(false);
    // Moved up to the character's own parent, since children would be destroyed along with it.
    for (GameObject* item : itemsToLeaveBehind) item->transform()->SetParent(transform()->Parent());
    // Without such a clip the object goes at once.
    if (spriteAnimator() && spriteAnimator()->GetClipByName(vanishAnimName))
        spriteAnimator()->PlayAndDestroyObject(vanishAnimName);
    else
        gameObject()->Destroy();
}

Routine TalkDoer::DelayedChestOpen(float delay) {
    m_isOpeningTruthChest = true;
    co_await Seconds(delay);
    OpenTruthChest();
    m_isOpeningTruthChest = false;
}

void TalkDoer::OpenTruthChest() { TruthChests::Open(Room(), 1); }

// --- Being shot ---

void TalkDoer::OnRigidbodyCollision(CollisionData* collision) {
    const Projectile* projectile = collision->OtherRigidbody->projectile();
    // Such hits return before the count goes up, so shots during a talk or the betrayal speech
    // bring the character no nearer to vanishing.
    if (m_isTalking || m_isDealingWithBetrayal || !projectile || !Is<PlayerController>(projectile->Owner())) return;
    ++hitCount;
    if (usesCustomBetrayalLogic) {
        // The first counted hit warns and the second betrays. Later ones only raise the count, and
        // the usual reaction below is skipped.
        if (hitCount == 1) OnBetrayalWarning();
        if (hitCount == 2) OnBetrayal();
        return;
    }
    if (!hitAnimName.empty() && spriteAnimator()) spriteAnimator()->PlayForDuration(hitAnimName, -1, fallbackAnimName);
    // With DoesVanish, hit 1 brings the speech and hit 2 the exit. Without it, each counted hit
    // brings the speech again.
    if (DoesVanish && hitCount > 1)
        Vanish();
    else if (!betrayalSpeechKey.empty())
        StartRoutine(HandleBetrayal());
}

Routine TalkDoer::HandleBetrayal() {
    // Held over the whole speech, so that a burst of shots starts one routine and counts as one
    // hit.
    m_isDealingWithBetrayal = true;
    TextBoxManager::ClearTextBox(speakPoint);
    co_await NextFrame();
    const std::string text = betrayalSpeechSequential
                                 ? StringTableManager::GetStringSequential(betrayalSpeechKey, betrayalSpeechIndex)
                                 : StringTableManager::GetString(betrayalSpeechKey);
    TextBoxManager::ShowTextBox(speakPoint->Position() + Vector3(0, 0, -5), speakPoint, -1, text,
                                audioCharacterSpeechTag, true);
    co_await Seconds(4);
    // The box is taken down before the flag falls, so the next hit finds the speech point free.
    TextBoxManager::ClearTextBox(speakPoint);
    m_isDealingWithBetrayal = false;
}
