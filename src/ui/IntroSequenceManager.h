#pragma once
#include "engine/Core.h"

class Camera;
class qvControl;

// One slide.
struct IntroSequenceElement {
    Ref<qvControl> panel;
    std::vector<Ref<qvControl>> additionalElements;  // fade with the panel
    bool waitsForInput = false;
    float hangTime = 0;  // seconds fully shown, unless it waits
    float fadeInTime = 0;
    float fadeOutTime = 0;
};

// Shows slides one after another, then loads the next scene.
class IntroSequenceManager : public Component {
public:
    std::vector<IntroSequenceElement> elements;
    Ref<qvControl> postVideoPanel;  // stays once it is shown
    std::string nextSceneName;

    void WhenStarted() override;
    void EachFrame() override;

private:
    Routine Run();
    Routine HandleElement(size_t index);
    void Begin(size_t index);
    void SilenceAll();
    void LoadNextScene();
    template <class Action>
    void ForEachLeaving(const IntroSequenceElement& slide, Action act) const;

    Ref<Camera> m_camera;
};

// A film on the first slide derives from this.
class IntroMovieClipPlayer : public Component {
public:
    virtual void TriggerMovie() {}
};
