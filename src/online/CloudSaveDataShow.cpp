/*
 * Fills one half of the comparison of saves, the device's or the cloud's as isLeft says. Init
 * shows the values, and SetNoSave shows a reason in their place. Both set the visibility of the
 * same nodes, so they can follow each other in either order.
 */
#include "online/CloudSaveDataShow.h"

#include "app/UIExtension.h"
#include "engine/platform/DateTime.h"
#include "engine/widgets/Label.h"
#include "online/CloudSavePanel.h"

CLASS(CloudSaveDataShow, Component, isLeft, title, timeText, currencyTitle, currencyNum, gameTimeTitle, gameTimeNum,
      passTitle, passNum, allNode, tips);

using UIExtension::TextOf;

void CloudSaveDataShow::Init(const CloudSaveInfo& save) {
    constexpr int kMinute = 60;
    title->SetText(TextOf(isLeft ? "#CLOUD_SAVE_4" : "#CLOUD_SAVE_5"));
    allNode->SetActive(true);
    tips->gameObject()->SetActive(false);
    timeText->gameObject()->SetActive(true);
    timeText->SetText(DateTime::FromUnix(std::atoll(save.saveTime.c_str()), true).ToText("%Y/%m/%d %H:%M:%S"));
    currencyTitle->SetText(TextOf("#CLOUD_SAVE_6"));
    gameTimeTitle->SetText(TextOf("#CLOUD_SAVE_7"));
    passTitle->SetText(TextOf("#CLOUD_SAVE_8"));
    currencyNum->SetText(std::to_string(save.metaCurrencyNum));
    // Whole minutes, with the rest cut off: "3725.5" seconds is 62.09 minutes and shows as 62.
    // Text that isn't a number counts as 0.
    const int minutes = static_cast<int>(std::atof(save.gameTime.c_str()) / kMinute);
    gameTimeNum->SetText(Format(fmt::runtime(TextOf("#CLOUD_SAVE_12")), minutes));
    passNum->SetText(save.passNum);
}

void CloudSaveDataShow::SetNoSave() { SetNoSave(TextOf(isLeft ? "#CLOUD_SAVE_11" : "#CLOUD_SAVE_10")); }

void CloudSaveDataShow::SetNoSave(const std::string& reason) {
    title->SetText(TextOf(isLeft ? "#CLOUD_SAVE_13" : "#CLOUD_SAVE_9"));
    allNode->SetActive(false);
    timeText->gameObject()->SetActive(false);
    tips->gameObject()->SetActive(true);
    tips->SetText(reason);
}
