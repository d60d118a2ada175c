/*
 * Links a trigger volume in a room to the intro of a boss. On start the zone subscribes to its
 * body's trigger collisions and enters itself in its room's list. A collision with a player then
 * goes through the list of all health havers to the first boss whose intro waits for a zone, and
 * starts that intro.
 */
#include "bosses/common/BossTriggerZone.h"

#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "bosses/common/GenericIntroDoer.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/CollisionData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"

CLASS(BossTriggerZone, OrvikBehaviour);

void BossTriggerZone::WhenStarted() {
    specRigidbody()->OnTriggerCollision.Add<&BossTriggerZone::HandleTriggerCollision>(this);
    ParentRoom = GameManager::Instance()->Dungeon()->GetRoomFromPosition(IntVector2(specRigidbody()->UnitCenter()));
    if (ParentRoom) ParentRoom->bossTriggerZones.emplace_back(this);
}

void BossTriggerZone::HandleTriggerCollision(SpeculativeRigidbody* otherBody, SpeculativeRigidbody*,
                                             CollisionData* collision) {
    // Stays false while no fitting boss is found, so a later touch searches again; once an intro
    // has been started, further touches do nothing.
    if (HasTriggered) return;
    CollisionLayer layer = collision->OtherPixelCollider->CollisionLayer;
    auto* player = otherBody->GetComponent<PlayerController>();
    if (!PlaysOn(player) || (layer != CollisionLayer::PlayerHitBox && layer != CollisionLayer::PlayerCollider)) return;
    for (HealthHaver* health : StaticReferenceManager::AllHealthHavers) {
        auto* intro = health && health->IsBoss() ? health->GetComponent<GenericIntroDoer>() : nullptr;
        // Intros of the PlayerEnteredRoom type are passed over, since they start from their room's
        // Entered event.
        if (!intro || intro->triggerType != GenericIntroDoer::TriggerType::BossTriggerZone) continue;
        intro->visibilityManager()->ChangeToVisibility(RoomHandler::VisibilityStatus::CURRENT);
        intro->TriggerSequence(player, false);
        HasTriggered = true;
        return;
    }
}
