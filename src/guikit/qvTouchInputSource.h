#pragma once
#include "engine/Core.h"
#include "guikit/qvTouchInfo.h"

// Where an input manager has its fingers from.
struct IQVTouchInputSource {
    virtual ~IQVTouchInputSource() = default;
    virtual int TouchCount() const = 0;
    virtual const std::vector<qvTouchInfo>& Touches() const = 0;
    virtual void Update() = 0;
    qvTouchInfo GetTouch(int index) const { return Touches()[static_cast<size_t>(index)]; }
};

// The screen.
class qvMobileTouchInputSource : public IQVTouchInputSource {
public:
    static qvMobileTouchInputSource& Instance();
    int TouchCount() const override { return static_cast<int>(m_activeTouches.size()); }
    const std::vector<qvTouchInfo>& Touches() const override { return m_activeTouches; }
    void Update() override;

private:
    std::vector<qvTouchInfo> m_activeTouches;
};

// One or two fingers played by the mouse: the left button is the first one; Alt and the right button put a second one
// down, and lift it again. Escape breaks the first one's touch off.
class qvMouseTouchInputSource : public IQVTouchInputSource {
public:
    // How the second finger moves: against the first one, or beside it.
    bool MirrorAlt = false;
    bool ParallelAlt = false;

    int TouchCount() const override { return static_cast<int>(m_activeTouches.size()); }
    const std::vector<qvTouchInfo>& Touches() const override { return m_activeTouches; }
    void Update() override;

private:
    bool FollowAltButton();
    void FollowMouse();

    std::optional<qvTouchInfo> m_touch, m_altTouch;
    std::vector<qvTouchInfo> m_activeTouches;
};

// Gives the input manager on its object a source of its own.
class qvTouchInputSourceComponent : public Component {
public:
    int Priority = 0;  // the highest one counts
    // Null when it has none now.
    virtual IQVTouchInputSource* Source() = 0;
};

// For trying out on a computer what fingers do.
class qvMouseTouchSourceComponent : public qvTouchInputSourceComponent {
public:
    IQVTouchInputSource* Source() override { return &m_source; }
    void EachFrame() override;

private:
    qvMouseTouchInputSource m_source;
};
