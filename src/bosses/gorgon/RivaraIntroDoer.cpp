/*
 * Fades the actor's shadow out and in again during a four second intro. EndIntro can cut it short
 * through m_isFinished, which DoIntro also sets when it gets to its end.
 */
#include "actors/AIActor.h"
#include "ai/ChangingLooks.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "core/Over.h"
#include "engine/math/Mathf.h"

// The gorgon dives once before the fight, and her shadow with her.
class RivaraIntroDoer : public SpecificIntroDoer {
public:
    void StartIntro(Animators&) override { StartRoutine(DoIntro()); }
    void EndIntro() override { m_isFinished = true; }

private:
    Routine DoIntro() {
        constexpr float kDuration = 4;
        ActorShadow shadow;
        shadow.Find(*aiActor());
        co_await During(kDuration, InvariantTime, [&](float, float elapsed) {
            // The shadow fades out from 2 to 2.75 seconds and comes back from 3.33 to 3.75; at
            // 2.375 its alpha is 0.5.
            if (elapsed > 3.33f)
                shadow.SetAlpha(Mathf::InverseLerp(3.33f, 3.75f, elapsed));
            else if (elapsed > 2)
                shadow.SetAlpha(Mathf::InverseLerp(2.75f, 2, elapsed));
            return !m_isFinished;
        });
        // An intro cut short may have left the shadow half faded.
        shadow.SetAlpha(1);
        m_isFinished = true;
    }

    bool m_isFinished = false;
};
CLASS(RivaraIntroDoer, SpecificIntroDoer);
