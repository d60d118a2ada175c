#pragma once
#include "core/OrvikBehaviour.h"

class GameManager : public OrvikBehaviour {
public:
    static inline float INVARIANT_DELTA_TIME = 0;

    static inline Ref<GameManager> mr_manager;
    static GameManager* Instance() { return mr_manager; }
    static bool HasInstance() { return static_cast<bool>(mr_manager); }

    // The controls on the touch screen: whether they are out of sight, and whether they ignore touches. While a level
    // loads or a menu of the hub is open they are both, whatever was asked for.
    bool IsTouchHidden() const { return m_isTouchHidden || shouldLockAndHideAll; }
    void SetIsTouchHidden(bool isHidden);
    bool IsTouchDisabled() const { return m_isTouchDisabled || shouldLockAndHideAll; }
    void SetIsTouchDisabled(bool isDisabled);
    // Makes the controls so; also once a frame.
    void CheckTouch();
    // No button stays held and no stick stays pushed.
    void ForceSetControlsTouchEnd();

private:
    bool m_isTouchHidden = false;
    bool m_isTouchDisabled = false;
    bool shouldLockAndHideAll = false;
};
