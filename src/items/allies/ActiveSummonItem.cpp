/*
 * Using the item puts a companion on a free cell near the user, and a second one if the synergy is
 * active. If it is timed, a routine on the owner counts its lifespan and cuts it short when the
 * room has no opponents left. DestroyCompanion clears both references at once, while the farewell
 * goes on in a routine of the dungeon that no longer needs the item.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/BehaviorSpeculator.h"
#include "core/GameObjectExtensions.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/active/PlayerItem.h"
#include "items/allies/CompanionController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"

namespace {
// Calls somebody who helps in the fight, and leaves when it is over.
class ActiveSummonItem : public PlayerItem {
public:
    std::string CompanionGuid;
    bool HasDoubleSynergy = false;  // then two come
    CustomSynergyType DoubleSynergy{};
    IntVector2 CustomClearance;  // at least so many cells must be free
    Vector2 CustomOffset;
    bool IsTimed = false;
    float Lifespan = 60;
    std::string IntroDirectionalAnimation;
    std::string OutroDirectionalAnimation;
    Ref<GameObject> DepartureVFXPrefab;

    // HasOpponents also makes sure that there is a current room, which PlaceCompanion uses without
    // a check.
    bool CanBeUsed(PlayerController* user) override { return HasOpponents(user) && PlayerItem::CanBeUsed(user); }

protected:
    void DoEffect(PlayerController* user) override {
        // Those of an earlier use leave first, as the two fields can hold just one pair.
        DestroyCompanion();
        CreateCompanion(user);
    }
    void OnPreDrop(PlayerController* user) override {
        PlayerItem::OnPreDrop(user);
        if (!m_isCurrentlyActive) return;
        SetIsCurrentlyActive(false);
        DestroyCompanion();
    }

private:
    static bool HasOpponents(const PlayerController* user) {
        return user->CurrentRoom() && user->CurrentRoom()->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
    }
    void CreateCompanion(PlayerController* owner);
    // Null when there is no room for it.
    CompanionController* PlaceCompanion(PlayerController* owner, Vector2 nearbyPoint) const;
    void DestroyCompanion();
    void SendAway(Ref<GameObject>& companion);
    static FreeRoutine HandleLifespan(Ref<ActiveSummonItem> item, Ref<GameObject> companion,
                                      Ref<PlayerController> owner);
    static FreeRoutine HandleDeparture(Ref<AIActor> companion, std::string outro, Ref<GameObject> departureEffect);

    Ref<GameObject> m_extantCompanion;
    Ref<GameObject> m_extantSecondCompanion;
};
CLASS(ActiveSummonItem, PlayerItem, CompanionGuid, HasDoubleSynergy, DoubleSynergy, CustomClearance, CustomOffset,
      IsTimed, Lifespan, IntroDirectionalAnimation, OutroDirectionalAnimation, DepartureVFXPrefab);

// --- Coming ---

void ActiveSummonItem::CreateCompanion(PlayerController* owner) {
    Vector2 place = owner->transform()->Position();
    CompanionController* first = PlaceCompanion(owner, place);
    // Without a first companion the second isn't tried either.
    if (!first) return ComeToNothing();
    m_extantCompanion = first->gameObject();
    // Must be set before Initialize, which reads it when it chooses the collision layers.
    first->companionID = CompanionController::CompanionIdentifier::GATLING_GULL;
    first->Initialize(owner);
    // The routine gets the companion itself, so that it can tell later whether that one is still
    // the current one.
    if (IsTimed) owner->StartRoutine(HandleLifespan(this, m_extantCompanion, owner));
    if (!HasDoubleSynergy || !owner->HasActiveBonusSynergy(DoubleSynergy)) return;
    // The search starts one cell to the left and below. The cell that is found may lie elsewhere.
    CompanionController* second = PlaceCompanion(owner, place - Vector2::One());
    if (!second) return;
    m_extantSecondCompanion = second->gameObject();
    second->Initialize(owner);
}

CompanionController* ActiveSummonItem::PlaceCompanion(PlayerController* owner, Vector2 nearbyPoint) const {
    AIActor* prefab = EnemyDatabase::GetOrLoadByGuid(CompanionGuid);
    if (!prefab) return nullptr;
    IntVector2 clearance = prefab->Clearance();
    // The larger value counts on each axis: a prefab of 2 by 2 with a custom clearance of 3 by 1
    // needs 3 by 2.
    clearance = {std::max(clearance.x, CustomClearance.x), std::max(clearance.y, CustomClearance.y)};
    std::optional<IntVector2> cell =
        owner->CurrentRoom()->GetNearestAvailableCell(nearbyPoint, clearance, CellTypes::FLOOR);
    if (!cell) return nullptr;
    GameObject* companion = GameObject::Instantiate(prefab->gameObject(), cell->ToVector2() + CustomOffset);
    if (!IntroDirectionalAnimation.empty())
        companion->GetComponent<AIAnimator>()->PlayUntilFinished(IntroDirectionalAnimation, true);
    // A prefab that brings its own controller keeps it and its settings; otherwise it gets one
    // with the defaults.
    return GetOrAddComponent<CompanionController>(companion);
}

// --- Leaving ---

FreeRoutine ActiveSummonItem::HandleLifespan(Ref<ActiveSummonItem> item, Ref<GameObject> companion,
                                             Ref<PlayerController> owner) {
    item->m_activeDuration = item->Lifespan;
    item->SetIsCurrentlyActive(true);
    // Returning false ends the wait early. With a lifespan of 60, a room that is cleared after 20
    // seconds sends the companion away at 20.
    co_await Over(item->Lifespan, [&](float part, float elapsed) {
        if (!HasOpponents(owner)) return false;
        item->m_activeElapsed = elapsed;
        return true;
    });
    // A later use has put another companion in the field, and its own routine will end that one.
    // Without this check the old routine would send the new companion away too soon.
    if (item->m_extantCompanion != companion) co_return;
    item->SetIsCurrentlyActive(false);
    item->DestroyCompanion();
}

void ActiveSummonItem::DestroyCompanion() {
    SendAway(m_extantCompanion);
    SendAway(m_extantSecondCompanion);
}

// Takes the field by reference and empties it at once, so a companion that still plays its
// farewell no longer counts as present and a new one can come meanwhile.
void ActiveSummonItem::SendAway(Ref<GameObject>& companion) {
    if (!companion) return;
    if (OutroDirectionalAnimation.empty())
        companion->Destroy();
    else
        GameManager::Instance()->Dungeon()->StartRoutine(
            HandleDeparture(companion->GetComponent<AIActor>(), OutroDirectionalAnimation, DepartureVFXPrefab));
    companion = nullptr;
}

// Plays the farewell on the spot, then replaces the companion with an effect that rises out of
// sight. All it needs is passed by value, so it can outlast the item.
FreeRoutine ActiveSummonItem::HandleDeparture(Ref<AIActor> companion, std::string outro,
                                              Ref<GameObject> departureEffect) {
    constexpr float kOutro = 3, kRise = 75, kRiseTime = 1.5f;
    // Behavior, speed and path all have to stop, or it would walk on during the animation.
    companion->behaviorSpeculator()->SetEnabled(false);
    companion->specRigidbody()->Velocity = {};
    companion->ClearPath();
    companion->aiAnimator()->PlayForDuration(outro, kOutro, true);
    // Waits for the length of the clip and not for kOutro. It has to be read after the call above,
    // which makes the outro the current clip.
    co_await Seconds(companion->aiAnimator()->CurrentClipLength());
    if (!companion) co_return;

    // Read before the companion is destroyed, as the effect starts from here.
    Vector3 start = companion->sprite()->transform()->Position();
    Ref<GameObject> effect = departureEffect ? GameObject::Instantiate(departureEffect, start) : nullptr;
    companion->gameObject()->Destroy();
    // Half of the time lifts the effect by 37.5. Without an effect the first step returns false,
    // and the routine ends here.
    co_await During(kRiseTime, [&](float part) {
        if (!effect) return false;
        effect->transform()->SetPosition(start + Vector3(0, kRise * part, 0));
        return true;
    });
    if (effect) effect->Destroy();
}
}  // namespace
