/*
 * Puts an object in a room that hands out one pickup and is then used up. On start it registers
 * with its room and gets a black outline; Interact gives the thing, while UseUp only brings about
 * the used state. Both set m_pickedUp, which IsUsedUp reports.
 */
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PickupObject.h"
#include "items/UsualInteractable.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "state/IUsableOnce.h"

// Gives one thing to the first player who uses it.
class BasicInteractItemGiver : public OrvikBehaviour, public UsualInteractable, public IUsableOnce {
public:
    // With an id that the database doesn't know, nothing is given, yet the object is used up and
    // its flag is set all the same.
    int pickupIdToGive = -1;
    TombrelFlags flagToSetOnAcquisition = TombrelFlags::NONE;
    bool destroyThisOnAcquisition = false;

    void WhenStarted() override {
        // The position is rounded to a whole tile to look up the room. There may be none, so each
        // later use of m_room is checked.
        m_room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(
            IntXY(transform()->Position(), VectorConversions::Round));
        if (m_room) m_room->RegisterInteractable(this);
        ShowOutline(Color::Black());
    }

    void Interact(PlayerController* interactor) override {
        // Marks it as used before anything is given, so a second call ends here and can't give
        // twice.
        if (std::exchange(m_pickedUp, true)) return;
        if (flagToSetOnAcquisition != TombrelFlags::NONE)
            GameStatsManager::Instance()->SetFlag(flagToSetOnAcquisition, true);
        if (m_room) m_room->DeregisterInteractable(this);
        if (PickupObject* pickup = PickupObjectDatabase::GetById(pickupIdToGive))
            LootEngine::TryGivePrefabToPlayer(pickup->gameObject(), interactor, true);
        // Otherwise it stays where it is, but its room no longer offers it.
        if (!destroyThisOnAcquisition) return;
        SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
        gameObject()->Destroy();
    }

    bool IsUsedUp() const override { return m_pickedUp; }
    void UseUp() override {
        // Neither gives the pickup nor sets the flag.
        m_pickedUp = true;
        if (m_room) m_room->DeregisterInteractable(this);
        if (destroyThisOnAcquisition) gameObject()->Destroy();
    }

private:
    float OutlineDistance() const override { return 0.1f; }
    bool HasBlackOutline() const override { return true; }

    bool m_pickedUp = false;
    Ref<RoomHandler> m_room;
};
CLASS(BasicInteractItemGiver, OrvikBehaviour, pickupIdToGive, flagToSetOnAcquisition, destroyThisOnAcquisition);
