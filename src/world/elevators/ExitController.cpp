/*
 * Leads the players to the next floor when one of them touches the body in the wall. Placement
 * first keeps a block of cells free of stamps and wall drawing; a collision with a player then
 * calls Leave. On a vice client that only asks the host, where the event runs the same method;
 * otherwise it fades out and loads.
 */
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"

// A way out in a wall, for those who touch it.
class ExitController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    int wallClearanceXStart = 1;  // cells, from its own
    int wallClearanceYStart = 1;
    int wallClearanceWidth = 4;
    int wallClearanceHeight = 4;

    void ConfigureOnPlacement(RoomHandler*) override {
        // With the exit at (10, 20) the default values give x 11 to 14 and y 21 to 24. Places
        // without a cell are skipped.
        Vector2 corner =
            IntXY(transform()->Position())
                .ToVector2(static_cast<float>(wallClearanceXStart), static_cast<float>(wallClearanceYStart));
        for (int x = 0; x < wallClearanceWidth; ++x)
            for (int y = 0; y < wallClearanceHeight; ++y)
                if (CellData* cell = GetCell(corner + IntVector2(x, y).ToVector2())) {
                    CellVisualData& looks = cell->cellVisualData;
                    looks.containsWallSpaceStamp = looks.containsObjectSpaceStamp = looks.shouldIgnoreWallDrawing =
                        true;
                }
    }

    void WhenStarted() override {
        if (auto* body = gameObject()->GetComponentInChildren<SpeculativeRigidbody>())
            body->OnRigidbodyCollision.Add<&ExitController::OnRigidbodyCollision>(this);
    }

    // Online the host leads both on, whoever of them has touched it.
    void Leave();

private:
    void OnRigidbodyCollision(CollisionData* collision) {
        if (collision->OtherRigidbody && collision->OtherRigidbody->GetComponent<PlayerController>()) Leave();
    }

    // Neither flag is ever cleared: an exit leaves, or asks the host, once.
    bool m_isLeaving = false;
    bool m_hasAskedHost = false;
};
CLASS(ExitController, DungeonPlaceableBehaviour, wallClearanceXStart, wallClearanceYStart, wallClearanceWidth,
      wallClearanceHeight);

static const WorldEvent<> s_leave("LeaveThroughWall", EventPath::ToHost, &ExitController::Leave);

void ExitController::Leave() {
    constexpr float kTime = 0.5f;
    if (GameNetPortal::IsViceClient()) {
        // Contacts can repeat while the host's answer is on its way; the exchange lets only the
        // first send.
        if (!std::exchange(m_hasAskedHost, true)) s_leave.Tell();
        return;
    }
    if (std::exchange(m_isLeaving, true)) return;
    // Fade and load share one time, so the level changes when the picture is black.
    if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(kTime);
    GameManager::Instance()->DelayedLoadNextLevel(kTime);
}
