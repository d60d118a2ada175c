/*
 * Keeps a boss inside the area of his room while it is sealed, in two ways. MayStandOn answers for
 * single cells of a path, and HoldBack, hooked to the body's MovementRestrictor, rejects pixel
 * steps that would cross the edge. Both ask IsHeld first, so neither limits anyone else.
 */
#include "actors/StaysInRoom.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(StaysInRoom, OrvikBehaviour);

void StaysInRoom::WhenStarted() { specRigidbody()->MovementRestrictor.Add<&StaysInRoom::HoldBack>(this); }

bool StaysInRoom::IsHeld(const AIActor& actor) {
    return actor.parentRoom && actor.parentRoom->IsSealed() && actor.healthHaver() && actor.healthHaver()->IsBoss();
}

static bool IsInside(const CellArea& area, IntVector2 cell, IntVector2 size) {
    // The far edge is exclusive. In an area 20 cells wide, a body 2 wide fits at offset 18, as 18
    // + 2 = 20, but not at 19.
    const IntVector2 from = cell - area.basePosition, to = from + size;
    return from.x >= 0 && from.y >= 0 && to.x <= area.dimensions.x && to.y <= area.dimensions.y;
}

bool StaysInRoom::MayStandOn(const AIActor& actor, IntVector2 cell) {
    if (!IsHeld(actor)) return true;
    const CellArea& area = *actor.parentRoom->area;
    // The second half lets him through when he already stands outside; otherwise he would find no
    // cell to walk back over.
    return IsInside(area, cell, actor.Clearance()) || !IsInside(area, actor.PathTile(), actor.Clearance());
}

bool StaysInRoom::LeadsOut(const SpeculativeRigidbody& body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                           IntVector2 min, IntVector2 max) {
    const PixelCollider& feet = *body.PrimaryPixelCollider();
    const IntVector2 step = pixelOffset - previousPixelOffset;
    const IntVector2 from = feet.LowerLeft() + pixelOffset, to = feet.UpperRight() + pixelOffset;
    // Only the direction of the step counts, so moving inwards or along an edge is allowed even
    // from outside. The minimum is the first pixel inside, the maximum the first one beyond.
    return (step.x < 0 && from.x < min.x) || (step.x > 0 && to.x >= max.x) || (step.y < 0 && from.y < min.y) ||
           (step.y > 0 && to.y >= max.y);
}

void StaysInRoom::HoldBack(SpeculativeRigidbody* body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                           bool& validLocation) {
    constexpr int kCell = 16;
    const AIActor* boss = aiActor();  // none any more where his remains are in the way
    if (!validLocation || !body->CollideWithTileMap || !boss || !IsHeld(*boss)) return;
    const CellArea& area = *boss->parentRoom->area;
    // Cells become pixels: a base of 10 and a width of 20 give 160 and 480, so 479 is the last
    // column allowed.
    const IntVector2 min = area.basePosition * kCell, max = (area.basePosition + area.dimensions) * kCell;
    if (LeadsOut(*body, previousPixelOffset, pixelOffset, min, max)) validLocation = false;
}
