/*
 * Ties the boss intro to the wall: it plays preIntro when the camera arrives, gives the wall's
 * CameraPos as the outro position, and turns on the wall's camera change when the intro ends. A
 * ZezizIduvController must sit on the same object, as two of the hooks use it directly.
 */
#include "actors/AIAnimator.h"
#include "bosses/SpecificIntroDoer.h"
#include "bosses/ZezizIduvController.h"

// The camera stays with the wall.
class ZezizIduvIntroDoer : public SpecificIntroDoer {
public:
    std::string preIntro;

    std::optional<Vector2> OverrideOutroPosition() override { return GetComponent<ZezizIduvController>()->CameraPos; }
    // Played until cancelled, so OnCleanup has to end it.
    void OnCameraIntro() override { aiAnimator()->PlayUntilCancelled(preIntro); }
    void OnCleanup() override { aiAnimator()->EndAnimation(); }
    void EndIntro() override { GetComponent<ZezizIduvController>()->ModifyCamera(true); }
};
CLASS(ZezizIduvIntroDoer, SpecificIntroDoer, preIntro);
