/*
 * Leads a character to an item, then plays its theft and leaves a note with the item's name. The
 * updates drive the walk while the character has a current path; once that is gone, they start one
 * coroutine for the rest. The coroutine shrinks the item towards the character, has it destroyed,
 * places the note and ends the state. Since the item may vanish or find an owner during the waits,
 * it is checked again after them.
 */
#include "text/actions/ThievingRatGrabby.h"

#include "actors/AIAnimator.h"
#include "ai/Path.h"
#include "combat/guns/Gun.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/passive/RingOfRedudizaruzIvuItem.h"
#include "items/pickups/SharedPickups.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "text/NoteDoer.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "world/debris/DebrisObject.h"

CLASS(ThievingRatGrabby, WalkingAction, TargetObject, NotePrefab);

// --- To the item ---

void ThievingRatGrabby::OnEnter() {
    // Sets the position from which the first Walk measures, so it has to come before any update.
    BeginWalk();
    // Without a target no path is asked for, and the updates go on to the grab as soon as there is
    // no current path.
    if (!TargetObject) return;
    const Vector2 place = TargetObject->sprite()->WorldCenter();
    Npc()->PathfindToPosition(place, place);
}

void ThievingRatGrabby::OnUpdate() {
    if (const Path* path = Npc()->CurrentPath) {
        // A path that stops short of the item isn't walked. The character is put one unit above
        // the item instead, and PlaceAt clears the path, which lets the grab begin in this same
        // update.
        if (path->WillReachFinalGoal)
            Walk();
        else if (TargetObject)
            PlaceAt(TargetObject->sprite()->WorldCenter() + Vector2(0, 1));
        else
            Npc()->CurrentPath = nullptr;
    }
    OnLateUpdate();
}

void ThievingRatGrabby::OnLateUpdate() {
    // The exchange is evaluated only when the path is gone, so the flag stays false during the
    // walk. Afterwards it yields true, and no second coroutine starts, however often this is
    // called.
    if (!Npc()->CurrentPath && !std::exchange(m_hasGrabbed, true)) Npc()->StartRoutine(this, HandleGrab());
}

// --- The theft ---

bool ThievingRatGrabby::IsTooLate() const {
    // An item counts as owned when a player is found on its object or above it in the hierarchy.
    const bool hasOwner = TargetObject && TargetObject->gameObject()->GetComponentInParent<PlayerController>();
    return Fsm()->ActiveState() != State() || hasOwner;
}

Routine ThievingRatGrabby::HandleGrab() {
    constexpr float kShrinkTime = 0.25f;
    constexpr Vector3 kPaws(0.4375f, 0.375f, 0);
    Ref<ThievingRatGrabby> self = this;  // keeps what is needed here
    AIAnimator* animator = Npc()->aiAnimator();
    animator->PlayUntilFinished("laugh");
    // The name is copied now, because the item is destroyed before the note is written.
    const std::string itemName = TargetObject ? TargetObject->EncounterNameOrDisplayName() : "";
    co_await Seconds(2);
    animator->PlayUntilFinished("grabby", true);
    co_await Seconds(0.55f);
    // By now 2.55 seconds of waiting have passed, in which a player may have picked the item up or
    // the machine may have changed its state.
    if (IsTooLate()) co_return;
    if (TargetObject) {
        // The list holds interactables of several kinds, so each is cast before the pointers are
        // compared. Other kinds give null and stay, since the target isn't null here.
        std::erase_if(RoomHandler::unassignedInteractableObjects, [this](const auto& interactable) {
            return dynamic_cast<const PickupObject*>(interactable.Get()) == TargetObject.Get();
        });
        // Kept because the item moves from here on, and a replacement is to lie where it was
        // first.
        const Vector3 start = TargetObject->transform()->Position();
        // At a part of 0.5 the scale is 0.55 and the item is halfway to the paws. The target is
        // tested at each step, as it may vanish between frames.
        co_await During(kShrinkTime, [&](float part) {
            if (!TargetObject) return false;
            TargetObject->transform()->SetLocalScale(Vector3::One() * Mathf::Lerp(1, 0.1f, part));
            TargetObject->transform()->SetPosition(Vector3::Lerp(start, Npc()->transform()->Position() + kPaws, part));
            return true;
        });
        if (TargetObject) TakeItem(start);
        co_await Seconds(0.9f);
    }
    animator->PlayUntilFinished("grab_laugh", true);
    co_await Seconds(1);
    LeaveNote(itemName);
    Finish();
}

// Whoever wears the rat's ring gets something else of the same worth, once.
void ThievingRatGrabby::LeaveReplacement(Vector3 place) const {
    using Quality = PickupObject::ItemQuality;
    const Quality quality = TargetObject->quality;
    if (!PassiveItem::IsFlagSetAtAll(ClassInfoOf<RingOfRedudizaruzIvuItem>)) return;
    // Items of these qualities are taken without a replacement.
    if (quality == Quality::COMMON || quality == Quality::SPECIAL || quality == Quality::EXCLUDED) return;
    const RewardManager* rewards = GameManager::Instance()->RewardManager();
    const PickupObject* drawn = nullptr;
    // The replacement is of the same kind as the stolen item. Anything that is neither gun,
    // passive item nor player item leaves drawn null, and nothing is spawned.
    if (Is<Gun>(TargetObject.Get()))
        drawn = LootEngine::GetItemOfTypeAndQuality<Gun>(quality, rewards->GunsLootTable);
    else if (Is<PassiveItem>(TargetObject.Get()))
        drawn = LootEngine::GetItemOfTypeAndQuality<PassiveItem>(quality, rewards->ItemsLootTable);
    else if (Is<PlayerItem>(TargetObject.Get()))
        drawn = LootEngine::GetItemOfTypeAndQuality<PlayerItem>(quality, rewards->ItemsLootTable);
    if (!drawn) return;
    const DebrisObject* debris = LootEngine::SpawnItem(drawn->gameObject(), place, Vector2(0, 1), 0);
    auto* replacement = debris ? debris->gameObject()->GetComponentInChildren<PickupObject>() : nullptr;
    // Both flags are set together, so that the replacement is ignored only until its pickup. One
    // that was ignored already keeps its own settings.
    if (replacement && !replacement->IgnoredByRat)
        replacement->IgnoredByRat = replacement->ClearIgnoredByRatFlagOnPickup = true;
    // Reached only after something was drawn, so a failed draw doesn't use up the flag.
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        PassiveItem::DecrementFlag(player, ClassInfoOf<RingOfRedudizaruzIvuItem>);
}

void ThievingRatGrabby::TakeItem(Vector3 place) {
    // Has to come first, since it reads the quality and kind of the target, which is destroyed
    // below.
    LeaveReplacement(place);
    SharedPickups::TellTaken(TargetObject);
    GameObject* taken = TargetObject->gameObject();
    if (auto* gun = As<Gun>(TargetObject.Get())) {
        gun->GetRidOfMinimapIcon();
        // A gun with a parent is removed together with that parent; destroying the gun alone would
        // leave the parent object behind.
        if (const Transform* parent = gun->transform()->Parent()) taken = parent->gameObject();
    }
    taken->Destroy();
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::ITEMS_TAKEN_BY_RAT, 1);
}

void ThievingRatGrabby::LeaveNote(const std::string& itemName) {
    RoomHandler* room = NpcRoom();
    if (!room || !NotePrefab) return;
    // The note is placed in cells counted from the room's corner: a character at (42, 17) in a
    // room based at (30, 10) gives (12, 7).
    const IntVector2 cell = IntXY(Npc()->transform()->Position()) - room->area->basePosition;
    const GameObject* placed = NotePrefab->InstantiateObject(room, cell);
    auto* note = placed ? placed->GetComponentInChildren<NoteDoer>() : nullptr;
    if (!note) return;
    const std::string token = "%ITEM";
    note->stringKey = StringTableManager::GetLongString("#THIEFRAT_NOTE_ITEM");
    // Only the first token is replaced, and a text without one stays as it is.
    if (size_t at = note->stringKey.find(token); at != std::string::npos)
        note->stringKey.replace(at, token.size(), itemName);
    // stringKey now holds finished text instead of a key, and this flag tells the note so.
    note->alreadyLocalized = true;
    room->RegisterInteractable(note);
}
