#include "actors/AIAnimator.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/wall/ZezizIduvController.h"
#include "core/IntVector2.h"
#include "physics/SpeculativeRigidbody.h"

// The camera stays with the wall.
class ZezizIduvIntroDoer : public SpecificIntroDoer {
public:
    std::string preIntro;

    // Where it can be seen between the wall and its name.
    IntVector2 OverrideExitBasePosition(DungeonDataDirection, IntVector2 exitBaseCenter) override {
        constexpr float kDistance = 6;
        const int nearest = static_cast<int>(specRigidbody()->UnitBottomCenter().y - kDistance);
        return {exitBaseCenter.x, std::max(exitBaseCenter.y, nearest)};
    }
    std::optional<Vector2> OverrideOutroPosition() override { return GetComponent<ZezizIduvController>()->CameraPos; }
    void OnCameraIntro() override { aiAnimator()->PlayUntilCancelled(preIntro); }
    void OnCleanup() override { aiAnimator()->EndAnimation(); }
    void EndIntro() override { GetComponent<ZezizIduvController>()->ModifyCamera(true); }
};
CLASS(ZezizIduvIntroDoer, SpecificIntroDoer, preIntro);
