/*
 * Brings the camera to the great ship for the intro, waits one second, and hands the view to the
 * ship's controller. Positions come from CameraPos before and after the handover, so both follow
 * the same rule.
 */
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/pasts/BossFinalRogueController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// The great ship is shown from afar, and the view stays so.
class BossFinalRogueIntroDoer : public SpecificIntroDoer {
public:
    std::optional<Vector2> OverrideIntroPosition() override {
        Camera()->HoldZoom(this, kZoom);
        return Ship()->CameraPos();
    }
    void StartIntro(Animators&) override { StartRoutine(DoIntro()); }
    bool IsIntroFinished() override { return m_isFinished; }
    std::optional<Vector2> OverrideOutroPosition() override {
        // The outro position is asked for after the camera is locked. EndIntro calls InitCamera
        // too, which does nothing the second time.
        Ship()->InitCamera();
        return Ship()->CameraPos();
    }
    void EndIntro() override { Ship()->InitCamera(); }

private:
    static constexpr float kZoom = 0.6666f;

    static CameraController* Camera() { return GameManager::Instance()->MainCameraController(); }
    BossFinalRogueController* Ship() const { return GetComponent<BossFinalRogueController>(); }

    Routine DoIntro() {
        co_await TimeInvariantWait(1);
        m_isFinished = true;
    }

    bool m_isFinished = false;
};
CLASS(BossFinalRogueIntroDoer, SpecificIntroDoer);
