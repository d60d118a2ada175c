/*
 * Destroys its object once the animation beside it stops; autoStart, cleared while it plays, lets
 * an animation that has yet to begin wait.
 */
#include "guikit/qvSpriteAnimation.h"

// Removes an effect when its animation has been played.
class QVAnimatorDestroyer : public Component {
public:
    void WhenStarted() override { m_animator = GetComponent<qvSpriteAnimation>(); }
    void EachFrame() override {
        if (m_animator->IsPlaying())
            m_animator->autoStart = false;
        else if (!m_animator->autoStart)
            gameObject()->Destroy();
    }

private:
    Ref<qvSpriteAnimation> m_animator;
};
CLASS(QVAnimatorDestroyer, Component);
