/*
 * Frames the intro of a wall boss and sees to it that players end up no lower than a line six
 * units below the wall. The exit position is raised to that line, and when the intro ends, players
 * in the boss's room who are still below it are warped up.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/wall/ZezizIduvController.h"
#include "core/IntVector2.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/WhoPlays.h"

// The camera stays with the wall.
class ZezizIduvIntroDoer : public SpecificIntroDoer {
public:
    std::string preIntro;

    IntVector2 OverrideExitBasePosition(DungeonDataDirection, IntVector2 exitBaseCenter) override {
        // With the wall's bottom at 30.5 the line lies at 24.5, cut to 24: an exit base at 20 is
        // raised to 24, one at 27 stays.
        return {exitBaseCenter.x, std::max(exitBaseCenter.y, static_cast<int>(Start()))};
    }
    std::optional<Vector2> OverrideOutroPosition() override { return GetComponent<ZezizIduvController>()->CameraPos; }
    void OnCameraIntro() override { aiAnimator()->PlayUntilCancelled(preIntro); }
    void OnCleanup() override { aiAnimator()->EndAnimation(); }
    void EndIntro() override {
        GetComponent<ZezizIduvController>()->ModifyCamera(true);
        for (PlayerController* player : PlayersHere())
            if (player->CurrentRoom() == aiActor()->parentRoom) BringIntoView(*player);
    }

private:
    // The height at which players are seen between the wall and its name.
    float Start() const {
        constexpr float kDistance = 6;
        return specRigidbody()->UnitBottomCenter().y - kDistance;
    }
    // Who has skipped the intro is still on his way.
    void BringIntoView(PlayerController& player) const {
        const float rest = Start() - player.specRigidbody()->UnitBottomCenter().y;
        // The warp goes straight up by the missing distance, so x is kept.
        if (rest > 0) player.WarpToPoint(Vector2(player.transform()->Position()) + Vector2(0, rest));
    }
};
CLASS(ZezizIduvIntroDoer, SpecificIntroDoer, preIntro);
