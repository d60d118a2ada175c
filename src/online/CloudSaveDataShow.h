#pragma once
#include "engine/Core.h"

class Label;
struct CloudSaveInfo;

// What the player has on this device, or in the cloud.
class CloudSaveDataShow : public Component {
public:
    bool isLeft = false;  // shows the device's save
    Ref<Label> title, timeText, currencyTitle, currencyNum, gameTimeTitle, gameTimeNum, passTitle, passNum;
    Ref<GameObject> allNode;
    Ref<Label> tips;  // in place of the values

    void Init(const CloudSaveInfo& save);
    void SetNoSave();
    void SetNoSave(const std::string& reason);
};
