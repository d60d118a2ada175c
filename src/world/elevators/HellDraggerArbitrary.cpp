/*
 * Plays the drag effect on a player, aligned to the floor's grid, and hides him half a second
 * later. It neither holds him nor shows him again.
 */
#include "world/elevators/HellDraggerArbitrary.h"

#include "engine/math/Mathf.h"
#include "player/PlayerController.h"

CLASS(HellDraggerArbitrary, OrvikBehaviour, HellDragVFX);

void HellDraggerArbitrary::Do(PlayerController* enteredPlayer) {
    if (!enteredPlayer) return;
    if (GameObject* drag = enteredPlayer->PlayEffectOnActor(HellDragVFX, {0, -0.25f, 0}, false)) {
        constexpr Vector2 kWithinCell(0.1875f, 0.375f);
        Vector3 place = drag->transform()->Position();
        // The effect snaps to whole units, shifted by kWithinCell. An x of 10.3 becomes 10.4875,
        // rounds to 10 and ends at 9.8125; a y of 5.5 becomes 5.125, rounds to 5 and ends at
        // 5.375.
        drag->transform()->SetPosition({Mathf::Round(place.x + kWithinCell.x) - kWithinCell.x,
                                        Mathf::Round(place.y - kWithinCell.y) + kWithinCell.y, place.z});
    }
    StartRoutine(HandleGrabbyGrab(enteredPlayer));
}

Routine HellDraggerArbitrary::HandleGrabbyGrab(Ref<PlayerController> grabbedPlayer) {
    co_await Seconds(0.5f);
    if (grabbedPlayer) grabbedPlayer->SetIsVisible(false);
}
