#pragma once
#include "engine/Core.h"
#include "input/InputFunctionInteractKeyType.h"

class TouchButtonControl;

// Shows on the touch button that interacts what it would do now.
class InputFunctionInteractKeyController : public Component {
public:
    static InputFunctionInteractKeyController* Instance() { return s_instance; }

    // The objects whose sprites are the faces.
    Ref<GameObject> DefaultGo;
    Ref<GameObject> TalkGo;
    Ref<GameObject> Pickup;
    Ref<GameObject> BuyGo;
    Ref<GameObject> OpenLock;
    Ref<TouchButtonControl> ReloadButtonControl;
    Ref<TouchButtonControl> TouchButtonControl;

    InputFunctionInteractKeyType CurrentKeyType() const { return m_currentKeyType; }
    void UpdateView(InputFunctionInteractKeyType type);
    void UpdateDefault() { UpdateView(InputFunctionInteractKeyType::Default); }
    // Remembers the face until UpdateToRecordView, and shows another.
    void RecordAndUpdateView(InputFunctionInteractKeyType type);
    void UpdateToRecordView();
    bool GetIsShowRecordView() const { return m_isRecord; }
    void OnNewLevelLoaded();

    void WhenCreated() override { s_instance = this; }

private:
    static inline Ref<InputFunctionInteractKeyController> s_instance;
    InputFunctionInteractKeyType m_currentKeyType = InputFunctionInteractKeyType::Default;
    InputFunctionInteractKeyType m_recordKeyType = InputFunctionInteractKeyType::Default;
    bool m_isRecord = false;
};
