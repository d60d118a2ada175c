/*
 * Finds the chests of a room whose names contain "truth", in upper or lower case, and opens them.
 * The chests are unlocked at once; only the animation that removes the lock waits for the delay.
 */
#include "text/actions/TruthChests.h"

#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/Chest.h"
#include "render/spkSpriteAnimator.h"

static bool IsTruthChest(const Chest* chest) {
    std::string name = chest->Name();
    // The character is taken as unsigned because std::tolower is undefined for negative values
    // other than EOF.
    std::ranges::transform(name, name.begin(), [](unsigned char character) { return std::tolower(character); });
    return name.find("truth") != std::string::npos;
}

std::vector<Chest*> TruthChests::In(const RoomHandler* room) {
    if (!room) return {};
    std::vector<Chest*> chests = room->GetComponentsInRoom<Chest>();
    std::erase_if(chests, std::not_fn(IsTruthChest));
    return chests;
}

static FreeRoutine OpenLock(Ref<spkSpriteAnimator> lock, float delay) {
    if (delay > 0) co_await Seconds(delay);
    // Tested after the wait, since the lock may be gone by then.
    if (lock) lock->PlayAndDestroyObject("truth_lock_open");
}

void TruthChests::Open(const RoomHandler* room, float lockDelay) {
    // A null room gives an empty list, so nothing happens.
    for (Chest* chest : In(room)) {
        chest->IsLocked = chest->IsSealed = false;
        const Transform* lock = chest->transform()->Find("lock");
        auto* animator = lock ? lock->gameObject()->GetComponentInChildren<spkSpriteAnimator>() : nullptr;
        if (!animator) continue;
        animator->StopAndResetFrame();
        chest->StartRoutine(OpenLock(animator, lockDelay));
    }
}
