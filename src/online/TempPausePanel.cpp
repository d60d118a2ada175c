#include "app/UIWindowBase.h"
#include "engine/widgets/Button.h"
#include "run/GameManager.h"

// A button that pauses while the hero of a run is chosen.
class TempPausePanel : public UIWindowBase {
public:
    Ref<Button> pauseBtn;

    UIWindowId WindowId() const override { return UIWindowId::TempPausePanel; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnAwake() override { pauseBtn->OnClick.Add<&TempPausePanel::Btn_Click>(this); }

private:
    void Btn_Click() { GameManager::Instance()->Pause(); }
};
CLASS(TempPausePanel, UIWindowBase, pauseBtn);
