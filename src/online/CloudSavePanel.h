#pragma once
#include <string>
#include "app/UIWindowBase.h"
#include "engine/scene/Task.h"

// What is shown of a save in the cloud without loading it.
struct CloudSaveInfo {
    std::string saveTime;  // Unix time in milliseconds
    int metaCurrencyNum = 0;
    std::string gameTime;  // seconds
    std::string passNum;
};

class Button;
class CloudSaveDataShow;
class Label;

// Compares what the account has achieved on this device with its newest copy in the cloud, and copies it either way.
class CloudSavePanel : public UIWindowBase {
public:
    // Of the newest copies; nothing where there is none.
    static std::optional<CloudSaveInfo> LocalInfo();
    static Task<std::optional<CloudSaveInfo>> RemoteInfo();

    Ref<Button> closeBtn, upBtn, downBtn;
    Ref<Label> upText, downText, tips;
    Ref<CloudSaveDataShow> leftDataShow, rightDataShow;

    UIWindowId WindowId() const override { return UIWindowId::CloudSavePanel; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnFocus() override;

private:
    Task<> UpdateUIShow();

    void UpBtn_OnClick();
    void Upload();
    Routine WaitUpdateUI();
    void DownBtn_OnClick();
    Task<> DownCloudSave();
};
