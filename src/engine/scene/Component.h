#pragma once
#include <string>
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"

class GameObject;
class RenderTarget;
class RunningRoutine;
class Transform;

// One ability of an object of the scene. Derived classes override the hooks that they need, as public methods; a class
// that leaves EachFrame and EachFrameLate alone costs nothing in the frame.
class Component : public Object {
public:
    // Once, inside the call that first makes the object active: parents first, components in their order. The engine
    // runs WhenEnabled of a component right after it.
    virtual void WhenCreated() {}
    virtual void WhenEnabled() {}
    // Once, before the component's first frame, never inside the call that creates it.
    virtual void WhenStarted() {}
    virtual void EachFrame() {}
    // After every EachFrame and every routine's step.
    virtual void EachFrameLate() {}
    virtual void WhenDisabled() {}
    // Only for components that were created. References to this component still hold while it runs.
    virtual void WhenDestroyed() {}

    // Of pooled objects: at every take, before the taker sees the object, and at every return.
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}

    // When the object's renderer begins or ceases to be seen by any camera.
    virtual void WhenSeen() {}
    virtual void WhenUnseen() {}
    // Just before the object's renderer is drawn.
    virtual void BeforeDrawn() {}
    // On a camera's object, after the camera has drawn: passes the image on from source to target.
    virtual void AfterImage(RenderTarget* source, RenderTarget* target) {}

    virtual void WhenPaused(bool isPaused) {}
    virtual void WhenFocused(bool isFocused) {}
    virtual void WhenQuitting() {}

    // The object that the component sits on; it never changes.
    GameObject* gameObject() const { return m_gameObject; }
    Transform* transform() const;
    const std::string& Name() const;

    bool IsEnabled() const { return m_isEnabled; }
    void SetEnabled(bool isEnabled);
    // Enabled on an object that is active with all its parents.
    bool IsActive() const;
    // WhenCreated has run.
    bool WasCreated() const { return m_wasCreated; }

    // The object's first component of a type, an interface or class, derived ones included; null when it has none.
    template <class T>
    T* GetComponent() const;

    // Runs the routine up to its first wait at once, then a step each frame until it ends, is stopped, or the object is
    // deactivated or destroyed. Does nothing on an inactive object. May be awaited by other routines. Somebody else's
    // method may outlive him on this object: he is kept until it ends.
    RunningRoutine* StartRoutine(FreeRoutine routine);
    RunningRoutine* StartRoutine(Ref<Object> whose, Routine routine);
    void StopRoutine(RunningRoutine* routine);
    void StopAllRoutines();

    ~Component() override;

protected:
    Component() = default;

    // The object's own.
    RunningRoutine* StartRoutine(Routine routine);

private:
    friend class FrameLoop;
    friend class GameObject;
    friend class Routines;

    // Calls WhenCreated, WhenEnabled or WhenDisabled where due.
    void UpdateActivity();

    GameObject* m_gameObject = nullptr;  // counted but for transforms, which their objects hold
    uint32_t m_turn = 0;                 // among the components with frame callbacks
    bool m_isEnabled = true;
    bool m_wasCreated = false;
    bool m_isRunning = false;  // WhenEnabled was called last, not WhenDisabled
    bool m_wasStarted = false;
    bool m_isDestroying = false;
    bool m_hasRoutines = false;
};

// Where in the frame a class stands among the others that have EachFrame or EachFrameLate. One line beside CLASS;
// derived classes inherit it.
#define FRAME_ORDER(Type, order) \
    static const int JOIN(s_frameOrder, __LINE__) = ClassInfoOf<Type>.frameOrder = static_cast<int>(order)
#define LATE_FRAME_ORDER(Type, order) \
    static const int JOIN(s_lateFrameOrder, __LINE__) = ClassInfoOf<Type>.lateFrameOrder = static_cast<int>(order)

// The frame, from first to last. Classes with equal order are called in the order in which they were enabled.
enum class FrameOrder { Clock = -400, Shell = -300, GameManager = -200, TimeInvariant = -100, Normal = 0 };
enum class LateFrameOrder { Physics = -200, Animators = -100, Normal = 0, Camera = 100, Gui = 200 };
